using System.Diagnostics;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.Match;

/// <summary>The cars of a match are built before it begins.</summary>
public sealed class CarsPoolTests : FreshGame
{
    // Not a real car, because what was read of a model is kept for later tests.
    private const string Broken = "PLACELESS";

    public CarsPoolTests() => Loop.TakeThread();

    [Theory]
    [InlineData("")]
    [InlineData("../../etc/passwd")]
    [InlineData(Broken)]
    public void However_bad_a_car_is_the_match_does_not_wait_for_it(string model)
    {
        Assets.Add("CarPainting/CarPaintManager", static () => new CarPaintManager());
        // It has no place for any part.
        Assets.Add($"CarConfigs/{Broken}", static () => new CarConfig(Broken).ToJson());
        if (model == Broken) Expect("built ahead");
        var client = RoomClient.Current;
        client.Offline = true;
        _ = client.CreateRoom("RACE", new RoomOptions(), new PropertyTable { [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Race });
        client.LocalPlayer.SetProperty("carId", model);
        Play();

        CarsPool.Open();
        var pool = CarsPool.Instance!;
        pool.CreatePool();
        for (var watch = Stopwatch.StartNew(); !pool.IsDone && watch.Elapsed.TotalMinutes < 2;)
        {
            Play();
            Thread.Sleep(2);
        }
        Assert.True(pool.IsDone);
        Assert.Null(pool.TryGetCarVisuals(client.LocalPlayer, new CarLook(model)));
    }
}

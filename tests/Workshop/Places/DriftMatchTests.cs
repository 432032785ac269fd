using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Whose points count when the time of a drift is up.</summary>
public sealed class DriftMatchTests : RoomGame
{
    private const string Score = "score";

    [Fact]
    public void Points_that_nobody_has_driven_for_win_nothing_and_those_whose_report_was_lost_still_count()
    {
        using var cheat = new Rival(Enter("cheat", new RoomClient()));
        using var honest = new Rival(Enter("honest", new RoomClient { Line = new LineQuality { Delay = 100, Loss = 0.05 } }));
        Enter("player", RoomClient.Current);
        Begin(GameType.Drift, Maps.Gymkhana, "", cheat, honest);
        var match = GameManager.Instance!.currentGameMode;
        // Nobody has points yet, and all see the same order.
        Until(() => match.listOfCars.Select(static car => car.Owner!.Number).SequenceEqual([1, 2, 3]));
        for (var place = honest.Car!.Position; place.Z < 80; Play(0.1)) honest.MoveCar(place += 4 * Vector3.UnitZ);
        honest.Client.LocalPlayer.SetScore(1100);
        cheat.Client.LocalPlayer.SetScore(999_900);
        cheat.Say(To.AllKept, "SyncEndData", new PropertyTable { [Score] = 999_900 });
        Play(1);

        match.gameTime = 10_000;
        Until(() => match.EndPlayers.Count == 3);
        Assert.Equal([1100, 0, 0], match.EndPlayers.Select(static row => row.endData.Get<int>(Score)).OrderDescending());
        Assert.Equal(0, match.PlaceOf(RoomClient.Current.Room!.Find(honest.Client.LocalPlayer.Number)!));

        // The honest player's own report arrives after all, and takes the place of what was counted for him.
        honest.Say(To.AllKept, "SyncEndData", new PropertyTable { [Score] = 1200 });
        Until(() => match.EndPlayers.Count == 3 && Probes.Read("match.table")!.Contains("1 HONEST 1 200", StringComparison.Ordinal));
    }
}

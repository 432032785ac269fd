/*
 * Plays a Crown match as a guest whose car a PartyDriver steers, and reports the state of the
 * match as one line of text. Begin waits for the match to start before it adds the driver, so Obey
 * may only be called after it. Look reads the live cars until the match has results, and those
 * from then on.
 */
using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;
using Orvo.Places.Roads;

namespace Orvo.Tests.Benchmarks;

/// <summary>One of those who play for <see cref="CrownBenchmark"/>.</summary>
internal class WearerBenchmark : GuestBenchmark
{
    public const string Only = "wearer";

    private PartyDriver driver = null!;

    public override string Name => Only;
    protected override GameType Mode => GameType.Crown;
    protected override Maps Map => Maps.ArenaStadium;

    protected override void Begin()
    {
        HunterBenchmark.Build();
        Until(static () => GameManager.Instance!.currentGameMode.gameState == GameState.Started);
        driver = MatchCarSpawner.Instance!.PlayerCarObj!.Add<PartyDriver>();
    }

    /// <summary>
    /// Any order but "rest" sets the driver going again.
    /// </summary>
    protected override void Obey(string order) => driver.Enabled = order != "rest";

    protected override string Look()
    {
        var mode = GameManager.Instance!.currentGameMode;
        // Once the match is over, its table of results counts.
        var times = mode.EndPlayers.Count > 0
            ? mode.EndPlayers.Select(static row => (row.player.Number, Time: row.endData.Get<float>("time")))
            : mode.listOfCars.Where(static car => !car.IsDestroyed).Select(static car => (Number: car.Owner?.Number ?? 0, car.Time));
        var told = string.Join(' ', times.Select(static car => string.Create(CultureInfo.InvariantCulture, $"{car.Number}:{car.Time:0.00}")));
        // Four fields parted by bars: server time, state, number of the holder and "number:time"
        // pairs, such as "12.50|Started|2|1:3.00 2:7.25". The number 0 means that there is no
        // holder or no owner.
        return string.Create(CultureInfo.InvariantCulture, $"{RoomClient.Current.ServerTime:0.00}|{mode.gameState}|{mode.Holder?.Owner?.Number ?? 0}|{told}");
    }
}

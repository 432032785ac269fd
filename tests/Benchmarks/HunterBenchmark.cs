/*
 * Drives one car in a hunt and turns what this process knows of the gears into a line of text,
 * which HuntBenchmark parses and compares with the other players' lines. Begin makes the field,
 * waits for the match to start and puts a PartyDriver on the player's car. Obey and Look use that
 * driver, so Begin must have run before them. KickerBenchmark builds its field here too.
 */
using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Online.Rooms;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Matches;

namespace Orvo.Tests.Benchmarks;

/// <summary>One of those who play for <see cref="HuntBenchmark"/>, on a bare field with a well in its middle. "rest" stops his car.</summary>
internal sealed class HunterBenchmark : GuestBenchmark
{
    public const string Only = "hunter";

    /// <summary>With this many gears a player throws them away; otherwise the hunt would soon be won.</summary>
    private const int Envied = 8;
    /// <summary>Metres from the field's middle to its walls.</summary>
    private const float Side = 120;

    private PartyDriver driver = null!;

    public override string Name => Only;
    protected override GameType Mode => GameType.Hunt;
    protected override Maps Map => Maps.ArenaStadium;

    protected override void Begin()
    {
        Build();
        Until(static () => GameManager.Instance!.currentGameMode.gameState == GameState.Started);
        driver = MatchCarSpawner.Instance!.PlayerCarObj!.Add<PartyDriver>();
    }

    protected override void Obey(string order) => driver.Enabled = order != "rest";

    /// <summary>Makes the field, on which every party mode can be played.</summary>
    internal static void Build()
    {
        Wall(Vector3.Zero, new Vector3(2 * Side, 1, 2 * Side));
        // For UnitX the size is (2, 4, 2) + 240 * (0, 0, 1) = (2, 4, 242): the wall runs across
        // its direction, and the extra 2 m close the corners.
        foreach (var direction in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
            Wall(direction * Side + 2 * Vector3.UnitY, new Vector3(2, 4, 2) + 2 * Side * new Vector3(MathF.Abs(direction.Z), 0, MathF.Abs(direction.X)));
        var edge = new Vector3(Side, 20, Side);
        var map = MatchSetter.Set(new MatchPlan
        {
            Arena = [.. Enumerable.Range(0, 8).Select(static i => new Stand(Round(i * 45, 50), i * 45 + 180))],
            Pickups = [.. Enumerable.Range(0, 6).Select(static i => Round(i * 60, 70))],
            Crowns = [Round(0, 30)],
            Bombs = [Round(0, 30)],
            Ground = new Bounds(-edge, edge),
        }, Side, new ShadeGrid { Tops = [0] });
        GameManager.Host(map);

        static Vector3 Round(float angle, float away) => Vector3.Transform(new Vector3(0, 0.6f, away), Maths.FromAngles(0, angle, 0));

        // Lowered by half a metre, the ground, 1 m thick, has its top at height 0.
        static void Wall(Vector3 middle, Vector3 size) => new SceneObject("Wall").Add<BoxCollider>(wall =>
            (wall.Center, wall.Size, wall.Surface) = (middle - 0.5f * Vector3.UnitY, size, Surface.Named("Asphalt")));
    }

    /// <summary>
    /// Look calls this only while the driver is enabled, so after "rest" no gears are thrown from
    /// here and the players' reports can settle.
    /// </summary>
    private static void Scatter()
    {
        if (MatchCarSpawner.Instance!.PlayerCarLerpCar is { Gears.Count: >= Envied } own && RoomClient.Current.InRoom)
            ((Hunt)GameManager.Instance!.currentGameMode).LooseSeeds(own, LooseBy.Fist);
    }

    protected override string Look()
    {
        if (driver.Enabled) Scatter();
        var cars = GameManager.Instance!.currentGameMode.listOfCars.Where(static car => !car.IsDestroyed).ToList();
        // Sorted by owner and gear id, because HuntBenchmark compares these texts as they are.
        // Owner 2 with gears 7 and 3 gives "2:3,7".
        var places = cars.OrderBy(static car => car.Owner?.Number).Select(static car => $"{car.Owner?.Number}:{string.Join(',', car.Gears.Order())}")
            .Append("ground:" + string.Join(',', Scenes.All<BoosterGear>().Where(static gear => gear.Object.Active).Select(static gear => gear.id).Order()));
        // HuntBenchmark's Player reads the values in this order. It splits into seven at most, so
        // only the places, which come last, may hold spaces.
        string?[] counts =
        [
            RoomClient.Current.ServerTime.ToString("0.0", CultureInfo.InvariantCulture), Probes.Read("gears"), Probes.Read("gears.ground"),
            Probes.Read("gears.cars"), Probes.Read("gears.waiting"), $"{cars.Sum(static car => car.KnockedGears)}",
        ];
        return string.Join(' ', counts.Concat(places));
    }
}

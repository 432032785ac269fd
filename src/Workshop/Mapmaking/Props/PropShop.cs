using System.Collections.Concurrent;
using Orvo.Workshop.Mapmaking.Sights;

namespace Orvo.Workshop.Mapmaking.Props;

/// <summary>All things that a map's design can set up by name, each in a few variants.</summary>
internal static partial class PropShop
{
    private static readonly ConcurrentDictionary<string, Prop[]> Made = [];

    /// <summary>How many variants a thing has, unless it is a car. Many lists of colours have an entry for each.</summary>
    private const int Variants = 5;

    /// <summary>All variants of a thing. Each is made with its number as "seed", which chooses its colours and its shape.</summary>
    public static Prop[] Find(string kind) => Made.GetOrAdd(kind, _ =>
        [.. ParallelEnumerable.Range(0, kind.EndsWith(" car") ? Cars.Length : Variants).AsOrdered().Select(seed => Make(kind, seed))]);

    private static Prop Make(string kind, int seed) => kind switch
    {
        "boulder" => Boulder(seed),
        "pebbles" => Pebbles(seed),
        "spire" => Spire(seed),
        "cactus" => Cactus(seed),
        "bush" => Bush(seed),
        "dry tree" => DryTree(seed),
        "rubble" => Rubble(seed),
        "yucca" => Yucca(seed),
        "agave" => Agave(seed),
        "pear" => PricklyPear(seed),
        "grass" => GrassTuft(seed),
        "fir" => Fir(seed),
        "snow fir" => SnowFir(seed),
        "larch" => Larch(seed),
        "crag" => Crag(seed),
        "stones" => Stones(seed),
        "flowers" => Flowers(seed),
        "high grass" => HighGrass(seed),
        "snow pole" => SnowPole,
        "fence" => Fence,
        "steel fence" => SteelFence,
        "log pile" => LogPile(seed),
        "cow" => Cow(seed),
        "barrel" => Barrel(seed),
        "post" => RoadPost,
        "left arrow" => Arrow(-1),
        "right arrow" => Arrow(1),
        "lamp" => StreetLamp,
        "pole" => WirePole,
        "cone" => Cone,
        "barrier" => Barrier,
        "bench" => Bench,
        "bin" => Bin,
        "tyres" => TyreStack,
        "tyre wall" => TyreWall,
        "floodlight" => Floodlight,
        "runway light" => RunwayLight,
        "inset light" => InsetLight,
        "light plane" => LightPlane(seed),
        "windsock" => Windsock,
        "banner" => Banner(seed),
        "flag" => Flag(seed),
        "150" or "100" or "50" => Distance(kind),
        "signal" => Signal,
        "plane tree" => PlaneTree(seed),
        "maple" => Maple(seed),
        "poplar" => Poplar(seed),
        "cherry" => Cherry(seed),
        "hedge" => Hedge(seed),
        "parked car" => ParkedCar(seed),
        "container" => Container(seed, 1),
        "containers" => Container(seed, 2),
        "hydrant" => Hydrant,
        "planter" => Planter(seed),
        "dumpster" => Dumpster(seed),
        "bus stop" => BusStop,
        "paper box" => PaperBox(seed),
        "cafe" => Cafe(seed),
        "city lamp" => CityLamp,
        "quay lamp" => QuayLamp,
        "mast lamp" => MastLamp,
        "crates" => Crates(seed),
        "show car" => ShowCar(seed),
        "kerb car" => KerbCar(seed),
        "market stall" => MarketStall(seed),
        "food truck" => FoodTruck(seed),
        "kiosk" => Kiosk(seed),
        "garland" => Garland(seed, 11.4f),
        "wide garland" => Garland(seed, 17.4f),
        "christmas tree" => ChristmasTree(seed),
        "lit fir" => LitFir(seed),
        "star garland" => StarGarland(seed),
        "flower bed" => FlowerBed(seed),
        "joke board" => JokeBoard(seed),
        "bikes" => Bikes(seed),
        "steam vent" => SteamVent,
        // These only mark places for moving things; nothing is drawn there.
        CableRide.Stop or RailwayTrain.Portal => new Prop(Sight.Building, [], []) { Flies = true },
        "balloon" => Balloon(seed),
        "pinwheel" => PinwheelTower(seed),
        "giant blocks" => GiantBlocks(seed),
        "drinks" => Drinks(seed),
        "cable pole" => CablePole(),
        "lantern line" => LanternLine(seed),
        "palm" => Palm(seed),
        "parasol" => Parasol(seed),
        "beach hut" => BeachHut(seed),
        "shells" => Shells(seed),
        "towels" => Towels(seed),
        "surfboards" => Surfboards(seed),
        "lifeguard" => Lifeguard(),
        "pennants" => Pennants(seed),
        "watchers" => Watchers(seed),
        "big top" => BigTop(seed),
        "air show" => new Prop(Sight.Building, [], []) { AddMovingParts = show => show.Add<AirShow>(), Flies = true },
        "gulls" => new Prop(Sight.Building, [], []) { AddMovingParts = flock => flock.Add<Gulls>(), Flies = true },
        "kite" => new Prop(Sight.Building, [], []) { AddMovingParts = kite => kite.Add<Kite>(flown => flown.Variant = seed), Flies = true },
        CoasterRide.Train => new Prop(Sight.Building, [], []) { AddMovingParts = train => train.Add<CoasterRide>(), Flies = true },
        // The second one stands on a pier, over water, so it needs no ground.
        "big wheel" or "pier wheel" => new Prop(Sight.Building, [], []) { AddMovingParts = wheel => wheel.Add<BigWheel>(), Radius = 8, Flies = kind == "pier wheel" },
        "sweeping light" => new Prop(Sight.Building, [], []) { AddMovingParts = light => light.Add<SweepingLight>(), Flies = true },
        _ => throw new InvalidDataException($"There is nothing called \"{kind}\" to set up."),
    };

    private static Prop Boulder(int seed)
    {
        string[] tones = ["#F6E4D8", "#DCC0B0", "#FFEBDC", "#C9A898", "#EBD2C4"];
        var size = new Vector3(1.5f, 1.05f, 1.25f);
        return Prop.Make(Sight.Dressing,
            clay => clay.Of("Rock").Lump(tones[seed], new Vector3(0, 0.55f, 0), size, seed, 8)
                .Lump(tones[seed], new Vector3(1.5f, 0.2f, 0.5f), size * 0.45f, seed + 20, 6),
            clay => clay.Of("Rock").Lump(tones[seed], new Vector3(0, 0.55f, 0), size, seed, 6)) with
        { Solid = new Vector3(2.2f, 1.5f, 1.9f), Radius = 1.7f };
    }

    private static Prop Pebbles(int seed) => Prop.Make(Sight.Small, clay =>
    {
        clay.Of("Rock");
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f + seed);
            clay.Lump(i % 2 == 0 ? "#D9B9A8" : "#FFEBDC", new Vector3(sin, 0.02f, cos) * (0.4f + i * 0.3f),
                new Vector3(0.22f, 0.15f, 0.18f) * (1 + i % 3 * 0.5f), seed * 5 + i, 4);
        }
    });

    /// <summary>A high pillar of stone with a harder cap.</summary>
    private static Prop Spire(int seed)
    {
        return Prop.Make(Sight.Building, clay => Build(clay, 9), clay => Build(clay, 6)) with { Solid = new Vector3(6, 14, 6), Radius = 4.8f };

        void Build(Clay clay, int sides)
        {
            clay.Of("Rock");
            var height = 13 + seed * 2.5f;
            // From the foot to the top.
            var radius = new[] { 4.4f, 3.3f, 3.5f, 2.5f, 2.9f, 2.1f, 3.4f, 3.1f, 0 };
            var outline = Shapes.Turn("Spire", sides, radius.Length, ring =>
                (new Vector2(radius[^(ring + 1)], height * (1 - ring / (radius.Length - 1f)) - 1), Vector2.UnitX));
            for (var i = 0; i < outline.Positions.Length; i++)
            {
                var p = outline.Positions[i];
                var bend = new Vector3(PlaneNoise.At(new Vector2(p.Y * 0.14f, seed), 3), 0, PlaneNoise.At(new Vector2(p.Y * 0.14f, seed + 9), 4)) * 1.6f;
                outline.Positions[i] = p + bend + new Vector3(p.X, 0, p.Z)
                    * PlaneNoise.At(new Vector2(MathF.Atan2(p.X, p.Z) * 1.3f, p.Y * 0.3f), seed) * 0.22f;
            }
            clay.Add(Clay.Faceted(outline), Matrix4x4.Identity, seed % 2 == 0 ? "#FFF0E4" : "#E6CBBB");
        }
    }

    private static Prop Cactus(int seed) => Prop.Make(Sight.Dressing, clay =>
    {
        const string Green = "#5C6E3E";
        var height = 3.4f + seed * 0.5f;
        clay.Post(Green, Vector3.Zero, 0.24f, height, 7).Post(Green, new Vector3(0, height, 0), 0.24f, 0.14f, 7, 0.12f);
        for (var i = 0; i <= seed % 3; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.3f + seed);
            var (from, elbow) = (new Vector3(0, height * (0.38f + i * 0.13f), 0), new Vector3(sin * 0.75f, height * (0.42f + i * 0.13f), cos * 0.75f));
            clay.Bar(Green, from, elbow, 0.14f, 5).Post(Green, elbow - Vector3.UnitY * 0.1f, 0.15f, height * (0.34f - i * 0.06f), 5, 0.1f);
        }
    }, clay => clay.Post("#5C6E3E", Vector3.Zero, 0.24f, 3.5f + seed * 0.5f, 4)
        .Box("#5C6E3E", new Vector3(0, 2.1f, 0), new Vector3(1.5f, 0.3f, 0.3f), seed * 50)) with
    { Solid = new Vector3(0.45f, 3, 0.45f), Surface = "Plant", Breaks = (70, new Vector3(0.45f, 3, 0.45f)) };

    private static Prop Bush(int seed)
    {
        string[] tones = ["#7D7A42", "#8A8350", "#686E3B", "#958A58", "#74733F"];
        return Prop.Make(Sight.Dressing, clay => Twigs(clay, 26, 0.13f), clay => Twigs(clay, 9, 0.34f)) with { Radius = 0.8f };

        // Dry twigs that spread from one root, lighter at their tips.
        void Twigs(Clay clay, int count, float width)
        {
            clay.Of("Leaves").Lump(tones[(seed + 1) % 5], new Vector3(0, 0.16f, 0), new Vector3(0.42f, 0.3f, 0.42f), seed, 5, 0.3f);
            for (var i = 0; i < count; i++)
            {
                var (sin, cos) = MathF.SinCos(i * 2.399f + seed);
                var lean = 0.25f + 0.75f * i / count;
                var length = 0.72f + 0.22f * MathF.Sin(i * 1.7f + seed);
                clay.Blade(tones[(seed + i % 2 * 3) % 5], new Vector3(sin * 0.08f, 0.02f, cos * 0.08f),
                    new Vector3(sin * lean, 1.1f - lean * 0.75f, cos * lean) * length, width);
            }
        }
    }

    private static Prop GrassTuft(int seed) => Prop.Make(Sight.Small, clay =>
    {
        clay.Of("Leaves");
        for (var i = 0; i < 7; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 0.9f + seed);
            clay.Blade(i % 2 == 0 ? "#A8985A" : "#8F8148", new Vector3(sin, 0, cos) * 0.1f, new Vector3(sin * 0.35f, 0.45f + i % 3 * 0.1f, cos * 0.35f), 0.07f);
        }
    });

    private static Prop DryTree(int seed) => Prop.Make(Sight.Dressing, clay =>
    {
        const string Wood = "#8C7560";
        var fork = new Vector3(0.15f, 1.5f, 0.1f);
        clay.Bar(Wood, new Vector3(0, -0.2f, 0), fork, 0.2f, 6, 0.14f);
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 1.7f + seed);
            var end = fork + new Vector3(sin * 1.1f, 1 + i % 2 * 0.6f, cos * 1.1f);
            clay.Bar(Wood, fork, end, 0.1f, 5, 0.05f).Bar(Wood, end, end + new Vector3(sin * 0.2f - cos * 0.6f, 0.7f, cos * 0.2f + sin * 0.6f), 0.05f, 4, 0.01f)
                .Bar(Wood, end, end + new Vector3(sin * 0.7f, 0.4f, cos * 0.7f), 0.05f, 4, 0.01f);
        }
    }, clay => clay.Bar("#8C7560", Vector3.Zero, new Vector3(0.2f, 2, 0), 0.17f, 4, 0.08f)
        .Bar("#8C7560", new Vector3(0.2f, 1.7f, 0), new Vector3(-0.8f, 3.2f, 0.6f), 0.08f, 3, 0.02f)
        .Bar("#8C7560", new Vector3(0.2f, 1.7f, 0), new Vector3(1.2f, 3.1f, -0.5f), 0.08f, 3, 0.02f)) with
    { Solid = new Vector3(0.4f, 2.5f, 0.4f), Surface = "Wood" };
}

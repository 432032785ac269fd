using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>
/// The machines of the maps. Parts that carry cars are grey steel, moving parts have yellow and black edges, and signals are lit. Parts that are needed in
/// many sizes measure one metre here, and the machine stretches them.
/// </summary>
internal static class MachineShapes
{
    private const string Steel = "#5B646F", DarkSteel = "#343B44", Yellow = "#F2B01E", Ink = "#1B1E25", White = "#F2F0EA", Red = "#E0382E", Wait = "#FF4B3A", Go = "#FFB648";

    public static readonly Dictionary<string, Func<Casting>> All = new()
    {
        ["LiftPlatform"] = LiftPlatform,
        ["LiftTower"] = LiftTower,
        // One step of the lights that run up the posts of a lift, and the bars of light that close the way onto it while it is elsewhere.
        ["LiftStep"] = static () => AtPosts(new Casting(), static (cast, x, z) => cast.Light(Go, Box(x * 0.94f, 0, z * 0.985f, 0.1f, 0.5f, 0.1f))),
        ["LiftStop"] = static () => new Casting().Light(Wait, Box(0, 0.45f, 0, 5.3f, 0.05f, 0.05f), Box(0, 0.85f, 0, 5.3f, 0.05f, 0.05f), Box(0, 1.25f, 0, 5.3f, 0.05f, 0.05f)),
        ["PortalPost"] = PortalPost,
        ["PortalBeam"] = static () => new Casting().Paint(DarkSteel, Box(0, 0, 0, 1, 0.5f, 0.45f)).Paint(Yellow, Box(0, -0.16f, 0, 1, 0.1f, 0.48f)),
        ["PortalFence"] = static () => new Casting().Paint(Steel, Box(0, 0.8f, 0, 1, 1.1f, 0.08f)).Paint(Yellow, Box(0, 1.42f, 0, 1, 0.14f, 0.12f)).Paint(DarkSteel, Box(0, 0.12f, 0, 1, 0.24f, 0.14f)),
        ["GateLeaf"] = GateLeaf,
        ["GatePad"] = static () => new Casting().Paint(DarkSteel, Box(0, 0, 0, 1, 0.03f, 1)).Light(Go, Box(-0.42f, 0.014f, 0, 0.025f, 0.014f, 0.9f), Box(0.42f, 0.014f, 0, 0.025f, 0.014f, 0.9f)),
        ["Boom"] = Boom,
        ["BoomPost"] = static () => new Casting().Paint(Yellow, Box(0, 0.55f, 0, 0.5f, 1.1f, 0.5f, 0.05f)).Paint(DarkSteel, Box(0, 1.13f, 0, 0.56f, 0.1f, 0.56f))
            .Light(Go, Forms.Lathe(new Vector3(0, 1.18f, 0), Vector3.UnitY, [new(0, 0.09f), new(0.12f, 0.08f), new(0.16f, 0)], 10)),
        ["SignalRed"] = static () => Lamp(Wait),
        ["SignalGreen"] = static () => Lamp("#35E08A"),
        ["Turntable"] = Turntable,
        ["FoldingRamp"] = FoldingRamp,
        ["Tug"] = Tug,
        ["Cart"] = Cart,
    };

    private static Patch Box(float x, float y, float z, float width, float height, float length, float round = 0.015f) =>
        Forms.Box(new Vector3(x, y, z), new Vector3(width, height, length), Math.Min(round, Math.Min(width, Math.Min(height, length)) * 0.3f));

    /// <summary>A bar along x or z that is yellow and black by turns.</summary>
    private static Casting Stripes(Casting cast, Vector3 from, Vector3 to, float high, float wide)
    {
        var (way, length) = (Vector3.Normalize(to - from), Vector3.Distance(from, to));
        // An odd number, so that both ends are yellow.
        var count = (int)MathF.Round(length / 0.55f) | 1;
        for (var i = 0; i < count; i++)
        {
            var at = from + way * ((i + 0.5f) * length / count);
            var size = Vector3.Abs(way) * (length / count) + (Vector3.One - Vector3.Abs(way)) * wide;
            cast.Paint(i % 2 == 0 ? Yellow : Ink, Box(at.X, at.Y, at.Z, size.X, high, size.Z, 0.005f));
        }
        return cast;
    }

    /// <summary>Adds the same to each of a lift's four posts.</summary>
    private static Casting AtPosts(Casting cast, Action<Casting, float, float> add)
    {
        foreach (var x in (ReadOnlySpan<float>)[-3.05f, 3.05f])
            foreach (var z in (ReadOnlySpan<float>)[-3.85f, 3.85f])
                add(cast, x, z);
        return cast;
    }

    // The upper side of the platform is at height 0.
    private static Casting LiftPlatform()
    {
        var cast = new Casting().Paint(Steel, Box(0, -0.1f, 0, 5.2f, 0.2f, 7.8f)).Paint(DarkSteel, Box(0, -0.26f, -2, 4.6f, 0.14f, 0.4f), Box(0, -0.26f, 2, 4.6f, 0.14f, 0.4f));
        for (var z = -3.2f; z <= 3.3f; z += 0.8f) cast.Paint("#6C7682", Box(0, 0.003f, z, 4.2f, 0.012f, 0.12f, 0.002f));
        foreach (var x in (ReadOnlySpan<float>)[-2.42f, 2.42f]) Stripes(cast, new(x, -0.05f, -3.9f), new(x, -0.05f, 3.9f), 0.13f, 0.3f);
        return cast;
    }

    /// <summary>The tower of a lift. It rises above the deck to which the lift carries cars.</summary>
    private static Casting LiftTower()
    {
        const float High = 12.6f;
        var cast = AtPosts(new Casting(), static (cast, x, z) => cast.Paint(DarkSteel, Box(x, High / 2, z, 0.34f, High, 0.34f)).Paint(Steel, Box(x, 0.15f, z, 0.6f, 0.3f, 0.6f)));
        foreach (var x in (ReadOnlySpan<float>)[-3.05f, 3.05f])
        {
            cast.Paint(DarkSteel, Box(x, High, 0, 0.4f, 0.4f, 8.1f));
            // Braces close the sides, so that no car falls out there.
            for (var storey = 0; storey < 3; storey++)
            {
                var (low, high) = (0.4f + storey * 4, 4.2f + storey * 4);
                cast.Paint(Steel, Forms.Tube([new(x, low, -3.7f), new(x, high, 3.7f)], 0.07f, 5), Forms.Tube([new(x, high, -3.7f), new(x, low, 3.7f)], 0.07f, 5));
            }
        }
        foreach (var z in (ReadOnlySpan<float>)[-3.85f, 3.85f]) cast.Paint(DarkSteel, Box(0, High, z, 6.1f, 0.4f, 0.4f));
        cast.Paint(Steel, Box(0, High + 0.35f, 0, 2.4f, 0.5f, 3.2f)).Paint(Ink, Box(0, High - 0.9f, -4.05f, 2.6f, 1.5f, 0.12f, 0.04f));
        // An arrow that points up, to be seen from the street.
        return cast.Light(Go, Forms.Plate(new Vector3(0, High - 0.9f, -4.14f), Vector3.UnitX, Vector3.UnitY,
            [new(-0.6f, -0.02f), new(0, 0.58f), new(0.6f, -0.02f), new(0.24f, -0.02f), new(0.24f, -0.56f), new(-0.24f, -0.56f), new(-0.24f, -0.02f)], 0.03f));
    }

    private static Casting PortalPost() => Stripes(new Casting().Paint(DarkSteel, Box(0, 2.6f, 0, 0.4f, 5.2f, 0.4f)).Paint(Steel, Box(0, 0.1f, 0, 0.7f, 0.2f, 0.7f)),
        new(0, 1.2f, -0.23f), new(0, 1.2f, 0.23f), 1.8f, 0.46f);

    private static Casting GateLeaf()
    {
        var cast = new Casting();
        for (var y = 0.2f; y < 2.7f; y += 0.4f) cast.Paint(Steel, Box(0, y, 0, 1, 0.41f, 0.16f, 0.03f));
        return cast.Paint(Yellow, Box(0, 0.05f, 0, 1, 0.12f, 0.2f)).Paint(Red, Box(0, 1.4f, 0, 1, 0.12f, 0.19f));
    }

    /// <summary>The boom of a barrier, from its joint backwards, with a light at its end.</summary>
    private static Casting Boom()
    {
        const int Parts = 9;
        var cast = new Casting();
        for (var i = 0; i < Parts; i++) cast.Paint(i % 2 == 0 ? White : Red, Box(0, 0, -(i + 0.5f) / Parts, 0.1f, 0.14f, 1f / Parts, 0.005f));
        return cast.Light(Wait, Box(0, 0.1f, -0.97f, 0.08f, 0.08f, 0.02f));
    }

    private static Casting Lamp(string color) => new Casting().Light(color, Forms.Lathe(new Vector3(0, 0, -0.26f), -Vector3.UnitZ, [new(0, 0.2f), new(0.05f, 0.18f), new(0.08f, 0)], 14),
        Forms.Lathe(new Vector3(0, 0, 0.26f), Vector3.UnitZ, [new(0, 0.2f), new(0.05f, 0.18f), new(0.08f, 0)], 14));

    private static Casting Turntable()
    {
        var cast = new Casting().Paint(Steel, Forms.Lathe(new Vector3(0, -0.2f, 0), Vector3.UnitY, [new(0, 3.7f), new(0.2f, 3.7f), new(0.24f, 3.6f), new(0.24f, 0)], 40))
            .Paint(White, Forms.Lathe(new Vector3(0, 0.035f, 0), Vector3.UnitY, [new(0, 2.9f), new(0.012f, 2.9f), new(0.012f, 2.8f)], 40));
        for (var i = 0; i < 16; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 16);
            cast.Light(i % 2 == 0 ? Go : "#38E0FF", Forms.Box(new Vector3(sin * 3.35f, 0.05f, cos * 3.35f), new Vector3(0.4f, 0.03f, 0.12f), 0.005f, turn: Maths.FromAngles(0, i * 22.5f, 0)));
        }
        return cast;
    }

    // The ramp's joint is at its near end, its upper side at height 0.
    private static Casting FoldingRamp()
    {
        var cast = new Casting().Paint(Steel, Box(0, -0.12f, 4, 5.4f, 0.24f, 8));
        foreach (var x in (ReadOnlySpan<float>)[-2.85f, 2.85f]) Stripes(cast, new(x, -0.11f, 0), new(x, -0.11f, 8), 0.26f, 0.3f);
        for (var z = 1.2f; z < 7; z += 1.7f)
            cast.Paint(Yellow, Forms.Plate(new Vector3(0, 0.008f, z), Vector3.UnitX, Vector3.UnitZ,
                [new(-1.6f, 0), new(0, 0.8f), new(1.6f, 0), new(1.6f, 0.4f), new(0, 1.2f), new(-1.6f, 0.4f)], 0.012f));
        return cast.Light(Wait, Box(0, -0.12f, 8.02f, 5.4f, 0.12f, 0.04f));
    }

    /// <param name="x">How far the wheels are from the middle, on both sides.</param>
    /// <param name="along">Where the axles are.</param>
    private static Casting Wheels(Casting cast, float x, params ReadOnlySpan<float> along)
    {
        foreach (var z in along)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                cast.Paint(Ink, Forms.Lathe(new Vector3(side * x - 0.12f, 0.34f, z), Vector3.UnitX, [new(0, 0), new(0, 0.34f), new(0.24f, 0.34f), new(0.24f, 0)], 14))
                    .Paint("#B9C0C8", Forms.Lathe(new Vector3(side * (x + 0.125f), 0.34f, z), side * Vector3.UnitX, [new(0, 0.17f), new(0.01f, 0)], 10));
        return cast;
    }

    /// <summary>The small tractor that pulls the carts of luggage.</summary>
    private static Casting Tug() => Wheels(new Casting()
        .Paint("#F2B01E", Box(0, 0.75f, 0.2f, 1.6f, 0.7f, 2.9f, 0.12f), Box(0, 1.1f, 1.1f, 1.4f, 0.3f, 1, 0.1f))
        .Paint(Ink, Box(0, 1.2f, -0.5f, 1.1f, 0.3f, 0.6f, 0.08f), Box(0, 0.45f, 1.72f, 1.5f, 0.25f, 0.16f))
        .Paint(DarkSteel, Box(-0.7f, 1.6f, -0.95f, 0.07f, 1.1f, 0.07f), Box(0.7f, 1.6f, -0.95f, 0.07f, 1.1f, 0.07f), Box(-0.7f, 1.6f, 0.45f, 0.07f, 1.1f, 0.07f), Box(0.7f, 1.6f, 0.45f, 0.07f, 1.1f, 0.07f))
        .Paint(White, Box(0, 2.16f, -0.25f, 1.6f, 0.1f, 1.7f, 0.04f)).Light("#FFF3DC", Box(-0.5f, 0.85f, 1.66f, 0.24f, 0.16f, 0.03f), Box(0.5f, 0.85f, 1.66f, 0.24f, 0.16f, 0.03f))
        .Light(Go, Box(0, 2.28f, -0.25f, 0.24f, 0.14f, 0.24f)), 0.74f, -0.75f, 1.15f);

    private static Casting Cart()
    {
        string[] cases = ["#3F6F78", "#B4472F", "#8A93A0", "#D9A13A", "#5B4A6B", "#37597F"];
        var cast = new Casting().Paint(Steel, Box(0, 0.72f, 0, 1.7f, 0.12f, 2.9f)).Paint(DarkSteel, Box(0, 1.4f, -1.42f, 1.7f, 1.3f, 0.06f), Box(0, 1.4f, 1.42f, 1.7f, 1.3f, 0.06f))
            .Paint(DarkSteel, Forms.Tube([new(0, 0.5f, 1.4f), new(0, 0.5f, 2.3f)], 0.05f, 5)).Paint(White, Box(0, 2.07f, 0, 1.76f, 0.07f, 3, 0.03f));
        for (var i = 0; i < 8; i++)
            cast.Paint(cases[i * 5 % cases.Length], Box(i % 2 == 0 ? -0.4f : 0.4f, i < 4 ? 1 : 1.48f, -0.95f + i / 2 % 2 * 1.15f + i % 3 * 0.15f, 0.72f, 0.44f, 0.95f, 0.06f));
        return Wheels(cast, 0.76f, -0.95f, 0.95f);
    }
}

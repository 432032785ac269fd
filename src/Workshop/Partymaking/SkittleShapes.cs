using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>Things to drive into on the streets: stars to collect, skittles that start a game when they fall, and a heavy ball on a chain.</summary>
internal static class SkittleShapes
{
    private const string White = "#F4F1EA", Gold = "#F2B632", Iron = "#3A4150", Steel = "#8D97A5";

    public static readonly Dictionary<string, Func<Casting>> All = new()
    {
        ["Star"] = static () => new Casting().Metal(Gold, Star(0.78f, 0.36f, 0.2f)).Light("#FFD86B", Star(0.4f, 0.19f, 0.26f)),
        ["Skittle"] = static () => Skittle("#FF7A1A", "#FFC23D"),
        // This one starts a chase, the other the collecting of stars.
        ["ChaseSkittle"] = static () => Skittle("#2477D6", "#FF4B5C"),
        ["Gallows"] = Gallows,
        ["IronBall"] = static () => new Casting().Paint(Iron, Forms.Pebble(Vector3.Zero, new Vector3(2), 2, 0, 28, 18))
            .Paint("#FF7A1A", Forms.Lathe(new Vector3(0, -0.12f, 0), Vector3.UnitY, [new(0, 0.99f), new(0, 1.02f), new(0.24f, 1.02f), new(0.24f, 0.99f)], 28))
            .Metal(Steel, Forms.Tube([new(-0.14f, 0.95f, 0), new(-0.14f, 1.15f, 0), new(0.14f, 1.15f, 0), new(0.14f, 0.95f, 0)], 0.05f, 6)),
        ["Chain"] = Chain,
    };

    /// <summary>A skittle with a painted foot and neck, and a ring of light around its belly.</summary>
    private static Casting Skittle(string color, string light)
    {
        // Height and radius, from the ground up.
        Vector2[] shape =
        [
            new(0, 0.24f), new(0.06f, 0.29f), new(0.3f, 0.37f), new(0.55f, 0.42f), new(0.62f, 0.425f), new(0.74f, 0.42f), new(0.95f, 0.37f), new(1.15f, 0.28f), new(1.3f, 0.21f),
            new(1.38f, 0.185f), new(1.47f, 0.18f), new(1.57f, 0.195f), new(1.72f, 0.23f), new(1.85f, 0.215f), new(1.95f, 0.14f), new(2, 0),
        ];
        return new Casting()
            .Paint(color, Turned(0, 4)).Light(light, Turned(4, 5)).Paint(White, Turned(5, 8)).Paint(color, Turned(8, 9)).Paint(White, Turned(9, 10)).Paint(color, Turned(10, 11))
            .Paint(White, Turned(11, 15));

        Patch Turned(int from, int to) => Forms.Lathe(Vector3.Zero, Vector3.UnitY, shape.AsSpan(from, to - from + 1), 24, smooth: true);
    }

    /// <summary>Two posts in warning colours and a beam, from which the iron ball hangs on its chain.</summary>
    private static Casting Gallows()
    {
        const float High = 8, Half = 4.5f;
        var frame = new Casting().Paint("#F2B632", Forms.Box(new Vector3(0, High + 0.25f, 0), new Vector3(2 * Half + 1.2f, 0.5f, 0.5f), 0.05f));
        foreach (var x in (ReadOnlySpan<float>)[-Half, Half])
        {
            for (var piece = 0; piece < 8; piece++) frame.Paint(piece % 2 == 0 ? "#F2B632" : Iron, Forms.Box(new Vector3(x, piece + 0.5f, 0), new Vector3(0.5f, 1, 0.5f), 0.03f));
            frame.Metal(Steel, Forms.Box(new Vector3(x, 0.1f, 0), new Vector3(1.4f, 0.2f, 2.2f), 0.04f));
            foreach (var z in (ReadOnlySpan<float>)[-0.95f, 0.95f]) frame.Metal(Steel, Forms.Tube([new(x, 0.15f, z), new(x, 2.6f, 0)], 0.07f, 6));
        }
        return frame;
    }

    // One metre of a hanging chain; each link is turned across the one before.
    private static Casting Chain()
    {
        const int Links = 4;
        var chain = new Casting();
        for (var link = 0; link < Links; link++)
        {
            var (from, to) = (-link / (float)Links + 0.04f, -(link + 1f) / Links - 0.04f);
            Vector3[] ring = [new(-0.08f, from, 0), new(-0.08f, to, 0), new(0.08f, to, 0), new(0.08f, from, 0)];
            chain.Metal(Steel, Forms.Tube([.. ring.Select(corner => link % 2 == 0 ? corner : new Vector3(0, corner.Y, corner.X))], 0.035f, 5, closed: true));
        }
        return chain;
    }

    /// <summary>A star with five points, with a ridge to each of them on both sides.</summary>
    private static Patch Star(float outer, float inner, float depth)
    {
        var patch = new Patch();
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            for (var i = 0; i < 10; i++)
            {
                Vector3[] corners = [new(0, 0, side * depth), Corner(i), Corner(i + 1)];
                var normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
                if (normal.Z * side < 0) normal = -normal;
                patch.Triangles.Add((patch.Add(corners[0], normal), patch.Add(corners[1], normal), patch.Add(corners[2], normal)));
            }
        return patch.Wound();

        Vector3 Corner(int i)
        {
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 10);
            return new Vector3(sine, cosine, 0) * (i % 2 == 0 ? outer : inner);
        }
    }
}

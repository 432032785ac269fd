using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Partymaking;

/// <summary>What one plays with in the streets.</summary>
internal static class StreetShapes
{
    private const string White = "#F4F1EA", Gold = "#F2B632";

    public static readonly Dictionary<string, Func<Casting>> All = new()
    {
        ["Star"] = static () => new Casting().Metal(Gold, Star(0.78f, 0.36f, 0.2f)).Light("#FFD86B", Star(0.4f, 0.19f, 0.26f)),
        ["Skittle"] = static () => Skittle("#FF7A1A", "#FFC23D"),
        ["ChaseSkittle"] = static () => Skittle("#2477D6", "#FF4B5C"),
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

    /// <summary>Five points, with a ridge to each of them on both sides.</summary>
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

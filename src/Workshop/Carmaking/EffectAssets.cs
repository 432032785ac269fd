using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>Shapes that only effects show.</summary>
internal static class EffectAssets
{
    public static void Register() => Assets.Add("Effects/Fist", Fist);

    // A left hand that hits forwards.
    private static Mesh Fist()
    {
        var fist = new Solid();
        fist.Add(Forms.Box(new Vector3(0, 0, -0.06f), new Vector3(0.62f, 0.5f, 0.42f), 0.12f, 2), Swatch.Plastic);
        fist.Add(Forms.Tube([new Vector3(0, 0, -0.2f), new Vector3(0, 0, -0.62f)], 0.19f, 12), Swatch.Plastic);
        for (var i = 0; i < 4; i++)
        {
            var (x, y) = ((i - 1.5f) * 0.155f, i is 0 or 3 ? 0.005f : 0.035f);
            fist.Add(Forms.Box(new Vector3(x, y + 0.1f, 0.14f), new Vector3(0.15f, 0.3f, 0.26f), 0.06f, 2), Swatch.Plastic);
            fist.Add(Forms.Box(new Vector3(x, y - 0.11f, 0.11f), new Vector3(0.145f, 0.2f, 0.24f), 0.06f, 2), Swatch.Plastic);
        }
        fist.Add(Forms.Box(new Vector3(0.05f, -0.2f, 0.2f), new Vector3(0.42f, 0.15f, 0.17f), 0.065f, 2, Maths.AxisAngle(Vector3.UnitZ, -12)), Swatch.Plastic);
        return fist[Finish.Details]!;
    }
}

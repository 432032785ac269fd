using Orvo.Game.Data;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>A steering wheel in the style of its time.</summary>
/// <param name="Rim">Half the thickness of the ring that the hands hold.</param>
/// <param name="Spokes">Their angles in degrees, anticlockwise from the right.</param>
/// <param name="SpokeRadius">Half the thickness of a spoke.</param>
/// <param name="Hub">The size of the piece in the middle.</param>
/// <param name="Flat">How much is cut off below, for the knees of those who sit low; only the newest wheels have it.</param>
internal sealed record SteeringWheel(float Rim, Swatch Grip, float[] Spokes, Swatch SpokeLook, float SpokeRadius, Vector3 Hub, float Flat = 0)
{
    public const float Radius = 0.18f;

    /// <summary>Degrees that the wheel leans towards the driver.</summary>
    public const float Lean = 24;

    public static SteeringWheel For(CarEntry car) => car switch
    {
        { Era: < 1980 } => new(0.011f, Swatch.Tan, [0, 180, 270], Swatch.Chrome, 0.009f, new(0.09f, 0.09f, 0.03f)),
        { Era: < 1990 } => new(0.012f, Swatch.Plastic, [-14, 194], Swatch.Plastic, 0.02f, new(0.15f, 0.07f, 0.035f)),
        { Era: < 2000 } => new(0.0145f, Swatch.Leather, [-6, 186, 250, 290], Swatch.Dark, 0.013f, new(0.14f, 0.12f, 0.045f)),
        { Era: < 2013 } => new(0.0155f, Swatch.Leather, [0, 180, 270], Swatch.Plastic, 0.017f, new(0.13f, 0.1f, 0.045f)),
        _ => new(0.0165f, Swatch.Leather, [-8, 188, 270], Swatch.Dark, 0.013f, new(0.11f, 0.085f, 0.04f), 0.045f),
    };

    public Mesh Make()
    {
        var wheel = new Solid();
        var rim = Enumerable.Range(0, 32).Select(i => At(i * 360 / 32f)).ToList();
        wheel.Add(Forms.Tube(rim, Rim, 6, closed: true), Grip);
        wheel.Add(Forms.Box(new Vector3(0, -0.006f, 0.012f), Hub, 0.016f), Swatch.Plastic);
        foreach (var angle in Spokes)
        {
            var end = At(angle);
            wheel.Add(Forms.Tube([end * 0.28f + new Vector3(0, 0, 0.012f), end * 0.97f], SpokeRadius, 5), SpokeLook);
        }
        // The newest wheels have a mark at the top, which shows how far they are turned.
        if (Flat > 0) wheel.Add(Forms.Tube([At(86), At(90), At(94)], Rim * 1.06f, 6), Swatch.Amber);
        // The column behind the wheel.
        wheel.Add(Forms.Tube([new Vector3(0, 0, 0.02f), new Vector3(0, -0.02f, 0.24f)], 0.028f, 8), Swatch.Plastic);
        return wheel[Finish.Details]!;
    }

    private Vector3 At(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * Maths.ToRadians);
        return new Vector3(cos, Math.Max(sin, -1 + Flat / Radius), 0) * Radius;
    }
}

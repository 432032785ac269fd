namespace Orvo.Game.Car.Driving;

/// <summary>
/// Where the chase view stands, so that any car, small or large, fills the same part of any screen and leaves the road ahead free: metres behind and
/// above the car's place, and the degrees by which it looks down.
/// </summary>
public readonly record struct ChaseFrame(float Distance, float Height, float Pitch)
{
    // Shares of the picture: the car's width, where its bumper ends, and what stays free between its roof and the horizon.
    private const float Width = 0.235f, Bumper = 0.78f, Sight = 0.075f;
    private const float BumperHeight = 0.18f, ShoulderHeight = 0.6f;

    /// <summary>How far before its end a car looks widest, as a share of its length.</summary>
    private const float Shoulders = 0.14f;

    // On other screens than these the car is as high as there.
    private const float Narrowest = 16f / 10, Widest = 21f / 9;

    /// <param name="lens">The height of the picture in degrees.</param>
    /// <param name="car">From the road to the roof, and as wide as its rear.</param>
    public static ChaseFrame Of(Bounds car, float lens, float aspect)
    {
        var half = MathF.Tan(lens * Maths.ToRadians / 2);
        var size = car.Size;
        var depth = size.X / (2 * Width * half * Math.Clamp(aspect, Narrowest, Widest));
        var (behind, height, pitch) = (depth - size.Z * Shoulders, 0f, 0f);
        // From higher up the same distance is a shorter way ahead, so that each answer changes the others a little.
        for (var i = 0; i < 3; i++)
        {
            height = car.Max.Y + 2 * Sight * half * (behind + size.Z * 0.45f);
            pitch = MathF.Atan((height - BumperHeight) / behind) - MathF.Atan((2 * Bumper - 1) * half);
            var (down, ahead) = MathF.SinCos(pitch);
            behind += depth - (behind + size.Z * Shoulders) * ahead - (height - ShoulderHeight) * down;
        }
        return new ChaseFrame(behind - car.Min.Z, height, pitch * Maths.ToDegrees);
    }
}

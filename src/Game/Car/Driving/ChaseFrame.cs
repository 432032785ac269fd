namespace Orvo.Game.Car.Driving;

/// <summary>
/// Where the chase view stands, so that any car, small or large, fills the same part of any screen and leaves the road ahead free: metres behind and
/// above the car's place, and the degrees by which it looks down.
/// </summary>
public readonly record struct ChaseFrame(float Distance, float Height, float Pitch)
{
    // Shares of the picture: the car's width.
    private const float Width = 0.235f;
    // Where its bumper ends, from the top.
    private const float Bumper = 0.78f;
    // What stays free between its roof and the horizon.
    private const float Sight = 0.065f;
    // Metres above the road.
    private const float BumperHeight = 0.18f, ShoulderHeight = 0.6f;

    // How far ahead of its rear end a car looks widest, as a share of its length.
    private const float Shoulders = 0.14f;
    // The same for where it looks highest.
    private const float Roof = 0.45f;

    // The least share of the picture above the horizon: to leave it free, a tall car on a wide screen is drawn smaller.
    private const float Sky = 0.25f;

    // Aspect ratios between which the car fills its share of the width; on other screens it keeps its height.
    private const float Narrowest = 1.6f, Widest = 2.2f;

    /// <param name="lens">The height of the picture in degrees.</param>
    /// <param name="car">From the road to the roof, and as wide as its rear.</param>
    public static ChaseFrame Of(Bounds car, float lens, float aspect)
    {
        var half = MathF.Tan(lens * Maths.ToRadians / 2);
        var size = car.Size;
        var depth = size.X / (2 * Width * half * Math.Clamp(aspect, Narrowest, Widest));
        var low = MathF.Atan((2 * Bumper - 1) * half);
        var steepest = MathF.Tan(low + MathF.Atan((1 - 2 * Sky) * half));
        var nearest = (car.Max.Y - BumperHeight + 2 * Sight * half * Roof * size.Z) / (steepest - 2 * Sight * half);
        var (behind, height, pitch) = (depth - size.Z * Shoulders, 0f, 0f);
        // Distance, height and pitch depend on each other, so they are worked out in rounds.
        for (var i = 0; i < 3; i++)
        {
            behind = Math.Max(behind, nearest);
            height = car.Max.Y + 2 * Sight * half * (behind + size.Z * Roof);
            pitch = MathF.Atan((height - BumperHeight) / behind) - low;
            var (down, ahead) = MathF.SinCos(pitch);
            if (i < 2) behind += depth - (behind + size.Z * Shoulders) * ahead - (height - ShoulderHeight) * down;
        }
        return new ChaseFrame(behind - car.Min.Z, height, pitch * Maths.ToDegrees);
    }
}

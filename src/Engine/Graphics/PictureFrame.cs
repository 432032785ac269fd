namespace Orvo.Engine.Graphics;

/// <summary>
/// The part of the picture that panels leave free, as shares of the picture from its bottom left. The camera is turned and its lens widened so that a
/// shot is seen whole in there; the rest of the picture shows what lies around it.
/// </summary>
/// <param name="ShotAspect">The shape, width by height, for which the shot was composed.</param>
public readonly record struct PictureFrame(Vector2 Middle, Vector2 Size, float ShotAspect = PictureFrame.Wide)
{
    public const float Wide = 16f / 9;

    /// <summary>Turns a camera and widens its lens so that what it looked at stands in the middle of the frame.</summary>
    /// <param name="fieldOfView">In degrees, as in the answer.</param>
    /// <param name="aspect">The shape of the whole picture, width by height.</param>
    internal (Quaternion Rotation, float FieldOfView) Fit(Quaternion rotation, float fieldOfView, float aspect)
    {
        var share = Math.Max(0.05f, Math.Min(Size.Y, Size.X * aspect / ShotAspect));
        // Half the height of what is seen, one metre ahead.
        var height = MathF.Tan(fieldOfView * Maths.ToRadians / 2) / share;
        var seen = Seen(height, aspect);
        // Things look larger towards the edges of a picture; a slightly wider lens makes up for that.
        height /= seen.Z;
        seen = Seen(height, aspect);
        // Where the camera has to look, so that the shot's own direction appears in the middle of the frame.
        var way = Vector3.Transform(Vector3.UnitZ, rotation);
        var rise = MathF.Asin(Math.Clamp(way.Y / MathF.Sqrt(seen.Y * seen.Y + seen.Z * seen.Z), -1, 1)) - MathF.Atan2(seen.Y, seen.Z);
        var (sin, cos) = MathF.SinCos(rise);
        var heading = MathF.Atan2(way.X, way.Z) - MathF.Atan2(seen.X, seen.Z * cos - seen.Y * sin);
        var roll = Quaternion.Inverse(Maths.LookRotation(way)) * rotation;
        var turn = Maths.FromAngles(-rise * Maths.ToDegrees, heading * Maths.ToDegrees, 0) * roll;
        return (turn, 2 * MathF.Atan(height) * Maths.ToDegrees);
    }

    /// <summary>The way to the frame's middle in the camera's own space.</summary>
    private Vector3 Seen(float height, float aspect) =>
        Vector3.Normalize(new Vector3((Middle * 2 - Vector2.One) * new Vector2(height * aspect, height), 1));
}

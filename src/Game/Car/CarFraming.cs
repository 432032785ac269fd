using Orvo.Game.Base;

namespace Orvo.Game.Car;

/// <summary>Places a camera so that a whole car fills its picture.</summary>
public static class CarFraming
{
    /// <summary>Looks at the car at a place, from a heading (0 is its nose) and a height, both in degrees.</summary>
    /// <param name="box">The car's: see <see cref="Looks.CarConfig.triggerTRS"/>.</param>
    public static void Aim(Camera camera, TRS box, (float Heading, float Height, float Distance) view, Vector3 place = default)
    {
        var (turn, rise) = (view.Heading * Maths.ToRadians, view.Height * Maths.ToRadians);
        var way = new Vector3(MathF.Sin(turn) * MathF.Cos(rise), MathF.Sin(rise), MathF.Cos(turn) * MathF.Cos(rise));
        Vector3 middle = box.position, size = box.scale;
        // The box ends above the ground, but the picture has to reach down to the tyres.
        (middle.Y, size.Y) = ((middle.Y + size.Y / 2) / 2, middle.Y + size.Y / 2);
        camera.Transform.Position = place + middle + way * view.Distance;
        camera.Transform.LookAt(place + middle);
        var reach = 0f;
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3((corner & 1) - 0.5f, (corner >> 1 & 1) - 0.5f, (corner >> 2) - 0.5f);
            var seen = Vector3.Transform(place + middle + side * size - camera.Transform.Position, Quaternion.Inverse(camera.Transform.Rotation));
            reach = Math.Max(reach, Math.Max(MathF.Abs(seen.Y), MathF.Abs(seen.X) / camera.Aspect) / seen.Z);
        }
        // Twice the angle to the farthest corner, and a little air round the car.
        camera.FieldOfView = 2.12f * MathF.Atan(reach) / Maths.ToRadians;
    }
}

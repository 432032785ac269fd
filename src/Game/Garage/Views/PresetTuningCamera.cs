using Orvo.Game.Base;

namespace Orvo.Game.Garage.Views;

/// <summary>
/// How a kind of tuning is looked at. The place is told by the car itself, so that the bonnet of a small hatchback and that of a pick-up are both
/// in the picture.
/// </summary>
/// <param name="Index">The kind's number; the same kind seen from the other side has one of its own.</param>
/// <param name="Part">Shares of the car's half width to its right, of its height, and of its half length ahead.</param>
/// <param name="Heading">From where, in degrees round the car: 0 behind it, 90 at its left side.</param>
/// <param name="Rise">How high, in degrees.</param>
/// <param name="Width">Metres that the picture shows from left to right.</param>
public sealed record TuningView(int Index, Vector3 Part, float Heading, float Rise, float Width)
{
    public const float Lens = 30;
    private const float Aspect = 16f / 9;

    /// <summary>From the camera to the part.</summary>
    public float Distance => Width / Aspect / 2 / MathF.Tan(Lens * Maths.ToRadians / 2);

    /// <summary>Puts a camera there, for a car with this box, which stands on this stage.</summary>
    public void Place(Transform camera, Transform stage, TRS box)
    {
        Vector3 middle = box.position, size = box.scale;
        var part = new Vector3(middle.X + Part.X * size.X / 2, Part.Y * (middle.Y + size.Y / 2), middle.Z + Part.Z * size.Z / 2);
        var (turn, rise) = (Heading * Maths.ToRadians, Rise * Maths.ToRadians);
        var way = new Vector3(-MathF.Sin(turn) * MathF.Cos(rise), MathF.Sin(rise), -MathF.Cos(turn) * MathF.Cos(rise));
        camera.Position = stage.PointToWorld(part + way * Distance);
        camera.LookAt(stage.PointToWorld(part));
    }
}

/// <summary>The camera of one such view.</summary>
public sealed class PresetTuningCamera : Component
{
    public TuningView View { get; set; } = null!;

    protected override void OnWake() =>
        Object.Add<VirtualCamera>(static camera => (camera.FieldOfView, camera.Priority, camera.Far) = (TuningView.Lens, 1, 60));
}

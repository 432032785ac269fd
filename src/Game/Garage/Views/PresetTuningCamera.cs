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
/// <param name="Width">Metres that the picture of a car of usual length shows from left to right.</param>
public sealed record TuningView(int Index, Vector3 Part, float Heading, float Rise, float Width)
{
    public const float Lens = 30;
    private const float Aspect = 16f / 9;
    private const float UsualLength = 4.3f;

    /// <summary>Puts a camera there, for a car with this box, which stands on this stage.</summary>
    /// <returns>How far it is from the part.</returns>
    public float Place(Transform camera, Transform stage, TRS box)
    {
        Vector3 middle = box.position, size = box.scale;
        var distance = Width * Math.Max(1, size.Z / UsualLength) / Aspect / 2 / MathF.Tan(Lens * Maths.ToRadians / 2);
        var part = new Vector3(middle.X + Part.X * size.X / 2, Part.Y * (middle.Y + size.Y / 2), middle.Z + Part.Z * size.Z / 2);
        var (turn, rise) = (Heading * Maths.ToRadians, Rise * Maths.ToRadians);
        var way = new Vector3(-MathF.Sin(turn) * MathF.Cos(rise), MathF.Sin(rise), -MathF.Cos(turn) * MathF.Cos(rise));
        camera.Position = stage.PointToWorld(part + way * distance);
        camera.LookAt(stage.PointToWorld(part));
        return distance;
    }
}

/// <summary>The camera of one such view.</summary>
public sealed class PresetTuningCamera : Component
{
    public TuningView View { get; set; } = null!;

    /// <summary>From here to the part.</summary>
    public float Distance { get; private set; }

    public void Aim(Transform stage, TRS car) => Distance = View.Place(Transform, stage, car);

    protected override void OnWake() =>
        Object.Add<VirtualCamera>(static camera => (camera.FieldOfView, camera.Priority, camera.Far) = (TuningView.Lens, 1, 60));
}

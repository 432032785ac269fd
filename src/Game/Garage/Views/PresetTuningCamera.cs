using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Views;

/// <summary>
/// How a kind of tuning is looked at. The place is told by the car itself, so that the bonnet of a small hatchback and that of a pick-up both fill
/// the picture.
/// </summary>
/// <param name="Index">The kind's number; the same kind seen from the other side has one of its own.</param>
/// <param name="Part">The kind whose place is looked at.</param>
/// <param name="Side">Of what a car has twice: -1 the left one, 1 the right one, 0 the middle between them.</param>
/// <param name="Heading">From where, in degrees round the car: 0 behind it, 90 at its left side.</param>
/// <param name="Rise">How high, in degrees.</param>
/// <param name="Width">Metres that the picture of a car of usual length shows from left to right.</param>
/// <param name="Above">Metres above that place on such a car.</param>
public sealed record TuningView(int Index, TunningType Part, int Side, float Heading, float Rise, float Width, float Above = 0)
{
    public const float Lens = 30;
    private const float Aspect = 16f / 9;
    private const float UsualLength = 4.3f;

    /// <summary>Puts a camera there, for this car on this stage.</summary>
    /// <returns>How far it is from the part.</returns>
    public float Place(Transform camera, Transform stage, CarConfig car)
    {
        // The parts of a long car are larger, though not by as much.
        var size = MathF.Sqrt(car.triggerTRS.scale.z / UsualLength);
        var distance = Width * size / Aspect / 2 / MathF.Tan(Lens * Maths.ToRadians / 2);
        var place = car.PointOf(Part);
        var part = new Vector3(place.X * Side, place.Y + Above * size, place.Z);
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

    public void Aim(Transform stage, CarConfig car) => Distance = View.Place(Transform, stage, car);

    protected override void OnWake() =>
        Object.Add<VirtualCamera>(static camera => (camera.FieldOfView, camera.Priority, camera.Far) = (TuningView.Lens, 1, 60));
}

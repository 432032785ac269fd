using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Views;

/// <summary>How much of a car a picture has to show.</summary>
public enum Framing
{
    /// <summary>A part and its surroundings, as wide as <see cref="TuningView.Width"/> says.</summary>
    Part,

    /// <summary>The nose or the tail from side to side.</summary>
    End,

    /// <summary>All of it.</summary>
    Car,
}

/// <summary>
/// How a kind of tuning is looked at. The car's own data names the place, so that the bonnet of a small hatchback and that of a pick-up both fill the
/// picture.
/// </summary>
/// <param name="Index">The kind's number; the same kind seen from the other side has one of its own.</param>
/// <param name="Part">The kind whose place is looked at.</param>
/// <param name="Side">Of what a car has twice: -1 the left one, 1 the right one, 0 the middle between them.</param>
/// <param name="Heading">From where, in degrees round the car: 0 behind it, 90 at its left side.</param>
/// <param name="Rise">How high, in degrees.</param>
/// <param name="Width">
/// Metres that the picture shows from left to right, for a car of usual length. Where the picture holds more than a part, it shows at least this width.
/// </param>
/// <param name="Above">Metres above the part's place at which the camera looks, for a car of usual length.</param>
public sealed record TuningView(int Index, TunningType Part, int Side, float Heading, float Rise, float Width = 0, float Above = 0,
    Framing Holds = Framing.Part)
{
    public const float Lens = 30;
    private const float Aspect = 16f / 9;
    private const float UsualLength = 4.3f;

    /// <summary>Metres by which the point that a car's data names lies outside a part at its side.</summary>
    private const float PointGap = 0.1f;

    /// <summary>The size of a car's nose or tail: how far bumpers stand out at its sides, half its height, and half its depth.</summary>
    private static readonly Vector3 EndHalf = new(0.06f, 0.28f, 0.2f);

    /// <summary>Room round a whole car for what its parts add: bars, racks, wider wings.</summary>
    private static readonly Vector3 ForParts = new(0.06f, 0.06f, 0.2f);

    /// <summary>The share of the picture that is filled by what has to be seen whole. The rest is air around it.</summary>
    private const float Filled = 0.87f;

    /// <summary>Puts a camera where this view is taken from, for this car on this stage.</summary>
    /// <param name="closer">How many times as large as in the garage the part is shown.</param>
    /// <returns>Metres from the camera to the part.</returns>
    public float Place(Transform camera, Transform stage, CarConfig car, float closer = 1)
    {
        // The parts of a long car are larger, though not by as much.
        var size = MathF.Sqrt(car.triggerTRS.scale.z / UsualLength);
        var place = car.PointOf(Part);
        var part = new Vector3((place.X - PointGap) * Side, place.Y + Above * size, place.Z);
        var (turn, rise) = (Heading * Maths.ToRadians, Rise * Maths.ToRadians);
        var toCamera = new Vector3(-MathF.Sin(turn) * MathF.Cos(rise), MathF.Sin(rise), -MathF.Cos(turn) * MathF.Cos(rise));
        var half = MathF.Tan(Lens * Maths.ToRadians / 2);
        var eye = part + toCamera * (Width * size / Aspect / 2 / half / closer);
        if (Holds != Framing.Part)
        {
            // With a width, the camera moves only if it has to go further back for all to be seen.
            var whole = Before(Held(car, part), toCamera, new Vector2(half * Aspect, half) * Filled * closer);
            if (Width == 0 || Vector3.Dot(whole - eye, toCamera) > 0) eye = whole;
        }
        camera.Position = stage.PointToWorld(eye);
        camera.LookAt(stage.PointToWorld(eye - toCamera));
        return Vector3.Dot(eye - part, toCamera);
    }

    /// <summary>The box that the picture has to show whole.</summary>
    private Bounds Held(CarConfig car, Vector3 part)
    {
        var whole = car.Outline;
        if (Holds == Framing.Car) return new Bounds(whole.Min - ForParts, whole.Max + ForParts);
        var isNose = part.Z > whole.Center.Z;
        var end = isNose ? whole.Max.Z : whole.Min.Z;
        // Parts for the tail of a pick-up fill all of its bed, so the box is as deep as that.
        var half = new Vector3(whole.Extents.X + EndHalf.X, EndHalf.Y, Math.Max(EndHalf.Z, MathF.Abs(part.Z - end)));
        var middle = new Vector3(0, part.Y, isNose ? end - half.Z : end + half.Z);
        return new Bounds(middle - half, middle + half);
    }

    /// <summary>The nearest place from which a box lies within the picture, in its middle.</summary>
    /// <param name="toCamera">The direction from the box to the camera.</param>
    /// <param name="open">How far the picture opens to the right and upwards, a metre before the lens.</param>
    private static Vector3 Before(Bounds box, Vector3 toCamera, Vector2 open)
    {
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, -toCamera));
        var up = Vector3.Cross(-toCamera, right);
        // Each corner of the box has to stay within the edges of the picture. The camera takes the nearest place at which all of them do.
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3((corner & 1) * 2 - 1, (corner >> 1 & 1) * 2 - 1, (corner >> 2) * 2 - 1);
            var point = box.Center + side * box.Extents;
            var (flat, deep) = (new Vector2(Vector3.Dot(point, right), Vector3.Dot(point, up)), Vector3.Dot(point, -toCamera));
            (low, high) = (Vector2.Min(low, flat + open * deep), Vector2.Max(high, flat - open * deep));
        }
        var (middle, back) = ((low + high) / 2, (low - high) / 2 / open);
        return right * middle.X + up * middle.Y - toCamera * Math.Min(back.X, back.Y);
    }
}

/// <summary>The camera of one <see cref="TuningView"/>.</summary>
public sealed class PresetTuningCamera : Component
{
    public TuningView View { get; set; } = null!;

    /// <summary>Metres from the camera to the part.</summary>
    public float Distance { get; private set; }

    public void Aim(Transform stage, CarConfig car) => Distance = View.Place(Transform, stage, car);

    protected override void OnWake() =>
        Object.Add<VirtualCamera>(static camera => (camera.FieldOfView, camera.Priority, camera.Far) = (TuningView.Lens, 1, CamGarage.Far));
}

using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Game.Garage.Views;

/// <summary>What of a car a picture has to hold.</summary>
public enum Framing
{
    /// <summary>The surroundings of a part; how much of them, the view tells.</summary>
    Part,

    /// <summary>The nose or the tail from side to side.</summary>
    End,

    /// <summary>All of it.</summary>
    Car,
}

/// <summary>
/// How a kind of tuning is looked at. The place is told by the car itself, so that the bonnet of a small hatchback and that of a pick-up both fill
/// the picture.
/// </summary>
/// <param name="Index">The kind's number; the same kind seen from the other side has one of its own.</param>
/// <param name="Part">The kind whose place is looked at.</param>
/// <param name="Side">Of what a car has twice: -1 the left one, 1 the right one, 0 the middle between them.</param>
/// <param name="Heading">From where, in degrees round the car: 0 behind it, 90 at its left side.</param>
/// <param name="Rise">How high, in degrees.</param>
/// <param name="Width">
/// Metres that the picture of a car of usual length shows from left to right, where it holds a part; at least so many, where it holds more.
/// </param>
/// <param name="Above">Metres above that place on such a car.</param>
public sealed record TuningView(int Index, TunningType Part, int Side, float Heading, float Rise, float Width = 0, float Above = 0,
    Framing Holds = Framing.Part)
{
    public const float Lens = 30;
    private const float Aspect = 16f / 9;
    private const float UsualLength = 4.3f;

    /// <summary>What is told of a part at the car's side is a point before it, not on it.</summary>
    private const float Hand = 0.1f;

    /// <summary>Of an end of the car: how far bumpers stand out at its sides, and half of how high and deep it is.</summary>
    private static readonly Vector3 EndHalf = new(0.06f, 0.28f, 0.2f);

    /// <summary>Room round a whole car for what its parts add: bars, racks, wider wings.</summary>
    private static readonly Vector3 ForParts = new(0.06f, 0.06f, 0.2f);

    /// <summary>Air around what has to be seen whole.</summary>
    private const float Filled = 0.87f;

    /// <summary>Puts a camera there, for this car on this stage.</summary>
    /// <param name="closer">So many times as large as the garage shows it.</param>
    /// <returns>How far it is from the part.</returns>
    public float Place(Transform camera, Transform stage, CarConfig car, float closer = 1)
    {
        // The parts of a long car are larger, though not by as much.
        var size = MathF.Sqrt(car.triggerTRS.scale.z / UsualLength);
        var place = car.PointOf(Part);
        var part = new Vector3((place.X - Hand) * Side, place.Y + Above * size, place.Z);
        var (turn, rise) = (Heading * Maths.ToRadians, Rise * Maths.ToRadians);
        var way = new Vector3(-MathF.Sin(turn) * MathF.Cos(rise), MathF.Sin(rise), -MathF.Cos(turn) * MathF.Cos(rise));
        var half = MathF.Tan(Lens * Maths.ToRadians / 2);
        var eye = part + way * (Width * size / Aspect / 2 / half / closer);
        if (Holds != Framing.Part && Before(Held(car, part), way, new Vector2(half * Aspect, half) * Filled * closer) is var whole
            && (Width == 0 || Vector3.Dot(whole - eye, way) > 0)) eye = whole;
        camera.Position = stage.PointToWorld(eye);
        camera.LookAt(stage.PointToWorld(eye - way));
        return Vector3.Dot(eye - part, way);
    }

    private Bounds Held(CarConfig car, Vector3 part)
    {
        var whole = car.Outline;
        if (Holds == Framing.Car) return new Bounds(whole.Min - ForParts, whole.Max + ForParts);
        var isNose = part.Z > whole.Center.Z;
        var end = isNose ? whole.Max.Z : whole.Min.Z;
        // What is bought for a pick-up's tail fills all of its bed.
        var half = new Vector3(whole.Extents.X + EndHalf.X, EndHalf.Y, Math.Max(EndHalf.Z, MathF.Abs(part.Z - end)));
        var middle = new Vector3(0, part.Y, isNose ? end - half.Z : end + half.Z);
        return new Bounds(middle - half, middle + half);
    }

    /// <summary>The nearest place from which a box lies within the picture, in its middle.</summary>
    /// <param name="way">From the box to there.</param>
    /// <param name="open">How far the picture opens to the right and upwards, a metre before the lens.</param>
    private static Vector3 Before(Bounds box, Vector3 way, Vector2 open)
    {
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, -way));
        var up = Vector3.Cross(-way, right);
        // Each corner forbids the places from which it lies beyond an edge of the picture; the edges' limits meet at the nearest one that is left.
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3((corner & 1) * 2 - 1, (corner >> 1 & 1) * 2 - 1, (corner >> 2) * 2 - 1);
            var point = box.Center + side * box.Extents;
            var (flat, deep) = (new Vector2(Vector3.Dot(point, right), Vector3.Dot(point, up)), Vector3.Dot(point, -way));
            (low, high) = (Vector2.Min(low, flat + open * deep), Vector2.Max(high, flat - open * deep));
        }
        var (middle, back) = ((low + high) / 2, (low - high) / 2 / open);
        return right * middle.X + up * middle.Y - way * Math.Min(back.X, back.Y);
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

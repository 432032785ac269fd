using System.Text.Json.Serialization;

namespace Orvo.Game.Base;

/// <summary>Where something stands, how it is turned and how large it is.</summary>
public class TRS
{
    public Vector3Serializable position;
    public QuaternionSerializable rotation = new(0, 0, 0, 1);
    public Vector3Serializable scale = new(1, 1, 1);

    public TRS()
    {
    }

    public TRS(TRS other) : this(other.position, other.rotation, other.scale)
    {
    }

    public TRS(Vector3Serializable position, QuaternionSerializable rotation) => (this.position, this.rotation) = (position, rotation);

    public TRS(Vector3Serializable position, QuaternionSerializable rotation, Vector3Serializable scale) : this(position, rotation) =>
        this.scale = scale;

    /// <summary>The pose of an object, in the world or below its parent; the scale is its own in both cases.</summary>
    public TRS(Transform transform, bool localSpace) : this(
        localSpace ? transform.LocalPosition : transform.Position,
        localSpace ? transform.LocalRotation : transform.Rotation,
        transform.LocalScale)
    {
    }

    [JsonIgnore] public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, rotation);
    [JsonIgnore] public Vector3 Up => Vector3.Transform(Vector3.UnitY, rotation);

    public static implicit operator Matrix4x4(TRS value) => Maths.Pose(value.position, value.rotation, value.scale);
}

/// <summary>How a part of a car opens: from one pose to another.</summary>
public class TRSDelta
{
    public TRS start;
    public TRS end;
    /// <summary>Seconds.</summary>
    public float duration = 1;
    [JsonConverter(typeof(AnimationCurveConverter))] public Curve positionCurve = Curve.Linear(0, 0, 1, 1);
    [JsonConverter(typeof(AnimationCurveConverter))] public Curve rotationCurve = Curve.Linear(0, 0, 1, 1);
    /// <summary>Only stored, as the next three are: nothing reads them.</summary>
    public TRS initialTRS;
    public bool overrideTag;
    public bool overridePayloadTag;
    public bool overrideAnimationSettings;

    /// <summary>By this name the game opens and closes the part.</summary>
    public string tag = "";
    /// <summary>Plates that name this tag ride on the part.</summary>
    public string payloadTag = "";

    public TRSDelta() : this(new TRS())
    {
    }

    public TRSDelta(TRS initialTRS) : this(initialTRS, initialTRS)
    {
    }

    /// <summary>The poses are copied, so the caller may go on changing his.</summary>
    public TRSDelta(TRS start, TRS end)
    {
        initialTRS = new TRS(start);
        this.start = new TRS(start);
        this.end = new TRS(end);
    }

    public TRSDelta(TRS start, TRS end, float duration) : this(start, end) => this.duration = duration;

    public TRSDelta(TRS start, TRS end, Curve positionCurve, Curve rotationCurve) : this(start, end) =>
        (this.positionCurve, this.rotationCurve) = (positionCurve, rotationCurve);

    public TRSDelta(TRS start, TRS end, Curve positionCurve, Curve rotationCurve, float duration)
        : this(start, end, positionCurve, rotationCurve) => this.duration = duration;
}

/// <summary>A position and a rotation in the world.</summary>
public readonly struct Transformation(Vector3 position, Quaternion rotation) : IEquatable<Transformation>
{
    public Transformation(Transform transform) : this(transform.Position, transform.Rotation)
    {
    }

    public Vector3 Position { get; } = position;
    public Quaternion Rotation { get; } = rotation;

    public static bool operator ==(Transformation a, Transformation b) => a.Equals(b);
    public static bool operator !=(Transformation a, Transformation b) => !a.Equals(b);

    // A broken rotation still equals itself, so that a stored pose is found again.
    public bool Equals(Transformation other) => Position == other.Position
        && Rotation.X.Equals(other.Rotation.X) && Rotation.Y.Equals(other.Rotation.Y)
        && Rotation.Z.Equals(other.Rotation.Z) && Rotation.W.Equals(other.Rotation.W);

    public override bool Equals(object? other) => other is Transformation value && Equals(value);

    public override int GetHashCode()
    {
        unchecked
        {
            var place = Position.X.GetHashCode() ^ Position.Y.GetHashCode() << 2 ^ Position.Z.GetHashCode() >> 2;
            var turn = Rotation.X.GetHashCode() ^ Rotation.Y.GetHashCode() << 2 ^ Rotation.Z.GetHashCode() >> 2 ^ Rotation.W.GetHashCode() >> 1;
            return place * 397 ^ turn;
        }
    }
}

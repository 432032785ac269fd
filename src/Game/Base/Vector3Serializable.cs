/*
 * Holds vectors and rotations in the plain form of stored data and converts them implicitly, so
 * that poses such as TRS can be stored and still be used directly in calculations. Both types are
 * mutable values: an assignment copies them, and changing the copy leaves the first as it was.
 */
using System.Globalization;

namespace Orvo.Game.Base;

/// <summary>A vector as stored data writes it: {x, y, z}.</summary>
public struct Vector3Serializable(float x, float y, float z) : IEquatable<Vector3Serializable>
{
    public float x = x;
    public float y = y;
    public float z = z;

    public Vector3Serializable(Vector3 vector) : this(vector.X, vector.Y, vector.Z)
    {
    }

    public static implicit operator Vector3(Vector3Serializable value) => new(value.x, value.y, value.z);
    public static implicit operator Vector3Serializable(Vector3 value) => new(value);
    public static implicit operator Color(Vector3Serializable value) => new(value.x, value.y, value.z);
    /// <summary>
    /// Only three components fit, so a colour's alpha is lost on the way through this type.
    /// </summary>
    public static implicit operator Vector3Serializable(Color value) => new(value.R, value.G, value.B);

    public static Vector3Serializable operator *(Vector3Serializable value, float factor) => new(value.x * factor, value.y * factor, value.z * factor);
    public static bool operator ==(Vector3Serializable a, Vector3Serializable b) => a.Equals(b);
    public static bool operator !=(Vector3Serializable a, Vector3Serializable b) => !a.Equals(b);

    /// <summary>
    /// Compares exactly, without tolerance. 0 equals -0, but a vector with a NaN does not equal
    /// even itself, unlike the rotation in Transformation.
    /// </summary>
    public readonly bool Equals(Vector3Serializable other) => x == other.x && y == other.y && z == other.z;
    public override readonly bool Equals(object? other) => other is Vector3Serializable value && Equals(value);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z);
    /// <summary>
    /// The invariant culture keeps the decimal point, so 1.5 cannot become 1,5 and be confused with
    /// the commas between the components.
    /// </summary>
    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x},{y},{z})");
}

/// <summary>A rotation as stored data writes it, never normalised.</summary>
public struct QuaternionSerializable(float x, float y, float z, float w) : IEquatable<QuaternionSerializable>
{
    /// <summary>
    /// A default value skips the constructor and is (0, 0, 0, 0), which is no rotation; "not
    /// turned" has to be written as (0, 0, 0, 1), as TRS does.
    /// </summary>
    public float x = x;
    public float y = y;
    public float z = z;
    public float w = w;

    public static implicit operator Quaternion(QuaternionSerializable value) => new(value.x, value.y, value.z, value.w);
    public static implicit operator QuaternionSerializable(Quaternion value) => new(value.X, value.Y, value.Z, value.W);
    public static implicit operator Vector4(QuaternionSerializable value) => new(value.x, value.y, value.z, value.w);
    public static implicit operator QuaternionSerializable(Vector4 value) => new(value.X, value.Y, value.Z, value.W);

    public static bool operator ==(QuaternionSerializable a, QuaternionSerializable b) => a.Equals(b);
    public static bool operator !=(QuaternionSerializable a, QuaternionSerializable b) => !a.Equals(b);

    /// <summary>
    /// Compares components, not turns: (0, 0, 0, 1) and (0, 0, 0, -1) turn nothing, yet are
    /// unequal.
    /// </summary>
    public readonly bool Equals(QuaternionSerializable other) => x == other.x && y == other.y && z == other.z && w == other.w;
    public override readonly bool Equals(object? other) => other is QuaternionSerializable value && Equals(value);
    public override readonly int GetHashCode() => HashCode.Combine(x, y, z, w);
}

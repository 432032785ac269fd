namespace Orvo.Engine;

/// <summary>Calculations that games need every day. Angles are in degrees.</summary>
public static class Maths
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    public static float Lerp(float from, float to, float t) => from + (to - from) * Math.Clamp(t, 0, 1);
    /// <summary>As <see cref="Lerp"/>, but it goes on beyond both ends.</summary>
    public static float LerpFree(float from, float to, float t) => from * (1 - t) + to * t;

    /// <summary>Where a value lies between two others, 0 to 1; 0 when they are equal.</summary>
    public static float Fraction(float from, float to, float value) =>
        from == to ? 0 : Math.Clamp((value - from) / (to - from), 0, 1);

    public static float Smooth(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }

    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.Sign(to - from) * step;

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        var length = way.Length();
        return length <= step || length == 0 ? to : from + way / length * step;
    }

    /// <summary>A value wrapped into 0 to length.</summary>
    public static float Repeat(float value, float length) => value - MathF.Floor(value / length) * length;

    public static float PingPong(float value, float length)
    {
        value = Repeat(value, length * 2);
        return length - MathF.Abs(value - length);
    }

    /// <summary>The shortest way from one heading to another, -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var delta = Repeat(to - from, 360);
        return delta > 180 ? delta - 360 : delta;
    }

    public static float LerpAngle(float from, float to, float t) => from + DeltaAngle(from, to) * Math.Clamp(t, 0, 1);

    public static float MoveTowardsAngle(float from, float to, float step) => MoveTowards(from, from + DeltaAngle(from, to), step);

    public static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * ToDegrees;
    }

    /// <summary>The angle from a to b around an axis; positive turns right when the axis points up.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 axis) =>
        Angle(a, b) * (Vector3.Dot(axis, Vector3.Cross(a, b)) < 0 ? -1 : 1);

    /// <summary>Follows a target like a critically damped spring; steady at any frame rate.</summary>
    /// <param name="speed">Kept by the caller from one call to the next.</param>
    /// <param name="time">About how many seconds it takes to get there.</param>
    public static float SmoothDamp(float from, float to, ref float speed, float time, float? frameTime = null)
    {
        var dt = frameTime ?? Clock.FrameTime;
        if (dt <= 0) return from;
        time = Math.Max(0.0001f, time);
        var omega = 2 / time;
        var x = omega * dt;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = from - to;
        var push = (speed + omega * change) * dt;
        speed = (speed - omega * push) * decay;
        var value = to + (change + push) * decay;
        // It never goes past the target.
        if (to - from > 0 == value > to)
        {
            value = to;
            speed = 0;
        }
        return value;
    }

    public static Vector3 SmoothDamp(Vector3 from, Vector3 to, ref Vector3 speed, float time, float? frameTime = null)
    {
        var dt = frameTime ?? Clock.FrameTime;
        if (dt <= 0) return from;
        time = Math.Max(0.0001f, time);
        var omega = 2 / time;
        var x = omega * dt;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = from - to;
        var push = (speed + omega * change) * dt;
        speed = (speed - omega * push) * decay;
        var value = to + (change + push) * decay;
        if (Vector3.Dot(to - from, value - to) > 0)
        {
            value = to;
            speed = Vector3.Zero;
        }
        return value;
    }

    /// <summary>Turns given in degrees around x, y and z, applied in the order z, x, y.</summary>
    public static Quaternion FromAngles(Vector3 angles) =>
        Quaternion.CreateFromYawPitchRoll(angles.Y * ToRadians, angles.X * ToRadians, angles.Z * ToRadians);

    public static Quaternion FromAngles(float x, float y, float z) => FromAngles(new Vector3(x, y, z));

    /// <summary>The three turns of a rotation, each 0 to 360.</summary>
    public static Vector3 ToAngles(Quaternion q)
    {
        var sin = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        float x, y, z;
        if (MathF.Abs(sin) > 0.99999f)
        {
            // Looking straight up or down, heading and roll are one and the same turn.
            x = MathF.CopySign(MathF.PI / 2, sin);
            y = 2 * MathF.Atan2(q.Y, q.W);
            z = 0;
        }
        else
        {
            x = MathF.Asin(sin);
            y = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            z = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new Vector3(Repeat(x * ToDegrees, 360), Repeat(y * ToDegrees, 360), Repeat(z * ToDegrees, 360));
    }

    public static Quaternion AxisAngle(Vector3 axis, float degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * ToRadians);

    /// <summary>The turn that points z along a direction and y as near to up as possible.</summary>
    public static Quaternion LookRotation(Vector3 forward, Vector3? up = null)
    {
        if (forward.LengthSquared() < 1e-12f) return Quaternion.Identity;
        var z = Vector3.Normalize(forward);
        var x = Vector3.Cross(up ?? Vector3.UnitY, z);
        if (x.LengthSquared() < 1e-10f) x = Vector3.Cross(MathF.Abs(z.X) < 0.9f ? Vector3.UnitX : Vector3.UnitZ, z);
        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)));
    }

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees)
    {
        var angle = Angle(from, to);
        return angle <= degrees || angle == 0 ? to : Quaternion.Slerp(from, to, degrees / angle);
    }

    public static float Angle(Quaternion a, Quaternion b) =>
        2 * MathF.Acos(Math.Clamp(MathF.Abs(Quaternion.Dot(a, b)), 0, 1)) * ToDegrees;

    public static Matrix4x4 Pose(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        var pose = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(rotation);
        pose.Translation = position;
        return pose;
    }
}

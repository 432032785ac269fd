namespace Orvo.Workshop.Drawings;

/// <summary>
/// The parts that detail cards show, as sculptures: each method tells how far its part is from the point p. All fit into a ball of radius 1;
/// lengths run along x, wheels turn about y. The lesser of two distances joins two shapes; the greater one leaves what they share, and with one of them
/// turned negative it cuts that one out.
/// </summary>
internal static class EngineParts
{
    private static readonly Vector3 Across = new(1, 0, 0);

    public static Sculpted Camshaft(Vector3 p)
    {
        var shaft = new Sculpted(Rod(p, 0.065f, 0.92f, 0.01f), Matter.Steel);
        // Eight lobes, each turned further than the one before.
        var lobe = Math.Clamp(MathF.Round((p.X + 0.63f) / 0.18f), 0, 7);
        var q = Roll(p - Across * (lobe * 0.18f - 0.63f), lobe * 130);
        var egg = Blend(new Vector2(q.Y, q.Z).Length() - 0.13f, new Vector2(q.Y - 0.13f, q.Z).Length() - 0.07f, 0.09f);
        var lobes = new Sculpted(Slab(egg, q.X, 0.045f) - 0.008f, Matter.Steel);
        var bearing = new Sculpted(Rod(p - Across * 0.86f, 0.14f, 0.05f, 0.01f), Matter.Brass);
        return shaft | lobes | bearing | new Sculpted(Rod(p + Across * 0.86f, 0.12f, 0.05f, 0.01f), Matter.Iron);
    }

    public static Sculpted Suspension(Vector3 p)
    {
        const float Pitch = 0.2f;
        var round = new Vector2(p.X, p.Z).Length();
        var turns = p.Y / Pitch - MathF.Atan2(p.Z, p.X) / MathF.Tau;
        var coil = new Vector2(round - 0.27f, (turns - MathF.Round(turns)) * Pitch).Length() - 0.043f;
        var spring = new Sculpted(MathF.Max(coil, MathF.Abs(p.Y - 0.12f) - 0.58f), Matter.Red);
        var damper = new Sculpted(Disc(p + new Vector3(0, 0.32f, 0), 0.155f, 0.4f, 0.02f), Matter.Iron);
        var piston = new Sculpted(Disc(p - new Vector3(0, 0.3f, 0), 0.06f, 0.55f, 0.01f), Matter.Steel);
        var seats = new Sculpted(MathF.Min(Disc(p - new Vector3(0, 0.73f, 0), 0.34f, 0.035f, 0.02f), Disc(p + new Vector3(0, 0.49f, 0), 0.34f, 0.035f, 0.02f)),
            Matter.Cast);
        var eye = p + new Vector3(0, 0.82f, 0);
        var ring = new Sculpted(MathF.Max(Barrel(eye, 0.13f, 0.07f, 0.015f), 0.06f - new Vector2(eye.X, eye.Y).Length()), Matter.Steel);
        return spring | damper | piston | seats | ring | new Sculpted(Disc(p - new Vector3(0, 0.86f, 0), 0.09f, 0.08f, 0.02f), Matter.Steel);
    }

    public static Sculpted Exhaust(Vector3 p)
    {
        // The box is a cylinder that is pressed flat. That makes distances too long, for which the factor of 0.72 makes up.
        var flat = p with { Y = p.Y * 1.35f };
        var ribs = 0.008f * MathF.Max(0, MathF.Cos(p.X * 26));
        var box = new Sculpted(Rod(flat - Across * 0.12f, 0.36f + ribs, 0.42f, 0.06f) * 0.72f, Matter.Steel);
        var inlet = new Sculpted(Pipe(p - new Vector3(0.72f, 0, 0), 0.105f, 0.085f, 0.26f), Matter.Cast);
        var flange = new Sculpted(MathF.Max(Rod(p - Across * 0.94f, 0.17f, 0.025f, 0.01f), 0.085f - new Vector2(p.Y, p.Z).Length()), Matter.Iron);
        var side = p with { Z = MathF.Abs(p.Z) - 0.15f };
        var tails = new Sculpted(Pipe(side + Across * 0.62f, 0.125f, 0.105f, 0.3f), Matter.Steel);
        var lips = new Sculpted(Ring(new Vector3(p.Y, p.X + 0.92f, side.Z), 0.118f, 0.018f), Matter.Brass);
        return box | inlet | flange | tails | lips;
    }

    public static Sculpted Piston(Vector3 p)
    {
        var head = p - new Vector3(0, 0.5f, 0);
        var round = new Vector2(p.X, p.Z).Length();
        var groove = 0f;
        foreach (var y in (ReadOnlySpan<float>)[0.2f, 0.11f, 0.02f])
            groove = MathF.Max(groove, 0.03f * Math.Clamp(1.6f - MathF.Abs(head.Y - y) / 0.014f, 0, 1));
        var crown = MathF.Max(Disc(head, 0.5f - groove, 0.3f, 0.015f), -Disc(head + new Vector3(0, 0.2f, 0), 0.41f, 0.3f, 0.01f));
        // The skirt is cut away where the pin goes through.
        crown = MathF.Max(crown, -Barrel(p - new Vector3(0, 0.26f, 0), 0.13f, 1, 0));
        crown = MathF.Max(crown, 0.07f - new Vector3(head.X, (head.Y - 0.34f) * 2.2f, head.Z).Length() + 0.1f);
        var pin = new Sculpted(MathF.Max(Barrel(p - new Vector3(0, 0.26f, 0), 0.115f, 0.4f, 0.01f), 0.07f - new Vector2(p.X, p.Y - 0.26f).Length()),
            Matter.Brass);
        var rod = new Sculpted(MathF.Max(Box(p + new Vector3(0, 0.15f, 0), new Vector3(0.1f + (0.2f - p.Y) * 0.05f, 0.36f, 0.05f), 0.015f),
            -Box(p + new Vector3(0, 0.12f, MathF.CopySign(0.06f, -p.Z)), new Vector3(0.045f, 0.26f, 0.03f), 0.01f)), Matter.Cast);
        var end = p + new Vector3(0, 0.66f, 0);
        var big = new Sculpted(MathF.Max(Barrel(end, 0.27f, 0.085f, 0.015f), 0.18f - new Vector2(end.X, end.Y).Length()), Matter.Cast);
        var bolts = new Sculpted(Disc(end with { X = MathF.Abs(end.X) - 0.25f }, 0.045f, 0.13f, 0.01f), Matter.Iron);
        return new Sculpted(crown, round > 0.3f || head.Y > 0 ? Matter.Steel : Matter.Cast) | pin | rod | big | bolts;
    }

    public static Sculpted Crankshaft(Vector3 p)
    {
        var journals = new Sculpted(Rod(p, 0.095f, 0.95f, 0.01f), Matter.Steel);
        var nose = new Sculpted(Rod(p - Across * 0.9f, 0.15f, 0.05f, 0.01f), Matter.Brass);
        var flange = new Sculpted(Rod(p + Across * 0.9f, 0.2f, 0.03f, 0.01f), Matter.Steel);
        var result = journals | nose | flange;
        for (var i = 0; i < 4; i++)
        {
            var q = Roll(p - Across * (i * 0.42f - 0.63f), i is 0 or 3 ? 0 : 180);
            var pin = new Sculpted(Rod(q - new Vector3(0, 0.25f, 0), 0.085f, 0.08f, 0.005f), Matter.Steel);
            // Each throw of the crankshaft has two cheeks with a round counterweight below.
            var cheek = Blend(new Vector2(q.Y - 0.25f, q.Z).Length() - 0.115f, MathF.Max(new Vector2(q.Y + 0.02f, q.Z).Length() - 0.27f, q.Y + 0.02f), 0.16f);
            result = result | pin | new Sculpted(Slab(cheek, MathF.Abs(q.X) - 0.1f, 0.022f) - 0.008f, Matter.Cast);
        }
        return result;
    }

    public static Sculpted Flywheel(Vector3 p)
    {
        var round = new Vector2(p.X, p.Z).Length();
        var teeth = Wheel(p, 0.86f, 0.022f, 84);
        var ring = new Sculpted(MathF.Max(Slab(teeth, p.Y, 0.055f), 0.76f - round), Matter.Iron);
        var plate = MathF.Max(Disc(p - new Vector3(0, 0.02f, 0), 0.78f, 0.075f, 0.015f), -Disc(p - new Vector3(0, 0.13f, 0), 0.4f, 0.06f, 0.01f));
        plate = MathF.Max(plate, 0.13f - round);
        foreach (var (count, at, size) in (ReadOnlySpan<(int, float, float)>)[(6, 0.56f, 0.05f), (6, 0.25f, 0.035f)])
        {
            var q = Repeat(p, count, at);
            plate = MathF.Max(plate, size - new Vector2(q.X, q.Z).Length());
        }
        var bolts = Repeat(p, 6, 0.7f, 30);
        return ring | new Sculpted(plate, round is > 0.42f and < 0.66f ? Matter.Steel : Matter.Cast)
            | new Sculpted(Disc(bolts - new Vector3(0, 0.11f, 0), 0.032f, 0.03f, 0.006f), Matter.Brass);
    }

    public static Sculpted Turbine(Vector3 p)
    {
        // The turbo's housing winds outwards like a snail's shell and ends in a pipe.
        var q = p + new Vector3(0, 0.12f, 0);
        var round = new Vector2(q.X, q.Z).Length();
        var angle = (MathF.Atan2(q.Z, q.X) / MathF.Tau + 1) % 1;
        var size = 0.13f + 0.13f * angle;
        var snail = new Vector2(round - 0.38f - size * 0.55f, q.Y).Length() - size;
        var pipe = Pipe(new Vector3(q.Z - 0.45f, q.Y, q.X - 0.53f), 0.255f, 0.2f, 0.42f);
        var housing = new Sculpted(MathF.Max(Blend(snail, pipe, 0.05f), 0.34f - round), Matter.Cast);
        var mouth = new Sculpted(MathF.Max(Disc(p - new Vector3(0, 0.16f, 0), 0.4f, 0.16f, 0.03f), 0.335f - round), Matter.Steel);
        var lip = new Sculpted(Ring(p - new Vector3(0, 0.33f, 0), 0.37f, 0.04f), Matter.Steel);
        var twisted = Spin(p, (p.Y - 0.1f) * 95);
        var blade = Repeat(twisted, 9, 0.19f);
        var wheel = new Sculpted(Box(blade - new Vector3(0, 0.1f, 0), new Vector3(0.125f, 0.13f, 0.01f), 0.004f), Matter.Brass);
        var hub = new Sculpted(new Vector3(p.X, (p.Y - 0.12f) * 0.55f, p.Z).Length() - 0.085f, Matter.Steel);
        return housing | mouth | lip | wheel | hub | new Sculpted(Disc(p, 0.33f, 0.02f, 0), Matter.Iron);
    }

    public static Sculpted Ecu(Vector3 p)
    {
        var fins = p.Y > 0 ? 0.02f * Math.Clamp(MathF.Cos(p.X * 48) * 2, -1, 1) : 0;
        var hasFins = MathF.Abs(p.X) < 0.5f && MathF.Abs(p.Z) < 0.4f;
        var body = new Sculpted(Box(p, new Vector3(0.66f, 0.13f, 0.5f), 0.035f) - (hasFins ? fins : 0), Matter.Cast);
        var feet = p with { X = MathF.Abs(p.X) - 0.73f, Z = MathF.Abs(p.Z) - 0.36f };
        var ears = new Sculpted(MathF.Max(Disc(feet + new Vector3(0, 0.12f, 0), 0.1f, 0.02f, 0.005f), 0.045f - new Vector2(feet.X, feet.Z).Length()),
            Matter.Steel);
        var plugs = p with { X = MathF.Abs(p.X) - 0.3f };
        var socket = MathF.Max(Box(plugs + new Vector3(0, 0.01f, 0.56f), new Vector3(0.22f, 0.09f, 0.1f), 0.015f),
            -Box(plugs + new Vector3(0, 0.01f, 0.66f), new Vector3(0.19f, 0.065f, 0.1f), 0.01f));
        var pins = new Vector3(p.X - MathF.Round(p.X / 0.06f) * 0.06f, MathF.Abs(p.Y + 0.01f) - 0.03f, p.Z + 0.58f);
        var contacts = new Sculpted(MathF.Max(Box(pins, new Vector3(0.009f, 0.009f, 0.05f), 0), MathF.Abs(plugs.X) - 0.17f), Matter.Brass);
        return body | ears | new Sculpted(socket, Matter.Black) | contacts;
    }

    public static Sculpted GearOfCamshaft(Vector3 p)
    {
        var round = new Vector2(p.X, p.Z).Length();
        var rim = MathF.Max(Slab(Wheel(p, 0.84f, 0.045f, 30), p.Y, 0.11f), 0.66f - round);
        var spokes = Repeat(p, 5, 0.45f);
        var web = MathF.Min(Box(spokes, new Vector3(0.26f, 0.045f, 0.085f), 0.02f), Slab(MathF.Abs(round - 0.66f) - 0.05f, p.Y, 0.06f));
        var hub = MathF.Max(Disc(p, 0.24f, 0.13f, 0.02f), 0.1f - round);
        var bolt = Repeat(p, 5, 0.17f, 36);
        return new Sculpted(rim, Matter.Steel) | new Sculpted(web, Matter.Red) | new Sculpted(hub, Matter.Cast)
            | new Sculpted(Disc(bolt - new Vector3(0, 0.13f, 0), 0.035f, 0.025f, 0.005f), Matter.Brass);
    }

    // Cylinders: Disc stands upright, Rod and the hollow Pipe lie along x, Barrel along z. "half" is half their length, "edge" how far their edges are
    // rounded.
    private static float Disc(Vector3 p, float radius, float half, float edge) => Slab(new Vector2(p.X, p.Z).Length() - radius + edge, p.Y, half - edge) - edge;
    private static float Rod(Vector3 p, float radius, float half, float edge) => Slab(new Vector2(p.Y, p.Z).Length() - radius + edge, p.X, half - edge) - edge;
    private static float Barrel(Vector3 p, float radius, float half, float edge) =>
        Slab(new Vector2(p.X, p.Y).Length() - radius + edge, p.Z, half - edge) - edge;
    private static float Pipe(Vector3 p, float outside, float inside, float half) =>
        MathF.Max(Rod(p, outside, half, 0.008f), inside - new Vector2(p.Y, p.Z).Length());
    private static float Ring(Vector3 p, float radius, float thickness) => new Vector2(new Vector2(p.X, p.Z).Length() - radius, p.Y).Length() - thickness;

    private static float Box(Vector3 p, Vector3 half, float edge)
    {
        var q = Vector3.Abs(p) - half + new Vector3(edge);
        return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - edge;
    }

    /// <summary>A flat outline with a thickness.</summary>
    /// <param name="outline">The distance from the outline within its plane.</param>
    /// <param name="along">How far the point lies from that plane.</param>
    /// <param name="half">Half the thickness.</param>
    private static float Slab(float outline, float along, float half)
    {
        var q = new Vector2(outline, MathF.Abs(along) - half);
        return MathF.Min(MathF.Max(q.X, q.Y), 0) + Vector2.Max(q, Vector2.Zero).Length();
    }

    /// <summary>The outline of a toothed wheel, for <see cref="Slab"/>.</summary>
    private static float Wheel(Vector3 p, float radius, float tooth, int teeth) =>
        new Vector2(p.X, p.Z).Length() - radius - tooth * Math.Clamp(MathF.Cos(MathF.Atan2(p.Z, p.X) * teeth) * 1.8f, -1, 1);

    /// <summary>Makes one shape stand in a ring of several: gives the point as the nearest copy sees it, with x outwards.</summary>
    /// <param name="radius">How far from the axis the copies stand.</param>
    /// <param name="start">Degrees by which the first copy is turned.</param>
    private static Vector3 Repeat(Vector3 p, int count, float radius, float start = 0)
    {
        var part = MathF.Tau / count;
        var angle = MathF.Round((MathF.Atan2(p.Z, p.X) - start * Maths.ToRadians) / part) * part + start * Maths.ToRadians;
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector3(p.X * cos + p.Z * sin - radius, p.Y, p.Z * cos - p.X * sin);
    }

    /// <summary>Turns a point about x.</summary>
    private static Vector3 Roll(Vector3 p, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.ToRadians);
        return new Vector3(p.X, p.Y * cos + p.Z * sin, p.Z * cos - p.Y * sin);
    }

    /// <summary>Turns a point about y.</summary>
    private static Vector3 Spin(Vector3 p, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * Maths.ToRadians);
        return new Vector3(p.X * cos + p.Z * sin, p.Y, p.Z * cos - p.X * sin);
    }

    /// <summary>Joins two distances with a soft transition.</summary>
    private static float Blend(float a, float b, float joint)
    {
        var t = Math.Clamp(0.5f + 0.5f * (b - a) / joint, 0, 1);
        return b + (a - b) * t - joint * t * (1 - t);
    }
}

namespace Orvo.Workshop.Peoplemaking.Moves;

/// <summary>
/// How a body stands at a moment, in numbers that can be mixed. Directions of limbs are x outwards, y up, z forwards; turns are degrees
/// (nod, turn, tilt).
/// </summary>
internal sealed class Pose
{
    private const int Parts = 3;

    /// <summary>The numbers of a pose, and their values where a pose does not name them: those of somebody who stands at ease.</summary>
    private static readonly (string Name, Vector3 Still)[] Channels =
    [
        // How far the hips have moved, in metres; then how the whole body, the spine and the head are turned.
        ("hips", default), ("turn", default), ("spine", new(2, 0, 0)), ("head", new(-1, 0, 0)),
        // Where the hand is, from the shoulder, in lengths of the arm.
        ("rightHand", new(0.17f, -0.955f, 0.1f)), ("leftHand", new(0.17f, -0.955f, 0.1f)),
        // Where the elbow points.
        ("rightElbow", new(0.5f, -0.2f, -1)), ("leftElbow", new(0.5f, -0.2f, -1)),
        // How much a hand rests: beside the thigh, on the hip, or on a car that the body leans on.
        ("rightRest", default), ("leftRest", default),
        // A hand on the other arm: how much it lies there; where, from the shoulder over the elbow (1) to the wrist (2); degrees round that arm,
        // from its front outwards.
        ("rightHold", default), ("leftHold", default),
        // How the hands are turned relative to the forearms.
        ("rightPalm", default), ("leftPalm", default),
        // Where the foot is, in metres from its usual place; then how its sole is turned.
        ("rightFoot", new(-0.035f, 0, 0)), ("leftFoot", new(-0.035f, 0, 0)), ("rightSole", default), ("leftSole", default),
        // Bent fingers, 0 to 1, for the right and the left.
        ("fists", new(0.3f, 0.3f, 0)),
        // How straight thumb, index and middle finger of the right hand are while the others make a fist.
        ("signs", default),
    ];

    /// <summary>
    /// Standing on one leg: the other one rests beside it, and the shoulders balance the hips. This looks livelier than standing straight.
    /// </summary>
    private static readonly Dictionary<string, float[]> OnOneLeg = new()
    {
        ["hips"] = [0.034f, -0.003f, 0],
        ["turn"] = [0, -5, 3.2f],
        ["spine"] = [1.5f, 6, -4],
        ["head"] = [0, -2, 1.5f],
        ["rightFoot"] = [-0.045f, 0, -0.012f],
        ["leftFoot"] = [0.012f, 0, 0.07f],
        ["leftSole"] = [0, 13, 0],
        ["rightHand"] = [0.15f, -0.94f, 0.05f],
        ["leftHand"] = [0.13f, -0.935f, 0.13f],
        ["elbows"] = [0.2f, -0.2f, -1],
        ["fists"] = [0.3f, 0.3f],
    };

    private readonly float[] numbers = [.. Channels.SelectMany(static channel => new[] { channel.Still.X, channel.Still.Y, channel.Still.Z })];

    public Pose()
    {
    }

    /// <summary>Reads a pose: "hands" means both, "rightHand" one.</summary>
    /// <param name="isOnOneLeg">Whether the body stands on one leg instead of both, where the pose does not say otherwise.</param>
    public Pose(Dictionary<string, float[]> values, bool isOnOneLeg)
    {
        foreach (var (name, value) in isOnOneLeg ? OnOneLeg.Concat(values) : values)
        {
            var place = new Vector3(value[0], value.ElementAtOrDefault(1), value.ElementAtOrDefault(2));
            if (Find(name) is >= 0 and var one)
            {
                this[one] = place;
                continue;
            }
            var single = name switch { "feet" => "foot", _ => name.TrimEnd('s') };
            var both = char.ToUpperInvariant(single[0]) + single[1..];
            if (Find("right" + both) < 0) throw new InvalidDataException($"A pose knows no \"{name}\".");
            this[Find("right" + both)] = this[Find("left" + both)] = place;
        }
    }

    private Vector3 this[int channel]
    {
        get => new(numbers.AsSpan(channel * Parts, Parts));
        set => value.CopyTo(numbers.AsSpan(channel * Parts, Parts));
    }

    public Vector3 this[string channel]
    {
        get => this[Find(channel)];
        set => this[Find(channel)] = value;
    }

    /// <summary>The same with right and left exchanged.</summary>
    public Pose Mirrored()
    {
        var other = new Pose();
        for (var i = 0; i < Channels.Length; i++)
        {
            var (name, value) = (Channels[i].Name, this[i]);
            other[name] = name switch
            {
                "hips" => value with { X = -value.X },
                "turn" or "spine" or "head" => new Vector3(value.X, -value.Y, -value.Z),
                "fists" => new Vector3(value.Y, value.X, value.Z),
                "signs" => default,
                _ => this[name.StartsWith("right") ? "left" + name[5..] : "right" + name[4..]],
            };
        }
        return other;
    }

    /// <summary>The same pose with hands and head of a moment ago, as they follow the body with a delay.</summary>
    public Pose Trailed(Pose before)
    {
        var mixed = new Pose();
        for (var i = 0; i < Channels.Length; i++)
            mixed[i] = Channels[i].Name is "head" or "rightHand" or "leftHand" or "rightPalm" or "leftPalm" ? before[i] : this[i];
        return mixed;
    }

    /// <summary>A smooth movement through four poses: the pose at a share of the way from the second to the third.</summary>
    public static Pose Between(Pose a, Pose b, Pose c, Pose d, float t)
    {
        var mixed = new Pose();
        for (var i = 0; i < mixed.numbers.Length; i++)
        {
            var (p, q, r, s) = (a.numbers[i], b.numbers[i], c.numbers[i], d.numbers[i]);
            // Where a movement turns back it rests a moment; elsewhere it flows on.
            var (slopeAtQ, slopeAtR) = ((q - p) * (r - q) > 0 ? (r - p) / 2 : 0, (r - q) * (s - r) > 0 ? (s - q) / 2 : 0);
            var (t2, t3) = (t * t, t * t * t);
            mixed.numbers[i] = (2 * t3 - 3 * t2 + 1) * q + (t3 - 2 * t2 + t) * slopeAtQ + (3 * t2 - 2 * t3) * r + (t3 - t2) * slopeAtR;
        }
        mixed.Step("rightFoot", b, c, t);
        mixed.Step("leftFoot", b, c, t);
        return mixed;
    }

    /// <summary>A foot that changes its place is lifted on the way, so that it does not slide.</summary>
    private void Step(string foot, Pose from, Pose to, float t)
    {
        const float Highest = 0.07f;
        var channel = Find(foot);
        var way = to[channel] - from[channel];
        var lift = Math.Min(new Vector2(way.X, way.Z).Length() * 0.6f, Highest) * MathF.Sin(MathF.PI * t);
        if (from[channel].Y <= 0 && to[channel].Y <= 0) this[channel] += Vector3.UnitY * lift;
    }

    private static int Find(string name) => Array.FindIndex(Channels, channel => channel.Name == name);
}

using System.Text.Json.Serialization;

namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>One of the lines that run around a shell, from the middle of the nose along the side to the middle of the tail.</summary>
public sealed record ShellLine
{
    /// <summary>Height at each distance along the car. Beyond the corners the distance goes on across nose and tail.</summary>
    public Fair Y { get; init; } = 0;

    /// <summary>How far the line lies inside the plan outline at the side.</summary>
    public Fair In { get; init; } = 0;
    /// <summary>How far it lies behind that outline at the nose, over the distance from the car's middle.</summary>
    public Fair Front { get; init; } = 0;
    /// <summary>How far it lies in front of it at the tail, over the same distance.</summary>
    public Fair Rear { get; init; } = 0;

    /// <summary>How much of the neighbouring surfaces the bend takes: 0.02 is a crease, 0.5 a soft round.</summary>
    public float Soft { get; init; } = 0.25f;
}

/// <summary>A swelling of the side over a wheel.</summary>
/// <param name="Radius">Up to this distance from the hub, at Z and Y, the skin stands out in full; over the width beyond it, it falls back.</param>
/// <param name="Hard">Over which share of that width it still stands out in full.</param>
public sealed record Flare(float Z, float Y, float Radius, float Out, float Width, float Hard);

/// <summary>
/// A sharp line pressed into the skin: a ridge whose flanks run out into the surfaces beside it. On a side it is drawn
/// as heights along the car and stands outwards, on the upper side as distances from the middle and stands upwards.
/// </summary>
public sealed record Crease
{
    /// <summary>Half the width of the narrow rounding on which a crease's flanks meet: a sharp edge would catch no light.</summary>
    public const float Half = 0.004f;

    /// <summary>Whether it is drawn on the upper side.</summary>
    public bool Top { get; init; }
    public Fair Line { get; init; } = 0;

    /// <summary>How far it stands out at each place along the car; below 0 it is a groove.</summary>
    public Fair Out { get; init; } = 0.01f;

    /// <summary>How far its flanks reach below or inwards.</summary>
    public float Low { get; init; } = 0.15f;
    /// <summary>How far they reach above or outwards.</summary>
    public float High { get; init; } = 0.05f;

    /// <summary>How far the skin stands out at a place along the car.</summary>
    /// <param name="across">The height of that place on a side; on the upper side its distance from the middle.</param>
    public float At(float z, float across)
    {
        if (z <= Line.From || z >= Line.To) return 0;
        var off = across - Line[z];
        if (MathF.Abs(off) < Half) return Out[z] * Ridge((off + Half) / (2 * Half));
        var run = 1 - (MathF.Abs(off) - Half) / (off < 0 ? Low : High);
        return run <= 0 ? 0 : Out[z] * run * run;
    }

    // The rounding begins with the slope of each flank, so that mesh corners just beside its ends face the same way as their neighbours.
    private float Ridge(float share) => 1 + 4 * Half * share * (1 - share) * ((1 - share) / Low + share / High);
}

/// <summary>A smooth hill or hollow on the upper side: a power dome, a scoop's bed.</summary>
public sealed record Dome
{
    /// <summary>How far its middle lies from the car's. If that is not 0, there is one on either side.</summary>
    public float X { get; init; }
    public float From { get; init; }
    public float To { get; init; }
    public float Half { get; init; } = 0.2f;
    public float Height { get; init; } = 0.03f;
    /// <summary>0 makes a hill; the nearer to 1, the flatter its top and the steeper its edges.</summary>
    public float Hard { get; init; } = 0.5f;

    /// <summary>The dome flattens towards the edge of this outline.</summary>
    [JsonIgnore] public Outline? Within { get; init; }
    /// <summary>It flattens around these, too.</summary>
    [JsonIgnore] public IReadOnlyList<Outline> Around { get; init; } = [];
}

/// <summary>How a shell is drawn: a plan outline, lines around it, and the upper side as heights over the plan.</summary>
public sealed record ShellDesign
{
    public float Front { get; init; }
    public float Rear { get; init; }

    /// <summary>Half the width at each place along the car.</summary>
    public Fair Width { get; init; } = 0.85f;

    /// <summary>How far back the nose bends around.</summary>
    public float FrontWrap { get; init; } = 0.5f;
    /// <summary>How square its corner is; 2 is an ellipse.</summary>
    public float FrontSquare { get; init; } = 3;
    public float RearWrap { get; init; } = 0.4f;
    public float RearSquare { get; init; } = 3;

    /// <summary>Lines from the lowest to the edge of the upper side; the last one takes its height from that side.</summary>
    public ShellLine[] Lines { get; init; } = [];

    /// <summary>Height of the middle of the upper side.</summary>
    public Fair Top { get; init; } = 1;
    /// <summary>Height of its outer edge.</summary>
    public Fair Edge { get; init; } = 1;
    /// <summary>How late it drops between them.</summary>
    public float Crown { get; init; } = 2;
    public Dome[] Domes { get; init; } = [];
    public Crease[] Creases { get; init; } = [];

    /// <summary>Where a sloping front begins to take the side with it.</summary>
    public float FrontPivot { get; init; } = 0.4f;
    /// <summary>The same for the rear.</summary>
    public float RearPivot { get; init; } = -0.4f;
    /// <summary>How suddenly they do.</summary>
    public float Pull { get; init; } = 2;
}

/// <summary>
/// A smooth half of a car's skin (x from 0 to the right) over two numbers: around the outline
/// (0 nose, 1 front corner, 2 rear corner, 3 tail) and up the lines (0 the lowest, then one a line, the last step to the middle).
/// </summary>
public sealed class BodyShell(ShellDesign design, IReadOnlyList<Flare>? flares = null)
{
    private const float Step = 1 / 2048f;
    private readonly ShellLine[] lines = design.Lines;
    private readonly Flare[] flares = [.. flares ?? []];
    private readonly Crease[] creases = [.. design.Creases.Where(crease => !crease.Top)];
    private readonly Crease[] topCreases = [.. design.Creases.Where(crease => crease.Top)];

    public ShellDesign Design => design;

    /// <summary>The step at which the upper side begins.</summary>
    public int Last => lines.Length - 1;

    /// <summary>The last step, in the middle of the upper side.</summary>
    public float Up => lines.Length;

    public Vector3 Point(Vector2 at)
    {
        var (around, up) = (Math.Clamp(at.X, 0, 3), Math.Clamp(at.Y, 0, Up));
        var step = Math.Clamp((int)up, 0, Last);
        var part = up - step;
        var point = step == Last ? Upper(around, part) : Wall(around, step, part);
        var pressed = 0f;
        foreach (var crease in creases) pressed += crease.At(point.Z, point.Y);
        foreach (var flare in flares) pressed += Swell(flare, point);
        point.X += pressed * Math.Clamp(point.X / 0.4f, 0, 1);
        if (around is <= 0 or >= 3) point.X = 0;
        return point;
    }

    public Vector3 Normal(Vector2 at)
    {
        // Here the skin is no more than heights over the plan. Flares press its outer part aside.
        if (at.Y > Last + 0.5f && flares.Length == 0 || at.Y > Last + 0.7f) return Slope(Point(at));
        var (s0, s1) = (Math.Max(at.X - Step, 0), Math.Min(at.X + Step, 3));
        var (v0, v1) = (Math.Max(at.Y - Step, 0), Math.Min(at.Y + Step, Up));
        var along = Point(new(s1, at.Y)) - Point(new(s0, at.Y));
        var rise = Point(new(at.X, v1)) - Point(new(at.X, v0));
        var normal = Vector3.Cross(along, rise);
        if (at.X is <= 0 or >= 3) normal = new Vector3(0, -rise.Z, rise.Y) * (at.X <= 0 ? 1 : -1);
        return normal.LengthSquared() < 1e-16f ? Slope(Point(at)) : Vector3.Normalize(normal);
    }

    /// <summary>The distance along the car, which goes on across nose and tail.</summary>
    public float Along(float around)
    {
        var (share, z) = Outline(around);
        var side = design.Width[z] * (1 - share);
        return around < 1 ? z + side : around > 2 ? z - side : z;
    }

    /// <summary>Height of the upper side over a place of the plan.</summary>
    public float Height(float x, float z)
    {
        var half = design.Width[z] - lines[^1].In[z];
        var share = Math.Min(MathF.Abs(x) / half, 1.2f);
        var (middle, edge) = (design.Top[z], design.Edge[z]);
        var y = middle + (edge - middle) * MathF.Pow(share, design.Crown);
        foreach (var dome in design.Domes)
        {
            var across = 1 - (MathF.Abs(x) - dome.X) * (MathF.Abs(x) - dome.X) / (dome.Half * dome.Half);
            var along = (z - dome.From) * (dome.To - z) * 4 / ((dome.To - dome.From) * (dome.To - dome.From));
            if (across <= 0 || along <= 0) continue;
            y += dome.Height * Ease(across, dome.Hard) * Ease(along, dome.Hard) * Room(dome, new Vector2(MathF.Abs(x), z));
        }
        foreach (var crease in topCreases) y += crease.At(z, MathF.Abs(x));
        return y;
    }

    private static float Ease(float t, float hard)
    {
        t = Math.Clamp(t / (1.001f - hard), 0, 1);
        return t * t * (3 - 2 * t);
    }

    private static float Room(Dome dome, Vector2 at)
    {
        const float fade = 0.09f;
        if (dome.Within is null) return 1;
        var room = dome.Within.Contains(at) ? dome.Within.Distance(at) : 0;
        foreach (var outline in dome.Around) room = Math.Min(room, outline.Contains(at) ? 0 : outline.Distance(at));
        return Ease(room / fade, 0);
    }

    private Vector3 Slope(Vector3 at)
    {
        const float d = 0.004f;
        var x = (Height(at.X + d, at.Z) - Height(at.X - d, at.Z)) / (2 * d);
        var z = (Height(at.X, at.Z + d) - Height(at.X, at.Z - d)) / (2 * d);
        return Vector3.Normalize(new Vector3(at.X < 1e-4f ? 0 : -x, 1, -z));
    }

    // Where the plan outline runs: its share of the half width, and its place along the car.
    private (float Share, float Z) Outline(float around)
    {
        var (front, rear) = (design.Front - design.FrontWrap, design.Rear + design.RearWrap);
        if (around is >= 1 and <= 2) return (1, front + (rear - front) * (around - 1));
        var nose = around < 1;
        var angle = Math.Clamp(nose ? 1 - around : around - 2, 0, 1) * MathF.PI / 2;
        var power = 2 / (nose ? design.FrontSquare : design.RearSquare);
        var share = MathF.Pow(Math.Max(MathF.Cos(angle), 0), power);
        var reach = MathF.Pow(MathF.Sin(angle), power);
        return (angle > 1.5707f ? 0 : share, nose ? front + design.FrontWrap * reach : rear - design.RearWrap * reach);
    }

    // Where one of the lines runs at a place around the outline.
    private Vector3 Corner(float around, int index)
    {
        var line = lines[index];
        var (share, z) = Outline(around);
        var width = design.Width[z];
        var x = share * Math.Max(width - line.In[z], 0.02f);
        var along = around < 1 ? z + width * (1 - share) : around > 2 ? z - width * (1 - share) : z;
        var front = Math.Clamp((z - design.FrontPivot) / (design.Front - design.FrontPivot), 0, 1);
        var rear = Math.Clamp((z - design.RearPivot) / (design.Rear - design.RearPivot), 0, 1);
        if (front > 0) z -= line.Front[x] * MathF.Pow(front, design.Pull);
        if (rear > 0) z += line.Rear[x] * MathF.Pow(rear, design.Pull);
        return new Vector3(x, index == Last ? Height(x, z) : line.Y[along], z);
    }

    // A place on the side between two lines: 0 at the lower one, 1 at the upper one. Near each line the side bends as softly as that line says.
    private Vector3 Wall(float around, int step, float part)
    {
        var (low, high) = (Corner(around, step), Corner(around, step + 1));
        var (before, after) = (step > 0 ? lines[step].Soft : 0, lines[step + 1].Soft);
        if (part < before) return Bend(Vector3.Lerp(low, Corner(around, step - 1), before), low, Vector3.Lerp(low, high, before), 0.5f + part / before / 2);
        if (part <= 1 - after) return Vector3.Lerp(low, high, part);
        var next = step + 1 == Last ? Inner(around, after) : Vector3.Lerp(high, Corner(around, step + 2), after);
        return Bend(Vector3.Lerp(high, low, after), high, next, (part - 1 + after) / after / 2);
    }

    // A place on the upper side, which bends into the side below at its edge.
    private Vector3 Upper(float around, float part)
    {
        var soft = lines[Last].Soft;
        if (part >= soft || Last == 0) return Inner(around, part);
        var edge = Corner(around, Last);
        return Bend(Vector3.Lerp(edge, Corner(around, Last - 1), soft), edge, Inner(around, soft), 0.5f + part / soft / 2);
    }

    // The same without that bend: 0 at the edge, 1 at the spine in the middle.
    private Vector3 Inner(float around, float part)
    {
        var edge = Corner(around, Last);
        var half = design.Width[edge.Z] * 0.6f;
        var (front, rear) = (design.Front - lines[Last].Front[0] - half, design.Rear + lines[Last].Rear[0] + half);
        var spine = front > rear ? Math.Clamp(edge.Z, rear, front) : (front + rear) / 2;
        var (x, z) = (edge.X * (1 - part), edge.Z + (spine - edge.Z) * part);
        return new Vector3(x, Height(x, z), z);
    }

    private static Vector3 Bend(Vector3 from, Vector3 corner, Vector3 to, float t) =>
        Vector3.Lerp(Vector3.Lerp(from, corner, t), Vector3.Lerp(corner, to, t), t);

    private static float Swell(Flare flare, Vector3 point)
    {
        var distance = MathF.Sqrt((point.Z - flare.Z) * (point.Z - flare.Z) + (point.Y - flare.Y) * (point.Y - flare.Y)) - flare.Radius;
        var t = Math.Clamp(1 - distance / flare.Width, 0, 1);
        // A hard flare keeps its width up to a shoulder, a soft one fades at once.
        t = Math.Clamp(t / (1.001f - flare.Hard), 0, 1);
        return flare.Out * t * t * (3 - 2 * t);
    }
}

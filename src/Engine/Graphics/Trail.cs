namespace Orvo.Engine.Graphics;

/// <summary>A band that a moving object leaves behind; it fades after a while.</summary>
public sealed class Trail : Line
{
    private readonly List<Vector3> way = [];
    private readonly List<double> times = [];

    /// <summary>Seconds until a piece has vanished.</summary>
    public float Life { get; set; } = 1;
    public float MinDistance { get; set; } = 0.1f;
    public bool Emits { get; set; } = true;

    public void Clear()
    {
        way.Clear();
        times.Clear();
        SetPoints();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Clear();
    }

    protected override void OnLateFrame()
    {
        var gone = 0;
        while (gone < times.Count && times[gone] + Life < Clock.Time) gone++;
        way.RemoveRange(0, gone);
        times.RemoveRange(0, gone);
        var here = Transform.Position;
        // The last point follows the object; it stays as soon as it is far enough from the one before it.
        if (Emits && (way.Count < 2 || Vector3.DistanceSquared(way[^2], way[^1]) >= MinDistance * MinDistance))
        {
            way.Add(here);
            times.Add(Clock.Time);
        }
        else if (Emits)
        {
            way[^1] = here;
            times[^1] = Clock.Time;
        }
        SetPoints(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(way));
    }

    protected override Color ColorAt(int index, float t)
    {
        var age = Math.Clamp((float)(Clock.Time - times[index]) / Life, 0, 1);
        var color = Color.Lerp(StartColor, EndColor, age);
        return color with { A = color.A * (1 - age) };
    }
}

namespace Orvo.Engine.Graphics;

/// <summary>The lamps near a camera. Each thing is lit by the few that reach it.</summary>
internal sealed class Lamps
{
    public const int MostPerThing = 8;
    private readonly List<(float Distance, Light Light)> found = [];
    private readonly (Vector3 Place, float Range, bool IsBaked)[] reach = new (Vector3, float, bool)[FrameBlock.MostLamps];

    public int Count { get; private set; }

    public void Collect(in View view, ref FrameBlock frame)
    {
        found.Clear();
        foreach (var light in Light.Shown)
        {
            if (light.Kind == LightKind.Sun || light.Strength <= 0 || light.Range <= 0) continue;
            var place = light.Transform.Position;
            var range = new Vector3(light.Range);
            if (view.Frustum.Sees(new Bounds(place - range, place + range))) found.Add((Vector3.Distance(place, view.Eye) - light.Range, light));
        }
        found.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        Count = Math.Min(found.Count, FrameBlock.MostLamps);
        for (var i = 0; i < Count; i++)
        {
            var light = found[i].Light;
            var place = light.Transform.Position;
            reach[i] = (place, light.Range, light.IsBaked);
            var color = light.Color.ToLinear() * light.Strength;
            // A point of light has a cone that holds everything: the beam's factor is always one.
            var (scale, offset) = (0f, 1f);
            if (light.Kind == LightKind.Spot)
            {
                var outer = MathF.Cos(light.Angle / 2 * Maths.ToRadians);
                var inner = MathF.Cos(light.Angle / 2 * 0.55f * Maths.ToRadians);
                scale = 1 / Math.Max(0.001f, inner - outer);
                offset = -outer * scale;
            }
            frame.Lamps[i * 3] = new Vector4(place, 1 / (light.Range * light.Range));
            frame.Lamps[i * 3 + 1] = new Vector4(color.X, color.Y, color.Z, offset);
            frame.Lamps[i * 3 + 2] = new Vector4(light.Transform.Forward * scale, light.Dazzle);
        }
    }

    /// <summary>Whether all of them are baked: whatever rests holds their light already.</summary>
    public bool AreBaked(ReadOnlySpan<int> list)
    {
        foreach (var lamp in list)
            if (!reach[lamp].IsBaked) return false;
        return true;
    }

    /// <summary>Finds the lamps that reach any of a run of things, at most as many as the list has room for.</summary>
    /// <param name="showBakedLight">The things show the light of baked lamps already, so these are left out.</param>
    public int Find(DrawList.Item[] items, int[] order, int from, int end, bool showBakedLight, Span<int> list)
    {
        var count = 0;
        for (var lamp = 0; lamp < Count && count < list.Length; lamp++)
        {
            var (place, range, isBaked) = reach[lamp];
            if (isBaked && showBakedLight) continue;
            for (var i = from; i < end; i++)
            {
                var box = items[order[i]].Renderer!.WorldBounds;
                var nearest = Vector3.Clamp(place, box.Min, box.Max);
                if (Vector3.DistanceSquared(nearest, place) > range * range) continue;
                list[count++] = lamp;
                break;
            }
        }
        return count;
    }
}

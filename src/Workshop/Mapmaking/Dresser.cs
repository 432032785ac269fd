using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking;

/// <summary>Sets up what the design strews over the ground and puts along the roads, and knows for all makers of a map which places are taken.</summary>
internal sealed class Dresser(MapDesign design, RoadNet net, Land land, Floor floor, MeshBook book)
{
    private readonly Random random = new(design.Seed);

    /// <summary>The side in metres of the squares in which places are taken.</summary>
    private const float Cell = 0.8f;
    private readonly HashSet<(int, int)> taken = [];

    public void Dress(DressingDesign[] dressings)
    {
        // Rows that come first have a random sequence of their own, so that they move nothing else. Only what would stand in their way is left out.
        foreach (var dressing in dressings.Where(static dressing => dressing.IsFirst)) Line(dressing, new Random(design.Seed));
        foreach (var dressing in dressings.Where(static dressing => !dressing.IsFirst))
        {
            if (dressing.Where == "road") Line(dressing, random);
            else Strew(dressing);
        }
    }

    /// <summary>Strews things in clusters with open ground between them, as plants and stones lie.</summary>
    private void Strew(DressingDesign dressing)
    {
        var props = PropShop.Find(dressing.Kind);
        var isForOpenGround = dressing.Where is "ground" or "slope" or "wall" or "wash";
        var areas = design.Land.Areas.Where(area => area.Kind == dressing.Where).ToArray();
        var cells = (int)(design.Reach / dressing.Spacing);
        var seed = design.Seed + dressing.Kind.Length * 7;
        for (var z = -cells; z <= cells; z++)
            for (var x = -cells; x <= cells; x++)
            {
                var place = new Vector2(x + random.NextSingle() - 0.5f, z + random.NextSingle() - 0.5f) * dressing.Spacing;
                var (chance, turn, size, variant) = (random.NextSingle(), random.NextSingle() * 360, 0.75f + random.NextSingle() * 0.6f,
                    random.Next(props.Length));
                if (PlaneNoise.Layers(place * 0.012f, 2, seed) * 0.5f + 0.5f < 1 - dressing.Share * (0.35f + chance * 0.65f)) continue;
                var away = dressing.Where == "wall" ? -land.FromWall(place) : land.DistanceToRoad(place);
                if (away < dressing.From || away > dressing.To || land.IsUnderBridge(place)) continue;
                if (dressing.Where == "wash" && land.WashAt(place) < 0.5f) continue;
                var isWanted = isForOpenGround ? IsOpenGround(place) : areas.Any(area => Areas.Distance(area.Points, place) <= -1);
                if (!isWanted) continue;
                if (dressing.Near is { } near && Vector2.Distance(new Vector2(near[0], near[1]), place) > near[2]) continue;
                if (design.Open.Any(open => Vector2.Distance(new Vector2(open[0], open[1]), place) < open[2])) continue;
                var (prop, grown) = (props[variant], size * dressing.Size);
                var holds = dressing.Where == "slope" ? HoldsOnSlope(place, prop.Radius, out var height)
                    : HoldsOnLevel(place, prop.Radius * grown, dressing, out height);
                if (!holds) continue;
                if (dressing.Heights is [var low, var high] && !(height > low && height < high)) continue;
                if (!TakeIfFree(place, prop.Radius * grown)) continue;
                book.Stand(dressing.Kind, variant, new Vector3(place.X, height - 0.03f, place.Y), turn, grown);
            }
    }

    /// <summary>Whether a place lies outside of all areas.</summary>
    private bool IsOpenGround(Vector2 place) => !design.Land.Areas.Any(area => Areas.Distance(area.Points, place) < 1.5f);

    /// <summary>
    /// Whether a tree, or what else the design puts on slopes, finds a hold at a place, and at which height its foot is. The ground may be steeper
    /// than for other things; broad ones sink a little into it.
    /// </summary>
    private bool HoldsOnSlope(Vector2 place, float radius, out float height)
    {
        var found = floor.Under(place, radius, out _, out _, steep: 1.2f) & floor.At(place, out height, out var normal) && normal.Y > 0.69f + 0.08f * radius;
        height -= 0.3f * radius * (1 - normal.Y);
        return found;
    }

    /// <summary>Whether a thing finds level ground at a place, and at which height; what lies at the foot of rock may lie on a slope.</summary>
    private bool HoldsOnLevel(Vector2 place, float radius, DressingDesign dressing, out float height) =>
        floor.Under(place, radius, out height, out var normal) && (normal.Y >= 0.86f || dressing.Where == "wall");

    /// <summary>Sets up a row: a thing every so many metres along the roads of a kind, or along the road of that name, facing the road.</summary>
    private void Line(DressingDesign dressing, Random random)
    {
        var props = PropShop.Find(dressing.Kind);
        foreach (var section in net.Sections)
        {
            if (section.Road.Kind.Name != dressing.Road && section.Road.Design.Name != dressing.Road) continue;
            // Nothing stands in a tunnel, and only lamps stand on a bridge.
            if (section.IsTunnel || section.IsBridge && dressing.Kind is not ("lamp" or "city lamp")) continue;
            var next = dressing.Spacing / 2;
            var side = 1;
            foreach (var spot in section.Spots)
            {
                if (spot.Distance - section.Spots[0].Distance < next) continue;
                next += dressing.Spacing;
                if (dressing.Near is [var x, var z, var around] && Vector2.Distance(new Vector2(x, z), new Vector2(spot.Place.X, spot.Place.Z)) > around)
                    continue;
                // On both sides at once, or on the left and right in turn.
                side = -side;
                foreach (var edgeSide in dressing.Share >= 1 ? [-1, 1] : new[] { side })
                {
                    var edge = spot.At(edgeSide * spot.Half) + spot.Side * (edgeSide * dressing.From);
                    var height = edge.Y + Rise(section.Road.Kind, dressing.From);
                    if (section.IsBridge && dressing.From > section.Road.Kind.SideWidth - RoadMesher.WallThickness) height += RoadMesher.WallHeight;
                    if (dressing.From > section.Road.Kind.SideWidth
                        && !(floor.Under(new Vector2(edge.X, edge.Z), 0.2f, out height, out var slope) && slope.Y > 0.85f)) continue;
                    if (!section.IsBridge && land.IsUnderBridge(new Vector2(edge.X, edge.Z))) continue;
                    var variant = random.Next(props.Length);
                    if (!TakeIfFree(new Vector2(edge.X, edge.Z), Math.Max(0.4f, props[variant].Radius * 0.8f))) continue;
                    var inwards = -spot.Side * edgeSide;
                    book.Stand(dressing.Kind, variant, edge with { Y = height }, MathF.Atan2(inwards.X, inwards.Z) * Maths.ToDegrees, dressing.Size);
                }
            }
        }
    }

    /// <summary>How much higher than a road's edge the pavement beside it lies, so many metres away.</summary>
    private static float Rise(RoadKind kind, float away)
    {
        var (rise, walked) = (0f, 0f);
        foreach (var strip in kind.Strips)
        {
            var share = Math.Clamp((away - walked) / strip.Width, 0, 1);
            rise += strip.Rise * share;
            walked += strip.Width;
        }
        return rise;
    }

    /// <summary>Keeps a place free of all that comes later. Where a part of it is taken already, the rest stays free for others.</summary>
    public void Take(Vector2 place, float radius) => TakeIfFree(place, radius);

    /// <summary>Keeps a turned rectangle free of all that comes later, whatever stands there already.</summary>
    public void Clear(Vector2 middle, Vector2 size, float turn)
    {
        var (sin, cos) = MathF.SinCos(turn * Maths.ToRadians);
        var reach = size.Length() / 2;
        for (var x = CellOf(middle.X - reach); x <= CellOf(middle.X + reach); x++)
            for (var z = CellOf(middle.Y - reach); z <= CellOf(middle.Y + reach); z++)
            {
                var away = new Vector2(x + 0.5f, z + 0.5f) * Cell - middle;
                if (MathF.Abs(away.X * cos - away.Y * sin) <= size.X / 2 && MathF.Abs(away.X * sin + away.Y * cos) <= size.Y / 2) taken.Add((x, z));
            }
    }

    /// <summary>Keeps a place for one thing. False if any part of it is taken already: then the thing must not stand there.</summary>
    public bool TakeIfFree(Vector2 place, float radius)
    {
        var cells = new List<(int, int)>();
        for (var x = CellOf(place.X - radius); x <= CellOf(place.X + radius); x++)
            for (var z = CellOf(place.Y - radius); z <= CellOf(place.Y + radius); z++)
            {
                if (taken.Contains((x, z))) return false;
                cells.Add((x, z));
            }
        taken.UnionWith(cells);
        return true;
    }

    private static int CellOf(float at) => (int)MathF.Floor(at / Cell);
}

using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking.Houses;

/// <summary>Lines the streets of each district with houses, wherever one has room.</summary>
internal sealed class TownPlanner(MapDesign design, RoadNet net, Pavement pavement, Floor floor, MeshBook book, Dresser dresser)
{
    private const float Cell = 40;
    private readonly Random random = new(design.Seed + 1);
    /// <summary>By square: the lots of all houses so far, and of what stood there before them.</summary>
    private readonly Dictionary<(int, int), List<Lot>> built = [];
    private readonly List<Lot> houses = [];

    public void Build()
    {
        if (design.Districts.Length == 0) return;
        var mason = new HouseMason(book, random, place => IsUnderBridge(place, 0.3f, 0.3f));
        // Houses keep clear of what stands there already.
        foreach (var box in book.Boxes.Where(box => Math.Min(box.Size.X, box.Size.Z) > 2.5f))
            Remember(LotOf(box.Center, box.Size, box.Turn, 3));
        foreach (var section in net.Sections)
        {
            if (section.IsBridge || section.IsTunnel || section.Road.Kind.IsOpenRoad || section.Road.Kind.Name is "ring" or "skyway") continue;
            foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Line(section, side, mason);
        }
        var gates = new Gateways(book, floor, dresser, pavement.Covers, place => Near(place).Any(lot => lot.Covers(place)));
        foreach (var house in houses) gates.Close(house);
    }

    private void Line(RoadSection section, int side, HouseMason mason)
    {
        var from = section.Spots[0].Distance;
        var end = section.Spots[^1].Distance;
        while (from < end)
        {
            var place = section.Road.At(from).Place;
            if (DistrictAt(new Vector2(place.X, place.Z)) is not { } district)
            {
                from += 10;
                continue;
            }
            var kind = HouseKind.Find(district.Houses[random.Next(district.Houses.Length)]);
            var (width, depth) = (Pick(kind.Width), Pick(kind.Depth));
            var spot = section.Road.At(from + width / 2);
            var edge = RoadNet.SideOf(spot, side, section.Road.Kind.Strips)[^1];
            var lot = new Lot(edge + spot.Side * (side * kind.SetBack), -spot.Side * side, width, depth);
            // A house may reach a little beyond the end of its stretch of road.
            var hasHouse = random.NextSingle() < district.Share && from + width < end + 6 && Fits(ref lot);
            if (hasHouse)
            {
                Remember(lot);
                houses.Add(lot);
                mason.Build(kind, lot, Math.Max(1, (int)MathF.Round(random.Next(kind.Floors.Least, kind.Floors.Most + 1) * district.Height)));
            }
            from += hasHouse ? width + kind.Gap : 4;
        }
    }

    private static Lot LotOf(Vector3 middle, Vector3 size, float turn, float room)
    {
        var (sin, cos) = MathF.SinCos(turn * Maths.ToRadians);
        var facing = new Vector3(sin, 0, cos);
        return new Lot(middle + facing * (size.Z / 2 + room), facing, size.X + room * 2, size.Z + room * 2);
    }

    private float Pick((float Least, float Most) range) => MathF.Round(range.Least + random.NextSingle() * (range.Most - range.Least));

    private DistrictDesign? DistrictAt(Vector2 place) =>
        design.Districts.FirstOrDefault(district => district.Points.Length == 0 || Areas.Distance(district.Points, place) < 0);

    /// <summary>Whether a lot is free and fairly level. If so, it is raised to the highest ground in it, on which the house then stands.</summary>
    private bool Fits(ref Lot lot)
    {
        var (low, high) = (float.MaxValue, float.MinValue);
        for (var i = 0; i <= 4; i++)
            for (var j = 0; j <= 3; j++)
            {
                var point = lot.At((i / 4f - 0.5f) * lot.Width, 0.3f + j / 3f * (lot.Depth - 0.3f), 0);
                var flat = new Vector2(point.X, point.Z);
                // Houses may stand close to a raised road that runs along their street.
                if (IsUnderBridge(flat, 1.3f, 4) || pavement.Covers(flat) || !floor.At(flat, out var height, out _)) return false;
                foreach (var area in design.Land.Areas)
                    if (Areas.Distance(area.Points, flat) < 3) return false;
                (low, high) = (Math.Min(low, height), Math.Max(high, height));
            }
        if (high - low > 1.6f || Math.Max(MathF.Abs(lot.Front.X), MathF.Abs(lot.Front.Z)) > design.Reach) return false;
        lot = lot with { Front = lot.Front with { Y = high } };
        foreach (var other in Near(new Vector2(lot.Middle.X, lot.Middle.Z)))
            if (Overlap(lot, other)) return false;
        return true;
    }

    /// <summary>Whether a place lies under a bridge or close beside it.</summary>
    /// <param name="besideRaised">How many metres beside a raised road still count.</param>
    /// <param name="beside">The same for all other bridges.</param>
    private bool IsUnderBridge(Vector2 place, float besideRaised, float beside)
    {
        foreach (var section in net.Sections)
        {
            if (!section.IsBridge) continue;
            var room = section.Road.Half + section.Road.Kind.SideWidth + (section.Road.Design.Raised ? besideRaised : beside);
            foreach (var spot in section.Spots)
                if (Vector2.DistanceSquared(place, new Vector2(spot.Place.X, spot.Place.Z)) < room * room) return true;
        }
        return false;
    }

    private void Remember(Lot lot)
    {
        var square = Square(new Vector2(lot.Middle.X, lot.Middle.Z));
        if (!built.TryGetValue(square, out var list)) built[square] = list = [];
        list.Add(lot);
        // Trees keep away from the walls; things on the pavement may stand close to the front.
        for (var across = -lot.Width / 2 - 0.9f; across <= lot.Width / 2 + 0.9f; across += 0.9f)
            for (var back = 0f; back <= lot.Depth + 0.9f; back += 0.9f)
            {
                var point = lot.At(across, back, 0);
                dresser.Take(new Vector2(point.X, point.Z), 0.4f);
            }
    }

    /// <summary>All that is built around a place.</summary>
    private IEnumerable<Lot> Near(Vector2 place)
    {
        var (column, row) = Square(place);
        for (var x = column - 1; x <= column + 1; x++)
            for (var z = row - 1; z <= row + 1; z++)
                if (built.TryGetValue((x, z), out var lots))
                    foreach (var lot in lots) yield return lot;
    }

    private static (int, int) Square(Vector2 place) => ((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Y / Cell));

    /// <summary>Two boxes on the ground are apart if a gap between them shows along a side of one of them.</summary>
    private static bool Overlap(Lot a, Lot b)
    {
        foreach (var axis in (ReadOnlySpan<Vector3>)[a.Side, a.Facing, b.Side, b.Facing])
            if (MathF.Abs(Vector3.Dot(a.Middle - b.Middle, axis)) >= Half(a, axis) + Half(b, axis)) return false;
        return true;

        static float Half(Lot lot, Vector3 axis) =>
            MathF.Abs(Vector3.Dot(lot.Side, axis)) * lot.Width / 2 + MathF.Abs(Vector3.Dot(lot.Facing, axis)) * lot.Depth / 2;
    }
}

using Orvo.Workshop.Mapmaking.Lands;

namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>What makes an open road readable and safe: arrows outside its corners, posts along its edge, rails where a car would fall or fly.</summary>
internal sealed class Roadside(RoadNet net, Land land, Floor floor, MeshBook book, Dresser dresser)
{
    /// <summary>The surface of the posts that end a rail: cars glance off it.</summary>
    public const string RailEnd = "Rail end";

    private static readonly Color Rail = Color.Hex("#C3C8CA"), Post = Color.Hex("#7F868B"), RailBack = Color.Hex("#9CA2A6");

    public void Build()
    {
        foreach (var section in net.Sections)
        {
            if (section.IsBridge || section.IsTunnel || !section.Road.Kind.IsOpenRoad) continue;
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                Rails(section, side);
                if (section.Road.Kind.IsTrack) Tyres(section, side);
                Arrows(section, side);
                Posts(section, side);
            }
            if (section.StartsFree && !section.IsRing) Close(section.Spots[1].Reversed());
            if (section.EndsFree && !section.IsRing) Close(section.Spots[^2]);
            if (!section.Road.Kind.IsTrack) continue;
            Distances(section);
            Floodlights(section);
        }
    }

    /// <summary>
    /// Sets tyre walls where a car that turns too late, or runs wide after a corner, leaves the road. It drives on for a while before it gets there.
    /// </summary>
    private void Tyres(RoadSection section, int side)
    {
        const float Corner = 0.012f;
        // How many spots, each 4 m after the last, a car drives on beside the road before it reaches the tyres.
        const int Run = 10;
        var line = new List<Vector3>();
        for (var i = 0; i < section.Spots.Length; i++)
        {
            var spot = section.Spots[i];
            var around = section.Spots.AsSpan(Math.Max(0, i - Run)..Math.Min(section.Spots.Length, i + Run + 1));
            var leaves = false;
            foreach (var other in around) leaves |= other.Bend * -side > Corner;
            if (leaves && !IsRailed(section, i, side))
            {
                line.Add(RoadNet.SideOf(spot, side, section.Road.Kind.Strips)[^1] + spot.Side * (side * 4.2f));
                continue;
            }
            TyreWall(line, side);
            line.Clear();
        }
        TyreWall(line, side);
    }

    /// <summary>
    /// Sets tyre walls along a line. Each piece begins where the last one ends, however the line bends; only the last piece before an obstacle
    /// overlaps the one before it, so that it ends close to the obstacle.
    /// </summary>
    private void TyreWall(List<Vector3> line, int side)
    {
        const float Long = 4, Step = 0.7f;
        if (line.Count == 0) return;
        var (from, next, stands) = (line[0], 1, false);
        while (Along(Long) is var (to, after))
        {
            if (!Stand(from, to))
            {
                // Something stands in the way: one more piece, beside the last, fills the gap up to it, so that no car fits through.
                var way = Vector3.Normalize(to - from) * Long;
                for (var free = Long - Step; stands && free > 0; free -= Step)
                    if (Along(free)!.Value.Place is var end && Stand(end - way, end)) break;
                (to, after) = Along(Step)!.Value;
                stands = false;
            }
            else
            {
                stands = true;
            }
            (from, next) = (to, after);
        }

        bool Stand(Vector3 start, Vector3 end)
        {
            var (middle, way) = ((start + end) / 2, end - start);
            if (!floor.Under(new Vector2(middle.X, middle.Z), 1.2f, out var height, out _) || IsBuiltOn(start) || IsBuiltOn(middle) || IsBuiltOn(end)
                || !dresser.TakeIfFree(new Vector2(middle.X, middle.Z), 1.1f)) return false;
            book.Stand("tyre wall", 0, middle with { Y = height }, Heading(new Vector3(-way.Z, 0, way.X) * side));
            return true;
        }

        // The point on the line at a distance in metres from the last piece's end, and the index of the spot after it.
        (Vector3 Place, int Next)? Along(float metres)
        {
            var after = line.FindIndex(next, spot => Away(spot) >= metres);
            if (after < 0) return null;
            var (near, far) = (after > next ? line[after - 1] : from, line[after]);
            for (var i = 0; i < 12; i++)
            {
                var half = (near + far) / 2;
                if (Away(half) < metres) near = half;
                else far = half;
            }
            return (far, after);
        }

        float Away(Vector3 place) => new Vector2(place.X - from.X, place.Z - from.Z).Length();
    }

    /// <summary>Whether something higher than a tyre wall stands there: the tyres would stick out of its side.</summary>
    private bool IsBuiltOn(Vector3 place)
    {
        const float High = 2, Room = 0.2f;
        return book.Boxes.Exists(box =>
        {
            var inside = Vector3.Transform(place - box.Center, Maths.FromAngles(0, -box.Turn, 0));
            return MathF.Abs(inside.X) < box.Size.X / 2 + Room && MathF.Abs(inside.Z) < box.Size.Z / 2 + Room
                && inside.Y > -box.Size.Y / 2 && inside.Y + High < box.Size.Y / 2;
        });
    }

    /// <summary>Barriers across the end of a road, and arrows behind them that show from afar that it ends.</summary>
    private void Close(Spot spot)
    {
        var count = (int)MathF.Ceiling((spot.Half * 2 + 2) / 2.1f);
        for (var i = 0; i < count; i++) book.Stand("barrier", 0, spot.At((i - (count - 1) / 2f) * 2.1f), Heading(-spot.Forward));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var place = spot.Place + spot.Forward * 7 + spot.Side * (side * 2.2f);
            if (floor.Under(new Vector2(place.X, place.Z), 0.6f, out var height, out _) && dresser.TakeIfFree(new Vector2(place.X, place.Z), 1))
                book.Stand(side < 0 ? "left arrow" : "right arrow", 0, place with { Y = height }, Heading(-spot.Forward));
        }
    }

    /// <summary>Masts along the whole race road, closer together in corners, and there on the outer side.</summary>
    private void Floodlights(RoadSection section)
    {
        var next = 6;
        for (var i = 6; i < section.Spots.Length; i++)
        {
            if (i < next) continue;
            var spot = section.Spots[i];
            var side = spot.Bend > 0 ? -1 : 1;
            var place = RoadNet.SideOf(spot, side, section.Road.Kind.Strips)[^1] + spot.Side * (side * 6.5f);
            if (!floor.Under(new Vector2(place.X, place.Z), 0.6f, out var height, out _) || !dresser.TakeIfFree(new Vector2(place.X, place.Z), 0.7f)) continue;
            book.Stand("floodlight", 0, place with { Y = height }, Heading(-spot.Side * side));
            next = i + (MathF.Abs(spot.Bend) > 0.006f ? 11 : 17);
        }
    }

    /// <summary>Boards 150, 100 and 50 m before every corner for which drivers must brake, on its outer side.</summary>
    private void Distances(RoadSection section)
    {
        var spots = section.Spots;
        for (var i = 40; i < spots.Length; i++)
        {
            // Drivers must brake for corners at the end of a straight of 150 m.
            if (MathF.Abs(spots[i].Bend) < 0.0095f || Enumerable.Range(i - 38, 37).Any(j => MathF.Abs(spots[j].Bend) > 0.0065f)) continue;
            var side = -MathF.Sign(spots[i].Bend);
            foreach (var metres in (ReadOnlySpan<int>)[150, 100, 50])
            {
                var spot = spots[i - (int)(metres / RoadNet.Step)];
                var place = RoadNet.SideOf(spot, side, section.Road.Kind.Strips)[^1] + spot.Side * (side * 1.2f);
                if (floor.Under(new Vector2(place.X, place.Z), 0.8f, out var height, out _) && dresser.TakeIfFree(new Vector2(place.X, place.Z), 0.9f))
                    book.Stand(metres.ToString(), 0, place with { Y = height }, Heading(-spot.Forward - spot.Side * (side * 0.15f)));
            }
        }
    }

    private void Posts(RoadSection section, int side)
    {
        // The posts are close enough together to show players how fast they drive.
        for (var i = 3; i < section.Spots.Length; i += 4)
        {
            var spot = section.Spots[i];
            if (IsRailed(section, i, side)) continue;
            var row = RoadNet.SideOf(spot, side, section.Road.Kind.Strips);
            Stand("post", Vector3.Lerp(row[^2], row[^1], 0.5f), spot.Forward);
        }
    }

    /// <summary>Arrow boards stand where a driver looks when the corner begins.</summary>
    private void Arrows(RoadSection section, int side)
    {
        for (var i = 0; i < section.Spots.Length; i += 3)
        {
            var spot = section.Spots[i];
            if (MathF.Abs(spot.Bend) < 0.0095f || MathF.Sign(spot.Bend) == side) continue;
            var row = RoadNet.SideOf(spot, side, section.Road.Kind.Strips);
            var place = row[^1] + spot.Side * (side * 1.6f);
            if (!floor.Under(new Vector2(place.X, place.Z), 0.6f, out var height, out _) || !dresser.TakeIfFree(new Vector2(place.X, place.Z), 1)) continue;
            // The board faces the cars that approach it.
            var towards = -spot.Forward - spot.Side * (side * 0.75f);
            book.Stand(spot.Bend > 0 ? "right arrow" : "left arrow", 0, place with { Y = height }, Heading(towards));
        }
    }

    /// <summary>Whether the land falls away so deep beside the road that it needs a rail.</summary>
    private bool IsRailed(RoadSection section, int i, int side)
    {
        var spot = section.Spots[i];
        var edge = RoadNet.SideOf(spot, side, section.Road.Kind.Strips)[^1];
        var beyond = edge + spot.Side * (side * 14);
        return land.HeightAt(new Vector2(beyond.X, beyond.Z)) < edge.Y - 2.2f;
    }

    private void Rails(RoadSection section, int side)
    {
        var count = section.Spots.Length;
        var wanted = new bool[count];
        for (var i = 0; i < count; i++)
            if (IsRailed(section, i, side))
                for (var j = Math.Max(0, i - 4); j <= Math.Min(count - 1, i + 4); j++) wanted[j] = true;
        for (var i = 0; i + 1 < count; i++)
            if (wanted[i] && wanted[i + 1]) Beam(Foot(i), Foot(i + 1), section.Spots[i].Side * -side);
        for (var i = 0; i < count; i++)
            if (IsEnd(i)) End(Foot(i), section.Spots[i].Forward * (i + 1 < count && wanted[i + 1] ? -1 : 1), section.Spots[i].Side * -side);

        Vector3 Foot(int i)
        {
            var row = RoadNet.SideOf(section.Spots[i], side, section.Road.Kind.Strips);
            var foot = Vector3.Lerp(row[^2], row[^1], 0.8f);
            // The rail's ends lead away from the road, so that a car which runs wide there glances off.
            var aside = foot + section.Spots[i].Side * (side * 2);
            return IsEnd(i) && floor.Under(new Vector2(aside.X, aside.Z), 0.3f, out var height, out _) ? aside with { Y = height } : foot;
        }

        bool IsEnd(int i) => wanted[i] && (i == 0 || i + 1 == count || !wanted[i - 1] || !wanted[i + 1]);
    }

    /// <summary>A piece of rail with the post at its beginning; inwards points to the road.</summary>
    private void Beam(Vector3 from, Vector3 to, Vector3 inwards)
    {
        var (near, far) = book.At(Sight.Dressing, "Plain", (from + to) / 2);
        var bulge = inwards * 0.08f;
        float[] heights = [0.42f, 0.5f, 0.58f, 0.66f, 0.74f];
        for (var i = 0; i + 1 < heights.Length; i++)
        {
            var (low, high) = (Shift(i), Shift(i + 1));
            Both(near, from + low, from + high, to + high, to + low, i % 2 == 0 ? Rail : RailBack);
        }
        Both(far, from + Shift(0), from + Shift(4), to + Shift(4), to + Shift(0), Rail);
        near.Add(Shapes.Box(new Vector3(0.12f, 0.9f, 0.12f)), Matrix4x4.CreateTranslation(from + new Vector3(0, 0.3f, 0) - inwards * 0.06f), Post);
        var (foot, top) = (-Vector3.UnitY * 0.2f, Vector3.UnitY * 0.95f);
        book.SolidQuad("Barrier", from + foot, from + top, to + top, to + foot);
        book.SolidQuad("Barrier", to + foot, to + top, from + top, from + foot);

        Vector3 Shift(int i) => new Vector3(0, heights[i], 0) + (i % 2 == 1 ? bulge : Vector3.Zero);

        void Both(MeshPage page, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color)
        {
            var normal = Vector3.Normalize(inwards + Vector3.UnitY * 0.3f);
            page.Quad(Corner(a, 1), Corner(b, 1), Corner(c, 1), Corner(d, 1));
            page.Quad(Corner(d, -1), Corner(c, -1), Corner(b, -1), Corner(a, -1));

            int Corner(Vector3 place, int side) => page.Corner(place, normal * side, Vector2.Zero, color);
        }
    }

    /// <summary>A post at the end of a rail that turns cars aside. The rail itself is so thin that it would pierce a car that hits its end.</summary>
    private void End(Vector3 place, Vector3 away, Vector3 inwards)
    {
        const float Long = 1.2f;
        place += away * (Long / 2 - 0.15f);
        var (size, turn) = (new Vector3(0.34f, 0.95f, Long), Heading(away));
        foreach (var page in new[] { book.At(Sight.Dressing, "Plain", place).Near, book.At(Sight.Dressing, "Plain", place).Far })
            page.Add(Shapes.Box(size), Matrix4x4.CreateFromQuaternion(Maths.FromAngles(0, turn, 0)) * Matrix4x4.CreateTranslation(place + Vector3.UnitY * 0.3f),
                Color.White);
        book.Block(RailEnd, place, new Vector3(Long, 1, size.X), Heading(inwards));
    }

    private void Stand(string kind, Vector3 place, Vector3 towards)
    {
        if (dresser.TakeIfFree(new Vector2(place.X, place.Z), 0.3f)) book.Stand(kind, 0, place, Heading(towards));
    }

    private static float Heading(Vector3 way) => MathF.Atan2(way.X, way.Z) * Maths.ToDegrees;
}

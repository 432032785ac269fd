namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>Shapes the land over tunnels: high enough above them, and down to the road at their mouths.</summary>
internal sealed class Bores
{
    /// <summary>Metres from the road up to the ground above a tunnel's mouth.</summary>
    public const float Crest = 8.6f;

    /// <summary>How steeply the land rises behind a mouth.</summary>
    private const float Face = 0.85f;
    /// <summary>How steeply it falls on both sides of a tunnel that lies higher than its surroundings.</summary>
    private const float Bank = 0.7f;
    private const float Cell = 32;
    private readonly Dictionary<(int, int), List<Piece>> cells = [];

    /// <summary>A few metres of tunnel; the last two numbers say how far its ends lie behind the nearest mouth.</summary>
    private readonly record struct Piece(Spot From, Spot To, float Half, float Behind, float NextBehind);

    public Bores(RoadNet net)
    {
        foreach (var section in net.Sections.Where(section => section.IsTunnel))
        {
            var (spots, half) = (section.Spots, section.Road.Half + section.Road.Kind.SideWidth);
            var length = spots[^1].Distance - spots[0].Distance;
            for (var i = 0; i + 1 < spots.Length; i++)
                Put(new Piece(spots[i], spots[i + 1], half, Behind(spots[i]), Behind(spots[i + 1])));

            float Behind(Spot spot) => Math.Min(spot.Distance - spots[0].Distance, length - spot.Distance + spots[0].Distance);
        }
    }

    /// <summary>
    /// The height of the land over a tunnel, given its height without one. For a distance to the road, <paramref name="rise"/> returns how far the land
    /// may rise above the road there.
    /// </summary>
    public float Over(Vector2 place, float height, Func<float, float> rise)
    {
        if (Find(place, out var away) is not { } road) return height;
        var lowest = road.Height + Crest - away * Bank;
        var highest = Math.Max(road.Height + Crest, road.Height + rise(away)) + road.Behind * Face;
        return Math.Clamp(height, lowest, Math.Max(lowest, highest));
    }

    /// <summary>Whether a place lies over a tunnel, or less than <paramref name="room"/> metres beside it.</summary>
    public bool IsNear(Vector2 place, float room) => DistanceTo(place) < room;

    /// <summary>Metres to the nearest tunnel: 0 over one, and <see cref="RoadField.Reach"/> where none is near.</summary>
    public float DistanceTo(Vector2 place)
    {
        Find(place, out var away);
        return away;
    }

    private (float Height, float Behind)? Find(Vector2 place, out float away)
    {
        away = RoadField.Reach;
        (float, float)? found = null;
        if (!cells.TryGetValue(((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Y / Cell)), out var near)) return null;
        foreach (var piece in near)
        {
            var (from, to) = (Flat(piece.From.Place), Flat(piece.To.Place));
            var (fromStart, toEnd) = (Vector2.Dot(place - from, Vector2.Normalize(Flat(piece.From.Forward))),
                Vector2.Dot(to - place, Vector2.Normalize(Flat(piece.To.Forward))));
            if (fromStart < 0 || toEnd < 0) continue;
            var along = fromStart / Math.Max(1e-4f, fromStart + toEnd);
            var distance = Math.Max(0, Vector2.Distance(place, Vector2.Lerp(from, to, along)) - piece.Half);
            if (distance >= away) continue;
            away = distance;
            found = (Maths.LerpFree(piece.From.Place.Y, piece.To.Place.Y, along), Maths.LerpFree(piece.Behind, piece.NextBehind, along));
        }
        return found;
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    private void Put(Piece piece)
    {
        var reach = new Vector2(piece.Half + RoadField.Reach);
        var (a, b) = (Flat(piece.From.Place), Flat(piece.To.Place));
        var (low, high) = (Vector2.Min(a, b) - reach, Vector2.Max(a, b) + reach);
        for (var z = (int)MathF.Floor(low.Y / Cell); z <= (int)MathF.Floor(high.Y / Cell); z++)
            for (var x = (int)MathF.Floor(low.X / Cell); x <= (int)MathF.Floor(high.X / Cell); x++)
            {
                if (!cells.TryGetValue((x, z), out var list)) cells[(x, z)] = list = [];
                list.Add(piece);
            }
    }
}

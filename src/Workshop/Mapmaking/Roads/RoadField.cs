namespace Orvo.Workshop.Mapmaking.Roads;

/// <summary>What the ground at a place has to know about the roads: how far the nearest one is, and how high they lie around it.</summary>
internal readonly record struct RoadNearby(float Distance, float Height);

/// <summary>Finds quickly how far roads are from any place, and how high they lie.</summary>
internal sealed class RoadField
{
    /// <summary>Beyond this many metres, a road no longer shapes the ground.</summary>
    public const float Reach = 130;
    private const float Cell = 32;
    private const float DeckCell = 2;
    private readonly Dictionary<(int, int), List<Piece>> cells = [];

    /// <summary>The height of the lowest bridge over each small square.</summary>
    private readonly Dictionary<(int, int), float> decks = [];

    /// <summary>Finds the tunnels, and shapes the land over them.</summary>
    public Bores Tunnels { get; }

    /// <summary>A few metres of road. The directions are the curve's own at both ends, so that neighbouring pieces share a border.</summary>
    /// <param name="Heights">Of the left and of the right edge.</param>
    /// <param name="First">Whether a road begins here, so that the piece also counts for places before it; "Last" is the same for a road's end.</param>
    private readonly record struct Piece(Vector2 From, Vector2 To, Vector2 Way, Vector2 NextWay, Vector2 Heights, Vector2 NextHeights, float Half, bool First,
        bool Last);

    /// <param name="crossesGorges">Whether bridges raise the land below them as other roads do, because streams cut gorges into it afterwards.</param>
    public RoadField(RoadNet net, bool crossesGorges = false)
    {
        Tunnels = new Bores(net);
        foreach (var road in net.Roads)
        {
            var half = road.Half + road.Kind.SideWidth;
            var rise = road.Kind.Strips.Sum(strip => strip.Rise);
            // The land ends sharply at the mouth of a tunnel: no piece reaches past it.
            var start = 0f;
            foreach (var (from, to) in road.Tunnels.Order())
            {
                Lay(start, from);
                start = to;
            }
            Lay(start, road.Length);

            void Lay(float from, float to)
            {
                var pieces = Math.Max(1, (int)MathF.Round((to - from) / 6));
                for (var i = 0; i < pieces; i++)
                {
                    var (at, next) = (from + (to - from) * i / pieces, from + (to - from) * (i + 1) / pieces);
                    if (!crossesGorges && road.IsOnDeck((at + next) / 2)) continue;
                    var (a, b) = (road.At(at), road.At(next));
                    Put(new Piece(Flat(a.Place), Flat(b.Place), Vector2.Normalize(Flat(a.Forward)), Vector2.Normalize(Flat(b.Forward)), Edges(a), Edges(b),
                        half, !road.Closed && at <= 0, !road.Closed && next >= road.Length));
                }
            }

            Vector2 Edges(Spot spot) => new(spot.At(-spot.Half).Y + rise, spot.At(spot.Half).Y + rise);
        }
        foreach (var section in net.Sections)
            if (section.IsBridge) Span(section);
        foreach (var junction in net.Junctions)
        {
            // The open middle of a junction counts as road.
            var radius = junction.Arms.Max(arm => arm.Cut) * 0.8f;
            if (junction.IsRaised)
            {
                Span(junction, radius);
                continue;
            }
            var center = Flat(junction.Center);
            Put(new Piece(center, center + new Vector2(0.01f, 0), Vector2.UnitX, Vector2.UnitX, new Vector2(junction.Center.Y), new Vector2(junction.Center.Y),
                radius, true, true));
        }
    }

    /// <summary>The height of the lowest bridge over a place, if there is one.</summary>
    public float? DeckOver(Vector2 place) => decks.TryGetValue(DeckSquare(place), out var height) ? height : null;

    private static (int, int) DeckSquare(Vector2 place) => ((int)MathF.Floor(place.X / DeckCell), (int)MathF.Floor(place.Y / DeckCell));

    private void Span(Junction junction, float radius)
    {
        for (var x = -radius; x <= radius; x += DeckCell)
            for (var z = -radius; z <= radius; z += DeckCell)
            {
                var square = DeckSquare(Flat(junction.Center) + new Vector2(x, z));
                decks[square] = Math.Min(decks.GetValueOrDefault(square, float.MaxValue), junction.Center.Y);
            }
    }

    private void Span(RoadSection section)
    {
        var reach = section.Road.Half + section.Road.Kind.SideWidth;
        // Without the very ends, where the ground continues the road.
        for (var along = section.Spots[0].Distance + 1.5f; along < section.Spots[^1].Distance - 1.5f; along += DeckCell / 2)
        {
            var spot = section.Road.At(along);
            for (var across = -reach; across <= reach; across += DeckCell / 2)
            {
                var square = DeckSquare(Flat(spot.At(across)));
                decks[square] = Math.Min(decks.GetValueOrDefault(square, float.MaxValue), spot.Place.Y);
            }
        }
    }

    /// <summary>The roads around a place; null far from all of them. The distance is measured from the outer edge of the roadside.</summary>
    public RoadNearby? At(Vector2 place)
    {
        if (!cells.TryGetValue(((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Y / Cell)), out var near)) return null;
        var (nearest, sum, total) = (float.MaxValue, 0f, 0f);
        foreach (var piece in near)
        {
            // A piece counts only where the place lies straight beside it, or beyond the road's end: each pass of a road then gives one height.
            var (behind, ahead) = (Vector2.Dot(place - piece.From, piece.Way), Vector2.Dot(piece.To - place, piece.NextWay));
            if (behind < 0 && !piece.First || ahead < 0 && !piece.Last) continue;
            var along = behind <= 0 ? 0 : ahead <= 0 ? 1 : behind / (behind + ahead);
            var foot = place - Vector2.Lerp(piece.From, piece.To, along);
            var away = foot.Length();
            var way = piece.Way;
            var side = Math.Clamp((way.Y * foot.X - way.X * foot.Y) / piece.Half, -1, 1);
            var heights = Vector2.Lerp(piece.Heights, piece.NextHeights, along);
            var distance = Math.Max(0, away - piece.Half);
            if (distance > Reach) continue;
            nearest = Math.Min(nearest, distance);
            var weight = 1 / MathF.Pow(distance + 0.5f, 4);
            sum += weight * (heights.X + (heights.Y - heights.X) * (side + 1) / 2);
            total += weight;
        }
        return total > 0 ? new RoadNearby(nearest, sum / total) : null;
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Z);

    private void Put(Piece piece)
    {
        var (low, high) = (Vector2.Min(piece.From, piece.To) - new Vector2(piece.Half + Reach),
            Vector2.Max(piece.From, piece.To) + new Vector2(piece.Half + Reach));
        for (var z = (int)MathF.Floor(low.Y / Cell); z <= (int)MathF.Floor(high.Y / Cell); z++)
            for (var x = (int)MathF.Floor(low.X / Cell); x <= (int)MathF.Floor(high.X / Cell); x++)
            {
                if (!cells.TryGetValue((x, z), out var list)) cells[(x, z)] = list = [];
                list.Add(piece);
            }
    }
}

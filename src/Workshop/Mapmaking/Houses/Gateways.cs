using Orvo.Workshop.Mapmaking.Lands;

namespace Orvo.Workshop.Mapmaking.Houses;

/// <summary>Closes gaps between houses with iron gates where a car would get in but could not turn.</summary>
internal sealed class Gateways(MeshBook book, Floor floor, Dresser dresser, Func<Vector2, bool> isStreet, Func<Vector2, bool> isBuilt)
{
    private const float Narrowest = 0.9f, Widest = 7.5f;

    /// <summary>How far the gates stand behind the fronts of the houses.</summary>
    private const float Back = 0.8f;
    private const float Height = 2.3f;
    private const string Iron = "#2F3A40", Panel = "#47565C", Stone = "#8F8A82";

    private readonly List<Vector3> closed = [];

    /// <summary>Closes the gaps beside a house: a gate at both ends of each.</summary>
    public void Close(Lot house)
    {
        const float Step = 1.5f;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var wasGap = false;
            for (var back = Back; back <= house.Depth - Back; back += Step)
            {
                var gap = GapBeside(house, side, back);
                // A gap is closed at the street, at the houses' backs, and wherever it begins or ends between them.
                if (gap is { } width && (!wasGap || back + Step > house.Depth - Back || GapBeside(house, side, back + Step) is null))
                    Stand(house, side * (house.Width + width) / 2, back, width);
                wasGap = gap is not null;
            }
        }
    }

    /// <summary>The width of the gap between a house and the next one; null if no car gets in, or if it is as open as a street.</summary>
    /// <param name="side">-1 or 1, for either side of the house.</param>
    /// <param name="back">How many metres behind the front.</param>
    private float? GapBeside(Lot house, int side, float back)
    {
        const float Step = 0.2f;
        for (var gap = Step; gap <= Widest; gap += Step)
        {
            var point = house.At(side * (house.Width / 2 + gap), back, 0);
            var place = new Vector2(point.X, point.Z);
            if (isStreet(place)) return null;
            if (isBuilt(place)) return gap >= Narrowest ? gap : null;
        }
        return null;
    }

    /// <summary>Puts up a gate, unless one stands there already.</summary>
    private void Stand(Lot house, float across, float back, float width)
    {
        var place = house.At(across, back, 0);
        // The gate of the neighbouring house closes this gap already.
        if (closed.Exists(other => Vector3.Distance(other, place) < Back * 2) || !floor.At(new Vector2(place.X, place.Z), out var ground, out _)) return;
        closed.Add(place);
        place.Y = ground;
        var clay = new Clay().At(place, house.Turn)
            .Box(Panel, new Vector3(0, Height * 0.48f, 0), new Vector3(width, Height * 0.8f, 0.06f))
            .Box(Iron, new Vector3(0, Height * 0.9f, 0), new Vector3(width, 0.12f, 0.14f))
            .Box(Iron, new Vector3(0, 0.2f, 0), new Vector3(width, 0.12f, 0.14f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Box(Stone, new Vector3(side * (width / 2 - 0.15f), Height / 2 + 0.1f, 0), new Vector3(0.36f, Height + 0.4f, 0.36f));
        for (var bar = 0.6f - width / 2; bar < width / 2 - 0.3f; bar += 0.6f)
            clay.Box(Iron, new Vector3(bar, Height * 0.55f, 0), new Vector3(0.07f, Height * 0.75f, 0.12f));
        foreach (var (material, mesh) in clay.Parts) book.At(Sight.Dressing, material, place).Near.Add(mesh, Matrix4x4.Identity, Color.White);
        foreach (var (material, mesh) in clay.BoldParts) book.At(Sight.Dressing, material, place).Far.Add(mesh, Matrix4x4.Identity, Color.White);
        book.Block("Metal", place, new Vector3(width, Height, 0.4f), house.Turn);
        // Keeps the ground around the gate free of plants and things.
        for (var spot = -width / 2; spot <= width / 2; spot += 0.8f)
            foreach (var off in (ReadOnlySpan<float>)[-0.8f, 0, 0.8f])
            {
                var point = house.At(across + spot, back + off, 0);
                dresser.Take(new Vector2(point.X, point.Z), 0.3f);
            }
    }
}

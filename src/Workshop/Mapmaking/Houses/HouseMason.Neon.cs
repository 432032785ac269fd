using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Houses;

/// <summary>The fronts of the night city: shops of glass, and signs over signs up to the roof.</summary>
internal sealed partial class HouseMason
{
    private const float HighestSign = 25;
    private static readonly string[] Colors = ["#FF2E93", "#38E0FF", "#FF5A3C", "#8CFF9A", "#B07CFF", "#FFD23C", "#FFFFFF", "#FF78D8"];
    private static readonly Color Case = Color.Hex("#1C1E26"), Steel = Color.Hex("#4A4E58");

    /// <summary>Which shops, tall signs and wide signs were used until now, and where.</summary>
    private readonly List<(int Number, Vector3 Place)> shops = [], talls = [], wides = [];

    /// <summary>The number of a shop or sign that stands nowhere near: of a few random ones, that whose nearest use is farthest away.</summary>
    /// <param name="count">How many there are to choose from.</param>
    private int Fresh(List<(int Number, Vector3 Place)> used, int count, Vector3 place)
    {
        var (best, farthest) = (0, -1f);
        for (var attempt = 0; attempt < 12; attempt++)
        {
            var number = random.Next(count);
            var nearest = float.MaxValue;
            foreach (var other in used)
                if (other.Number == number) nearest = Math.Min(nearest, Vector3.DistanceSquared(other.Place, place));
            if (nearest > farthest) (best, farthest) = (number, nearest);
        }
        used.Add((best, place));
        return best;
    }

    private Color AnyNeon => Color.Hex(Colors[random.Next(Colors.Length)]);

    /// <summary>The ground floor: shops and doors, one beside the other as in their picture.</summary>
    private void NightLevel(Lot lot, Color tint)
    {
        const int Pieces = MapMaterials.StreetFloors.Pieces, Rows = MapMaterials.StreetFloors.NightRows;
        // The picture has the rows of shops first, and then the row of doors.
        const int Shops = MapMaterials.StreetFloors.NightDoors * Pieces;
        // Three of four houses begin with a shop, the others with a door.
        var number = random.Next(4) > 0 ? Fresh(shops, Shops, lot.Front) : Shops + random.Next(Pieces);
        var (first, top) = (number % Pieces, number / Pieces / (float)Rows);
        Walls("Night floors", lot, 0, 0, StreetFloor, Color.Lerp(Color.White, tint, 0.3f),
            corner => new Vector2(first / (float)Pieces + corner.Along / (Pieces * MapMaterials.StreetFloors.Width),
                top + (1 - Math.Max(0.01f, corner.Up / StreetFloor)) * 0.998f / Rows), MapMaterials.StreetFloors.Width);
        var count = Math.Max(1, (int)MathF.Round(lot.Width / MapMaterials.StreetFloors.Width));
        for (var i = 1; i < count; i++) shops.Add((number - first + (first + i) % Pieces, lot.Front));
        for (var i = 0; i < count; i++)
            book.Lamps.Add(new MapLamp(lot.At(lot.Width / 2 - (i + 0.5f) * lot.Width / count, -1.3f, 2.1f), MapLamp.Window));
        // A narrow roof over the pavement, with a line of light along its edge.
        Box(lot, lot.At(0, -0.55f, StreetFloor + 0.1f), new Vector3(lot.Width - 0.3f, 0.16f, 1.1f), Case, isSeenFar: false);
        if (random.Next(2) == 0) Tube(lot, lot.At(0, -1.13f, StreetFloor + 0.1f), new Vector3(lot.Width - 0.5f, 0.1f, 0.07f), AnyNeon);
        if (random.Next(4) > 0) return;
        for (var x = -lot.Width / 2 + 0.8f; x < lot.Width / 2 - 0.6f; x += 0.95f) Lantern(lot.At(x, -0.95f, StreetFloor - 0.45f));
    }

    /// <summary>What hangs on the front above the ground floor, and stands on the roof.</summary>
    private void Neon(HouseKind kind, Lot lot, float height)
    {
        var (density, top) = (kind.Neon, Math.Min(height - 0.8f, HighestSign));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            if (random.NextSingle() < density) Column(lot, side * (lot.Width / 2 - 0.7f), top);
        // Towers get narrower above, so their screens hang low.
        var isTower = kind.Steps > 0;
        if ((isTower || random.NextSingle() < density * 0.5f) && top > 13) Screen(lot, 7.4f + random.NextSingle() * Math.Min(8, top - 13));
        if (!isTower && random.NextSingle() < density * 0.3f) OnRoof(lot, height);
        if (!isTower && random.NextSingle() < density * 0.5f)
        {
            var color = AnyNeon;
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                Tube(lot, lot.At(side * (lot.Width / 2 - 0.1f), -0.1f, (StreetFloor + height) / 2), new Vector3(0.12f, height - StreetFloor - 1, 0.12f), color);
        }
        // Up to two air conditioners hang on the front.
        for (var unit = random.Next(3); unit > 0; unit--)
            Box(lot, lot.At((random.NextSingle() - 0.5f) * (lot.Width - 2.5f), -0.3f, StreetFloor + 0.8f + random.Next(3) * Floor),
                new Vector3(0.95f, 0.65f, 0.4f), Color.Hex("#C9CDD2"), isSeenFar: false);
    }

    /// <summary>One sign over the other, out over the pavement.</summary>
    private void Column(Lot lot, float across, float top)
    {
        const float Narrowest = 0.95f;
        var room = Narrowest + random.NextSingle() * 0.75f;
        // Signs beside a raised road end before its wall.
        var outermost = lot.At(across, -0.35f - room, 0);
        var width = isUnderRoad(new Vector2(outermost.X, outermost.Z)) ? Narrowest : room;
        for (var up = StreetFloor + 0.7f; up + room * 4 < top; up += room * 4 + 0.35f)
        {
            var number = Fresh(talls, NeonSigns.TallCount, lot.Front);
            var color = NeonSigns.IsWhite(number) ? AnyNeon : Color.White;
            var middle = lot.At(across, -0.3f - width / 2, up + room * 2);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                Shine(lot, NeonSigns.TallBoard(number, width, width * 4), middle + lot.Side * (side * 0.14f), lot.Turn + side * 90, color);
            Box(lot, middle, new Vector3(0.2f, width * 4 + 0.12f, width + 0.1f), Case, isSeenFar: false);
            if (random.Next(5) == 0) up += 2.5f;
        }
    }

    /// <summary>A wide picture flat on the front.</summary>
    private void Screen(Lot lot, float up)
    {
        var width = Math.Min(lot.Width - 3.4f, 15);
        var middle = lot.At(0, -0.3f, up + width / 4);
        Shine(lot, NeonSigns.WideBoard(Fresh(wides, NeonSigns.WideCount, lot.Front), width, width / 2), middle, lot.Turn, Color.White);
        Box(lot, lot.At(0, -0.1f, up + width / 4), new Vector3(width + 0.3f, width / 2 + 0.3f, 0.2f), Case, isSeenFar: false);
    }

    /// <summary>The largest sign stands on the roof, on legs.</summary>
    private void OnRoof(Lot lot, float height)
    {
        var width = Math.Min(lot.Width - 0.6f, 14);
        var up = height + 1.5f;
        Shine(lot, NeonSigns.WideBoard(Fresh(wides, NeonSigns.WideCount, lot.Front), width, width / 2), lot.At(0, 0.64f, up + width / 4), lot.Turn, Color.White);
        Box(lot, lot.At(0, 0.96f, up + width / 4), new Vector3(width + 0.3f, width / 2 + 0.3f, 0.24f), Case, isSeenFar: true);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            Box(lot, lot.At(side * width * 0.36f, 1.15f, height + 0.7f), new Vector3(0.22f, 2.4f, 0.22f), Steel, isSeenFar: false);
    }

    private void Lantern(Vector3 place)
    {
        var page = book.At(Sight.Small, "Lamps", place).Near;
        page.Add(Lid(new Vector3(0.34f, 0.5f, 0.34f)), Matrix4x4.CreateTranslation(place), Color.Hex("#FF4A2E"));
    }

    private void Tube(Lot lot, Vector3 middle, Vector3 size, Color color) =>
        Shine(lot, NeonSigns.White(Shapes.Box(size)), middle, lot.Turn, color);

    /// <summary>Adds a sign or a tube that shines by itself.</summary>
    private void Shine(Lot lot, Mesh mesh, Vector3 middle, float turn, Color color)
    {
        var (near, far) = book.At(Sight.Building, "Neon", lot.Middle);
        var pose = Maths.Pose(middle, Maths.FromAngles(0, turn, 0), Vector3.One);
        near.Add(mesh, pose, color);
        // From afar only flat boards are drawn, and no tubes.
        if (mesh.TriangleCount < 3) far.Add(mesh, pose, color);
    }

    private void Box(Lot lot, Vector3 middle, Vector3 size, Color color, bool isSeenFar)
    {
        var (near, far) = book.At(isSeenFar ? Sight.Building : Sight.Dressing, "Plain", lot.Middle);
        var pose = Maths.Pose(middle, Maths.FromAngles(0, lot.Turn, 0), Vector3.One);
        near.Add(Shapes.Box(size), pose, color);
        if (isSeenFar) far.Add(Shapes.Box(size), pose, color);
    }
}

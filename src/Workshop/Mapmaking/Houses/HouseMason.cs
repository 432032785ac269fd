using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Houses;

/// <summary>Where a house stands: the middle of its street front on the ground, the way it faces, and its size.</summary>
internal readonly record struct Lot(Vector3 Front, Vector3 Facing, float Width, float Depth)
{
    public Vector3 Side => Vector3.Cross(Vector3.UnitY, Facing);
    public Vector3 Middle => Front - Facing * (Depth / 2);
    public float Turn => MathF.Atan2(Facing.X, Facing.Z) * Maths.ToDegrees;

    public Vector3 At(float across, float back, float up) => Front + Side * across - Facing * back + Vector3.UnitY * up;

    public bool Covers(Vector2 place)
    {
        var offset = new Vector3(place.X, Middle.Y, place.Y) - Middle;
        return MathF.Abs(Vector3.Dot(offset, Side)) <= Width / 2 && MathF.Abs(Vector3.Dot(offset, Facing)) <= Depth / 2;
    }
}

/// <summary>Builds houses of a family: walls with their windows, a street floor, ledges, a roof with what stands on it.</summary>
internal sealed partial class HouseMason(MeshBook book, Random random, Func<Vector2, bool> isUnderRoad)
{
    private const float Floor = 3.3f;
    private const float StreetFloor = 4.4f;

    /// <summary>How deep walls reach into the ground, so that none floats on a slope.</summary>
    private const float Footing = 3.5f;
    private static readonly Color Roof = Color.Hex("#6B6661"), Ledge = Color.Hex("#D8D0C2"), Grey = Color.Hex("#8E9296");

    public void Build(HouseKind kind, Lot lot, int floors)
    {
        var tint = Color.Hex(kind.Tints[random.Next(kind.Tints.Length)]);
        if (kind.IsChalet)
        {
            Chalet(kind, lot, floors, tint);
            return;
        }
        var street = kind.Street >= 0 ? StreetFloor : 0;
        var height = street + floors * Floor;
        // The picture of a wall shows four windows, each 3 m wide, on each of four floors. Every house begins elsewhere in it, so that other windows
        // are lit.
        var shift = new Vector2(random.Next(4) / 4f, random.Next(4) / 4f);
        if (kind.Neon > 0) NightLevel(lot, tint);
        else if (kind.Street >= 0) StreetLevel(kind, lot, tint);
        // Where a step begins, how far its walls stand in, and how far those of the highest step do.
        var (from, inset, crest) = (street, 0f, 0f);
        for (var step = 0; step <= kind.Steps; step++)
        {
            var to = step == kind.Steps ? height : from + MathF.Round((height - from) / Floor * (0.45f + random.NextSingle() * 0.2f)) * Floor;
            Walls(kind.Facade, lot, inset, from, to, tint, corner => shift + new Vector2(corner.Along / 12, -corner.Up / (Floor * 4)), piece: 3);
            if (kind.HasGable) Gable(lot, to, tint);
            else Top(kind, lot, inset, to, step == kind.Steps);
            (from, crest, inset) = (to, inset, inset + 2.2f + random.NextSingle() * 1.5f);
        }
        if (kind.HasStairs && random.Next(3) == 0) Stairs(lot, street, floors);
        if (kind.IsLoud) Tubes(lot, street, height);
        if (kind.Neon > 0) Neon(kind, lot, height);
        else if (kind.IsLoud || kind.Street == MapMaterials.StreetFloors.Shops && random.Next(5) < 2) Blade(lot);
        if (kind.Crowns.Length > 0) Halo(lot, crest - 0.1f, height, kind.Crowns[random.Next(kind.Crowns.Length)]);
        if (kind.Neon == 0 && kind.Steps == 0 && height > 14 && lot.Width > 15 && random.Next(6) == 0) Billboard(lot, height);
        book.Block("Concrete", lot.Middle, new Vector3(lot.Width, height, lot.Depth), lot.Turn, Footing);
    }

    /// <summary>Shops with their awnings, an entrance hall, nightclubs, or gates for trucks.</summary>
    private void StreetLevel(HouseKind kind, Lot lot, Color tint)
    {
        const int Pieces = MapMaterials.StreetFloors.Pieces;
        var first = random.Next(Pieces);
        // Two of five office towers have shops in place of their entrance hall.
        var hasShops = kind.Street == MapMaterials.StreetFloors.Shops || kind.Street == MapMaterials.StreetFloors.Halls && random.Next(5) < 2;
        var top = (hasShops ? MapMaterials.StreetFloors.Shops : kind.Street) / (float)MapMaterials.StreetFloors.Rows;
        // Below the pavement, the wall repeats the lowest line of the picture.
        Walls("Street floors", lot, 0, 0, StreetFloor, Color.Lerp(Color.White, tint, 0.3f),
            corner => new Vector2(first / (float)Pieces + corner.Along / (Pieces * MapMaterials.StreetFloors.Width),
                top + (1 - Math.Max(0.01f, corner.Up / StreetFloor)) * 0.998f / MapMaterials.StreetFloors.Rows), MapMaterials.StreetFloors.Width);
        var count = Math.Max(1, (int)MathF.Round(lot.Width / MapMaterials.StreetFloors.Width));
        var width = lot.Width / count;
        // The lit windows shine onto the pavement.
        if (kind.Street != MapMaterials.StreetFloors.Gates)
            for (var i = 0; i < count; i++) book.Lamps.Add(new MapLamp(lot.At(lot.Width / 2 - (i + 0.5f) * width, -1.3f, 2.1f), MapLamp.Window));
        if (!hasShops) return;
        var (near, far) = book.At(Sight.Dressing, "Plain", lot.Middle);
        for (var i = 0; i < count; i++)
        {
            if (MapMaterials.StreetFloors.AwningOf(first + i) is not { } cloth) continue;
            var (right, left) = (lot.Width / 2 - i * width - 0.35f, lot.Width / 2 - (i + 1) * width + 0.35f);
            var faded = Color.Lerp(Color.Hex(cloth), Color.Hex("#F3EDDF"), 0.5f);
            Both(far, faded, lot.At(right, 0, 3.2f), lot.At(left, 0, 3.2f), lot.At(left, -1.15f, 2.4f), lot.At(right, -1.15f, 2.4f));
            const int Stripes = 6;
            for (var stripe = 0; stripe < Stripes; stripe++)
            {
                var (a, b) = (right + (left - right) * stripe / Stripes, right + (left - right) * (stripe + 1) / Stripes);
                var color = stripe % 2 == 0 ? Color.Hex(cloth) : Color.Hex("#F3EDDF");
                Both(near, color, lot.At(a, 0, 3.2f), lot.At(b, 0, 3.2f), lot.At(b, -1.15f, 2.6f), lot.At(a, -1.15f, 2.6f));
                Both(near, color, lot.At(a, -1.15f, 2.6f), lot.At(b, -1.15f, 2.6f), lot.At(b, -1.15f, 2.35f), lot.At(a, -1.15f, 2.35f));
            }
        }
    }

    /// <summary>A narrow lit sign over the pavement.</summary>
    private void Blade(Lot lot)
    {
        var (side, number) = (random.Next(2) * 2 - 1, random.Next(Posters.NarrowCount));
        var foot = lot.At(side * (lot.Width / 2 - 1.2f), -0.85f, 8.2f);
        var (near, far) = book.At(Sight.Building, "Posters", lot.Middle);
        foreach (var face in (ReadOnlySpan<int>)[-1, 1])
        {
            var place = Maths.Pose(foot + lot.Side * (face * 0.12f), Maths.FromAngles(0, lot.Turn + face * 90, 0), Vector3.One);
            near.Add(Posters.Narrow(number, 1.25f, 5), place, Color.White);
            far.Add(Posters.Narrow(number, 1.25f, 5), place, Color.White);
        }
        book.At(Sight.Dressing, "Plain", lot.Middle).Near.Add(Shapes.Box(new Vector3(0.16f, 5.1f, 1.35f)),
            Maths.Pose(foot, Maths.FromAngles(0, lot.Turn, 0), Vector3.One), Color.Hex("#23282E"));
    }

    /// <summary>A lit picture on the roof, towards the street.</summary>
    private void Billboard(Lot lot, float height)
    {
        const float Width = 13, Height = 6.5f;
        var middle = lot.At(0, 1.4f, height + 1.6f + Height / 2);
        var (near, far) = book.At(Sight.Building, "Posters", lot.Middle);
        var pose = Maths.Pose(middle, Maths.FromAngles(0, lot.Turn, 0), Vector3.One);
        var picture = Posters.Wide(Posters.Names[random.Next(Posters.Names.Count)], Width, Height);
        near.Add(picture, pose, Color.White);
        far.Add(picture, pose, Color.White);
        var (plain, plainFar) = book.At(Sight.Building, "Plain", lot.Middle);
        foreach (var page in new[] { plain, plainFar })
            page.Add(Shapes.Box(new Vector3(Width + 0.5f, Height + 0.5f, 0.3f)), Matrix4x4.CreateTranslation(0, 0, -0.35f) * pose, Color.Hex("#23282E"));
        foreach (var x in (ReadOnlySpan<float>)[-5, 0, 5])
            plain.Add(Shapes.Box(new Vector3(0.25f, 4, 0.25f)), Matrix4x4.CreateTranslation(x, -Height / 2 - 0.2f, -0.5f) * pose, Color.Hex("#3A4048"));
    }

    /// <summary>Tubes of light along the front, above the ground floor and below the roof.</summary>
    private void Tubes(Lot lot, float street, float height)
    {
        // These colours already make up for the warm tone of the lamps' material.
        string[] neons = ["#FF50E8", "#2FA0FF", "#FFB43A", "#A050FF", "#3CE8A0"];
        var (near, far) = book.At(Sight.Building, "Lamps", lot.Middle);
        foreach (var up in (ReadOnlySpan<float>)[street + 0.15f, height - 0.45f])
        {
            var pose = Maths.Pose(lot.At(0, -0.2f, up), Maths.FromAngles(0, lot.Turn, 0), Vector3.One);
            var color = Color.Hex(neons[random.Next(neons.Length)]);
            near.Add(Shapes.Box(new Vector3(lot.Width - 0.6f, 0.14f, 0.14f)), pose, color);
            far.Add(Shapes.Box(new Vector3(lot.Width - 0.6f, 0.24f, 0.14f)), pose, color);
        }
    }

    /// <summary>A line of light around the top of a tower; by its colour drivers find their way at night.</summary>
    private void Halo(Lot lot, float inset, float height, string color)
    {
        var (near, far) = book.At(Sight.Building, "Lamps", lot.Middle);
        var pose = Maths.Pose(lot.Middle + Vector3.UnitY * (height - 0.9f), Maths.FromAngles(0, lot.Turn, 0), Vector3.One);
        var (x, z) = (lot.Width / 2 - inset, lot.Depth / 2 - inset);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Bar(new Vector3(0, 0, side * z), new Vector3(x * 2, 1.3f, 0.3f));
            Bar(new Vector3(side * x, 0, 0), new Vector3(0.3f, 1.3f, z * 2));
        }

        void Bar(Vector3 middle, Vector3 size)
        {
            foreach (var page in new[] { near, far }) page.Add(Shapes.Box(size), Matrix4x4.CreateTranslation(middle) * pose, Color.Hex(color));
        }
    }

    /// <summary>An iron fire escape on the front: a landing on each floor, and a flight of stairs from one to the next.</summary>
    private void Stairs(Lot lot, float street, int floors)
    {
        var iron = Color.Hex("#2E3236");
        var (page, far) = book.At(Sight.Dressing, "Plain", lot.Middle);
        var across = (random.Next(3) - 1) * lot.Width * 0.22f;
        for (var floor = 0; floor < floors; floor++)
        {
            var up = street + floor * Floor + 0.5f;
            Put(new Vector3(4, 0.08f, 1.2f), up, 0, 0);
            Put(new Vector3(4, 0.07f, 0.05f), up + 0.95f, 0.58f, 0);
            Put(new Vector3(4, 0.05f, 0.05f), up + 0.5f, 0.58f, 0);
            Both(far, iron, lot.At(across + 2, -1.2f, up), lot.At(across + 2, -1.2f, up + 0.6f), lot.At(across - 2, -1.2f, up + 0.6f),
                lot.At(across - 2, -1.2f, up));
            var slope = floor % 2 == 0 ? 1.7f : -1.7f;
            if (floor + 1 < floors) Both(far, iron, lot.At(across - slope, -0.8f, up), lot.At(across - slope, -0.8f, up + 0.3f),
                lot.At(across + slope, -0.8f, up + Floor + 0.3f), lot.At(across + slope, -0.8f, up + Floor));
            if (floor + 1 < floors) Put(new Vector3(4.4f, 0.1f, 0.55f), up + Floor / 2, 0.2f, floor % 2 == 0 ? 42 : -42);
        }

        void Put(Vector3 size, float up, float outwards, float roll) =>
            page.Add(Shapes.Box(size), Maths.Pose(lot.At(across, -0.62f - outwards, up), Maths.FromAngles(0, lot.Turn, roll), Vector3.One), iron);
    }

    /// <summary>A thin sheet that is seen from both sides.</summary>
    private static void Both(MeshPage page, Color color, Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        page.Quad(Corner(a, 1), Corner(b, 1), Corner(c, 1), Corner(d, 1));
        page.Quad(Corner(d, -1), Corner(c, -1), Corner(b, -1), Corner(a, -1));

        int Corner(Vector3 place, int sign) => page.Corner(place, normal * sign, Vector2.Zero, color);
    }

    /// <summary>A corner of a wall: metres along it, stretched so that whole pieces of its picture fit, and metres above its foot.</summary>
    private readonly record struct WallCorner(float Along, float Up);

    /// <summary>Four walls between two heights, in whole pieces of the picture on them.</summary>
    /// <param name="piece">The width in metres of a window, or of whatever else the picture repeats.</param>
    private void Walls(string material, Lot lot, float inset, float from, float to, Color tint, Func<WallCorner, Vector2> picture, float piece)
    {
        var (half, front, back) = (lot.Width / 2 - inset, inset, lot.Depth - inset);
        (float X, float Z)[] corners = [(half, front), (-half, front), (-half, back), (half, back)];
        for (var side = 0; side < 4; side++)
        {
            var (a, b) = (corners[side], corners[(side + 1) % 4]);
            var normal = side switch { 0 => lot.Facing, 1 => -lot.Side, 2 => -lot.Facing, _ => lot.Side };
            var length = MathF.Abs(a.X - b.X) + MathF.Abs(a.Z - b.Z);
            var along = Math.Max(1, MathF.Round(length / piece)) * piece;
            var (near, far) = book.At(Sight.Building, material, lot.Middle);
            // Near the ground the wall has more corners, for the light of street lamps.
            var low = Math.Min(to, 9);
            if (low > from) Sheet(near, a, b, from, low, Math.Max(1, (int)(length / 8)));
            if (to > low) Sheet(near, a, b, Math.Max(low, from), to, 1);
            Sheet(far, a, b, from, to, 1);
            if (from > 0) continue;
            // The foundation is drawn apart, because the wall's picture begins at the pavement.
            Sheet(near, a, b, -Footing, from, 1);
            Sheet(far, a, b, -Footing, from, 1);

            void Sheet(MeshPage page, (float X, float Z) start, (float X, float Z) end, float bottom, float top, int parts)
            {
                for (var part = 0; part < parts; part++)
                {
                    var (t, next) = (part / (float)parts, (part + 1f) / parts);
                    page.Quad(Corner(t, bottom), Corner(t, top), Corner(next, top), Corner(next, bottom));
                }

                int Corner(float t, float up) =>
                    page.Corner(lot.At(start.X + (end.X - start.X) * t, start.Z + (end.Z - start.Z) * t, up), normal,
                        picture(new WallCorner(t * along, up - from)), tint);
            }
        }
    }

    /// <summary>A ledge and a roof behind a parapet; on the highest roof also a hut and vents, and on some a water tank or a mast.</summary>
    private void Top(HouseKind kind, Lot lot, float inset, float height, bool isLast)
    {
        var (width, depth) = (lot.Width - inset * 2, lot.Depth - inset * 2);
        var middle = lot.Middle + Vector3.UnitY * height;
        Put(new Vector3(width + kind.Cornice * 2, 0.5f, depth + kind.Cornice * 2), Vector3.UnitY * 0.05f, Ledge, isSeenFar: true);
        // Within the parapet only the upper side of the roof is seen.
        var (x, z) = (width / 2 - 0.3f, depth / 2 - 0.3f);
        var surface = new Mesh
        {
            Positions = [new(-x, 0.35f, -z), new(-x, 0.35f, z), new(x, 0.35f, z), new(x, 0.35f, -z)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Uv = new Vector2[4],
            Triangles = [[0, 1, 2, 0, 2, 3]],
        };
        book.At(Sight.Building, "Plain", lot.Middle).Near.Add(surface, Maths.Pose(middle, Maths.FromAngles(0, lot.Turn, 0), Vector3.One), Roof);
        if (!isLast) return;
        Put(new Vector3(width * 0.3f, 2.6f, depth * 0.28f), new Vector3(width * 0.18f, 1.5f, -depth * 0.2f), Grey, isSeenFar: height > 20);
        for (var i = 0; i < 3; i++)
            Put(new Vector3(1.8f, 1.2f, 1.5f), new Vector3((random.NextSingle() - 0.5f) * width * 0.7f, 0.9f, (random.NextSingle() - 0.3f) * depth * 0.5f),
                Grey, isSeenFar: false, Sight.Dressing);
        if (height is > 12 and < 34 && random.Next(4) == 0) WaterTank(middle + lot.Side * (-width * 0.2f));
        if (height > 60) Put(new Vector3(0.5f, 16, 0.5f), Vector3.UnitY * 8, Grey, isSeenFar: true);

        void Put(Vector3 size, Vector3 shift, Color color, bool isSeenFar, Sight sight = Sight.Building)
        {
            var (near, far) = book.At(sight, "Plain", lot.Middle);
            var place = Maths.Pose(middle + lot.Side * shift.X + Vector3.UnitY * shift.Y + lot.Facing * shift.Z, Maths.FromAngles(0, lot.Turn, 0), Vector3.One);
            near.Add(Lid(size), place, color);
            if (isSeenFar) far.Add(Lid(size), place, color);
        }
    }

    /// <summary>A box without a bottom, which nobody would see.</summary>
    private static Mesh Lid(Vector3 size)
    {
        var box = Shapes.Box(size);
        box.Triangles = [[.. box.Triangles[0].Chunk(3).Where(face => box.Normals[face[0]].Y > -0.5f).SelectMany(face => face)]];
        return box;
    }

    private void WaterTank(Vector3 foot)
    {
        var clay = new Clay().At(foot);
        foreach (var x in (ReadOnlySpan<float>)[-1, 1])
            foreach (var z in (ReadOnlySpan<float>)[-1, 1]) clay.Box("#4A4540", new Vector3(x * 1.1f, 1.2f, z * 1.1f), new Vector3(0.18f, 2.4f, 0.18f));
        clay.Post("#8A6A4E", new Vector3(0, 2.4f, 0), 1.9f, 3.2f, 7).Post("#5E4A3A", new Vector3(0, 5.6f, 0), 2.1f, 1.2f, 7, 0.1f);
        foreach (var (material, mesh) in clay.Parts) book.At(Sight.Building, material, foot).Near.Add(mesh, Matrix4x4.Identity, Color.White);
        foreach (var (material, mesh) in clay.BoldParts) book.At(Sight.Building, material, foot).Far.Add(mesh, Matrix4x4.Identity, Color.White);
    }

    /// <summary>Two slopes of a roof that meet above the middle, with a triangle of wall at each end.</summary>
    private void Gable(Lot lot, float height, Color tint)
    {
        var (half, rise, over) = (lot.Width / 2, lot.Depth * 0.32f, 0.5f);
        var (near, far) = book.At(Sight.Building, "Plain", lot.Middle);
        var tiles = Color.Hex(random.Next(2) == 0 ? "#7A4A3C" : "#5B5A5E");
        foreach (var page in new[] { near, far })
        {
            Face(page, tiles, lot.At(half + over, -over, height - 0.3f), lot.At(half + over, lot.Depth / 2, height + rise),
                lot.At(-half - over, lot.Depth / 2, height + rise), lot.At(-half - over, -over, height - 0.3f));
            Face(page, tiles, lot.At(-half - over, lot.Depth + over, height - 0.3f), lot.At(-half - over, lot.Depth / 2, height + rise),
                lot.At(half + over, lot.Depth / 2, height + rise), lot.At(half + over, lot.Depth + over, height - 0.3f));
            Face(page, tint, lot.At(-half, 0, height), lot.At(-half, lot.Depth / 2, height + rise - 0.2f), lot.At(-half, lot.Depth / 2, height + rise - 0.2f),
                lot.At(-half, lot.Depth, height));
            Face(page, tint, lot.At(half, lot.Depth, height), lot.At(half, lot.Depth / 2, height + rise - 0.2f),
                lot.At(half, lot.Depth / 2, height + rise - 0.2f), lot.At(half, 0, height));
        }

        static void Face(MeshPage page, Color color, Vector3 a, Vector3 b, Vector3 c, Vector3 d)
        {
            var normal = Vector3.Normalize(Vector3.Cross(b - a, d - a));
            page.Quad(page.Corner(a, normal, Vector2.Zero, color), page.Corner(b, normal, Vector2.Zero, color), page.Corner(c, normal, Vector2.Zero, color),
                page.Corner(d, normal, Vector2.Zero, color));
        }
    }
}

using Orvo.Workshop.Carmaking;

namespace Orvo.Workshop.Mapmaking.Props;

/// <summary>The truck below a food truck's counter and awning: cab, box and wheels, and what it sells painted on its closed side.</summary>
internal sealed class FoodTruckBody
{
    private const float Sill = 0.5f, Waist = 1.1f, WheelRadius = 0.4f, WheelWidth = 0.26f, Arch = 0.47f;

    private static readonly Color Cream = Color.Hex("#F3EFE4"), Steel = StreetCar.Plate, Amber = Color.Hex("#C97A28"), Red = Color.Hex("#A32A22");
    private static readonly Color[] Paints = [.. new[] { "#E0562F", "#2F8F86", "#F0B428", "#D9648C", "#4A6FA8" }.Select(Color.Hex)];

    private readonly MeshPage page = new();
    private readonly bool isNear;

    /// <param name="isNear">Whether it has all that is seen only from near by.</param>
    public FoodTruckBody(int seed, bool isNear)
    {
        this.isNear = isNear;
        var paint = Paints[seed];
        // A cream band into which the wheels cut, with the box and the cab on it.
        Hull([Cream], [Band(-2.82f, 1.07f), .. Axle(-1.9f, 1.07f), Band(1.82f, 1.07f)]);
        Hull([Cream], [Band(1.82f, 0.99f), .. Axle(2.3f, 0.99f), Band(2.78f, 0.99f), Band(2.89f, 0.9f)]);
        Hull([paint, paint], isNear ? [BoxRib(-2.8f, 0.05f), BoxRib(-2.75f, 0), BoxRib(1.77f, 0), BoxRib(1.82f, 0.05f)] : [BoxRib(-2.8f, 0), BoxRib(1.82f, 0)]);
        Hull([paint, paint, paint],
        [
            (1.8f, [new(Waist, 0.97f), new(1.42f, 0.97f), new(2.36f, 0.876f), new(2.45f, 0.76f)]),
            (2.1f, [new(Waist, 0.97f), new(1.42f, 0.97f), new(2.36f, 0.876f), new(2.45f, 0.76f)]),
            (2.2f, [new(Waist, 0.97f), new(1.42f, 0.97f), new(2.28f, 0.884f), new(2.36f, 0.8f)]),
            (2.72f, [new(Waist, 0.97f), new(1.42f, 0.97f), new(1.44f, 0.968f), new(1.46f, 0.94f)]),
            (2.86f, [new(Waist, 0.89f), new(1.28f, 0.88f), new(1.3f, 0.87f), new(1.32f, 0.84f)]),
        ]);
        // Between the wheels, so that no daylight shows through the arches.
        Box(StreetCar.Inside, new Vector3(0.1f, 0.58f, 0), new Vector3(5.2f, 0.56f, 1.34f));

        // Windscreen, side windows, and those of the doors at the back.
        Face(StreetCar.Glass, Screen(0.07f, 1), Screen(0.93f, 1), Screen(0.93f, -1), Screen(0.07f, -1));
        Sides(StreetCar.Glass, Door(1.94f, 1.5f), Door(2.6f, 1.5f), Door(2.19f, 2.2f), Door(1.94f, 2.2f));
        foreach (var z in (ReadOnlySpan<float>)[-0.46f, 0.46f]) Box(StreetCar.Glass, new Vector3(-2.8f, 2.2f, z), new Vector3(0.03f, 0.5f, 0.66f));
        // Grille, and a fan on the roof.
        Box(StreetCar.Plastic, new Vector3(2.89f, 0.86f, 0), new Vector3(0.03f, 0.3f, 0.9f));
        Box(Steel, new Vector3(-1.5f, 3.02f, 0), new Vector3(0.9f, 0.2f, 0.8f));
        AddEmblem(seed);
        if (isNear) AddDetails();
    }

    public Mesh Mesh => page.ToMesh();

    private void AddDetails()
    {
        foreach (var y in (ReadOnlySpan<float>)[0.78f, 0.86f, 0.94f]) Box(Steel, new Vector3(2.905f, y, 0), new Vector3(0.02f, 0.025f, 0.84f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var lamp = new Vector3(2.89f, 0.86f, side * 0.66f);
            page.Add(Shapes.Cylinder(0.15f, 0.15f, 0.05f, 14), Maths.Pose(lamp, Maths.FromAngles(0, 0, 90), Vector3.One), StreetCar.Plastic);
            Disc(StreetCar.Lamp, lamp + Vector3.UnitX * 0.035f, Vector3.UnitX, 0.125f, 14);
            Box(Amber, new Vector3(2.86f, 1.2f, side * 0.7f), new Vector3(0.03f, 0.07f, 0.16f));
            Box(Red, new Vector3(-2.82f, 0.9f, side * 0.9f), new Vector3(0.04f, 0.22f, 0.12f));
            Box(Amber, new Vector3(-2.82f, 0.73f, side * 0.9f), new Vector3(0.04f, 0.1f, 0.12f));
            // Mirrors, door handles, and the bars that lock the doors at the back.
            Box(StreetCar.Plastic, new Vector3(2.5f, 1.78f, side * 1.01f), new Vector3(0.07f, 0.34f, 0.18f));
            Box(Steel, new Vector3(2.02f, 1.36f, side * 0.975f), new Vector3(0.16f, 0.03f, 0.03f));
            Box(Steel, new Vector3(-2.82f, 1.95f, side * 0.08f), new Vector3(0.03f, 1.6f, 0.03f));
        }
        // The edges of the cab's doors.
        foreach (var (x, low, high) in new[] { (1.87f, Waist, 1.42f), (1.87f, 1.42f, 2.25f), (2.65f, Waist, 1.42f) })
            Sides(StreetCar.Inside, Door(x, low), Door(x + 0.015f, low), Door(x + 0.015f, high), Door(x, high));
        // Bumpers with plates.
        foreach (var (x, plate, width) in new[] { (2.89f, 2.94f, 1.86f), (-2.87f, -2.92f, 2.1f) })
        {
            Box(StreetCar.Plastic, new Vector3(x, 0.5f, 0), new Vector3(0.1f, 0.16f, width));
            Box(StreetCar.Plate, new Vector3(plate, 0.5f, 0), new Vector3(0.02f, 0.11f, 0.48f));
        }
        // The chimney of the kitchen.
        page.Add(Shapes.Cylinder(0.12f, 0.12f, 0.4f, 10), Matrix4x4.CreateTranslation(0.6f, 3.1f, -0.4f), Steel);
        page.Add(Shapes.Cylinder(0.2f, 0.05f, 0.1f, 10), Matrix4x4.CreateTranslation(0.6f, 3.36f, -0.4f), StreetCar.Plastic);
    }

    /// <summary>Sets up both wheels of an axle, and answers the ribs of the arches above them.</summary>
    private IEnumerable<(float X, Vector2[] Rows)> Axle(float x, float half)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var (outside, middle) = (Vector3.UnitZ * side, new Vector3(x, WheelRadius, side * half));
            if (isNear)
            {
                page.Add(StreetCar.Wheel(WheelRadius, WheelWidth, Steel, 16),
                    Maths.Pose(middle with { Y = 0 } - outside * (0.03f + WheelWidth / 2), Maths.FromAngles(0, -90 * side, 0), Vector3.One), Color.White);
                Disc(Steel, middle - outside * 0.04f, outside, WheelRadius * 0.22f, 10);
            }
            else
            {
                Disc(StreetCar.Tyre, middle + outside * 0.01f, outside, WheelRadius, 10);
                Disc(Color.Lerp(StreetCar.Tyre, Steel, 0.35f), middle + outside * 0.03f, outside, WheelRadius * 0.65f, 8);
            }
        }
        if (!isNear) return [];
        var start = MathF.Asin((Sill - WheelRadius) / Arch);
        return Enumerable.Range(0, 9).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(Maths.LerpFree(start, MathF.PI - start, i / 8f));
            return Band(x - cos * Arch, half, WheelRadius + sin * Arch);
        });
    }

    private static (float X, Vector2[] Rows) Band(float x, float half, float foot = Sill) => (x, [new(foot, half), new(Waist, half)]);

    private static (float X, Vector2[] Rows) BoxRib(float x, float inset) =>
        (x, [new(Waist, 1.05f - inset), new(2.85f - inset / 2, 1.05f - inset), new(2.95f - inset, 0.95f - inset)]);

    /// <summary>A place on the windscreen, from its top at 0 to its foot at 1.</summary>
    private static Vector3 Screen(float down, int side) =>
        Vector3.Lerp(new Vector3(2.21f, 2.366f, side * 0.76f), new Vector3(2.73f, 1.466f, side * 0.9f), down);

    /// <summary>A place on the side of the cab, which leans inwards above its belt.</summary>
    private static Vector3 Door(float x, float y) => new(x, y, 0.982f - Math.Max(0, y - 1.42f) * 0.1f);

    /// <summary>What is sold, as large as a door on the closed side.</summary>
    private void AddEmblem(int seed)
    {
        Paint("#F3EFE4", 0, Vector2.Zero, new(0.76f), 24);
        switch (seed)
        {
            case 0:
                for (var i = 0; i < 7; i++)
                {
                    var (sin, cos) = MathF.SinCos((i - 3) * 0.42f);
                    Paint(i % 3 == 1 ? "#D8472F" : "#7FA23E", i % 3 == 1 ? 2 : 1, new Vector2(sin * 0.43f + 0.05f, cos * 0.4f - 0.18f), new(0.13f), 8);
                }
                Paint("#EDB548", 3, new(0, -0.26f), new(0.52f, 0.5f), 20, -90, 90);
                break;
            case 1:
                Shape("#F4C64E", 1, new(-0.42f, 0.32f), new(0.42f, 0.32f), new(0, -0.58f));
                Paint("#B9733A", 2, new(0, 0.33f), new(0.48f, 0.1f), 14);
                foreach (var place in (ReadOnlySpan<Vector2>)[new(-0.15f, 0.1f), new(0.16f, 0.04f), new(-0.01f, -0.22f)])
                    Paint("#C93B2B", 2, place, new(0.09f), 10);
                break;
            case 2:
                foreach (var shift in (ReadOnlySpan<float>)[0, 0.16f])
                    Shape("#7A5334", 1, new(shift, 0.05f), new(0.3f + shift, 0.6f), new(0.35f + shift, 0.57f), new(0.06f + shift, 0.05f));
                Paint("#F2C86A", 2, new(0, 0.05f), new(0.45f, 0.16f), 16);
                Paint("#C92B2B", 3, new(0, 0.05f), new(0.52f, 0.5f), 20, 90, 270);
                break;
            case 3:
                Paint("#C98A4B", 1, Vector2.Zero, new(0.55f), 20);
                Paint("#E0628E", 2, new(0, 0.02f), new(0.48f), 16);
                for (var i = 0; i < 9; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * 0.7f);
                    Paint(i % 2 == 0 ? "#FFFFFF" : "#F2C14E", 3, new Vector2(sin, cos) * 0.33f, i % 3 == 0 ? new(0.05f, 0.02f) : new(0.02f, 0.05f), 4);
                }
                Paint("#F3EFE4", 3, Vector2.Zero, new(0.17f), 12);
                break;
            default:
                Paint("#C07F3C", 1, Vector2.Zero, new(0.6f, 0.34f), 20);
                foreach (var x in (ReadOnlySpan<float>)[-0.3f, 0, 0.3f])
                    Shape("#F2D08F", 2, new(x - 0.1f, -0.16f), new(x + 0.02f, 0.2f), new(x + 0.1f, 0.18f), new(x - 0.02f, -0.18f));
                break;
        }
    }

    /// <summary>A round patch of the emblem, or a slice of one between two angles, clockwise from its top.</summary>
    private void Paint(string color, int layer, Vector2 middle, Vector2 radius, int sides, float from = 0, float to = 360)
    {
        if (!isNear) sides = Math.Max(4, sides / 2);
        Shape(color, layer, [.. Enumerable.Range(0, to - from < 360 ? sides + 1 : sides).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(Maths.LerpFree(from, to, i / (float)sides) * MathF.PI / 180);
            return middle + new Vector2(sin, cos) * radius;
        })]);
    }

    /// <summary>A flat patch of the emblem, its corners clockwise. Higher layers lie over lower ones.</summary>
    private void Shape(string color, int layer, params ReadOnlySpan<Vector2> corners)
    {
        var places = new Vector3[corners.Length];
        for (var i = 0; i < places.Length; i++) places[i] = new Vector3(corners[i].X - 0.5f, corners[i].Y + 1.98f, -1.062f - layer * 0.01f);
        Face(Color.Hex(color), places);
    }

    /// <summary>A body through ribs from back to front. Each has the same rows from its foot to its roof: a height and half the width there.</summary>
    /// <param name="colors">One for each space between two rows.</param>
    private void Hull(Color[] colors, (float X, Vector2[] Rows)[] ribs)
    {
        for (var i = 0; i + 1 < ribs.Length; i++)
        {
            for (var row = 0; row < colors.Length; row++) Sides(colors[row], At(i, row), At(i + 1, row), At(i + 1, row + 1), At(i, row + 1));
            Face(colors[^1], At(i, colors.Length), At(i + 1, colors.Length), At(i + 1, colors.Length, -1), At(i, colors.Length, -1));
            Face(StreetCar.Inside, At(i, 0, -1), At(i + 1, 0, -1), At(i + 1, 0), At(i, 0));
        }
        for (var row = 0; row < colors.Length; row++)
        {
            Face(colors[row], At(0, row), At(0, row + 1), At(0, row + 1, -1), At(0, row, -1));
            Face(colors[row], At(ribs.Length - 1, row, -1), At(ribs.Length - 1, row + 1, -1), At(ribs.Length - 1, row + 1), At(ribs.Length - 1, row));
        }

        Vector3 At(int rib, int row, int side = 1) => new(ribs[rib].X, ribs[rib].Rows[row].X, ribs[rib].Rows[row].Y * side);
    }

    /// <summary>A face on the side towards z, and the same on the other side.</summary>
    private void Sides(Color color, params Vector3[] corners)
    {
        Face(color, corners);
        Face(color, [.. corners.Reverse().Select(static corner => corner with { Z = -corner.Z })]);
    }

    /// <summary>A flat face, its corners clockwise as seen from the front.</summary>
    private void Face(Color color, params Vector3[] corners)
    {
        var normal = Vector3.Zero;
        for (var i = 2; i < corners.Length; i++) normal += Vector3.Cross(corners[i - 1] - corners[0], corners[i] - corners[0]);
        var (first, last) = (0, 0);
        for (var i = 0; i < corners.Length; i++)
        {
            var corner = page.Corner(corners[i], Vector3.Normalize(normal), Vector2.Zero, color);
            if (i == 0) first = corner;
            if (i > 1) page.Triangle(first, last, corner);
            last = corner;
        }
    }

    private void Disc(Color color, Vector3 middle, Vector3 outside, float radius, int sides)
    {
        var right = Vector3.Cross(Vector3.UnitY, outside);
        Face(color, [.. Enumerable.Range(0, sides).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / sides);
            return middle + (right * cos + Vector3.UnitY * sin) * radius;
        })]);
    }

    private void Box(Color color, Vector3 middle, Vector3 size) => page.Add(Shapes.Box(size), Matrix4x4.CreateTranslation(middle), color);
}

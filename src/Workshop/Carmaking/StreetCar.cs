using Orvo.Game.Car.Driving;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>The game's cars as parked and passing traffic: one mesh with colours in its corners, simple enough for streets full of them.</summary>
internal sealed class StreetCar
{
    public static readonly Color Glass = Color.Hex("#1D252D"), Tyre = Color.Hex("#1A1B1E"), Inside = Color.Hex("#0E0F11"), Plastic = Color.Hex("#25292E"),
        Plate = Color.Hex("#C9CCD1"), Lamp = Color.Hex("#F4F5F2");
    private static readonly Color Sky = Color.Hex("#CBD5E2");

    /// <summary>Size in metres of the cells into which the skin is simplified; see <see cref="Simpler"/>.</summary>
    private static readonly Vector3 SkinCell = new(0.045f, 0.035f, 0.05f);

    /// <summary>How deep a simplified skin may lie below the true one.</summary>
    private const float Sunk = 0.08f;

    private const int WheelSides = 10;

    private readonly List<Vector3> places = [];
    private readonly List<Vector3> normals = [];
    private readonly List<Color> colors = [];
    private readonly List<int> corners = [];

    private StreetCar() { }

    private StreetCar(CarDesign design, Color paint)
    {
        var shop = new BodyShop(design, Detail.Street).BuildOutside();
        var body = shop.Shells[0];
        foreach (var (finish, mesh) in shop.Parts.SelectMany(part => part.Meshes))
            if (finish is Finish.Paint or Finish.Glass or Finish.Details)
                Add(mesh, Matrix4x4.Identity, i => finish == Finish.Paint ? paint : finish == Finish.Glass ? Glass : Seen(DetailPictures.ColorAt(mesh.Uv[i])));
        Replace(Simpler(ToMesh(), SkinCell));
        // Plates and headlamps give a car its face. Pop-up lamps are left out, as they lie in the bonnet.
        foreach (var (slot, type, place, direction) in shop.Lights)
            if (slot == Slot.HeadLights && type != Tarvo_Light.LightType.Indicator && body.Height(place.X, place.Z) - place.Y > Sunk)
                Add(Shapes.Box(new Vector3(0.13f, 0.09f, 0.03f)), Maths.Pose(place + direction * 0.015f, Maths.LookRotation(direction), Vector3.One), static _ => Lamp);
        foreach (var (place, turn) in shop.PlatePlaces.Values) Add(Shapes.Box(new Vector3(0.48f, 0.11f, 0.02f)), Maths.Pose(place, turn, Vector3.One), static _ => Plate);
        var wheels = design.Wheels;
        foreach (var front in new[] { true, false })
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                Wheel(wheels.Axle(front), side, Color.Hex(design.Rim.Color), WheelSides);
        // A dark box between the wheels, so that no daylight shows through the arches; it stays below a low bonnet.
        var (half, length) = (wheels.Track - wheels.Width * 0.7f, wheels.Front - wheels.Rear + wheels.Radius * 2.4f);
        var (low, high) = (wheels.Radius * 0.7f, wheels.Radius * 2 + wheels.Gap);
        foreach (var end in (ReadOnlySpan<float>)[-0.5f, -0.35f, 0.35f, 0.5f])
            foreach (var side in (ReadOnlySpan<float>)[0, 0.5f, 1])
                high = Math.Min(high, body.Height(side * half, (wheels.Front + wheels.Rear) / 2 + end * length) - Sunk);
        var size = new Vector3(half * 2, high - low, length);
        Add(Shapes.Box(size), Matrix4x4.CreateTranslation(0, (low + high) / 2, (wheels.Front + wheels.Rear) / 2), _ => Inside);
    }

    /// <summary>
    /// The car with the sky on its lacquer and glass. The reflection is part of the colours, so that a parked car has a shape even at the lowest
    /// quality and in the shade.
    /// </summary>
    public static Mesh Polished(Mesh car) => new()
    {
        Positions = car.Positions,
        Normals = car.Normals,
        Uv = car.Uv,
        Triangles = car.Triangles,
        Colors = [.. car.Colors.Select((color, i) => color == Tyre || color == Inside ? color
            : Color.Lerp(color, Sky, 0.05f + 0.4f * MathF.Pow(Math.Max(car.Normals[i].Y, 0), 1.4f)) * LightAt(car.Positions[i].Y))],
    };

    /// <summary>Lightens black trim: the grille has no bars or frame here, and black it would look like a mask.</summary>
    private static Color Seen(Color detail) => Math.Max(detail.R, Math.Max(detail.G, detail.B)) < Plastic.R ? Plastic : detail;

    /// <summary>The share of light at a height on a car, which stands in its own shade below its waist.</summary>
    private static float LightAt(float height) => Maths.LerpFree(0.5f, 1, Maths.Smooth((height - 0.2f) / 0.5f));

    /// <summary>The car of this id in a colour. It is made once and then kept on disk.</summary>
    public static Mesh Find(string id, string paint)
    {
        var file = MadeThings.PathOf("cars", id + " passing by", CarWorkshop.DesignText(id) + paint, ".mesh");
        var car = ListFile.Open(file, static from => from.Mesh());
        if (car is null)
        {
            car = new StreetCar(CarWorkshop.Design(id), Color.Hex(paint)).ToMesh();
            ListFile.Save(file, to => to.Mesh(car));
        }
        MadeThings.Use(file);
        return car;
    }

    /// <summary>The car with all points of one colour in a cell merged into one: from a distance only its outline and colours count.</summary>
    /// <param name="cell">The size of a cell in metres.</param>
    public static Mesh Simpler(Mesh car, Vector3 cell)
    {
        var cells = new Dictionary<(int, int, int), (Vector3 Sum, int Count)>();
        var cellOf = Array.ConvertAll(car.Positions,
            place => ((int)MathF.Round(place.X / cell.X), (int)MathF.Round(place.Y / cell.Y), (int)MathF.Round(place.Z / cell.Z)));
        for (var i = 0; i < cellOf.Length; i++)
        {
            var (sum, count) = cells.GetValueOrDefault(cellOf[i]);
            cells[cellOf[i]] = (sum + car.Positions[i], count + 1);
        }
        // All points in a cell move to its middle one, but each colour keeps a point and a normal of its own there. So colours have sharp borders,
        // while light flows over each of them.
        var points = new Dictionary<((int, int, int), Color), int>();
        var (normals, triangles, seen) = (new List<Vector3>(), new List<int>(), new HashSet<(int, int, int)>());
        var list = car.Triangles[0];
        for (var i = 0; i < list.Length; i += 3)
        {
            var (a, b, c) = (list[i], list[i + 1], list[i + 2]);
            if (cellOf[a] == cellOf[b] || cellOf[b] == cellOf[c] || cellOf[c] == cellOf[a]) continue;
            (a, b, c) = (Point(a), Point(b), Point(c));
            if (seen.Add((a, b, c)) && seen.Add((b, c, a)) && seen.Add((c, a, b))) triangles.AddRange([a, b, c]);
        }
        return new Mesh
        {
            Positions = [.. points.Keys.Select(point => cells[point.Item1].Sum / cells[point.Item1].Count)],
            Colors = [.. points.Keys.Select(point => point.Item2)],
            Normals = [.. normals.Select(normal => normal.LengthSquared() > 1e-6f ? Vector3.Normalize(normal) : Vector3.UnitY)],
            Uv = new Vector2[points.Count],
            Triangles = [[.. triangles]],
        };

        int Point(int corner)
        {
            var key = (cellOf[corner], car.Colors[corner]);
            if (!points.TryGetValue(key, out var point))
            {
                points[key] = point = points.Count;
                normals.Add(Vector3.Zero);
            }
            normals[point] += car.Normals[corner];
            return point;
        }
    }

    /// <summary>
    /// A wheel that stands on the ground, its outside towards x, with a spoke for every second of its sides. It is closed where the body of a car would
    /// hide its inside.
    /// </summary>
    public static Mesh Wheel(float radius, float width, Color rim, int sides)
    {
        var (wheel, half) = (new StreetCar(), width / 2);
        wheel.Wheel((0, 0, radius, width), 1, rim, sides);
        var pose = Maths.Pose(new Vector3(0, radius, 0), Maths.FromAngles(0, 0, -90), Vector3.One);
        wheel.Add(Shapes.Turn("Back of a wheel", sides, 2, ring => (new(radius * (1 - ring), -half), -Vector2.UnitY)), pose, _ => Tyre);
        wheel.Add(Shapes.Turn("Edge of a rim", sides, 2, ring => (new(radius * 0.72f, half - 0.04f * (1 - ring)), -Vector2.UnitX)), pose, _ => Tyre);
        return wheel.ToMesh();
    }

    private void Wheel((float Z, float Track, float Radius, float Width) axle, int side, Color rim, int sides)
    {
        var half = axle.Width / 2;
        (Vector2 Place, Vector2 Normal)[] tyre = [(new(axle.Radius * 0.72f, half), Vector2.UnitY), (new(axle.Radius, half), Vector2.UnitY),
            (new(axle.Radius, half), Vector2.UnitX), (new(axle.Radius, -half), Vector2.UnitX)];
        var pose = Maths.Pose(new Vector3(side * axle.Track, axle.Radius, axle.Z), Maths.FromAngles(0, 0, -90 * side), Vector3.One);
        Add(Shapes.Turn("Street tyre", sides, tyre.Length, ring => (new(tyre[ring].Place.X, tyre[ring].Place.Y), tyre[ring].Normal)), pose, _ => Tyre);
        // Spokes, with the dark of the brakes between them.
        var (spokes, gap) = (new Vector3[sides * 3], Color.Lerp(rim, Tyre, 0.82f));
        for (var i = 0; i < sides; i++)
            (spokes[3 * i], spokes[3 * i + 1], spokes[3 * i + 2]) = (new Vector3(0, half - 0.02f, 0), Round(i), Round(i + 1));
        var face = new Mesh
        {
            Positions = spokes,
            Normals = [.. spokes.Select(static _ => Vector3.UnitY)],
            Uv = new Vector2[spokes.Length],
            Triangles = [[.. Enumerable.Range(0, spokes.Length)]],
        };
        Add(face, pose, i => i / 3 % 2 == 0 ? rim : gap);

        Vector3 Round(int i)
        {
            // Spokes are narrower than what is between them.
            var (sin, cos) = MathF.SinCos((i + (i % 2 == 0 ? 0.15f : -0.15f)) * MathF.Tau / sides);
            return new Vector3(sin * axle.Radius * 0.73f, half - 0.035f, cos * axle.Radius * 0.73f);
        }
    }

    private void Replace(Mesh mesh)
    {
        places.Clear();
        normals.Clear();
        colors.Clear();
        corners.Clear();
        Add(mesh, Matrix4x4.Identity, i => mesh.Colors[i]);
    }

    private void Add(Mesh mesh, Matrix4x4 pose, Func<int, Color> color)
    {
        var start = places.Count;
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            places.Add(Vector3.Transform(mesh.Positions[i], pose));
            normals.Add(Vector3.Normalize(Vector3.TransformNormal(mesh.Normals[i], pose)));
            colors.Add(color(i));
        }
        corners.AddRange(mesh.Triangles.SelectMany(part => part).Select(corner => start + corner));
    }

    private Mesh ToMesh() =>
        new() { Positions = [.. places], Normals = [.. normals], Uv = new Vector2[places.Count], Colors = [.. colors], Triangles = [[.. corners]] };
}

namespace Orvo.Workshop.Mapmaking.Props;

/// <summary>Copies the many small things of a map into a few large meshes, square by square, with the light that falls on each.</summary>
internal static class PropField
{
    /// <summary>No hedge grows higher, in metres.</summary>
    private const float Hedge = 2;

    private readonly record struct Copy(Mesh Mesh, PropStand Stand, float GivesWay);

    public static List<MapPiece> Merge(MapModel map, float reach, MapLight light)
    {
        var pages = new Dictionary<(Sight, string, (int, int)), (List<Copy> Near, List<Copy> Far, List<Copy> Distant)>();
        foreach (var stand in map.Props)
        {
            var prop = stand.Prop;
            // What flies off when a car hits it is an object of its own.
            if (prop.Weight > 0) continue;
            // Branches rise above the lens, and low plants that stop no car duck below it. Trees hung with bulbs would leave those in the air.
            var givesWay = prop.Lamp is not null ? 0 : prop.Near.Any(part => part.Mesh.Bounds.Max.Y * stand.Size > Hedge) ? 1 : prop.Solid is null ? -1 : 0;
            var square = MeshBook.SquareOf(prop.Sight, stand.Place, reach);
            foreach (var (material, mesh) in prop.Near)
            {
                Page(material).Near.Add(new Copy(mesh, stand, givesWay));
                // Without a simpler form, the full one is drawn from afar, too, unless the thing is too small to be seen from there.
                if (prop.Far.Length == 0 && prop.Sight is not (Sight.Small or Sight.Lush)) Page(material).Far.Add(new Copy(mesh, stand, givesWay));
            }
            foreach (var (material, mesh) in prop.Far) Page(material).Far.Add(new Copy(mesh, stand, givesWay));
            foreach (var (material, mesh) in prop.Distant) Page(material).Distant.Add(new Copy(mesh, stand, givesWay));

            (List<Copy> Near, List<Copy> Far, List<Copy> Distant) Page(string material)
            {
                var key = (prop.Sight, material, square);
                if (!pages.TryGetValue(key, out var page)) pages[key] = page = ([], [], []);
                return page;
            }
        }
        return [.. pages.AsParallel().AsOrdered().Select(page =>
            new MapPiece(page.Key.Item1, page.Key.Item2, Merge(page.Value.Near, light), page.Value.Far.Count > 0 ? Merge(page.Value.Far, light) : null)
            {
                Distant = page.Value.Distant.Count > 0 ? Merge(page.Value.Distant, light) : null,
            })];
    }

    private static Mesh Merge(List<Copy> copies, MapLight light)
    {
        var corners = copies.Sum(copy => copy.Mesh.Positions.Length);
        var made = new Mesh
        {
            Positions = new Vector3[corners],
            Normals = new Vector3[corners],
            Uv = new Vector2[corners],
            Colors = new Color[corners],
            Tangents = new Vector4[corners],
            Triangles = [new int[copies.Sum(copy => copy.Mesh.Triangles[0].Length)]],
        };
        var (corner, index) = (0, 0);
        foreach (var (mesh, stand, givesWay) in copies)
        {
            var turn = Maths.FromAngles(0, stand.Turn, 0);
            var middle = stand.Place + Vector3.UnitY;
            // The shaders read the light that falls on a corner from its tangent. Here the whole thing is as light as its place 1 m above the ground.
            // Behind the light stand the height of its foot, from which leaves sway, and which way it gives way to the lens.
            var baked = new Vector4(light.Sunlight(middle, light.Sun), light.Lamplight(middle, Vector3.UnitY), stand.Place.Y, givesWay);
            for (var i = 0; i < mesh.Positions.Length; i++)
            {
                made.Positions[corner + i] = stand.Place + Vector3.Transform(mesh.Positions[i] * stand.Size, turn);
                made.Normals[corner + i] = Vector3.Transform(mesh.Normals[i], turn);
                made.Tangents[corner + i] = baked;
            }
            mesh.Uv.CopyTo(made.Uv, corner);
            mesh.Colors.CopyTo(made.Colors, corner);
            foreach (var i in mesh.Triangles[0]) made.Triangles[0][index++] = corner + i;
            corner += mesh.Positions.Length;
        }
        return made;
    }
}

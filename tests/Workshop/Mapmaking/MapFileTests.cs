using Orvo.Engine.Graphics;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Matches;

namespace Orvo.Tests.Workshop.Mapmaking;

public sealed class MapFileTests
{
    private static Mesh Triangle(float size) => new()
    {
        Positions = [Vector3.Zero, Vector3.UnitX * size, Vector3.UnitZ * size],
        Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitX],
        Uv = [Vector2.Zero, Vector2.UnitX, Vector2.One],
        Colors = [Color.White, Color.Hex("#204060"), Color.White.WithAlpha(0)],
        Triangles = [[0, 2, 1]],
    };

    private static byte[][] Light(byte first) =>
        [.. Enumerable.Range(first, MapSkies.Times.Length + 1).Select(static i => new[] { (byte)i, (byte)7, (byte)255 })];

    [Fact]
    public void A_map_comes_back_from_disk_as_it_was_and_a_damaged_file_counts_as_none()
    {
        var map = new MapModel
        {
            Pieces =
            [
                new MapPiece(Sight.Road, "Road", Triangle(3), Triangle(1)) { Light = Light(10), FarLight = Light(20) },
                new MapPiece(Sight.Land, "Sand", Triangle(9), null) { Light = Light(30) },
            ],
            Solids = [new MapSolid("Asphalt", [Vector3.Zero, Vector3.UnitX, Vector3.UnitZ], [0, 2, 1])],
            Boxes = [new MapBox("Wood", Vector3.One, Vector3.UnitY, 45)],
            Props = [new PropStand("cone", 2, Vector3.UnitZ, 90, 1.5f)],
            Lamps = [new MapLamp(Vector3.UnitX, 12, IsAlwaysOn: true)],
            Heights = new ShadeGrid { Side = 2, Tops = [1, 2, 3, 4] },
            Hills = new ShadeGrid { Side = 1, Tops = [5] },
            Plan = new MatchPlan { Crowns = [Vector3.UnitY] },
        };
        var folder = Directory.CreateTempSubdirectory("orvo-map").FullName;
        try
        {
            var file = Path.Combine(folder, "Valley.map");
            Assert.Null(MapFile.Open(file));
            MapFile.Save(map, file);
            var whole = File.ReadAllBytes(file);
            var read = MapFile.Open(file)!;
            Assert.Equal(map.Pieces[0].FarLight, read.Pieces[0].FarLight);
            Assert.Equal(map.Pieces[1].Mesh.Colors[1].ToRgba(), read.Pieces[1].Mesh.Colors[1].ToRgba());
            Assert.Equal(map.Hills.Tops, read.Hills.Tops);
            MapFile.Save(read, file);
            Assert.Equal(whole, File.ReadAllBytes(file));

            foreach (var length in new[] { 0, 10, whole.Length / 2, whole.Length - 1 })
            {
                File.WriteAllBytes(file, whole[..length]);
                Assert.Null(MapFile.Open(file));
            }
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}

/*
 * Checks what the engine does to meshes: merging, ordering, turning edges, simplifying, batching,
 * and choosing a level by distance. Most tests build a small mesh whose right answer can be worked
 * out by hand, run one operation, and measure the outcome by area, bounds, triangle count or
 * texture coordinates. Such measures leave the operation free to choose its triangles as long as
 * the shape and the picture survive. The later tests go through scene objects and look at which
 * renderers are running afterwards.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

public sealed class MeshTests : FreshGame
{
    [Fact]
    public void MergedMeshesKeepTheirShapeAndFaceOutward()
    {
        var ball = Shapes.Sphere(1, 200);
        // The second place mirrors the ball, which turns its triangles inside out unless the merge
        // swaps their corners.
        var places = new[] { Matrix4x4.CreateScale(1, 2, 1), Matrix4x4.CreateScale(-1, 1, 1) * Matrix4x4.CreateTranslation(5, 0, 0),
            Matrix4x4.CreateTranslation(0, 0, 9), Matrix4x4.CreateTranslation(0, 9, 0) };

        var merged = Mesh.Merge([.. places.Select(place => (ball, place))]);

        // More corners than 16 bits can number, so indices cut to that size would point to wrong
        // corners and fail below.
        Assert.True(merged.Positions.Length > ushort.MaxValue);
        Assert.Equal(ball.TriangleCount * 4, merged.TriangleCount);
        // The ball at x = 5 reaches 6, the one at y = 9 reaches 10 and the one at z = 9 reaches
        // 10.
        Assert.Equal(new Vector3(6, 10, 10), merged.Bounds.Max, (a, b) => Vector3.Distance(a, b) < 0.01f);
        var triangles = Assert.Single(merged.Triangles);
        for (var i = 0; i < triangles.Length; i += 3)
        {
            var (a, b, c) = (merged.Positions[triangles[i]], merged.Positions[triangles[i + 1]], merged.Positions[triangles[i + 2]]);
            var face = Vector3.Cross(b - a, c - a);
            // Triangles without area have no direction to compare and are skipped.
            if (face.Length() > 1e-6f) Assert.True(Vector3.Dot(face, merged.Normals[triangles[i]]) > 0, $"Triangle {i / 3} looks inward.");
        }
    }

    [Fact]
    public void AnOrderedMeshHasEachCornerOnceAndLooksTheSame()
    {
        // Two squares side by side, each triangle with corners of its own; the second square is black, and one corner belongs to no triangle.
        Vector3[] places = [new(0, 0, 0), new(0, 1, 0), new(1, 1, 0), new(0, 0, 0), new(1, 1, 0), new(1, 0, 0)];
        var mesh = new Mesh
        {
            Positions = [.. places, .. places.Select(static place => place + Vector3.UnitX), Vector3.One * 9],
            Colors = [.. Enumerable.Range(0, 13).Select(static corner => corner < 6 ? Color.White : Color.Black)],
            Triangles = [[3, 4, 5, 0, 1, 2], [6, 7, 8, 9, 10, 11]],
        };
        // Resolves each index to its place and colour, in drawing order. The comparison therefore
        // allows new numbers for the corners but no change in the order of the triangles.
        var before = Look();

        mesh.Order();

        Assert.Equal(before, Look());
        // Each square needs four corners. The two places where the squares touch stay double
        // because their colours differ, and the corner without a triangle is gone, so 13 become 4
        // + 4 = 8.
        Assert.Equal((8, 8), (mesh.Positions.Length, mesh.Colors.Length));
        // Corners are numbered by first use, so the triangle that began as 3, 4, 5 now reads 0, 1,
        // 2.
        Assert.Equal([0, 1, 2], mesh.Triangles[0][..3]);

        (Vector3, Color)[] Look() => [.. mesh.Triangles.SelectMany(static list => list).Select(corner => (mesh.Positions[corner], mesh.Colors[corner]))];
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(2, false)]
    public void ThinTrianglesBecomeCompactButEdgesOnARidgeStay(float ridge, bool turns)
    {
        // A long strip, each half of it a fan from one corner; both meet along its middle line.
        Vector3[] places = [.. Enumerable.Range(0, 11).SelectMany(i => new Vector3[] { new(i, 0, -1), new(i, ridge, 0), new(i, 0, 1) })];
        // Ten triangles spread from the first corner of one line to the pieces of the other, and
        // ten more go from that other line's last corner back to the first line. Two fans give the
        // 40 triangles expected below.
        int[] Fan(int first, int other) => [.. Enumerable.Range(0, 10).SelectMany(i => new[] { first, 3 * i + other, 3 * i + 3 + other }),
            .. Enumerable.Range(0, 10).SelectMany(i => new[] { first + 3 * i, 30 + other, first + 3 * i + 3 })];
        var mesh = new Mesh { Positions = places, Triangles = [[.. Fan(1, 2), .. Fan(0, 1)]] };
        // These are the true normals of the slopes: for a ridge of 2 the side at z = 1 faces (0,
        // 1, 2), while the middle line faces straight up.
        mesh.Normals = [.. places.Select(place => Vector3.Normalize(new Vector3(0, 1, ridge * place.Z)))];
        var (area, before) = (Area(), Longest());

        mesh.TurnEdges(0.01f);

        Assert.Equal(40, mesh.TriangleCount);
        // Turning an edge on a flat surface keeps the area, while a fold or a hole would change
        // it. The flat strip has 10 * 2 = 20.
        Assert.Equal(area, Area(), 0.01f);
        // The fans start with sides of more than 10 m. In a neat grid of unit squares the longest
        // side is a diagonal of about 1.41, which is just under the limit.
        Assert.InRange(Longest(), 1, turns ? 1.5f : before);
        // Where edges are not turned, none crosses the line on top.
        if (!turns) Assert.DoesNotContain(Sides(), side => side.From.Z * side.To.Z < 0);

        // Area and Sides read the array that was handed to the mesh, so they rely on TurnEdges
        // changing indices and leaving the corners where they are.
        float Area() => mesh.Triangles[0].Chunk(3).Sum(three =>
            Vector3.Cross(places[three[1]] - places[three[0]], places[three[2]] - places[three[0]]).Length() / 2);
        float Longest() => Sides().Max(static side => Vector3.Distance(side.From, side.To));
        IEnumerable<(Vector3 From, Vector3 To)> Sides() => mesh.Triangles[0].Chunk(3).SelectMany(three =>
            new[] { (places[three[0]], places[three[1]]), (places[three[1]], places[three[2]]), (places[three[2]], places[three[0]]) });
    }

    [Fact]
    public void ASimplerMeshShowsNoOtherPartOfItsPicture()
    {
        // A dented cloth; its left half shows one part of the picture, its right half another, and neither uses the part of the picture between the two.
        const int Side = 24;
        var (places, uv, cloth) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        foreach (var left in new[] { true, false })
            for (var x = left ? 0 : Side / 2; x < (left ? Side / 2 : Side); x++)
                for (var z = 0; z < Side; z++)
                {
                    var first = places.Count;
                    foreach (var (i, j) in new[] { (0, 0), (0, 1), (1, 1), (1, 0) })
                    {
                        // The height depends only on the corner's own x and z, so neighbouring
                        // squares meet without gaps although each adds four corners of its own.
                        places.Add(new Vector3(x + i, 0.3f * MathF.Sin((x + i) * 1.3f) * MathF.Cos((z + j) * 0.9f), z + j));
                        uv.Add(new Vector2(left ? 0.1f : 0.9f, 0.5f));
                    }
                    cloth.AddRange([first, first + 1, first + 2, first, first + 2, first + 3]);
                }
        var mesh = new Mesh { Positions = [.. places], Uv = [.. uv], Triangles = [[.. cloth]] };
        mesh.ComputeNormals();
        mesh.Order();

        foreach (var keepsLists in new[] { false, true })
        {
            var simple = mesh.Simplify(60, keepsLists: keepsLists);

            Assert.InRange(simple.TriangleCount, 20, 60);
            // A triangle with both 0.1 and 0.9 among its corners would stretch over the unused
            // middle of the picture, so each must have a single value.
            Assert.All(simple.Triangles[0].Chunk(3), corners => Assert.Single(corners.Select(corner => simple.Uv[corner].X).Distinct()));
        }
    }

    [Fact]
    public void AFlatShelfKeepsItsSizeWhenItsFrontEdgeIsMadeOfTrianglesWithoutArea()
    {
        // Strips from left to right; the front edge has finer corners, which lie in one line and are joined by triangles that are only lines.
        const int Strips = 6, Half = 5;
        var places = Enumerable.Range(0, Strips + 1).SelectMany(static z => new[] { new Vector3(-Half, 1, z), new Vector3(Half, 1, z) }).ToList();
        // Two triangles for each strip span the full width, with corner 2 * z on the left and 2 *
        // z + 1 on the right.
        var shelf = Enumerable.Range(0, Strips).SelectMany(static z => new[] { 2 * z, 2 * z + 2, 2 * z + 3, 2 * z, 2 * z + 3, 2 * z + 1 }).ToList();
        var (left, right) = (0, 1);
        // Works inward from x = 4 to x = 1, adding two corners and two triangles each time. All of
        // them lie on the line z = 0, so they have no area, yet they tie the finer corners to the
        // shelf.
        for (var x = Half - 1; x > 0; x--)
        {
            var next = places.Count;
            places.AddRange([new Vector3(-x, 1, 0), new Vector3(x, 1, 0)]);
            shelf.AddRange([left, right, next, right, next + 1, next]);
            (left, right) = (next, next + 1);
        }
        var mesh = new Mesh { Positions = [.. places], Triangles = [[.. shelf]] };
        mesh.ComputeNormals();

        var simple = mesh.Simplify(8, keepsLists: true);

        Assert.InRange(simple.TriangleCount, 2, 8);
        // The shelf measures 10 by 6, so 60 must remain. Pulling an outer front corner inward
        // along the line of flat triangles would cut a piece off.
        Assert.Equal(2 * Half * Strips, simple.Triangles[0].Chunk(3).Sum(corners => Vector3.Cross(simple.Positions[corners[1]] - simple.Positions[corners[0]],
            simple.Positions[corners[2]] - simple.Positions[corners[0]]).Length() / 2), 0.01f);
    }

    [Fact]
    public void AStaticBatchReplacesSmallThingsByOneMeshForEachMaterial()
    {
        var root = new SceneObject("Root");
        root.Transform.Position = new Vector3(10, 0, 0);
        var (wood, stone) = (new Material("Lit") { Name = "Wood" }, new Material("Lit") { Name = "Stone" });
        for (var i = 0; i < 10; i++)
        {
            var thing = new SceneObject("Thing", root).Add<MeshRenderer>();
            (thing.Mesh, thing.Material, thing.Tint) = (Shapes.Box(Vector3.One), i % 2 == 0 ? wood : stone, Color.Hex("#808080"));
            thing.Transform.LocalPosition = new Vector3(i * 2, 0, 0);
        }

        // The cell is far larger than the row of boxes, so only the material can divide them.
        StaticBatch.Merge(root, cell: 1000);

        // Merged things stay in the tree but no longer run, so filtering by Running leaves the
        // batches.
        var drawn = root.GetInChildren<MeshRenderer>().Where(renderer => renderer.Running).ToList();
        Assert.Equal(["Stone", "Wood"], drawn.Select(renderer => renderer.Material!.Name).Order());
        Assert.All(drawn, renderer => Assert.Equal(5 * 12, renderer.Mesh!.TriangleCount));
        // The last box stands 18 m from the root, which is at 10.
        Assert.Equal(28.5f, drawn.Max(renderer => renderer.WorldBounds.Max.X), 0.01f);
        // The batch shares one material among its things, so the tint of each has to move into the
        // colours of the corners.
        Assert.Equal(Color.Hex("#808080"), drawn[0].Mesh!.Colors[0]);
    }

    [Fact]
    public void AStaticBatchIsMadeWhileItsSceneIsStillHidden()
    {
        var root = new SceneObject("Root") { Active = false };
        var wood = new Material("Lit") { Name = "Wood" };
        // The first two things are active in themselves although their root is hidden; the third
        // is switched off on its own.
        for (var i = 0; i < 3; i++)
            new SceneObject("Thing", root) { Active = i < 2 }.Add<MeshRenderer>(thing => (thing.Mesh, thing.Material) = (Shapes.Box(Vector3.One), wood));

        StaticBatch.Merge(root);
        root.Active = true;

        // Only the first two were merged, which gives 2 * 12 triangles. The third kept its own
        // renderer, and so it can still be switched on below and drawn beside the batch.
        Assert.Equal(2 * 12, Assert.Single(root.GetInChildren<MeshRenderer>(), renderer => renderer.Running).Mesh!.TriangleCount);
        root.Transform.Children[2].Object.Active = true;
        Assert.Equal(2, root.GetInChildren<MeshRenderer>().Count(renderer => renderer.Running));
    }

    [Fact]
    public void AFigureKeepsThePictureOnItsChestFromAfar()
    {
        var figure = new SceneObject("Figure");
        var (cloth, print) = (new Material("Avatar/Cloth"), new Material("Avatar/Cloth").Set("_MainTex", new Texture(1, 1, [255, 0, 0, 255])));
        // Both lists use the same three corners, once from each side, and only the second material
        // has a picture.
        var shirt = figure.Add<SkinnedRenderer>();
        (shirt.Materials, shirt.Skeleton) = ([cloth, print], new Skeleton(figure.Transform, [figure.Transform], [Matrix4x4.Identity]));
        shirt.Mesh = new Mesh
        {
            Positions = [Vector3.Zero, Vector3.UnitX, Vector3.UnitY],
            Normals = [Vector3.UnitZ, Vector3.UnitZ, Vector3.UnitZ],
            Uv = [Vector2.Zero, Vector2.UnitX, Vector2.UnitY],
            Colors = [Color.White, Color.White, Color.White],
            Bones = [new(0), new(0), new(0)],
            BindPoses = [Matrix4x4.Identity],
            Triangles = [[0, 1, 2], [0, 2, 1]],
        };

        var distant = DistantFigure.Create(figure, [shirt], 4).Renderer;
        Loop.Advance(0.02);

        var shown = Array.IndexOf(distant.Materials, print);
        // The distance 5 lies beyond the 4 given to Create. Comparing sets lets corners change
        // their order or number, but the whole range of the picture must still be there. A missing
        // print material would give the index -1 and fail here too.
        Assert.Equal(shirt.Mesh.Uv.ToHashSet(), distant.MeshAt(5)!.Triangles[shown].Select(corner => distant.MeshAt(5)!.Uv[corner]).ToHashSet());
    }

    [Theory]
    [InlineData(0, 100)]
    [InlineData(39, 100)]
    [InlineData(40, 10)]
    [InlineData(200, 0)]
    public void ThingsGetSimplerAndVanishWithDistance(float distance, int triangles)
    {
        var renderer = new SceneObject("Tree").Add<MeshRenderer>();
        renderer.Mesh = Of(100);
        // A level begins exactly at its distance: 39 still shows 100 triangles and 40 already
        // shows 10. From 150 on there is no mesh, which the test counts as zero triangles.
        renderer.Levels = [new DetailLevel(40, Of(10)), new DetailLevel(150, null)];

        Assert.Equal(triangles, renderer.MeshAt(distance)?.TriangleCount ?? 0);

        static Mesh Of(int count) => new() { Triangles = [new int[count * 3]] };
    }
}

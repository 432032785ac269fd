/*
 * Fills a street with ground, houses, trees and cars, and offers the helpers for it that other
 * scenery uses too: Put hangs a mesh in the scene and Draw turns Skia drawing into a texture. One
 * seeded random source passes through Houses and then Trees, so the street comes out the same each
 * time, and an added or removed draw shifts all that follow. Meshes and materials are shared
 * between many objects, with Tint giving each its own colour.
 */
using SkiaSharp;

namespace Orvo.Content;

/// <summary>A street of 8 cars, 60 buildings and 200 trees: what a busy map asks of the renderer.</summary>
public static class GalleryStreet
{
    private const float Length = 420;

    public static void Build()
    {
        var random = new Random(7);
        var street = new SceneObject("Street");
        Ground(street);
        Houses(street, random);
        Trees(street, random);
        Cars(street);
    }

    private static void Ground(SceneObject street)
    {
        // Lies 0.03 below the road so that the two surfaces don't fight over the same depth.
        Put(street, "Ground", Shapes.Plane(900, 900), new Material("Lit").Set("_Color", Color.Hex("#6F7350")), new(0, -0.03f, 0), Shadows.Off);
        var asphalt = new Material("Lit").Set("_Color", Color.White).Set("_MainTex", Draw(256, 512, Road)).Set("_Smoothness", 0.25f);
        Put(street, "Road", Shapes.Plane(14, Length, 14), asphalt, Vector3.Zero, Shadows.Off);
        var paving = new Material("Lit").Set("_Color", Color.Hex("#A39C90")).Set("_MainTex", Draw(128, 128, Slabs));
        var kerb = Shapes.Box(new Vector3(5, 0.16f, Length));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The kerb spans 7 to 12 from the middle, starting where the 14-wide road ends, and
            // its top is at 0.1. The slabs lie 0.005 above that and start at 7.3, which leaves a
            // bare strip of 0.3 as the kerbstone.
            Put(street, "Pavement", kerb, new Material("Lit").Set("_Color", Color.Hex("#B5AEA2")), new(side * 9.5f, 0.02f, 0), Shadows.Off);
            Put(street, "Slabs", Shapes.Plane(4.7f, Length, 2), paving, new(side * 9.65f, 0.105f, 0), Shadows.Off);
        }
    }

    private static void Houses(SceneObject street, Random random)
    {
        Color[] walls = [Color.Hex("#D9B48F"), Color.Hex("#C9785A"), Color.Hex("#E4D6BC"), Color.Hex("#8FA3AD"), Color.Hex("#B9A08A"), Color.Hex("#7F8C7A")];
        var facade = new Material("Lit").Set("_MainTex", Draw(256, 256, Facade)).Set("_Smoothness", 0.3f);
        var roof = new Material("Lit").Set("_Color", Color.Hex("#5B504B"));
        var heights = new[] { 9f, 12f, 15f, 21f };
        var bodies = heights.Select(height =>
        {
            var mesh = Shapes.Box(new Vector3(11, height, 12));
            // The facade picture holds two by two windows, hence the half. A height of 15 gives
            // factors 1.5 and 2.5: three windows across and five floors of 3 metres.
            for (var i = 0; i < mesh.Uv.Length; i++) mesh.Uv[i] *= new Vector2(3, height / 3) / 2;
            return mesh;
        }).ToArray();
        var edge = Shapes.Box(new Vector3(11.5f, 0.5f, 12.5f));
        for (var i = 0; i < 60; i++)
        {
            var kind = random.Next(heights.Length);
            var side = i % 2 * 2 - 1;
            // Even numbers go left, odd ones right, in 30 rows 13.7 apart from -198.65 to 198.65.
            // A house is 11 wide, so at 17.8 its front stands at 12.3, just behind the pavement.
            var place = new Vector3(side * (17.8f + random.NextSingle() * 1.5f), heights[kind] / 2, (i / 2 - 14.5f) * 13.7f);
            Put(street, "House", bodies[kind], facade, place).Tint = walls[random.Next(walls.Length)];
            // The slab reaches from 0.05 below the top of the walls to 0.45 above and juts out
            // 0.25 on each side.
            Put(street, "Roof", edge, roof, place with { Y = heights[kind] + 0.2f });
        }
    }

    private static void Trees(SceneObject street, Random random)
    {
        var bark = new Material("Lit").Set("_Color", Color.Hex("#5E4A38"));
        var leaves = new Material("Foliage").Set("_Color", Color.Hex("#6E8B3D"));
        var near = Tree(9, 3);
        var far = Tree(6, 1);
        for (var i = 0; i < 200; i++)
        {
            var side = i % 2 * 2 - 1;
            // The first 70 line the pavements, at its height of 0.1 and in even steps. The rest
            // scatter from 34 to 154 out, behind the houses, and draw two more random numbers each
            // for their place.
            var inStreet = i < 70;
            var place = inStreet
                ? new Vector3(side * 8.2f, 0.1f, (i / 2 - 17) * 11.9f + 5)
                : new Vector3(side * (34 + random.NextSingle() * 120), 0, (random.NextSingle() - 0.5f) * Length * 1.3f);
            var tree = Put(street, "Tree", near, bark, place);
            // Replaces the single material from Put, because the mesh has two triangle groups,
            // trunk then crown. The far mesh comes from the same method, so the pair fits it too.
            tree.Materials = [bark, leaves];
            tree.Levels = [new DetailLevel(45, far)];
            tree.Transform.LocalAngles = new Vector3(0, random.Next(360), 0);
            tree.Transform.LocalScale = new Vector3((inStreet ? 0.8f : 1) + random.NextSingle() * 0.5f);
            tree.Tint = Color.Lerp(Color.White, Color.Hex("#FFD08A"), random.NextSingle() * 0.7f);
        }
    }

    private static Mesh Tree(int sides, int crowns)
    {
        // The trunk gets three sides fewer than the crown but at least four: 9 gives 6, and 6
        // gives 4.
        var trunk = Shapes.Cylinder(0.16f, 0.1f, 2.6f, Math.Max(4, sides - 3));
        (Vector3 Place, Vector3 Size)[] balls = [(new(0, 3.9f, 0), new(1.55f, 1.5f, 1.55f)), (new(0.75f, 3.2f, 0.5f), new(1.05f, 0.9f, 1.05f)), (new(-0.7f, 3.3f, -0.45f), new(1.1f, 1, 1.1f))];
        // Takes balls from the front of the list, so the large middle one has to stay first: it is
        // the whole crown of the far tree.
        var crown = Mesh.Merge([.. balls.Take(crowns).Select(ball => (Shapes.Sphere(1, sides), Maths.Pose(ball.Place, Quaternion.Identity, ball.Size)))]);
        var stem = Matrix4x4.CreateTranslation(0, 1.3f, 0);
        var tree = Mesh.Merge((trunk, stem), (crown, Matrix4x4.Identity));
        // Three indices per triangle; what lies before the cut is trunk, the rest crown.
        var cut = trunk.TriangleCount * 3;
        tree.Triangles = [tree.Triangles[0][..cut], tree.Triangles[0][cut..]];
        return tree;
    }

    private static void Cars(SceneObject street)
    {
        string[] paints = ["#B3121D", "#1B3F8F", "#E8E8E4", "#15171A", "#D98A12", "#5E6A72", "#1E6B4A", "#C9CED3"];
        for (var i = 0; i < 8; i++)
        {
            var side = i % 2 * 2 - 1;
            var car = GalleryCar.Build(street, Color.Hex(paints[i]));
            // Car 0 stands turned in the middle of the road. The others alternate lanes 9 apart
            // and face along their lane: car 1 is at (3.4, 0, 5) facing ahead, car 2 at (-3.4, 0,
            // 14) turned by 180.
            car.Transform.LocalPosition = i == 0 ? Vector3.Zero : new Vector3(side * 3.4f, 0, i * 9 - 4);
            car.Transform.LocalAngles = new Vector3(0, i == 0 ? 25 : side < 0 ? 180 : 0, 0);
        }
    }

    /// <summary>
    /// Returns the renderer, not the object, so that callers can go on to set tint, materials or
    /// detail levels.
    /// </summary>
    internal static MeshRenderer Put(SceneObject parent, string name, Mesh mesh, Material material, Vector3 place, Shadows shadows = Shadows.On)
    {
        var thing = new SceneObject(name, parent);
        thing.Transform.LocalPosition = place;
        return thing.Add<MeshRenderer>(renderer =>
        {
            renderer.Mesh = mesh;
            renderer.Material = material;
            renderer.Shadows = shadows;
        });
    }

    internal static Texture Draw(int width, int height, Action<SKCanvas> draw)
    {
        // The surface blends in premultiplied alpha, while the pixels are read out with straight
        // alpha; ReadPixels converts between them. This matters for pictures with soft edges such
        // as Neon.
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        draw(surface.Canvas);
        var pixels = new byte[info.BytesSize];
        unsafe
        {
            // Pinned, because Skia writes through a raw pointer and the collector must not move
            // the array meanwhile.
            fixed (byte* data = pixels) surface.ReadPixels(info, (nint)data, info.RowBytes, 0, 0);
        }
        return new Texture(width, height, pixels);
    }

    private static void Road(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#4B4A4D"));
        Speckle(canvas, 256, 512, 5000, 14);
        using var line = new SKPaint { Color = SKColor.Parse("#E6E0D2"), IsAntialias = true };
        canvas.DrawRect(8, 0, 4, 512, line);
        canvas.DrawRect(244, 0, 4, 512, line);
        canvas.DrawRect(126, 0, 4, 220, line);
    }

    private static void Slabs(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#F2EEE6"));
        Speckle(canvas, 128, 128, 500, 10);
        using var gap = new SKPaint { Color = SKColor.Parse("#B9B2A6") };
        for (var i = 0; i < 4; i++)
        {
            canvas.DrawRect(0, i * 32, 128, 1.5f, gap);
            // Odd rows shift their joints by 32, half a slab. An even number of rows lets the
            // pattern repeat without a break.
            for (var j = 0; j < 2; j++) canvas.DrawRect(j * 64 + i % 2 * 32, i * 32, 1.5f, 32, gap);
        }
    }

    private static void Facade(SKCanvas canvas)
    {
        canvas.Clear(SKColors.White);
        Speckle(canvas, 256, 256, 1500, 6);
        using var frame = new SKPaint { Color = SKColor.Parse("#EFE9DE") };
        using var glass = new SKPaint { Color = SKColor.Parse("#39485A") };
        using var shine = new SKPaint { Color = SKColor.Parse("#6C8299") };
        for (var y = 0; y < 2; y++)
            for (var x = 0; x < 2; x++)
            {
                // Centres a 56-pixel window in its 128-pixel cell: 36 remain on either side.
                // Frame, glass, shine and bar are painted over one another, so their order counts.
                // Houses scales its coordinates by this two by two layout.
                var (left, top) = (x * 128 + 36, y * 128 + 26);
                canvas.DrawRect(left - 5, top - 5, 66, 84, frame);
                canvas.DrawRect(left, top, 56, 74, glass);
                canvas.DrawRect(left, top, 56, 24, shine);
                canvas.DrawRect(left + 26, top, 4, 74, frame);
            }
    }

    internal static void Tiles(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#F0EBE2"));
        Speckle(canvas, 256, 256, 1500, 10);
        using var gap = new SKPaint { Color = SKColor.Parse("#A9A296") };
        for (var i = 0; i < 4; i++)
        {
            canvas.DrawRect(0, i * 64, 256, 2, gap);
            canvas.DrawRect(i * 64, 0, 2, 256, gap);
        }
    }

    internal static void Neon(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Transparent);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9) };
        // Sized for a 128-pixel picture; the margins of 24 and 20 leave room for the blur to fade
        // out.
        canvas.DrawRoundRect(24, 20, 80, 88, 20, 20, paint);
    }

    /// <summary>Normals of a wall of bricks.</summary>
    internal static Texture Bumps()
    {
        const int Side = 128;
        var pixels = new byte[Side * Side * 4];
        for (var y = 0; y < Side; y++)
            for (var x = 0; x < Side; x++)
            {
                // The slope comes from the neighbours on both sides. At x = 2, y = 16 the heights
                // are 0.75 and 0.25, so dx is 0.5 and red becomes 97; level stone gives 127.
                var (dx, dy) = (Height(x + 1, y) - Height(x - 1, y), Height(x, y + 1) - Height(x, y - 1));
                var at = (y * Side + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = ((byte)(127.5f - dx * 60), (byte)(127.5f + dy * 60), 255, 255);
            }
        // The pixels are directions, not colours, and are marked as such.
        return new Texture(Side, Side, pixels) { IsColor = false };

        static float Height(int x, int y)
        {
            var row = (y & 127) / 32;
            // The sum is taken before the mask, so odd rows shift by half a brick, and -1 or 128
            // wrap to the opposite edge.
            var (u, v) = ((x + row % 2 * 32 & 63) / 64f, (y & 31) / 32f);
            // Rises from 0 in the joint to 1 within 4 pixels both ways: 4/64 * 16 and 4/32 * 8 are
            // each 1.
            return Math.Clamp(Math.Min(Math.Min(u, 1 - u) * 16, Math.Min(v, 1 - v) * 8), 0, 1);
        }
    }

    /// <summary>
    /// Width and height have to match the picture, as the grain is spread over just that area.
    /// </summary>
    private static void Speckle(SKCanvas canvas, int width, int height, int count, byte strength)
    {
        var random = new Random(3);
        using var paint = new SKPaint();
        for (var i = 0; i < count; i++)
        {
            paint.Color = (i % 2 == 0 ? SKColors.White : SKColors.Black).WithAlpha((byte)random.Next(strength));
            canvas.DrawRect(random.Next(width), random.Next(height), random.Next(1, 4), random.Next(1, 4), paint);
        }
    }
}

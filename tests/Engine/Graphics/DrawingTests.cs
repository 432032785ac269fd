/*
 * Draws small scenes and checks the pixels that come out, from plain shapes through projectors,
 * bones and changed data to effects and shaders. Many tests look straight down through LookDown,
 * whose number is half the height of the view in metres, so a place in the world can be worked out
 * as a pixel: +X runs right and +Z runs up the picture. They place things with Put, render into a
 * RenderTexture and read it back. The tests of effects let frames pass with Play and take the
 * picture from Renderer.Capture instead. Quality is shared by all tests, so those that change it
 * set it again in a finally block.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

public sealed class DrawingTests : Studio
{
    private static Material Flat(string color) => new Material("Unlit/Color").Set("_Color", Color.Hex(color));

    [Fact]
    public void ACameraShowsThingsWhereTheyAreAndHidesWhatLiesBehind() => Draw(() =>
    {
        using var target = new RenderTexture(64, 32);
        // Half the height is 2, so 32 pixels show 4 metres, 8 pixels each. The red box at x = -3,
        // z = 1 is centred on pixel 32 - 24 = 8 across and 16 - 8 = 8 down.
        var camera = LookDown(target, 2);
        Put(Shapes.Box(Vector3.One), Flat("#FF0000"), new Vector3(-3, 0, 1));
        Put(Shapes.Box(Vector3.One), Flat("#00FF00"), new Vector3(3, 0, -1));
        // Lies right under the green box, so blue at (56, 24) would mean that depth is ignored.
        Put(Shapes.Box(Vector3.One), Flat("#0000FF"), new Vector3(3, -3, -1));
        var elsewhere = Put(Shapes.Box(Vector3.One), Flat("#FFFFFF"), Vector3.Zero);
        elsewhere.Object.Layer = 9;
        // Takes layer 9 out of the mask, so the white box in the middle must leave the background
        // at (32, 16).
        camera.Mask &= ~(1 << 9);

        camera.Render();

        var picture = target.Read();
        Assert.Equal((255, 0, 0, 255), Pixel(picture, 8, 8));
        Assert.Equal((0, 255, 0, 255), Pixel(picture, 56, 24));
        Assert.Equal((0, 0, 0, 255), Pixel(picture, 8, 24));
        Assert.Equal((0, 0, 0, 255), Pixel(picture, 32, 16));
    });

    [Fact]
    public void ManyEqualThingsKeepTheirOwnPlacesAndTints() => Draw(() =>
    {
        using var target = new RenderTexture(40, 40);
        var camera = LookDown(target, 5);
        var (mesh, material) = (Shapes.Plane(1, 1), new Material("Unlit"));
        // Integer division gives the row and the remainder the column. Number 37 is in column 7
        // and row 3, at x = 2.5 and z = 1.5, with red 7/9 and green 3/9. Mesh and material are
        // shared; only place and tint differ.
        for (var i = 0; i < 100; i++)
            Put(mesh, material, new Vector3(i % 10 - 4.5f, 0, 4.5f - i / 10)).Tint = new Color(i % 10 / 9f, i / 10 / 9f, 0.2f);

        camera.Render();

        var picture = target.Read();
        for (var i = 0; i < 100; i++)
        {
            // Each square is 4 pixels wide, so adding 2 reads its middle: number 37 is found at
            // (30, 14).
            var (r, g, b, _) = Pixel(picture, i % 10 * 4 + 2, i / 10 * 4 + 2);
            Assert.InRange(r, i % 10 / 9f * 255 - 1, i % 10 / 9f * 255 + 1);
            Assert.InRange(g, i / 10 / 9f * 255 - 1, i / 10 / 9f * 255 + 1);
            Assert.InRange(b, 50, 52);
        }
    });

    [Fact]
    public void OneOfManyEqualThingsCanFade() => Draw(() =>
    {
        using var target = new RenderTexture(96, 32);
        var camera = LookDown(target, 1);
        var (mesh, material) = (Shapes.Plane(2, 2), Flat("#FFFFFF"));
        float[] presence = [1, 0.3f, 0];
        for (var i = 0; i < presence.Length; i++) Put(mesh, material, new Vector3(2 * i - 2, 0, 0)).Presence = presence[i];

        camera.Render();

        var picture = target.Read();
        // Only the mean over the 32 by 32 pixels of a square is held to its presence, so single
        // pixels may differ. The background is black and adds nothing.
        for (var i = 0; i < presence.Length; i++)
            Assert.Equal(presence[i], Enumerable.Range(0, 1024).Average(at => Pixel(picture, i * 32 + at % 32, at / 32).R / 255f), 0.02f);
    });

    [Fact]
    public void PartOfAThingThatGivesWayFadesInACamerasGap() => Draw(() =>
    {
        using var target = new RenderTexture(96, 32);
        var camera = LookDown(target, 1);
        // Covers x from -3 to 1, the left 64 of the 96 pixels. The other plane fills the rest and
        // does not give way, so the gap over it must change nothing.
        Put(Shapes.Plane(4, 2), Flat("#FFFFFF"), -Vector3.UnitX).GivesWay = true;
        Put(Shapes.Plane(2, 2), Flat("#FFFFFF"), 2 * Vector3.UnitX);
        // The second one is far above the thing, and the third lies where nothing gives way.
        foreach (var (place, presence) in new[] { (new Vector3(-2, 0, 0), 0.3f), (new Vector3(0, 5, 0), 0), (new Vector3(2, 0, 0), 0) })
            camera.Gaps.Add(new Gap(place, new Vector3(0.9f, 1, 0.9f), 30, presence));

        camera.Render();

        var picture = target.Read();
        // Averages 16 by 16 pixels about the middle of each gap. The corners of that block are
        // some 0.7 metres out, still inside the radius of 0.9, so the whole block should be at
        // 0.3.
        foreach (var (x, y, left) in new[] { (16, 16, 0.3f), (48, 16, 1), (80, 16, 1) })
            Assert.Equal(left, Enumerable.Range(0, 256).Average(at => Pixel(picture, x - 8 + at % 16, y - 8 + at / 16).R / 255f), 0.03f);
        // The gap is round, so the corner stays.
        Assert.Equal(255, Pixel(picture, 3, 3).R);
    });

    [Fact]
    public void APixelThatAThingHalfCoversTakesHalfItsColour() => Draw(() =>
    {
        using var target = new RenderTexture(32, 32) { Samples = 4 };
        var camera = LookDown(target, 2);
        // A pixel is 4 / 32 = 0.125 metres wide, so this is half of one. The plane then reaches
        // from 8.5 to 24.5, and pixels 8 and 24 are each half covered.
        const float HalfPixel = 2 / 32f;
        Put(Shapes.Plane(2, 2), Flat("#FFFFFF"), new Vector3(HalfPixel, 0, 0));

        // The second picture is drawn over the first.
        camera.Render();
        camera.Render();

        var picture = target.Read();
        Assert.Equal((0, 0, 0, 255), Pixel(picture, 7, 16));
        // Half of 255 is about 128; the range leaves 8 to each side for rounding.
        Assert.InRange(Pixel(picture, 8, 16).R, 120, 136);
        Assert.Equal((255, 255, 255, 255), Pixel(picture, 9, 16));
        Assert.InRange(Pixel(picture, 24, 16).R, 120, 136);
        Assert.Equal((0, 0, 0, 255), Pixel(picture, 25, 16));
    });

    [Fact]
    public void WhatIsLeftOutOfALargeMeshIsOutOfSight() => Draw(() =>
    {
        // Balls all round the eye, some of them cut by the edge of the view, throw shadows into a larger one that is turned inside out.
        var (ball, room) = (Shapes.Sphere(1, 40), Shapes.Sphere(30, 80));
        // Turning the order of the corners round makes the triangles face inwards, so that the
        // large ball is seen from within.
        foreach (var list in room.Triangles) Array.Reverse(list);
        // Each ball is moved out by 5 to 23 first and turned about the eye afterwards. In the
        // other order they would all lie along +X.
        var places = Enumerable.Range(0, 60).Select(i => Matrix4x4.CreateTranslation(5 + i % 7 * 3, 0, 0) * Matrix4x4.CreateFromYawPitchRoll(i, i * 0.7f, 0));
        var whole = Mesh.Merge([(room, Matrix4x4.Identity), .. places.Select(place => (ball, place))]);
        // The fixed seed gives the same colours in each run. With random colours at the corners, a
        // missing or swapped triangle changes the picture.
        var random = new Random(5);
        whole.Colors = [.. whole.Positions.Select(_ => new Color(random.NextSingle(), random.NextSingle(), random.NextSingle()))];
        // Merging a single mesh gives a second one to put in order, so that whole stays as it was
        // for comparison.
        var ordered = Mesh.Merge((whole, Matrix4x4.Identity));
        ordered.Order();
        using var target = new RenderTexture(96, 54);
        var camera = new SceneObject("Camera").Add<Camera>(camera => (camera.Target, camera.FieldOfView) = (target, 70));
        // Standing far from the origin and stretched along X, the thing shows whether its
        // transform is counted when parts are left out.
        var thing = Put(whole, new Material("Lit"), new Vector3(100, 0, 0));
        thing.Transform.LocalScale = new Vector3(1.5f, 1, 1);
        foreach (var (place, angles) in new[] { (Vector3.Zero, Vector3.Zero), (new(2, 1, 0), new(30, 100, 0)), (new(-3, 0, 4), new(-60, 200, 20)) })
        {
            camera.Transform.SetLocalPose(thing.Transform.Position + place, Maths.FromAngles(angles));
            var (expected, all) = Picture(whole);
            var (picture, seen) = Picture(ordered);
            Assert.Equal(expected, picture);
            // The pictures must agree byte for byte, yet at least a quarter of the triangles must
            // be saved. The lower bound rules out that nothing was drawn at all.
            Assert.InRange(seen, 1, all * 3 / 4);
        }

        (byte[], int) Picture(Mesh mesh)
        {
            thing.Mesh = mesh;
            // Renderer.Triangles keeps counting from one picture to the next, so only the
            // difference belongs to this one.
            var before = Renderer.Triangles;
            camera.Render();
            return (target.Read().Pixels!, Renderer.Triangles - before);
        }
    });

    [Fact]
    public void AProjectorLightsExactlyItsFootprint() => Draw(() =>
    {
        using var target = new RenderTexture(80, 80);
        var camera = LookDown(target, 4);
        // Black ground adds nothing to the additive projector, so the green that is read comes
        // from the projector alone.
        Put(Shapes.Plane(20, 20), Flat("#000000"), Vector3.Zero);
        var projector = new SceneObject("Projector").Add<Projector>();
        projector.Transform.Position = new Vector3(1, 1, 0);
        // Looks straight down, with its height along Z. HalfHeight 1 and Aspect 2 then light 2
        // metres to each side along X and 1 along Z.
        projector.Transform.Rotation = Maths.LookRotation(-Vector3.UnitY, Vector3.UnitZ);
        (projector.HalfHeight, projector.Aspect) = (1, 2);
        projector.Material = new Material("Projector/Additive").Set("_Color", Color.Hex("#00FF00"));

        camera.Render();
        var lit = target.Read();
        projector.Enabled = false;
        camera.Render();
        var dark = target.Read();

        // Ten pixels a metre: two metres to each side of x = 1, one to each side of z = 0.
        for (var y = 0; y < 80; y++)
            for (var x = 0; x < 80; x++)
            {
                // x = -1 to 3 becomes pixels 40 - 10 = 30 up to 70, and z = 1 to -1 becomes 30 up
                // to 50. The upper ends are left out, as a pixel is named by its lower edge.
                Assert.Equal(x is >= 30 and < 70 && y is >= 30 and < 50 ? 255 : 0, Pixel(lit, x, y).G);
                Assert.Equal(0, Pixel(dark, x, y).G);
            }
    });

    [Fact]
    public void AProjectorSparesWhatCarriesIt() => Draw(() =>
    {
        using var target = new RenderTexture(40, 40);
        var camera = LookDown(target, 2);
        Put(Shapes.Plane(20, 20), Flat("#000000"), Vector3.Zero);
        var bearer = new SceneObject("Car");
        // A plate just above the ground that belongs to the car as a child, so the bearer's
        // children must be spared and not only the bearer itself.
        Put(Shapes.Plane(1, 4), Flat("#000000"), new Vector3(-1, 0.1f, 0)).Transform.SetParent(bearer.Transform);
        var projector = new SceneObject("Projector", bearer).Add<Projector>();
        projector.Transform.Position = new Vector3(0, 1, 0);
        projector.Transform.Rotation = Maths.LookRotation(-Vector3.UnitY, Vector3.UnitZ);
        (projector.HalfHeight, projector.Bearer) = (2, bearer);
        projector.Material = new Material("Projector/Additive").Set("_Color", Color.Hex("#00FF00"));

        camera.Render();
        var seen = target.Read();
        // Pixels 10 and 30 are x = -1 and x = 1, equally far from the projector's middle. So the
        // plate is dark because of its bearer, and not because the light ends before it.
        Assert.Equal((0, 255), (Pixel(seen, 10, 20).G, Pixel(seen, 30, 20).G));
    });

    [Fact]
    public void AMovedBoneCarriesItsOwnCornersAlone() => Draw(() =>
    {
        using var target = new RenderTexture(40, 40);
        var camera = LookDown(target, 2);
        var part = Shapes.Plane(1, 1);
        var mesh = Mesh.Merge((part, Matrix4x4.CreateTranslation(-1, 0, 0)), (part, Matrix4x4.CreateTranslation(1, 0, 0)));
        // Each plane has four corners, so integer division gives bone 0 to corners 0 to 3 and bone
        // 1 to corners 4 to 7.
        mesh.Bones = [.. Enumerable.Range(0, 8).Select(corner => new BoneWeights(corner / 4))];
        var body = new SceneObject("Body");
        SceneObject[] bones = [new("Left", body), new("Right", body)];
        // The bones start at the body's own origin, so with these poses the mesh keeps its shape
        // until a bone moves.
        mesh.BindPoses = [Matrix4x4.Identity, Matrix4x4.Identity];
        var renderer = body.Add<SkinnedRenderer>();
        (renderer.Mesh, renderer.Material, renderer.Bones, renderer.LocalBounds) = (mesh, Flat("#FFFFFF"), bones, new Bounds(new Vector3(-3), new Vector3(3)));
        body.Transform.Position = new Vector3(0, 1, 0);

        camera.Render();
        var rest = target.Read();
        // One metre along Z is 10 pixels up the picture: the right square leaves rows 15 to 25 for
        // rows 5 to 15.
        bones[1].Transform.LocalPosition = new Vector3(0, 0, 1);
        camera.Render();
        var moved = target.Read();

        Assert.Equal([255, 255, 0], [Pixel(rest, 10, 20).R, Pixel(rest, 30, 20).R, Pixel(rest, 30, 10).R]);
        // The left square is unchanged, and the right one has gone from its old middle and is
        // found further up.
        Assert.Equal([255, 0, 255], [Pixel(moved, 10, 20).R, Pixel(moved, 30, 20).R, Pixel(moved, 30, 8).R]);
    });

    [Fact]
    public void LeavesHighOnAMountainSwayAsThoseAtTheSea() => Draw(() =>
    {
        using var target = new RenderTexture(64, 64);
        var camera = LookDown(target, 1);
        // Lets the clock run on first, so that the leaves are compared at a moment other than the
        // very start.
        PlaySeconds(1);
        Assert.Equal(LeafOver(0), LeafOver(400));

        // A leaf 2 m above the foot of its plant, in a mesh that holds many plants.
        byte[] LeafOver(float foot)
        {
            var leaf = Shapes.Plane(1, 1);
            for (var i = 0; i < leaf.Positions.Length; i++)
            {
                leaf.Positions[i].Y = foot + 2;
                // The mesh carries the height of the plant's foot in the Z of its tangents. Sway
                // has to follow the height above that foot, here 2, and not the height within the
                // mesh, which is 402 for the second leaf.
                leaf.Tangents[i].Z = foot;
            }
            // Lowering the thing by foot brings both leaves to the same height of 2 in the world,
            // so only the numbers inside the mesh differ and the pictures can be compared byte by
            // byte.
            var shown = Put(leaf, new Material("Foliage/Baked"), -foot * Vector3.UnitY);
            camera.Render();
            // Both leaves lie in the same place, so the first must be gone before the second is
            // drawn.
            shown.Enabled = false;
            return target.Read().Pixels!;
        }
    });

    [Fact]
    public void APhotographMayBeLargerThanTheWindowAndSeeThrough() => Draw(() =>
    {
        using var unused = new RenderTexture(4, 4);
        var camera = LookDown(unused, 1);
        // Alpha 0 has to survive where nothing is drawn: at 500 pixels a metre the plane covers
        // 250 to 750, so pixel 100 shows bare background.
        camera.BackColor = new Color(0, 0, 0, 0);
        Put(Shapes.Plane(1, 1), Flat("#FF8000"), Vector3.Zero);

        var picture = Renderer.Photograph(camera, 1000, 1000);

        Assert.Equal((1000, 1000), (picture.Width, picture.Height));
        Assert.Equal((255, 128, 0, 255), Pixel(picture, 500, 500));
        Assert.Equal(0, Pixel(picture, 100, 500).A);
        // The photograph has a size of its own, and the camera must have its former target again
        // afterwards.
        Assert.Same(unused, camera.Target);
    });

    [Fact]
    public void AChangedPartOfAPictureIsSeenAtOnce() => Draw(() =>
    {
        using var target = new RenderTexture(8, 8);
        var camera = LookDown(target, 1);
        var texture = new Texture(4, 4, new byte[64]) { HasMips = false, Repeats = false };
        Array.Fill(texture.Pixels!, (byte)255);
        Put(Shapes.Plane(2, 2), new Material("Unlit").Set("_MainTex", texture), Vector3.Zero);
        // Draws the white picture once, so that what follows tests an update of a texture already
        // in use and not its first use.
        camera.Render();
        var before = target.Read();
        // The right half turns black from its second row on; rows count from the top.
        for (var y = 1; y < 4; y++) Array.Clear(texture.Pixels!, (y * 4 + 2) * 4, 8);
        // Names the changed part as x, y, width and height. The loop above cleared two pixels of 4
        // bytes in each of rows 1 to 3, from column 2 on.
        texture.Changed(2, 1, 2, 3);

        camera.Render();

        var after = target.Read();
        Assert.Equal([255, 255, 255], [Pixel(before, 1, 6).R, Pixel(before, 6, 0).R, Pixel(before, 7, 7).R]);
        // Each pixel of the texture covers 2 by 2 on the target. (1, 6) is in the left half, (6,
        // 0) in the untouched first row and (7, 7) in the changed part.
        Assert.Equal([255, 255, 0], [Pixel(after, 1, 6).R, Pixel(after, 6, 0).R, Pixel(after, 7, 7).R]);
    });

    [Fact]
    public void ChangedCornersOfAMeshAreSeenAndSpareTheOthers() => Draw(() =>
    {
        // The mesh has so many corners that what is kept of each lies far apart.
        const int Squares = 400;
        using var target = new RenderTexture(20, 20);
        var camera = LookDown(target, 10);
        var square = Shapes.Plane(1, 1);
        // Square i lands on pixel i % 20 across and i / 20 down, as 20 pixels show 20 metres.
        var mesh = Mesh.Merge([.. Enumerable.Range(0, Squares).Select(i => (square, Matrix4x4.CreateTranslation(i % 20 - 9.5f, 0, 9.5f - i / 20)))]);
        mesh.Colors = [.. Enumerable.Repeat(Color.White, mesh.Positions.Length)];
        var corners = mesh.Positions.Length / Squares;
        // The first of them lie out of sight, and are left out until one comes in.
        const int Aside = 50;
        for (var i = 0; i < Aside * corners; i++) mesh.Positions[i].X += 100;
        // Has to follow the move, so that the patches are measured with the first 50 squares far
        // to the right.
        mesh.MeasurePatches();
        Put(mesh, new Material("Unlit"), Vector3.Zero);
        camera.Render();

        // Two separate changes with square 211 between them, which must stay white although
        // neither 210 nor 212 does.
        Paint(210, new Color(1, 0, 0));
        Paint(212, new Color(0, 1, 0));
        camera.Render();
        // Brings square 0 alone back into view. Paint comes after it, so its call to Changed
        // announces the new positions together with the new colour.
        for (var i = 0; i < corners; i++) mesh.Positions[i].X -= 100;
        Paint(0, new Color(0, 0, 1));
        camera.Render();

        var picture = target.Read();
        var seen = Enumerable.Range(0, Squares).Where(i => Pixel(picture, i % 20, i / 20) != (255, 255, 255, 255));
        // Squares 1 to 49 are still away and leave black pixels, so they count as not white just
        // like the three painted ones.
        Assert.Equal([.. Enumerable.Range(0, Aside), 210, 212], seen);
        Assert.Equal(((0, 0, 255, 255), (255, 0, 0, 255), (0, 255, 0, 255)), (Pixel(picture, 0, 0), Pixel(picture, 10, 10), Pixel(picture, 12, 10)));

        // Writes into the mesh's own array, which by itself tells the renderer nothing; Changed
        // names the first corner and how many follow.
        void Paint(int number, Color color)
        {
            mesh.Colors.AsSpan(number * corners, corners).Fill(color);
            mesh.Changed(number * corners, corners);
        }
    });

    [Fact]
    public void ACopiedMaterialKeepsNothingOfItsOwn()
    {
        var (red, plain) = (Flat("#FF0000").Set("_MainTex", new Texture(1, 1, new byte[4])), new Material("Unlit").Set("_Cutoff", 0.2f));
        // A copy replaces and does not merge: values that only the receiver had must be gone, the
        // texture as well as the colour.
        red.CopyFrom(plain);
        Assert.Equal((false, false, 0.2f), (red.Has("_Color"), red.Has("_MainTex"), red.GetFloat("_Cutoff")));
        // Copying a material onto itself must not empty it, as clearing first and reading
        // afterwards would.
        red.CopyFrom(red);
        Assert.True(red.Has("_Cutoff"));
    }

    [Fact]
    public void TheFinestSizesOfAPictureCanBeLeftOut() => Draw(() =>
    {
        const int Size = 128;
        using var target = new RenderTexture(Size, Size);
        var camera = LookDown(target, 1);
        var stripes = new Texture(Size, Size, new byte[Size * Size * 4]);
        // Works on bytes: of every 8, the first 4 are a white pixel, and the next 4 are black but
        // for the alpha at i % 4 == 3. With an even width this gives upright stripes one pixel
        // wide.
        for (var i = 0; i < stripes.Pixels!.Length; i++) stripes.Pixels[i] = i % 8 < 4 || i % 4 == 3 ? (byte)255 : (byte)0;
        Put(Shapes.Plane(2, 2), new Material("Unlit").Set("_MainTex", stripes), Vector3.Zero);
        try
        {
            Assert.Equal(255, Contrast());
            // At half size each pixel is the mean of a white and a black one, so neighbours become
            // the same grey and the contrast falls from 255 to nearly 0.
            Quality.SkippedMips = 1;
            Assert.InRange(Contrast(), 0, 10);
            // Handing the whole texture over again must not bring back the size that is left out.
            stripes.Changed();
            Assert.InRange(Contrast(), 0, 10);
        }
        finally
        {
            Quality.SkippedMips = 0;
        }
        // The finest size must return once nothing is skipped, so the texture's own pixels have to
        // outlive the smaller setting.
        Assert.Equal(255, Contrast());

        int Contrast()
        {
            camera.Render();
            var picture = target.Read();
            return Math.Abs(Pixel(picture, 50, 50).R - Pixel(picture, 51, 50).R);
        }
    });

    [Fact]
    public void GradingMeantForEveryQualityIsSeenAtEach() => Draw(() =>
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 1, -4);
        Put(Shapes.Sphere(1), new Material("Unlit/Color").Set("_Color", Color.Hex("#FF0000")), new Vector3(0, 1, 0));
        // No saturation turns the red ball grey, and the blue hue of the shadows must not show
        // through in it either.
        var grading = new SceneObject("Effects").Add<EffectVolume>().Profile.Grading;
        (grading.Saturation, grading.Shadows, grading.AtEveryQuality) = (0, Color.Hex("#8090FF"), true);
        try
        {
            foreach (var level in Enum.GetValues<QualityLevel>())
            {
                Quality.Level = level;
                Play(2);
                foreach (var picture in new[] { Renderer.Capture(), Renderer.Photograph(camera, 200, 100) })
                {
                    var (r, g, b, _) = Pixel(picture, picture.Width / 2, picture.Height / 2);
                    // Equal channels mean grey; the limits keep a black or white picture from
                    // passing as one.
                    Assert.True(r is > 20 and < 200 && r == g && g == b, $"{level}: {r}, {g}, {b}");
                }
            }
        }
        finally
        {
            Quality.Level = QualityLevel.Low;
        }
    });

    [Fact]
    public void GradingTurnsShadowsAndLightsTowardsTheirHues() => Draw(() =>
    {
        new SceneObject("Camera").Add<Camera>().Transform.Position = new Vector3(0, 0, -4);
        // The two boxes meet at x = 0, so 20 pixels left of the middle is dark and 20 right of it
        // is bright.
        Put(Shapes.Box(new Vector3(2)), Flat("#303030"), new Vector3(-1, 0, 0));
        Put(Shapes.Box(new Vector3(2)), Flat("#C0C0C0"), new Vector3(1, 0, 0));
        new SceneObject("Effects").Add<EffectVolume>().Profile.Grading.AtEveryQuality = true;
        var (dark, bright) = Look();
        // Before any hue is set, both greys must come out exactly neutral; otherwise the later
        // difference would prove little.
        Assert.Equal((0, 0), (dark.B - dark.R, bright.B - bright.R));
        var grading = EffectVolume.Current.Grading;
        (grading.Shadows, grading.Lights) = (Color.Hex("#90B0FF"), Color.Hex("#FFE0A0"));
        (dark, bright) = Look();
        Assert.True(dark.B > dark.R + 10 && bright.R > bright.B + 10, $"{dark}, {bright}");

        static ((int R, int G, int B, int A) Dark, (int R, int G, int B, int A) Bright) Look()
        {
            Play(2);
            var picture = Renderer.Capture();
            return (Pixel(picture, picture.Width / 2 - 20, picture.Height / 2), Pixel(picture, picture.Width / 2 + 20, picture.Height / 2));
        }
    });

    [Fact]
    public void ACameraAfterTheEffectsStillSeesWhatLiesInFront() => Draw(() =>
    {
        var scene = new SceneObject("Camera").Add<Camera>();
        scene.Transform.Position = new Vector3(0, 0, -5);
        // Draws after the scene's camera and clears nothing, so it adds to the finished picture.
        // Its Near and Far are its own, so the same depth value need not mean the same distance
        // for both cameras.
        var marks = new SceneObject("Marks").Add<Camera>(camera =>
            (camera.Order, camera.Mask, camera.Clear, camera.HasEffects, camera.Near, camera.Far) = (1, 1 << 20, ClearMode.Nothing, false, 0.5f, 200));
        marks.Transform.Position = scene.Transform.Position;
        // The scene's camera leaves out layer 20, so the red mark can only come from the second
        // camera.
        scene.Mask &= ~(1 << 20);
        Put(Shapes.Box(new Vector3(2, 20, 0.1f)), Flat("#00FF00"), new Vector3(-1, 0, 0));
        // Lies half a metre behind the wall and reaches beyond it. The wall ends at x = 0, so the
        // mark must be hidden left of the middle and seen right of it.
        Put(Shapes.Box(new Vector3(20, 1, 0.1f)), Flat("#FF0000"), new Vector3(0, 0, 0.5f)).Object.Layer = 20;
        try
        {
            foreach (var level in Enum.GetValues<QualityLevel>())
            {
                Quality.Level = level;
                Play(2);
                var picture = Renderer.Capture();
                var (wall, mark) = (Pixel(picture, picture.Width / 2 - 20, picture.Height / 2), Pixel(picture, picture.Width / 2 + 20, picture.Height / 2));
                Assert.True(wall.G > 200 && wall.R < 50, $"{level}: the mark is seen through the wall, {wall}");
                Assert.True(mark.R > 200 && mark.G < 50, $"{level}: the mark is not seen beside the wall, {mark}");
            }
        }
        finally
        {
            Quality.Level = QualityLevel.Low;
        }
    });

    [Fact]
    public void AnotherAssemblyBringsItsOwnShaders() => Draw(() =>
    {
        // Comes before the material that asks for one of these shaders by name.
        Material.AddShaders(typeof(DrawingTests).Assembly);
        using var target = new RenderTexture(8, 8);
        var camera = LookDown(target, 1);
        // This shader swaps red and blue.
        Put(Shapes.Plane(2, 2), new Material("Tests/Swapped").Set("_Color", Color.Hex("#FF8000")), Vector3.Zero);
        camera.Render();
        // Orange is (255, 128, 0). Finding red and blue swapped shows that the shader from this
        // assembly drew it, and not some other.
        Assert.Equal((0, 128, 255, 255), Pixel(target.Read(), 4, 4));
    });

    /// <summary>In the sun and in its own shade: the display's curve and a blue sky would turn orange into yellow and purple into blue.</summary>
    [Theory]
    [InlineData("#F27A1A")]
    [InlineData("#1E50C8")]
    [InlineData("#1DBD88")]
    [InlineData("#66390C")]
    [InlineData("#660C50")]
    [InlineData("#172E73")]
    public void ACarHasTheColourThatItsOwnerPicked(string picked) => Draw(() =>
    {
        using var target = new RenderTexture(64, 64);
        var camera = new SceneObject("Camera").Add<Camera>(camera => (camera.Target, camera.FieldOfView) = (target, 24));
        new SceneObject("Sky").Add<Sky>().Look = SkyLook.Day with { HazeDistance = 0 };
        Put(Shapes.Sphere(1), new Material("Brenk/CarShaders/CarPaint").Set("_Color", Color.Hex(picked)), Vector3.Zero);
        // Degrees away from the sun, and by how many degrees the hue may differ there.
        foreach (var (side, most) in new[] { (0, 6), (180, 14) })
        {
            // Turns only about the upright axis, so the camera stands level with the ball, once on
            // the sun's side and once opposite.
            var direction = Vector3.Transform(Vector3.UnitZ, Maths.FromAngles(0, Sky.Current.SunHeading + side, 0));
            camera.Transform.Position = direction * 6;
            camera.Transform.LookAt(Vector3.Zero);
            camera.Render();
            var (r, g, b, _) = Pixel(target.Read(), 32, 32);
            var (seen, wanted) = (new Color(r / 255f, g / 255f, b / 255f).ToHsv(), Color.Hex(picked).ToHsv());
            // Hue runs in a circle, so the remainder brings the difference into -180 to 180
            // degrees: 0.99 against 0.01 gives -7.2 and not 352.8.
            Assert.True(MathF.Abs(MathF.IEEERemainder((seen.Hue - wanted.Hue) * 360, 360)) < most, $"Hue {seen.Hue * 360:0} for {wanted.Hue * 360:0}, seen from {side}: {r}, {g}, {b}");
            // Checked to one side only: the paint may look darker than the chosen colour, as in
            // the shade, but hardly lighter.
            Assert.True(seen.Value - wanted.Value < 0.1f, $"As light as {seen.Value:0.00} for {wanted.Value:0.00}, seen from {side}: {r}, {g}, {b}");
        }
    });

    [Fact]
    public void EveryShaderCompilesForEveryUse() => Draw(() =>
    {
        // The loop below would pass over a missing shader without a word, so one is asked for by
        // name.
        Assert.True(Shader.Exists("Brenk/CarShaders/CarPaint"));
        (Features Features, int Detail, bool HasTextures)[] uses =
        [
            (Features.None, 0, false), (Features.Shadows, 0, false), (Features.Shadows | Features.Glossy | Features.Lamps | Features.Skinned, 0, true),
            (Features.Hdr | Features.Shadows, 1, true), (Features.Hdr | Features.Shadows | Features.Glossy, 2, true), (Features.Depth, 0, true),
            (Features.Scattered | Features.Shadows, 0, true), (Features.Scattered | Features.Hdr | Features.Glossy | Features.Skinned, 2, true),
        ];
        // The loop has no assertion, so it can fail only by an exception from Program. The mask
        // sets one bit for each texture: three textures give (1 << 3) - 1 = 7, and 0 means none.
        foreach (var shader in Shader.All)
            foreach (var (features, detail, hasTextures) in uses) shader.Program(hasTextures ? (1 << shader.Textures.Length) - 1 : 0, features, detail);
    });

    [Fact]
    public void AllEffectsTogetherStillShowTheScene() => Draw(() =>
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 1, -4);
        Put(Shapes.Sphere(1), new Material("Unlit/Color").Set("_Color", Color.Hex("#FF0000")), new Vector3(0, 1, 0));
        var effects = new SceneObject("Effects").Add<EffectVolume>().Profile;
        effects.DepthOfField.IsOn = effects.MotionBlur.IsOn = effects.ChromaticAberration.IsOn = true;
        effects.DepthOfField.FocusDistance = 3;
        try
        {
            foreach (var level in Enum.GetValues<QualityLevel>())
            {
                Quality.Level = level;
                Play(2);
                var picture = Renderer.Capture();
                var (r, g, b, _) = Pixel(picture, picture.Width / 2, picture.Height / 2);
                // Blur and shifted colours may soften the ball's edge, but its middle has to stay
                // clearly red at each level.
                Assert.True(r > 200 && g < 40 && b < 40, $"{level}: {r}, {g}, {b}");
            }
        }
        finally
        {
            Quality.Level = QualityLevel.Low;
        }
    });
}

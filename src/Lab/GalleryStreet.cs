/*
 * Builds a whole street under one root object: road and pavement, houses, trees, lamps, street
 * furniture and standing cars. Most things are modelled once as a GalleryModel and then put in
 * many places. One random generator with a fixed seed passes through houses, trees and pavement in
 * turn, so the street looks the same each time, and a changed order of calls or draws rearranges
 * all that comes later. Everything lies along z with the road's middle at x = 0. GalleryNightLight
 * then sets the strength of each lamp's light from the sky every frame.
 */
using Orvo.Game.Car;
using Orvo.Workshop.Mapmaking;
using static Orvo.Places.Stagecraft;

namespace Orvo.Lab;

/// <summary>A street of 8 cars, 60 buildings and 200 trees: what a busy map asks of the renderer.</summary>
public static class GalleryStreet
{
    /// <summary>
    /// Road, slabs and the spread of the trees follow this length. The 30 pieces of lines and kerb,
    /// 14 long each, make up 420 by their own numbers and have to be changed with it.
    /// </summary>
    private const float Length = 420;

    public static void Build()
    {
        var random = new Random(7);
        var street = new SceneObject("Street");
        GalleryBackdrop.Build(street);
        Ground(street);
        GalleryHouses.Build(street, random);
        for (var i = 0; i < 200; i++)
        {
            var side = i % 2 * 2 - 1;
            // The first 60 trees stand in two rows, each before the middle of a house. The other
            // 140 are scattered behind: house backs end at 24.4 from the middle, and these begin
            // at 34.
            var inStreet = i < 60;
            var place = inStreet
                ? new Vector3(side * 8.1f, 0.1f, (i / 2 - 14.5f) * GalleryHouses.Width)
                : new Vector3(side * (34 + random.NextSingle() * 130), -0.1f, (random.NextSingle() - 0.5f) * Length * 1.3f);
            // Arguments are evaluated from left to right, so the order of the three draws is part
            // of the layout.
            GalleryTrees.Plant(street, place, i * 7 + random.Next(3), (inStreet ? 0.82f : 1) + random.NextSingle() * 0.4f, random.Next(360));
        }
        Lamps(street);
        Pavement(street, random);
        Cars(street);
    }

    private static void Ground(SceneObject street)
    {
        var asphalt = new Material("Lit") { Name = "Asphalt" }.Set("_MainTex", GalleryPictures.Asphalt());
        // In pieces, so that a light or a shadow that is projected onto the road draws only one of them again.
        for (var piece = 0; piece < 5; piece++) Put(street, "Road", Road(piece * 9, piece * 9 + 9, 45), asphalt, Vector3.Zero, Shadows.Off);
        var slabs = new Material("Lit") { Name = "Slabs" }.Set("_Color", Color.Hex("#C9C0B2")).Set("_MainTex", GalleryPictures.Slabs());
        var kerb = GalleryModel.Of(clay =>
        {
            // Stones are 0.985 long and stand 1 apart. The darker block below is 0.04 lower and
            // shows in the gaps as joints.
            for (var i = 0; i < 14; i++) clay.Box(i % 2 == 0 ? "#B9B3A9" : "#AFA89D", new Vector3(0, 0.02f, i - 6.5f), new Vector3(0.3f, 0.2f, 0.985f));
            clay.Box("#6E6A66", new Vector3(0, -0.02f, 0), new Vector3(0.28f, 0.2f, 14));
        });
        // Lines are pictures with soft borders, not thin strips: those would break into dots far away.
        var paint = new Material("Lit/Transparent") { Name = "Lines" }.Set("_MainTex", GalleryPictures.Line());
        // A piece is 14 long. The outer lines fill it and join into unbroken ones, while the
        // middle line is only 5 long and leaves a gap of 9, so it becomes dashed.
        var lines = GalleryModel.Of((paint, Mesh.Merge((Line(5), Matrix4x4.Identity), (Line(14), Matrix4x4.CreateTranslation(-4.65f, 0, 0)),
            (Line(14), Matrix4x4.CreateTranslation(4.65f, 0, 0)))));
        var crossing = GalleryModel.Of(clay =>
        {
            for (var i = 0; i < 11; i++) clay.Add(Shapes.Plane(0.6f, 3.4f), Matrix4x4.CreateTranslation((i - 5) * 1.2f, 0, 0), "#E4DFD3");
        });
        var grating = GalleryModel.Of(clay =>
        {
            clay.Box("#2E3032", Vector3.Zero, new Vector3(0.42f, 0.02f, 0.62f));
            for (var i = 0; i < 6; i++) clay.Box("#5A5D60", new Vector3(0, 0.008f, i * 0.1f - 0.25f), new Vector3(0.36f, 0.02f, 0.045f));
        });
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            Put(street, "Slabs", Shapes.Plane(5.4f, Length, 4), slabs, new Vector3(side * 9.85f, 0.115f, 0), Shadows.Off);
        for (var i = 0; i < 30; i++)
        {
            var z = (i - 14.5f) * 14;
            lines.Put(street, "Lines", new Vector3(0, 0.012f, z), 0, Shadows.Off);
            // The kerb covers 6.95 to 7.25 and so hides both the edge of the road at 7 and that of
            // the slabs at 7.15.
            foreach (var side in (ReadOnlySpan<int>)[-1, 1]) kerb.Put(street, "Kerb", new Vector3(side * 7.1f, 0, z), 0, Shadows.Off);
            // Every third piece has a drain, ten in all, on one side only and right beside the
            // kerb.
            if (i % 3 == 1) grating.Put(street, "Drain", new Vector3(6.68f, 0.01f, z), 0, Shadows.Off).Levels = [new DetailLevel(50, null)];
        }
        foreach (var z in (ReadOnlySpan<float>)[-34, 62]) crossing.Put(street, "Crossing", new Vector3(0, 0.016f, z), 0, Shadows.Off);
    }

    /// <summary>A strip whose picture changes across it, and not along it, so that only its width decides how finely the picture is shown.</summary>
    private static Mesh Line(float length)
    {
        var line = Shapes.Plane(0.64f, length);
        // This needs the plane's first two corners on one long edge and the last two on the other.
        // The paint fills a quarter of the picture, so the visible line is 0.16 wide.
        line.Uv = [new(0, 0.5f), new(0, 0.5f), new(1, 0.5f), new(1, 0.5f)];
        return line;
    }

    /// <summary>A piece of a road whose lanes are worn smooth and dark where wheels run, with dust along the kerbs.</summary>
    /// <param name="rows">Into how many rows the whole road is cut. The piece reaches from the first to the last.</param>
    private static Mesh Road(int first, int last, int rows)
    {
        (float X, float Light)[] columns = [(-7, 0.8f), (-6.4f, 1.08f), (-4.7f, 1.04f), (-3.4f, 0.86f), (-2.4f, 1), (-1.3f, 0.88f), (0, 1.07f), (1.3f, 0.88f),
            (2.4f, 1), (3.4f, 0.86f), (4.7f, 1.04f), (6.4f, 1.08f), (7, 0.8f)];
        // Pieces that meet share a row: row 9 ends the first and starts the second. Position,
        // shade and picture depend only on row and column, so both compute the same corners and no
        // seam shows.
        var page = new MeshPage();
        for (var row = first; row < last; row++)
            for (var column = 0; column + 1 < columns.Length; column++)
                page.Quad(Corner(column, row), Corner(column, row + 1), Corner(column + 1, row + 1), Corner(column + 1, row));
        return page.ToMesh();

        int Corner(int column, int row)
        {
            var (x, light) = columns[column];
            // The cast avoids whole-number division, which would give 0 for every row but the
            // last. Row 9 of 45 lies at (0.2 - 0.5) * 420 = -126.
            var z = (row / (float)rows - 0.5f) * Length;
            light *= 0.88f + PlaneNoise.At(new Vector2(column * 0.4f, row * 0.6f), 3) * 0.06f;
            // The picture is laid out by position and repeats every 3.2 units, so it runs on
            // across the pieces.
            return page.Corner(new Vector3(x, 0, z), Vector3.UnitY, new Vector2(x, -z) / 3.2f, new Color(light, light, light));
        }
    }

    private static void Lamps(SceneObject street)
    {
        // The arm reaches 1.6 along x. What follows Of("Lamps") gets the shining material from
        // GalleryModel, so only the ball glows.
        var model = GalleryModel.Of(clay =>
        {
            const string Iron = "#2F3438";
            clay.Post(Iron, Vector3.Zero, 0.16f, 0.7f, 8, 0.13f).Post(Iron, new Vector3(0, 0.7f, 0), 0.075f, 4.9f, 8, 0.055f)
                .Bar(Iron, new Vector3(0, 5.4f, 0), new Vector3(0.7f, 5.95f, 0), 0.04f)
                    .Bar(Iron, new Vector3(0.7f, 5.95f, 0), new Vector3(1.6f, 5.95f, 0), 0.035f)
                .Post(Iron, new Vector3(1.6f, 5.72f, 0), 0.3f, 0.2f, 10, 0.06f).Of("Lamps")
                    .Ball("#FFF3DC", new Vector3(1.6f, 5.7f, 0), new Vector3(0.22f, 0.13f, 0.22f), 10);
        });
        for (var i = 0; i < 20; i++)
        {
            var side = i % 2 * 2 - 1;
            // Lamps change sides every 20.55, one and a half houses. That keeps each of them a
            // quarter of a house, about 3.4, away from the nearest tree of the rows. The half turn
            // on the right side points the arm over the road.
            var lamp = model.Put(street, "Street lamp", new Vector3(side * 7.5f, 0.1f, (i - 9.5f) * 20.55f), side > 0 ? 180 : 0);
            // The light is a child of the lamp and turns with it, so one local position fits both
            // sides.
            var light = new SceneObject("Light", lamp.Object).Add<GalleryNightLight>();
            light.Transform.LocalPosition = new Vector3(1.6f, 5.6f, 0);
            // The beam points straight down. The usual up direction would be parallel to it and
            // give no definite rotation, so z takes its place.
            light.Transform.Rotation = Maths.LookRotation(-Vector3.UnitY, Vector3.UnitZ);
        }
    }

    /// <summary>Seats, plants and signs on the pavement, and strings of bulbs from house to house.</summary>
    private static void Pavement(SceneObject street, Random random)
    {
        var bench = GalleryModel.Of(clay =>
        {
            for (var i = 0; i < 4; i++) clay.Box("#A06A3C", new Vector3(0, 0.46f, i * 0.12f - 0.2f), new Vector3(1.8f, 0.05f, 0.1f));
            // Each board is 0.13 higher and 0.03 farther back than the last, a slope of about 13
            // degrees, close to the 12 by which each board leans.
            for (var i = 0; i < 3; i++) clay.Box("#A06A3C", new Vector3(0, 0.62f + i * 0.13f, -0.3f - i * 0.03f), new Vector3(1.8f, 0.1f, 0.04f), 0, -12);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1]) clay.Box("#2E3236", new Vector3(side * 0.75f, 0.23f, 0), new Vector3(0.06f, 0.46f, 0.5f))
                .Box("#2E3236", new Vector3(side * 0.75f, 0.66f, -0.32f), new Vector3(0.06f, 0.5f, 0.05f), 0, -12);
        });
        string[] colors = ["#D24B35", "#E9DFC8", "#3E7C74"];
        // One model for each parasol colour, since colours are part of the mesh.
        var tables = colors.Select(color => GalleryModel.Of(clay =>
        {
            clay.Post("#3A3D40", Vector3.Zero, 0.26f, 0.04f, 8).Post("#D9D5CC", Vector3.Zero, 0.025f, 2.5f, 6)
                .Post("#EDE7DA", new Vector3(0, 0.72f, 0), 0.42f, 0.04f, 12)
                .Post(color, new Vector3(0, 2.1f, 0), 1.35f, 0.5f, 10, 0.03f);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                clay.Box("#B98A56", new Vector3(0.2f, 0.45f, side * 0.75f), new Vector3(0.4f, 0.04f, 0.4f))
                    .Box("#B98A56", new Vector3(0.2f, 0.72f, side * 0.95f), new Vector3(0.38f, 0.4f, 0.04f))
                    .Box("#33373A", new Vector3(0.2f, 0.22f, side * 0.75f), new Vector3(0.3f, 0.44f, 0.3f));
        })).ToArray();
        // No material function is given, so parts named "Leaves" here and "Sign" below are plain,
        // like the rest.
        var tub = GalleryModel.Of(clay => clay.Post("#7A4F3C", Vector3.Zero, 0.3f, 0.55f, 10, 0.4f).Of("Leaves")
            .Lump("#6F8F3E", new Vector3(0, 0.85f, 0), new Vector3(0.5f, 0.45f, 0.5f), 3, 10, 0.25f)
            .Ball("#E0567A", new Vector3(0.25f, 1.1f, 0.2f), new Vector3(0.12f), 5).Ball("#F2C14A", new Vector3(-0.3f, 1.05f, 0.1f), new Vector3(0.1f), 5)
                .Ball("#E0567A", new Vector3(0, 1.15f, -0.3f), new Vector3(0.1f), 5));
        // The white disc is a little thicker and farther forward than the red one, which leaves a
        // red ring. The number is set just before both.
        var speedLimit = GalleryModel.Of(clay => clay.Post("#8E969C", Vector3.Zero, 0.035f, 2.5f, 6).Of("Sign")
            .Add(Shapes.Cylinder(0.34f, 0.34f, 0.03f, 20), Maths.Pose(new Vector3(0, 2.4f, 0.05f), Maths.FromAngles(90, 0, 0), Vector3.One), "#D2202C")
            .Add(Shapes.Cylinder(0.26f, 0.26f, 0.035f, 20), Maths.Pose(new Vector3(0, 2.4f, 0.052f), Maths.FromAngles(90, 0, 0), Vector3.One), "#F6F4EE"));
        for (var i = 0; i < 44; i++)
        {
            // Seats and tubs use the middles of the inner 22 houses on each side. A seat lies 3 to
            // 6 beyond the middle, still before the same house, whose half width is 6.85.
            var side = i % 2 * 2 - 1;
            var z = (i / 2 - 10.5f) * GalleryHouses.Width;
            (i % 7 < 3 ? tables[i % 3] : bench)
                .Put(street, "Seat", new Vector3(side * 10.6f, 0.115f, z + 3 + random.NextSingle() * 3), -side * 90).Levels = [new DetailLevel(110, null)];
            tub.Put(street, "Tub", new Vector3(side * 11.7f, 0.115f, z + 1.2f), random.Next(360)).Levels = [new DetailLevel(90, null)];
        }
        foreach (var z in (ReadOnlySpan<float>)[-12, 40])
        {
            var sign = speedLimit.Put(street, "Limit", new Vector3(-7.6f, 0.1f, z), 180);
            var number = new SceneObject("Number", sign.Object);
            number.Transform.LocalPosition = new Vector3(0, 2.4f, 0.075f);
            number.Transform.LocalAngles = new Vector3(0, 180, 0);
            number.Add<Text3D>(text => (text.Text, text.Size, text.Color) = ("50", 0.24f, Color.Hex("#16181B")));
        }
        var garland = GalleryModel.Of(clay =>
        {
            // Each piece of wire starts where the last one ended. The material has to be switched
            // back to plain every time, because the bulb before it has set "Lamps".
            var from = Hang(0);
            for (var i = 1; i <= 18; i++)
            {
                var to = Hang(i);
                clay.Of("Plain").Bar("#2A2C2E", from, to, 0.012f, 3).Of("Lamps")
                    .Ball("#FFE2A8", to - Vector3.UnitY * 0.1f, new Vector3(0.085f, 0.11f, 0.085f), 6);
                from = to;
            }
        });
        for (var i = 0; i < 9; i++) garland.Put(street, "Garland", new Vector3(0, 0, -46 + i * GalleryHouses.Width), 0, Shadows.Off);

        // A parabola through both walls: i = 0 and 18 give x = -12.3 and 12.3 at height 7.6, just
        // short of the fronts at 12.4, and i = 9 hangs lowest at 5.9.
        static Vector3 Hang(int i) => new((i / 18f - 0.5f) * 24.6f, 7.6f - 1.7f * (1 - MathF.Pow(i / 9f - 1, 2)), 0);
    }

    private static void Cars(SceneObject street)
    {
        (string Id, string Paint)[] cars =
        [
            ("TOKARI_SARN", "#B3121D"), ("VESSARI_FOLGA", "#1B3F8F"), ("HALVREN_SKERRY", "#E8E8E4"), ("BRANNOCK_RAMPART", "#D98A12"),
            ("HALVREN_PIM", "#1E6B4A"), ("OXHORN_TUNDREL", "#5E6A72"), ("ELLERY_WREN", "#15171A"), ("VESSARI_NOTTURNA", "#C9CED3"),
        ];
        for (var i = 0; i < cars.Length; i++)
        {
            var side = i % 2 * 2 - 1;
            var car = StandingCar.Build(street, cars[i].Id, Color.Hex(cars[i].Paint)).Transform;
            // The first car stands in the middle of the street, turned by 25 degrees. The others
            // alternate between the lanes, 9 apart, from z = 13 to 67, and face opposite ways.
            car.LocalPosition = i == 0 ? Vector3.Zero : new Vector3(side * 3.4f, 0, i * 9 + 4);
            car.LocalAngles = new Vector3(0, i == 0 ? 25 : side < 0 ? 180 : 0, 0);
        }
    }
}

/// <summary>A street lamp that shines after sunset.</summary>
public sealed class GalleryNightLight : Component
{
    private Light? light;

    /// <summary>
    /// The light starts at strength 0 and stays dark until OnFrame first reads the sky. OnFrame
    /// needs the light made here, so waking has to come first.
    /// </summary>
    protected override void OnWake() => light = Object.Add<Light>(lamp =>
        (lamp.Kind, lamp.Color, lamp.Range, lamp.Angle, lamp.Strength) = (LightKind.Spot, Color.Hex("#FFD9A0"), 20, 145, 0));

    protected override void OnFrame() => light!.Strength = Sky.Current.Night * 170;
}

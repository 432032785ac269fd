using Orvo.Places;
using Orvo.Workshop.Drawings;

namespace Orvo.Lab;

/// <summary>One of each thing that the renderer knows, side by side on a plaza.</summary>
public static class GalleryHall
{
    public static readonly Vector3 Place = new(260, 0, 0);

    public static void Build()
    {
        var hall = new SceneObject("Hall");
        hall.Transform.Position = Place;
        var floor = new Material("Lit").Set("_Color", Color.Hex("#9A938A")).Set("_MainTex", Drawing.Texture(256, 256, Stagecraft.Tiles))
            .Set("_Smoothness", 0.5f);
        Stagecraft.Put(hall, "Floor", Shapes.Plane(120, 120, 8), floor, new Vector3(0, 0.01f, 0), Shadows.Off);
        Paints(hall);
        Surfaces(hall);
        Effects(hall);
        Letters(hall);
        Ground(hall);
    }

    private static void Paints(SceneObject hall)
    {
        (string Name, Action<Material> Set)[] paints =
        [
            ("Solid", m => m.Set("_Color", Color.Hex("#B3121D")).Set("_Metallic", 0)),
            ("Metallic", m => m.Set("_Color", Color.Hex("#2C5E9E")).Set("_Metallic", 0.7f)),
            ("Pearl", m => m.Set("_Color", Color.Hex("#DAD6CC")).Set("_ShiftColor", new Color(0.75f, 0.5f, 0.9f, 0.6f))),
            ("Chameleon", m => m.Set("_Color", Color.Hex("#1C7A62")).Set("_ShiftColor", new Color(0.55f, 0.1f, 0.75f, 1)).Set("_Metallic", 0.8f)),
            ("Matt", m => m.Set("_Color", Color.Hex("#3C4650")).Set("_Smoothness", 0.45f).Set("_ClearCoat", 0.5f)),
            ("Chrome", m => m.Set("_Color", Color.Hex("#E8EAEC")).Set("_Metallic", 1).Set("_ClearCoat", 1)),
        ];
        var ball = Shapes.Sphere(0.6f, 48);
        for (var i = 0; i < paints.Length; i++)
        {
            var paint = new Material(paints[i].Name == "Chrome" ? "Lit" : "Brenk/CarShaders/CarPaint").Set("_Smoothness", 0.96f);
            paints[i].Set(paint);
            var place = new Vector3((i - 2.5f) * 1.6f, 0.6f, 0);
            Stagecraft.Put(hall, paints[i].Name, ball, paint, place);
            Label(hall, paints[i].Name, place + new Vector3(0, 0.95f, 0), 0.12f);
        }
    }

    private static void Surfaces(SceneObject hall)
    {
        var block = Shapes.Box(Vector3.One);
        block.ComputeTangents();
        var bricks = new Material("Lit").Set("_Color", Color.Hex("#A5583F")).Set("_BumpMap", Stagecraft.Bumps()).Set("_Smoothness", 0.3f);
        Stagecraft.Put(hall, "Bricks", block, bricks, new Vector3(-3, 0.5f, 9));
        Stagecraft.Put(hall, "Glass", Shapes.Box(new Vector3(1, 1.2f, 0.1f)), new Material("Glass"), new Vector3(-1.2f, 0.6f, 9));
        var lamp = new Material("Lamp").Set("_Color", Color.Hex("#FF5038")).Set("_EmissionColor", Color.Hex("#FF4020")).Set("_Intensity", 1);
        Stagecraft.Put(hall, "Lamp", Shapes.Sphere(0.4f, 32), lamp, new Vector3(0.4f, 0.5f, 9));
        Stagecraft.Put(hall, "Gold", Shapes.Cylinder(0.5f, 0.5f, 1, 32), new Material("Lit").Set("_Color", Color.Hex("#E9B24A")).Set("_Metallic", 1)
            .Set("_Smoothness", 0.7f), new Vector3(2, 0.5f, 9));
        Stagecraft.Put(hall, "Pool", Shapes.Plane(9, 6), new Material("Water"), new Vector3(0, 0.04f, 15), Shadows.Off);
        var chosen = Stagecraft.Put(hall, "Chosen", Shapes.Sphere(0.5f, 32), new Material("Lit").Set("_Color", Color.Hex("#8A94A0")),
            new Vector3(3.8f, 0.5f, 9));
        Stagecraft.Put(chosen.Object, "Outline", chosen.Mesh!, new Material("Outline").Set("_Color", Color.Hex("#FF7A1A")).Set("_Width", 4), Vector3.Zero,
            Shadows.Off);
    }

    private static void Effects(SceneObject hall)
    {
        var smoke = new SceneObject("Smoke", hall);
        smoke.Transform.LocalPosition = new Vector3(-12, 0.1f, 2);
        smoke.Transform.LocalAngles = new Vector3(-70, 0, 0);
        smoke.Add<Particles>(p =>
        {
            p.Material = new Material("Particles/Smoke");
            (p.Rate, p.Life, p.Speed, p.Size) = (24, new Spread(2, 3.5f), new Spread(0.8f, 1.6f), new Spread(0.4f, 0.7f));
            (p.Spin, p.Angle, p.Force, p.ForceInWorld) = (new Spread(-40, 40), new Spread(0, 360), new Vector3(0.5f, 0.3f, 0), true);
            p.SizeOverLife = Curve.Linear(0, 0.6f, 1, 3);
            p.ColorOverLife = new Gradient(new(0, new Color(0.95f, 0.93f, 0.9f, 0)), new(0.15f, new Color(0.95f, 0.93f, 0.9f, 0.5f)),
                new(1, new Color(0.9f, 0.9f, 0.9f, 0)));
        });
        var sparks = new SceneObject("Sparks", hall);
        sparks.Transform.LocalPosition = new Vector3(-9, 0.3f, 2);
        sparks.Transform.LocalAngles = new Vector3(-60, 30, 0);
        sparks.Add<Particles>(p =>
        {
            p.Material = new Material("Particles/Additive");
            (p.Rate, p.Life, p.Speed, p.Size, p.ShapeAngle) = (90, new Spread(0.5f, 1.2f), new Spread(3, 6), new Spread(0.03f, 0.06f), 25);
            (p.Gravity, p.Stretch, p.Color) = (1, 0.03f, Color.Hex("#FFC070"));
            p.ColorOverLife = new Gradient(new(0, Color.White), new(0.7f, Color.Hex("#FF8030")), new(1, new Color(1, 0.2f, 0.1f, 0)));
        });
        var flare = new SceneObject("Flare", hall);
        flare.Transform.LocalPosition = new Vector3(-6.5f, 1, 2);
        flare.Add<LensFlare>(f => f.Color = Color.Hex("#FFE9C0"));
        var line = new SceneObject("Line", hall)
            .Add<Line>(l => (l.Width, l.IsFlat, l.InWorld, l.StartColor, l.EndColor) = (0.3f, true, false, Color.Hex("#35C989"), Color.Hex("#35B4FF")));
        line.SetPoints([.. Enumerable.Range(0, 40).Select(i => new Vector3(-14 + i * 0.2f, 0.05f, -2 + MathF.Sin(i * 0.3f)))]);
    }

    private static void Letters(SceneObject hall)
    {
        for (var i = 0; i < 5; i++) Label(hall, "Orvo 0123 Ünïq Привет", new Vector3(12, 0.3f + i * i * 0.11f + i * 0.2f, 2), 0.05f * (1 << i) / 2);
    }

    private static void Ground(SceneObject hall)
    {
        var neon = Drawing.Texture(128, 128, Stagecraft.Neon);
        (string Shader, Color Color)[] kinds = [("Projector/Multiply", new Color(0, 0, 0, 0.757f)), ("Projector/Additive", Color.Hex("#35B4FF"))];
        for (var i = 0; i < 2; i++)
        {
            var thing = new SceneObject("Projector", hall);
            thing.Transform.LocalPosition = new Vector3(8 + i * 4, 1, -4);
            thing.Transform.LocalAngles = new Vector3(90, 0, 0);
            thing.Add<Projector>(p =>
            {
                (p.HalfHeight, p.Aspect) = (2.2f, 0.6f);
                p.Material = new Material(kinds[i].Shader).Set("_Color", kinds[i].Color).Set("_ShadowTex", neon);
            });
        }
    }

    private static void Label(SceneObject hall, string text, Vector3 place, float size)
    {
        var label = new SceneObject("Label", hall);
        label.Transform.LocalPosition = place;
        label.Add<Text3D>(t => (t.Text, t.Size) = (text, size));
    }
}

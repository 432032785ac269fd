namespace Orvo.Game.Match.Party;

/// <summary>What the things of party modes are made of.</summary>
internal static class PartyLooks
{
    // In the order of the shapes' parts: metal, paint, and light.
    private static readonly Material[] Finishes =
    [
        new Material("Lit") { Name = "Party metal" }.Set("_Metallic", 0.3f).Set("_Smoothness", 0.78f)
            // A little glow of its own keeps gold golden by night and on its dark side.
            .Set("_EmissionColor", new Color(0.5f, 0.36f, 0.1f)),
        new Material("Lit") { Name = "Party paint" }.Set("_Smoothness", 0.75f),
        new Material("Unlit/Color") { Name = "Party light" },
    ];

    // Sand does not shine, and glows a little to look warm on its dark side.
    private static readonly Material[] Sand = [Finishes[0], new Material("Lit") { Name = "Party sand" }.Set("_Smoothness", 0.1f).Set("_EmissionColor", new Color(0.14f, 0.08f, 0.02f)), Finishes[2]];

    /// <summary>Puts a shape onto an object.</summary>
    public static MeshRenderer Put(SceneObject on, string shape, bool isSand = false) =>
        on.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Materials) = (Assets.Load<Mesh>("Party/" + shape), isSand ? Sand : Finishes));

    /// <summary>Hangs a shape over an object, where it turns.</summary>
    public static MeshRenderer Show(SceneObject over, string shape, float height, float size = 1)
    {
        var hanging = new SceneObject(shape, over);
        hanging.Transform.LocalScale = new Vector3(size);
        hanging.Add<Hover>(hover => hover.Height = height);
        return Put(hanging, shape);
    }

    public static Particles Sparks(SceneObject on, Color color) => Make(on, "Sparks", sparks =>
    {
        (sparks.Material, sparks.Color, sparks.Rate) = (new Material("Particles/Additive"), color, 90);
        (sparks.Gravity, sparks.Stretch) = (1, 0.03f);
        (sparks.Life, sparks.Speed, sparks.Size) = (new Spread(0.6f, 1.3f), new Spread(4, 9), new Spread(0.05f, 0.12f));
        (sparks.ShapeSize, sparks.ShapeAngle) = (new Vector3(1.1f), 18);
    });

    public static Particles Steam(SceneObject on) => Make(on, "Steam", steam =>
    {
        (steam.Material, steam.Color, steam.Rate, steam.Drag) = (new Material("Particles/Smoke"), Color.White.WithAlpha(0.35f), 14, 0.6f);
        (steam.Life, steam.Speed, steam.Size) = (new Spread(1.2f, 2.4f), new Spread(2, 4.5f), new Spread(1, 2));
        steam.SizeOverLife = Curve.Linear(0, 0.5f, 1, 2);
        (steam.ShapeSize, steam.ShapeAngle) = (new Vector3(0.9f), 12);
    });

    /// <summary>Fire, sparks and smoke, hidden until the explosion happens.</summary>
    public static SceneObject Explosion(SceneObject on)
    {
        var blast = new SceneObject("Explosion", on) { Active = false };
        Burst("Fire", 80, new Material("Particles/Additive"), Color.Hex("#FF8A2E"), (new(0.3f, 1), new(4, 15), new(1.4f, 3.6f)), 0);
        Burst("Sparks", 60, new Material("Particles/Additive"), Color.Hex("#FFD28A"), (new(0.6f, 1.4f), new(9, 22), new(0.06f, 0.16f)), 1.2f, stretch: 0.03f);
        Burst("Smoke", 30, new Material("Particles/Smoke"), Color.Hex("#3A332F").WithAlpha(0.8f), (new(1.6f, 2.9f), new(2, 9), new(2.6f, 5.4f)), -0.08f);
        return blast;

        void Burst(string name, int number, Material material, Color color, (Spread Life, Spread Speed, Spread Size) kind, float gravity, float stretch = 0) =>
            new SceneObject(name, blast).Add<Particles>(made =>
            {
                (made.Material, made.Color, made.Emits) = (material, color, false);
                (made.Drag, made.Gravity, made.Stretch) = (0.85f, gravity, stretch);
                (made.Life, made.Speed, made.Size) = kind;
                (made.ShapeSize, made.ShapeAngle, made.ShapeAngles) = (new Vector3(0.6f), 75, new Vector3(-90, 0, 0));
                made.SizeOverLife = Curve.Linear(0, 0.5f, 1, 1.6f);
                made.ColorOverLife = new Gradient(new(0, Color.White), new(0.4f, Color.White), new(1, Color.White.WithAlpha(0)));
            }).Object.Add<EmitAtOnce>(once => once.Number = number);
    }

    // These particles rise for some seconds each time they are played.
    private static Particles Make(SceneObject on, string name, Action<Particles> prepare) => new SceneObject(name, on).Add<Particles>(made =>
    {
        (made.Duration, made.Repeats, made.PlaysAtStart, made.ShapeAngles) = (3.2f, false, false, new Vector3(-90, 0, 0));
        made.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.15f, Color.White), new(0.6f, Color.White), new(1, Color.White.WithAlpha(0)));
        prepare(made);
    });
}

/// <summary>Lets all its particles go in the moment in which it is first shown.</summary>
internal sealed class EmitAtOnce : Component
{
    public int Number { get; set; }

    protected override void OnStart() => Object.Get<Particles>()!.Emit(Number);
}

using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>The dark that lies under every car, whatever the sun does; without it a car seems to float.</summary>
public static class CarShade
{
    /// <summary>Cars are drawn on this layer, so that the shade falls on the ground alone.</summary>
    public const int Layer = GameLayers.CarOther;

    /// <summary>Where the wheels stand in the picture, as shares of the way from its middle to its edge.</summary>
    public const float WheelsAcross = 0.66f, WheelsAlong = 0.54f;

    private static readonly List<Component> Laid = [];
    private static bool isShown = true;

    /// <summary>Whether the player has shades switched on.</summary>
    public static bool IsShown
    {
        get => isShown;
        set
        {
            isShown = value;
            foreach (var shade in Laid) shade.Object.Active = value;
        }
    }

    private const float Strength = 0.92f, Lift = 0.035f;

    private static readonly Mesh Sheet = Shapes.Quad();
    private static Material Flat => field ??= new Material("Unlit/Transparent") { Name = "Shade" }
        .Set("_Color", Color.Black.WithAlpha(Strength)).Set("_MainTex", Assets.Load<Texture>("Neon/shadowTexture"));
    private static Material Shade =>
        field ??= new Material("Projector/Multiply").Set("_Color", Color.Black.WithAlpha(Strength))
            .Set("_ShadowTex", Assets.Load<Texture>("Neon/shadowTexture"));

    /// <summary>Lays the shade of a car on the ground below it.</summary>
    /// <param name="wheel">Where a front wheel stands.</param>
    /// <param name="always">Shows this shade even if the player has shades switched off: a single car to look at costs nothing.</param>
    public static Transform Lay(SceneObject car, Vector3 wheel, int mask = ~(1 << Layer), bool always = false)
    {
        var shade = Make(car, 0.5f, always).Add<Projector>(projector =>
        {
            projector.HalfHeight = wheel.Z / WheelsAlong;
            projector.Aspect = MathF.Abs(wheel.X) / WheelsAcross / projector.HalfHeight;
            (projector.Far, projector.Mask, projector.Material, projector.Bearer) = (0.8f, mask, Shade, car);
        });
        if (!always) Keep(shade);
        return shade.Transform;
    }

    /// <summary>
    /// The same for the many cars of others: a sheet just above the road. A projector would draw the whole piece of road below it once more, for each
    /// of them.
    /// </summary>
    public static Transform LayFlat(SceneObject car, Vector3 wheel)
    {
        var shade = Make(car, Lift);
        shade.Transform.LocalScale = new Vector3(2 * MathF.Abs(wheel.X) / WheelsAcross, 2 * wheel.Z / WheelsAlong, 1);
        Keep(shade.Add<MeshRenderer>(static sheet =>
            (sheet.Mesh, sheet.Material, sheet.Shadows, sheet.ReceivesShadows) = (Sheet, Flat, Shadows.Off, false)));
        return shade.Transform;
    }

    private static SceneObject Make(SceneObject car, float height, bool always = false)
    {
        var shade = new SceneObject("Shade", car) { Active = isShown || always };
        shade.Transform.LocalPosition = new Vector3(0, height, 0);
        shade.Transform.LocalAngles = new Vector3(90, 0, 0);
        return shade;
    }

    private static void Keep(Component shade)
    {
        Laid.Add(shade);
        shade.Destroyed.Register(() => Laid.Remove(shade));
    }
}

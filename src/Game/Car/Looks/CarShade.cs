using Orvo.Game.Base;

namespace Orvo.Game.Car.Looks;

/// <summary>The dark that lies under every car, whatever the sun does; without it a car seems to float.</summary>
public static class CarShade
{
    /// <summary>Cars are drawn on this layer, so that the shade falls on the ground alone.</summary>
    public const int Layer = GameLayers.CarOther;

    /// <summary>Where the wheels stand in the picture, as shares of the way from its middle to its edge.</summary>
    public const float WheelsAcross = 0.66f, WheelsAlong = 0.54f;

    private static readonly List<SceneObject> Laid = [];
    private static bool isShown = true;

    /// <summary>Whether the player wants it.</summary>
    public static bool IsShown
    {
        get => isShown;
        set
        {
            isShown = value;
            Laid.RemoveAll(static shade => shade.IsDestroyed);
            foreach (var shade in Laid) shade.Active = value;
        }
    }

    private static Material Shade =>
        field ??= new Material("Projector/Multiply").Set("_Color", new Color(0, 0, 0, 0.92f)).Set("_ShadowTex", Assets.Load<Texture>("Neon/shadowTexture"));

    /// <summary>Lays the shade of a car on the ground below it.</summary>
    /// <param name="wheel">Where a front wheel stands.</param>
    /// <param name="always">Also for players who do without: a single car to look at costs nothing.</param>
    public static Transform Lay(SceneObject car, Vector3 wheel, int mask = ~(1 << Layer), bool always = false)
    {
        var shade = new SceneObject("Shade", car) { Active = isShown || always };
        Laid.RemoveAll(static old => old.IsDestroyed);
        if (!always) Laid.Add(shade);
        shade.Transform.LocalPosition = new Vector3(0, 0.5f, 0);
        shade.Transform.LocalAngles = new Vector3(90, 0, 0);
        shade.Add<Projector>(projector =>
        {
            projector.HalfHeight = wheel.Z / WheelsAlong;
            projector.Aspect = MathF.Abs(wheel.X) / WheelsAcross / projector.HalfHeight;
            (projector.Far, projector.Mask, projector.Material) = (0.8f, mask, Shade);
        });
        return shade.Transform;
    }
}

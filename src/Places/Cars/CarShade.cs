using Orvo.Game.Base;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Places.Cars;

/// <summary>The dark that lies under every car, whatever the sun does; without it a car seems to float.</summary>
internal static class CarShade
{
    /// <summary>Cars are drawn on this layer, so that the shade falls on the ground alone.</summary>
    public const int Layer = GameLayers.CarOther;

    /// <summary>Where the wheels stand in the picture, as shares of the way from its middle to its edge.</summary>
    private const float WheelsAcross = 0.66f, WheelsAlong = 0.54f;

    private static readonly Material Shade = new Material("Projector/Multiply").Set("_Color", new Color(0, 0, 0, 0.92f)).Set("_ShadowTex", Drawing.Texture(128, 256, Draw));

    public static void Add(SceneObject car)
    {
        foreach (var part in car.GetInChildren<MeshRenderer>(hidden: true)) part.Object.Layer = Layer;
        Lay(car, ~(1 << Layer));
    }

    /// <summary>Lays the shade on everything that a mask names.</summary>
    public static void Lay(SceneObject car, int mask)
    {
        var wheel = FrontWheel(car.Transform) is { } found ? Vector3.Abs(found.LocalPosition) : new Vector3(0.75f, 0, 1.3f);
        var shade = new SceneObject("Shade", car);
        shade.Transform.LocalPosition = new Vector3(0, 0.5f, 0);
        shade.Transform.LocalAngles = new Vector3(90, 0, 0);
        shade.Add<Projector>(projector =>
        {
            projector.HalfHeight = wheel.Z / WheelsAlong;
            projector.Aspect = wheel.X / WheelsAcross / projector.HalfHeight;
            (projector.Far, projector.Mask, projector.Material) = (0.8f, mask, Shade);
        });
    }

    private static Transform? FrontWheel(Transform thing) =>
        thing.Object.Name == "Wheel" ? thing : thing.Children.Select(FrontWheel).FirstOrDefault(static wheel => wheel is not null);

    // Darkest where tyres touch the ground, softer under the floor.
    private static void Draw(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Transparent);
        using var soft = new SKPaint { Color = SKColors.White.WithAlpha(200), IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9) };
        canvas.DrawRoundRect(22, 26, 84, 204, 14, 14, soft);
        using var hard = new SKPaint { Color = SKColors.White, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 3) };
        foreach (var y in (ReadOnlySpan<float>)[-1, 1])
            foreach (var x in (ReadOnlySpan<float>)[-1, 1]) canvas.DrawRoundRect(64 + x * 64 * WheelsAcross - 9, 128 + y * 128 * WheelsAlong - 12, 18, 24, 4, 4, hard);
    }
}

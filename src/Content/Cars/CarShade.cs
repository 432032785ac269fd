using SkiaSharp;

namespace Orvo.Content.Cars;

/// <summary>The dark that lies under every car, whatever the sun does; without it a car seems to float.</summary>
internal static class CarShade
{
    /// <summary>Cars are drawn on this layer, so that the shade falls on the ground alone.</summary>
    public const int Layer = 12;

    private static readonly Material Shade = new Material("Projector/Multiply").Set("_Color", new Color(0, 0, 0, 0.75f)).Set("_ShadowTex", Drawing.Texture(64, 128, Draw));

    public static void Add(SceneObject car)
    {
        foreach (var part in car.GetInChildren<MeshRenderer>(hidden: true)) part.Object.Layer = Layer;
        var shade = new SceneObject("Shade", car);
        shade.Transform.LocalPosition = new Vector3(0, 0.5f, 0);
        shade.Transform.LocalAngles = new Vector3(90, 0, 0);
        shade.Add<Projector>(static projector =>
        {
            (projector.HalfHeight, projector.Aspect, projector.Far, projector.Mask) = (2.6f, 0.48f, 0.8f, ~(1 << Layer));
            projector.Material = Shade;
        });
    }

    private static void Draw(SKCanvas canvas)
    {
        canvas.Clear(SKColors.Transparent);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 6) };
        canvas.DrawRoundRect(12, 14, 40, 100, 8, 8, paint);
    }
}

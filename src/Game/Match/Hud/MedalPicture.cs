/*
 * Builds a medal out of plain shapes shaded from one base colour, and animates its landing. Make
 * returns the picture standing still; Drop is a separate call, to be made once the medal has its
 * place.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>A medal on its ribbon. It falls into its place when it is won.</summary>
internal static class MedalPicture
{
    private const float Height = 300;

    public static Component Make(Medal medal)
    {
        var color = HudLook.ColorOf(medal);
        return Area(name: "Medal").Size(240, Height).Holds(
            Ribbon(-Theme.Lean * 2, -44), Ribbon(Theme.Lean * 2, 44),
            Shape(Color.Lerp(color, Color.White, 0.35f), 104, "Rim").With(rim => rim.Bottom = color * 0.55f).Size(208, 208).Pin(Place.Bottom).Holds(
                Shape(color, 86, "Disc").With(disc => (disc.Bottom, disc.Border, disc.Edge) = (color * 0.72f, 5, color * 0.5f))
                    .Size(172, 172).Pin(Place.Middle).Holds(Sign(Icon.Star, 104, Theme.Ink).Pin(Place.Middle))));

        static Component Ribbon(float lean, float x) =>
            Shape(Theme.Accent, name: "Ribbon").With(band => (band.Lean, band.Bottom) = (lean, Theme.AccentDark)).Size(110, 170).Pin(Place.Top, x, 0);
    }

    public static void Drop(Component medal)
    {
        var rect = medal.RectOf();
        // Kept before the fall, since each step writes Position anew from it.
        var home = rect.Position;
        medal.FadeIn(Theme.Quick);
        // At an eased t of 0 the medal hangs 300 above home at 1.6 times its size, at 0.5 it is
        // 150 above at 1.3, and at 1 it is home at its own size.
        Tween.Run(0.5f, t =>
        {
            rect.Position = home + new Vector2(0, Height * (1 - t));
            medal.Transform.LocalScale = new Vector3(new Vector2(1.6f - 0.6f * t), 1);
        }, medal).With(Ease.OutBounce).InRealTime();
    }
}

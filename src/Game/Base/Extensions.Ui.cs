using Orvo.Engine.Ui;

namespace Orvo.Game.Base;

public static partial class Extensions
{
    public static void SetAlpha(this Graphic graphic, float alpha) => graphic.Color = graphic.Color.WithAlpha(alpha);
    public static void SetFill(this Image image, float fillAmount) => image.Amount = fillAmount;

    /// <summary>Lays a new widget out at once. Without this it has no place before the end of its first frame.</summary>
    public static void GivePlace(this Transform widget) => widget.Object.Get<Rect>()?.LayOutNow();
}

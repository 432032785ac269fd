using Orvo.Engine.Ui;
using Orvo.Game.Garage;

namespace Orvo.Game.Shop;

/// <summary>What all screens of the shop stand on: the garage goes on behind them, out of sight and out of reach.</summary>
internal static class ShopGround
{
    /// <returns>A floor that catches touches between the screen's own parts. The screen holds it before them.</returns>
    public static Component Lay(Component screen)
    {
        screen.Object.Add<ScreenGround>().Show(Theme.Ink.WithAlpha(0.84f), Color.Hex("#1A2230").WithAlpha(0.96f));
        return Kit.Area(name: "Floor").Fill(-UiController.Side, 0, -UiController.Side, -UiController.Bottom).And<Rect, TouchArea>();
    }
}

/*
 * Registers the recipe of the car canvas and those of its panels, where Register pairs each panel
 * type with its Build and Add wraps that Build so that the component exists before it is filled
 * in.
 */
using Orvo.Engine.Ui;

namespace Orvo.Game.Car.Panels;

/// <summary>The recipes of the canvases over a car and of the panels on them.</summary>
internal static class PanelTemplates
{
    public static void Register()
    {
        Template.Register("carUI", CarUIController.Build);
        Add<PlayerNamePanel>(PlayerNamePanel.Build);
        Add<EmojiUIPanel>(EmojiUIPanel.Build);
        Add<CongregationIconPanel>(CongregationIconPanel.Build);
        Add<CarUIBooster>(CarUIBooster.Build);
        Add<BombUIPanelLocalPlayer>(panel => panel.Build(Theme.Bad, "Bomb"));
        Add<CrownUIPanelLocalPlayer>(panel => panel.Build(Theme.Gold, "Crown"));
        Add<BombUIPanelRemotePlayer>(panel => panel.Build("Bomb"));
        Add<CrownUIPanelRemotePlayer>(panel => panel.Build("Crown"));
        Add<DriftUIPanelLocalPlayer>(DriftUIPanelLocalPlayer.Build);
        Add<HuntUIPanelLocalPlayer>(static panel => panel.Build());
        Add<HuntUIPanelRemotePlayer>(static panel => panel.Build());
        Add<LivesPanel>(LivesPanel.Build);
        Add<RewardPanel>(RewardPanel.Build);
    }

    /// <summary>
    /// The key is made from the class name, so LivesPanel is registered as
    /// "CarUIPanels/LivesPanel", and renaming a panel class changes the key it is found by.
    /// </summary>
    private static void Add<T>(Action<T> build) where T : CarUIPanel, new() => Template.Register("CarUIPanels/" + typeof(T).Name, thing =>
    {
        thing.Add<Rect>();
        build(thing.Add<T>());
    });
}

using Orvo.Engine.Ui;
using Orvo.Game.Widgets;

namespace Orvo.Game.Clans.Home;

/// <summary>
/// A page of the clan's window; <see cref="ClanScreen"/> lists them. It is made when it is first chosen, fills the space below the tabs, and is shown
/// only to members.
/// </summary>
public abstract class ClanTab : LiveView
{
    /// <summary>The window, for the way to its other pages: <c>Window.SelectTab(ClanScreen.Ranks)</c>.</summary>
    public ClanScreen Window { get; internal set; } = null!;

    /// <summary>The player has just chosen this page, or opened a screen that leads to it.</summary>
    public virtual void Open(ScreenVisit visit) { }

    /// <summary>Tells what the page is for.</summary>
    /// <param name="key">The key of the page's title.</param>
    public virtual void Explain(string key) => ClanInfo.Show(key + "_infoHeader", key + "_info");

    /// <summary>Explains the page when the player opens it for the first time.</summary>
    protected void ExplainOnce(string key)
    {
        if (Store.Main.GetBool(key)) return;
        Store.Main.Set(key, true);
        Store.Main.Save();
        Explain(key);
    }

    protected override void Draw() { }
}

/// <summary>Words that explain something, in a window over the screen.</summary>
public static class ClanInfo
{
    /// <param name="header">The key of the window's title.</param>
    /// <param name="text">The key of the words below it.</param>
    public static void Show(string header, string text) => Garage.Overlay.Open(header, 900, close =>
    [
        Kit.Text(ClanLabels.Say(text), color: Theme.Muted).WithClanSigns().Wrapped(),
        Kit.MainButton(ClanLabels.Say("clanGotIt"), close, "Got it"),
    ]);
}

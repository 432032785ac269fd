using Orvo.Game.Base;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

// Screens that others draw over the garage, such as the shop with pages of its own. The garage gives them a header and keeps their numbers, so
// that everybody knows.
public sealed partial class UiController
{
    /// <summary>Lays a screen over the one that is open, until <see cref="EndExternalScreen"/>.</summary>
    /// <param name="preserveState">Also pop-ups stay open below.</param>
    /// <param name="content">
    /// What is shown below the header. Steps back go to it first, if it is <see cref="ITakesBack"/>. Without it, the others draw where they like
    /// and bring a way back of their own.
    /// </param>
    public void BeginExternalScreen(int legacyScreenID, bool preserveState, Component? content = null)
    {
        if (!preserveState) PrepareForExternalScreen();
        Cover();
        Front.Invite(content);
        ShowHeader(null);
        UpdateExternalScreen(legacyScreenID);
    }

    /// <summary>Closes what lies over the screen.</summary>
    public void PrepareForExternalScreen()
    {
        while (Front.TakeBack())
        {
        }
    }

    /// <summary>Another of those screens is on top; 0 is none of the garage's concern.</summary>
    public void UpdateExternalScreen(int legacyScreenID)
    {
        if (legacyScreenID == ScreenId.None) return;
        var from = currentScreenID;
        currentScreenID = legacyScreenID;
        if (Front.IsForeign) ShowHeader();
        Announce(from);
    }

    /// <summary>The screen below is there again as it was left: scrolled as far, with the same part on the car.</summary>
    public void EndExternalScreen()
    {
        if (Front.IsForeign) Uncover();
        else layers.Take(depth).LastOrDefault(static layer => layer.IsForeign)?.HasEnded = true;
    }
}

using Orvo.Game.Base;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

// Screens that others draw over the garage, such as the shop with pages of its own. The garage only keeps their numbers, so that everybody knows.
public sealed partial class UiController
{
    /// <param name="preserveState">What is open below stays as it is, and is shown again afterwards.</param>
    public void BeginExternalScreen(int legacyScreenID, bool preserveState)
    {
        if (!preserveState) PrepareForExternalScreen();
        ResetUI();
        UpdateExternalScreen(legacyScreenID);
    }

    /// <summary>Closes what lies over the screen.</summary>
    public void PrepareForExternalScreen()
    {
        foreach (var part in parts.Values)
            if (part.Object.Active && part is ITakesBack over) over.TakeBack();
    }

    /// <summary>Another of those screens is on top; 0 is none of the garage's concern.</summary>
    public void UpdateExternalScreen(int legacyScreenID)
    {
        if (legacyScreenID == ScreenId.None) return;
        var from = currentScreenID;
        currentScreenID = legacyScreenID;
        Announce(from);
    }
}

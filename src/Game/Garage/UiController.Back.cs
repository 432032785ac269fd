using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

// The way back.
public sealed partial class UiController
{
    /// <summary>Who has no car yet can't go back from the cars to the first screen.</summary>
    private bool HasNoWayBack => currentScreenID == ScreenId.CarShop && !HasCar && Identity.Now.IsLoaded;

    public void BackButtonClick()
    {
        Log.Info("Back button click");
        if (!Front.TakeBack()) GoBack();
    }

    private void GoBack()
    {
        if (depth > 0)
        {
            Uncover();
            return;
        }
        if (HasNoWayBack)
        {
            ShowBuyCarNotification();
            return;
        }
        if (currentScreenID == ScreenId.ClubMembership) ForgetWayToClub();
        SwitchScreen(uiStack.TryPop(out var target) ? target : ScreenId.Main, null, pushToStack: false);
    }

    /// <summary>Who has just bought a car goes on from the garage, not through the shop again.</summary>
    public void BackButtonClickAfterCarPurchase()
    {
        if (currentScreenID != ScreenId.AfterCarPurchase)
        {
            BackButtonClick();
            return;
        }
        uiStack.Clear();
        SwitchScreen(ScreenId.Main);
    }

    /// <summary>Whoever has gone somewhere for good does not come back by the same way.</summary>
    internal void ForgetWay(int screens)
    {
        while (screens-- > 0 && uiStack.TryPop(out _)) { }
    }

    // Who came to the club by way of a locked part would only meet the same lock.
    private void ForgetWayToClub()
    {
        foreach (var screen in (ReadOnlySpan<int>)[ScreenId.TuningItems, ScreenId.TuningGroups])
            if (uiStack.TryPeek(out var top) && top == screen) uiStack.Pop();
        if (uiStack.TryPeek(out var last) && last is ScreenId.ClubMembership or ScreenId.Paint) uiStack.Pop();
    }
}

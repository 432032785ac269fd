using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

// The way back.
public sealed partial class UiController
{
    /// <summary>A player without a car can't leave the car shop.</summary>
    private bool HasNoWayBack => currentScreenID == ScreenId.CarShop && !HasCar && Identity.Now.IsLoaded;

    public void BackButtonClick()
    {
        Log.Info("Back button click");
        if (!Front.TakeBack()) GoBack();
    }

    private void GoBack()
    {
        // A screen that lies over others closes, and the one below it is seen again.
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
        SwitchScreen(uiStack.TryPop(out var target) ? target : ScreenId.Main, null, pushToStack: false);
    }

    /// <summary>A player who has just bought a car goes on from the garage, not through the shop again.</summary>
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

    /// <summary>Takes the last screens off the way back, when the player has left them for good.</summary>
    internal void ForgetWay(int screens)
    {
        while (screens-- > 0 && uiStack.TryPop(out _)) { }
    }
}

using Orvo.Game.Base;

namespace Orvo.Game.Garage;

// The way back.
public sealed partial class UiController
{
    public void BackButtonClick()
    {
        Log.Info("Back button click");
        if (currentScreenID == ScreenId.CarShop && !HasCar)
        {
            ShowBuyCarNotification();
            return;
        }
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
}

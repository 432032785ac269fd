using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage;

// Screens that the player may not open. This is decided before the present screen is hidden.
public sealed partial class UiController
{
    private const float LongMessageSeconds = 6;

    private static bool HasCar => CarPark.Now.Cars.Count > 0;

    /// <summary>Tells which clans lend the car in the garage.</summary>
    public void SorryNoClanAvailable()
    {
        if (CarPark.Now.Current is { } car && Locks.Of(car.carId, LockedBy.Clan) is { Hint: { } hint }) AnimationManager.instance?.ShowPopUpMessage(hint);
    }

    /// <summary>Whether the club or the clan has locked one of the player's cars. If so, he is told.</summary>
    internal static bool IsLocked(CarInfo car)
    {
        if (Locks.OfOwnCar(car.carId) is not { } locked) return false;
        instance?.Explain(locked);
        return true;
    }

    public void SorryNoSubscription()
    {
        SwitchScreen(ScreenId.ClubMembership);
        PlayError();
    }

    /// <summary>Leads to the tool that is missing.</summary>
    public void SorryNoExtension(GarageExtension ext)
    {
        SwitchScreen(ScreenId.Extensions, ext.ToString());
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey($"NoExt{(int)ext + 1}"), LongMessageSeconds);
        PlayError();
    }

    /// <summary>Tells a player without a car that he needs one first. Newcomers are invited to drive before they buy.</summary>
    public static void ShowBuyCarNotification()
    {
        var isNew = LearningController.CurrentStep == LearningStep.NewPlayer;
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(isNew ? "raceFirst" : "stCar"));
        PlayError();
    }

    /// <summary>Whether the player may not open a screen. If so, he is told why.</summary>
    private bool Refuses(int screen)
    {
        switch (screen)
        {
            case ScreenId.Extensions or ScreenId.RoomList or ScreenId.Details or ScreenId.WheelsWorkshop or ScreenId.WheelAlignment when !HasCar:
                ShowBuyCarNotification();
                return true;
            case ScreenId.WheelAlignment or ScreenId.Service or ScreenId.Plate or ScreenId.WheelsWorkshop when IsKeptBy(LockedBy.Clan):
                SorryNoClanAvailable();
                return true;
            case ScreenId.WheelAlignment or ScreenId.Service or ScreenId.Plate or ScreenId.WheelsWorkshop when IsKeptBy(LockedBy.Club):
                SorryNoSubscription();
                return true;
            case ScreenId.ClubMembership when !MoneyOffers.AreShown && Passes.Now.Membership?.status != true:
                AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey(MoneyOffers.AreSold ? "clubHidden" : "clubNotSold"), LongMessageSeconds);
                PlayError();
                return true;
            case ScreenId.ClubDrone when Passes.Now.Membership?.status != true:
                SorryNoSubscription();
                return true;
            case ScreenId.WheelAlignment when Identity.Now.TutorialStep == PlayfabController.Settled && Lacks(GarageExtension.AlignmentStand):
                SorryNoExtension(GarageExtension.AlignmentStand);
                return true;
            case ScreenId.WheelsWorkshop when Lacks(GarageExtension.BalancingStand):
                SorryNoExtension(GarageExtension.BalancingStand);
                return true;
            default:
                return false;
        }

        // Wheels can be tried on a locked car, too, but the player is not sent to buy the workshop's tool for it.
        bool IsKeptBy(LockedBy owner) => CarPark.Now.Current is { } car && Locks.Of(car.carId, owner) is not null
            && (screen != ScreenId.WheelsWorkshop || Lacks(GarageExtension.BalancingStand));
        static bool Lacks(GarageExtension tool) => !CarPark.Now.Extensions.Contains(tool);
    }

    private static void PlayError() => SoundManager.instance?.PlayClip(Data.OrvoSettings.Instance.errorClip);
}

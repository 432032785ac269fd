using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>
/// Tells once a run that there is a pass for the event, to those who have earned points in it and come back from a drive: whoever starts the game may have a
/// friend who waits. Who has the pass, or has just looked at it, is left alone.
/// </summary>
[OnScreens(ScreenId.Main)]
public sealed class EventBanner : Component, IScreenPart
{
    private static bool isBack, isKnown;

    static EventBanner() => Loop.Restarted += static () => isBack = isKnown = false;

    /// <summary>It opens with the garage's main screen: other offers wait for another time.</summary>
    public static bool IsDue => isBack && !isKnown && MoneyOffers.AreShown && Identity.Now.TutorialStep == PlayfabController.Settled
        && !EventService.HasPremium && EventService.CurrentPoints > 0;

    /// <summary>The player has seen what the pass gives.</summary>
    public static void NoteVisit() => isKnown = true;

    public void Open(ScreenVisit visit) => UiController.instance?.Offer(static () => IsDue && EventService.TryGetCurrentEventDetail(out _), Show);

    public static void Offer(SpecialEvent running) => Overlay.Open(running.ToString(), 1140, static close =>
    [
        EventPassOffer.Make(() =>
        {
            close();
            UiController.instance?.SwitchScreen(ScreenId.EventPass);
        }),
    ]);

    // The roulettes' hall is no drive.
    protected override void OnDestroyed() => isBack |= !InPlaceSceneLoader.IsLoading;

    private static void Show()
    {
        if (!EventService.TryGetCurrentEventDetail(out var running)) return;
        NoteVisit();
        Offer(running.Event);
    }
}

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
/// Offers the event's pass, once a run of the game, to players who have points in the event and come back to the garage from a drive. Not at the
/// start of the game, when a friend may be waiting, and not to players who have the pass or have looked at it since.
/// </summary>
[OnScreens(ScreenId.Main)]
public sealed class EventBanner : Component, IScreenPart
{
    private static bool hasDriven, hasSeenPass;

    static EventBanner() => Loop.Restarted += static () => hasDriven = hasSeenPass = false;

    /// <summary>This offer will open with the garage's main screen, so that other offers have to wait.</summary>
    public static bool IsDue => hasDriven && !hasSeenPass && MoneyOffers.AreShown && Identity.Now.TutorialStep == PlayfabController.Settled
        && !EventService.HasPremium && EventService.CurrentPoints > 0;

    /// <summary>The player has seen what the pass gives.</summary>
    public static void NoteVisit() => hasSeenPass = true;

    public void Open(ScreenVisit visit) => UiController.instance?.Offer(static () => IsDue && EventService.TryGetCurrentEventDetail(out _), Show);

    public static void Offer(SpecialEvent running) => Overlay.Open(running.ToString(), 1140, static close =>
    [
        EventPassOffer.Make(() =>
        {
            close();
            UiController.instance?.SwitchScreen(ScreenId.EventPass);
        }),
    ]);

    // The garage ends here. The player leaves it for a drive, unless the hall of the roulettes is loading in its place.
    protected override void OnDestroyed() => hasDriven |= !InPlaceSceneLoader.IsLoading;

    private static void Show()
    {
        if (!EventService.TryGetCurrentEventDetail(out var running)) return;
        NoteVisit();
        Offer(running.Event);
    }
}

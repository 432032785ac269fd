using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>Tells once a run that there is a pass for the event, to those who have earned points in it. Who has the pass is left alone.</summary>
[OnScreens(ScreenId.Main)]
public sealed class EventBanner : Component, IScreenPart
{
    private const float SecondsToLookRound = 1.5f;

    private static bool wasShown;

    static EventBanner() => Loop.Restarted += static () => wasShown = false;

    /// <summary>It opens with the garage's main screen: other offers wait for another time.</summary>
    public static bool IsDue => !wasShown && MoneyOffers.AreShown && PlayfabController.TS == PlayfabController.Settled && !EventService.HasPremium && EventService.CurrentPoints > 0;

    // After the news of a version, and whatever else opens at the start.
    public void Open(ScreenVisit visit) => StartRoutine(Show());

    private IEnumerator Show()
    {
        yield return Wait.Seconds(SecondsToLookRound);
        yield return Overlay.IsClear;
        if (!IsDue || !EventService.TryGetCurrentEventDetail(out var running)) yield break;
        wasShown = true;
        Overlay.Open(running.Event.ToString(), 1140, static close =>
        [
            EventPassOffer.Make(() =>
            {
                close();
                UiController.instance?.SwitchScreen(ScreenId.EventPass);
            }),
        ]);
    }
}

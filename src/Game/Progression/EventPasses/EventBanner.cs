using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>Tells once a run that there is a pass for the event. Newcomers, and who has the pass, are left alone.</summary>
[OnScreens(ScreenId.Main)]
public sealed class EventBanner : Component, IScreenPart
{
    private const float SecondsToLookRound = 1.5f;

    private static bool wasShown;

    private IDisposable? coming;

    static EventBanner() => Loop.Restarted += static () => wasShown = false;

    // After the news of a version, and whatever else opens at the start.
    public void Open(ScreenVisit visit) => coming = After(SecondsToLookRound, Show);

    protected override void OnDisabled() => coming?.Dispose();

    private void Show()
    {
        if (wasShown || PlayfabController.TS != PlayfabController.Settled || EventService.HasPremium
            || !EventService.TryGetCurrentEventDetail(out var running)) return;
        wasShown = true;
        Component window = null!;
        window = Window(LocalizationService.Instance.GetTextByKey(running.Event.ToString()), Close, 1360, EventPassOffer.Make(() =>
        {
            Close();
            UiController.instance?.SwitchScreen(ScreenId.EventPass);
        })).Fill(-UiController.Side, -UiController.Above, -UiController.Side, -UiController.Bottom);
        this.Holds(window);

        void Close() => window.Object.Destroy();
    }
}

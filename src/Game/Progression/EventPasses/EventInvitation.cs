using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>A small badge with the time that a special event still runs. A press opens a window that says what runs and how it is played.</summary>
public sealed class EventInvitation : Component
{
    private const float Width = 800;

    private Label badge = null!, left = null!;
    private Component? window;

    public static EventInvitation Make()
    {
        var button = CardButton(name: "Event's time", gap: 4, padding: (18, 12)).Size(124, 124);
        var made = button.Object.Add<EventInvitation>();
        button.Clicked.Bind(_ => made.Open());
        return made.Holds(Sign(Icon.Gift, Theme.Title, Theme.Event), made.badge = Text(size: Theme.Small, align: Align.Middle));
    }

    protected override void OnEnabled() => StartRoutine(Count());

    protected override void OnDisabled() => window.Alive()?.Object.Destroy();

    private void Open()
    {
        // Reported under this name whichever event runs.
        PlayfabController.ReportAppMetricaEvent("AprilEvent2025", "ClickEventPreview", "Click");
        var running = ServerRules.Now.SpecialEvent;
        window = Overlay.Open(running.ToString(), Width, _ =>
        [
            Sign(Icon.Gift, 120, Theme.Event),
            Text(align: Align.Middle).Wrapped().Says(EventService.HowKey(running)),
            left = Text(color: Theme.Muted, align: Align.Middle),
        ]);
        Write();
    }

    private IEnumerator Count()
    {
        while (ServerRules.Now.SpecialEventEnd > OnlineServices.Now)
        {
            Write();
            yield return Wait.Seconds(1);
        }
        Object.Active = false;
    }

    private void Write()
    {
        var time = ServerRules.Now.SpecialEventEnd?.ToTimerText() ?? "";
        badge.Text = time;
        if (window.Alive() is not null) left.Text = $"{LocalizationService.Instance.GetTextByKey("left")} {time}";
    }
}

using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Progression.EventPasses;

/// <summary>A small badge with the time that a special event still runs. Pressed, it opens a panel that says what runs and how it is played, until that is pressed.</summary>
public sealed class EventInvitation : Component, IEventPreview
{
    private const float PanelWidth = 720;

    private Label badge = null!, left = null!;
    private Component panel = null!;

    public Component Preview => this;

    public static EventInvitation Make()
    {
        var button = CardButton(name: "Event's time", gap: 4, padding: (18, 12)).Size(124, 124);
        var made = button.Object.Add<EventInvitation>();
        button.Clicked.Bind(_ => made.Open());
        Current<IEventPreview>.It = made;
        return made.Holds(Sign(Icon.Gift, Theme.Title, Theme.Event), made.badge = Text(size: Theme.Small, align: Align.Middle));
    }

    protected override void OnEnabled() => StartRoutine(Count());

    private void Open()
    {
        PlayfabController.ReportAppMetricaEvent("AprilEvent2025", "ClickEventPreview", "Click");
        if (panel.Alive() is not null) return;
        var card = CardButton(() => panel.Object.Destroy(), "Event's panel", 16, 60).Pin(Place.Middle).Appears();
        var running = ServerRules.Now.SpecialEvent;
        Transform.Root.Object.Get<Rect>()!.Holds(panel = card.Holds(
            Sign(Icon.Gift, 120, Theme.Event),
            Title(align: Align.Middle).Says(running.ToString()),
            Text(align: Align.Middle).Wrapped().Width(PanelWidth).Says(EventService.HowKey(running)),
            left = Text(color: Theme.Muted, align: Align.Middle)));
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
        if (panel.Alive() is not null) left.Text = $"{LocalizationService.Instance.GetTextByKey("left")} {time}";
    }
}

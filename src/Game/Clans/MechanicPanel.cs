using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>How long the clan's mechanic still works; hidden while he doesn't. A press leads to where he is hired.</summary>
internal sealed class MechanicPanel : LiveView
{
    private readonly Label left = Text(size: Theme.Small, color: Theme.Muted, name: "Time left");
    private Component panel = null!;

    private static ReadOnlyReactiveProperty<Clan?> Own => SocialServices.Now.Clan.UserClan;

    public static MechanicPanel Make(float width, float height)
    {
        var made = Area(width, height, "Mechanic").Object.Add<MechanicPanel>();
        made.panel = CardButton(static () => UiController.instance?.SwitchScreen(ScreenId.ClanMechanic), "The clan's mechanic", padding: 0).Fill().Hidden().Holds(
            Row(16, (16, 0)).Fill().Holds(Sign(Icon.Tools, Theme.Caption), Text().Says("clanMechanic").Grow(), made.left));
        var back = made.panel.Object.Get<Image>()!;
        (back.Color, back.Edge, back.Border) = (Theme.Panel, Theme.GlassEdge, 1.5f);
        return made.Holds(made.panel);
    }

    protected override void OnWake()
    {
        Follow(Own.Select(static clan => clan?.Mechanic.AsUnitObservable() ?? Observable.Return(Unit.Default)).Switch());
        Follow(Observable.Interval(TimeSpan.FromSeconds(1), Streams.RealTime));
    }

    protected override void Draw()
    {
        var mechanic = Own.CurrentValue?.Mechanic.Value;
        panel.Object.Active = mechanic?.IsActive(OnlineServices.Now) == true;
        if (panel.Object.Active) left.Text = mechanic!.Period!.Value.EndDate.ToTimerText();
    }
}

using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>A player's row in the window of reports. A press on it offers the reasons.</summary>
public sealed class PlayerReportLabel : Component
{
    public const int DaysOfNewcomers = 30;

    private Label _nickname = null!;
    private Image _selection = null!;
    private Button _cheatingButton = null!, _bullyingButton = null!;
    private bool _newPlayer;

    /// <param name="state">The row is picked, and offers the reasons.</param>
    public void ChangeState(bool state)
    {
        _selection.Edge = state ? Theme.Accent : Theme.Line;
        _nickname.Color = state ? Theme.Text : Theme.Muted;
        _cheatingButton.Object.Active = state && _newPlayer;
        _bullyingButton.Object.Active = state;
    }

    /// <param name="isNew">Only new accounts can be reported for cheating.</param>
    internal static PlayerReportLabel Make(ReportSystemManager manager, string nickname, string playfabId, bool isNew)
    {
        var made = Row(12, new Edges(24, 8, 12, 8), name: "PlayerReportLabel").Height(80).On(Theme.Raised, Theme.CardRadius, 2, catches: true)
            .Object.Add<PlayerReportLabel>();
        made._newPlayer = isNew;
        made._selection = made.Object.Get<Image>()!;
        made.Object.Add<Button>().Clicked.Bind(_ => manager.ChangePlayerReportLabelState(made));
        made.Holds(
            made._nickname = Text(nickname).With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)).Height(64).Grow(),
            made._cheatingButton = Reason(ReportReason.Cheating),
            made._bullyingButton = Reason(ReportReason.Bullying));
        made.ChangeState(false);
        // Names are dimmed only while another row is picked.
        made._nickname.Color = Theme.Text;
        return made;

        Button Reason(ReportReason reason) => Button("", () => manager.ReportPlayer(nickname, playfabId, reason), reason.ToString()).Says(reason.ToString());
    }
}

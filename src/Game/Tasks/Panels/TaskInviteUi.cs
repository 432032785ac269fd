/*
 * Runs an invitation card whose bar empties by the real clock and which hides itself when the time
 * is up. Make builds it hidden, and Open fills it and starts the countdown. The buttons only raise
 * events; they swap places when the owner answers with UpdateJoined.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>
/// An invitation over the road: how long it is open, and how many have accepted. Nothing in the game opens it: invitations stand in the chat, as
/// <see cref="ChatInviteButton"/>.
/// </summary>
public sealed class TaskInviteUi : Component
{
    private Label _taskIcon = null!, _title = null!, _players = null!;
    private Component _join = null!, _cancelJoin = null!;
    private Progress _remainFill = null!;
    private int _maximumPlayers;
    private double _end;
    /// <summary>
    /// Divisor of the bar, which Open keeps at 0.01 or more so that OnFrame does not divide by
    /// zero.
    /// </summary>
    private float _seconds = 1;

    public event Action? OnJoinClicked;
    public event Action? OnCancelJoinClicked;

    public static TaskInviteUi Make()
    {
        var made = Column(10, (24, 18), name: "Task invitation").OnPanel().Width(460).Object.Add<TaskInviteUi>();
        return made.Holds(
            Row(12).Holds(made._taskIcon = Sign(Icon.Flag, Theme.Caption), made._title = Title("", Theme.Normal).Grow(), made._players = Title("", Theme.Caption)),
            made._join = MainButton("", () => made.OnJoinClicked?.Invoke(), "Join the task").Says("acceptTask"),
            made._cancelJoin = Button("", () => made.OnCancelJoinClicked?.Invoke(), "Leave the task").Says("cancel").Hidden(),
            made._remainFill = Progress(1, height: 12)).Hidden();
    }

    public void Open(TaskConfig invited, float seconds)
    {
        (_taskIcon.Text, _title.Text, _maximumPlayers) = (invited.TaskIcon, invited.KindName, invited.maxPlayers);
        (_seconds, _end) = (Math.Max(seconds, 0.01f), Clock.RealTime + seconds);
        // Has to follow the assignment of _maximumPlayers, which the text includes: for four
        // players it reads "1/4".
        UpdatePlayersCount(1);
        UpdateJoined(false);
        Object.Active = true;
    }

    public void UpdatePlayersCount(int currentPlayers) => _players.Text = $"{currentPlayers}/{_maximumPlayers}";

    public void UpdateJoined(bool joined) => (_join.Object.Active, _cancelJoin.Object.Active) = (!joined, joined);

    /// <summary>
    /// With 20 seconds given and 5 gone, 15 / 20 fills 0.75 of the bar. Running out raises no
    /// event.
    /// </summary>
    protected override void OnFrame()
    {
        var left = (float)(_end - Clock.RealTime);
        _remainFill.Value = left / _seconds;
        if (left <= 0) Object.Active = false;
    }
}

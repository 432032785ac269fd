using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>Offers a second try after a failed task, for some seconds.</summary>
public sealed class RestartTaskPanel : Component
{
    private Progress _remainFill = null!;
    private Action? restart, _onTimerCompleted;
    private Routine? _timing;

    public bool IsTiming => _timing is { IsDone: false };

    /// <param name="restarted">What the button does.</param>
    public void Show(float seconds, Action restarted)
    {
        Hide();
        restart = restarted;
        Object.Active = true;
        // The match runs the timer, which must go on while the driving screen is hidden.
        _timing = GameManager.Instance!.StartRoutine(Timing(seconds));
    }

    public void Hide()
    {
        _timing?.Stop();
        (_timing, _onTimerCompleted, Object.Active) = (null, null, false);
    }

    /// <summary>Runs when the time is up, and not when the player tries again.</summary>
    public void AddToTimerCompleted(Action action) => _onTimerCompleted += action;

    internal static RestartTaskPanel Make()
    {
        var made = Column(10, (24, 18), name: "Try again").OnPanel().Width(460).Object.Add<RestartTaskPanel>();
        return made.Holds(
            Row(12).Holds(
                KeyCaps.AtHand(InputManager.Game.Actions.StartTask),
                MainButton("", () => made.restart?.Invoke(), "Restart the task").Says("tryTaskAgain").Grow()),
            made._remainFill = Progress(1, height: 12));
    }

    protected override void OnEnabled() => InputManager.Game.Actions.StartTask.GoesFirst = true;
    protected override void OnDisabled() => InputManager.Game.Actions.StartTask.GoesFirst = false;

    protected override void OnFrame()
    {
        if (UIObject.instance?.Hears(InputManager.Game.Actions.StartTask) == true) restart?.Invoke();
    }

    private IEnumerator Timing(float seconds)
    {
        for (var left = seconds; left > 0; left -= Clock.FrameTime)
        {
            _remainFill.Value = left / seconds;
            yield return null;
        }
        var completed = _onTimerCompleted;
        Hide();
        completed?.Invoke();
    }
}

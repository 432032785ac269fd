using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;

namespace Orvo.Game.Garage;

/// <summary>What is new in this version, over the whole window.</summary>
[OnScreens(ScreenId.UpdateLog)]
public sealed class UpdateLogScreen : Component, IScreenPart
{
    private const int Pages = 3;

    private UpdateLogController log = null!;

    public void Open(ScreenVisit visit)
    {
        log.Object.Active = true;
        log.ShowUpdateLog();
    }

    protected override void OnWake()
    {
        log = UpdateLogController.Make([.. Enumerable.Range(0, Pages)
            .Select(static page => new UpdateLogNews($"updateLogTitle{page}", $"updateLogText{page}"))]);
        log.OnClosed += () =>
        {
            // It also closes when another screen takes its place, or this one in another language.
            if (Running) UiController.instance?.BackButtonClick();
        };
        this.Holds(log.Fill(-UiController.Side, -UiController.Above, -UiController.Side, -UiController.Bottom));
    }
}

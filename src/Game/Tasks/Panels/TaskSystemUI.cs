using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Tasks.Panels;

/// <summary>The panels of the street's tasks on the driving screen: one for each kind, made when it is first needed.</summary>
public sealed class TaskSystemUI : Component
{
    private readonly Dictionary<Type, TaskInfoPanel> panels = [];

    public TaskInfoPanel? CurrentTaskInfoPanel { get; private set; }
    public TaskNotification TaskNotification { get; private set; } = null!;
    public RestartTaskPanel? RestartTaskPanel { get; private set; }

    /// <summary>Made when it is first asked for, which nothing in the game does.</summary>
    public TaskInviteUi? TaskInviteUi
    {
        get
        {
            if (field is null && UIObject.instance is { } hud) hud.gameUI.Get<Rect>()!.Holds(field = TaskInviteUi.Make().Pin(Place.Top, 0, -120).QuietOnRoad(0.9f, 0.75f));
            return field;
        }
    }

    /// <param name="buttonInvokable">Whether the player may take the task. While its party gathers, the panel only tells about it.</param>
    public void UpdateTaskInfoPanel(TaskConfig taskConfig, bool buttonInvokable)
    {
        if (UIObject.instance is not { } hud) return;
        DisableAllTaskInfoPanels();
        if (!panels.TryGetValue(taskConfig.GetType(), out var panel))
        {
            panel = panels[taskConfig.GetType()] = taskConfig.MakeInfoPanel();
            hud.activityUI.Holds(panel);
        }
        CurrentTaskInfoPanel = panel;
        panel.Object.Active = true;
        panel.UpdatePanel(taskConfig);
        panel.SetBeginTaskButtonEnabled(buttonInvokable);
    }

    public void DisableAllTaskInfoPanels()
    {
        CurrentTaskInfoPanel?.Object.Active = false;
        CurrentTaskInfoPanel = null;
    }

    protected override void OnWake()
    {
        if (UIObject.instance is not { } hud) return;
        hud.gameUI.Get<Rect>()!.Holds(
            TaskNotification = TaskNotification.Make().Pin(Place.Bottom, 0, 230).Hidden(),
            RestartTaskPanel = RestartTaskPanel.Make().Pin(Place.Bottom, 0, 230).Hidden());
    }
}

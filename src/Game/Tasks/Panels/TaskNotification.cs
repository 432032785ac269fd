/*
 * Shows a task's name and description as a banner in the task's colour. Make keeps the panel's own
 * Image so that Show can tint its edge, and the banner stays until the caller runs Hide.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>Says in large letters what begins now, and what to do in it.</summary>
public sealed class TaskNotification : Component
{
    private Label name = null!, description = null!;
    private Image background = null!;

    public void Show(string taskName, string taskDescription, Color color)
    {
        (name.Text, description.Text, background.Edge) = (taskName, taskDescription, color);
        // Lightens the name against the edge: a channel of 0.2 becomes 0.2 + 0.35 * 0.8 = 0.48.
        name.Color = Color.Lerp(color, Color.White, 0.35f);
        this.FadeIn();
    }

    public void Hide() => this.FadeOut();

    internal static TaskNotification Make()
    {
        var made = Column(4, (40, 20), across: Align.Middle, name: "Task begins").On(Theme.Panel, Theme.CardRadius, 3).Object.Add<TaskNotification>();
        made.background = made.Object.Get<Image>()!;
        made.background.Lean = Theme.Lean;
        return made.Holds(made.name = Title("", Theme.Title, align: Align.Middle), made.description = Text("", Theme.Normal, align: Align.Middle));
    }
}

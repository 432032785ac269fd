using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Match.Skills;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>The one trick that a challenge asks for: its points or its next stage, and how near it is. It is green while the trick counts.</summary>
public sealed class SkillsDriftPanel : DrivingPanel
{
    private Label DriftPoints = null!, sign = null!;
    private Image MultiplierProgress = null!;
    private DriveSkillsHandler? tricks;
    private bool hasPulsed;

    /// <summary>Shows how well the player's car is doing the trick.</summary>
    /// <param name="icon">The trick's sign of the icon font.</param>
    public void Follow(DriveSkillsHandler car, string icon)
    {
        (tricks, sign.Text, hasPulsed) = (car, icon, false);
        SetActive(true);
    }

    /// <summary>Shows a value that does not come from a trick.</summary>
    /// <param name="isDone">The player does what is asked for: everything turns green.</param>
    public void Show(string icon, string text, float fill, bool isDone)
    {
        (tricks, sign.Text, DriftPoints.Text, MultiplierProgress.Amount) = (null, icon, text, fill);
        MultiplierProgress.Color = sign.Color = DriftPoints.Color = isDone ? Theme.Good : Theme.Accent;
        if (!IsActive) SetActive(true);
    }

    internal static SkillsDriftPanel Make()
    {
        var made = New<SkillsDriftPanel>("Trick").Size(560, 130).Hidden();
        return made.Holds(
            SeatPlate(),
            Row(24, along: Align.Middle).Height(96).Fill(bottom: 34).Holds(
                made.sign = Sign(Icon.Star, Theme.Title, Theme.Accent),
                made.DriftPoints = Title("0", Theme.Big, Theme.Text, Align.Middle).Shadowed()),
            Shape(HudLook.Glass, name: "Way").With(static bar => bar.Lean = Theme.Lean).Size(500, 14).Pin(Place.Bottom).Holds(
                made.MultiplierProgress = Shape(Theme.Accent, name: "Fill").With(static bar => (bar.Way, bar.Lean, bar.Amount) =
                    (FillWay.Right, Theme.Lean, 0)).Fill()));
    }

    protected override void OnFrame()
    {
        if (tricks.Alive() is not { } now) return;
        (DriftPoints.Text, MultiplierProgress.Amount) = (now.CurrentSkillPoints, now.CurrentProgressFill);
        DriftPoints.Color = now.isDone ? Theme.Good : Theme.Text;
        MultiplierProgress.Color = sign.Color = now.isDone ? Theme.Good : Theme.Accent;
        if (now.NeededStartAnimation && !hasPulsed) DriftPoints.Pulse(1.3f);
        hasPulsed = now.NeededStartAnimation;
    }
}

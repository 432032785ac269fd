/*
 * Shows drift points as text over a bar, on the car's left canvas. Build makes the label and the
 * bar; the setters only write to them, and the caller decides on text, fill and colour. Switching
 * the panel on or off puts the bar back to its normal colour.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>
/// The points of the drift that is being driven, and how near the next combo is. No match shows this panel: there DriftPanel tells them on the screen.
/// </summary>
public sealed class DriftUIPanelLocalPlayer : CarUIPanel
{
    public enum ScoreLineColor { Normal, ReadyForCombo }

    private Image progressBarImage = null!;
    private Label driftPointsValue = null!;

    /// <summary>
    /// Both colours are read when SetProgressBarColor runs, so a new value shows only from the next
    /// call on.
    /// </summary>
    public Color readyForComboColor = Theme.Gold;
    public Color normalColor = Theme.Text;

    public override void Init(IRoomCar lerpCar)
    {
        base.Init(lerpCar);
        HangOn(CarUI.LeftCanvas);
    }

    public override void SetActive(bool value)
    {
        // Compared before the base call, which changes Object.Active. Repeating the same value
        // keeps the colour, so a bar that is ready for a combo stays so.
        if (value != Object.Active) SetProgressBarColor(ScoreLineColor.Normal);
        base.SetActive(value);
    }

    public void SetDriftPoints(string points) => driftPointsValue.Text = points;

    public void SetProgressbarFillAmount(float value) => progressBarImage.Amount = value;

    public void SetProgressBarColor(ScoreLineColor color)
    {
        if (color == ScoreLineColor.Normal) progressBarImage.Color = normalColor;
        if (color == ScoreLineColor.ReadyForCombo) progressBarImage.Color = readyForComboColor;
    }

    internal static void Build(DriftUIPanelLocalPlayer made)
    {
        // The bar lies 3 units inside its track on each side, 374 by 12 in a track of 380 by 18,
        // and starts empty.
        made.Size(420, 190).Pin(Place.Middle).Holds(
            made.driftPointsValue = Title("", 96, align: Align.Middle, name: "points").Pin(Place.Middle, 0, -6).Shadowed(),
            Shape(Theme.Ink.WithAlpha(0.7f), 4, "track").Size(380, 18).Pin(Place.Bottom, 0, 12).Holds(
                made.progressBarImage = Shape(Theme.Text, 3, "bar").Fill(3, 3, 3, 3).With(static bar => (bar.Way, bar.Amount) = (FillWay.Right, 0))));
    }
}

using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>A panel of the driving screen that is there while it has something to tell.</summary>
public abstract class DrivingPanel : Component
{
    public bool IsActive => Object.ActiveInTree;

    public virtual void SetActive(bool shown) => Object.Active = shown;

    /// <summary>A plate behind the panel's numbers. It is seen only from the driver's seat, where they would otherwise mix with the instruments.</summary>
    protected static Image SeatPlate() => Shape(Color.Clear, Theme.CardRadius, "Seat plate").And<Image, PlateInSeat>().Fill(top: -48);

    private sealed class PlateInSeat : Component
    {
        protected override void OnViewFrame() => Object.Get<Image>()!.Color = Tarvo_Camera.Inside is null ? Color.Clear : HudLook.NumberGlass;
    }
}

/// <summary>The drift of the moment: its points, what they are multiplied by, and how near the next multiplier is.</summary>
public sealed class DriftPanel : DrivingPanel
{
    private static readonly CacheIntString Points = new(static points => points, static points => RollingNumber.Grouped(points), initMin: 0, initMax: 1, initStep: 1);
    private static readonly CacheIntString Multipliers = new(static times => times, static times => "x" + times, initMin: 0, initMax: 20, initStep: 1);

    private Label DriftPoints = null!, Multiplier = null!;
    private Image MultiplierProgress = null!, wave = null!;
    private Tween? waves;

    public void UpdateValues(int driftPoints, int multiplier, float multiplierProgress)
    {
        DriftPoints.Text = Points[driftPoints];
        Multiplier.Text = Multipliers[multiplier];
        MultiplierProgress.Amount = multiplierProgress;
    }

    /// <param name="forcedReset">Back to the panel's own colour.</param>
    public void SetMultiplierProgressbarColor(Color color, bool forcedReset) => MultiplierProgress.Color = forcedReset ? Theme.Accent : color;

    public void PlayDriftPointsAnimation()
    {
        if (IsActive) DriftPoints.Pulse(1.3f);
    }

    public void PlayMultiplierAnimation()
    {
        PlayDriftPointsAnimation();
        if (IsActive) Multiplier.Pulse(1.5f);
    }

    /// <summary>Rings run outwards from the multiplier: it is about to grow.</summary>
    public void PlayMultiplierWaveAnimation(float animationTime)
    {
        StopMultiplierWaveAnimation();
        if (!IsActive) return;
        const int Rings = 3;
        waves = Tween.Run(animationTime / Rings, t =>
        {
            wave.Transform.LocalScale = new Vector3(new Vector2(1 + 0.3f * t), 1);
            wave.Edge = Theme.Accent.WithAlpha(1 - t);
        }, this).Repeat(Rings).Then(StopMultiplierWaveAnimation);
    }

    public void StopMultiplierWaveAnimation()
    {
        waves?.Stop();
        waves = null;
        wave.Edge = Theme.Accent.WithAlpha(0);
    }

    internal static DriftPanel Make(string name)
    {
        var made = New<DriftPanel>(name).Size(560, 150).Hidden();
        // When they pulse, the points grow to the left and the multiplier to the right.
        return made.Holds(
            SeatPlate(),
            made.DriftPoints = Title("0", 104, Theme.Text, Align.End).Shadowed().Size(350, 110).Pin(Place.Right, -210, 14),
            made.wave = Shape(Color.Clear, 20, "Wave").With(static ring => (ring.Border, ring.Edge) = (5, Color.Clear)).Size(150, 96).Pin(Place.Right, -56, 14),
            made.Multiplier = Title("x1", 72, Theme.Accent, Align.Middle).Shadowed().Size(150, 96).Pin(Place.Left, 354, 14),
            Shape(HudLook.Glass, name: "Next multiplier").With(static bar => bar.Lean = Theme.Lean).Size(500, 14).Pin(Place.Bottom).Holds(
                made.MultiplierProgress = Shape(Theme.Accent, name: "Fill").With(static bar => (bar.Way, bar.Lean, bar.Amount) =
                    (FillWay.Right, Theme.Lean, 0)).Fill()));
    }
}

/// <summary>A run against the clock: its time, how far it is, and the task or the checkpoints that are left.</summary>
public class RacePanel : DrivingPanel
{
    private const float FillSeconds = 0.35f;

    private Label Timer = null!;
    private Image TaskImage = null!, Fill = null!;

    public TextPanelTMP Checkpoints { get; private set; } = null!;

    public override void SetActive(bool shown)
    {
        base.SetActive(shown);
        ResetFillAmount();
    }

    /// <param name="isTaskPanel">Shows the task's picture; else the checkpoints are counted.</param>
    public void SetTypePanel(bool isTaskPanel, Sprite? sprite)
    {
        TaskImage.Object.Active = isTaskPanel;
        Checkpoints.SetActive(!isTaskPanel);
        if (sprite is not null) TaskImage.Sprite = sprite;
    }

    public void SetTimer(string time) => Timer.Text = time;
    public void SetFillAmount(float share) => Fill.Amount = share;
    public void ResetFillAmount() => Fill.Amount = 0;
    public void PlayAnimation(float from, float to) => Tween.Run(FillSeconds, t => Fill.Amount = Maths.Lerp(from, to, t), this);

    internal static T Make<T>(string name) where T : RacePanel, new()
    {
        var made = New<T>(name).Size(420, 110).Hidden();
        return made.Holds(
            Row(20, new Edges(26, 6, 26, 6), Align.Middle).On(HudLook.Glass, Theme.CardRadius)
                .With(static plate => plate.Object.Get<Image>()!.Lean = Theme.Lean).Pin(Place.Top).Holds(
                    made.TaskImage = Picture(null, 56, 56, "Task").Hidden(),
                    made.Timer = Title("0:00", Theme.Title, Theme.Text, Align.Middle),
                    made.Checkpoints = TextPanelTMP.Make("Checkpoints", Icon.Flag)),
            Shape(HudLook.Glass, name: "Way").With(static bar => bar.Lean = Theme.Lean).Size(400, 12).Pin(Place.Bottom).Holds(
                made.Fill = Shape(Theme.Accent, name: "Fill").With(static bar => (bar.Way, bar.Lean, bar.Amount) = (FillWay.Right, Theme.Lean, 0)).Fill()));
    }
}

/// <summary>The same for things to collect.</summary>
public sealed class CollectObjectPanel : RacePanel;

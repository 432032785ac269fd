using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Training;

/// <summary>
/// A finger that points at the car, until the player has tapped it himself a few times. Not during his first lessons, when the car does not answer.
/// </summary>
public sealed class TrainingTuning : Component
{
    private const string CountKey = "trainingTuning";

    /// <summary>A player who has tapped his car on more visits to the garage than this knows that he can.</summary>
    private const int LastShown = 3;
    private const float Seconds = 0.6f;
    private const float Distance = 120;

    private Component finger = null!;
    private Group look = null!;
    private Rect place = null!;
    private Vector2 home;
    private bool mayShow = true;

    private static bool IsKnown => Store.Main.GetInt(CountKey) > LastShown;

    public static TrainingTuning Make()
    {
        var made = New<TrainingTuning>("Tuning hint").Fill();
        made.finger = Sign(Icon.Tap, 120, Theme.Accent).Shadowed().Pin(Place.Middle, -150, 40).Hidden();
        (made.place, made.look) = (made.finger.RectOf(), made.finger.Object.Add<Group>());
        made.look.CatchesTouches = false;
        made.home = made.place.Position;
        // Players with a gamepad see no finger.
        var hand = Area(name: "Hand").Fill().Holds(made.finger);
        made.Object.Add<GamepadButton>(shown => shown.Default = hand.Object);
        return made.Holds(hand);
    }

    /// <summary>The player has tapped the car. The hint rests until he comes back to the garage.</summary>
    public void OffTraining()
    {
        if (!mayShow) return;
        mayShow = false;
        if (IsKnown) return;
        Store.Main.Set(CountKey, Store.Main.GetInt(CountKey) + 1);
        Tween.StopAll(finger);
        Move(home - new Vector2(0, Distance), 0).Then(() => finger.Object.Active = false);
    }

    protected override void OnEnabled()
    {
        if (!mayShow || IsKnown || LearningController.CurrentStep != LearningStep.None) return;
        finger.Object.Active = true;
        look.Alpha = 0;
        place.Position = home - new Vector2(0, Distance);
        Move(home, 1);
    }

    protected override void OnDisabled() => finger.Object.Active = false;

    private Tween Move(Vector2 to, float alpha)
    {
        var (from, seen) = (place.Position, look.Alpha);
        return Tween.Run(Seconds, t => (place.Position, look.Alpha) = (Vector2.Lerp(from, to, t), Maths.Lerp(seen, alpha, t)), finger).With(Ease.OutCubic)
            .InRealTime();
    }
}

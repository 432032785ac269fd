using System.Globalization;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets.Animates;

/// <summary>A reward after a match: flies in, waits, flies to its counter and counts it up. Started again, it counts on. Nothing in the game uses it.</summary>
public class AnimationResultFinish : Component
{
    private const float FadeInSeconds = 0.5f;
    private const float PauseSeconds = 0.7f;
    private const float ShrinkSeconds = 0.3f;
    private const float FadeOutSeconds = 0.2f;
    private const float CountSeconds = 0.1f;

    private FlyingTexts texts = null!;
    private Group group = null!;
    private Label limitText = null!;
    private int oldGamePoints;

    public Curve MoveToBonusText_1 { get; set; } = Curve.Through((0, 0), (0.35f, 1.03f), (0.5f, 1));
    public Curve MoveToBonusText_2 { get; set; } = Curve.Through((0, 0), (0.1f, -0.03f), (0.4f, 1));

    /// <summary>Where it begins; without one, where it stands.</summary>
    public Transform? StartPosition { get; set; }

    public static AnimationResultFinish Make(float size = Theme.Title)
    {
        var made = Kit.New<AnimationResultFinish>("ResultFinish").Size(600, 80);
        made.RectOf().Free = true;
        made.group = made.Object.Add<Group>();
        made.group.Alpha = 0;
        made.texts = new FlyingTexts(made, size);
        made.limitText = Kit.Text("", Theme.Small, align: Align.Middle, name: "limit").Pin(Place.Bottom, 0, -30).Hidden();
        return made.Holds(made.limitText);
    }

    /// <param name="target_2">Where it vanishes.</param>
    /// <param name="target_1">Where it waits to be read.</param>
    public void StartAnimationResultFinish(Transform parents, string message, Color colorText, Rect target_2, Rect target_1, int points, Label pointsT)
    {
        Tween.StopAll(this);
        Transform.SetParent(parents);
        texts.Say(message, colorText);
        Object.Active = true;
        StartPosition ??= Transform;
        Transform.Position = StartPosition.Position;
        Transform.LocalScale = Vector3.One;
        group.Alpha = 0;
        texts.Gather(Transform.Position);
        Tween.Run(FadeInSeconds, t => group.Alpha = t, this);

        // The next start counts on from here even if this one is cut short.
        var (from, to) = (oldGamePoints, points);
        oldGamePoints = points;
        target_1.LayOutNow();
        texts.FlyTo(target_1.Transform.Position.X, MoveToBonusText_1).Then(() =>
            Tween.Pause(PauseSeconds).OwnedBy(this).Then(() =>
            {
                texts.FlyTo(target_2.Transform.Position.X, MoveToBonusText_2);
                Tween.Run(ShrinkSeconds, t => Transform.LocalScale = Vector3.One * (1 - t), this).With(Ease.InCubic);
                Tween.Run(FadeOutSeconds, t => group.Alpha = 1 - t, this);
                Tween.Run(CountSeconds, t => pointsT.Text = ((int)Maths.LerpFree(from, to, t)).ToString(CultureInfo.InvariantCulture), this);
            }));
    }
}

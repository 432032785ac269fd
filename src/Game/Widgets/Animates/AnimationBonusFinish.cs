using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets.Animates;

/// <summary>A career bonus after a match: flies in, waits, flies to the career's bar and fills it.</summary>
public class AnimationBonusFinish : Component
{
    /// <summary>The width of the career's bar when it is full.</summary>
    public const float FullBar = 1589;

    private const float FadeInSeconds = 0.7f;
    private const float FadeOutSeconds = 0.3f;
    private const float PauseSeconds = 1.5f;
    private const float FillSeconds = 0.6f;

    private FlyingTexts bonusText = null!;
    private Group group = null!;
    private Rect targetPosition2 = null!;
    private Rect shadowScale = null!;
    private Label levelPrice = null!;
    private int bonus;

    // Each curve also tells its length in seconds.
    public Curve MoveToBonusText_1 { get; set; } = Curve.Through((0, 0), (0.4f, 1.03f), (0.55f, 1));
    public Curve MoveToBonusText_2 { get; set; } = Curve.Through((0, 0), (0.1f, -0.03f), (0.45f, 1));
    public Curve ScaleToBonusText_2 { get; set; } = Curve.Through((0, 0), (0.5f, 1));

    /// <summary>Where the bonus waits to be read.</summary>
    public Rect TargetPosition { get; set; } = null!;

    public static AnimationBonusFinish Make(Rect targetPosition)
    {
        var made = Kit.New<AnimationBonusFinish>("BonusFinish").Size(600, 80);
        made.RectOf().Free = true;
        made.TargetPosition = targetPosition;
        made.group = made.Object.Add<Group>();
        made.group.Alpha = 0;
        made.bonusText = new FlyingTexts(made, Theme.Title);
        return made;
    }

    /// <param name="value0">Where it vanishes.</param>
    /// <param name="bon">Experience.</param>
    /// <param name="shadowS">The filled part of the bar.</param>
    /// <param name="progress">The text that counts the experience.</param>
    public void StartAnimationBonus(Transform parents, string message, Color colorText, Rect value0, float bon, Rect shadowS, Label progress)
    {
        Transform.SetParent(parents);
        (targetPosition2, bonus, shadowScale, levelPrice) = (value0, (int)bon, shadowS, progress);
        bonusText.Say(message, colorText);
        Object.Active = true;
        bonusText.Gather(Transform.Position);
        Tween.Run(FadeInSeconds, t => group.Alpha = t, this);
        TargetPosition.LayOutNow();
        bonusText.FlyTo(TargetPosition.Transform.Position.X, MoveToBonusText_1)
            .Then(() => Tween.Pause(PauseSeconds).OwnedBy(this).Then(Vanish));
    }

    /// <summary>Takes it away wherever it is.</summary>
    public void StopAnim()
    {
        Tween.StopAll(this);
        Object.Destroy();
    }

    private void Vanish()
    {
        bonusText.FlyTo(targetPosition2.Transform.Position.X, MoveToBonusText_2);
        Tween.Run(ScaleToBonusText_2.Length, t => Transform.LocalScale = Vector3.One * (1 - t), this).With(ScaleToBonusText_2);
        Tween.Run(FadeOutSeconds, t => group.Alpha = 1 - t, this);
        Credit();
    }

    // Counts the bonus into the bar. If it brings the next level, the bar runs full first, and then begins anew.
    private void Credit()
    {
        if (Current<ICareer>.It is not { } career) return;
        var total = career.TotalExperience;
        if (career.Level >= ICareer.LastLevel)
        {
            Count(total, total + bonus, FillSeconds, null).Then(() => career.AccrualOfBonuses(bonus));
            return;
        }
        if (career.Experience + bonus < career.ExperienceOfLevel)
        {
            Fill(shadowScale.Width + (float)bonus / career.ExperienceOfLevel * FullBar, FillSeconds);
            Count(total, total + bonus, FillSeconds, career.TotalOfNextLevel).Then(() =>
            {
                career.AccrualOfBonuses(bonus);
                StopAnim();
            });
            return;
        }
        Count(total, career.TotalOfNextLevel, 0.3f, career.TotalOfNextLevel);
        Fill(FullBar, 0.4f).Then(() =>
        {
            career.AccrualOfBonuses(bonus);
            shadowScale.Width = 0;
            Fill((float)career.Experience / career.ExperienceOfLevel * FullBar, 0.3f);
            Count(0, career.TotalExperience, 0.3f, career.TotalOfNextLevel).Then(() => Object.Destroy(afterSeconds: 0.3f));
        });
    }

    private Tween Fill(float width, float seconds)
    {
        var from = shadowScale.Width;
        return Tween.Run(seconds, t => shadowScale.Width = Maths.LerpFree(from, width, t), this).With(Ease.OutCubic);
    }

    private Tween Count(long from, long to, float seconds, long? goal) => Tween.Run(seconds, t =>
    {
        var count = NumberFormatter.NiceNumber(from + (long)((to - from) * (double)t));
        levelPrice.Text = $"<color=#769EE8>{count}</color>{(goal is null ? "" : $" / {NumberFormatter.NiceNumber(goal.Value)}")}";
    }, this).With(Ease.OutCubic);
}

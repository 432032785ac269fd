using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>
/// Something that a player has just gained or lost: it comes in from the side with its echoes behind it, stands for a moment, and flies into his row of the list.
/// </summary>
public sealed class AnimationBonus : Component
{
    private const int Echoes = 6;
    private const float SecondsIn = 0.45f, SecondsOfStand = 0.9f, SecondsOut = 0.45f;

    /// <summary>How much later each echo sets off, as a part of the way.</summary>
    private const float Delay = 0.07f;
    // How far to the side it begins.
    private const float From = 620;
    // How far above the middle of the screen it stands.
    private const float Height = 190;

    private readonly Label[] bonusText = new Label[Echoes];
    private Group group = null!;

    internal static AnimationBonus Make()
    {
        var made = New<AnimationBonus>("Bonus").Size(10, 10).Pin(Place.Middle, 0, Height).Hidden();
        made.group = made.Object.Add<Group>(static group => group.CatchesTouches = false);
        // The first one lies over its echoes.
        for (var i = Echoes - 1; i >= 0; i--) made.Holds(made.bonusText[i] = Title("", Theme.Big, align: Align.Middle).Shadowed().Size(500, 110).Pin(Place.Middle));
        return made;
    }

    /// <summary>An animation that is still under way is cut short.</summary>
    /// <param name="target">Where it flies in the end.</param>
    public void StartAnimationBonus(string message, Color color, Component target)
    {
        StopAnimation();
        for (var i = 0; i < Echoes; i++) (bonusText[i].Text, bonusText[i].Color) = (message, color.WithAlpha(1f / (1 + 2 * i)));
        // The last one may have been cut short on its way to the list.
        (Object.Active, this.RectOf().Position, Transform.LocalScale, group.Alpha) = (true, new Vector2(0, Height), Vector3.One, 1);
        Tween.Run(SecondsIn, ComeIn, this)
            .Then(() => Tween.Run(SecondsOfStand, static _ => { }, this).Then(() => FlyTo(target)));
    }

    public void StopAnimation()
    {
        Tween.StopAll(this);
        Object.Active = false;
    }

    private void FlyTo(Component target)
    {
        if (target.IsDestroyed)
        {
            StopAnimation();
            return;
        }
        var (start, goal) = (Transform.Position, target.Transform.Position);
        Tween.Run(SecondsOut, t =>
        {
            Transform.Position = Vector3.Lerp(start, goal, t);
            // A scale below zero would turn the text inside out.
            Transform.LocalScale = new Vector3(new Vector2(Math.Max(0, 1 - t)), 1);
            group.Alpha = 1 - t * t;
        }, this).With(Ease.InCubic).Then(() =>
        {
            Object.Active = false;
            if (!target.IsDestroyed) target.Pulse(1.25f);
        });
    }

    // The echoes follow the first text and catch up with it.
    private void ComeIn(float t)
    {
        for (var i = 0; i < Echoes; i++)
        {
            var part = Math.Clamp(t * (1 + Delay * Echoes) - Delay * i, 0, 1);
            bonusText[i].Rect.Position = new Vector2(From * (1 - Ease.OutCubic(part)), 0);
        }
    }
}

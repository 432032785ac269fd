using Orvo.Engine.Animation;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Online.Rooms;

namespace Orvo.Game.People.Movement;

/// <summary>Varies how an avatar stands about: now and then he stretches, looks at his watch, and so on.</summary>
public sealed class IdleController : StateBehaviour
{
    // Seconds in which he goes over from standing still to an idle movement, and back.
    private const float Damping = 0.3f;
    private static readonly int IdleRandom = Animator.Id("IdleRandom"), IdleAnimationIndex = Animator.Id("IdleAnimationIndex"),
        IdleType = Animator.Id("IdleType"), DisableIdleRandom = Animator.Id("DisableIdleRandom"), IsDriving = Animator.Id("IsDriving"),
        Magnitude = Animator.Id("Magnitude");

    /// <summary>Where the avatar stands about; none where he only stands still.</summary>
    private IdleAnimationType? place;
    private IdleRandomizeSettings settings = new();
    private float idleTime;
    private bool isVarying;

    public override void OnWake(Animator animator)
    {
        if (Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName) place = IdleAnimationType.Garage;
        else if (GameManager.Instance is { Card.IsEndless: true }) place = IdleAnimationType.Roam;
        if (place is not { } known || !OrvoSettings.Instance.idleRandomizeSettings.TryGetValue(known, out var found)) return;
        settings = found;
        animator.SetFloat(IdleType, (int)known);
    }

    public override void OnEnter(Animator animator) => Rest();

    public override void OnUpdate(Animator animator)
    {
        if (settings.animationCount == 0 || !Decides(animator)) return;
        // How much of the present round of the animation is over. Idle movements begin and end only where a round does.
        var share = animator.NormalizedTime % 1;
        if (animator.GetBool(DisableIdleRandom) || place == IdleAnimationType.Roam && (animator.GetFloat(Magnitude) > 0.05f || animator.GetBool(IsDriving)))
        {
            Rest();
        }
        else if (isVarying)
        {
            if (share > 0.98f) Rest();
        }
        else if ((idleTime += Clock.FrameTime) > settings.timeThreshold && share < 0.02f)
        {
            isVarying = true;
            animator.SetFloat(IdleAnimationIndex, Random.Shared.Next(settings.animationCount));
        }
        animator.SetFloat(IdleRandom, isVarying ? 1 : 0, Damping);
    }

    /// <summary>Whether this client chooses the movements. Those of other players' avatars are sent by the players' own clients.</summary>
    private static bool Decides(Animator animator) => animator.Object.GetInParents<NetworkView>() is not { } view || view.Owner is { IsLocal: true };

    // The waiting time begins anew only after an idle movement: a few steps in between do not reset it.
    private void Rest()
    {
        if (isVarying) (isVarying, idleTime) = (false, 0);
    }
}

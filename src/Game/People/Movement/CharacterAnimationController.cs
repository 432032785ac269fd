using Orvo.Contract;
using Orvo.Engine.Animation;

namespace Orvo.Game.People.Movement;

/// <summary>What happens in garage and wardrobe that an avatar answers with a gesture.</summary>
public enum TriggeredAnimationType
{
    GarageStartGame,
    BuyItem,
    PutOnItem,
    TakeOffItem,
    LongCustomization,
    NakedWoman,
}

/// <summary>
/// How an avatar steps: where the stick points, forwards and to the right, -1 to 1; how strongly, 0 to 1; and how quickly his feet move.
/// </summary>
public readonly record struct Stride(float Vertical, float Horizontal, float Magnitude, float Speed, bool Sprints);

/// <summary>Tells the animator how its avatar moves, and plays gestures by name.</summary>
public sealed class CharacterAnimationController : Component
{
    /// <summary>The animator's tag for gestures that end by themselves.</summary>
    private const string CustomTag = "Custom";
    /// <summary>Its state for leaning.</summary>
    private const string Lean = "Lean";

    /// <summary>The animator's number for how thick the clothes are on which hands rest.</summary>
    public const string Thickness = "Thickness";

    private static readonly int Vertical = Animator.Id("Vertical"), Horizontal = Animator.Id("Horizontal"), Magnitude = Animator.Id("Magnitude"),
        Speed = Animator.Id("Speed"), Sprint = Animator.Id("Sprint"), IsDriving = Animator.Id("IsDriving"),
        Leans = Animator.Id("Leans");

    /// <summary>Seconds in which a step begins and ends.</summary>
    public float animationSmooth = 0.2f;

    public event Action? Jumped;
    public event Action<CharacterAnimationGroup, int>? Gestured;

    /// <summary>A gesture is over.</summary>
    public event Action? OnCustomAnimationEnded;

    public Animator Animator { get; set; } = null!;

    /// <summary>A gesture is being played.</summary>
    public bool IsCustomActive => Animator.State is { Tag: CustomTag };

    /// <summary>How the avatar steps now. Values that are set here count at once, those of <see cref="SetDirection"/> little by little.</summary>
    public Stride Stride
    {
        get => new(Animator.GetFloat(Vertical), Animator.GetFloat(Horizontal), Animator.GetFloat(Magnitude), Animator.GetFloat(Speed),
            Animator.GetBool(Sprint));
        set
        {
            Animator.SetFloat(Vertical, value.Vertical);
            Animator.SetFloat(Horizontal, value.Horizontal);
            Animator.SetFloat(Magnitude, value.Magnitude);
            Animator.SetFloat(Speed, value.Speed);
            Animator.SetBool(Sprint, value.Sprints);
        }
    }

    /// <summary>Where the stick points, forwards and to the right, -1 to 1, and how strongly the avatar steps, 0 to 1. Call it every frame.</summary>
    public void SetDirection(float vertical, float horizontal, float magnitude)
    {
        Animator.SetFloat(Vertical, vertical, animationSmooth);
        Animator.SetFloat(Horizontal, horizontal, animationSmooth);
        Animator.SetFloat(Magnitude, magnitude, animationSmooth);
    }

    /// <summary>Ends the steps at once, without slowing down first.</summary>
    public void StopWalking()
    {
        foreach (var number in (ReadOnlySpan<int>)[Vertical, Horizontal, Magnitude]) Animator.SetFloat(number, 0);
    }

    public void SetDriving(bool value) => Animator.SetBool(IsDriving, value);

    /// <summary>Lets the avatar lean with his back against something, or stand up from it.</summary>
    public void SetLeaning(bool value) => Animator.SetBool(Leans, value);

    public bool IsLeaning => Animator.State is { Name: Lean };

    /// <summary>Lets the avatar lean without showing how he gets there.</summary>
    public void LeanAtOnce()
    {
        SetLeaning(true);
        if (!IsLeaning && Animator.Plan is not null) Animator.Play(Lean, atOnce: true);
    }

    public void SetSprintState(bool value) => Animator.SetBool(Sprint, value);
    public void SetSpeed(float value) => Animator.SetFloat(Speed, value);
    public void EnableIdleRandom(bool value) => Animator.SetBool("DisableIdleRandom", !value);
    public void StopAnimation() => Animator.Play("Locomotion");

    public void PlayJump()
    {
        Animator.Play("Jump");
        Jumped?.Invoke();
    }

    public void PlayAnimation(CharacterAnimationGroup group, int id)
    {
        Animator.Play($"{group}_{id}");
        Gestured?.Invoke(group, id);
    }

    public void PlayTriggeredAnimation(TriggeredAnimationType type)
    {
        if (IsCustomActive) return;
        var choices = type switch
        {
            TriggeredAnimationType.TakeOffItem => 4,
            TriggeredAnimationType.PutOnItem => 5,
            TriggeredAnimationType.BuyItem => 7,
            _ => 0,
        };
        Animator.Play(choices == 0 ? $"{type}" : $"{type}_{Random.Shared.Next(choices)}");
    }

    protected override void OnWake()
    {
        Animator.Entered += OnEntered;
        Animator.Exited += OnExited;
    }

    protected override void OnDestroyed()
    {
        Animator.Entered -= OnEntered;
        Animator.Exited -= OnExited;
    }

    private void OnEntered(AnimatorState state) => Object.Get<CharacterComponentHelper>()?.Body.Alive()?.Take(state.Holds);

    private void OnExited(AnimatorState state)
    {
        if (state.Tag == CustomTag) OnCustomAnimationEnded?.Invoke();
    }
}

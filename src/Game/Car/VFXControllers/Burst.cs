using Orvo.Engine.Animation;

namespace Orvo.Game.Car.VFXControllers;

/// <summary>The car is given something, or loses it: a sign jumps up over the roof in a shower of sparks, and is gone.</summary>
public sealed class Burst : Component
{
    private const float Seconds = 1.7f, Rise = 0.9f;

    public SpriteRenderer Sign { get; set; } = null!;
    public Particles Sparks { get; set; } = null!;
    /// <summary>How many sparks fly.</summary>
    public int Number { get; set; } = 46;

    /// <summary>Where the sign starts, over the car.</summary>
    public float Height { get; set; }

    /// <summary>The sign falls in place of rising: the car's bonus is gone.</summary>
    public bool Falls { get; set; }

    protected override void OnEnabled()
    {
        Sparks.Clear();
        Sparks.Emit(Number);
        StartRoutine(Show());
    }

    private IEnumerator Show()
    {
        for (var time = 0f; time < Seconds; time += Clock.FrameTime)
        {
            var share = time / Seconds;
            var moved = Ease.OutCubic(share) * Rise;
            Sign.Transform.LocalPosition = new Vector3(0, Height + (Falls ? Rise * 0.6f - moved : moved), 0);
            Sign.Transform.LocalScale = new Vector3(Ease.OutBack(Math.Min(share * 4, 1)));
            Sign.Tint = Color.White.WithAlpha(Math.Clamp((1 - share) * 4, 0, 1));
            yield return null;
        }
        Object.Active = false;
    }
}

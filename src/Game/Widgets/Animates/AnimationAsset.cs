using Orvo.Engine.Animation;

namespace Orvo.Game.Widgets.Animates;

/// <summary>A decoration that can be played again and again.</summary>
public interface IAnimation
{
    /// <summary>Starts anew.</summary>
    Tween Play();
    void Kill();
}

/// <summary>Plays an animation while its object is shown: <c>button.And&lt;Button, ShakeAnimationAsset&gt;(..)</c>.</summary>
public abstract class AnimationAsset<T> : Component, IAnimation where T : IAnimation, new()
{
    public T Animation { get; } = new();
    public bool PlayOnEnable { get; set; } = true;

    public virtual Tween Play() => Animation.Play();
    public virtual void Kill() => Animation.Kill();

    protected override void OnEnabled()
    {
        if (PlayOnEnable) Play();
    }

    protected override void OnDisabled() => Kill();
}

// Nothing in the game uses these three.
public class LightAnimationAsset : AnimationAsset<LightAnimation>;
public class RunningLightAnimationAsset : AnimationAsset<RunningLightAnimation>;
public class ShakeAnimationAsset : AnimationAsset<ShakeAnimation>;

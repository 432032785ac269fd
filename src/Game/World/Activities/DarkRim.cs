using Orvo.Engine.Animation;

namespace Orvo.Game.World.Activities;

/// <summary>Darkens the edges of the picture while something is at stake, where the player's settings show them at all.</summary>
internal sealed class DarkRim
{
    private const float Strength = 0.6f, Smoothness = 0.8f, Seconds = 0.8f;

    private Vignette? rim;
    private (float Strength, float Smoothness) usual;

    public void Show(Component owner)
    {
        // The rim may still be fading from the last time, so its usual look is read only once.
        var now = EffectVolume.Current.Vignette;
        if (!ReferenceEquals(rim, now)) (rim, usual) = (now, (now.Strength, now.Smoothness));
        Fade(owner, (Strength, Smoothness));
    }

    public void Hide(Component owner)
    {
        if (owner.Running) Fade(owner, usual);
        else (rim!.Strength, rim.Smoothness) = usual;
    }

    private void Fade(Component owner, (float Strength, float Smoothness) to)
    {
        var (shown, from) = (rim!, (rim!.Strength, rim.Smoothness));
        Tween.Run(Seconds, t => (shown.Strength, shown.Smoothness) = (Maths.Lerp(from.Strength, to.Strength, t), Maths.Lerp(from.Smoothness, to.Smoothness, t)), owner);
    }
}

namespace Orvo.Game.Widgets;

/// <summary>Time that has to pass, counted by its owner.</summary>
public class Cooldown(float duration, float current = 0)
{
    private float _current = current;

    public bool IsExpired() => _current <= 0;

    /// <summary>The part that is left.</summary>
    public float GetProgress() => _current / duration;
    public void Reset() => _current = duration;
    public void Tick(float deltaTime) => _current = MathF.Max(0, _current - deltaTime);
}

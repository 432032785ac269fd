using Orvo.Engine.Animation;

namespace Orvo.Game.Match.Party;

/// <summary>Throws its object onto a spot, where it lies still on every client alike, or lets it vanish into a car.</summary>
public sealed class MoveToTarget : Component
{
    /// <summary>Metres a second squared: nearly twice that of the world.</summary>
    public const float Gravity = -18;
    private const float SecondsToVanish = 0.15f;

    private Vector3 start, goal;
    private LaunchData launch;
    private float time;

    public readonly record struct LaunchData(Vector3 InitialVelocity, float TimeToTarget);

    /// <summary>It is still in the air.</summary>
    public bool Flies => time < launch.TimeToTarget;

    /// <summary>How to throw something so that it falls onto a spot.</summary>
    /// <param name="way">From the start to the spot.</param>
    /// <param name="height">How far the top of its way lies above the start.</param>
    public static LaunchData CalculateLaunchData(Vector3 way, float height)
    {
        height = Math.Max(height, way.Y);
        var time = MathF.Sqrt(-2 * height / Gravity) + MathF.Sqrt(2 * (way.Y - height) / Gravity);
        if (time < 1e-3f) return default;
        return new(way with { Y = 0 } / time + Vector3.UnitY * MathF.Sqrt(-2 * Gravity * height), time);
    }

    public void Throw(Vector3 from, Vector3 to, float height)
    {
        Tween.StopAll(this);
        (start, goal, time) = (from, to, 0);
        launch = CalculateLaunchData(to - from, height);
        Transform.Position = Flies ? from : to;
        Transform.LocalScale = Vector3.One;
    }

    /// <param name="target">What it flies into meanwhile, if anything.</param>
    public void Vanish(Transform? target, Action then)
    {
        var from = Transform.Position;
        launch = default;
        Tween.Run(SecondsToVanish, t =>
        {
            Transform.LocalScale = new Vector3(1 - t);
            if (target is { Object.IsDestroyed: false }) Transform.Position = Vector3.Lerp(from, target.Position, t);
        }, this).Then(then);
    }

    protected override void OnFrame()
    {
        if (!Flies) return;
        time += Clock.FrameTime;
        Transform.Position = Flies ? start + launch.InitialVelocity * time + Vector3.UnitY * (Gravity * time * time / 2) : goal;
    }
}

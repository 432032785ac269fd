using Orvo.Game.Base;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>Keeps a thing, such as the sound of waves, where a shore is nearest to the player. Far from all shores it is switched off.</summary>
public sealed class MoveToClosestPoint : Component
{
    /// <summary>How quickly the thing goes over to another shore: after a second divided by this, a third of the way is left.</summary>
    private const float Haste = 5;

    public SceneObject Moved { get; set; } = null!;

    /// <summary>The outline of each water.</summary>
    public IReadOnlyList<Vector3[]> Shores { get; set; } = [];

    /// <summary>Metres to the nearest shore from which the thing is switched off.</summary>
    public float BoundsThreshold { get; set; } = 50;

    protected override void OnFrame()
    {
        if (Current<IMatch>.It?.Player is not { } player) return;
        var (nearest, least) = (Vector3.Zero, BoundsThreshold);
        foreach (var shore in Shores)
            for (var i = 0; i < shore.Length; i++)
            {
                var point = Nearest(shore[i], shore[(i + 1) % shore.Length], player.Position);
                if (Vector3.Distance(point, player.Position) is var away && away < least) (nearest, least) = (point, away);
            }
        var isNear = least < BoundsThreshold;
        if (isNear) Moved.Transform.Position = Moved.Active ? Vector3.Lerp(Moved.Transform.Position, nearest, 1 - MathF.Exp(-Haste * Clock.FrameTime)) : nearest;
        if (Moved.Active != isNear) Moved.Active = isNear;
    }

    private static Vector3 Nearest(Vector3 from, Vector3 to, Vector3 place)
    {
        var way = to - from;
        return from + way * Math.Clamp(Vector3.Dot(place - from, way) / Math.Max(1e-6f, way.LengthSquared()), 0, 1);
    }
}

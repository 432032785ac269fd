namespace Orvo.Engine.Input;

/// <summary>
/// How fast a hand moves a thing, so that it moves on when the hand lets go. Pointers report their movement less often than a fast screen draws, so
/// the speed is taken from several frames. A hand that rests for a moment has none.
/// </summary>
public sealed class HandSpeed
{
    /// <summary>How quickly the speed follows the latest movement, per second.</summary>
    private const float Freshness = 25;

    private Vector2 moved;

    /// <summary>The way in a second.</summary>
    public Vector2 Value { get; private set; }

    /// <summary>The hand takes hold.</summary>
    public void Begin() => Value = moved = Vector2.Zero;

    public void Add(Vector2 way) => moved += way;

    /// <summary>A frame ends in which the hand held on, whether it moved or not.</summary>
    public void Pass(float time)
    {
        if (time <= 0) return;
        Value = Vector2.Lerp(Value, moved / time, 1 - MathF.Exp(-Freshness * time));
        moved = Vector2.Zero;
    }
}

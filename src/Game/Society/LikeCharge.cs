namespace Orvo.Game.Society;

/// <summary>Likes that gather while a heart is held. The pace changes gradually to the one that the player's popularity allows.</summary>
/// <param name="speed">The pace that is reached in the end, in likes a second.</param>
/// <param name="most">How many likes the bank holds.</param>
public sealed class LikeCharge(float speed, int most)
{
    // Seconds between two likes at first.
    private const float FirstPause = 0.1f;
    // With each like the pause changes by at most this share of the frame's seconds.
    private const float ChangeOfPause = 2 / 3f;

    // Seconds between two likes now, and since the last one.
    private float pause = FirstPause, since = FirstPause;

    public int Likes { get; private set; }
    public bool IsBankEmpty => Likes >= most;

    public void Advance(float seconds)
    {
        since += seconds;
        if (IsBankEmpty || since < pause) return;
        since = 0;
        Likes++;
        pause = Maths.MoveTowards(pause, 1 / speed, ChangeOfPause * seconds);
    }
}

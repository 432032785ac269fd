using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Football;

public enum FootballPeriod
{
    Regular,
    Extra,
    Over,
}

/// <summary>
/// How a match of football stands. The master keeps it in the room's table, so that all, also those who were away, see the same goals and the same clock.
/// </summary>
/// <param name="Red">The goals that the red side has scored.</param>
/// <param name="Blue">Those of the blue side.</param>
/// <param name="Since">Room time at which the clock goes on, and until which nobody drives; once the match is over, the time of its end.</param>
/// <param name="Left">Seconds of this period that are left at that moment.</param>
public readonly record struct FootballGameModel(int Red, int Blue, FootballPeriod Period, double Since, float Left)
{
    private const string Key = "football";

    /// <summary>0 is red, 1 is blue; null at a draw.</summary>
    public int? Winner => Red == Blue ? null : Red > Blue ? 0 : 1;

    public float LeftAt(double now) => Math.Max(0, Left - (float)Math.Max(0, now - Since));

    /// <summary>Seconds until the ball is free.</summary>
    public float PauseAt(double now) => (float)Math.Max(0, Since - now);

    /// <summary>Counts a goal. The clock stands until all are back in their places. In the extra time, the first goal ends the match.</summary>
    public FootballGameModel Goal(int side, double now, float pause) => this with
    {
        Red = side == 0 ? Red + 1 : Red,
        Blue = side == 1 ? Blue + 1 : Blue,
        Period = Period == FootballPeriod.Extra ? FootballPeriod.Over : Period,
        Left = LeftAt(now),
        Since = Period == FootballPeriod.Extra ? now : now + pause,
    };

    /// <summary>Ends the period. If the regular time ends in a draw, extra time follows.</summary>
    public FootballGameModel TimeUp(double now, float extraTime) => Period == FootballPeriod.Regular && Winner is null
        ? this with { Period = FootballPeriod.Extra, Left = extraTime, Since = now }
        : this with { Period = FootballPeriod.Over, Left = 0, Since = now };

    public void Write(Room room) => room.SetProperty(Key, new double[] { Red, Blue, (int)Period, Since, Left });

    public static FootballGameModel? Read(Room? room) => room?.Properties.Get<double[]>(Key) is [var red, var blue, var period, var since, var left] && double.IsFinite(since + left)
        ? new((int)red, (int)blue, (FootballPeriod)(int)period, since, (float)left)
        : null;
}

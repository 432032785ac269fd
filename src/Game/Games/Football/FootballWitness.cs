using Orvo.Game.Data.EventGames;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Football;

/// <summary>
/// Watches how near the ball comes to the goals, and for how long it is played. Goals and times that can't be true are not believed, whatever the master writes.
/// </summary>
/// <param name="goals">Where the goals stand, that of the first side first.</param>
internal sealed class FootballWitness(EventMode mode, Vector3[] goals, BeachFootballConfig rules)
{
    /// <summary>Metres from a goal at which the ball may be about to enter it.</summary>
    private const float NearGoal = 30;
    /// <summary>Seconds until all have heard of a goal.</summary>
    private const float Fresh = 4;
    /// <summary>The fewest seconds between two goals.</summary>
    private const float BetweenGoals = 5;

    /// <summary>Seconds by which the master may be late with the kick-off. Then the match begins without his word.</summary>
    private const float Patience = 8;

    // How many goals of each side this client has seen or believes.
    private readonly int[] seen = new int[2];
    // When the ball may last have been near the goal at which each side aims.
    private readonly double[] near = [double.NegativeInfinity, double.NegativeInfinity];
    /// <summary>When this client has last seen a goal.</summary>
    private double seenAt = double.NegativeInfinity;
    /// <summary>Whether this client has compared the master's goals with those it has seen before.</summary>
    private bool hasLooked;

    // The latest time for the first kick-off.
    private double latest;
    // The seconds of all kick-offs so far for which the ball was held.
    private float held;

    private Judges Judges => mode.Judges;

    /// <summary>Called when the match begins.</summary>
    public void Begin(double now) => latest = now - Judges.Passed + rules.FirstPause + Patience;

    /// <summary>Notes where the ball is.</summary>
    /// <param name="hidden">Seconds for which the ball may have rolled on unseen.</param>
    public void Watch(Vector3 ball, float hidden, double now)
    {
        for (var side = 0; side < 2; side++)
            if (Vector3.Distance(goals[1 - side], ball) < NearGoal + hidden * rules.Ball.MaxSpeed) near[side] = now;
    }

    /// <summary>What the master has written, or should have written by now.</summary>
    public FootballGameModel? Expect(FootballGameModel? written, double now) =>
        written ?? (now < latest ? null : new(0, 0, FootballPeriod.Regular, latest, mode.PlayTime));

    /// <summary>Accepts what the master tells, as far as it can be true.</summary>
    /// <param name="isTimeUp">Whether the time is up, by a clock that the master can't set.</param>
    public FootballGameModel Believe(FootballGameModel told, bool isTimeUp, double now)
    {
        for (var side = 0; side < 2; side++)
        {
            var scored = side == 0 ? told.Red : told.Blue;
            // A client that was away has missed a part of the match, and believes the master.
            if (!Judges.HasSeenAll) seen[side] = scored;
            // A player who starts late has not seen earlier goals. He believes as many as there was time for, with a kick-off after each.
            else if (!hasLooked) seen[side] = Math.Min(scored, (int)(Judges.Passed / rules.ControlActivateDelay));
            // After a goal the ball still lies in it for a moment, which is no second goal.
            else if (scored > seen[side] && now - near[side] < Fresh && now - seenAt > BetweenGoals)
                (seen[side], near[side], seenAt) = (seen[side] + 1, double.NegativeInfinity, now);
        }
        hasLooked = true;
        var match = told with { Red = Math.Min(told.Red, seen[0]), Blue = Math.Min(told.Blue, seen[1]) };
        return Limit(isTimeUp ? match : match with { Period = FootballPeriod.Regular });
    }

    /// <summary>Ends the match in time, however long the master lets the clock stand.</summary>
    public FootballGameModel Limit(FootballGameModel match)
    {
        var more = match.Period == FootballPeriod.Regular ? 0 : rules.ExtraTime;
        var end = latest + mode.PlayTime + (match.Red + match.Blue) * rules.ControlActivateDelay + more;
        return match with { Since = Math.Min(match.Since, end - match.Left) };
    }

    /// <summary>Seconds until the ball is free. Nobody waits for longer than the kick-offs take, whatever the master writes.</summary>
    /// <param name="passed">Seconds since the last call.</param>
    public float PauseAt(in FootballGameModel match, double now, float passed)
    {
        var pause = held < rules.FirstPause + Patience + (match.Red + match.Blue) * rules.ControlActivateDelay ? match.PauseAt(now) : 0;
        if (pause > 0) held += passed;
        return pause;
    }
}

using Orvo.Game.Data.EventGames;
using Orvo.Game.Match;

namespace Orvo.Game.Games.Football;

/// <summary>
/// Sees how near the ball comes to the goals, and how long there was play. The master writes down what he likes, and is believed no more than can be true.
/// </summary>
/// <param name="goals">Where they stand: first that of the first side.</param>
internal sealed class FootballWitness(EventMode mode, Vector3[] goals, BeachFootballConfig rules)
{
    /// <summary>
    /// Metres from a goal at which a ball is about to be in it, seconds until all have heard that it was, and those in which there is no other goal.
    /// </summary>
    private const float NearGoal = 30, Fresh = 4, BetweenGoals = 5;

    /// <summary>Seconds by which the master may be late with the kick-off. Then it begins without him.</summary>
    private const float Patience = 8;

    // Goals of each side that this client has seen, and when the ball can last have been near each goal.
    private readonly int[] seen = new int[2];
    private readonly double[] near = [double.NegativeInfinity, double.NegativeInfinity];
    private double seenAt = double.NegativeInfinity;
    private bool hasLooked;

    // When the first kick-off is at the latest, and how long the ball was not free since.
    private double latest;
    private float held;

    private Judges Judges => mode.Judges;

    /// <summary>The match begins.</summary>
    public void Begin(double now) => latest = now - Judges.Passed + rules.FirstPause + Patience;

    /// <summary>Looks where the ball is.</summary>
    /// <param name="hidden">Seconds for which it can have rolled on unseen.</param>
    public void Watch(Vector3 ball, float hidden, double now)
    {
        for (var side = 0; side < 2; side++)
            if (Vector3.Distance(goals[1 - side], ball) < NearGoal + hidden * rules.Ball.MaxSpeed) near[side] = now;
    }

    /// <summary>What the master has written, or should have by now.</summary>
    public FootballGameModel? Expect(FootballGameModel? written, double now) =>
        written ?? (now < latest ? null : new(0, 0, FootballPeriod.Regular, latest, mode.PlayTime));

    /// <summary>Takes the master's word as far as it can be true.</summary>
    /// <param name="isTimeUp">By a clock that he does not set.</param>
    public FootballGameModel Believe(FootballGameModel told, bool isTimeUp, double now)
    {
        for (var side = 0; side < 2; side++)
        {
            var goals = side == 0 ? told.Red : told.Blue;
            if (!Judges.HasSeenAll) seen[side] = goals;
            // Whoever sets out late has not seen those before.
            else if (!hasLooked) seen[side] = Math.Min(goals, (int)(Judges.Passed / rules.ControlActivateDelay));
            // After one it still lies there for a moment.
            else if (goals > seen[side] && now - near[side] < Fresh && now - seenAt > BetweenGoals)
                (seen[side], near[side], seenAt) = (seen[side] + 1, double.NegativeInfinity, now);
        }
        hasLooked = true;
        var match = told with { Red = Math.Min(told.Red, seen[0]), Blue = Math.Min(told.Blue, seen[1]) };
        return Limit(isTimeUp ? match : match with { Period = FootballPeriod.Regular });
    }

    /// <summary>However long he lets the clock stand, it runs out when it should.</summary>
    public FootballGameModel Limit(FootballGameModel match)
    {
        var more = match.Period == FootballPeriod.Regular ? 0 : rules.ExtraTime;
        var end = latest + mode.PlayTime + (match.Red + match.Blue) * rules.ControlActivateDelay + more;
        return match with { Since = Math.Min(match.Since, end - match.Left) };
    }

    /// <summary>Seconds until the ball is free. Whatever he writes, nobody waits for longer than the kick-offs take.</summary>
    /// <param name="passed">Seconds since it was asked before.</param>
    public float PauseAt(in FootballGameModel match, double now, float passed)
    {
        var pause = held < rules.FirstPause + Patience + (match.Red + match.Blue) * rules.ControlActivateDelay ? match.PauseAt(now) : 0;
        if (pause > 0) held += passed;
        return pause;
    }
}

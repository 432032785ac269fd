using Orvo.Game.Data;

namespace Orvo.Game.Match;

/// <summary>0 gold, 1 silver, 2 bronze.</summary>
public static class Medals
{
    public const int None = -1;

    /// <summary>For a time in seconds; the bounds count.</summary>
    public static int For(float time, PathConfigData route) => For(time, route.goldMedalTime, route.silverMedalTime, route.bronzeMedalTime);

    public static int For(float time, PathConfigDataSkillsTest course) => For(time, course.goldMedalTime, course.silverMedalTime, course.bronzeMedalTime);

    /// <summary>For drift points; the bounds count.</summary>
    public static int ForPoints(int points, PathConfigData route) =>
        ForPoints(points, route.goldMedalPoints, route.silverMedalPoints, route.bronzeMedalPoints);

    public static int ForPoints(int points, int gold, int silver, int bronze) => points >= gold ? 0 : points >= silver ? 1 : points >= bronze ? 2 : None;

    /// <summary>For seconds with the crown; who has lost it too often has only borrowed it.</summary>
    public static int ForCrown(float time, int loses) =>
        time >= 60 && loses < 6 ? 0 : time >= 40 && loses < 8 ? 1 : time >= 20 && loses < 11 ? 2 : None;

    /// <summary>For seconds with the bomb; who was never near it twice has earned nothing.</summary>
    public static int ForBomb(float time, int gets) => gets < 2 ? None : time < 20 ? 0 : time < 30 ? 1 : time < 60 ? 2 : None;

    /// <summary>For gears knocked out of other cars.</summary>
    public static int ForHunt(int knocked, int gearsToWin) =>
        knocked >= 2 * gearsToWin ? 0 : knocked >= 1.5f * gearsToWin ? 1 : knocked >= gearsToWin ? 2 : None;

    private static int For(float time, int gold, int silver, int bronze) => time <= gold ? 0 : time <= silver ? 1 : time <= bronze ? 2 : None;
}

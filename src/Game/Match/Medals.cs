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
        points >= route.goldMedalPoints ? 0 : points >= route.silverMedalPoints ? 1 : points >= route.bronzeMedalPoints ? 2 : None;

    private static int For(float time, int gold, int silver, int bronze) => time <= gold ? 0 : time <= silver ? 1 : time <= bronze ? 2 : None;
}

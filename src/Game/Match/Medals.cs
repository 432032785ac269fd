using Orvo.Game.Data;

namespace Orvo.Game.Match;

/// <summary>What a match asks for its medals.</summary>
public static class Medals
{
    /// <summary>For a time in seconds; a time equal to a medal's limit earns it.</summary>
    public static Medal For(float time, PathConfigData route) => For(time, route.goldMedalTime, route.silverMedalTime, route.bronzeMedalTime);

    public static Medal For(float time, PathConfigDataSkillsTest course) => For(time, course.goldMedalTime, course.silverMedalTime, course.bronzeMedalTime);

    /// <summary>For drift points; points equal to a medal's limit earn it.</summary>
    public static Medal ForPoints(int points, PathConfigData route) =>
        ForPoints(points, route.goldMedalPoints, route.silverMedalPoints, route.bronzeMedalPoints);

    public static Medal ForPoints(int points, int gold, int silver, int bronze) =>
        points >= gold ? Medal.Gold : points >= silver ? Medal.Silver : points >= bronze ? Medal.Bronze : Medal.None;

    /// <summary>For seconds with the crown. Each medal also limits how often the crown may have been lost.</summary>
    public static Medal ForCrown(float time, int loses) =>
        time >= 60 && loses < 6 ? Medal.Gold : time >= 40 && loses < 8 ? Medal.Silver : time >= 20 && loses < 11 ? Medal.Bronze : Medal.None;

    /// <summary>For seconds with the bomb, the fewer the better. A player who got it fewer than two times earns nothing.</summary>
    public static Medal ForBomb(float time, int gets) =>
        gets < 2 ? Medal.None : time < 20 ? Medal.Gold : time < 30 ? Medal.Silver : time < 60 ? Medal.Bronze : Medal.None;

    /// <summary>For gears knocked out of other cars.</summary>
    public static Medal ForHunt(int knocked, int gearsToWin) =>
        knocked >= 2 * gearsToWin ? Medal.Gold : knocked >= 1.5f * gearsToWin ? Medal.Silver : knocked >= gearsToWin ? Medal.Bronze : Medal.None;

    private static Medal For(float time, int gold, int silver, int bronze) =>
        time <= gold ? Medal.Gold : time <= silver ? Medal.Silver : time <= bronze ? Medal.Bronze : Medal.None;
}

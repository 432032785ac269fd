using Orvo.Game.Data;

namespace Orvo.Game.Match;

/// <summary>0 gold, 1 silver, 2 bronze.</summary>
public static class Medals
{
    public const int None = -1;

    /// <summary>For a time in seconds; the bounds count.</summary>
    public static int For(float time, PathConfigData route) =>
        time <= route.goldMedalTime ? 0 : time <= route.silverMedalTime ? 1 : time <= route.bronzeMedalTime ? 2 : None;

    /// <summary>For drift points; the bounds count.</summary>
    public static int ForPoints(int points, PathConfigData route) =>
        points >= route.goldMedalPoints ? 0 : points >= route.silverMedalPoints ? 1 : points >= route.bronzeMedalPoints ? 2 : None;
}

using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using DailyTask = Orvo.Contract.Tasks.Task;

namespace Orvo.Game.Progression.Careers;

/// <summary>A task of the day in words and numbers.</summary>
public static class TaskTexts
{
    /// <summary>This mark in a task's text is replaced by the distance that is to be driven, with its unit.</summary>
    private const string Way = "#WAY";

    /// <summary>What it asks for.</summary>
    public static string Describe(DailyTask task) =>
        TextOf(task).Replace("#VAL", NumberFormatter.NiceNumber((long)task.Goal)).Replace(Way, Distances.TellRoad(task.Goal)).Agree();

    /// <summary>How far the player is: "0.9 / 5".</summary>
    public static string Count(DailyTask task, float reached)
    {
        var isWay = TextOf(task).Contains(Way);
        // The goal has as many digits here as in the task's text, so that a player who has reached it reads the same number twice.
        var goal = isWay ? MathF.Round(Distances.RoadLength(task.Goal), 1) : task.Goal;
        return $"{NumberFormatter.NiceNumber(Math.Min(isWay ? Distances.RoadLength(reached) : reached, goal))} / {NumberFormatter.NiceNumber(goal)}";
    }

    /// <summary>What it gives. One that names no reward gives VIP time.</summary>
    public static string RewardOf(DailyTask task) => task.Rewards.Length == 0
        ? string.Format(LocalizationService.Instance.GetTextByKey("vipReward"), OrvoSettings.Economy.Vip.Days).Agree()
        : string.Join("  ", task.Rewards.Select(static reward => new Price(reward.currency, reward.amount)));

    private static string TextOf(DailyTask task) => LocalizationService.Instance.GetTextOr(task.Id + "desc", task.Id);
}

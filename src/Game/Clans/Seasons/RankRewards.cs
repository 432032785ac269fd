using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Seasons;

/// <summary>What a rank brings at the end of the season.</summary>
internal static class RankRewards
{
    /// <param name="size">Of the letters.</param>
    public static Label Make(float size, Align align = Align.Start) => Title("", size, align: align, name: "Rewards").Wrapped();

    /// <param name="between">What stands between two rewards: a new line, or blanks.</param>
    /// <param name="isShort">250K in place of 250 000.</param>
    public static string Write(IEnumerable<SeasonReward> rewards, string between, bool isShort = false) => string.Join(between, rewards.Select(reward =>
    {
        var (color, icon) = OrvoSettings.Instance.GetCurrencyVisual(reward.Value);
        return $"{icon} <color=#{color.ToHex()}>{(isShort ? NumberFormatter.NiceNumberShort(reward.Amount) : NumberFormatter.NiceNumber(reward.Amount))}</color>";
    }));
}

using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Seasons;

/// <summary>Whether a rank still lies before the player's clan, is the one that it holds, or was passed on the way.</summary>
internal enum RankState
{
    Ahead,
    Held,
    Reached,
}

/// <summary>A rank of the season: what it takes, what it brings, and whether the clan has it.</summary>
internal sealed class RankCard : Component
{
    public const float Width = 232;

    private readonly RankBadge badge = RankBadge.Make(140);
    private readonly Label title = Title("", Theme.Caption, align: Align.Middle, name: "Rank").With(static title => title.Overflow = Overflow.Shrink);
    private readonly Label rewards = RankRewards.Make(Theme.Normal, Align.Middle), state = Text(size: Theme.Small, align: Align.Middle, name: "State");
    private Image back = null!;
    private Group look = null!;

    public static RankCard Make()
    {
        var card = Column(12, (12, 20), Align.Start, Align.Middle, name: "Rank").OnCard();
        var made = card.Object.Add<RankCard>();
        (made.back, made.look) = (card.Object.Get<Image>()!, card.Object.Add<Group>());
        return made.Holds(made.badge, made.title.Width(Width - 24), made.state, Line().Width(Width - 60), made.rewards);
    }

    /// <summary>Ranks are in order of their rarity, and of their steps within it.</summary>
    internal static RankState StateOf(SeasonRank rank, SeasonRank held) => (rank.Rarity, rank.Index).CompareTo((held.Rarity, held.Index)) switch
    {
        < 0 => RankState.Reached,
        0 => RankState.Held,
        _ => RankState.Ahead,
    };

    public void Show(SeasonRankConfig config, SeasonRank held)
    {
        var (rank, color) = (config.ConvertToRank(), ClanViewConfig.Instance.GetMainColorRarity(config.Rarity));
        var stands = StateOf(rank, held);
        badge.Show(rank);
        title.Text = ClanViewConfig.GetRankTitleFormatted(rank);
        rewards.Text = config.Rewards.Length > 0 ? RankRewards.Write(config.Rewards, "\n", isShort: true) : $"<size=22><color=#9DABBD>{ClanLabels.Say("noRankRewards")}";
        state.Text = stands switch { RankState.Held => ClanLabels.Say("rankHeld"), RankState.Reached => ClanLabels.Say("rankReached"), _ => "" };
        state.Color = stands == RankState.Held ? Theme.Accent : Theme.Good;
        (back.Color, back.Bottom) = (Theme.Raised, Color.Lerp(Theme.Raised, color, 0.3f));
        (back.Edge, back.Border) = stands == RankState.Held ? (Theme.Accent, 4) : (Theme.Line, 2);
        look.Alpha = stands == RankState.Ahead ? 0.62f : 1;
    }
}

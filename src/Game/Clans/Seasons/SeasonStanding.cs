using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Seasons;

/// <summary>How the player's clan stands in the season: its rank, the way to the next one, and how much time is left. Between two seasons, when the next one starts.</summary>
public sealed class SeasonStanding : LiveView
{
    private readonly RankBadge badge = RankBadge.Make(110);
    private readonly Label rank = Title("", Theme.Caption, name: "Rank"), points = Text(size: Theme.Small, color: Theme.Muted, name: "Points").WithClanSigns();
    private readonly Label season = Text(size: Theme.Small, color: Theme.Muted, name: "Season"), time = Text(size: Theme.Small, color: Theme.Muted, align: Align.End, name: "Time").WithClanSigns();
    private readonly Label rewards = RankRewards.Make(Theme.Normal);
    private readonly Progress progress = Progress(0);

    private static ISeasonService Seasons => SocialServices.Now.Season;

    /// <summary>How far the clan has come from the rank that it holds to the next one, 0 to 1.</summary>
    internal static float ProgressOf(long points, SeasonRankConfig held, SeasonRankConfig next) =>
        next.Target == held.Target ? 0 : Math.Clamp((points - held.Target) / (float)(next.Target - held.Target), 0, 1);

    /// <summary>What is left of the season, or how long it is until the next one.</summary>
    internal static string WriteTime()
    {
        if (Seasons.CurrentSeason.CurrentValue is { } now && now.IsActive(OnlineServices.Now)) return ClanViewConfig.GetWillEndFormatted(now.Period.EndDate.ToTimerText());
        return Seasons.NextSeason.CurrentValue is { } next && next.Period.StartDate > OnlineServices.Now
            ? ClanViewConfig.GetWillStartFormatted(next.Period.StartDate.ToTimerText())
            : ClanLabels.Say("noActiveSeasonDescription");
    }

    /// <summary>"Season 13", or that it is over.</summary>
    internal static string WriteName() => Seasons.CurrentSeason.CurrentValue is not { } season ? ""
        : ClanViewConfig.GetSeasonName(season.Id) + (season.IsActive(OnlineServices.Now) ? "" : " " + ClanLabels.Say("seasonHasEnded"));

    public static SeasonStanding Make()
    {
        var made = Row(24, name: "Standing").Object.Add<SeasonStanding>();
        EachSecond.On(made.time, WriteTime);
        return made.Holds(made.badge, Column(8).Grow().Holds(
            Row(12).Holds(made.season.Grow(), made.time),
            Row(12).Holds(made.rank.Grow(), made.points),
            made.progress,
            made.rewards));
    }

    protected override void OnWake()
    {
        Follow(Seasons.CurrentSeason);
        Follow(Seasons.IsSeasonActive);
        Follow(Seasons.Local.Select(static clan => clan is null ? Observable.Return(Unit.Default)
            : Observable.Merge(clan.Points.AsUnitObservable(), clan.Position.AsUnitObservable(), clan.Rank.AsUnitObservable())).Switch());
    }

    protected override void Draw()
    {
        var (now, local) = (Seasons.CurrentSeason.CurrentValue, Seasons.Local.CurrentValue);
        season.Text = WriteName();
        var held = local?.Rank.Value ?? default;
        badge.Show(held);
        rank.Text = ClanViewConfig.GetRankTitleFormatted(held);
        if (now is null || !now.TryGetConfig(held, out var config)) return;
        rewards.Text = config.Rewards.Length > 0 ? RankRewards.Write(config.Rewards, "   ") : $"<size=22>{ClanLabels.Say("noRankRewards")}";
        var (reached, place) = (local?.Points.Value ?? 0, local?.Position.Value ?? 0);
        // Beyond the last step that points can reach, places decide.
        var isByPlace = !now.TryGetNextRank(held, out var next) || next.Type == RankType.Position;
        progress.Value = isByPlace ? 1 : ProgressOf(reached, config, next!);
        progress.Color = Seasons.IsSeasonActive.CurrentValue ? ClanViewConfig.Instance.GetMainColorRarity(held.Rarity) : Theme.Disabled;
        points.Text = isByPlace ? string.Format(ClanLabels.Say("inTargetPlace"), place + 1)
            : $"{ClanViewConfig.GetPointsFormatted(reached)} / {NumberFormatter.NiceNumber(next!.Target)}";
    }
}

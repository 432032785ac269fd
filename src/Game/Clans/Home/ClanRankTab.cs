using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Clans.Contests;
using Orvo.Game.Clans.Seasons;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>The season: the ranks, and how far the clan has come. A season that is over stays on show until the next one begins.</summary>
public sealed class ClanRankTab : ClanTab
{
    private readonly SeasonStanding standing = SeasonStanding.Make();
    private AwardStrip<RankCard> strip = null!;
    private Component none = null!;
    private Season? shown;

    private static ISeasonService Seasons => SocialServices.Now.Season;

    /// <summary>The value at which each rank stands on the strip: its points. Ranks that are won by place follow the last of these, 1 apart.</summary>
    internal static long[] TargetsOf(IReadOnlyList<SeasonRankConfig> ranks)
    {
        var last = LastByPoints(ranks);
        return [.. ranks.Select(rank => rank.Type == RankType.Points ? rank.Target : ++last)];
    }

    public override void Open(ScreenVisit visit)
    {
        ExplainOnce("clanRankScreen");
        if (shown is not null) strip.ScrollTo(Math.Max(0, HeldStep(shown)));
    }

    protected override void OnWake()
    {
        strip = AwardStrip.Make(RankCard.Make, Fill, RankCard.Width, "Ranks").Height(560);
        strip.Unit = "<sprite=CC>";
        this.Holds(
            Column(20, name: "Season").Fill().Holds(
                Row(32, 28, name: "Own clan").OnPanel().Holds(
                    standing.Grow(),
                    Button("", static () => UiController.instance?.SwitchScreen(ScreenId.ClansTable), "Table").Says("seasonTable")),
                strip),
            none = NoVersus.Words(Icon.Calendar, "noActiveSeasonDescription"));
        Follow(Seasons.CurrentSeason);
        Follow(Seasons.Local.Select(static clan => clan is null ? Observable.Return(Unit.Default)
            : Observable.Merge(clan.Points.AsUnitObservable(), clan.Rank.AsUnitObservable())).Switch());
    }

    protected override void Draw()
    {
        var season = Seasons.CurrentSeason.CurrentValue;
        (strip.Object.Active, none.Object.Active) = (season is not null, season is null);
        if (season is null) return;
        var (targets, points) = (TargetsOf(season.Ranks), Seasons.LocalPoints.CurrentValue);
        strip.Write = _ => NumberFormatter.NiceNumber(points);
        strip.WriteTarget = target => Array.IndexOf(targets, target) is >= 0 and var step && season.Ranks[step] is { Type: RankType.Position } top
            ? string.Format(ClanLabels.Say("getTargetPlace"), top.Target + 1) : NumberFormatter.NiceNumber(target);
        // However many points the clan has, only its place brings it to the ranks that are won by place.
        var value = HeldStep(season) is >= 0 and var held && season.Ranks[held].Type == RankType.Position ? targets[held] : Math.Min(points, LastByPoints(season.Ranks));
        if (shown == season) strip.MoveTo(value);
        else strip.Show(targets, value);
        strip.Refresh();
        shown = season;
    }

    /// <returns>The points of the highest rank that is won by them; 0 in a season without such ranks.</returns>
    private static long LastByPoints(IReadOnlyList<SeasonRankConfig> ranks) =>
        ranks.Where(static rank => rank.Type == RankType.Points).Select(static rank => (long)rank.Target).DefaultIfEmpty().Max();

    /// <returns>The step of the strip that shows the clan's rank; -1 when it has none yet.</returns>
    private static int HeldStep(Season season)
    {
        var held = Seasons.Local.CurrentValue?.Rank.Value ?? default;
        for (var i = 0; i < season.Ranks.Count; i++)
            if (season.Ranks[i].ConvertToRank() == held) return i;
        return -1;
    }

    private void Fill(RankCard card, int step) => card.Show(shown!.Ranks[step], Seasons.Local.CurrentValue?.Rank.Value ?? default);
}

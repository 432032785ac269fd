using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Clans.Contests;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Seasons;

/// <summary>The clans of the season by their place, the player's own above them. As the player comes near the table's end, its next page is loaded.</summary>
[OnScreens(ScreenId.ClansTable)]
public sealed class ClansTableScreen : LiveView, IScreenPart
{
    private const int PageSize = 10;

    /// <summary>The next page is asked for this many rows before the end.</summary>
    private const int Ahead = 3;

    /// <summary>Seconds until a page that did not come is asked for again.</summary>
    private const float Patience = 3;

    private readonly List<SeasonParticipantDetail> lines = [];
    private readonly ClanRow own = ClanRow.Make(ShowClan);
    private readonly Label name = Title("", Theme.Title, name: "Season"), time = Text(color: Theme.Muted, align: Align.End, name: "Time").WithClanSigns();
    private Engine.Ui.ListView<ClanRow> rows = null!;
    private ServerPage page = null!;
    private Component nobody = null!;
    /// <summary>How many pages of the table have been loaded.</summary>
    private int pages;
    private bool isComplete, isLoadingMore;
    /// <summary>How often the table was loaded from its beginning. Answers that belong to an earlier time are thrown away.</summary>
    private int loads;

    private static ISeasonService Seasons => SocialServices.Now.Season;

    public void Open(ScreenVisit visit) => page.Load();

    protected override void OnWake()
    {
        Object.Add<ScreenGround>();
        rows = List(static () => ClanRow.Make(ShowClan), Fill, rowHeight: ClanRow.Height, name: "Table");
        EachSecond.On(time, SeasonStanding.WriteTime);
        this.Holds(Column(16, 28, name: "Season").OnPanel().Fill().Holds(
            Row(20).Holds(name.Grow(), time),
            own.Height(ClanRow.Height).Hidden(),
            Line(),
            (page = ServerPage.Make(Area(name: "Clans").Holds(rows.View.Fill(), nobody = NoVersus.Words(Icon.Flag, "emptySeasonTable")), Load)).Grow()));
        Follow(Seasons.IsSeasonActive);
        Follow(Seasons.Local.Select(static clan => clan is null ? Observable.Return(Unit.Default) : Observable.Merge(clan.Points.AsUnitObservable(), clan.Position.AsUnitObservable())).Switch());
        // Another season has another table.
        Follow(Seasons.CurrentSeason.Skip(1).Do(_ =>
        {
            if (Object.ActiveInTree) page.Load();
        }));
    }

    protected override void Draw()
    {
        name.Text = SeasonStanding.WriteName();
        var clan = SocialServices.Now.Clan.UserClan.CurrentValue;
        own.Object.Active = clan is not null;
        if (clan is not null) own.Show(clan, Seasons.LocalPoints.CurrentValue > 0 ? Seasons.LocalPosition.CurrentValue : -1, Seasons.LocalPoints.CurrentValue);
    }

    private static void ShowClan(Clan clan) => AboutClan.Open(clan.Id);

    private async Task<bool> Load()
    {
        var asked = ++loads;
        var answer = await Seasons.GetLeaderboardPagination(0, PageSize, loadClans: true);
        if (asked != loads || IsDestroyed) return true;
        if (answer.Value is not { } first)
        {
            if (answer.Error is not { ErrorCode: ErrorCode.CLAN_SEASON_NOT_FOUND }) return false;
            first = new();
        }
        lines.Clear();
        (pages, isLoadingMore) = (1, false);
        Take(first);
        rows.View.ToStart();
        return true;
    }

    /// <summary>A page that did not come is asked for again after a while, as long as the player is near the end of the table.</summary>
    private async Task LoadMore()
    {
        if (isComplete || isLoadingMore) return;
        var asked = loads;
        isLoadingMore = true;
        var answer = await Seasons.GetLeaderboardPagination(pages, PageSize, loadClans: true);
        if (asked != loads || IsDestroyed) return;
        if (answer.Value is { } next)
        {
            (pages, isLoadingMore) = (pages + 1, false);
            Take(next);
            return;
        }
        Log.Info($"The table does not go on: {answer.Error?.Message}");
        After(Patience, () =>
        {
            isLoadingMore = false;
            rows.Refresh();
        });
    }

    // Places change between two pages, so a clan may come twice: it is listed once. Clans that have ended are left out.
    private void Take(SeasonLeaderboard more)
    {
        isComplete = more.Leaderboard.Count < PageSize;
        lines.AddRange(more.Leaderboard.Where(line => lines.All(known => known.Id != line.Id) && SocialServices.Now.Clan.TryGetClan(line.Id, out _)));
        rows.Count = lines.Count;
        nobody.Object.Active = lines.Count == 0;
    }

    private void Fill(ClanRow row, int place)
    {
        if (SocialServices.Now.Clan.TryGetClan(lines[place].Id, out var clan)) row.Show(clan, lines[place].Position, lines[place].Points);
        if (place >= lines.Count - Ahead) LoadMore().ByItself("More of the clans' table");
    }
}

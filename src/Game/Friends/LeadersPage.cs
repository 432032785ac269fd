using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Clans;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends;

/// <summary>The twenty best players in something, and the player himself below them if he is not one of them.</summary>
internal sealed class LeadersPage : Component
{
    private const int Most = 20;
    private const float Height = 560, RowHeight = 56;

    private static readonly string[] Boards = ["totalracewins", "totaldriftwins", "totalcrownwins", "totalbombwins", "totalhuntwins", "totaldistance"];

    private readonly List<LeaderboardEntry> leaders = [];
    private Engine.Ui.ListView<LeaderRow> rows = null!;
    private ServerPage page = null!;
    private int board;

    public static LeadersPage Make()
    {
        var made = Column(16, name: "Leaders").Object.Add<LeadersPage>();
        var names = Boards.Select(static board => StatTexts.Say(KeyOf(board).ToString())).ToArray();
        made.rows = List(LeaderRow.Make, (row, place) => row.Show(made.leaders[place], KeyOf(Boards[made.board])), rowHeight: RowHeight, name: "Leaders");
        return made.Holds(
            DropDown(names, 0, made.ShowLeaderboard, "Boards"),
            made.page = ServerPage.Make(made.rows.View, made.Load).AtLeast(600).Height(Height));
    }

    protected override void OnEnabled() => page.Load();

    private void ShowLeaderboard(int number)
    {
        board = number;
        page.Load();
    }

    private async Task<bool> Load()
    {
        var asked = board;
        if (PlayfabController.instance is not { } backend || await backend.GetLeaderboard(Boards[asked], Most) is not { } best) return false;
        if (asked != board || IsDestroyed) return true;
        leaders.Clear();
        leaders.AddRange(best);
        if (Identity.Now.Id is { } own && !best.Exists(entry => entry.PlayFabId == own))
            leaders.Add(new LeaderboardEntry(own, Identity.Now.DisplayName, LeaderRow.NoPlace, PlayfabController.TryGetStatistic(Boards[asked], out var value) ? value : 0));
        rows.Count = leaders.Count;
        rows.Refresh();
        return true;
    }

    private static StatKey KeyOf(string board) => board.TryConvertToStatKey(out var key) ? key : throw new ArgumentException($"{board} is not counted.");

    private sealed class LeaderRow : Component
    {
        public const int NoPlace = -1;

        private Image back = null!;
        private readonly PlaceBadge place = PlaceBadge.Make().Size(60, 42);
        private Label nickname = null!, value = null!;

        public static LeaderRow Make()
        {
            var made = Row(16, (20, 0), name: "Leader").On(Theme.Raised, Theme.CardRadius, 2).Object.Add<LeaderRow>();
            made.back = made.Object.Get<Image>()!;
            return made.Holds(
                made.place,
                made.nickname = Text().With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)).Grow(),
                made.value = Title("", Theme.Normal, align: Align.End).Width(240));
        }

        public void Show(LeaderboardEntry entry, StatKey key)
        {
            var isOwn = entry.PlayFabId == Identity.Now.Id;
            place.Show(entry.Position);
            nickname.Text = (string.IsNullOrEmpty(entry.DisplayName) ? entry.PlayFabId : entry.DisplayName).ToUpperInvariant();
            value.Text = StatTexts.Of(key, entry.StatValue);
            back.Edge = isOwn ? Theme.Accent : Theme.Line;
            nickname.Color = isOwn ? Theme.Accent : Theme.Text;
        }
    }
}

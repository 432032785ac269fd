using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Contests;

/// <summary>The contests of the player's clan that are over, the last one first.</summary>
internal sealed class VersusHistoryPanel : LiveView
{
    private const float Height = 620, RowHeight = 92;

    private readonly Clan clan = SocialServices.Now.Clan.UserClan.CurrentValue!;
    private Engine.Ui.ListView<HistoryRow> rows = null!;
    private VersusHistoryItem[] items = [];
    /// <summary>The opponents' names are loaded. A clan that still has none no longer exists.</summary>
    private bool areNamesLoaded;

    /// <summary>Opens it in a window, once there is something in it.</summary>
    public static void Open()
    {
        if (SocialServices.Now.Clan.UserClan.CurrentValue is not { VersusHistory.Count: > 0 }) ClanNotice.Show(NotificationType.NoVersusHistory);
        else Overlay.Open("versusHistory", 1320, static _ => [New<VersusHistoryPanel>("Contests").AtLeast(1240).Height(Height)]);
    }

    /// <summary>"+ 1 500": what the clan's season gained, or lost.</summary>
    internal static string WriteDifference(int points) => $"{(points < 0 ? "- " : "+ ")}{NumberFormatter.NiceNumber(Math.Abs((long)points))}";

    internal static Color ColorOf(VsResult result) => result switch { VsResult.Win => Theme.Good, VsResult.Lose => Theme.Bad, _ => Theme.Muted };

    protected override void OnWake()
    {
        rows = List(HistoryRow.Make, (row, place) => row.Show(items[place], areNamesLoaded), rowHeight: RowHeight, name: "Contests");
        this.Holds(rows.View.Fill());
        Follow(clan.VersusHistory);
        LoadNames().ByItself("The opponents of old contests");
    }

    protected override void Draw()
    {
        items = [.. clan.VersusHistory.Reverse()];
        rows.Count = items.Length;
    }

    private async Task LoadNames()
    {
        string[] unknown = [.. clan.VersusHistory.Select(static item => item.OpponentId).Distinct().Where(static id => !SocialServices.Now.Clan.TryGetClan(id, out _))];
        areNamesLoaded = unknown.Length == 0 || (await SocialServices.Now.Clan.LoadClans(unknown, ClanConstraints.Default)).IsSuccess;
        Refresh();
    }

    private sealed class HistoryRow : Component
    {
        private readonly Label task = Text(name: "Task"), opponent = Text(size: Theme.Small, color: Theme.Muted, name: "Opponent").Typed();
        private readonly Label result = Title("", Theme.Caption, name: "Result").Width(220), score = Title("", Theme.Normal, align: Align.End, name: "Score").Width(330);
        private readonly Label difference = Title("", Theme.Caption, align: Align.End, name: "Season points").WithClanSigns().Width(220);
        private readonly Image mark = Shape(Theme.Muted, 4, "Mark").Size(8, 56);

        public static HistoryRow Make()
        {
            var made = Row(20, (16, 0), name: "Contest").OnCard().Object.Add<HistoryRow>();
            made.task.Overflow = Overflow.Dots;
            return made.Holds(made.mark, made.result, Column(2).Grow().Holds(made.task, made.opponent), made.score, made.difference);
        }

        public void Show(VersusHistoryItem item, bool areNamesLoaded)
        {
            var state = item.GetState();
            mark.Color = result.Color = ColorOf(state);
            result.Text = ClanLabels.Say($"versusResult{state}");
            task.Text = VersusTaskCard.TitleOf(item.Task);
            opponent.Text = SocialServices.Now.Clan.TryGetClan(item.OpponentId, out var clan) ? clan.Name.Value.DisplayName : areNamesLoaded ? ClanLabels.Say("deletedClan") : "";
            score.Text = $"{NumberFormatter.NiceNumber(item.MyVsPoints)} : {NumberFormatter.NiceNumber(item.OpponentVsPoints)}";
            difference.Text = $"{WriteDifference(item.SeasonPoints)} <sprite=33/>";
        }
    }
}

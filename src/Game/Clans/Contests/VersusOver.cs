using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Contests;

/// <summary>Tells the player in his garage how his clan's last contest has ended: once, even if he was elsewhere when it ended.</summary>
[OnScreens(ScreenId.Main)]
public sealed class VersusOver : LiveView
{
    private static IClanService Clans => SocialServices.Now.Clan;

    protected override void OnWake() => Follow(Clans.UserClan
        .Select(static clan => clan is null ? Observable.Return(0) : clan.VersusHistory.ObserveCountChanged(notifyCurrentCount: true)).Switch());

    protected override void OnEnabled() => Refresh();

    protected override void Draw()
    {
        if (Clans.UserClan.CurrentValue is not { } clan) return;
        var last = clan.VersusHistory.LastOrDefault();
        // What was over before the player came to this clan is no news.
        if (!Store.Main.Has(KeyOf(clan))) Store.Main.Set(KeyOf(clan), last?.VersusId ?? "");
        else if (last is not null && !IsTold(clan, last)) StartRoutine(Tell(clan, last));
    }

    private static string KeyOf(Clan clan) => $"versusTold_{clan.Id}";
    private static bool IsTold(Clan clan, VersusHistoryItem contest) => Store.Main.GetText(KeyOf(clan), "") == contest.VersusId;

    private static IEnumerator Tell(Clan clan, VersusHistoryItem contest)
    {
        if (!Clans.TryGetClan(contest.OpponentId, out _)) yield return Clans.LoadClan(contest.OpponentId, ClanConstraints.ForList);
        yield return UiController.instance?.QuietMoment();
        yield return Overlay.IsClear;
        if (IsTold(clan, contest)) yield break;
        Store.Main.Set(KeyOf(clan), contest.VersusId);
        Overlay.Open("versusOver", 900, close => [Content(clan, contest, close)]);
    }

    private static Component Content(Clan clan, VersusHistoryItem contest, Action close)
    {
        var result = contest.GetState();
        return Column(24, across: Align.Middle, name: "Contest's end").Holds(
            Text(VersusTaskCard.TitleOf(contest.Task), color: Theme.Muted, align: Align.Middle).Wrapped().Width(760),
            Title(ClanLabels.Say($"versusResult{result}"), Theme.Big, VersusHistoryPanel.ColorOf(result), Align.Middle, "Result"),
            Row(32, along: Align.Middle, name: "Score").Holds(
                Side(clan, contest.MyVsPoints, VersusScore.Own),
                Side(Clans.TryGetClan(contest.OpponentId, out var opponent) ? opponent : null, contest.OpponentVsPoints, VersusScore.Rival)),
            Title($"{VersusHistoryPanel.WriteDifference(contest.SeasonPoints)} <sprite=33/>", Theme.Caption, align: Align.Middle, name: "Season points").WithClanSigns(),
            MainButton("", close, "Go on").Says("seasonGoOn").Width(460));
    }

    private static Component Side(Clan? clan, long points, Color color) => Column(8, across: Align.Middle, name: "Side").Width(360).Holds(
        ClanEmblem.Make(112).With(emblem =>
        {
            if (clan is not null) emblem.Show(clan);
        }),
        Text(clan?.Name.Value.DisplayName ?? ClanLabels.Say("deletedClan"), align: Align.Middle, name: "Clan name").Typed(),
        Title(NumberFormatter.NiceNumber(points), Theme.Title, color, Align.Middle, "Points"));
}

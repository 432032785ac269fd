using Orvo.Engine.Ui;
using Orvo.Game.Clans.Contests;
using Orvo.Game.Clans.Seasons;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>The clan at a glance, and its members.</summary>
public sealed class ClanMainTab : ClanTab
{
    private readonly ClanCard card = ClanCard.Make();
    private readonly MemberList members = MemberList.Make();

    public override void Open(ScreenVisit visit)
    {
        var clan = SocialServices.Now.Clan.UserClan.CurrentValue!;
        card.Show(clan);
        members.Show(clan);
    }

    protected override void OnWake() => this.Holds(Row(24, across: Align.Stretch, name: "Clan").Fill().Holds(
        Column(20, name: "Standing").Width(620).Holds(
            Column(16, 24).OnPanel().Holds(card),
            CardButton(() => Window.SelectTab(ClanScreen.Ranks), "Season", padding: 20).Holds(SeasonStanding.Make()),
            VersusCard.Make(() => Window.SelectTab(ClanScreen.Versus))),
        Column(12, 20, name: "People").OnPanel().Grow().Holds(members.Grow())));
}

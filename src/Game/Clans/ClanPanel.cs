using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Clans.Joining;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>The clan in a player's profile: who they are, and how high they stand this season. For a player without one, the way into a clan.</summary>
public sealed class ClanPanel : LiveView
{
    private readonly ClanEmblem emblem = ClanEmblem.Make(92);
    private readonly RankBadge badge = RankBadge.Make(80);
    private readonly Label name = Text(name: "Clan name").Typed(), region = Text(size: Theme.Small, color: Theme.Muted, name: "Region").Typed();
    private readonly Label level = Text(size: Theme.Small, name: "Level"), members = Text(size: Theme.Small, name: "Members").WithClanSigns();
    private readonly Label rank = Text(size: Theme.Small, align: Align.Middle, name: "Rank title").Width(130).With(static rank => rank.Overflow = Overflow.Shrink);
    private readonly Label points = Text(size: Theme.Small, name: "Season points").WithClanSigns();
    private readonly Label own = Text(size: Theme.Small, color: Theme.Muted, align: Align.End, name: "Own clan").Typed();
    private readonly InviteButton invite = InviteButton.Make();
    private Component card = null!, without = null!, find = null!;
    private Profile player = null!;
    private Clan? clan;

    private static SocialServices Services => SocialServices.Now;

    /// <summary>The clan's points and place in the running season; null until the server has told them.</summary>
    private SeasonParticipant? Standing => clan is null ? null : Services.Season.CurrentSeason.CurrentValue?.GetParticipant(clan.Id);

    public static ClanPanel Make()
    {
        var made = Column(0, name: "Clan").Object.Add<ClanPanel>();
        made.card = Row(16, 14, name: "About the clan").OnCard().Holds(
            made.emblem,
            Column(2).Grow().Holds(made.name, made.region, Row(20).Holds(made.level, made.members)),
            Column(2, across: Align.Middle).Width(130).Holds(made.badge, made.rank, made.points));
        made.card.Object.Add<Button>().Clicked.Bind(_ => AboutClan.Open(made.clan!.Id));
        made.without = Column(12, name: "Without a clan").Holds(
            Row().Holds(Text(color: Theme.Muted).Says("withoutClan"), made.own.Grow()),
            made.find = Button("", static () => UiController.instance?.SwitchScreen(ScreenId.ClanSearch), "Find a clan").Says("findClan"),
            made.invite);
        return made.Holds(made.card, made.without);
    }

    /// <param name="playersClan">None for a player without a clan.</param>
    public void Show(Profile profile, Clan? playersClan)
    {
        (player, clan) = (profile, playersClan);
        Forget();
        Follow(Services.Clan.UserClan);
        if (clan is not null)
        {
            Follow(clan.Changed);
            Follow(Services.Season.CurrentSeason);
            if (Standing is { } line) Follow(line.Points);
        }
        invite.Show(profile);
        Draw();
    }

    protected override void Draw()
    {
        (card.Object.Active, without.Object.Active) = (clan is not null, clan is null);
        if (clan is null)
        {
            own.Text = !player.IsLocal && Services.Clan.UserClan.CurrentValue is { } mine ? $"{ClanLabels.Say("yourClan")}: {mine.Name.Value.DisplayName}" : "";
            // During a match there is no garage, and so no screen to search for clans.
            find.Object.Active = player.IsLocal && UiController.instance is not null;
            return;
        }
        emblem.Show(clan);
        (name.Text, region.Text) = (clan.Name.Value.DisplayName, CountryList.NameOf(clan.Region.Value));
        level.Text = $"{ClanLabels.Say("level")} {clan.Level.Value}";
        members.Text = ClanViewConfig.GetMembersFormatted(clan.MembersCounter.Value);
        var held = ClanRow.RankOf(clan);
        badge.Show(held);
        rank.Text = ClanViewConfig.GetRankTitleFormatted(held);
        points.Object.Active = Services.Season.IsSeasonActive.CurrentValue;
        points.Text = ClanViewConfig.GetPointsFormatted(Standing?.Points.Value ?? 0);
    }
}

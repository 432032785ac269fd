using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Clans.Joining;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans;

/// <summary>Any clan in a window: its members, which cars it has unlocked, and a button to join. <c>AboutClan.Open(id)</c></summary>
public sealed class AboutClan : LiveView
{
    private readonly ClanCard card = ClanCard.Make();
    private readonly MemberList members = MemberList.Make();
    private readonly JoinButton join = JoinButton.Make();
    private readonly RankBadge badge = RankBadge.Make(72);
    private readonly Label rank = Title("", Theme.Normal), points = Text().WithClanSigns(), balance = Title("", Theme.Normal).WithClanSigns();
    private readonly Component standing = Row(16, name: "Season");
    private Action close = null!;

    /// <summary>Loads the clan first; when it can't be had, the player is told why.</summary>
    public static void Open(string clanId) => Load(clanId).ByItself("About a clan");

    /// <summary>The packs of the cars that clans can open, each once.</summary>
    internal static IEnumerable<string> AllCars => SocialServices.Now.MetaData.LevelConfig.Levels
        .SelectMany(static level => level.Accesses.Concat(level.SubLevels.SelectMany(static sub => sub.Accesses)))
        .Where(static access => access.Type == AccessType.Car && !string.IsNullOrEmpty(access.Value)).Select(static access => access.Value!).Distinct();

    public static void Show(Clan clan) => Overlay.Open("aboutClan", 1560, close =>
    {
        var made = New<AboutClan>("About").AtLeast(1400).Height(720);
        made.close = close;
        made.Build(clan);
        return [made];
    });

    protected override void Draw()
    {
        var (clan, seasons) = (card.Clan, SocialServices.Now.Season);
        badge.Show(ClanRow.RankOf(clan));
        rank.Text = ClanViewConfig.GetRankTitleFormatted(ClanRow.RankOf(clan));
        points.Text = seasons.CurrentSeason.CurrentValue?.GetParticipant(clan.Id) is { } line ? ClanViewConfig.GetPointsFormatted(line.Points.Value) : "";
        balance.Text = ClanViewConfig.GetPointsFormatted(clan.Balance.Value);
    }

    private static async Task Load(string clanId)
    {
        if ((await SocialServices.Now.Clan.LoadClan(clanId, ClanConstraints.ForAboutScreen).Told()).Value is { } clan) Show(clan);
    }

    private void Build(Clan clan)
    {
        this.Holds(Row(24, across: Align.Stretch).Fill().Holds(
            Column(20, name: "Standing").Width(560).Holds(
                card,
                standing.Holds(badge, Column(0).Grow().Holds(rank, points), Column(0, across: Align.End).Holds(Text(size: Theme.Small, color: Theme.Muted).Says("clanBank"), balance)),
                Text(size: Theme.Small, color: Theme.Muted).Says("clanCars"),
                Row(12, name: "Cars").Holds([.. AllCars.Select(car => RewardTile.Make(new Reward(RewardKind.CarPack, car), 178, 160)
                    .With(tile => tile.Mark(clan.HasAccess(AccessType.Car, car) ? null : Icon.Lock, Theme.Muted, isFaded: !clan.HasAccess(AccessType.Car, car))))]),
                Space(),
                join),
            Column(12, name: "People").Grow().Holds(members.Grow())));
        card.Show(clan);
        members.Show(clan);
        join.Show(clan);
        Follow(clan.Changed);
        Object.Add<OutsideWatch>(watch => watch.Look = () =>
            clan == SocialServices.Now.Clan.UserClan.CurrentValue ? Task.CompletedTask : SocialServices.Now.Clan.LoadClan(clan.Id, ClanConstraints.ForAboutScreen));
        // The window closes when another screen opens below it: a member's profile, or the clan that the player has just joined.
        UiController.OnScreenSwitchedEvent.Add(this, (_, _) => close());
    }
}

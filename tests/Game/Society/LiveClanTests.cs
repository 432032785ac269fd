/*
 * Feeds hand-made server messages into SocialServices and checks the values that screens follow,
 * without a server. The constructor sets up what the tests share: the player "me", his clan
 * "foxes" with a second member "bob", and two seasons, "old" running and "new" after it. Take,
 * Match, Start and Finish then play the part of the server's news. The tests look at the same clan
 * object afterwards, as it is changed in place.
 */
using Orvo.Contract.Social;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using Orvo.Tests.Engine;

namespace Orvo.Tests.Game.Society;

/// <summary>The clan data that screens follow, as news from the server changes it.</summary>
public class LiveClanTests : FreshGame
{
    private readonly SocialServices services = new();
    private readonly Clan clan;

    public LiveClanTests()
    {
        // The same id "me" stands in the profile, the member list and the season table below,
        // which is how the services find the player in them.
        Identity.SignIn("me");
        // Read once, so that "old" ends at the very moment at which "new" begins.
        var now = OnlineServices.Now;
        // Bronze begins at 0 points and Gold at 100. Top goes by the place in the table, not by
        // points.
        SeasonRankConfig[] ranks =
        [
            new() { Rarity = RankRarity.Bronze, Target = 0 },
            new() { Rarity = RankRarity.Gold, Target = 100, Rewards = [new("SL", 500, Contract.RewardType.Currency)] },
            new() { Rarity = RankRarity.Top, Target = 9, Type = RankType.Position },
        ];
        services.Take(new ClanMetaData
        {
            SeasonConfig = new()
            {
                Seasons =
                [
                    new() { SeasonId = "old", Period = new(now.AddDays(-1), now.AddDays(1)), Ranks = ranks },
                    new() { SeasonId = "new", Period = new(now.AddDays(1), now.AddDays(2)), Ranks = ranks },
                ],
            },
        });
        services.Profiles.Take(new ProfileDetail { Id = "me" }, ProfileConstraints.Default);
        clan = services.Pretend(new()
        {
            Id = "foxes",
            ClanConstraints = new() { LoadMembers = true, LoadCurrentSeasonDetails = true },
            ClanEntity = new() { Members = [new("me", new("members", "")), new("bob", new("members", ""))] },
            SeasonDto = new() { SeasonId = "old", Participants = [Line("foxes", 90, 1), Line("me", 30, 1, "foxes"), Line("bob", 60, 0, "foxes")] },
        });
    }

    [Fact]
    public void A_season_shows_clan_and_members_ends_with_a_reward_and_begins_anew()
    {
        // The local values are those of the player's clan, 90 points, and not his own 30.
        Assert.Equal((90L, 1), (services.Season.LocalPoints.CurrentValue, services.Season.LocalPosition.CurrentValue));
        // Members keep the order of the clan's list, me and then bob, whatever their places are.
        Assert.Equal([1, 0], clan.Members.Select(member => member.Position.Value));

        // A page of the table without members says nothing about them.
        services.Seasons.Take("old", [Line("foxes", 120, 0), Line("wolves", 70, 1)]);
        var season = services.Season.CurrentSeason.CurrentValue!;
        // Wolves join the table as a second participant and foxes rise to 120, while the two
        // members under foxes are still there.
        Assert.Equal((2, 2, 120L), (season.Participants.Count, season.GetParticipant("foxes")!.SubParticipants.Count, services.Season.LocalPoints.CurrentValue));
        Assert.True(season.TryGetNextRank(new(RankRarity.Bronze, 0), out var next) && next.Rarity == RankRarity.Gold);

        var (finished, started) = (0, 0);
        services.Season.OnFinish.Add(() => finished++);
        services.Season.OnStart.Add(() => started++);
        // Finishing does not start the next season: "old" stays current but inactive, and "new"
        // only waits, until Start is called.
        services.Seasons.Finish(new("foxes", new("old", 120, 0, new(RankRarity.Gold, 0)), "old", "new"));
        Assert.Equal(("old", "new", false), (services.Season.CurrentSeason.CurrentValue!.Id, services.Season.NextSeason.CurrentValue!.Id, services.Season.IsSeasonActive.CurrentValue));
        Assert.True(clan.TryGetSeasonRank("old", out var rank) && rank.Rarity == RankRarity.Gold);
        services.Seasons.Start("new").ByItself();
        // The 30 and 60 points of the old season must not be carried over.
        Assert.All(clan.Members, static member => Assert.Equal(0, member.Points.Value));
        // These points come before the second Start, so the 5 below shows that it did not clear
        // the table again.
        services.Seasons.Take("new", [Line("foxes", 5, 0)]);
        // The season does not begin a second time when its start is told again.
        services.Seasons.Start("new").ByItself();
        Assert.Equal((1, 1, 5L), (finished, started, services.Season.LocalPoints.CurrentValue));
    }

    [Fact]
    public void A_member_who_is_sent_away_learns_which_clan_he_has_lost()
    {
        // The clan from the constructor has no name. It is taken again with one, since LostClan
        // tells the name and not the id.
        services.Pretend(new() { Id = "foxes", ClanConstraints = ClanConstraints.Default, ClanEntity = new() { Name = new("Red.Foxes", "FOX") } });
        Assert.Null(services.Clan.LostClan.Value);
        services.Clans.RemoveMember("foxes", "me");
        Assert.Equal((false, "Red.Foxes"), (services.Clan.IsUserInClan.CurrentValue, services.Clan.LostClan.Value));
    }

    /// <summary>The server sends challenges and searches only with a single clan, not in lists.</summary>
    [Fact]
    public void A_clan_list_that_includes_the_players_clan_leaves_its_challenges_and_its_search_alone()
    {
        var now = OnlineServices.Now;
        // Invitations and search are filled first, so that a list wiping them would be noticed.
        clan.ReceivedVersusInvites.Take(new("wolves", "foxes", now, now.AddDays(1)));
        clan.SendingVersusInvites.Take(new("foxes", "bears", now, now.AddDays(1)));
        clan.SetVsSearchState(new(true));
        // This entry carries only an id and a counter. The counter has to be taken over, but what
        // is missing must not count as empty.
        services.Clans.Take(new ClanListDto { Clans = [new() { Id = "foxes", MemberCounter = new(2, 10) }], Constraints = ClanConstraints.ForList });
        Assert.Equal((2, 1, 1, true), (clan.MembersCounter.Value.Current, clan.ReceivedVersusInvites.Count, clan.SendingVersusInvites.Count, clan.VersusSearch.Value.IsActive));
    }

    [Fact]
    public void A_contest_is_current_while_the_clan_is_in_it_and_then_stands_in_its_history()
    {
        // An invitation from the later opponent, which the start of the contest has to clear away.
        clan.ReceivedVersusInvites.Take(new("wolves", "foxes", OnlineServices.Now, OnlineServices.Now.AddDays(1)));
        services.Contests.Start(new()
        {
            Id = "duel",
            Versus = new() { Id = "duel", SeasonId = "old", Participants = ["foxes", "wolves"], Reward = [new("foxes", 300), new("wolves", 200)] },
            Participants = [new() { Id = "foxes" }, new() { Id = "wolves" }, new() { Id = "me", ParentId = "foxes" }],
        });
        // 300 is the reward named for foxes, the player's clan; 200 would be that of the wolves.
        Assert.Equal(("duel", 300, 0), (services.Versus.CurrentVersus.CurrentValue?.Id, services.Versus.GetLocalRewardFromCurrentVersus(), clan.ReceivedVersusInvites.Count));
        // With ChangeAllSubParticipants the list replaces all members of foxes in the contest: bob
        // comes in, and "me", who was there at the start, drops out.
        services.Contests.Take(new VsParticipantChangedSignal(new()
        {
            VersusId = "duel",
            RootId = "foxes",
            RootParticipant = new() { Id = "foxes", Points = 9 },
            SubParticipants = [new() { Id = "bob", ParentId = "foxes", Points = 9 }],
        }, ChangeAllSubParticipants: true));
        Assert.Equal(9, services.Versus.CurrentVersus.CurrentValue!.GetParticipant("bob")!.Points.Value);
        Assert.Null(services.Versus.CurrentVersus.CurrentValue.GetParticipant("me"));

        var end = new VersusFinishedSignal("duel", [new("foxes", 300), new("wolves", -50)], [new("foxes", 9), new("wolves", 4)], ["foxes"], []);
        services.Contests.Finish(end);
        // The same end is told twice on purpose and must leave a single entry in the history.
        services.Contests.Finish(end);
        Assert.False(services.Versus.IsVersusActive.CurrentValue);
        // The server's own list has this contest too, without the points of the wolves, whose clan is gone by then. The game does not add it again.
        clan.Match(new() { VersusHistory = new() { Value = [new("duel", "wolves", default, "old", 300, 9, 0)] } });
        // Two signals and the server's list all tell of "duel", yet it stands here once, with the
        // opponent and points known from the signal.
        var result = Assert.Single(clan.VersusHistory);
        Assert.Equal((VsResult.Win, "wolves", 300), (result.GetState(), result.OpponentId, result.SeasonPoints));
    }

    [Fact]
    public void Invitations_go_when_their_time_is_over_and_one_that_was_renewed_stays()
    {
        var now = OnlineServices.Now;
        // The copy keeps sender and clan and changes only the expiry, so Take has to replace the
        // first invitation and not add another.
        Invite first = new("bob", "foxes", now, now.AddSeconds(2)), renewed = first with { ExpiredAt = now.AddSeconds(60) };
        clan.RequestToJoin.Match([first, new("cat", "foxes", now, now.AddSeconds(2)), new("dan", "foxes", now, now.AddSeconds(-1))]);
        // Dan's invitation ended a second ago and is not let in, which leaves two of the three.
        Assert.Equal(2, clan.RequestToJoin.Count);
        clan.RequestToJoin.Take(renewed);
        // Three seconds go past the two that bob's first invitation and cat's had. The renewed one
        // lasts 60.
        PlaySeconds(3);
        Assert.Equal([renewed], clan.RequestToJoin);
    }

    /// <summary>
    /// Without a clan the line is that of a clan itself; with one it is that of a player, listed
    /// under this clan.
    /// </summary>
    private static SeasonParticipantDetail Line(string id, long points, int place, string? clan = null) =>
        new() { Id = id, SeasonId = "old", Points = points, Position = place, ParentId = clan, Type = clan is null ? EntityType.Clan : EntityType.Profile };
}

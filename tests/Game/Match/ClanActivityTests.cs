using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Game.Society.Clans;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Match;

/// <summary>What matches bring the player's clan, as the server counts it.</summary>
public sealed class ClanActivityTests : SignInWorld
{
    private static ClanActivitiesService Activities => ClanActivitiesService.Now;

    [Fact]
    public void The_clan_gets_points_for_rivals_left_behind_as_far_as_the_limit_goes()
    {
        SignIn();
        var clan = FoundClan(out _);
        RoomPlayer own = RoomClient.Current.LocalPlayer, mate = Racer(clan.Id), ahead = Racer("wolves"), behind = Racer("wolves"), last = Racer("bears"), alone = Racer(""), liar = Racer("{");
        liar.Properties[InGameClanGetter.CLAN_ID_PROP_KEY] = "{";
        RoomPlayer[] order = [ahead, own, mate, behind, alone, liar, last];

        // Players of two other clans are behind, which counts three times as much in a match as in free roam.
        Assert.Equal(6, Bring(isGameMode: true));
        Assert.Equal(2, Bring(isGameMode: false));
        PlayUntil(() => SocialServices.Now.Season.LocalPoints.CurrentValue == 8);
        // A player who has not finished has beaten nobody.
        Assert.Equal(0, Answered(Activities.TryAddScoreByPlace(order, static _ => int.MaxValue, isGameMode: true)).Value);

        var total = 8;
        while (Answered(Activities.TryAddScoreByPlace(order, player => Array.IndexOf(order, player), isGameMode: true)) is { IsSuccess: true, Value: var more }) total += more;
        PlayUntil(() => SocialServices.Now.Season.LocalPoints.CurrentValue == total);
        // More than this a player can bring only ten minutes later.
        Assert.Equal(50, total);

        int Bring(bool isGameMode) => Answered(Activities.TryAddScoreByPlace(order, player => Array.IndexOf(order, player), isGameMode)).Value;
    }

    [Fact]
    public void Points_of_a_contest_go_out_together_and_count_once_when_the_answer_is_lost()
    {
        string own, wolves;
        Versus contest;
        int most;
        do
        {
            StartElsewhere();
            SignIn();
            own = FoundClan(out var tag).Id;
            using var rival = new BackendClient(GameServer.Address);
            Answered(rival.SignIn(new($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
            wolves = Answered(rival.Run(SocialFunctions.CreateClan, new($"Wolf.{tag}", $"W{tag[1..]}", 1, 2, 3, ClanVisibility.Open, "Italy"))).Value!.Id;
            Assert.False(Activities.TryAddVersusPoints(ClanVersusTask.WinsRace, 1));
            Assert.True(Answered(rival.Run(SocialFunctions.SendVersusInvite, new(own))).IsSuccess);
            Assert.True(Answered(SocialServices.Now.Versus.AcceptInvite(wolves)).IsSuccess);
            contest = SocialServices.Now.Versus.CurrentVersus.CurrentValue!;
            most = SocialServices.Now.Versus.Config.TryGetTaskConfig(contest.Task, out var rules) ? rules.DayLimit : 0;
        }
        // The contest's task is drawn by chance. Repeats until it is one that can bring many points at once, unlike wins.
        while (most < 60);
        Assert.Equal([true, false, false], new[] { Racer(wolves), Racer(own), Racer("bears") }.Select(Activities.IsActiveVersusEnemy));

        // Nobody loads anything meanwhile.
        PlaySeconds(2);
        var asked = Requests();
        Assert.False(Activities.TryAddVersusPoints(contest.Task, 0));
        Assert.False(Activities.TryAddVersusPoints(contest.Task + 1, 1));
        foreach (var points in (int[])[1, 2, 1, 3]) Assert.True(Activities.TryAddVersusPoints(contest.Task, points));
        Assert.Equal([2, 1, 3], Activities.History.Select(static award => award.Amount));
        PlayUntil(() => Points() == 1);
        PlaySeconds(8);
        Assert.Equal((1, asked + 1), (Points(), Requests()));

        // The server takes the next ones, but its answers are lost.
        var lost = 0;
        backend.Loses = name => name == BackendRoutes.Function && ++lost <= 4;
        PlayUntil(() => lost > 4);
        PlaySeconds(25);
        PlayUntil(() => Points() == 7);
        Assert.Equal(7, Activities.PointsIn(contest.Task));

        // Points beyond the server's limit for today are not counted on the road either.
        var full = Compressor.Compress(ContractJson.Write(Result.Failure(Error.FromTemplate(Orvo.Contract.Social.ErrorCode.LIMIT))));
        backend.Answer = name => name == BackendRoutes.Function ? full : null;
        PlayUntil(() => !Activities.TryAddVersusPoints(contest.Task, 1));
        backend.Ahead = TimeSpan.FromDays(1);
        Answered(SocialServices.Now.Clan.ValidateTag("DAY"));
        Assert.True(Activities.TryAddVersusPoints(contest.Task, 1));

        int Points() => contest.GetParticipant(own)!.Points.Value;
        int Requests()
        {
            lock (backend.Asked) return backend.Asked.Count(static name => name == BackendRoutes.Function);
        }
    }

    private static Clan FoundClan(out string tag)
    {
        tag = GameServer.NewTag();
        return Answered(SocialServices.Now.Clan.CreateClan(new($"Test.{tag}", tag), new(1, 2, 3), ClanVisibility.Open)).Value!;
    }

    private static RoomPlayer Racer(string clan) =>
        new(RoomClient.Current, 9) { Properties = { [InGameClanGetter.CLAN_ID_PROP_KEY] = ContractJson.Write(new Orvo.Game.Data.InGameClanInfo(clan, [], null)) } };
}

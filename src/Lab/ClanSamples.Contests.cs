/*
 * Builds sample pages about clan contests from invented data. Each sample first calls Fill, which
 * signs the player in and gives him a clan, and then adds the state it wants to show: a running
 * contest through BeginContest, received challenges, or entries in the clan's history. After that
 * it returns a screen, a banner or a match display. The state travels through the shared
 * SocialServices.Now and not through parameters, so the order of these steps matters.
 */
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Clans;
using Orvo.Game.Clans.Contests;
using Orvo.Game.Clans.Home;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

// Contests: a running one, the time between two, and finished ones.
internal static partial class ClanSamples
{
    [Sample("Clan.Contest")]
    private static Component Contest()
    {
        Fill();
        BeginContest();
        return Open<ClanScreen>(ScreenId.ClanVersus);
    }

    [Sample("Clan.Challenges")]
    private static Component Challenges()
    {
        Fill();
        var (clan, now) = (SocialServices.Now.Clan.UserClan.CurrentValue!, OnlineServices.Now);
        // Other hands each rival to the social services before its id goes into an invitation, so
        // the id belongs to a clan that is known there.
        foreach (var rival in (Clan[])[Other(0), Other(2)]) clan.ReceivedVersusInvites.Add(new(rival.Id, clan.Id, now, now.AddDays(1)));
        return Open<ClanScreen>(ScreenId.ClanVersus);
    }

    [Sample("Clan.OldContests")]
    private static Component OldContests()
    {
        Fill();
        var clan = SocialServices.Now.Clan.UserClan.CurrentValue!;
        ClanVersusTask[] tasks = [ClanVersusTask.WinsRace, ClanVersusTask.DriftPoints, ClanVersusTask.TimeOnSpeed, ClanVersusTask.OnlyGoldMedal];
        // The tasks repeat after four, so the fifth contest has the first task again. The player's
        // points shrink with i while the rival's stay at 420,000: 1,204,500 and 602,250 are ahead,
        // 401,500 and less are behind. Season points fall by 620 each time, from 1500 to -980, so
        // negative numbers are seen too.
        for (var i = 0; i < Others.Length; i++)
            clan.VersusHistory.Add(new($"{i}", Other(i).Id, tasks[i % tasks.Length], "season_001", SeasonPoints: 1500 - i * 620,
                MyVsPoints: 1_204_500 / (i + 1), OpponentVsPoints: 420_000));
        return Open<ClanScreen>(ScreenId.ClanVersus);
    }

    [Sample("Clan.ContestOver")]
    private static Component ContestOver()
    {
        Fill();
        var clan = SocialServices.Now.Clan.UserClan.CurrentValue!;
        // Without this, the contest would count as over before the player joined the clan, and would not be shown.
        Store.Main.Set($"versusTold_{clan.Id}", "");
        clan.VersusHistory.Add(new("over", Other(2).Id, ClanVersusTask.DriftPoints, "season_001", SeasonPoints: 1500, MyVsPoints: 1_204_500,
            OpponentVsPoints: 420_000));
        return New<VersusOver>("Garage").Fill();
    }

    [Sample("Clan.Banner")]
    private static Component Banner()
    {
        Fill();
        BeginContest();
        return Area(name: "Main").Fill(48, 124, 48, 40).Holds(New<ClanButton>("Clan").Fill(), New<VersusBanner>("Contest").Fill());
    }

    [Sample("Match.Contest")]
    private static Component OnTheRoad()
    {
        Fill();
        BeginContest();
        return MatchSamples.Shown(static hud =>
        {
            hud.infoLabels[0].SetActive(true);
            hud.infoLabels[0].SetText("1:23");
            // The seconds come in three calls that add up to 62. Their task has to be the one
            // BeginContest sets, TimeOnSpeed.
            foreach (var seconds in (int[])[41, 12, 9]) ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.TimeOnSpeed, seconds);
        });
    }

    [Sample("Match.ContestResults")]
    private static Component AfterTheMatch()
    {
        Fill();
        BeginContest();
        return MatchSamples.Shown(static hud =>
        {
            // The points are added before Finish is called, as they would be during a drive.
            ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.TimeOnSpeed, 62);
            hud.AddAward("tookClanScoreFarm", 21, Contract.Currency.CC);
            MatchSamples.Finish(hud, 1, medal: Medal.Gold);
        });
    }

    /// <summary>
    /// Needs Fill to have run, because it reads the player's clan without a null check. The rival
    /// is always Other(2), the clan with the tag APX.
    /// </summary>
    private static void BeginContest()
    {
        var (services, now, rival) = (SocialServices.Now, OnlineServices.Now, Other(2));
        var clan = services.Clan.UserClan.CurrentValue!;
        string[] rivals = ["Vesper", "Гость", "Kilo", "Sable", "Tomo", "Ember"];
        // Gives the rival clan members and profiles, which Other leaves out. The names serve as
        // ids as well, so members, profiles and the contest's participants match.
        services.Pretend(new()
        {
            Id = rival.Id,
            ClanConstraints = new() { LoadMembers = true },
            ClanEntity = new() { Members = [.. rivals.Select(static name => new ClanMemberDetail(name, default))] },
            ProfileListDto = new() { Constraints = ProfileConstraints.Default, Profiles = [.. rivals.Select(name => new ProfileDetail { Id = name, Name = name, ClanId = rival.Id })] },
        }, isOwn: false);
        // Adds only the contest to the player's own clan, the part that Fill leaves out. It began
        // 20 hours ago and has 27.4 hours left. Members get 900 - 97 * place points, so place 9
        // has 27, and Math.Max keeps places 10 and 11 at zero instead of below it.
        services.Pretend(new()
        {
            Id = clan.Id,
            ClanConstraints = new() { LoadVersus = true },
            VersusDto = new()
            {
                Id = "duel",
                Versus = new()
                {
                    Id = "duel",
                    Participants = [clan.Id, rival.Id],
                    Period = new(now.AddHours(-20), now.AddHours(27.4)),
                    Reward = [new(clan.Id, 1800), new(rival.Id, 1600)],
                    Task = ClanVersusTask.TimeOnSpeed,
                },
                Participants =
                [
                    new() { Id = clan.Id, Points = 4260 }, new() { Id = rival.Id, Points = 2915 },
                    .. clan.Members.Select((member, place) => new VersusParticipantDetail { Id = member.Id, ParentId = clan.Id, Points = Math.Max(0, 900 - 97 * place) }),
                    .. rivals.Select((name, place) => new VersusParticipantDetail { Id = name, ParentId = rival.Id, Points = 300 * place }),
                ],
            },
        });
        // The id has to equal the one in VersusDto above, since it ties the clan to that contest.
        clan.SetVersusId("duel");
    }
}

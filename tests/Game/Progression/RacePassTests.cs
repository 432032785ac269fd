/*
 * Tests the race pass on two levels: a RacePassTrack built by hand from a season, a status and a
 * number of points, and the signed-in game with its backend. In the game, points gather in
 * Earnings, are sent, and then show up in Purse and in the day's count of the status, while awards
 * go through BattlePassManager.TakeAward. Tests of the second kind call SignIn first, because they
 * read BattlePassManager.Track right after it. They bend the backend through Loses and Answer, and
 * count its requests in Asked.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Progression;
using Orvo.Game.Progression.RacePasses;
using Orvo.Tests.Game.Account;
using Line = Orvo.Tests.Game.Account.Line;

namespace Orvo.Tests.Game.Progression;

/// <summary>The race pass: its points and its awards.</summary>
public sealed class RacePassTests : SignInWorld
{
    /// <summary>
    /// The states read free 0, free 1, then premium 0, premium 1. With 100 points the first target
    /// of 100 is just met, so free 0 is Ready while free 1 still waits for 300.
    /// </summary>
    [Theory]
    [InlineData(99, false, "Ahead Ahead, NeedsPass NeedsPass", false)]
    [InlineData(100, false, "Ready Ahead, NeedsPass NeedsPass", true)]
    [InlineData(300, true, "Ready Ready, Taken Ready", true)]
    public void An_award_waits_for_its_points_and_the_upper_row_for_the_pass(int points, bool premium, string states, bool canTake)
    {
        var season = new BattlePassSeason { targetEP = [100, 300] };
        // Award 0 of the upper row counts as received only in the premium case, which is why the
        // last row expects Taken there and Ready in the other three places.
        var track = new RacePassTrack(season, new() { premium = premium, premiumAwardsRecieved = premium ? [0] : [] }, points);
        Assert.Equal(states, $"{track.StateOf(free: true, 0)} {track.StateOf(free: true, 1)}, {track.StateOf(free: false, 0)} {track.StateOf(free: false, 1)}");
        Assert.Equal(canTake, track.CanTakeReward);
    }

    [Fact]
    public void Points_wait_for_the_server_count_once_and_stop_at_the_days_limit()
    {
        SignIn();
        _ = BattlePassManager.Instance;
        var limit = BattlePassManager.Track!.Value.Season.epLimit;
        // The answer to each earnEP request is lost, so the client can't tell whether its points
        // were counted.
        backend.Loses = static name => name.StartsWith("battlePass/earnEP", StringComparison.Ordinal);
        Earnings.Now.Add(Currency.EP, 40);
        var sent = Earnings.Now.Send();
        PlayUntil(() => sent.IsCompleted);
        // After the failed sending the 40 points are still waiting in Earnings and none has
        // reached the purse.
        Assert.Equal((40, 0), (Earnings.Now[Currency.EP], Purse.Now.EventPoints));

        backend.Loses = static _ => false;
        // Nothing calls Send again here: the waiting points leave by themselves while frames are
        // played. A daily count of 40, not 80, shows that the repetition wasn't added twice.
        PlayUntil(() => Earnings.Now[Currency.EP] == 0);
        Assert.Equal((40, 40), (Purse.Now.EventPoints, BattlePassManager.Track!.Value.Status.dailyEarnedEP));

        var pass = Current<IRacePass>.It!;
        Assert.Equal(limit - 40, pass.PointsLeft);
        // Points that are still unsent already use up the day's limit. 40 counted and a full limit
        // waiting are more than the limit, yet PointsLeft stops at 0 and doesn't go negative.
        Earnings.Now.Add(Currency.EP, limit);
        Assert.Equal(0, pass.PointsLeft);
        Earnings.Now.Send().ByItself();
        PlayUntil(() => Earnings.Now[Currency.EP] == 0);
        Assert.Equal(limit, Purse.Now.EventPoints);
        var asked = backend.Asked.Count;
        // With the limit used up, 10 more points are dropped without a request: Earnings returns
        // to 0 and the number of requests stays the same.
        Earnings.Now.Add(Currency.EP, 10);
        sent = Earnings.Now.Send();
        PlayUntil(() => sent.IsCompleted);
        Assert.Equal((0, asked), (Earnings.Now[Currency.EP], backend.Asked.Count));
    }

    [Fact]
    public void An_award_is_the_players_at_once_and_a_refused_one_changes_nothing()
    {
        SignIn();
        var season = BattlePassManager.Track!.Value.Season;
        // The sum at the end parses the award's value as an amount of silver, so the first free
        // award has to be of this type.
        Assert.Equal(BattlePassAwardType.SL, season.freeAwards[0].type);
        var before = Purse.Now.Silver;
        Assert.False(Answered(BattlePassManager.TakeAward(free: true, 0)));
        Assert.Equal((before, AwardState.Ahead), (Purse.Now.Silver, BattlePassManager.Track!.Value.StateOf(free: true, 0)));

        // This asks the server directly and bypasses Earnings, so the purse is set by hand to the
        // same number to keep both sides equal.
        Assert.True(Answered(ServerApi.BattlePass.EarnEP(season.targetEP[0])));
        Purse.Now.EventPoints = season.targetEP[0];
        Assert.True(Answered(BattlePassManager.TakeAward(free: true, 0)));
        Assert.Equal((before + int.Parse(season.freeAwards[0].value), AwardState.Taken),
            (Purse.Now.Silver, BattlePassManager.Track!.Value.StateOf(free: true, 0)));
    }

    [Fact]
    public void An_award_that_the_player_already_owns_is_shown_as_the_money_paid_in_its_place()
    {
        SignIn();
        const string Dance = "Dance_4";
        var worth = OrvoSettings.Economy.AvatarOffers.PriceOf(Dance)!;
        var status = new BattlePassStatus();
        // The track is asked again after each change below, so the test relies on it seeing later
        // changes to this same status and to the wardrobe.
        var track = new RacePassTrack(new() { targetEP = [100], freeAwards = [new() { type = BattlePassAwardType.Animation, value = Dance }] }, status, 100);
        Assert.Equal(Dance, track.AwardOf(free: true, 0).Id);
        Wardrobe.Now.AddMove(Dance);
        Assert.Equal(worth, track.AwardOf(free: true, 0));
        // If the player has the dance from this very award, he was not paid for it.
        status.freeAwardsRecieved.Add(0);
        Assert.Equal(Dance, track.AwardOf(free: true, 0).Id);
        // A payment noted under the award's index outweighs the mark that it was received, so the
        // money is shown again.
        status.freeAwardsPaid[0] = worth;
        Assert.Equal(worth, track.AwardOf(free: true, 0));
    }

    [Fact]
    public void A_vinyl_from_the_pass_is_put_on_the_car_that_it_is_made_for()
    {
        SignIn();
        // The live season is taken apart here, and its first award is then replaced in place, so
        // that TakeAward meets the vinyl.
        var (season, status, _) = BattlePassManager.Track!.Value;
        season.freeAwards[0] = new BattlePassAward { type = BattlePassAwardType.Item, value = "Any_vnl_0_11" };
        CarPark.Now.Cars["own"] = new CarInfo { carId = "own", carName = "BRANNOCK_RAMPART" };
        var look = CarPark.Now.Tuning["own"] = new CarInstanceTuning();
        // The reply to takeAward carries the name "art" beside the status. The vinyl must get that
        // id and not the award's own value. Null means that no answer is made up for a request.
        backend.Answer = name => name.StartsWith("battlePass/takeAward", StringComparison.Ordinal) ? Done(ContractJson.Write(status), "art")
            : name.StartsWith("tune/", StringComparison.Ordinal) ? Done("{}") : null;
        Assert.True(Answered(BattlePassManager.TakeAward(free: true, 0)));
        PlayUntil(() => look.vinyl1?.id == "art");

        static ScriptResult Done(string data, string? note = null) => new() { Response = new ServerResponse { s = true, d = data, e = note } };
    }

    /// <summary>The garage is open over midnight.</summary>
    [Fact]
    public void A_new_day_is_asked_for_once_and_a_failed_question_changes_nothing()
    {
        SignIn();
        _ = BattlePassManager.Instance;
        PlaySeconds(3);
        var asked = Asked();
        backend.Answer = static name => name.StartsWith("battlePass/", StringComparison.Ordinal) ? Line.Failure(BackendErrorCode.ServiceUnavailable) : null;
        // A date of yesterday makes the pass look out of date, which is what sets off the question
        // for the seasons.
        Passes.Now.RacePass!.dailyEPDate = IsoDate.Write(DateTime.UtcNow.AddDays(-1));
        PlaySeconds(30);
        // In 30 seconds of failures there is at least one question but no more than four, so a
        // failed one isn't repeated in every frame.
        Assert.InRange(Asked() - asked, 1, 4);
        Assert.True(BattlePassManager.IsBattlePassActive);

        backend.Answer = static _ => null;
        PlayUntil(static () => IsoDate.Read(Passes.Now.RacePass!.dailyEPDate)!.Value.Date == DateTime.UtcNow.Date, 300);
        asked = Asked();
        PlaySeconds(60);
        // Once the date is today's, another minute brings no further question.
        Assert.Equal(asked, Asked());

        int Asked() => backend.Asked.Count(static name => name.StartsWith("battlePass/getSeasons", StringComparison.Ordinal));
    }
}

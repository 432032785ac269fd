/*
 * Checks that sums put into Earnings.Now stay there until the server has confirmed them, and then
 * reach the purse or the career exactly once. Tests add a sum, call Send, and let backend.Answer
 * refuse the request or backend.Loses drop the answer after the server has taken it. They then
 * lift the trouble and play on while Earnings tries again by itself. Two tests carry the stored
 * "earnings" text across a Restart, as when the game is closed with sums still waiting.
 */
using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Account;

/// <summary>What a match has brought, on its way to the player's account.</summary>
public sealed class EarningsTests : SignInWorld
{
    [Theory]
    [InlineData(BackendErrorCode.ServiceUnavailable), InlineData(BackendErrorCode.InternalServerError), InlineData(BackendErrorCode.RequestLimitExceeded)]
    [InlineData(BackendErrorCode.StorageFull), InlineData(BackendErrorCode.StorageDamaged)]
    public void What_the_server_did_not_take_is_sent_again_and_credited_once(BackendErrorCode trouble)
    {
        SignIn();
        var before = Purse.Now.Silver;
        // Null leaves a request to the backend's usual handling, so only the reports of earnings
        // fail.
        backend.Answer = name => name.StartsWith("user/addCurrency", StringComparison.Ordinal) ? Line.Failure(trouble) : null;
        Earnings.Now.Add(Currency.SL, 200);
        var sent = Earnings.Now.Send();
        PlayUntil(() => sent.IsCompleted);
        // The failed sum is kept in Earnings and is not yet in the purse, so it can't be counted
        // twice.
        Assert.Equal((200, before, true), (Earnings.Now[Currency.SL], Purse.Now.Silver, Earnings.Now.IsLate));

        backend.Answer = static _ => null;
        Earnings.Now.Add(Currency.SL, 50);
        // No second Send is called: Earnings repeats by itself, and both sums arrive as 200 + 50 =
        // 250.
        PlayUntil(() => Purse.Now.Silver == before + 250);
        Assert.Equal(0, Earnings.Now[Currency.SL]);
        PlayUntil(static () => !Earnings.Now.IsLate);
    }

    /// <summary>Many matches may end before the server can take anything again.</summary>
    [Fact]
    public void Earnings_that_were_refused_several_times_are_retried_together()
    {
        SignIn();
        backend.Answer = static name => name.StartsWith("user/addCurrency", StringComparison.Ordinal) ? Line.Failure(BackendErrorCode.StorageFull) : null;
        for (var match = 0; match < 5; match++)
        {
            Earnings.Now.Add(Currency.SL, 200);
            var sent = Earnings.Now.Send();
            PlayUntil(() => sent.IsCompleted);
            PlaySeconds(2);
        }
        var before = Tries();
        PlaySeconds(40);
        // Were each of the five refused sums retried on its own, the 40 seconds would bring at
        // least five tries. At most three are allowed.
        Assert.InRange(Tries() - before, 0, 3);

        int Tries()
        {
            // The lock guards the count against requests that are being recorded at the same
            // moment.
            lock (backend.Asked) return backend.Asked.Count(static name => name.StartsWith("user/addCurrency", StringComparison.Ordinal));
        }
    }

    /// <summary>The player goes on earning, and buys a car, before the server has confirmed the first sum.</summary>
    [Fact]
    public void What_the_server_took_is_credited_once_though_all_its_answers_were_lost()
    {
        var before = EarnWithoutAnswer();
        Assert.Equal((200, before), (Earnings.Now[Currency.SL], Purse.Now.Silver));

        Earnings.Now.Add(Currency.SL, 50);
        Assert.True(Answered(ServerApi.Cars.BuyCar("HALVREN_PIM", Currency.SL)));
        // The 200 unconfirmed silver is not in the purse, so its fall is the price of the car
        // alone.
        var price = before - Purse.Now.Silver;
        backend.Loses = static _ => false;
        PlayUntil(() => Earnings.Now[Currency.SL] == 0);
        // The first balance is that of silver.
        Assert.Equal(before + 250 - price, Answered(ServerApi.User.GetUserVirtualCurrency()).Needed[0]);
        // The server's balance and the purse are checked apart, since a sum credited twice on one
        // side would leave the other right.
        Assert.Equal(before + 250 - price, Purse.Now.Silver);
    }

    [Fact]
    public void What_still_waits_when_the_game_ends_is_sent_at_the_next_start()
    {
        var before = EarnWithoutAnswer();
        backend.Loses = static _ => false;

        // The server had it all the same, and takes only what came after. The second start credits nothing again.
        for (var start = 0; start < 2; start++)
        {
            // The text is read before the restart and put back after it, so the new start finds
            // what the old one left. An empty text is not put back, or the final check would find
            // an entry.
            var kept = Store.Main.GetText("earnings");
            Restart();
            if (kept.Length > 0) Store.Main.Set("earnings", kept);
            // The first start adds 50 to the 200 the server already has, which makes 250. The
            // second adds nothing and must leave the balance there.
            Earnings.Now.Add(Currency.SL, start == 0 ? 50 : 0);
            Earnings.Now.Send();
            PlayUntil(() => Earnings.Now[Currency.SL] == 0);
            Assert.Equal(before + 250, Answered(ServerApi.User.GetUserVirtualCurrency()).Needed[0]);
        }
        Assert.False(Store.Main.Has("earnings"));
    }

    /// <summary>A match pays in several pieces, and the player may quit before the server has confirmed the first.</summary>
    [Fact]
    public void What_was_earned_while_the_server_hung_is_sent_at_the_next_start_too()
    {
        SignIn();
        var (silver, experience) = (Purse.Now.Silver, Passes.Now.Career!.totalExperience);
        // Keeps the first report unanswered while the experience is earned, so the stored text has
        // to hold both.
        backend.Slowness = TimeSpan.FromSeconds(20);
        Earnings.Now.Add(Currency.SL, 200);
        Earnings.Now.Send();
        Play(2);
        Earnings.Now.AddExperience(86);
        Earnings.Now.Send();
        var kept = Store.Main.GetText("earnings");
        // Lifted before the restart, which also has to wait for the backend's answers.
        backend.Slowness = TimeSpan.Zero;
        Restart();
        Store.Main.Set("earnings", kept);
        Earnings.Now.Send();
        PlayUntil(() => (Purse.Now.Silver, Passes.Now.Career!.totalExperience) == (silver + 200, experience + 86));
        Assert.Equal((0, 0), (Earnings.Now[Currency.SL], Earnings.Now.Experience));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Special_points_from_the_road_show_when_the_server_has_granted_them(bool refuses)
    {
        SignIn();
        var (match, before) = (new MatchStandIn(), Purse.Now.SpecialPoints);
        var points = OrvoSettings.Instance.boosterPumpkinReward;
        backend.Answer = static name => name.StartsWith("user/addCurrency", StringComparison.Ordinal)
            ? Line.Failure(BackendErrorCode.ServiceUnavailable) : null;
        RoadBonus.Take(Booster.BoosterType.Special).ByItself();
        PlaySeconds(5);
        // An unavailable server is no refusal: after five seconds the points still wait, and the
        // player has been told nothing.
        Assert.Equal((points, 0), (Earnings.Now[Currency.SP], match.Told.Count));

        // An answer with an error text is final. The points then leave Earnings without being
        // credited or announced.
        backend.Answer = name => refuses && name.StartsWith("user/addCurrency", StringComparison.Ordinal) ? new ScriptResult { Response = new ServerResponse { e = "no" } } : null;
        PlayUntil(static () => Earnings.Now[Currency.SP] == 0);
        Play(2);
        Assert.Equal(refuses ? [] : [$"{points} SP", $"notice {points} SP"], match.Told);
        Assert.Equal(before + (refuses ? 0 : points), Purse.Now.SpecialPoints);
    }

    [Fact]
    public void Experience_waits_for_the_server_too_and_counts_once_though_its_answer_was_lost()
    {
        SignIn();
        var before = Passes.Now.Career!.totalExperience;
        backend.Loses = static name => name.StartsWith("c/addExp", StringComparison.Ordinal);
        Earnings.Now.AddExperience(300);
        var sent = Earnings.Now.Send();
        PlayUntil(() => sent.IsCompleted);
        // The server has counted the 300, but without its answer the game keeps them waiting and
        // leaves the career as it was.
        Assert.Equal((300, before), (Earnings.Now.Experience, Passes.Now.Career.totalExperience));

        backend.Loses = static _ => false;
        PlayUntil(() => Earnings.Now.Experience == 0);
        Assert.Equal(before + 300, Passes.Now.Career.totalExperience);
        // Asks the server for its own total, which would be 600 higher if the repeated report had
        // counted again.
        Assert.Equal(before + 300, Answered(ServerApi.Career.GetCareerStatus()).Needed.totalExperience);
    }

    /// <summary>The server takes 200 silver, and its answer is lost.</summary>
    /// <returns>What the player had before.</returns>
    private int EarnWithoutAnswer()
    {
        SignIn();
        var before = Purse.Now.Silver;
        backend.Loses = static name => name.StartsWith("user/addCurrency", StringComparison.Ordinal);
        Earnings.Now.Add(Currency.SL, 200);
        var sent = Earnings.Now.Send();
        PlayUntil(() => sent.IsCompleted);
        return before;
    }
}

/*
 * Lets the backend refuse a payment and checks that the silver waits in Earnings and reaches the
 * purse once, together with what is earned later.
 */
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Tests.Game.Account;
using Line = Orvo.Tests.Game.Account.Line;

namespace Orvo.Tests.Game.Match;

/// <summary>What a match has brought, on its way to the player's account.</summary>
public sealed class EarningsTests : SignInWorld
{
    [Fact]
    public void What_the_server_did_not_take_is_sent_again_and_credited_once()
    {
        SignIn();
        var before = Purse.Now.Silver;
        // Null leaves a call to its usual answer, so the payment alone fails.
        backend.Answer = static name => name.StartsWith("user/addCurrency", StringComparison.Ordinal)
            ? Line.Failure(BackendErrorCode.ServiceUnavailable) : null;
        Earnings.Now.Add(Currency.SL, 200);
        var sent = Earnings.Now.Send();
        PlayUntil(() => sent.IsCompleted);
        Assert.Equal((200, before), (Earnings.Now[Currency.SL], Purse.Now.Silver));

        backend.Answer = static _ => null;
        // Send is not called here: the new 50 must take the waiting 200 along.
        Earnings.Now.Add(Currency.SL, 50);
        PlayUntil(() => Purse.Now.Silver == before + 250);
        Assert.Equal(0, Earnings.Now[Currency.SL]);
    }
}

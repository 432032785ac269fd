using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Game.Data;
using Orvo.Game.Society;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Society;

/// <summary>Likes reach the real server, however bad the line is.</summary>
public sealed class LikeTests : SignInWorld
{
    private const int MoreThanAClientTries = 5;

    [Fact]
    public void Likes_that_got_no_answer_are_given_again_and_count_once()
    {
        SignIn();
        using var bob = new BackendClient(GameServer.Address);
        var friend = Answered(bob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"))).PlayerId;
        var before = Points();
        PlayUntil(static () => LikeBank.Now.Load().IsCompletedSuccessfully || LikeBank.Now.Left > 0);
        var tries = 0;
        // The server counts them, and its word is lost; then it can't be reached for a while.
        backend.Loses = name => name.StartsWith(PopularityScripts.Add.Handler + "/" + PopularityScripts.Add.Method) && Interlocked.Increment(ref tries) <= MoreThanAClientTries;
        LikeBank.Now.Give(friend, 3);
        PlayUntil(() => tries > MoreThanAClientTries);
        Thread.Sleep(300);
        Assert.Equal(before + 3, Points());

        int Points() => ContractJson.Read<List<PopularityLevel?>>(Answered(bob.Run(PopularityScripts.Get)).Response!.d)![0]!.progress ?? 0;
    }
}

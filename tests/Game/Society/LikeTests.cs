using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Ui;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online;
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
        // The server counts the likes, but its first answers are lost.
        backend.Loses = name => name.StartsWith(PopularityScripts.Add.Handler + "/" + PopularityScripts.Add.Method) && Interlocked.Increment(ref tries) <= MoreThanAClientTries;
        LikeBank.Now.Give(friend, 3);
        PlayUntil(() => tries > MoreThanAClientTries && Points() > before);
        // Time for a try that would count a second time.
        Thread.Sleep(300);
        Assert.Equal(before + 3, Points());

        int Points() => ContractJson.Read<List<PopularityLevel?>>(Answered(bob.Run(PopularityScripts.Get)).Response!.d)![0]!.progress ?? 0;
    }

    [Fact]
    public void A_player_who_was_liked_on_the_road_reads_in_the_garage_that_he_is_more_popular()
    {
        LocalizationService.Instance.Localization = "English";
        SignIn();
        var player = Identity.Now.Id!;
        // A player without a car would be led to the shop first.
        var car = Answered(ServerApi.Cars.BuyCar("HALVREN_PIM", Currency.SL)).Needed;
        var added = Client.AddUserCarRoutine(car, "HALVREN_PIM", newCar: true);
        PlayUntil(() => added.IsCompleted);
        for (var i = 0; i < 3; i++)
        {
            using var fan = new BackendClient(GameServer.Address);
            Answered(fan.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
            var bank = ContractJson.Read<List<PopularityLevel?>>(Answered(fan.Run(PopularityScripts.Get)).Response!.d)![0]!.bank!.Value;
            Answered(fan.Run(PopularityScripts.Add, new Likes(player, bank)));
        }
        // The server passes likes on after it has thanked for them.
        PlayUntil(() => ContractJson.Read<List<PopularityLevel?>>(Answered(OnlineServices.Backend.Run(PopularityScripts.Get)).Response!.d)![0]!.id == "1");
        AnimationManager.Create();
        UiController.Create();
        UiController.instance!.SwitchScreen(ScreenId.Main);
        PlayUntil(static () => Eyes.See("You are more popular! Level 2"));
    }
}

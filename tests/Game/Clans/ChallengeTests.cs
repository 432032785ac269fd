using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Garage;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Clans;

/// <summary>A contest, from the search for an opponent to its beginning.</summary>
public sealed class ChallengeTests : SignInWorld
{
    [Fact]
    public void A_challenge_to_a_clan_is_sent_once_and_the_player_hears_on_any_screen_when_it_is_accepted()
    {
        SignIn();
        var tag = GameServer.NewTag();
        var own = Answered(SocialServices.Now.Clan.CreateClan(new($"Fox.{tag}", tag), new(1, 2, 3), ClanVisibility.Open)).Value!;
        using var rival = new BackendClient(GameServer.Address);
        Answered(rival.SignIn(new($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
        Assert.True(Answered(rival.Run(SocialFunctions.CreateClan, new($"Wolf.{tag}", $"W{tag[1..]}", 1, 2, 3, ClanVisibility.Closed, "Italy"))).IsSuccess);

        _ = new SceneObject("Sounds").Add<SoundManager>();
        AnimationManager.Create();
        RoomListController.Create();
        UiController.Create();
        Play(2);
        UiController.instance!.SwitchScreen(ScreenId.Main);
        UiController.instance!.SwitchScreen(ScreenId.VersusSearch);
        Play();
        Scenes.All<TextInput>().Single(static input => input.Object.Name == "Name or tag").Text = $"Wolf.{tag}";
        Play();
        Button("Search")!.Click();
        // On a busy computer the answer may be there before the click is over. The rows follow with the frame.
        Play();
        PlayUntil(() => Button("Challenge") is { Usable: true } && Shows($"Wolf.{tag}"));
        Button("Challenge")!.Click();
        PlayUntil(() => Button("Challenge") is { Usable: false });
        Assert.True(Shows("Challenge sent"));

        Assert.True(Answered(rival.Run(SocialFunctions.AcceptVersusInvite, new(own.Id))).IsSuccess);
        PlayUntil(() => Shows("The versus has begun!"));
        Play(2);
        Assert.NotEqual(ScreenId.VersusSearch, UiController.instance.currentScreenID);
    }

    private static Button? Button(string name) => Scenes.All<Button>().Find(button => button.Object.Name == name);

    private static bool Shows(string text) => Scenes.All<Label>().Any(label => label.Text == text);
}

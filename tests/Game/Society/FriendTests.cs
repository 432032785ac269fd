/*
 * Makes and ends a friendship through Friendships, with a second backend client signed in as Bob.
 * The local function Ask starts a removal, presses one button of the question and returns what
 * Remove answered.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Society;

/// <summary>Friends are made and lost at the real server.</summary>
public sealed class FriendTests : SignInWorld
{
    private sealed class Asker : Component;

    [Fact]
    public void A_friend_is_made_once_and_goes_only_after_a_yes()
    {
        SignIn();
        ConfirmationController.Create();
        var screen = new SceneObject("Screen").Add<Asker>();
        using var bob = new BackendClient(GameServer.Address);
        var id = Answered(bob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}"))).PlayerId;
        // Adding him a second time succeeds, too, and changes nothing.
        Assert.Equal((true, true), (Answered(Friendships.Add(id, "<b>Bob</b>")), Answered(Friendships.Add(id, "Bob"))));
        Assert.Equal(id, Assert.Single(Social.Now.Friends).FriendPlayFabId);

        // The no comes first, since the friendship has to outlive it for the yes to have something
        // to end.
        Assert.False(Ask("noButton"));
        Assert.True(Friendships.Has(id));
        Assert.True(Ask("yesButton"));
        Assert.False(Friendships.Has(id));
        // The server is asked as well, so the friend is gone there and not only in the game's own
        // list.
        Assert.Empty(Answered(OnlineServices.Backend.GetFriends()));

        bool Ask(string answer)
        {
            // The task is kept and not waited for yet, because it needs the click below to finish.
            var asked = Friendships.Remove(screen, id, "<b>Bob</b>");
            Play(2);
            Assert.DoesNotContain("<b>", Scenes.Find("text", hidden: true)!.Get<Label>()!.Text);
            Scenes.Find(answer, hidden: true)!.Get<Button>()!.Click();
            return Answered(asked);
        }
    }
}

using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Widgets;
using Orvo.Online;

namespace Orvo.Tests.Game.Account;

/// <summary>What happens when the player closes the window by its cross.</summary>
public sealed class WayOutTests : FreshGame
{
    private int guests;

    public WayOutTests()
    {
        OnlineServices.CountGuests = () => guests;
        AnimationManager.Create();
        ConfirmationController.Create();
    }

    public override void Dispose()
    {
        OnlineServices.CountGuests = static () => 0;
        base.Dispose();
    }

    [Fact]
    public void Closing_asks_once_while_friends_play_here_and_locks_nobody_in()
    {
        Assert.False(WayOut.AsksFirst());

        guests = 1;
        Assert.True(WayOut.AsksFirst());
        Play();
        Assert.True(ConfirmationController.instance!.Object.Active);
        // One press may be reported twice.
        Assert.True(WayOut.AsksFirst());
        // Whoever presses again later closes the game.
        PlaySeconds(1.2);
        Assert.False(WayOut.AsksFirst());

        // After a no it asks anew; once the friend has left there is nothing to ask.
        Scenes.Find("noButton", hidden: true)!.Get<Button>()!.Click();
        Play();
        Assert.True(WayOut.AsksFirst());
        guests = 0;
        Assert.False(WayOut.AsksFirst());
    }
}

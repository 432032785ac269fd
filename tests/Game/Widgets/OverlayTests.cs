/*
 * Checks the overlays that AnimationManager draws above the screens, by calling it and reading
 * objects of the scene by name. Messages depend on time and on the player's input, so those tests
 * play seconds and feed devices between the calls. Notifications wait in a stack in Social.Now,
 * from which the manager takes them one at a time.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Widgets;

/// <summary>What lies over every screen: messages, the sign to wait, notifications.</summary>
public sealed class OverlayTests : FreshGame
{
    private readonly AnimationManager overlays;

    /// <summary>
    /// The notification stack is shared through Social.Now, so leftovers are cleared before the
    /// manager exists. The tests also rely on English texts.
    /// </summary>
    public OverlayTests()
    {
        LocalizationService.Instance.Localization = "English";
        Social.Now.Notifications.Clear();
        overlays = AnimationManager.Create();
        Play();
    }

    private static bool IsShown(string name) => Scenes.Find(name, hidden: true)!.ActiveInTree;
    private static string Text(string name) => Scenes.Find(name, hidden: true)!.Get<Label>()!.Text;

    [Fact]
    public void A_later_message_has_its_own_time()
    {
        overlays.ShowPopUpMessage("first");
        PlaySeconds(3);
        overlays.ShowPopUpMessage("second");
        // Now 6.5 seconds have passed since the first message but 3.5 since the second, so the
        // first one's time must not close the second. A second later, at 4.5, it is gone.
        PlaySeconds(3.5);
        Assert.Equal((true, "second"), (IsShown("PopUp"), Text("popUpText")));
        PlaySeconds(1);
        Assert.False(IsShown("PopUp"));
    }

    [Fact]
    public void What_a_player_missed_while_he_was_away_waits_until_he_is_back()
    {
        overlays.ShowOnReturn("You slept");
        PlaySeconds(60);
        // An ordinary message must not push out the one that waits for the player's return.
        overlays.ShowPopUpMessage("No answer yet");
        PlaySeconds(60);
        Assert.Equal((true, "You slept"), (IsShown("PopUp"), Text("popUpText")));
        // Moving the pointer counts as coming back, and the message's time starts here: it still
        // stands after 3.5 seconds and is gone after 4.5.
        Devices.FeedPointer(new Vector2(9, 9), Vector2.One);
        PlaySeconds(3.5);
        Assert.True(IsShown("PopUp"));
        PlaySeconds(1);
        Assert.False(IsShown("PopUp"));

        // The answer to his first action is shown at once.
        overlays.ShowOnReturn("You slept");
        Play();
        // A key counts as coming back too. The next message follows in the same frame and must
        // replace the waiting one at once.
        Devices.Feed(Key.Enter, true);
        overlays.ShowPopUpMessage("No such room");
        PlaySeconds(3.5);
        Assert.Equal((true, "No such room"), (IsShown("PopUp"), Text("popUpText")));
        PlaySeconds(1);
        Assert.False(IsShown("PopUp"));
    }

    [Fact]
    public void The_sign_to_wait_has_a_text_and_a_way_out()
    {
        overlays.ShowLoadingBar(true);
        // Without a text of its own the sign shows the default words and the icon.
        Assert.Equal((true, true, false, "Please wait…"), (IsShown("LoadingBar"), IsShown("icon"), IsShown("cancelButton"), Text("loadingBarText")));
        // Any given text hides the icon, even an empty one, so null and "" differ here.
        overlays.ShowLoadingBar(true, "");
        Assert.False(IsShown("icon"));
        overlays.ShowLoadingBar(true, "Joining", showCancelButton: true);
        Assert.Equal((false, true), (IsShown("icon"), IsShown("cancelButton")));
        // The click hides the sign directly, with no frame played in between.
        Scenes.Find("cancelButton", hidden: true)!.Get<Button>()!.Click();
        Assert.False(IsShown("LoadingBar"));
    }

    [Fact]
    public void Notifications_come_last_in_first_out()
    {
        var tapped = "";
        // With an empty stack the call shows nothing and does not fail.
        overlays.ShowNotificationsFromStack();
        Assert.False(IsShown("BottomNote"));
        Social.Now.Notifications.Push(new Notification("old", () => tapped += "old"));
        Social.Now.Notifications.Push(new Notification("new", () => tapped += "new"));
        overlays.ShowNotificationsFromStack();
        Scenes.Find("BottomNote", hidden: true)!.Get<Button>()!.Click();
        // The first tap ran "new", which was pushed last. This call brings up "old", so the taps
        // add up to "newold".
        overlays.ShowNotificationsFromStack();
        Assert.Equal("old", Text("bottomNote"));
        Scenes.Find("BottomNote", hidden: true)!.Get<Button>()!.Click();
        Assert.Equal("newold", tapped);
        // The stack is empty again. The bar gets a second to leave the screen before it is
        // checked.
        overlays.ShowNotificationsFromStack();
        PlaySeconds(1);
        Assert.False(IsShown("BottomNote"));
    }

    [Fact]
    public void Texts_on_the_screen_follow_the_language()
    {
        overlays.ShowLoadingBar(true, null, showCancelButton: true);
        var cancel = Scenes.Find("cancelButton", hidden: true)!.Get<Button>()!;
        Assert.Equal("Cancel", cancel.Text);
        // The sign is not opened again, so a button already on screen must change its text by
        // itself.
        LocalizationService.Instance.Localization = "Russian";
        Assert.Equal("Отмена", cancel.Text);
    }
}

/*
 * Holds the mouse button on a picture, opens another tab and lets go, to see which picture is
 * chosen. Input is fed to Devices, and a frame is played after each event so that the picker sees
 * press and release separately.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.People.Panels;

namespace Orvo.Tests.Game.People;

public class PicturePickerTests : FreshGame
{
    /// <summary>A second finger, or a key, opens the other tab while the picture is held.</summary>
    [Fact]
    public void Who_lets_go_of_a_picture_gets_the_one_that_he_pressed_though_another_tab_has_opened()
    {
        Screen.Resize(1920, 1080);
        var chosen = new List<string>();
        var picker = PicturePicker<string>.Make(columns: 5, static name => $"Emojis/{name}", chosen.Add);
        Canvas.Create("Canvas").Holds(picker.Pin(Place.Middle));
        picker.Offer(0, ("1", ["laugh", "wave"]), ("2", ["cry", "sleep"]));
        Play(3);
        var wave = Find("Emojis/wave");
        var middle = wave.Transform.PointToWorld(new Vector3(wave.Rect.Middle, 0));
        Devices.FeedPointer(new Vector2(middle.X, middle.Y), Vector2.Zero);
        Play();
        Devices.Feed(MouseButton.Left, true);
        Play();
        // The tab is clicked directly, which leaves the fed pointer pressed where it was.
        Find("Tab 2").Click();
        Play(3);
        Devices.Feed(MouseButton.Left, false);
        Play(2);
        // In the second tab sleep comes second, just as wave does in the first, so a choice made
        // by place would give sleep.
        Assert.Equal(["wave"], chosen);
        Assert.NotNull(Find("Emojis/sleep"));

        Button Find(string name) => picker.Object.GetInChildren<Button>().Single(button => button.Object.Name == name);
    }
}

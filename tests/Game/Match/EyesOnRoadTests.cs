/*
 * Checks how the screen makes way for the road. Gaze judges by speed and time whether the player's
 * eyes are on it; the first test feeds it by hand in steps of a tenth of a second. The second test
 * moves a car and follows a task's card as it shrinks to one line and opens again.
 */
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Car;
using Orvo.Tests.Game.Tasks;

namespace Orvo.Tests.Game.Match;

/// <summary>While the player drives, the road has the screen to itself.</summary>
public sealed class EyesOnRoadTests : TestTrack
{
    /// <summary>
    /// One second at 60 is not enough and two are. A crawl at 15 does not begin a drive, but does
    /// not end one either. At 5 km/h, 0.2 seconds are forgiven while a full second counts as a
    /// stop.
    /// </summary>
    [Theory]
    [InlineData(false, "60 1; 0 9", "a jolt")]
    [InlineData(true, "60 2", "a drive")]
    [InlineData(true, "60 2; 15 9", "a crawl after it")]
    [InlineData(false, "15 9", "a crawl")]
    [InlineData(true, "60 2; 5 0.2; 60 1", "a knock")]
    [InlineData(false, "60 2; 5 1", "a stop")]
    public void Eyes_follow_the_drive_and_do_not_flicker(bool areOnRoad, string drive, string told)
    {
        var gaze = new Gaze();
        // Each part is a speed in km/h and its seconds.
        foreach (var part in drive.Split("; "))
        {
            var numbers = part.Split(' ').Select(static number => float.Parse(number, System.Globalization.CultureInfo.InvariantCulture)).ToArray();
            for (var left = numbers[1]; left > 0; left -= 0.1f) gaze.Follow(numbers[0], 0.1f);
        }
        Assert.True(areOnRoad == gaze.IsOnRoad, told);
    }

    [Fact]
    public void On_the_road_an_offer_is_one_line_until_the_player_stops_or_goes_there()
    {
        LocalizationService.Instance.Localization = "English";
        RoomClient.Current.Offline = true;
        Current<IRacePass>.It = new RunningPass { PointsLeft = 100 };
        Ground();
        var car = Car();
        Tarvo_SceneManager.Instance.RegisterPlayer(car);
        var hud = UIObject.Create();
        var task = StreetTasks.Instance.Find("Detroit_Race_01")!;
        var card = task.MakeInfoPanel();
        hud.activityUI.Holds(card);
        card.UpdatePanel(task);
        card.SetBeginTaskButtonEnabled(true);
        Play(4);
        Assert.True(IsOpen);

        Reach(car, 50);
        PlaySeconds(2);
        Assert.False(IsOpen);
        Assert.True(Eyes.See(task.FullName));
        // The button of the menu is smaller now, but in its usual place.
        Assert.NotNull(Eyes.Find("Open the menu"));

        var place = Eyes.Find(task.FullName)!.Value;
        // The pointer goes to the line of the offer, which opens the card although the car still
        // drives. Resting there does not keep it open: five seconds later it is one line again.
        Devices.FeedPointer(place, place - Devices.Pointer);
        PlaySeconds(0.2);
        Assert.True(IsOpen);
        PlaySeconds(5);
        Assert.False(IsOpen);

        Stop(car);
        PlaySeconds(0.6);
        Assert.True(IsOpen);

        // A passenger may read.
        _ = new MatchStandIn { Drives = false };
        // The speed is the same as before and the wait is longer, so it is Drives that keeps the
        // card open.
        Reach(car, 50);
        PlaySeconds(3);
        Assert.True(IsOpen);
    }

    /// <summary>
    /// The start button can be found just while the card is shown whole.
    /// </summary>
    private static bool IsOpen => Eyes.Find("Start the task") is not null;
}

/*
 * Opens panels over the road two at a time, closes them in both orders, and checks by the throttle
 * key that the car takes gas only when both are gone. The constructor builds the scene and a table
 * of open and close actions, and the pair test works from that table alone, so a new entry is
 * tried with all others. One room and one car serve all pairs, so each pair must leave nothing
 * open for the next. Another test checks that the canvas takes the focus again when the line is
 * lost in photo mode.
 */
using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Chats;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.Photos;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>What opens over the road, one over the other, and closes in whatever order.</summary>
public sealed class OverRoadTests : WholeGame
{
    private readonly Dictionary<string, (Action Open, Action Close)> panels;
    private readonly Tarvo_CarControllerV3 car;
    private readonly UIObject hud;

    public OverRoadTests()
    {
        LocalizationService.Instance.Localization = "English";
        var roam = RoomGame.Begin<FreeRoam>(Maps.ArenaStadium, GameType.FreeRoam);
        (car, hud) = (MatchCarSpawner.Instance!.PlayerCarController!, UIObject.instance!);
        car.externalController = false;
        new SceneObject("Chat").Add<ChatController>();
        var (owner, meet, photos, lights) = (RoomClient.Current.LocalPlayer, hud.congregationMode!, PhotoMode.Instance!, Current<LightningPanel>.It!);
        // The player's own car is entered in the list, so that there is a card of his to show.
        roam.CongregationList[owner] = CongregationCard.Write(car.Tacom);
        var shot = new SceneObject("Shot").Add<VirtualCamera>();
        // The light manager gets its camera in the callback of Add, before Init hands it to the
        // panel together with the car.
        lights.Init(car, new SceneObject("Light colour").Add<LightUIManager>(place => place.cameraLight = shot));
        lights.Object.Active = true;
        panels = new()
        {
            ["settings"] = (SettingsManagerGame.Instance!.Open, SettingsManagerGame.Instance.Close),
            ["chat"] = (hud.OpenChat, hud.CloseChat),
            ["photo mode"] = (photos.ModeSwitch, photos.HideForced),
            ["card"] = (() => meet.ShowPlayerView(owner, myPanel: true), () => meet.ClosePlayerView(needSound: false)),
            ["light colours"] = (lights.OpenLightPanel, lights.CancelTuning),
            ["buttons by keys"] = (static () => Press(Key.Tab), static () => Press(Key.W)),
            ["question"] = (() => hud.ExitGameWithConfrim().ByItself(), static () => Scenes.Find("noButton", hidden: false)!.Get<Button>()!.Click()),
            ["reports"] = (() => hud.reportSystemManager.Object.Active = true, () => hud.reportSystemManager.Object.Active = false),
        };
    }

    public override void Dispose()
    {
        RoomClient.Current.LeaveRoom();
        RoomClient.Current.Offline = false;
        base.Dispose();
    }

    [Fact]
    public void Whatever_lies_over_the_road_the_car_drives_when_it_is_closed_and_not_before()
    {
        var names = panels.Keys.ToArray();
        foreach (var first in names)
        {
            foreach (var second in names)
            {
                if (first == second) continue;
                // Eight panels give 8 * 7 = 56 ordered pairs, and two orders of closing make 112
                // courses.
                foreach (var order in (string[][])[[first, second], [second, first]])
                {
                    var course = $"{first}, {second}; closed: {string.Join(", ", order)}";
                    panels[first].Open();
                    Play(0.06);
                    panels[second].Open();
                    Play(0.06);
                    Assert.False(Drives(), $"The car drives behind {course}");
                    panels[order[0]].Close();
                    Play(0.06);
                    panels[order[1]].Close();
                    Play(0.06);
                    // The car alone is not enough: the game's own display must be back as well.
                    Assert.True(hud.gameUI.Active && Drives(), $"The car stands after {course}");
                }
            }
        }
    }

    [Fact]
    public void A_player_who_loses_his_line_while_he_takes_pictures_finds_his_way_home_by_gamepad()
    {
        var canvas = hud.Object.GetInParents<Canvas>()!;
        panels["photo mode"].Open();
        Play(0.1);
        // Photo mode takes the focus from the canvas. The notice must give it back, or a gamepad
        // could not reach its buttons.
        Assert.False(canvas.TakesFocus);
        hud.ShowDisconnected("looseConnection", helpsItself: false);
        Play(0.1);
        Assert.True(canvas.TakesFocus);
    }

    /// <summary>
    /// Gas must rise above its value before the press, and the handbrake must be off: from 0 to 0.3
    /// with the handbrake at 0 counts as driving, with the handbrake at 1 it doesn't. The result is
    /// kept before the key is released, as the gas may fall again after that.
    /// </summary>
    private bool Drives()
    {
        var before = car.gasInput;
        Devices.Feed(Key.W, true);
        Play(0.1);
        var isGiven = car.gasInput > before && car.handbrakeInput == 0;
        Devices.Feed(Key.W, false);
        Play(0.04);
        return isGiven;
    }

    /// <summary>
    /// Time passes after both the press and the release, so that the game can notice each of them.
    /// </summary>
    private static void Press(Key key)
    {
        Devices.Feed(key, true);
        Play(0.04);
        Devices.Feed(key, false);
        Play(0.04);
    }
}

/*
 * Checks in free roam what depends on whether the player walks or drives: the car show, the drone,
 * the indicator key and the switch for names. The constructor waits until he sits at the wheel, so
 * each test begins in the car and gets him out by GetOut or by the key itself. Hold presses a key
 * for a while in simulated time and lets it go again.
 */
using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Game.People;
using Orvo.Game.Photos;
using Orvo.Online.Rooms;
using static Orvo.Game.Car.Driving.Tarvo_CarControllerV3;

namespace Orvo.Tests.Workshop.Places;

/// <summary>A player who has left his car somewhere.</summary>
public sealed class OnFootTests : WholeGame
{
    private readonly LerpCharacter player;

    public OnFootTests()
    {
        RoomGame.Begin<FreeRoam>(Maps.ArenaStadium, GameType.FreeRoam);
        MatchCarSpawner.Instance!.PlayerCarController!.externalController = false;
        player = MatchPeople.Instance!.Player!;
        Until(() => player.IsDriver);
    }

    public override void Dispose()
    {
        // RoomClient.Current is static and outlives the test, so the room and the offline flag are
        // put back here. A test may have left the room already.
        RoomClient.Current.LeaveRoom();
        RoomClient.Current.Offline = false;
        base.Dispose();
    }

    [Fact]
    public void His_car_stays_on_show_while_he_walks_to_those_of_others_and_drives_on_with_him()
    {
        var meet = UIObject.instance!.congregationMode!;
        meet.CongregationModeSelector(true);
        Play(2);
        GetOut();
        Hold(Key.W);
        Assert.True(meet.IsEnabled);
        player.EnterDrivingState();
        Until(() => player.IsDriver);
        Play(0.1);
        // The key that only made him walk before now moves the car, and that ends the show.
        Hold(Key.W);
        Assert.False(meet.IsEnabled);
    }

    [Fact]
    public void The_drone_of_a_player_on_foot_starts_from_him_and_not_from_his_car()
    {
        GetOut();
        // With the car 400 metres away, his place and the car's can't be taken for one another.
        MatchCarSpawner.Instance!.PlayerCarController!.RigidBody.Place(player.Transform.Position + new Vector3(400, 1, 0), Quaternion.Identity);
        PhotoMode.Instance!.ModeSwitch();
        Play(0.2);
        var drone = StartCam.Instance!.droneCam.Transform;
        var height = drone.Position.Y;
        Hold(Key.E);
        Assert.True(drone.Position.Y > height + 2, $"It has come from {height} m to {drone.Position.Y} m.");
    }

    [Fact]
    public void The_key_by_which_he_gets_out_sets_his_indicator_only_while_he_drives()
    {
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        // At a speed of 15 the key must set the left indicator and leave him in his seat. Once the
        // car stands, the same key lets him out.
        car.RigidBody.Velocity = 15 * car.Transform.Forward;
        Play(0.1);
        Hold(Key.Q);
        Assert.Equal((true, IndicatorsOn.Left), (player.IsDriver, car.indicatorsOn));
        // Switched off here, the indicator can be on at the end only if the second press set it.
        car.Indicate(IndicatorsOn.Off);
        car.SetVelocityToZero();
        Play(0.5);
        Hold(Key.Q);
        Until(() => player.IsWalking);
        Assert.Equal(IndicatorsOn.Off, car.indicatorsOn);
    }

    [Fact]
    public void A_player_who_leaves_on_foot_can_still_hide_all_names()
    {
        GetOut();
        RoomClient.Current.LeaveRoom();
        UIObject.instance!.SwitchNickname(false);
        Assert.Equal(0, UIObject.instance.NameVisibility);
    }

    private void GetOut()
    {
        player.EnterWalkingState(forceEnter: true);
        Until(() => player.IsWalking);
    }

    private static void Hold(Key key)
    {
        // The release is fed too, or the key would still be down in the steps that follow.
        Devices.Feed(key, true);
        Play(0.6);
        Devices.Feed(key, false);
        Play(0.1);
    }
}

/*
 * Plays party modes through to the moments where their rules decide: bomb, gear hunt, crown, the
 * results and the skills test. Each test opens a map and a mode with Begin, reaches into the live
 * objects to set a time, a place or a speed, and lets the game run with Play for a fixed time or
 * Until a condition holds. Calls that other players would send go out over the mode's own network
 * view to everyone, so the lone player receives them too. The checks then read the game's state or
 * the words on the screen.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Graphics;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Game.People;
using Orvo.Game.People.Seats;
using Orvo.Online.Rooms;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Moments of party modes in their own places, as a player alone can bring them about.</summary>
public sealed class PartyModeTests : RoomGame
{
    private static RoomClient Client => RoomClient.Current;
    private static MatchCarSpawner Player => MatchCarSpawner.Instance!;

    [Fact]
    public void A_bomb_from_the_sky_costs_its_carrier_time_until_the_match_ends()
    {
        var bomb = Begin<Bomb>(Maps.ArenaStadium, GameType.Bomb);
        Until(() => bomb.Holder is { IsMine: true });
        var car = Player.PlayerCarLerpCar!;
        // The carrier's own time runs on during the five seconds of play inside Cost, so the range
        // leaves six seconds above the penalty itself.
        Assert.InRange(Cost(), OrvoSettings.Instance.bombardmentTimeAdd, OrvoSettings.Instance.bombardmentTimeAdd + 6);
        // Whoever has had the bomb for 120 seconds has lost.
        car.Time = 112.5f;
        // 112.5 leaves 7.5 of the 120 seconds, so the warning has to show up before the match is
        // ended by hand below.
        Until(static () => Eyes.See("s left. Get rid"));
        bomb.EndGame();
        // Exactly zero proves two things at once: the blow costs nothing any more, and the
        // carrier's clock has stopped.
        Assert.Equal(0, Cost());

        float Cost()
        {
            var before = car.Time;
            // It falls from 12 above and 3 to the side of wherever the car is now, so a second
            // call works even if the first blow moved the car.
            Template.Create("Game/Bombardment")!.Transform.Position = car.Position + new Vector3(3, 12, 0);
            Play(5);
            return car.Time - before;
        }
    }

    [Fact]
    public void A_pumpkin_pays_at_once_and_ten_gears_held_for_fifteen_seconds_end_the_hunt()
    {
        var hunt = Begin<Hunt>(Maps.ArenaStadium, GameType.Hunt);
        var car = Player.PlayerCarLerpCar!;
        var before = Earnings.Now[Currency.SP];
        // The pumpkin is laid where the car stands, so it is taken without any driving.
        hunt.View.Call(To.All, "SpawnPumpkin", 7, car.Position);
        Play(8);
        Assert.Equal(OrvoSettings.Instance.gearPumpkinReward, Earnings.Now[Currency.SP] - before);
        // The others have not heard that the pumpkin was taken, and tell the player after a break of his line what lies there.
        hunt.View.Call(To.All, "TellPumpkin", 7, car.Position);
        // Number 7 was taken already and must not come back, though it is told at the car's own
        // place. Number 8 lies 30 away, out of the car's reach, and so has to remain.
        hunt.View.Call(To.All, "TellPumpkin", 8, car.Position + 30 * Vector3.UnitX);
        Play(8);
        Assert.Equal(8, Assert.Single(Scenes.All<Pumpkin>()).id);
        // An empty list keeps none, so number 8 goes as well. The check after it shows that going
        // this way pays nothing.
        hunt.View.Call(To.All, "KeepPumpkins", Array.Empty<int>());
        Play(1);
        Assert.Empty(Scenes.All<Pumpkin>());
        Assert.Equal(OrvoSettings.Instance.gearPumpkinReward, Earnings.Now[Currency.SP] - before);

        for (var id = 1; id <= 10; id++)
        {
            hunt.View.Call(To.All, "SpawnGear", id, car.Position);
            // The gear gets a moment to appear before it is claimed by its number.
            Play(0.02);
            hunt.View.Call(To.All, "GetGear", id, Client.LocalPlayer.Number);
        }
        var count = UIObject.instance!.Counter.Object;
        // After 14.5 of the fifteen seconds half a second is left, which the counter rounds up to
        // 1. One more second makes 15.5, and the hunt must be over.
        Play(14.5);
        Assert.Equal((10, GameState.Started, true), (car.Gears.Count, hunt.gameState, car.CarUI.HuntCarUILocalPanel.Object.ActiveInTree));
        Assert.Equal("1", count.Active ? count.FirstInChildren<Label>()!.Text : "");
        Play(1);
        Assert.Equal((GameState.Ended, false, false), (hunt.gameState, car.CarUI.HuntCarUILocalPanel.Object.ActiveInTree, count.ActiveInTree));
    }

    [Fact]
    public void Nobody_escapes_his_pursuers_by_asking_to_be_put_back_but_a_player_who_is_stuck_is_put_back()
    {
        var crown = Begin<Crown>(Maps.ArenaStadium, GameType.Crown);
        var car = Player.PlayerCarController!;
        var start = car.Transform.Position;
        Play(2);
        car.RigidBody.Place(start + 20 * car.Transform.Forward, car.Transform.Rotation);
        // At 10 a second the car gets about 1 further in the 0.1 s, to some 21 from the start. The
        // request must leave it there, hence the bound of 15.
        car.RigidBody.Velocity = 10 * car.Transform.Forward;
        Play(0.1);
        crown.RespawnPlayer();
        Assert.True(Vector3.Distance(start, car.Transform.Position) > 15);
        // Now the car stands for two seconds, which is what makes the same request succeed.
        car.SetVelocityToZero();
        Play(2);
        crown.RespawnPlayer();
        // Asking twice in a row must do no harm: the car still ends up at the start.
        crown.RespawnPlayer();
        Assert.True(Vector3.Distance(start, car.Transform.Position) < 5);

        // A player with the crown can't get away to the start: the others have to be able to reach him.
        car.RigidBody.Place(start + 20 * car.Transform.Forward, car.Transform.Rotation);
        crown.View.Call(To.All, GameMode.SetNewOwner, Client.LocalPlayer, Client.ServerTime, false);
        // The car stands as long as it did when the request was granted, so only the crown can be
        // the reason for the refusal.
        Play(2);
        crown.RespawnPlayer();
        Assert.True(Vector3.Distance(start, car.Transform.Position) > 15);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(5, true)]
    public void Nobody_wins_a_crown_that_nobody_has_worn(float worn, bool wins)
    {
        var crown = Begin<Crown>(Maps.ArenaStadium, GameType.Crown);
        // The time is written straight into the car, so no crown has to be worn for five seconds.
        Player.PlayerCarLerpCar!.Time = worn;
        crown.EndGame();
        Until(static () => Eyes.See("Back to the garage"));
        Assert.Equal((wins, wins), (Store.Main.GetBool("lastIsWin"), Eyes.See("1st")));
        // The winner gets the first entry of the awards and the loser the last one, both scaled by
        // the share for playing alone and the worth of the way. The result may be off by 50.
        Assert.Equal(OrvoSettings.Instance.awardsForRace[wins ? 0 : ^1] * OrvoSettings.Instance.shareOfAwardAlone * crown.WorthOfWay, ModeController.instance!.money, 50f);
    }

    [Fact]
    public void The_results_show_the_car_on_its_wheels_from_where_no_bicycle_hides_it()
    {
        var bomb = Begin<Bomb>(Maps.Detroit, GameType.Bomb);
        var car = Player.PlayerCarController!;
        foreach (var stand in MapWorkshop.Get("Detroit").Props.Where(static prop => prop is { Kind: "bikes", Place.X: < -50 }).Take(2))
        {
            // The car lies on its roof, and the camera comes round behind the bicycles.
            // In the first round its driver has got out, which holds the car in its place, so it is let go here.
            car.RigidBody.Kinematic = false;
            // The offset of 3 is turned with the stand, so the car lies on the same side of the
            // bicycles however they were set down. The roll of 180 degrees puts it on its roof.
            car.RigidBody.Place(stand.Place + Vector3.Transform(new Vector3(0, 1.2f, 3), Maths.FromAngles(0, stand.Turn, 0)), Maths.FromAngles(0, 0, 180));
            car.SetVelocityToZero();
            bomb.EndGame();
            // Nothing here turns the car over: after the end of the match it has to come onto its
            // wheels by itself. An upward part of 0.95 allows a tilt of about 18 degrees.
            Until(() => car.IsAllWheelsGrounded && car.Transform.Up.Y > 0.95f);
            var fromStand = car.Transform.Position - stand.Place;
            // The orbit is given the direction from the stand to the car in degrees, the worst
            // start for this test. A car straight along Z from the stand gives 0, one along X
            // gives 90.
            StartCam.Instance!.FinishCam.Get<OrbitCamera>()!.X.Value = MathF.Atan2(fromStand.X, fromStand.Z) / Maths.ToRadians;
            // Seven looks, two seconds apart, follow the camera for 14 seconds.
            for (var i = 0; i < 7; i++)
            {
                Play(2);
                var (eye, door) = (StartCam.Instance!.Brain.Transform.Position, car.Transform.Position + 0.2f * Vector3.UnitY);
                Assert.InRange(Vector3.Distance(eye, door), 5, 9);
                Assert.False(new Veils([stand]).AreBetween(door, eye), $"The bicycles stand before the car after {2 * i + 2} s.");
            }
        }
    }

    [Fact]
    public void In_each_lent_car_the_driver_sits_where_its_own_seat_is_and_a_car_on_its_roof_can_be_turned()
    {
        Begin<GameMode>(Maps.Skilltest, GameType.SkillsTest);
        var (car, hud) = (Player.PlayerCarController!, UIObject.instance!);
        var avatar = MatchPeople.Instance!.Player!;
        Until(() => avatar.IsDriver);
        foreach (var id in OrvoSettings.Instance.carPacksForSkillTests.Select(static pack => pack.id).Take(3))
        {
            MatchCarSpawner.ChangingCarSkillTests(car, id);
            Play(1);
            // The seat is asked for anew after each change, since it depends on the car and on the
            // driver's skin.
            var seat = car.Object.Get<PassengerPlacement>()!.GetDriverPosition(avatar.CharacterSkin.CurrentSkinType);
            Assert.Equal((Vector3)seat.PlayerTRS.position, avatar.PoseConstructor.Player.LocalPosition);
        }

        car.RigidBody.Place(car.RigidBody.Position + Vector3.UnitY, Maths.FromAngles(0, 0, 180));
        Until(() => hud.flipButton.Object.Active);
        hud.flipButton.Down();
        // The button is held for 0.7 s before it is let go, not just tapped.
        Play(0.7);
        hud.flipButton.Exit();
        Until(() => car.IsAllWheelsGrounded && car.Transform.Up.Y > 0.95f);
    }
}

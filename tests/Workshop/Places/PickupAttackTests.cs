/*
 * Puts two clients into one crown match and checks what the player's game accepts from the other
 * one. The player's side is the real game, while the rival is a bare client with a view for the
 * match and a RivalCar that sends its place and notes what it hears. The constructor brings both
 * into the room, spawns the rival's car and the crown, and returns once the match has started.
 * After that the tests send calls inside rival.Run and wait until the player's side shows the
 * effect. Own and Copy are the two cars as the player's game has them.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;
using Orvo.Workshop.Carmaking;
using static Orvo.Game.Data.Booster;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Two players after one crown, and what their pickups do to each other. The rival's side is a car that remembers what it hears.</summary>
public sealed class PickupAttackTests : RoomGame
{
    private const string Room = "CROWN";
    /// <summary>
    /// Both the rival's car and the crown are first set down here.
    /// </summary>
    private static readonly Vector3 Place = new(0, 0.6f, 20);
    private readonly RoomClient rival;
    /// <summary>
    /// The rival's end of the match. It carries the same view id as the player's match, so calls on
    /// it arrive there.
    /// </summary>
    private NetworkView game = null!;
    /// <summary>
    /// Counts up with each pickup that the rival lays, so no two in a test share a place on the
    /// road.
    /// </summary>
    private int nextSlot;
    private RivalCar rivalCar = null!;

    public PickupAttackTests()
    {
        // The tests look for English words on the screen.
        LocalizationService.Instance.Localization = "English";
        rival = Enter("rival", new RoomClient());
        // The rival makes the room, and so becomes its master, before the player joins. The third
        // place is for the stranger whom one test brings in.
        rival.CreateRoom(Room, new RoomOptions { MaxPlayers = 3 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Crown,
            [RoomPropsKey.MAP_KEY] = (int)Maps.ArenaStadium,
        });
        Until(() => rival.InRoom);

        var player = Enter("player", RoomClient.Current);
        player.JoinRoom(Room);
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.ArenaStadium));
        // The player's car has to be ready before the rival tells of his own and of the start.
        Until(() => Own is { IsInitialized: true });
        rival.Run(() =>
        {
            (game = new SceneObject("Game").Add<NetworkView>()).Id = SceneViews.Match;
            rivalCar = new SceneObject("Rival").Add<NetworkView>().Object.Add<RivalCar>();
            // Positions are packed by these ranges, so they come from the borders of the map that
            // the player has loaded. That is why the scene must be there first.
            rivalCar.World = new WorldRanges(SettingMapBorders.Instance!.bounds);
            rivalCar.View.Id = rival.ReserveViewId();
            // The car is spawned under the id of rivalCar's view. By that id Copy finds it, and
            // calls and states from rivalCar reach it.
            game.Call(To.Others, "SpawnOnNetwork", Place, Quaternion.Identity, new object?[] { "", CarList.All[1].Id }, rivalCar.View.Id,
                rival.ReserveViewId(), false);
            game.Call(To.Others, "PlayersConnected");
        });
        Until(() => Match.gameState == GameState.Started && Copy is { IsInitialized: true });
        // The crown may only come once the match runs and the rival's car is ready in the player's
        // game.
        rival.Run(() => game.Call(To.Others, "SpawnCrown", Place));
        Until(static () => Eyes.See("Grab the crown!"));
    }

    private static GameMode Match => GameManager.Instance!.currentGameMode;
    /// <summary>
    /// Null until the player's car has been spawned, which the constructor waits for.
    /// </summary>
    private static LerpCar Own => MatchCarSpawner.Instance?.PlayerCarLerpCar!;
    /// <summary>
    /// The rival's car as the player's game sees it. It follows rivalCar.Place with a delay, so
    /// tests wait for it after a move.
    /// </summary>
    private LerpCar? Copy => GameManager.Instance!.GetCarForViewId(rivalCar.View.Id);

    public override void Dispose()
    {
        rival.Dispose();
        base.Dispose();
    }

    [Fact]
    public void What_the_player_picks_up_hits_the_one_with_the_crown_unless_he_is_safe()
    {
        // Nobody wears the crown yet, so this one hits the only other player.
        Take(BoosterType.SlowdownRandom);
        Until(() => rivalCar.Heard("SlowdownBooster"));
        CrownRival();
        Take(BoosterType.SlowdownKing);
        // Asking has used up the first note, so this waits for a second call.
        Until(() => rivalCar.Heard("SlowdownBooster"));
        // Gives the rival some time with the crown: a car that leaps away with it at once loses it again.
        Play(2.5);

        RivalTakes(BoosterType.Untouchable);
        // More than a second of safety must be left, so that it doesn't run out before the two
        // attacks below.
        Until(() => Copy!.UntouchableTime > 1);
        Take(BoosterType.Freezing);
        Take(BoosterType.CrownSteal);
        Until(() => Eyes.See("It can't be touched now"));
        // Neither attack has worked: nothing was sent to the rival, and the crown has not changed
        // hands.
        Assert.False(rivalCar.Heard("FreezingBooster") || Match.Holder == Own);

        // Once the safety is over, the same two pickups must work, which shows that nothing else
        // held them back.
        Until(() => Copy!.UntouchableTime == 0);
        Take(BoosterType.Freezing);
        Until(() => rivalCar.Heard("FreezingBooster"));
        Take(BoosterType.CrownSteal);
        Until(() => Match.Holder == Own);
    }

    [Fact]
    public void The_players_car_slows_down_freezes_and_is_robbed_and_takes_back_what_it_rams()
    {
        // The rival has to have picked up what he attacks with. The test about the distant rival
        // shows attacks that come to nothing.
        RivalTakes(BoosterType.SlowdownRandom);
        Attack("SlowdownBooster", false);
        Until(() => Own.Tacom.slowdownBooster && Eyes.See("You have been slowed down!"));
        Assert.NotNull(Own.CarUI.CarUIBooster.Object.GetInChildren<Image>().Single(static image => image.Object.Name == "icon").Sprite);
        RivalTakes(BoosterType.Freezing);
        Attack("FreezingBooster");
        Until(() => Own.Tacom.freezingBooster);

        var earned = ModeController.instance!;
        Take(BoosterType.SilverBonus);
        Until(() => Own.Tacom.silverBonusBooster == BonusBooster.Silver);
        // The robbery needs the two cars close to each other, so the player is set down 7 behind
        // the rival.
        Own.Rigidbody.Place(rivalCar.Place - Vector3.UnitZ * 7, Quaternion.Identity);
        Play(0.5);
        rival.Run(() => rivalCar.View.Call(To.Others, "SilverBoosterStealed", Player("player"), rival.LocalPlayer, BoosterType.SilverBonus));
        Until(() => Own.Tacom.silverBonusBooster == BonusBooster.None);
        // A stolen bonus must not pay its former owner.
        Assert.Equal(0, earned.moneyForSilverBooster);

        rival.Run(() => rivalCar.View.Call(To.Others, "PickUpBooster", -1, BoosterType.SilverBonus, 0));
        // The copy must carry the bonus and have come to its place, because the player is set down
        // by where the copy stands.
        Until(() => Copy!.Tacom.silverBonusBooster == BonusBooster.Silver && Vector3.Distance(Copy.Transform.Position, rivalCar.Place) < 3);
        Own.Rigidbody.Place(Copy!.Transform.Position - Vector3.UnitZ * 7, Quaternion.Identity);
        Until(() =>
        {
            // The speed is renewed at every check, so the car keeps pushing until it has rammed
            // the other. At 8 a second the 7 between them take less than a second.
            Own.Rigidbody.Velocity = Vector3.UnitZ * 8;
            return earned.moneyForSilverBooster > 0;
        });
        Assert.Equal((OrvoSettings.Instance.silverBonus, BonusBooster.None), (earned.moneyForSilverBooster, Copy.Tacom.silverBonusBooster));
    }

    [Fact]
    public void No_number_that_others_send_throws_the_car_away_or_stops_the_game()
    {
        var ground = Own.Transform.Position.Y;
        // The rival gives gas, so the wheels of his car turn here, too.
        rivalCar.Pedals = 17;
        // An absurd addition to the wheel speed, which the check of the wheels in Flood has to
        // find bounded.
        rival.Run(() => rivalCar.View.Call(To.Others, "SetAddToRpm", 1e38f));
        // One number is merely far too large, and the other is near the end of what a float can
        // hold, about 3.4e38, so that sums and products with it can overflow.
        foreach (var number in new[] { 3e4f, 1e38f })
        {
            // Cars kick at the fair, and nowhere else.
            Flood("ApplyKickForce", 0f, Own.Rigidbody.Mass * 9, 0f);
            Flood("ApplyExplosionForce", 0f, ground - 1, 0f, -number, 0f, 1f);
            Flood("SyncTime", -number);
        }

        // Sends the call ten times over and then watches for 1.5 s. The two seconds before it
        // separate one flood from the last.
        void Flood(string call, params object?[] values)
        {
            Until(After(2));
            for (var i = 0; i < 10; i++) Attack(call, values);
            var isOver = After(1.5);
            Until(() =>
            {
                // Checked inside the wait and not only after it, so a short leap is caught, too.
                // InRange also fails for NaN, which .NET sorts below every other number.
                Assert.InRange(Own.Transform.Position.Y - ground, -2, 7);
                Assert.InRange(Own.Rigidbody.Velocity.Length(), 0, 15);
                Assert.All(Copy!.Controller.wheelColliders, static wheel => Assert.InRange(MathF.Abs(wheel.RPM), 0, 1e6f));
                return isOver();
            });
        }

        // The end is fixed when this is called, not when the answer is first asked for.
        static Func<bool> After(double seconds)
        {
            var end = Clock.Time + seconds;
            return () => Clock.Time >= end;
        }
    }

    [Fact]
    public void A_car_can_only_come_to_a_place_of_this_world()
    {
        using var stranger = Enter("stranger", new RoomClient());
        stranger.JoinRoom(Room);
        Until(() => stranger.InRoom);
        NetworkView match = null!;
        stranger.Run(() => (match = new SceneObject("Game").Add<NetworkView>()).Id = SceneViews.Match);
        // Not a number, endless, and finite but far outside the map: three ways for a place to be
        // impossible.
        foreach (var place in new[] { new Vector3(float.NaN), new Vector3(0, float.PositiveInfinity, 0), new Vector3(1e30f, 0, 0) }) Bring(place, Quaternion.Identity);
        // A default quaternion has four zeros and so is no rotation, though the place itself is
        // good.
        Bring(Place, default);
        var car = Bring(Place + Vector3.UnitX * 5, Quaternion.Identity);
        Until(() => GameManager.Instance!.GetPlayerCar(RoomClient.Current.Room!.Players.First(static player => player.UserId == "stranger")) is not null);
        // The id is that of the last, proper call, so the stranger's car must have come from it
        // and not from one before.
        Assert.NotNull(GameManager.Instance!.GetCarForViewId(car));

        // Has the stranger spawn a car under a fresh view id and returns that id, whether or not
        // the player's game takes the car.
        int Bring(Vector3 place, Quaternion heading)
        {
            var id = 0;
            stranger.Run(() => match.Call(To.Others, "SpawnOnNetwork", place, heading, new object?[] { "", CarList.All[1].Id }, id = stranger.ReserveViewId(),
                stranger.ReserveViewId(), false));
            return id;
        }
    }

    [Fact]
    public void The_latest_claim_to_the_crown_counts_in_whatever_order_they_come_and_the_longest_wearer_ends_the_match()
    {
        var start = rival.ServerTime;
        CrownRival(start);
        // Older than the rival's claim by 0.1 s, and so without effect, although it arrives later.
        Claim(start - 0.1);
        Assert.Equal(Copy, Match.Holder);
        // With equal stamps the claim that comes last wins.
        Claim(start);
        Assert.Equal(Own, Match.Holder);

        RivalTakes(BoosterType.CrownDrop);
        // The fall is stamped 0.2 s after start. The claim at 0.1 below is therefore out of date,
        // and the one at 0.3 counts.
        rival.Run(() => game.Call(To.Others, "RemoveOwner", Own.Position, start + 0.2));
        Until(static () => Match.Holder is null && Eyes.See("The crown has fallen!") && Eyes.See("Grab the crown!"));
        Assert.True(Own.TimeWaitCrown > 3);
        Claim(start + 0.1);
        Assert.Null(Match.Holder);

        Claim(start + 0.3);
        // Whoever has had the crown for 120 seconds has won.
        Own.Time = 112.5f;
        // 7.5 seconds are left of the 120, and the display rounds them up to 8.
        Until(static () => Eyes.See("8 s to victory"));
        Assert.Equal(GameState.Started, Match.gameState);
        Own.Time = 120;
        Until(static () => Match.gameState == GameState.Ended);
        // Newer than any claim before it, but the match is over, so nobody gets the crown.
        Claim(start + 0.4);
        Assert.Null(Match.Holder);
        // The player stands first with his full time, and with the one loss from the fall.
        Assert.Equal((Own.Time, 1), (Match.EndPlayers[0].endData.Get<float>("time"), (int)Match.EndPlayers[0].endData.Get<byte>("crownLoses")));

        static void Claim(double stamp) => Match.View.Call(To.All, GameMode.SetNewOwner, Own.Owner, stamp, false);
    }

    [Fact]
    public void A_rival_who_does_not_drive_to_the_others_wins_nothing()
    {
        var home = rivalCar.Place;
        // On the line towards his old place, but only 69 away: still in sight of the match, and
        // too far off to touch anything.
        rivalCar.Place = Own.Position + Vector3.Normalize(home - Own.Position) * 69;
        Match.View.Call(To.All, GameMode.SetNewOwner, Own.Owner, RoomClient.Current.ServerTime, false);
        // As games may hang, the rival is believed for some seconds to be still where he came from. This waits until that is over.
        Play(9);
        Assert.InRange(Vector3.Distance(Copy!.Position, Own.Position), 60, 75);
        // A start of 30 makes a change show in both directions. The SyncTime of 0 further down
        // would pull it below the range that is checked.
        Own.Time = 30;
        rival.Run(() =>
        {
            game.Call(To.Others, GameMode.SetNewOwner, rival.LocalPlayer, rival.ServerTime, false);
            // A stamp 4.8 s ahead would beat honest claims if only the latest stamp counted.
            game.Call(To.Others, GameMode.SetNewOwner, rival.LocalPlayer, rival.ServerTime + 4.8, false);
            game.Call(To.Others, GameMode.SetNewOwner, rival.LocalPlayer, rival.ServerTime, true);
            game.Call(To.Others, "RemoveOwner", Place, rival.ServerTime);
            game.Call(To.Others, "SyncDataAfterReconnectResponse", rival.LocalPlayer, rival.ServerTime);
            game.Call(To.Others, "SyncGameTime", 300f, rival.ServerTime);
            game.Call(To.AllKept, "EndGame");
            // The pickup is claimed from afar as well, so it must not give the attacks below any
            // right.
            rivalCar.View.Call(To.Others, "PickUpBooster", 3, BoosterType.Freezing, 0);
            rivalCar.View.Call(To.Others, "SyncTime", 119f);
            rivalCar.View.Call(To.Others, "SyncTimeWaitCrownOrBomb", 60);
        });
        Attack("FreezingBooster");
        Attack("SlowdownBooster", false);
        Attack("SyncTime", 0f);
        Attack("ApplyExplosionForce", 0f, 0f, 0f, 0.01f, 100f, 0f);
        rival.Run(() => game.Call(To.Others, "SpawnCustomOnNetwork", "Ball", rival.ReserveViewId(), Array.Empty<object?>(), 5, new Vector3(float.NaN)));
        // Sent last, and accepted even from afar, so its arrival marks the end of the whole batch.
        rival.Run(() => rivalCar.View.Call(To.Others, "SetCoins", 77));
        // All of it has reached the player's game by then.
        Until(() => Copy.CurrentSl == 77);
        Assert.Equal((Own, GameState.Started, false, false), (Match.Holder, Match.gameState, Own.Tacom.freezingBooster, Own.Tacom.slowdownBooster));
        Assert.InRange(Own.Time, 30, 40);
        // The 119 seconds that the rival claims for himself would put him one second short of
        // victory.
        Assert.InRange(Copy.Time, 0, 5);
        Assert.InRange(Match.gameTime, 0, 60);
        Assert.Equal(0, Copy.UntouchableTime);
        Assert.Empty(GameManager.Instance!.GetSpawnedCustom);

        // Beside the player he can do all that the game allows.
        rivalCar.Place = Own.Position + Vector3.UnitX * 6;
        Until(() => Vector3.Distance(Copy.Position, Own.Position) < 10);
        // The same claim as the first one from afar. Only the distance has changed, so that was
        // the reason for the refusal.
        rival.Run(() => game.Call(To.Others, GameMode.SetNewOwner, rival.LocalPlayer, rival.ServerTime, false));
        Until(() => Match.Holder == Copy);
    }

    /// <summary>As the master, the rival lays the pickup onto the road, and then drives over it.</summary>
    private void RivalTakes(BoosterType kind)
    {
        var slot = nextSlot++;
        rivalCar.Place = GameMode.GetGameModeData().boostersParent!.Children[slot].Position + Vector3.UnitY * 0.6f;
        // The new place needs a moment to reach the player's game, which would otherwise still see
        // the rival far from the pickup.
        Play(0.5);
        rival.Run(() =>
        {
            // The pickup has to lie on the road before it can be picked up, so the order of these
            // two calls matters.
            game.Call(To.Others, "SpawnBooster", slot, kind, false);
            rivalCar.View.Call(To.Others, "PickUpBooster", slot, kind, 0);
        });
    }

    /// <summary>
    /// Skips the road and hands the pickup straight to the player's car. The -1 stands where a slot
    /// on the road would be given.
    /// </summary>
    private static void Take(BoosterType kind) => Own.OnLocalPlayerPickUpBooster(-1, kind, 0);

    /// <summary>
    /// The call goes out under the id of the player's own car, so it acts on that car and not on
    /// the rival's copy.
    /// </summary>
    private void Attack(string call, params object?[] values) => rival.Run(() => rivalCar.Attack(Own.View.Id, call, values));

    /// <summary>
    /// Looks in the rival's room, since the result is used in calls that the rival sends. It throws
    /// if nobody there has this name.
    /// </summary>
    private RoomPlayer Player(string name) => rival.Room!.Players.First(player => player.UserId == name);

    private void CrownRival(double? stamp = null)
    {
        // Without a stamp the claim is dated now, by the rival's clock of the room.
        rival.Run(() => game.Call(To.Others, GameMode.SetNewOwner, rival.LocalPlayer, stamp ?? rival.ServerTime, false));
        Until(() => Match.Holder == Copy);
    }

    /// <summary>The rival's side of his car, which stands where the test puts it and notes what is done to it.</summary>
    private sealed class RivalCar : NetworkComponent, IObserved
    {
        /// <summary>
        /// Used again for each state, so what WriteState returns holds only until its next call.
        /// </summary>
        private readonly PacketWriter packet = new();
        /// <summary>
        /// Keeps one entry for each call that came. Heard takes out a single one, so two calls of a
        /// kind answer true twice.
        /// </summary>
        private readonly List<string> heard = [];

        public Vector3 Place { get; set; } = PickupAttackTests.Place;

        public WorldRanges World { get; set; }

        /// <summary>As CarControls packs them: 16 with no pedal down, 17 with gas.</summary>
        public short Pedals { get; set; } = 16;

        /// <summary>Whether this call has come since the last time that it was asked for.</summary>
        public bool Heard(string call) => heard.Remove(call);

        /// <summary>
        /// Makes a short-lived view with the victim's id, so that the call reaches the victim's car
        /// in the other games, and then clears it away.
        /// </summary>
        public void Attack(int car, string call, object?[] values)
        {
            var victim = new SceneObject("Victim").Add<NetworkView>();
            victim.Id = car;
            victim.Call(To.Others, call, values);
            victim.Object.Destroy();
        }

        public ReadOnlySpan<byte> WriteState()
        {
            // The rotation is fixed, so the car faces along Z wherever the test puts it.
            new CarState { Controls = Pedals, Position = Place, Rotation = Quaternion.Identity }.Write(packet.Clear(), World);
            return packet.Written;
        }

        /// <summary>
        /// This side only sends the car's state, so there is nothing to take in.
        /// </summary>
        public void ReadState(ReadOnlySpan<byte> state, double sentAt) { }

        /// <summary>
        /// Calls find their method by name, so these names must match what the player's game sends.
        /// The notes use the same names.
        /// </summary>
        [Remote]
        private void SlowdownBooster(bool yourMistake) => heard.Add(nameof(SlowdownBooster));

        [Remote]
        private void FreezingBooster() => heard.Add(nameof(FreezingBooster));

        /// <summary>
        /// The player's game asks for the car's tuning, and only the one who asked gets the answer.
        /// </summary>
        [Remote]
        private void AskTACOM(RoomPlayer asking) => View.Call(asking, "SendTACOM", 1f, 100f, 100f, 100f, 100f);
    }
}

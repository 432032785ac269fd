/*
 * Plays typed commands on two cars in one free-roam room and checks what they leave behind. The
 * constructor creates the room, waits for the player's own car and only then lets Bring add the
 * rival, whose car exists in the player's game as Copy. The own car gets its commands through
 * TryExecuteCommand or the chat, the copy only through the remote call
 * OnCommandExecutedOnRemoteCar. Most comparisons are made on the text from Describe, taken before
 * and after.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Chats;
using Orvo.Game.Commands;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Game.People;
using Orvo.Game.People.Seats;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Tricks that players play on their cars by typing. One is the player himself, the other exists only in what he tells the room.</summary>
public sealed class CommandTests : RoomGame
{
    private const string Room = "FAIR";
    private static readonly Vector3 Place = new(30, 1, -52);
    private readonly RoomClient rival;
    /// <summary>
    /// The view on the rival's side. Its id is what Copy looks up in the player's game, so it has
    /// to be set before Copy is read.
    /// </summary>
    private NetworkView rivalCar = null!;

    public CommandTests()
    {
        LocalizationService.Instance.Localization = "English";
        var player = Enter("player", RoomClient.Current);
        player.CreateRoom(Room, new RoomOptions { MaxPlayers = 4 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.April1st,
        });
        Until(() => player.InRoom);
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.April1st));
        // The executor is awaited as well as the car, because each test types its commands through
        // it.
        Until(() => Own is { IsInitialized: true } && ExecutorOf(Own) is not null);
        rival = Enter("rival", new RoomClient());
        rivalCar = Bring(rival);
        // A copy whose commands aren't there yet would make the Single lookup in the first test
        // throw, so at least one has to be present.
        Until(() => Copy is { IsInitialized: true } copy && ExecutorOf(copy)?.Commands.Any() == true);
        Play(1);
    }

    /// <summary>
    /// Null until the spawner and its car exist, whatever the type says. The waits therefore test
    /// it with a pattern.
    /// </summary>
    private static LerpCar Own => MatchCarSpawner.Instance?.PlayerCarLerpCar!;

    /// <summary>The rival's car, as the player's game has it.</summary>
    private LerpCar? Copy => GameManager.Instance!.GetCarForViewId(rivalCar.Id);

    public override void Dispose()
    {
        rival.Dispose();
        base.Dispose();
    }

    [Fact]
    public void After_every_trick_the_car_is_as_before_for_its_player_and_for_those_who_watch()
    {
        var watched = ExecutorOf(Copy!)!;
        // Works on a snapshot, so the loop doesn't depend on the list staying as it is while
        // commands run.
        foreach (var command in ExecutorOf(Own)!.Commands.ToArray())
        {
            // Taken anew for each command, so a difference found below belongs to this one.
            var (own, copy) = (Describe(Own), Describe(Copy!));
            // What is typed after the command's name, or with a slash a command of its own.
            string[] steps = command switch
            {
                // Without a number it is switched over, so here it is switched on.
                SwitchableCommand => [" 1", " 1", " 0", " 0", "", " 0"],
                CommandWithStates => [" 1", " 2", " 2", " 3", " 4", " 5", " 0", " 3", " 0"],
                // Without a number it is left to chance whether the car is stretched or beats.
                RandomCarScale => ["", "/rstscale", "", "/rstscale", "", "/rstscale", "", " 7", "", " 20", "/rstscale"],
                ChangeAudio => ["", "", "/soundoff"],
                _ => [""],
            };
            foreach (var step in steps)
            {
                // With the key "flymode" the step " 1" becomes "flymode 1", while "/rstscale"
                // becomes "rstscale" and ignores the key.
                var text = step.StartsWith('/') ? step[1..] : command.Key + step;
                Assert.True(ExecutorOf(Own)!.TryExecuteCommand(text, isCalledFromRpc: false), text);
                // Asked after the command has run on the own car, so that the text can carry what
                // was left to chance. A slash step is another command, so it goes out as typed.
                var told = step.StartsWith('/') ? text : command.NetworkCommandTextModifier(text);
                rival.Run(() => rivalCar.Call(To.Others, "OnCommandExecutedOnRemoteCar", told));
                Play(0.3);
                // Both cars must agree after each step whether the scale trick is on. The text
                // stands on both sides only to name the step when the check fails.
                if (command is RandomCarScale scale) Assert.Equal((told, scale.IsActive), (told, watched.Commands.OfType<RandomCarScale>().Single().IsActive));
            }
            Play(0.3);
            Assert.Equal((command.Key, own), (command.Key, Describe(Own)));
            Assert.Equal((command.Key, copy), (command.Key, Describe(Copy!)));
        }
        // Describe covers a choice of traits, so the switches of the copy are checked on their own
        // too.
        Assert.All(watched.Commands.OfType<SwitchableCommand>(), static command => Assert.False(command.Enabled));
    }

    [Fact]
    public void Tricks_that_want_the_same_of_a_car_may_end_in_any_order()
    {
        var before = Describe(Own);
        // Each pair is also tried the other way round, so that either trick is once the first to
        // end.
        foreach (var (first, second) in new[] { ("superkick 1", "bugmode 5"), ("bugmode 5", "superkick 1"), ("dogmode 1", "bugmode 2"), ("bugmode 2", "dogmode 1") })
        {
            Type(second);
            // This is what must remain when the first trick ends before the second. For "superkick
            // 1" and "bugmode 5", the car after "superkick 0" has to look as it did with "bugmode
            // 5" alone, and after "bugmode 0" as it did at the start.
            var alone = Describe(Own);
            Type(Off(second));
            Type(first);
            Type(second);
            Type(Off(first));
            Assert.Equal((first, alone), (first, Describe(Own)));
            Type(Off(second));
            Assert.Equal((first, before), (first, Describe(Own)));
        }

        // Swaps the last character, so "bugmode 5" becomes "bugmode 0". It fits only numbers of
        // one digit.
        static string Off(string trick) => trick[..^1] + "0";

        static void Type(string text)
        {
            Assert.True(ExecutorOf(Own)!.TryExecuteCommand(text, isCalledFromRpc: false), text);
            Play(0.3);
        }
    }

    [Fact]
    public void A_player_who_comes_later_sees_the_car_in_its_new_shape()
    {
        // Played before the newcomer has joined, so he can't have heard the command itself and
        // must be told of it afterwards.
        Assert.True(ExecutorOf(Own)!.TryExecuteCommand("rndscale 7", isCalledFromRpc: false));
        using var late = Enter("late", new RoomClient());
        // As in the game, messages to him wait until his match is loaded.
        late.RoomJoined += () => late.Paused = true;
        late.JoinRoom(Room);
        Until(() => late.InRoom);
        Onlooker onlooker = null!;
        // The listener has to stand on a view with the car's id before the pause ends, or the
        // waiting message would find nobody to take it.
        late.Run(() => onlooker = Through(Own.View.Id).Object.Add<Onlooker>());
        late.Paused = false;
        Until(() => onlooker.Told is "rndscale 7");
    }

    /// <summary>Others tell a newcomer at once which tricks they play, while his game still builds their cars.</summary>
    [Fact]
    public void Tricks_that_are_told_before_somebody_sits_in_the_car_are_played_on_it()
    {
        using var other = Enter("other", new RoomClient());
        // Bring sends the trick right behind the spawn call, without waiting for the copy to be
        // built.
        var car = Bring(other, "rndscale 7");
        Until(() => GameManager.Instance!.GetCarForViewId(car.Id) is { } copy && ExecutorOf(copy)?.Commands.OfType<RandomCarScale>().SingleOrDefault() is { IsActive: true });
    }

    [Fact]
    public void Words_that_are_no_command_are_said_and_nobody_kicks_harder_than_a_car_can()
    {
        // Blank text, a word for a number and a scale of 100 are refused, while extra spaces
        // before the number are accepted. The last text leaves the car flying, which the next
        // lines build on.
        Assert.Equal([false, false, false, false, true], new[] { "", "  ", "flymode x", "rndscale 100", "flymode   1" }.Select(static text => ExecutorOf(Own)!.TryExecuteCommand(text, false)));
        Assert.True(Own.Controller.isFly);
        // The command is found in spite of its capitals. Without a number it switches flying off
        // again, and nothing appears in the channel.
        Assert.True(ChatController.Instance!.Send("/FlyMode"));
        Assert.False(Own.Controller.isFly);
        Assert.Empty(ChatController.Instance.MainChannel.Messages);
        // A command that is typed by hand closes the chat, and the keys drive again.
        UIObject.instance!.OpenChat();
        Play(0.1);
        Assert.True(Devices.IsTyping);
        var words = UIObject.instance.chatUI.GetInChildren<TextInput>().Single(static input => input.Object.Name == "Words");
        words.Text = "/FlyMode 1";
        words.Submitted.Raise(words.Text);
        Play(0.1);
        Assert.Equal((true, false, false), (Own.Controller.isFly, ChatController.Instance.IsOpen, Devices.IsTyping));
        ChatController.Instance.Send("/FlyMode");
        ChatController.Instance.Send("/nothing");
        Until(static () => ChatController.Instance.MainChannel.Messages is [{ text: "/NOTHING" }]);

        // Only the owner of a car plays tricks on it.
        rival.Run(() => Through(Own.View.Id).Call(To.Others, "OnCommandExecutedOnRemoteCar", "flymode 1"));
        var ground = Own.Transform.Position.Y;
        // The force grows with the mass, so it asks for 1000 per unit of mass whatever car is
        // driven. The speed must stay within 11 all the same.
        rival.Run(() => Through(Own.View.Id).Call(To.Others, "ApplyKickForce", 0f, Own.Rigidbody.Mass * 1000, 0f));
        Until(() => Own.Transform.Position.Y > ground + 0.2f);
        Assert.InRange(Own.Rigidbody.Velocity.Length(), 0, 11);
        Assert.False(Own.Controller.isFly);
    }

    [Fact]
    public void A_flying_car_turns_as_freely_after_each_start()
    {
        Assert.True(ExecutorOf(Own)!.TryExecuteCommand("flymode 1", isCalledFromRpc: false));
        // Both drops happen while flymode stays on, so damping that piled up or got lost with a
        // respawn would set the two values apart.
        Assert.Equal(DampingInFlight(), DampingInFlight(), 0.05f);

        // Drops the car from 8 m, and tells how much its turning is damped before it lands.
        static float DampingInFlight()
        {
            Own.Controller.Respawn(new Transformation(Place + 8 * Vector3.UnitY, Quaternion.Identity));
            Play(0.2);
            Assert.False(Own.Controller.IsAnyWheelGrounded);
            var damping = Own.Rigidbody.AngularDamping;
            // The car has to land and settle before the method returns, so that the second drop
            // starts like the first.
            Until(static () => Own.Controller.IsAnyWheelGrounded);
            Play(1);
            return damping;
        }
    }

    [Fact]
    public void The_party_lasts_as_long_as_somebody_wants_it_and_locks_nobody_out()
    {
        var party = Scenes.First<PartyModeController>()!;
        // The rival's wish starts the party but must not count as the player's. If it did, the
        // player's next "partymode", which switches over, would turn his wish off instead of on.
        Tell("partymode 1");
        Assert.Equal((true, false), (party.IsRunning, IsWantedByPlayer()));
        Type("partymode");
        Tell("partymode 0");
        Assert.Equal((true, true), (party.IsRunning, IsWantedByPlayer()));
        Tell("partymode 1");
        Type("partymode");
        Assert.Equal((true, false), (party.IsRunning, IsWantedByPlayer()));
        Type("partymode");
        // The rival still wants the party when he leaves. It goes on for the player alone, and
        // stops only with his own command.
        rival.LeaveRoom();
        Until(() => Copy is null);
        Assert.True(party.IsRunning);
        Type("partymode");
        Assert.False(party.IsRunning);

        static bool IsWantedByPlayer() => CommandDetector.Own!.ExistCheats(AprilCommandType.PartyMode);

        static void Type(string text) => Assert.True(ExecutorOf(Own)!.TryExecuteCommand(text, isCalledFromRpc: false));

        void Tell(string text)
        {
            rival.Run(() => rivalCar.Call(To.Others, "OnCommandExecutedOnRemoteCar", text));
            Play(0.3);
        }
    }

    /// <summary>
    /// Stands in for a car on a newcomer's side. The method has to bear the name used in the remote
    /// calls, and only the last text is kept.
    /// </summary>
    private sealed class Onlooker : NetworkComponent
    {
        public string? Told { get; private set; }

        [Remote]
        private void OnCommandExecutedOnRemoteCar(string text) => Told = text;
    }

    /// <summary>Somebody comes into the room and to the map with his car.</summary>
    private static NetworkView Bring(RoomClient client, string? trick = null)
    {
        client.JoinRoom(Room);
        Until(() => client.InRoom);
        NetworkView car = null!;
        client.Run(() =>
        {
            // Bears the id of the match's own view, so the spawn call reaches the match in the
            // player's game.
            var game = new SceneObject("Game").Add<NetworkView>(static view => view.Id = SceneViews.Match);
            car = new SceneObject("Rival").Add<NetworkView>(view => view.Id = client.ReserveViewId());
            var avatar = new SceneObject("Avatar").Add<NetworkView>(view => view.Id = client.ReserveViewId());
            // The spawn call carries both reserved ids. The calls after it are addressed by them,
            // so it has to go first.
            game.Call(To.Others, "SpawnOnNetwork", Place, Quaternion.Identity, new object?[] { "", CarList.All[1].Id }, car.Id, avatar.Id, true);
            avatar.Call(To.Others, "EnterDriving", false);
            if (trick is not null) car.Call(To.Others, "OnCommandExecutedOnRemoteCar", trick);
        });
        return car;
    }

    private static CommandExecutor? ExecutorOf(LerpCar car) => car.Object.Get<CommandExecutor>();

    /// <summary>
    /// Makes a bare view with a given id. Called inside a client's Run, it lets that client address
    /// the object with this id in the others' games.
    /// </summary>
    private static NetworkView Through(int id) => new SceneObject("Through").Add<NetworkView>(view => view.Id = id);

    /// <summary>
    /// Puts the traits that tricks change into one text. Position is left out because the car
    /// moves, and wheel sizes are rounded so that tiny differences don't count. A missing part
    /// gives an empty place instead of an exception.
    /// </summary>
    private static string Describe(LerpCar car)
    {
        var controller = car.Controller;
        var seats = car.Object.Get<PassengerPlacement>();
        var wheels = controller.wheelColliders.Select(static wheel =>
            $"{wheel.Camber:0.##} {wheel.WheelCollider.Radius:0.###} {wheel.WheelCollider.SuspensionDistance:0.###} {wheel.wheelModel?.LocalScale} {wheel.wheelModel?.Object.Active}");
        return string.Join("; ",
        [
            $"tank {controller.NosCapacity} fly {controller.isFly} inverse {controller.isInverseControl}",
            .. wheels,
            $"size {car.Object.FirstInChildren<Tarvo_Chassis>()?.Transform.LocalScale}",
            $"seats {seats?.IsAllPlaceFree} {seats?.CharactersParent.Transform.Parent?.Object.Name} {seats?.CharactersParent.Transform.LocalScale}",
            $"limit {car.Object.Get<RespawnSystem>()?.upperSpeedThreshold} damping {car.Rigidbody.AngularDamping}",
            $"seen {car.Object.GetInChildren<MeshRenderer>().Count(static part => part.Enabled) > 4} parts {car.Transform.Children.Count}",
        ]);
    }
}

/*
 * Records, replays and follows the player's avatar in an offline free-roam match. The constructor
 * registers Tricks, loads the map and waits until the avatar sits at the wheel, which is where
 * each test begins. Films are Save objects: one test records its own and plays it back with a
 * second avatar, another builds one step by step and hands it to MovieMaking. States, PlacesOnFoot
 * and Acts reduce a Save to what can be compared.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Input;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Cars;
using Orvo.Game.People;
using Orvo.Game.People.Films;
using Orvo.Game.People.Fitting;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Seats;
using Orvo.Game.World;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Films of the player's avatar, tricks on him and pictures of him, in a real match.</summary>
public sealed class FilmTests : RoomGame
{
    private readonly Tricks tricks = new();

    public FilmTests()
    {
        var client = RoomClient.Current;
        client.Offline = true;
        client.CreateRoom("FILM", new RoomOptions { MaxPlayers = 1 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.Skilltest,
        });
        // Set before the map loads, because Init is called on it while the match is being built.
        Current<ICarCommands>.It = tricks;
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.Skilltest));
        Until(static () => MatchPeople.Instance?.Player is { IsDriver: true });
    }

    private static LerpCharacter Player => MatchPeople.Instance!.Player!;

    [Fact]
    public void An_actor_repeats_what_the_player_did_and_has_his_view()
    {
        var (own, recorder) = (Player, Player.Object.Add<CharacterRecorder>());
        // The recorder's own list, which grows while the game runs. The waits below watch it to be
        // sure that each act has been recorded before the next begins.
        var steps = recorder.Recording.CharacterInputs;
        // State 1 is at the wheel, 2 on foot.
        Until(() => steps.Exists(static input => input.state == 1));
        own.EnterWalkingState(forceEnter: true);
        Until(() => own.IsWalking);
        var start = own.Transform.Position;
        Devices.Feed(Key.W, true);
        Until(() => Vector3.Distance(start, own.Transform.Position) > 4);
        Devices.Feed(Key.Space, true);
        Until(() => steps.Exists(static input => input.jump > 0));
        foreach (var key in new[] { Key.W, Key.Space }) Devices.Feed(key, false);
        own.PlayAnimation(CharacterAnimationGroup.Dance, 1);
        Until(() => steps.Exists(static input => input.playAnimation > 0));
        own.EnterDrivingState();
        Until(() => steps[^1].state == 1);
        recorder.Enabled = false;
        // Written out and read back, so the replay also depends on nothing being lost in the saved
        // form.
        var save = Save.Read(recorder.Recording.Write());

        var actor = CharacterFactory.Create(viewId: 0);
        // Makes the actor the one whom the camera follows, which is checked once he walks.
        MatchPeople.Instance!.Lead = actor;
        actor.Init(own.OwnerCar);
        // The actor is recorded while he replays, so his film can be held against the one he was
        // given.
        var (replay, film) = (actor.Object.Add<CharacterReplay>(), actor.Object.Add<CharacterRecorder>());
        var isOver = false;
        replay.ReplayCompleted += () => isOver = true;
        replay.Play(save);
        Until(() => actor.IsWalking);
        Assert.Same(actor.ThirdPersonController.CameraTarget, StartCam.Instance!.characterCam.LookAt);
        Until(() => isOver);

        Assert.Equal([1, 2, 1], States(film.Recording));
        Assert.Equal(Acts(save), Acts(film.Recording));
        var path = PlacesOnFoot(save);
        // Each recorded place has to lie within 0.1 of some place in the first film. The timing
        // may differ, as the steps needn't fall on the same moments.
        Assert.All(PlacesOnFoot(film.Recording), place => Assert.Contains(path, known => Vector3.Distance(known, place) < 0.1f));
        Assert.True(own.IsDriver);
    }

    [Fact]
    public void In_a_film_of_several_cars_each_driver_gets_out_walks_and_comes_back_as_he_was_recorded()
    {
        var start = Player.OwnerCar.Transform.Position + new Vector3(0, 0, 12);
        // The car stands with its brakes on, and its driver walks from step 50 to step 120.
        var run = new Save();
        for (var step = 0; step < 150; step++)
        {
            run.Inputs.Add(new(0, 1, 0, 1, 0, 1, 1, 0, 0));
            run.Transforms.Add(new(start, Quaternion.Identity));
            run.RigidBodies.Add(default);
            // State 2 holds for steps 50 to 120, both included, and state 1 for the rest.
            run.CharacterInputs.Add(new((byte)(step is < 50 or > 120 ? 1 : 2), 0, -1, 1, 0, 1, 0.5f, 0, 0, 0, 0, 0));
            // The driver moves 0.02 along X with each step, from 3 beside the start at step 50 to
            // 4.4 at step 120. The test looks for him at step 100, at an offset of 4.
            run.CharacterTransforms.Add(new(start + new Vector3(2 + step * 0.02f, 0, 0), Quaternion.Identity));
        }
        var film = MovieMaking.Begin();
        film.CreateCar(CarPark.Now.Current!, run).ByItself();
        Until(static () => Scenes.First<BotDriver>()?.Object.FirstInChildren<CharacterSkin>() is { Body: not null });
        var (car, driver) = (Scenes.First<BotDriver>()!.Object, Scenes.First<BotDriver>()!.Object.FirstInChildren<CharacterSkin>()!.Transform);
        // Kept so that the driver is known to come back to this very seat. While he is on foot he
        // has no parent.
        var seat = driver.Parent;

        Assert.True(film.JointPlay(isShown: true));
        Until(() => driver.Parent is null);
        Until(() => Vector3.Distance(run.CharacterTransforms[100].Position, driver.Position) < 0.05f);
        Until(() => driver.Parent == seat);

        // The driver isn't left behind when his car goes.
        film.JointPlay(isShown: true);
        // Waits until he is out of the car. In his seat he hangs below it and would go with it
        // anyway, which would prove nothing.
        Until(() => driver.Parent is null);
        car.Destroy();
        Until(() => driver.Object.IsDestroyed);
    }

    [Fact]
    public void Tricks_reach_the_player_and_his_car_and_pictures_follow_him_out_of_it()
    {
        // Exactly one pair may have been reported, so a second Init for the same car would fail
        // here.
        var (car, avatar) = Assert.Single(tricks.Ready);
        Assert.Equal((Player.OwnerCar, Player), (car, avatar));
        var seats = car.Object.Get<PassengerPlacement>()!;
        seats.SetBusyAll();
        Assert.True(seats.GetPlaceStatus(0) && !seats.IsAllPlaceFree);
        seats.SetFreeAll();
        Assert.True(seats.IsAllPlaceFree);

        var place = avatar.PoseConstructor.Player.LocalPosition;
        // The driver takes the pose for another car. This needs the last car in the list to seat
        // him differently from the first, which the constructor lent.
        seats.SetOverrideCarId(CarList.All[^1].Id);
        Until(() => avatar.PoseConstructor.Player.LocalPosition != place);
        seats.SetOverrideCarId("");
        Until(() => avatar.PoseConstructor.Player.LocalPosition == place);

        var people = MatchPeople.Instance!;
        // While he drives, the car is followed. Once he walks, it is the avatar's camera target.
        Assert.Same(car.Transform, people.GetFollowed(avatar.Owner!));
        avatar.EnterWalkingState(forceEnter: true);
        Until(() => avatar.IsWalking);
        Assert.Same(avatar.ThirdPersonController.CameraTarget, people.GetFollowed(avatar.Owner!));
    }

    [Fact]
    public void A_hidden_can_is_found_on_foot_and_does_not_come_back()
    {
        var avatar = Player;
        avatar.EnterWalkingState(forceEnter: true);
        Until(() => avatar.IsWalking);
        // The can lies ahead of the player's car: the view looks that way, and W leads him where the view looks.
        var place = avatar.Transform.Position + avatar.OwnerCar.Transform.Forward * 3;
        VororuvCan.Hide("Islands", place);
        Assert.NotNull(Scenes.First<VororuvCan>());
        Devices.Feed(Key.W, true);
        Until(() => Scenes.First<VororuvCan>() is null);
        Devices.Feed(Key.W, false);
        // Hiding the can a second time must put nothing on the map, since it already counts as
        // collected.
        VororuvCan.Hide("Islands", place);
        Assert.True(VororuvCansProgress.IsCollected("Islands") && Scenes.First<VororuvCan>() is null);
    }

    /// <summary>
    /// Lists the states in order, without repeats and without zeros: 0, 1, 1, 2, 2, 1 becomes 1, 2,
    /// 1.
    /// </summary>
    private static List<int> States(Save save)
    {
        var states = new List<int>();
        foreach (var input in save.CharacterInputs)
            if (input.state > 0 && (states.Count == 0 || states[^1] != input.state)) states.Add(input.state);
        return states;
    }

    /// <summary>
    /// Pairs poses and inputs by index, so there must be an input for each pose.
    /// </summary>
    private static List<Vector3> PlacesOnFoot(Save save) =>
        [.. save.CharacterTransforms.Where((_, step) => save.CharacterInputs[step].state == 2).Select(static pose => pose.Position)];

    /// <summary>
    /// Keeps the steps with a jump or an animation, and a step with both counts as a jump. Repeats
    /// stay in, so two films match only if they have equally many.
    /// </summary>
    private static List<string> Acts(Save save) => [.. save.CharacterInputs.Where(static input => input.jump + input.playAnimation > 0)
        .Select(static input => input.jump > 0 ? "jump" : $"{(CharacterAnimationGroup)input.animationGroup} {input.animationId}")];

    /// <summary>Notes on which cars and avatars tricks can be played.</summary>
    private sealed class Tricks : ICarCommands
    {
        public List<(LerpCar, LerpCharacter)> Ready { get; } = [];

        public void Await(LerpCar car)
        {
        }

        public void Init(LerpCar car, LerpCharacter character) => Ready.Add((car, character));
    }
}

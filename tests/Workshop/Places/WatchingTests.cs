/*
 * Ends the match for the player while others still drive, and checks whom the camera follows and
 * which screen is open. EndGame comes first in each test; SpyOnGame or FinishScreen then moves the
 * player on to watching. Other drivers are either a spawned bot or rivals with their own clients,
 * and they drop out by leaving the list of cars or the room. Where the camera looks is judged by
 * its distance to a car, or by the active vehicle.
 */
using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>What a player sees when he has finished before the others.</summary>
public sealed class WatchingTests : RoomGame
{
    [Theory]
    [InlineData(GameType.Race)]
    [InlineData(GameType.Drift)]
    public void After_watching_another_driver_the_player_finds_his_own_car_behind_the_results(GameType mode)
    {
        var match = Begin<GameMode>(Maps.Gymkhana, mode);
        var (hud, own, bots) = (UIObject.instance!, MatchCarSpawner.Instance!.PlayerCarController!.Transform, OrvoSettings.Instance.configuringBots);
        var model = bots[1].carPackData.id;
        // The bot stands 60 units behind the player, so a camera within 12 of one car cannot be
        // within 12 of the other.
        var other = GameManager.Instance!.SpawnBots(own.Position - 60 * own.Forward + Vector3.UnitY, own.Rotation, [model, model], bots[1], 1);
        Until(() => match.listOfCars.Contains(other));

        match.EndGame();
        hud.SpyOnGame();
        Play(1.5);
        Assert.InRange(AwayFrom(other.Transform), 2, 12);

        // The other one comes in.
        match.listOfCars.Remove(other);
        // Off the list and inactive, the bot is no longer there to be watched, and the results
        // open by themselves.
        other.Object.Active = false;
        Until(() => hud.finishUI.Active);
        Play(1.5);
        Assert.InRange(AwayFrom(own), 2, 12);
    }

    [Fact]
    public void When_the_driver_whom_the_player_watches_leaves_he_sees_the_next_one()
    {
        using var ann = new Rival(Enter("ann", new RoomClient()));
        using var bob = new Rival(Enter("bob", new RoomClient()));
        Enter("player", RoomClient.Current);
        Begin(GameType.Race, Maps.Gymkhana, ann, bob);
        var (match, hud) = (GameManager.Instance!.currentGameMode, UIObject.instance!);
        match.EndGame();
        Until(() => hud.finishUI.Active);
        hud.FinishScreen();
        Play(1);
        // Which of the two is watched first is left open, so the nearer one is taken as the
        // watched and the test goes on from there.
        var (watched, other) = AwayFrom(ann.Car!.Transform) < AwayFrom(bob.Car!.Transform) ? (ann, bob) : (bob, ann);
        var next = other.Car!;
        watched.Client.LeaveRoom();
        Until(() => Tarvo_SceneManager.Instance.activePlayerVehicle == next.Controller);
        Assert.True(hud.monitoringScreenUI.Active);
        // With the last driver gone there is nobody left to watch, and the results must come.
        other.Client.LeaveRoom();
        Until(() => hud.finishUI.Active);
    }

    [Fact]
    public void A_player_who_waits_for_the_others_sees_his_own_car_again_once_none_is_left_on_the_road()
    {
        using var ann = new Rival(Enter("ann", new RoomClient()));
        Enter("player", RoomClient.Current);
        Begin(GameType.Race, Maps.Gymkhana, ann);
        var (hud, own) = (UIObject.instance!, MatchCarSpawner.Instance!.PlayerCarController!);
        GameManager.Instance!.currentGameMode.EndGame();
        hud.SpyOnGame();
        Assert.NotEqual(own, Tarvo_SceneManager.Instance.activePlayerVehicle);
        ann.Client.LeaveRoom();
        Until(() => Tarvo_SceneManager.Instance.activePlayerVehicle == own);
        // Nobody is left on the road, so the button for watching must be gone too.
        Assert.Equal((false, false), (hud.finishUI.Active, hud.watchGameButton.Object.ActiveInTree));
    }

    [Fact]
    public void A_player_who_has_finished_talks_to_the_others_and_comes_back_to_where_he_was()
    {
        using var ann = new Rival(Enter("ann", new RoomClient()));
        Enter("player", RoomClient.Current);
        Begin(GameType.Race, Maps.Gymkhana, ann);
        var hud = UIObject.instance!;
        GameManager.Instance!.currentGameMode.EndGame();
        Press("Chat while waiting");
        Assert.Equal((true, false), (hud.chatUI.Active, hud.waitingFinishUI.ActiveInTree));

        // The results take the place of the chat for a player who only reads. One who writes may finish his sentence first.
        var words = Scenes.Find("Words", hidden: false)!.Get<TextInput>()!;
        // An unfinished sentence holds the results back; the seven seconds show that the chat
        // stays. Once the text is empty, they take its place.
        words.Text = "Well d";
        Play(7);
        Assert.True(hud.chatUI.Active);
        words.Text = "";
        Until(() => hud.finishUI.ActiveInTree);
        Assert.False(hud.chatUI.Active);
        // The key that opens the chat on the road does so here, too.
        Devices.Feed(Key.Enter, true);
        // The key is held for a moment, so that the game has frames in which to see it go down.
        Play(0.1);
        Devices.Feed(Key.Enter, false);
        Assert.Equal((true, false), (hud.chatUI.Active, hud.finishUI.ActiveInTree));
        Press("Close the chat");
        Assert.Equal((false, true), (hud.chatUI.Active, hud.finishUI.ActiveInTree));

        // The same way in and out of the chat, now from the watching screen: closing it must lead
        // back there and not to the results.
        hud.FinishScreen();
        Press("Chat while waiting");
        Press("Close the chat");
        Assert.Equal((true, false), (hud.monitoringScreenUI.ActiveInTree, hud.finishUI.ActiveInTree));

        // Finds only buttons that are not hidden, so a press also proves that the player could see
        // the button; otherwise it throws.
        static void Press(string button) => Scenes.Find(button, hidden: false)!.Get<Button>()!.Click();
    }

    private static float AwayFrom(Transform car) => Vector3.Distance(StartCam.Instance!.Brain.Transform.Position, car.Position);
}

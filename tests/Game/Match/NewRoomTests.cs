/*
 * Checks the screen on which a player sets up a room: its limits on seats, its password and the
 * hints of its switches. The screen tests build their surroundings first, a RoomListController, a
 * registered map and an AnimationManager, and only then the screen. They then work the switches by
 * object name, as a player would, and read the result from the widgets or from the text in view.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Match;

public sealed class NewRoomTests : FreshGame
{
    [Fact]
    public void A_new_room_offers_only_the_seats_that_its_match_keeps()
    {
        // Endless modes are left out. For the others the largest number on offer must be at least
        // 1 and no more than the seats of the mode.
        foreach (var mode in OrvoSettings.Instance.gameTypeSettings.Select(static entry => entry.gameType))
            if (GameManager.Modes[mode] is { IsEndless: false } card) Assert.InRange(ModePlaces.PlayersOf(mode).Most, 1, card.MostSeats);
    }

    [Fact]
    public void A_new_room_begins_without_the_last_ones_password_unless_that_did_not_open()
    {
        new SceneObject("Ways into a match").Add<RoomListController>();
        Scenes.Register("Desert", static () => { });
        AnimationManager.Create();
        var screen = Kit.New<CreateMenu>("New room").Fill();
        Canvas.Create("canvas").Holds(screen);
        screen.Open(new(ScreenId.RoomCreation, ScreenId.RoomList, null));
        Play(2);
        Find<Toggle>("Password").Value = true;
        Play(2);
        Find<TextInput>("Password of the room").Text = "canyon";
        // The second argument is the screen the player comes from. Coming back from Room means
        // that the room did not open, so the input is kept; coming from RoomList starts afresh.
        screen.Open(new(ScreenId.RoomCreation, ScreenId.Room, null));
        Assert.Equal((true, "canyon"), (Find<Toggle>("Password").Value, Find<TextInput>("Password of the room").Text));
        screen.Open(new(ScreenId.RoomCreation, ScreenId.RoomList, null));
        Assert.Equal((false, ""), (Find<Toggle>("Password").Value, Find<TextInput>("Password of the room").Text));

        // The search includes hidden objects, since the password field need not be in view while
        // its switch is off.
        static T Find<T>(string name) where T : Component => Scenes.Find(name, hidden: true)!.Get<T>()!;
    }

    [Fact]
    public void A_switch_tells_what_it_means_when_it_is_turned_on()
    {
        LocalizationService.Instance.Localization = "English";
        new SceneObject("Ways into a match").Add<RoomListController>();
        Scenes.Register("Desert", static () => { });
        AnimationManager.Create();
        var screen = Kit.New<CreateMenu>("New room").Fill();
        Canvas.Create("canvas").Holds(screen);
        Play(2);
        // Both hints must be absent at first, or finding them later would not show that the
        // switches brought them.
        Assert.False(Eyes.See("password closes the room") || Eyes.See("drive through each other"));
        Turn("Password");
        Assert.True(Eyes.See("password closes the room"));
        Turn("Collisions");
        Assert.True(Eyes.See("drive through each other"));
        // Only members of the club can turn this switch.
        Turn("Members only");
        // Turn has set the value to true, so false here means that the switch went back by itself.
        Assert.False(Scenes.Find("Members only", hidden: false)!.Get<Toggle>()!.Value);

        // In a hunt the same switch makes teams.
        screen.Object.Active = false;
        // The arena is registered before the mode changes to a hunt, and the mode changes while
        // the screen is off, so the screen has to take up the new mode when it is shown again.
        Scenes.Register("ArenaStadium", static () => { });
        RoomListController.instance!.SetGameType(GameType.Hunt);
        screen.Object.Active = true;
        Play(2);
        Assert.True(Eyes.See("Two teams"));

        static void Turn(string name)
        {
            // Only a visible switch is found, so a hidden one fails here instead of being turned
            // unseen.
            Scenes.Find(name, hidden: false)!.Get<Toggle>()!.Value = true;
            Play(2);
        }
    }
}

/*
 * Shows one friend in a list, with buttons to join, give, look at the profile and remove. Make
 * builds the controls once and binds their handlers; Show then fills them for a friend and may be
 * called again for another. The handlers read the friend and room fields only when clicked, so
 * they follow the latest Show without being bound anew, but Show must have run before the first
 * click.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Friends.Gifts;
using Orvo.Game.Garage;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Progression.Careers;
using Orvo.Game.Society;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends;

/// <summary>A friend, where he is, and what can be done with him.</summary>
internal sealed class FriendRow : Component
{
    public const float Height = 104;

    private FriendsScreen screen = null!;
    private Friend friend = null!;
    private CareerRank medal = null!;
    private Label nickname = null!, whereabouts = null!;
    private PlayerClanTagView clan = null!;
    private Image light = null!;
    private Button connectButton = null!;
    private RoomMarks marks = null!;
    /// <summary>
    /// The room that the friend is in, as the last Show found it; null if there is none to join.
    /// </summary>
    private RoomModel? room;

    public static FriendRow Make(FriendsScreen screen)
    {
        var made = Row(20, (24, 0), name: "Friend").OnCard().Object.Add<FriendRow>();
        made.screen = screen;
        // The row itself is a button too: a click on it opens the profile, as the person icon
        // does.
        made.Object.Add<Button>().Clicked.Bind(_ => made.ShowProfile());
        return made.Holds(
            made.light = Shape(Theme.Good, 9, "Online").Size(18, 18),
            made.medal = CareerRank.Make(64),
            Column(2).Grow().Holds(
                // Players choose their names and those of their rooms: they are letters and never tags.
                Row(12).Holds(
                    made.nickname = Text().With(static name => (name.Plain, name.Overflow, name.RectOf().MaxWidth) = (true, Overflow.Dots, 560)),
                    made.clan = PlayerClanTagView.Make(Theme.Normal)),
                made.whereabouts = Text(size: Theme.Small).With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots))),
            made.marks = RoomMarks.Make(),
            made.connectButton = Button("", () => RoomListController.JoinRoom(made.room!, made.friend.FriendPlayFabId), "Join").Says("joinFriend"),
            IconButton(Icon.Gift, () => GiftController.CurrentGiftController?.ShowGiftSelectionPanel(made.friend.FriendPlayFabId, made.nickname.Text), "Give").Tells("giveGift").WhileMoneyOffered(),
            IconButton(Icon.Person, made.ShowProfile, "Profile"),
            IconButton(Icon.Trash, () => made.Remove().ByItself("A friend less"), "Remove"));
    }

    public void Show(Friend shown)
    {
        friend = shown;
        SocialServices.Now.Profile.TryGetProfile(friend.FriendPlayFabId, out var profile);
        // Without a profile the experience counts as 0, so the medal is that of a beginner and not
        // the one left from the friend shown before.
        var standing = CareerManager.CalculateLevel(profile?.CareerExperience.CurrentValue ?? 0);
        medal.SetRankSprite(CareerManager.GetMedalSprite(standing.Medal), standing.Level);
        nickname.Text = Whereabouts.NameOf(friend);
        var tag = Friendships.ClanTagOf(friend.FriendPlayFabId);
        clan.SetActive(tag.Length > 0);
        clan.SetTagText(tag);
        (whereabouts.Text, whereabouts.Color, room) = Whereabouts.Of(friend.FriendPlayFabId);
        // Follows the colour just given to the whereabouts, so it has to come after them.
        light.Color = whereabouts.Color;
        // The join button passes the room on as not null; hiding it whenever there is none keeps
        // that true.
        connectButton.Object.Active = marks.Object.Active = room is not null;
        if (room is not null) marks.Show(room);
    }

    private void ShowProfile() => UiController.instance?.SwitchScreen(ScreenId.Profile, friend.FriendPlayFabId);

    private async Task Remove()
    {
        // The list is sorted again only if the removal is answered with true; otherwise the row
        // and the list stay as they are.
        if (await Friendships.Remove(screen, friend.FriendPlayFabId, nickname.Text)) screen.Sort();
    }
}

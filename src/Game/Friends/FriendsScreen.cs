using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Friends.Gifts;
using Orvo.Game.Garage;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends;

/// <summary>The player's friends: who is here, where he drives, and a way to him.</summary>
[OnScreens(ScreenId.Friends)]
public sealed class FriendsScreen : Component, IScreenPart
{
    private Engine.Ui.ListView<FriendRow> rows = null!;
    private ServerPage page = null!;
    private Component noFriends = null!, gifts = null!;
    private List<Friend> friends = [];

    public void Open(ScreenVisit visit) => page.Load();

    protected override void OnWake()
    {
        var list = Area(name: "Friends");
        list.Holds(
            (rows = List(() => FriendRow.Make(this), (row, place) => row.Show(friends[place]), rowHeight: FriendRow.Height, name: "Friends")).View.Fill(),
            noFriends = Column(16, 48, across: Align.Middle, name: "No friends").OnPanel().Pin(Place.Middle).Hidden().Holds(
                Sign(Icon.People, Theme.Big, Theme.Muted),
                Text(color: Theme.Muted, align: Align.Middle).Says("noFriends").Wrapped().Width(900)));
        this.Holds(Column(Theme.Gap, name: "Friends and gifts").Fill().Holds(
            Row(24, name: "Ways").Holds(Row(padding: (16, 8)).OnPanel().Holds(WayForFriends.Make(1480)), Space(),
                gifts = Button("", static () => UiController.instance?.SwitchScreen(ScreenId.Gifts), "Gifts").Says("screenGifts").Holds(GiftSignal.Make())),
            page = ServerPage.Make(list, Load).Hugging().Grow()));
        Object.Add<ScreenGround>();
        Object.Add<PlayerWatch>(watch => watch.Refresh = Sort);
    }

    /// <summary>Puts the list in order anew, after a friend was removed or more is known about one.</summary>
    internal void Sort()
    {
        friends = Friendships.Sorted();
        noFriends.Object.Active = friends.Count == 0;
        // Presents cost real money.
        gifts.Object.Active = MoneyOffers.AreShown || GiftManager.Now.PlayerGiftData.Count > 0;
        rows.Count = friends.Count;
        rows.Refresh();
    }

    private async Task<bool> Load()
    {
        if (!await Friendships.Load()) return false;
        if (!IsDestroyed) Sort();
        return true;
    }
}

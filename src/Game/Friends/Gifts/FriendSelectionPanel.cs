using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends.Gifts;

/// <summary>Chooses who gets a present; friends who are here come first. To choose and to send are two presses, as a present can't be taken back.</summary>
internal sealed class FriendSelectionPanel : Component
{
    private const float Width = 900, Height = 620;

    private Func<string, string, Task<bool>> send = null!;
    private Action close = null!;
    private ServerPage page = null!;
    private Engine.Ui.ListView<FriendItem> rows = null!;
    private Component noFriends = null!;
    private List<Friend> friends = [];
    private string? _selectedFriendId;

    /// <param name="send">Gets the friend's id and name, and answers whether he has the present.</param>
    public static void Open(Func<string, string, Task<bool>> send) => Overlay.Open("selectFriend", Width, close =>
    {
        var made = New<FriendSelectionPanel>("Choose a friend").Size(Width - 80, Height);
        (made.send, made.close) = (send, close);
        var list = Area(name: "Friends").Holds(
            (made.rows = List(() => FriendItem.Make(made.OnSelectionChanged, made.Send), (row, place) => row.Show(made.friends[place], made._selectedFriendId),
                rowHeight: FriendItem.Height, name: "Friends")).View.Fill(),
            made.noFriends = Text(color: Theme.Muted, align: Align.Middle).Says("noFriends").Wrapped().Width(Width - 200).Pin(Place.Middle).Hidden());
        return [made.Holds(made.page = ServerPage.Make(list, made.Load).Fill())];
    });

    protected override void OnWake()
    {
        page.Load();
        Object.Add<PlayerWatch>(watch => watch.Refresh = Sort);
    }

    private async Task<bool> Load()
    {
        if (!await Friendships.Load()) return false;
        if (!IsDestroyed) Sort();
        return true;
    }

    private void Sort()
    {
        friends = Friendships.Sorted();
        noFriends.Object.Active = friends.Count == 0;
        rows.Count = friends.Count;
        rows.Refresh();
    }

    private void OnSelectionChanged(string friendId)
    {
        _selectedFriendId = friendId;
        rows.Refresh();
    }

    private async Task Send(string friendId, string name)
    {
        if (await send(friendId, name)) close();
    }
}

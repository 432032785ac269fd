using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Society;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends;

/// <summary>The player's friends: who is here, where he drives, and a way to him.</summary>
[OnScreens(ScreenId.Friends)]
public sealed class FriendsScreen : Component, IScreenPart
{
    /// <summary>Seconds between two looks at where they are.</summary>
    private const float UpdateThreshold = 5;

    private Engine.Ui.ListView<FriendRow> rows = null!;
    private ServerPage page = null!;
    private Component noFriends = null!;
    private List<Friend> friends = [];
    private double askedAt;

    private static OnlineStatusService Statuses => OnlineStatusService.Now;

    public void Open(ScreenVisit visit) => page.Load();

    protected override void OnWake()
    {
        var list = Area(name: "Friends");
        list.Holds(
            (rows = List(() => FriendRow.Make(this), (row, place) => row.Show(friends[place]), rowHeight: FriendRow.Height, name: "Friends")).View.Fill(),
            noFriends = Column(16, 48, across: Align.Middle, name: "No friends").OnPanel().Pin(Place.Middle).Hidden().Holds(
                Sign(Icon.People, Theme.Big, Theme.Muted),
                Text(color: Theme.Muted, align: Align.Middle).Says("noFriends").Wrapped().Width(900)));
        this.Holds(page = ServerPage.Make(list, Load).Fill());
        Object.Add<ScreenGround>();
    }

    protected override void OnFrame()
    {
        if (Clock.Time - askedAt < UpdateThreshold) return;
        askedAt = Clock.Time;
        Statuses.RequestToUpdate();
        Sort();
    }

    /// <summary>Somebody has gone from the list, or shows up in it.</summary>
    internal void Sort()
    {
        friends = [.. Social.Now.Friends.OrderByDescending(static friend => Statuses.GetOrCreateStatus(friend.FriendPlayFabId).IsOnline.CurrentValue)
            .ThenBy(static friend => friend.GetUserName(), StringComparer.CurrentCultureIgnoreCase)];
        noFriends.Object.Active = friends.Count == 0;
        rows.Count = friends.Count;
        rows.Refresh();
    }

    private async Task<bool> Load()
    {
        try
        {
            await PlayfabController.instance!.GetFriends();
        }
        catch (Exception fault)
        {
            Log.Info($"The friends can't be read: {fault.Message}");
            return false;
        }
        // Without their careers and clans they still have names.
        string[] unknown = [.. Social.Now.Friends.Select(static friend => friend.FriendPlayFabId).Where(static id => !SocialServices.Now.Profile.TryGetProfile(id, out _))];
        if (unknown.Length > 0) await SocialServices.Now.Profile.LoadProfiles(unknown, ProfileConstraints.Default);
        if (!IsDestroyed) Sort();
        return true;
    }
}

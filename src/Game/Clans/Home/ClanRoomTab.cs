using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>The rooms that members have opened, and the way to a new one.</summary>
public sealed class ClanRoomTab : ClanTab
{
    private readonly Label count = Title("", Theme.Caption);
    private Engine.Ui.ListView<ClanRoomRow> rows = null!;
    private Component nobody = null!;
    private RoomModel[] shown = [];
    private bool isConnected;

    protected override void OnWake()
    {
        this.Holds(Column(16, 24, name: "Rooms").OnPanel().Fill().Holds(
            Row().Holds(count.Grow(), MainButton("", Create, "Open a room").Says("createRoom")),
            Area(name: "List").Grow().Holds(
                (rows = List(ClanRoomRow.Make, (row, place) => row.Show(shown[place]), rowHeight: RoomRow.Height, name: "Rooms")).View.Fill(),
                nobody = Column(16, 32, across: Align.Middle, name: "No rooms").Pin(Place.Middle).Holds(
                    Sign(Icon.Road, Theme.Big, Theme.Muted),
                    Text(color: Theme.Muted, align: Align.Middle).Says("noClanRooms").Wrapped().Width(800)))));
        Follow(SocialServices.Now.Clan.UserClan);
    }

    protected override void OnEnabled()
    {
        RoomClient.Current.RoomListChanged += Refresh;
        Refresh();
    }

    protected override void OnDisabled() => RoomClient.Current.RoomListChanged -= Refresh;

    protected override void OnFrame()
    {
        if (isConnected != RoomClient.Current.IsConnected) Refresh();
    }

    protected override void Draw()
    {
        var clan = SocialServices.Now.Clan.UserClan.CurrentValue?.Id;
        shown = [.. RoomModel.Listed.Where(room => room.Type == RoomType.Clan && room.ClanId == clan)];
        // Without a connection nobody knows whether there are rooms.
        isConnected = RoomClient.Current.IsConnected;
        count.Text = isConnected ? $"{ClanLabels.Say("clanRoomScreen")}: {shown.Length}" : RoomTexts.Of("offline");
        count.Color = isConnected ? Theme.Text : Theme.Bad;
        rows.Count = shown.Length;
        nobody.Object.Active = isConnected && shown.Length == 0;
    }

    private static void Create()
    {
        if (UiController.instance is not { } screens) return;
        // No room lets in a car that only clans of a higher level lend.
        if (CarPark.Now.Current is { } car && Locks.Of(car.carId, LockedBy.Clan) is not null) screens.SorryNoClanAvailable();
        else screens.SwitchScreen(ScreenId.ClanRoomCreation);
    }
}

/// <summary>A room as in the list of all, with a crown where the clan's leader has opened it.</summary>
internal sealed class ClanRoomRow : Component
{
    private RoomRow row = null!;
    private Component crown = null!;

    public static ClanRoomRow Make()
    {
        var row = RoomRow.Make();
        var made = row.Object.Add<ClanRoomRow>();
        made.row = row;
        return made.Holds(made.crown = Text("<sprite=35>", Theme.Caption, name: "Leader").WithClanSigns().Tells("leaderInRoom"));
    }

    public void Show(RoomModel room)
    {
        row.Show(room);
        crown.Object.Active = room.IsOfLeader;
    }
}

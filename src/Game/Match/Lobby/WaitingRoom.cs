using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby;

/// <summary>Shows a player who wants to race how far his match is: who is there, and when it begins.</summary>
public sealed class WaitingRoom : Component
{
    private Component panel = null!;
    private Flow players = null!;
    private Label state = null!;
    private QuickPlay search = null!;

    public static WaitingRoom Make()
    {
        var room = New<WaitingRoom>("Waiting room").Fill();
        room.search = room.Object.Add<QuickPlay>();
        room.Holds(room.panel = Column(20, new Edges(36, 30, 36, 30), name: "Search").OnPanel().Size(720, 620).Pin(Place.Middle).Hidden().Holds(
            Title("", Theme.Title, Theme.Text, Align.Middle).Says("raceOnline"),
            room.state = Text("", Theme.Normal, Theme.Muted, Align.Middle),
            Line(),
            room.players = Column(8, name: "Players"),
            Space(),
            Button("", room.Close, "Cancel search").Says("cancel").AsBack()));
        return room;
    }

    public void Race()
    {
        panel.Object.Active = true;
        panel.FadeIn(Theme.Calm);
        search.Play(GameType.Race);
        Show();
    }

    protected override void OnEnabled()
    {
        RoomClient.Current.RoomJoined += Show;
        if (PhotonConnectManager.Instance is { } rooms) rooms.WaitingChanged += Show;
    }

    protected override void OnDisabled()
    {
        RoomClient.Current.RoomJoined -= Show;
        if (PhotonConnectManager.Instance is { } rooms) rooms.WaitingChanged -= Show;
    }

    protected override void OnFrame()
    {
        if (!panel.Object.Active) return;
        var texts = LocalizationService.Instance;
        state.Text = RoomClient.Current.Room is not { } room ? texts.GetTextByKey("searchingMatch")
            : PhotonConnectManager.Instance?.StartsAt is { } start ? $"{texts.GetTextByKey("startsIn")} {Math.Max(0, (int)(start - Clock.RealTime))}"
            : $"{room.PlayerCount} / {room.MaxPlayers}";
    }

    private void Close()
    {
        search.Stop();
        panel.Object.Active = false;
    }

    private void Show()
    {
        foreach (var row in players.Transform.Children.ToArray()) row.Object.Destroy();
        foreach (var player in RoomClient.Current.Room?.Players ?? [])
            players.Holds(Row(14, new Edges(20, 10, 20, 10)).On(Theme.Raised, Theme.CardRadius).Holds(
                Sign(Icon.Person, Theme.Normal, player.IsLocal ? Theme.Accent : Theme.Muted),
                Text(player.Name, Theme.Normal).With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)).Grow()));
    }
}

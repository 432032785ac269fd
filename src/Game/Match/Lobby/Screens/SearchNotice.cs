using Orvo.Engine.Ui;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Lobby.Screens;

/// <summary>Tells over all screens how far the search for a match is. Its button ends the search.</summary>
internal sealed class SearchNotice : Component
{
    private const float LongestText = 620;

    private RoomListController lobby = null!;
    private Component bar = null!;
    private Label text = null!, others = null!;
    /// <summary>The text on the screen, in its parts. The seconds are below 0 while too few players are there for a start.</summary>
    private (int Players, int Most, int Seconds, string Others) shown;

    public static SearchNotice Make(RoomListController lobby)
    {
        var made = New<SearchNotice>("Search").Fill();
        made.lobby = lobby;
        lobby.SearchChanged.RefreshWhileShown(made, made.Show);
        // The notice stands left of the middle, as the player's money on the right needs more room than the title on the left.
        return made.Holds(made.bar = Row(20, new Edges(28, 10, 10, 10), name: "Notice").OnPanel().Pin(Place.Top, -200, -24).Holds(
            New<LoadingStripes>("icon").Size(88, 24),
            Column(0).Holds(
                made.text = Text(name: "Search state"),
                made.others = Text(size: Theme.Small, color: Theme.Muted, name: "Others").Wrapped().With(static text => text.RectOf().MaxWidth = LongestText)),
            IconButton(Icon.Close, lobby.OnPlayClicked, "Cancel search")).Hidden());
    }

    protected override void OnFrame()
    {
        if (!bar.Object.Active) return;
        var room = RoomClient.Current.InRoom ? RoomClient.Current.Room : null;
        var start = room is null ? null : PhotonConnectManager.Instance;
        var seconds = start is { HasBegun: true } ? 0 : start?.BeginsAt is { } time ? (int)Math.Max(0, Math.Ceiling(time - Clock.RealTime)) : -1;
        Write((room?.PlayerCount ?? 0, room?.MaxPlayers ?? 0, seconds, room?.PlayerCount > 1 ? "" : TellOthers()));
    }

    private void Show()
    {
        if (bar.Object.Active == lobby.search) return;
        if (lobby.search) bar.FadeIn(Theme.Quick);
        else bar.FadeOut(Theme.Quick);
    }

    /// <summary>Why nobody comes yet.</summary>
    private static string TellOthers() => Elsewhere.Now switch
    {
        { InOther.Who: { Length: > 0 } inOther } => inOther,
        { InMatch.Who: { Length: > 0 } inMatch } => inMatch,
        { Alone.Who: { Length: > 0 } alone } => alone,
        _ => SoloPlay.IsAlone ? RoomTexts.Of("aloneSoFar") : "",
    };

    private void Write((int Players, int Most, int Seconds, string Others) now)
    {
        if (now == shown && text.Text.Length > 0) return;
        shown = now;
        // Once enough players are there, the seconds until the start take the place of the words.
        text.Text = now.Seconds >= 0
            ? $"{now.Players} / {now.Most}   {RoomTexts.Of("startsIn")} {now.Seconds}"
            : RoomTexts.Of("findingGame") + (now.Others.Length == 0 && now.Most > 0 ? $"   {now.Players} / {now.Most}" : "");
        others.Text = now.Others;
        others.Object.Active = now.Others.Length > 0;
    }
}

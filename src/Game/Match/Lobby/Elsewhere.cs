using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Society;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>
/// While few players are online, tells where those are whom the player can't meet in the kind of match that he has chosen. Screens read it at every
/// frame; it is worked out anew once a second.
/// </summary>
internal sealed class Elsewhere : PlayerState<Elsewhere>
{
    private const int MostNames = 3;
    private const float SecondsBetweenLooks = 1;

    private (string Who, string How) alone = ("", ""), inMatch = ("", ""), inOther = ("", "");
    private string all = "";
    private double lookedAt = double.NegativeInfinity;

    /// <summary>Players who drive alone: who they are, and the same with a word on how to meet them. Both are empty when there are none.</summary>
    public (string Who, string How) Alone => Look().alone;

    /// <summary>The same for players whose match is running.</summary>
    public (string Who, string How) InMatch => Look().inMatch;

    /// <summary>The same for players who wait for another kind of match, or roam, if the player could join them.</summary>
    public (string Who, string How) InOther => Look().inOther;

    /// <summary>All three groups with how to meet them, each in a line of its own.</summary>
    public string All => Look().all;

    /// <summary>How many players are online. While they are few, those count, too, who have the game open but are not at the rooms' service.</summary>
    public int Online => Math.Max(RoomClient.Current.PlayersOnline, FewPlayers.Are(RoomClient.Current.PlayersOnline) ? OnlineStatusService.Now.Others + 1 : 0);

    private Elsewhere Look()
    {
        if (Clock.RealTime - lookedAt < SecondsBetweenLooks) return this;
        lookedAt = Clock.RealTime;
        (alone, inMatch, inOther, all) = (("", ""), ("", ""), ("", ""), "");
        // Without a connection, what was last heard of the others may not be true any more.
        if (!RoomClient.Current.IsConnected) return this;
        var inRooms = RoomClient.Current.PlayersOnline;
        if (!FewPlayers.Are(inRooms)) return this;
        var company = OnlineStatusService.Now.Company;
        // Where the backend names nobody, only the number is known of those who have the game open and are not at the rooms' service.
        var strangers = company.Count == 0 ? OnlineStatusService.Now.Others + 1 - inRooms : 0;
        alone = strangers > 0
            ? Tell("othersAlone", RoomTexts.PlayersOf(strangers))
            : Tell("othersAlone", company.Where(static other => other.DrivesAlone.CurrentValue).Select(static other => (other.Name, "")));
        inMatch = Tell("othersInMatch", company.Where(IsInMatch).Select(static other => (other.Name, "")));
        inOther = Tell("othersInOther",
            from other in company
            let room = OtherRoomOf(other)
            where room is not null
            select (other.Name, $" ({RoomTexts.MatchOf(room)})"));
        all = string.Join('\n', new[] { inOther.How, inMatch.How, alone.How }.Where(static how => how.Length > 0));
        return this;
    }

    /// <summary>The open room in which another player waits or roams, if it is for another kind of match than the player wants.</summary>
    private static RoomModel? OtherRoomOf(OnlineStatus player) => player.RoomName.CurrentValue is { } place
        ? RoomModel.Listed.FirstOrDefault(room =>
            room.Name == place && room is { Type: RoomType.Default, IsOpen: true, IsFull: false } && room.GameType != Wanted)
        : null;

    /// <summary>The kind of match for which the player waits, or would.</summary>
    private static GameType Wanted => RoomClient.Current.Room is { } own ? RoomModel.Of(own).GameType : RoomListController.currentGameType;

    /// <summary>Whether a player's match is running: its room is no longer in the list then.</summary>
    private static bool IsInMatch(OnlineStatus player) => player.RoomName.CurrentValue is { } place && place != RoomClient.Current.Room?.Name
        && !(player.Mode is { } mode && Enum.IsDefined((GameType)mode) && GameManager.Modes[(GameType)mode].IsEndless)
        && !RoomModel.Listed.Any(room => room.Name == place);

    /// <summary>Tells some names and counts the others. Players who have not chosen a name yet are only counted.</summary>
    private static (string, string) Tell(string key, IEnumerable<(string? Name, string Match)> players)
    {
        var all = players.ToArray();
        if (all.Length == 0) return ("", "");
        var named = all.Where(static player => player.Name is not null).Select(static player => (Words: RichText.Escape(player.Name!) + player.Match, Players: 1));
        var counted = all.CountBy(static player => player.Match).Select(static match => (Words: RoomTexts.PlayersOf(match.Value) + match.Key, Players: match.Value));
        var told = (named.Any() ? named : counted).Take(MostNames).ToArray();
        var rest = all.Length - told.Sum(static part => part.Players);
        return Tell(key, string.Join(", ", told.Select(static part => part.Words)) + (rest > 0 ? $" +{rest}" : ""));
    }

    private static (string, string) Tell(string key, string players) =>
        (string.Format(RoomTexts.Of(key), players), string.Format(RoomTexts.Of(key + "How"), players));
}

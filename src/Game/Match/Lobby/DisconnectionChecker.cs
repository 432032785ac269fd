using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Notes wherever the player is, also on the road, that the rooms no longer answered him. The garage then tells him what helps.</summary>
internal sealed class DisconnectionChecker : Component
{
    private static RoomClient Client => RoomClient.Current;

    /// <summary>One for the whole run.</summary>
    public static void Begin()
    {
        if (Scenes.First<DisconnectionChecker>() is not null) return;
        var thing = new SceneObject("Disconnection checker");
        thing.Survive();
        thing.Add<DisconnectionChecker>();
    }

    protected override void OnEnabled()
    {
        Client.Disconnected += Note;
        Client.ConnectFailed += Note;
    }

    protected override void OnDisabled()
    {
        Client.Disconnected -= Note;
        Client.ConnectFailed -= Note;
    }

    private static void Note(DisconnectCause cause)
    {
        if (cause != DisconnectCause.ClientTimeout) return;
        GameRun.BadNews = "youCanChangeServer";
        PlayfabController.ReportAppMetricaEvent("Disconnection", RegionChoice.Country ?? "None", RegionChoice.Stored.ToString());
    }
}

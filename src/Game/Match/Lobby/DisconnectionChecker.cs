using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>
/// Notices that the room service no longer answers, wherever the player is, also on the road. The garage then tells him that he can change the region.
/// </summary>
internal sealed class DisconnectionChecker : Component
{
    private static RoomClient Client => RoomClient.Current;

    /// <summary>Makes the only one, which stays for the whole run of the game.</summary>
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

using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

public enum RoomTeam : byte { none, red, blue }

public enum CustomPlayerPropertyKey { OriginalIndex, GameEnded }

/// <summary>What this client alone notes about a player of the room. Nothing of it is sent, and nothing in the game reads it.</summary>
public static class PlayerProperty
{
    public static void SetCustomPropertyToPlayer(RoomPlayer player, CustomPlayerPropertyKey key, object? value)
    {
        ArgumentNullException.ThrowIfNull(player);
        player.Properties[key.ToString()] = value;
    }
}

/// <summary>A player's points in the match, which everybody sees.</summary>
public static class ScoreExtensions
{
    public const string PlayerScoreProp = "score";

    public static int GetScore(this RoomPlayer player) => player.Properties.Get<int>(PlayerScoreProp);
    public static void SetScore(this RoomPlayer player, int newScore) => player.SetProperty(PlayerScoreProp, newScore);
    public static void AddScore(this RoomPlayer player, int scoreToAddToCurrent) => player.SetScore(player.GetScore() + scoreToAddToCurrent);
}

/// <summary>A player's side and start place. In a room its master deals them, and nobody chooses for himself.</summary>
public static class TeamExtensions
{
    internal const string Team = TableRights.Team;

    public static int GetStartPlace(this RoomPlayer player) => player.Properties.Get<int>(TableRights.StartPlace);
    public static void DealPlace(this RoomPlayer player, int place) => player.SetProperty(TableRights.StartPlace, place);

    public static RoomTeam GetTeam(this RoomPlayer player) => (RoomTeam)player.Properties.Get<byte>(Team);

    public static void SetTeam(this RoomPlayer player, RoomTeam team)
    {
        var client = RoomClient.Current;
        if (!client.IsReady)
        {
            Log.Warn($"JoinTeam was called in state: {client.State}. Not connectedAndReady.");
            return;
        }
        if (player.GetTeam() != team) player.SetProperty(Team, (byte)team);
    }
}

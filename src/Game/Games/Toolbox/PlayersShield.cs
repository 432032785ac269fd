using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>Keeps players safe for some seconds by the room's clock, wherever they are hit.</summary>
/// <param name="key">Of the property that holds when it began.</param>
public sealed class PlayersShield(string key, float shieldTime)
{
    private readonly RoomClient client = RoomClient.Current;

    public bool IsDefended(RoomPlayer player) =>
        RoomMoment.Read(player.Properties.Get<string>(key)) is { } began && client.ServerTime - began < shieldTime;

    /// <summary>One that is up already does not last longer for it.</summary>
    public void Defend(RoomPlayer player)
    {
        if (!IsDefended(player)) player.SetProperty(key, RoomMoment.At(client.ServerTime));
    }

    public void UnDefend(RoomPlayer player)
    {
        if (IsDefended(player)) player.SetProperty(key, RoomMoment.None);
    }
}

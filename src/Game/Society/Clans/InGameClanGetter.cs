using System.Text.Json;
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Society.Clans;

/// <summary>What the players of a room tell of their clans.</summary>
public static class InGameClanGetter
{
    public const string CLAN_ID_PROP_KEY = "clanInfo";

    /// <summary>None for a player without a clan.</summary>
    public static string? GetClanId(this RoomPlayer player)
    {
        try
        {
            return ContractJson.Read<InGameClanInfo>(player.Properties.Get<string>(CLAN_ID_PROP_KEY)) is { Id: var id } && !string.IsNullOrWhiteSpace(id) ? id : null;
        }
        catch (JsonException)
        {
            // It is another player's text, and may be anything.
            return null;
        }
    }
}

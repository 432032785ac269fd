namespace Orvo.Game.Chats;

/// <summary>Players whose messages and invitations to tasks are hidden from this player. Only this computer knows them.</summary>
internal static class ChatBans
{
    private const string Key = "ChatBannedPlayers";

    public static bool Has(string id) => Read().Contains(id);

    /// <returns>Whether the player is hidden now.</returns>
    public static bool Switch(string id)
    {
        var banned = Read();
        var isBanned = !banned.Remove(id);
        if (isBanned) banned.Add(id);
        Store.Main.Set(Key, banned);
        return isBanned;
    }

    private static List<string> Read() => Store.Main.Get<List<string>>(Key) ?? [];
}

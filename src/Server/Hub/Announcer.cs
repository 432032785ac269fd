using Orvo.Contract.Social;

namespace Orvo.Server.Hub;

/// <summary>Writes the server's own messages into text channels, under a name that no player can have.</summary>
internal sealed class Announcer(ChatArchive archive, DistantChat chat, TimeProvider time)
{
    public async Task Say(string channel, string text, IEnumerable<string> readers) =>
        chat.Announce(await archive.Keep(channel, ClanChannel.System, text, time.GetUtcNow()), readers);
}

using Orvo.Contract.Social;

namespace Orvo.Server.Hub;

/// <summary>The server's own word in text channels. No player has its name.</summary>
internal sealed class Announcer(ChatArchive archive, DistantChat chat, TimeProvider time)
{
    public async Task Say(string channel, string text, IEnumerable<string> readers) =>
        chat.Announce(await archive.Keep(channel, ClanChannel.System, text, time.GetUtcNow()), readers);
}

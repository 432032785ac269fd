using System.Globalization;
using Orvo.Contract.Hub;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Hub;

/// <summary>What was written in text channels, for those who come later.</summary>
internal sealed class ChatArchive(IDatabase database)
{
    /// <summary>How many messages of a channel are kept. Older ones go when newer ones come.</summary>
    private const int KeptPerChannel = 1000;

    /// <summary>Older messages go in any case, also from channels where nobody writes any more.</summary>
    private static readonly TimeSpan KeptFor = TimeSpan.FromDays(30);

    public async Task<ChannelMessage> Keep(string channel, string sender, string text, DateTimeOffset sent)
    {
        var id = await database.Write(async connection =>
        {
            var id = await connection.One<long>("INSERT INTO chat (channel, sender, text, sent) VALUES ($1, $2, $3, $4) RETURNING id",
                channel, sender, text, sent.ToUnixTimeMilliseconds());
            // Only every hundredth message tidies its channel, so that one may hold some more for a while.
            if (id % 100 == 0)
            {
                await connection.Run("DELETE FROM chat WHERE sent < $1", (sent - KeptFor).ToUnixTimeMilliseconds());
                await connection.Run("DELETE FROM chat WHERE channel = $1 AND id <= (SELECT id FROM chat WHERE channel = $1 ORDER BY id DESC LIMIT 1 OFFSET $2)",
                    channel, KeptPerChannel);
            }
            return id;
        });
        return new ChannelMessage(id.ToString(CultureInfo.InvariantCulture), channel, sender, text, Moment(sent.ToUnixTimeMilliseconds()));
    }

    public async Task<IReadOnlyList<ChannelMessage>> Read(string channel, int most, DateTimeOffset? from, DateTimeOffset? to)
    {
        var messages = await database.Read(connection => connection.All(
            "SELECT id, sender, text, sent FROM chat WHERE channel = $1 AND sent >= $2 AND sent <= $3 ORDER BY id DESC LIMIT $4",
            row => new ChannelMessage(row.GetInt64(0).ToString(CultureInfo.InvariantCulture), channel, row.GetString(1), row.GetString(2),
                Moment(row.GetInt64(3))),
            channel, from?.ToUnixTimeMilliseconds() ?? 0, to?.ToUnixTimeMilliseconds() ?? long.MaxValue, most));
        messages.Reverse();
        return messages;
    }

    private static DateTimeOffset Moment(long milliseconds) => DateTimeOffset.FromUnixTimeMilliseconds(milliseconds);
}

using System.Globalization;
using Orvo.Contract.Hub;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Hub;

/// <summary>What was written in text channels, for those who come later.</summary>
internal sealed class ChatArchive
{
    /// <summary>Older messages of a channel go when newer ones come.</summary>
    private const int KeptPerChannel = 1000;

    /// <summary>And all older ones, whatever became of their channel.</summary>
    private static readonly TimeSpan KeptFor = TimeSpan.FromDays(30);
    private readonly Database database;

    public ChatArchive(Database database)
    {
        this.database = database;
        database.Write(connection => connection.Run(
            """
            CREATE TABLE IF NOT EXISTS chat (id INTEGER PRIMARY KEY AUTOINCREMENT, channel TEXT NOT NULL,
                sender TEXT NOT NULL, text TEXT NOT NULL, sent INTEGER NOT NULL);
            CREATE INDEX IF NOT EXISTS chat_by_channel ON chat (channel, id);
            CREATE INDEX IF NOT EXISTS chat_by_age ON chat (sent);
            """)).GetAwaiter().GetResult();
    }

    public async Task<ChannelMessage> Keep(string channel, string sender, string text, DateTimeOffset sent)
    {
        var id = await database.Write(connection =>
        {
            connection.Run("INSERT INTO chat (channel, sender, text, sent) VALUES ($1, $2, $3, $4)", channel, sender, text, sent.ToUnixTimeMilliseconds());
            var id = connection.One<long>("SELECT last_insert_rowid()");
            if (id % 100 == 0)
            {
                connection.Run("DELETE FROM chat WHERE sent < $1", (sent - KeptFor).ToUnixTimeMilliseconds());
                connection.Run("DELETE FROM chat WHERE channel = $1 AND id <= (SELECT id FROM chat WHERE channel = $1 ORDER BY id DESC LIMIT 1 OFFSET $2)",
                    channel, KeptPerChannel);
            }
            return id;
        });
        return new ChannelMessage(id.ToString(CultureInfo.InvariantCulture), channel, sender, text, Moment(sent.ToUnixTimeMilliseconds()));
    }

    public IReadOnlyList<ChannelMessage> Read(string channel, int most, DateTimeOffset? from, DateTimeOffset? to)
    {
        var messages = database.Read(connection => connection.All(
            "SELECT id, sender, text, sent FROM chat WHERE channel = $1 AND sent >= $2 AND sent <= $3 ORDER BY id DESC LIMIT $4",
            row => new ChannelMessage(row.GetInt64(0).ToString(CultureInfo.InvariantCulture), channel, row.GetString(1), row.GetString(2),
                Moment(row.GetInt64(3))),
            channel, from?.ToUnixTimeMilliseconds() ?? 0, to?.ToUnixTimeMilliseconds() ?? long.MaxValue, most));
        messages.Reverse();
        return messages;
    }

    private static DateTimeOffset Moment(long milliseconds) => DateTimeOffset.FromUnixTimeMilliseconds(milliseconds);
}

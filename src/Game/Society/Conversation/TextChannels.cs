using System.Globalization;
using System.Text;
using Orvo.Contract.Hub;
using Orvo.Contract.Social;
using Orvo.Game.Base;

namespace Orvo.Game.Society.Conversation;

/// <summary>The written channels of clans. What is too long for one message goes out as several.</summary>
public sealed class TextChannels(ChannelLine line) : ChannelService(line, ChatCapability.TextOnly)
{
    /// <summary>Milliseconds that let the parts of a long message arrive in their order, and messages of others in between.</summary>
    private const int BetweenParts = 50;

    public Signal<ChannelMessage> MessageReceived { get; } = new();

    /// <summary>The line was lost for a while: what was said meanwhile stands in the history.</summary>
    public Signal Returned { get; } = new();

    /// <returns>The part that was not sent and can be tried again; empty when all has gone.</returns>
    public async Task<string> SendMessage(string channel, string content, ChatMessageMeta meta)
    {
        var rest = content.Trim();
        if (!HasConnection(channel)) return rest;
        try
        {
            foreach (var part in Split(rest, meta))
            {
                await Client.Send(channel, JsonMediator.SerializeObject(part));
                rest = rest[part.Content.Length..];
                await Task.Delay(BetweenParts);
            }
        }
        catch (Exception fault)
        {
            Log.Info($"A message did not reach {channel}: {fault.Message}");
        }
        return rest;
    }

    /// <summary>The last messages of a span of time, the oldest first; null when they can't be had.</summary>
    public async Task<IReadOnlyList<ChannelMessage>?> GetChatHistory(string channel, DateTimeOffset? from = null, DateTimeOffset? to = null)
    {
        try
        {
            return await Client.GetHistory(channel, ChatLimits.History, from, to);
        }
        catch (Exception fault)
        {
            Log.Info($"What was said in {channel} can't be read: {fault.Message}");
            return null;
        }
    }

    /// <summary>Splits a text into messages that the server takes. Words are split only if they are longer than a message, and letters never.</summary>
    internal static IEnumerable<ChatMessageDetail> Split(string content, ChatMessageMeta meta)
    {
        var part = new StringBuilder();
        // Room is counted in the packed message: JSON writes some characters in a longer way.
        var room = ChatLimits.Message - SizeOf("");
        var taken = 0;
        foreach (var token in Tokens(content))
        {
            if (taken > 0 && taken + LengthOf(token) > room) yield return Close();
            foreach (var piece in LengthOf(token) <= room ? [token] : Letters(token))
            {
                var length = LengthOf(piece);
                if (taken > 0 && taken + length > room) yield return Close();
                part.Append(piece);
                taken += length;
            }
        }
        if (taken > 0) yield return Close();

        ChatMessageDetail Close()
        {
            var closed = new ChatMessageDetail(meta, part.ToString());
            part.Clear();
            taken = 0;
            return closed;
        }

        int LengthOf(string text) => SizeOf(text) - SizeOf("");
        int SizeOf(string text) => Encoding.UTF8.GetByteCount(JsonMediator.SerializeObject(new ChatMessageDetail(meta, text)));
    }

    /// <summary>Words, and the blanks between them.</summary>
    private static IEnumerable<string> Tokens(string text)
    {
        for (var start = 0; start < text.Length;)
        {
            var end = start + 1;
            while (!char.IsWhiteSpace(text[start]) && end < text.Length && !char.IsWhiteSpace(text[end])) end++;
            yield return text[start..end];
            start = end;
        }
    }

    // An emoji or an accent takes several characters, which belong together.
    private static IEnumerable<string> Letters(string word)
    {
        for (var letters = StringInfo.GetTextElementEnumerator(word); letters.MoveNext();) yield return letters.GetTextElement();
    }
}

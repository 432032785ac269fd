using Orvo.Game.Match.Hud;

namespace Orvo.Game.Chats;

/// <summary>What was said before somebody came, as it travels to him. Names may contain the sign that parts them from ids, which never do.</summary>
internal readonly record struct ChatHistory(string[] Messages, string[] Senders, string[] Gifts)
{
    private const char Border = '|';

    /// <summary>More than that nobody reads.</summary>
    private const int Most = 50;

    public static ChatHistory Of(IEnumerable<Message> messages)
    {
        // What the game itself has told the player, such as his fortune, is for him alone.
        Message[] last = [.. messages.Where(static message => message.playfabID.Length > 0).TakeLast(Most)];
        return new(
            [.. last.Select(static message => message.text)],
            [.. last.Select(static message => message.nickname + Border + message.playfabID)],
            [.. last.Select(static message => message.IsGift ? $"{message.recipientId}{Border}{message.recipientNickname}{Border}{message.giftId}" : "")]);
    }

    /// <summary>Messages as their readers get them, but for those of nobody. The sentence of a gift is still to be written, in his language.</summary>
    public IEnumerable<Message> Read()
    {
        for (var i = 0; i < Math.Min(Most, Math.Min(Messages.Length, Math.Min(Senders.Length, Gifts.Length))); i++)
        {
            var (nickname, id) = Part(Senders[i], Senders[i].LastIndexOf(Border));
            var message = new Message { text = Messages[i], nickname = nickname, playfabID = id };
            if (Gifts[i].Length > 0)
            {
                (message.recipientId, var rest) = Part(Gifts[i], Gifts[i].IndexOf(Border));
                (message.recipientNickname, message.giftId) = Part(rest, rest.LastIndexOf(Border));
            }
            if (IsName(nickname) && (!message.IsGift || IsName(message.recipientNickname))) yield return message;
        }
    }

    // A player's name, or the id of one who has none: nobody is called a sentence.
    private static bool IsName(string text) => text.Length is > 0 and <= 16 && !text.Any(char.IsWhiteSpace);

    private static (string Before, string After) Part(string text, int border) => border < 0 ? (text, "") : (text[..border], text[(border + 1)..]);
}

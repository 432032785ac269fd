using Orvo.Game.Match.Hud;

namespace Orvo.Game.Chats;

/// <summary>What a player has said so far, as he tells it to a newcomer.</summary>
/// <param name="Messages">What he has written; empty where he gave a present.</param>
/// <param name="Gifts">The recipient's id and name, and the present's id; empty where he wrote something.</param>
/// <param name="Moments">Room time in seconds at which each was said. It puts them in order, and tells which are known already.</param>
internal readonly record struct ChatHistory(string[] Messages, string[] Gifts, double[] Moments)
{
    /// <summary>Separates a recipient's name from the ids on both sides of it. Names may contain this sign, too; ids never do.</summary>
    private const char Border = '|';

    /// <summary>Enough to follow what the room talks about.</summary>
    private const int Most = 5;

    /// <param name="speaker">The id of the player who has said them.</param>
    public static ChatHistory Of(string speaker, IEnumerable<Message> messages)
    {
        Message[] last = [.. messages.Where(message => message.playfabID == speaker).TakeLast(Most)];
        return new(
            [.. last.Select(static message => message.IsGift ? "" : message.text)],
            [.. last.Select(static message => message.IsGift ? $"{message.recipientId}{Border}{message.recipientNickname}{Border}{message.giftId}" : "")],
            [.. last.Select(static message => message.SaidAt)]);
    }

    /// <summary>Reads the messages. The caller adds the sender, and a gift's sentence in the reader's language.</summary>
    public IEnumerable<Message> Read()
    {
        for (var i = 0; i < Math.Min(Most, Math.Min(Messages.Length, Math.Min(Gifts.Length, Moments.Length))); i++)
        {
            var message = new Message { text = Messages[i], SaidAt = Moments[i] };
            if (Gifts[i].Length > 0)
            {
                (message.recipientId, var rest) = SplitAt(Gifts[i], Gifts[i].IndexOf(Border));
                (message.recipientNickname, message.giftId) = SplitAt(rest, rest.LastIndexOf(Border));
            }
            if (!message.IsGift || IsName(message.recipientNickname)) yield return message;
        }
    }

    // A player's name, or the id of one who has none. Anything longer, or with a space in it, is forged.
    private static bool IsName(string text) => text.Length is > 0 and <= 16 && !text.Any(char.IsWhiteSpace);

    private static (string Before, string After) SplitAt(string text, int border) => border < 0 ? (text, "") : (text[..border], text[(border + 1)..]);
}

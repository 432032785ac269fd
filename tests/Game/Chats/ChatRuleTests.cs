using Orvo.Game.Chats;
using Orvo.Game.Match.Hud;

namespace Orvo.Tests.Game.Chats;

/// <summary>How much a player may say, and how his words reach players who come later.</summary>
public class ChatRuleTests
{
    [Fact]
    public void A_player_who_writes_much_in_a_short_time_waits_longer()
    {
        var pace = new SendPace(between: 1, span: 60, most: 3);
        // For each message, the seconds until the next one may be sent.
        Assert.Equal([1, 1, 55, 1, 1, 50], new double[] { 10, 12, 15, 80, 85, 90 }.Select(pace.Note));
    }

    [Fact]
    public void Twice_the_usual_number_of_messages_is_a_flood_and_is_told_once()
    {
        var guard = new SpamGuard(span: 60, most: 5);
        Assert.Equal(10, Enumerable.Range(1, 15).First(second => guard.CompletesFlood("max", second, second)));
        Assert.Equal([true, true, false], new double[] { 10.1, 69, 71 }.Select(second => guard.IsSilenced("max", second)));
        Assert.DoesNotContain(true, Enumerable.Range(16, 9).Select(second => guard.CompletesFlood("max", second, second)));
        Assert.DoesNotContain(true, Enumerable.Range(1, 30).Select(i => guard.CompletesFlood("ann", 7 * i, 7 * i)));
        Assert.False(guard.IsSilenced("ann", 211));
        // Dating each message earlier than the last does not hide a flood.
        Assert.Contains(true, Enumerable.Range(0, 30).Select(i => guard.CompletesFlood("eve", 300 - i, 300)));
        // Nor does dating every second one back, or each one more than the span after the last.
        Assert.Equal(10, Enumerable.Range(1, 30).FirstOrDefault(i => guard.CompletesFlood("tom", 400 + i - (i - 1) % 2 * 70, 400 + i)));
        Assert.Equal(10, Enumerable.Range(1, 30).FirstOrDefault(i => guard.CompletesFlood("liz", 450 + 70 * i, 450 + i)));
        // A bad connection may deliver two minutes of talk at once.
        Assert.DoesNotContain(true, Enumerable.Range(1, 17).Select(i => guard.CompletesFlood("kim", 500 + 7 * i, 620)));
    }

    [Fact]
    public void Each_player_passes_on_his_own_last_messages_and_presents_whatever_the_names_contain()
    {
        Message[] said =
        [
            new() { text = "You will find a wheel", nickname = "Fortune teller" },
            .. Enumerable.Range(0, 9).Select(static number => new Message { text = $"{number}", playfabID = "1", SaidAt = number }),
            new() { text = "a|b", playfabID = "2" },
            new() { text = "Max gives M|ax a wheel", playfabID = "1", recipientId = "2", recipientNickname = "M|ax", giftId = "wheel" },
        ];
        var told = ChatHistory.Of("1", said).Read().ToArray();
        Assert.Equal([("5", 5), ("6", 6), ("7", 7), ("8", 8), ("", 0)], told.Select(static message => (message.text, message.SaidAt)));
        Assert.Equal(("2", "M|ax", "wheel"), (told[^1].recipientId, told[^1].recipientNickname, told[^1].giftId));
    }
}

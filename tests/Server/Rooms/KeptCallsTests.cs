/*
 * Runs KeptCalls beside a plain list that serves as the model of what it should hold. Random calls
 * go to both, a random view is forgotten in both every 20 turns, and every 4000 turns the bytes
 * are compared. Only calls that TryAdd accepts enter the list, so a refusal at the limit keeps the
 * two in step.
 */
using Orvo.Contract.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Server.Rooms;

/// <summary>What late joiners hear of all that was said before.</summary>
public sealed class KeptCallsTests
{
    [Fact]
    public void The_history_holds_what_was_not_forgotten_in_order_and_no_more_than_it_may()
    {
        // The fixed seed gives the same calls on every run, so a failure can be repeated.
        var (dice, calls, told) = (new Random(1), new KeptCalls(), new List<(uint Number, int Sender, int View, byte[] Text)>());
        var room = new Room("ROOM", new Lobby(new LobbyKey("eu", "orvo", "1"), static (_, _, _) => { }), new RoomOptions(), new HashSet<string>());
        Member[] members = [.. Enumerable.Range(1, 4).Select(number => new Member(room, number, $"player {number}", ""))];
        for (uint turn = 1; turn <= 20_000; turn++)
        {
            var (sender, view) = (members[dice.Next(4)], dice.Next(40));
            var text = new byte[dice.Next(1, 4000)];
            dice.NextBytes(text);
            if (calls.TryAdd(turn, sender, view, text, members.Length)) told.Add((turn, sender.Number, view, text));
            if (turn % 20 == 0) Forget(dice.Next(40));
            if (turn % 4000 == 0) AssertTold();
        }
        // The lower bound shows that the history really filled up, without which the upper one
        // would prove little.
        Assert.InRange(calls.Length, RoomLimits.KeptCalls / 4, RoomLimits.KeptCalls);
        for (var view = 0; view < 40; view++) Forget(view);
        Assert.Equal((0, 0, 0), (calls.Count, calls.Length, calls.Bytes.Length));
        // Forgetting must give the space back: the emptied history takes a large text again, and
        // numbers may restart at 1.
        Assert.True(calls.TryAdd(1, members[0], 0, new byte[RoomLimits.KeptCalls / 4 - 1000], members.Length));

        void Forget(int view)
        {
            calls.Forget(call => call.View == view);
            told.RemoveAll(call => call.View == view);
        }

        void AssertTold()
        {
            Assert.Equal(told.Count, calls.Count);
            var packet = new PacketWriter();
            foreach (var part in calls.Bytes.Read()) packet.Raw(part.Span);
            var whole = new PacketWriter();
            foreach (var (_, _, _, text) in told) whole.UInt((uint)text.Length).Raw(text);
            Assert.True(packet.Written.SequenceEqual(whole.Written));
            // A player who was away hears what the others have said since then.
            calls.Write(packet.Clear(), told[^30].Number, except: 2);
            // The 30th call from the end is the last one heard, which leaves 29, less those of
            // sender 2. Their count is written before the texts.
            var missed = told.TakeLast(29).Where(static call => call.Sender != 2).ToArray();
            whole.Clear().UInt((uint)missed.Length);
            foreach (var (_, _, _, text) in missed) whole.UInt((uint)text.Length).Raw(text);
            Assert.True(packet.Written.SequenceEqual(whole.Written));
        }
    }
}

/*
 * Joins two Presence objects by in-process wires and checks that each knows the other's players,
 * including those noted before it joined.
 */
using Orvo.Server.Hub;

namespace Orvo.Tests.Server.Hub;

public sealed class PresenceTests
{
    [Fact]
    public void Every_server_knows_who_has_the_game_open_even_one_that_starts_later_until_the_player_or_his_server_is_gone()
    {
        var wires = new Dictionary<string, Wire>();
        var first = Open("first");
        first.Note("ann", isHere: true);
        first.Note("bob", isHere: true);
        var second = Open("second");
        second.Note("cat", isHere: true);
        Assert.Equal(["bob", "cat"], first.Others("ann").Order());
        Assert.Equal(["bob", "cat"], second.Others("ann").Order());

        first.Note("bob", isHere: false);
        Assert.Equal(["ann"], second.Others("cat"));
        // Only the second server hears of the loss, and ann, whom the first had noted, must vanish
        // from its list.
        wires["second"].Lose("first");
        Assert.Empty(second.Others("cat"));

        Presence Open(string name)
        {
            // Presence is built before Join, so that it can already listen when the wires announce
            // each other.
            var presence = new Presence(wires[name] = new Wire(name, wires));
            wires[name].Join();
            return presence;
        }
    }
}

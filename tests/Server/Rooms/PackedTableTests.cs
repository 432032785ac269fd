/*
 * Checks that a PackedTable refuses a Merge as a whole: removing one key a hundred times earns no
 * extra room, and the key is still there afterwards.
 */
using Orvo.Contract.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Server.Rooms;

public sealed class PackedTableTests
{
    [Fact]
    public void A_key_that_is_removed_again_and_again_makes_no_space_beyond_the_limit()
    {
        var table = new PackedTable(RoomLimits.PlayerTable);
        Assert.True(table.Merge([("old", new byte[1000])]));
        // A single 0 is a packed null, which removes its key.
        Assert.False(table.Merge([.. Enumerable.Repeat(("old", new byte[1]), 100), ("new", new byte[RoomLimits.PlayerTable])]));
        Assert.Equal(["old"], table.Keys);
    }
}

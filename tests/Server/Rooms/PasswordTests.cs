/*
 * Checks how a Room counts wrong guesses for each player, and that a password survives a change
 * that is too large. Seconds are passed in as numbers, so nothing has to wait.
 */
using Orvo.Contract.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Server.Rooms;

/// <summary>How often somebody may be wrong about a room's password.</summary>
public sealed class PasswordTests
{
    [Fact]
    public void After_five_wrong_guesses_a_player_waits_a_minute()
    {
        var room = new Room("ROOM", new Lobby(new LobbyKey("eu", "orvo", "1"), static (_, _, _) => { }), new RoomOptions(), new HashSet<string>());
        room.Furnish([(KnownProperties.Password, new PacketWriter().Value("0042").Written.ToArray())]);
        for (var second = 0; second < 5; second++)
        {
            Assert.True(room.MayGuess("max", second));
            // Passwords are compared as text, so "42" is wrong where "0042" is set.
            Assert.False(room.Accepts("max", "42", second));
        }
        // The fifth wrong guess falls in second 4, so the wait lasts until 4 + 60 = 64: 63 is
        // still too early. Ann has a count of her own.
        Assert.Equal((false, false, true, true), (room.MayGuess("max", 4), room.MayGuess("max", 63), room.MayGuess("max", 64), room.MayGuess("ann", 4)));
        Assert.True(room.Accepts("max", "0042", 64));
    }

    [Fact]
    public void A_password_that_does_not_fit_into_the_rooms_full_table_does_not_replace_the_old_one()
    {
        var room = new Room("ROOM", new Lobby(new LobbyKey("eu", "orvo", "1"), static (_, _, _) => { }), new RoomOptions(), new HashSet<string>());
        room.Furnish([(KnownProperties.Password, new PacketWriter().Value("0042").Written.ToArray())]);
        // The second value alone is as large as the whole table may be, so the empty password
        // beside it must not be taken either.
        room.Furnish([(KnownProperties.Password, new PacketWriter().Value("").Written.ToArray()), ("much", new byte[RoomLimits.RoomTable])]);
        Assert.Equal((false, true), (room.Accepts("max", "", 0), room.Accepts("max", "0042", 0)));
    }
}

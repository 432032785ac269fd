/*
 * Checks the format in which values travel: what Values writes must be read back unchanged, and
 * Skip must refuse the same bytes as Read. Pass sends one value through a writer and a reader,
 * while Throws tells whether damaged bytes are rejected. Both tests register Lap under the same
 * number, as either may run first or alone.
 */
using Orvo.Contract.Rooms;

namespace Orvo.Tests.Online.Rooms;

public sealed class ValueTests
{
    private enum Weather { Dry, Wet = 7 }

    private sealed record Lap(int Number);

    [Fact]
    public void Everything_that_tables_and_calls_carry_arrives_as_it_was()
    {
        Values.Register<Lap>(200, lap => BitConverter.GetBytes(lap.Number), bytes => new Lap(BitConverter.ToInt32(bytes)));
        object?[] values =
        [
            null, true, (byte)200, int.MinValue, -1, 300, long.MinValue, 0.1f, double.MaxValue, "Привет, \U0001F697", new Vector3(1, -2, 3),
            new Vector4(1, 2, 3, 4),
            Quaternion.CreateFromYawPitchRoll(1, 2, 3), new byte[] { 1, 2 }, new[] { 1, -70000 }, new[] { "a", "" }, new[] { new Vector3(4, 5, 6) },
            new object?[] { 1, "two", null, new object?[] { 3f } }, new PropertyTable { ["score"] = 5, ["more"] = new PropertyTable { ["x"] = true } },
            new Lap(9), new[] { new Lap(1), new Lap(2) },
        ];

        Assert.Equivalent(values, Pass(values), strict: true);
        // An enum arrives as its bare number, so Wet comes back as the int 7. The receiver has to
        // know the type to get the enum back, which TryFit does below for a whole array.
        Assert.Equal(7, Pass(Weather.Wet));
        Assert.True(Values.TryFit(new[] { 0, 7 }, typeof(Weather[]), out var weather));
        Assert.Equal([Weather.Dry, Weather.Wet], (Weather[])weather!);
        Assert.Throws<ArgumentException>(() => Pass(DateTime.Now));
    }

    [Fact]
    public void The_service_passes_on_exactly_what_clients_can_read()
    {
        Values.Register<Lap>(200, lap => BitConverter.GetBytes(lap.Number), bytes => new Lap(BitConverter.ToInt32(bytes)));
        var whole = new PacketWriter()
            .Value(new object?[] { "text", new[] { 1, 2, 3 }, new Lap(7), new PropertyTable { ["a"] = 1.5f }, new[] { new Lap(1) } }).Written.ToArray();
        // The fixed seed makes a failure repeatable.
        var random = new Random(5);
        for (var i = 0; i < 50_000; i++)
        {
            // The upper bound is exclusive, so between one byte and the whole message is kept. The
            // range copies the array, which leaves the message intact for the next round.
            var damaged = whole[..random.Next(1, whole.Length + 1)];
            // Zero to three bytes are overwritten, so some rounds only cut the message short.
            for (var hits = random.Next(4); hits > 0; hits--) damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
            Assert.Equal(Throws(damaged, skip: true), Throws(damaged, skip: false));
        }

        // 13 and 1 begin an array of one object, which is again such an array, and so on; the last one holds a null.
        var deep = Enumerable.Repeat(new byte[] { 13, 1 }, 50_000).SelectMany(level => level).Append((byte)0).ToArray();
        // Both must give up with an exception at some depth. Recursion through all 50,000 levels
        // could overflow the stack, which no catch can stop and which would end the whole test
        // run.
        Assert.True(Throws(deep, skip: true) && Throws(deep, skip: false));

        static bool Throws(byte[] bytes, bool skip)
        {
            try
            {
                var reader = new PacketReader(bytes);
                if (skip) Values.Skip(ref reader);
                else Values.Read(ref reader);
                return false;
            }
            catch (BadPacketException)
            {
                return true;
            }
        }
    }

    private static object? Pass(object? value)
    {
        var reader = new PacketReader(new PacketWriter().Value(value).Written);
        var read = Values.Read(ref reader);
        // Bytes left over would be taken for the start of the next value in a longer message.
        Assert.Equal(0, reader.Left);
        return read;
    }
}

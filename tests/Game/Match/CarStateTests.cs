using Orvo.Contract.Rooms;
using Orvo.Game.Match.Cars;

namespace Orvo.Tests.Game.Match;

/// <summary>The message in which a player tells the others where his car is.</summary>
public class CarStateTests
{
    private static readonly WorldRanges World = new(new Bounds(new Vector3(-500, -50, -500), new Vector3(500, 200, 500)));

    private static CarState Driving => new()
    {
        // Gas, forwards, second gear.
        Controls = 81,
        Steer = -0.5f,
        Position = new Vector3(123.47f, 4.02f, -377.31f),
        Rotation = Quaternion.Normalize(new Quaternion(0.1f, -0.7f, 0.05f, -0.69f)),
        Velocity = new Vector3(31, -2.5f, -12),
        Spin = new Vector3(0.2f, 1.1f, 0),
        PathValue = 0.37f,
    };

    [Fact]
    public void A_car_arrives_as_it_was_sent_in_few_bytes()
    {
        var (sent, packet) = (Driving, new PacketWriter());
        sent.Write(packet, World);
        // The controls, 81, as a signed number of variable length.
        Assert.Equal([0xA2, 0x01], packet.Written[..2].ToArray());
        Assert.InRange(packet.Length, 20, 36);
        var read = CarState.Read(packet.Written, World, withPath: true);
        Assert.Equal((sent.Controls, sent.Steer), (read.Controls, read.Steer));
        Assert.True(Vector3.Distance(sent.Position, read.Position) < 0.05f);
        Assert.True(Vector3.Distance(sent.Velocity, read.Velocity) < 0.05f);
        // The same turn may come back with all its parts reversed.
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(sent.Rotation, read.Rotation)), 0.001f);
        Assert.Equal(0.37f, read.PathValue!.Value, 0.001f);
    }

    [Fact]
    public void Beyond_the_map_a_car_stops_at_its_border()
    {
        var sent = Driving with { Position = new Vector3(900, -80, 0) };
        var packet = new PacketWriter();
        sent.Write(packet, World);
        var read = CarState.Read(packet.Written, World, withPath: true);
        Assert.True(Vector3.Distance(new Vector3(500, -50, 0), read.Position) < 0.05f);
    }

    [Fact]
    public void A_damaged_state_is_refused_as_a_whole()
    {
        var packet = new PacketWriter();
        Driving.Write(packet, World);
        var whole = packet.Written.ToArray();
        for (var length = 0; length < whole.Length - 3; length++)
            Assert.Throws<BadPacketException>(() => CarState.Read(whole.AsSpan(0, length), World, withPath: true));
        var dice = new Random(4);
        for (var i = 0; i < 5000; i++)
        {
            var noise = new byte[40];
            dice.NextBytes(noise);
            try
            {
                var read = CarState.Read(noise, World, withPath: true);
                Assert.True(float.IsFinite(read.Position.Length() + read.Rotation.Length() + read.Velocity.Length() + read.Steer));
            }
            catch (BadPacketException)
            {
                // That is how it should end.
            }
        }
    }
}

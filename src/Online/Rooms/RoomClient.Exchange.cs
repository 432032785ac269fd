using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

// Changes to tables that count only if nobody else was faster.
public sealed partial class RoomClient
{
    /// <summary>How often somebody else may be faster before this client gives up: a value that it can't read would never match.</summary>
    private const int MostTries = 1000;

    /// <summary>
    /// How often a change may fail although the value was the expected one. After that it is clear that this player may not write it.
    /// </summary>
    private const int MostRefusals = 3;

    private readonly Dictionary<uint, TaskCompletionSource<bool>> exchanges = [];

    internal Task<bool> Exchange(RoomPlayer? player, PropertyTable changes, PropertyTable expected) => Exchange(player, changes, Pack(expected));

    internal async Task<bool> Change<T>(RoomPlayer? player, string key, Func<T?, T?> change)
    {
        var room = Room;
        var refusals = 0;
        for (var tries = 0; tries < MostTries && refusals < MostRefusals && Room is not null && Room == room; tries++)
        {
            var table = player?.Properties ?? Room.Properties;
            // Packed before the game is asked for its change, because it may change the very object that it is shown.
            var expected = Present();
            if (await Exchange(player, new PropertyTable { [key] = change(table.Get<T>(key)) }, expected)) return true;
            if (expected.AsSpan().SequenceEqual(Present())) refusals++;

            byte[] Present() => Pack(new PropertyTable { [key] = table.GetValueOrDefault(key) });
        }
        return false;
    }

    private static byte[] Pack(PropertyTable table)
    {
        var packed = new PacketWriter();
        Values.WriteTable(packed, table);
        return packed.Written.ToArray();
    }

    private Task<bool> Exchange(RoomPlayer? player, PropertyTable changes, byte[] expected)
    {
        if (Room is null) return Task.FromResult(false);
        if (offline)
        {
            var reader = new PacketReader(expected);
            var table = player?.Properties ?? Room.Properties;
            if (Values.ReadTable(ref reader, Room.PlayerNumbered).Any(entry => !Values.AreEqual(entry.Value, table.GetValueOrDefault(entry.Key))))
                return Task.FromResult(false);
            if (player is null) SetRoomProperties(changes);
            else SetPlayerProperties(player, changes);
            return Task.FromResult(true);
        }
        packet.Clear().Byte((byte)RoomRequest.ExchangeProperties).Int(player?.Number ?? 0).Raw(expected);
        Values.WriteTable(packet, changes);
        SendCounted(packet);
        return (exchanges[lastCounted] = new TaskCompletionSource<bool>()).Task;
    }

    private void HearExchanged(Room room, ref PacketReader message)
    {
        var request = message.UInt();
        var isDone = message.Bool();
        var player = message.Int() is var number and not 0 ? room.PlayerNumbered(number) : null;
        var present = Values.ReadTable(ref message, room.PlayerNumbered);
        var news = (player?.Shared ?? room.Shared).HearPresent(present);
        if (news.Count > 0)
        {
            if (player is null) Safely(() => RoomPropertiesChanged?.Invoke(news));
            else Safely(() => PlayerPropertiesChanged?.Invoke(player, news));
        }
        EndExchange(request, isDone);
    }

    private void EndExchange(uint request, bool isDone)
    {
        if (exchanges.Remove(request, out var exchange)) notices.Enqueue(() => exchange.SetResult(isDone));
    }

    // After a drop the service tells the results of exchanges whose answers were lost. Exchanges that it has not taken are sent again.
    private void HearExchanges(ref PacketReader message, uint taken)
    {
        for (var left = message.UInt(); left > 0; left--) EndExchange(message.UInt(), message.Bool());
        // These were taken so long ago that the service has forgotten the result.
        foreach (var request in exchanges.Keys.ToList())
            if (request <= taken) EndExchange(request, isDone: false);
    }

    private void ForgetExchanges()
    {
        foreach (var request in exchanges.Keys.ToList()) EndExchange(request, isDone: false);
    }
}

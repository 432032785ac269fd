using System.Buffers.Binary;
using System.Text;
using Orvo.Contract.Rooms;

namespace Orvo.Game.Tasks.Records;

/// <summary>A result of a street task or an activity, and whose it is.</summary>
/// <param name="RecordValue">Points, seconds, metres or whatever is measured; 0 is no result.</param>
public readonly record struct RecordData(float RecordValue, string PlayerNick)
{
    private const byte Code = (byte)'R';
    private const int HeadLength = sizeof(short) + sizeof(float);

    // Empty rows have no name, nor have damaged ones from the room.
    public string PlayerNick { get => field ?? ""; init; } = PlayerNick;

    public bool IsOf(string nick) => PlayerNick.Equals(nick, StringComparison.OrdinalIgnoreCase);

    /// <summary>Lets results travel in the tables of rooms.</summary>
    public static void Register() => Values.Register(Code, static (RecordData record) => record.Pack(), Unpack);

    private byte[] Pack()
    {
        var bytes = new byte[HeadLength + Encoding.UTF8.GetByteCount(PlayerNick)];
        BinaryPrimitives.WriteInt16BigEndian(bytes, checked((short)(bytes.Length - HeadLength)));
        BinaryPrimitives.WriteSingleBigEndian(bytes.AsSpan(sizeof(short)), RecordValue);
        Encoding.UTF8.GetBytes(PlayerNick, bytes.AsSpan(HeadLength));
        return bytes;
    }

    private static RecordData Unpack(byte[] bytes)
    {
        var nick = bytes.AsSpan(HeadLength, BinaryPrimitives.ReadInt16BigEndian(bytes));
        return new(BinaryPrimitives.ReadSingleBigEndian(bytes.AsSpan(sizeof(short))), Encoding.UTF8.GetString(nick));
    }
}

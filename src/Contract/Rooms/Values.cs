/*
 * Turns objects into bytes that tell their own type, and back. Write picks a kind from the runtime
 * type and puts it before the body; Read follows the same layout, and Skip steps through it
 * without building anything, so a change to the layout of one must be made in all three. Tables
 * and object arrays call back into them for each thing inside, while typed arrays name their kind
 * once and then hold bodies alone. The registered types are the shared state: Register must run
 * before such a type is written, and before its code is read if the value is not to become null.
 */
using System.Collections.Concurrent;

namespace Orvo.Contract.Rooms;

/// <summary>A player of a room as a value in a table or a call.</summary>
public interface IPlayerValue
{
    /// <summary>
    /// The whole of what travels for a player. The reader hands it to its own lookup, so it must
    /// mean the same player on both sides.
    /// </summary>
    int Number { get; }
}

/// <summary>Packs the values that tables and remote calls may hold, each with its type before it.</summary>
public static class Values
{
    /// <summary>How deep tables and lists may stand in one another. A received message that goes deeper is refused.</summary>
    private const int DeepestNesting = 8;

    // The game's own types, by which it adds to the kinds below.
    private static readonly ConcurrentDictionary<Type, OwnType> OwnTypes = new();
    /// <summary>
    /// Reading starts from the code in the packet and writing from the type of the value, so
    /// Register puts the same entry into both tables.
    /// </summary>
    private static readonly ConcurrentDictionary<byte, OwnType> OwnCodes = new();

    /// <summary>
    /// The numbers travel as the first byte of a value, and they come from the order here: Null is
    /// 0, Text 7, Own 15. A new kind belongs at the end, since one put in between would shift those
    /// after it and change what their bytes mean.
    /// </summary>
    private enum Kind : byte
    {
        Null,
        Bool,
        Byte,
        Int,
        Long,
        Float,
        Double,
        Text,
        Vector3,
        Vector4,
        Quaternion,
        Player,
        Table,
        /// <summary>An object array: each thing has its own type before it.</summary>
        Objects,
        /// <summary>Things of one type, which is told once.</summary>
        Array,
        /// <summary>A type that the game has registered; its code follows.</summary>
        Own,
    }

    private sealed record OwnType(byte Code, Type Type, Func<object, byte[]> Pack, Func<byte[], object> Unpack)
    {
        /// <summary>
        /// The value, or null when the bytes make no sense. Only the type itself can check them, and one bad value must not spoil the whole table.
        /// </summary>
        public object? TryUnpack(byte[] bytes)
        {
            // ReadBody has already taken the whole blob out of the packet, so after a failure here
            // the reader still stands at the start of the next value.
            try
            {
                return Unpack(bytes);
            }
            catch (Exception)
            {
                return null;
            }
        }
    }

    /// <summary>Lets a type of the game's own travel under a code that all clients agree on.</summary>
    public static void Register<T>(byte code, Func<T, byte[]> pack, Func<byte[], T> unpack) where T : notnull
    {
        // The casts hide T, so that entries for different types fit into one table. The cast to T
        // holds because entries for packing are found by the exact type of the value.
        var type = new OwnType(code, typeof(T), value => pack((T)value), bytes => unpack(bytes));
        OwnTypes[typeof(T)] = type;
        OwnCodes[code] = type;
    }

    public static void Write(PacketWriter packet, object? value)
    {
        if (value is null)
        {
            packet.Byte((byte)Kind.Null);
            return;
        }
        // An unknown type throws here, before its kind is written. If it sits inside a table or
        // list, though, the part before it is already in the packet.
        var kind = KindOf(value.GetType());
        packet.Byte((byte)kind);
        if (kind == Kind.Own) packet.Byte(OwnTypes[value.GetType()].Code);
        WriteBody(packet, kind, value);
    }

    /// <summary>Reads one value. Players are looked up by their number; unknown ones, and types that nobody registered here, read as null.</summary>
    public static object? Read(ref PacketReader packet, Func<int, object?>? players = null) => Read(ref packet, players, 0);

    public static void WriteTable(PacketWriter packet, PropertyTable table)
    {
        packet.UInt((uint)table.Count);
        foreach (var (key, value) in table)
        {
            packet.Text(key);
            Write(packet, value);
        }
    }

    /// <summary>
    /// The values of this table start at depth 0. When Read meets a table, that table has depth 0
    /// itself and its values start at 1.
    /// </summary>
    public static PropertyTable ReadTable(ref PacketReader packet, Func<int, object?>? players = null) => ReadTable(ref packet, players, 0);

    /// <summary>Steps over one value without building it; throws when it is damaged.</summary>
    public static void Skip(ref PacketReader packet) => Skip(ref packet, 0);

    /// <summary>Whether a received value can stand where a type is expected, and the value as that type.</summary>
    public static bool TryFit(object? value, Type type, out object? fitting)
    {
        // Stays the value as it came unless a conversion below succeeds, so it is also what the
        // caller gets along with false.
        fitting = value;
        if (value is null) return !type.IsValueType || Nullable.GetUnderlyingType(type) is not null;
        if (type.IsInstanceOfType(value)) return true;
        // An optional enumeration is no enumeration by itself; its inner type has to be looked at.
        var plain = Nullable.GetUnderlyingType(type) ?? type;
        if (plain.IsEnum && value is int or byte)
        {
            fitting = Enum.ToObject(plain, value);
            return true;
        }
        if (plain.IsArray && value is Array items && plain.GetElementType() is { } element)
        {
            // Converts thing by thing into a new array: an object array holding 1 and 2 fits
            // int[], but one holding 1 and "a" fails at the second, and the half-filled array is
            // dropped.
            var fitted = Array.CreateInstance(element, items.Length);
            for (var i = 0; i < items.Length; i++)
            {
                // No honest game sends a list with a null in it.
                if (items.GetValue(i) is not { } given || !TryFit(given, element, out var item)) return false;
                fitted.SetValue(item, i);
            }
            fitting = fitted;
            return true;
        }
        return false;
    }

    /// <summary>Whether two values would travel as the same bytes.</summary>
    public static bool AreEqual(object? one, object? other) =>
        Equals(one, other) ||
        one is not null && other is not null && new PacketWriter().Value(one).Written.SequenceEqual(new PacketWriter().Value(other).Written);

    /// <summary>Whether a packed value is a list whose things have a type of the game's own.</summary>
    public static bool IsListOfOwn(ReadOnlySpan<byte> packed) => packed is [(byte)Kind.Array, (byte)Kind.Own, ..];

    /// <summary>The number that was packed, or null for any other value. Nothing else is built, however much somebody has packed.</summary>
    public static int? IntOf(ReadOnlySpan<byte> packed) => packed is [(byte)Kind.Int, ..] ? new PacketReader(packed[1..]).Int() : null;

    /// <summary>The text that was packed, or null for any other value.</summary>
    public static string? TextOf(ReadOnlySpan<byte> packed) => packed is [(byte)Kind.Text, ..] ? new PacketReader(packed[1..]).Text() : null;

    /// <summary>
    /// The first match decides. An enumeration counts as Int whatever its underlying type, object[]
    /// must be caught before the other arrays, and a registered type comes last, so registering a
    /// type that matches an earlier line doesn't change how it is written.
    /// </summary>
    private static Kind KindOf(Type type)
    {
        if (type == typeof(bool)) return Kind.Bool;
        if (type == typeof(byte)) return Kind.Byte;
        if (type == typeof(int) || type.IsEnum) return Kind.Int;
        if (type == typeof(long)) return Kind.Long;
        if (type == typeof(float)) return Kind.Float;
        if (type == typeof(double)) return Kind.Double;
        if (type == typeof(string)) return Kind.Text;
        if (type == typeof(Vector3)) return Kind.Vector3;
        if (type == typeof(Vector4)) return Kind.Vector4;
        if (type == typeof(Quaternion)) return Kind.Quaternion;
        if (typeof(IPlayerValue).IsAssignableFrom(type)) return Kind.Player;
        if (type == typeof(PropertyTable)) return Kind.Table;
        if (type == typeof(object[])) return Kind.Objects;
        if (type.IsArray) return Kind.Array;
        if (OwnTypes.ContainsKey(type)) return Kind.Own;
        throw new ArgumentException($"A {type.Name} cannot travel to other players.");
    }

    /// <summary>
    /// Gives the element type for a received array. Players fall to object, because the lookup
    /// returns plain objects and may return null; so do own types whose code isn't registered here.
    /// </summary>
    private static Type TypeOf(Kind kind) => kind switch
    {
        Kind.Bool => typeof(bool),
        Kind.Byte => typeof(byte),
        Kind.Int => typeof(int),
        Kind.Long => typeof(long),
        Kind.Float => typeof(float),
        Kind.Double => typeof(double),
        Kind.Text => typeof(string),
        Kind.Vector3 => typeof(Vector3),
        Kind.Vector4 => typeof(Vector4),
        Kind.Quaternion => typeof(Quaternion),
        Kind.Table => typeof(PropertyTable),
        _ => typeof(object),
    };

    private static void WriteBody(PacketWriter packet, Kind kind, object value)
    {
        switch (kind)
        {
            case Kind.Bool: packet.Bool((bool)value); break;
            case Kind.Byte: packet.Byte((byte)value); break;
            // Enumerations take the second way. One whose number doesn't fit an int, such as
            // 3000000000, throws an OverflowException.
            case Kind.Int: packet.Int(value is int number ? number : Convert.ToInt32(value, null)); break;
            case Kind.Long: packet.Long((long)value); break;
            case Kind.Float: packet.Float((float)value); break;
            case Kind.Double: packet.Double((double)value); break;
            case Kind.Text: packet.Text((string)value); break;
            case Kind.Vector3:
                var vector = (Vector3)value;
                packet.Float(vector.X).Float(vector.Y).Float(vector.Z);
                break;
            case Kind.Vector4:
                var four = (Vector4)value;
                packet.Float(four.X).Float(four.Y).Float(four.Z).Float(four.W);
                break;
            case Kind.Quaternion:
                var turn = (Quaternion)value;
                packet.Float(turn.X).Float(turn.Y).Float(turn.Z).Float(turn.W);
                break;
            case Kind.Player: packet.Int(((IPlayerValue)value).Number); break;
            case Kind.Table: WriteTable(packet, (PropertyTable)value); break;
            case Kind.Objects:
                var objects = (object?[])value;
                packet.UInt((uint)objects.Length);
                foreach (var item in objects) Write(packet, item);
                break;
            case Kind.Array: WriteArray(packet, (Array)value); break;
            // A blob carries its length, so a reader that doesn't know the code can still get past
            // the value.
            case Kind.Own: packet.Blob(OwnTypes[value.GetType()].Pack(value)); break;
        }
    }

    /// <summary>
    /// Writes the kind of the elements once and then bodies without kinds: the strings "a" and "b"
    /// travel as 14 for the array, 7 for text, the count 2 and the two texts.
    /// </summary>
    private static void WriteArray(PacketWriter packet, Array items)
    {
        var element = items.GetType().GetElementType()!;
        var kind = KindOf(element);
        if (kind is Kind.Array or Kind.Objects || items.Rank != 1) throw new ArgumentException("An array of arrays cannot travel; use an object array.");
        packet.Byte((byte)kind);
        if (kind == Kind.Own) packet.Byte(OwnTypes[element].Code);
        // The runtime also takes an array of a byte-based enumeration for a byte[]. Its kind is
        // Int, so the second test sends it on to the loop, as the reader expects.
        if (items is byte[] bytes && kind == Kind.Byte)
        {
            packet.Blob(bytes);
            return;
        }
        packet.UInt((uint)items.Length);
        // Bodies have no kind before them and so cannot say null. A missing text becomes an empty
        // one; any other gap throws.
        foreach (var item in items)
            WriteBody(packet, kind, item ?? (kind == Kind.Text ? "" : throw new ArgumentException("An array with a gap cannot travel.")));
    }

    private static object? Read(ref PacketReader packet, Func<int, object?>? players, int depth)
    {
        var kind = (Kind)packet.Byte();
        return ReadBody(ref packet, kind, kind == Kind.Own ? packet.Byte() : (byte)0, players, depth);
    }

    private static object? ReadBody(ref PacketReader packet, Kind kind, byte code, Func<int, object?>? players, int depth)
    {
        // The outermost value has depth 0 and what it holds has 1, so a value that comes here at
        // depth 8 is read and one at 9 is refused. This bounds the recursion, which the received
        // bytes steer.
        if (depth > DeepestNesting) throw new BadPacketException("Values are nested too deeply.");
        switch (kind)
        {
            case Kind.Null: return null;
            case Kind.Bool: return packet.Bool();
            case Kind.Byte: return packet.Byte();
            case Kind.Int: return packet.Int();
            case Kind.Long: return packet.Long();
            case Kind.Float: return packet.Float();
            case Kind.Double: return packet.Double();
            case Kind.Text: return packet.Text();
            case Kind.Vector3: return new Vector3(packet.Float(), packet.Float(), packet.Float());
            case Kind.Vector4: return new Vector4(packet.Float(), packet.Float(), packet.Float(), packet.Float());
            case Kind.Quaternion: return new Quaternion(packet.Float(), packet.Float(), packet.Float(), packet.Float());
            case Kind.Player:
                var number = packet.Int();
                // The number is read even without a lookup, so that the packet stands at the next
                // value.
                return players?.Invoke(number);
            case Kind.Table: return ReadTable(ref packet, players, depth + 1);
            case Kind.Objects:
                var objects = new object?[packet.Count(1)];
                for (var i = 0; i < objects.Length; i++) objects[i] = Read(ref packet, players, depth + 1);
                return objects;
            case Kind.Array: return ReadArray(ref packet, players, depth + 1);
            case Kind.Own:
                var bytes = packet.Blob().ToArray();
                return OwnCodes.GetValueOrDefault(code)?.TryUnpack(bytes);
            default: throw new BadPacketException($"There is no value of kind {kind}.");
        }
    }

    private static Array ReadArray(ref PacketReader packet, Func<int, object?>? players, int depth)
    {
        var kind = (Kind)packet.Byte();
        // WriteArray packs bytes as one blob, so they must branch off before a count is read.
        if (kind == Kind.Byte) return packet.Blob().ToArray();
        var code = kind == Kind.Own ? packet.Byte() : (byte)0;
        var element = kind == Kind.Own && OwnCodes.TryGetValue(code, out var own) ? own.Type : TypeOf(kind);
        var items = Array.CreateInstance(element, packet.Count(1));
        if (kind is Kind.Array or Kind.Objects or Kind.Null) throw new BadPacketException("An array of arrays.");
        // An own value that cannot be unpacked comes as null. SetValue then leaves null in an
        // array of a class, and the default value in an array of a struct.
        for (var i = 0; i < items.Length; i++) items.SetValue(ReadBody(ref packet, kind, code, players, depth), i);
        return items;
    }

    /// <summary>
    /// The depth is that of the values inside, not of the table: ReadBody has already added one.
    /// </summary>
    private static PropertyTable ReadTable(ref PacketReader packet, Func<int, object?>? players, int depth)
    {
        var table = new PropertyTable();
        for (var left = packet.Count(2); left > 0; left--)
        {
            var key = packet.Text();
            table[key] = Read(ref packet, players, depth);
        }
        return table;
    }

    private static void Skip(ref PacketReader packet, int depth)
    {
        var kind = (Kind)packet.Byte();
        // The code is dropped without a lookup, so types that nobody registered here can be
        // skipped too.
        if (kind == Kind.Own) packet.Byte();
        SkipBody(ref packet, kind, depth);
    }

    private static void SkipBody(ref PacketReader packet, Kind kind, int depth)
    {
        if (depth > DeepestNesting) throw new BadPacketException("Values are nested too deeply.");
        switch (kind)
        {
            case Kind.Null: break;
            case Kind.Bool or Kind.Byte: packet.Raw(1); break;
            // Steps over numbers that were written by Int, so Int and UInt must take up the same
            // bytes for this to stay in step.
            case Kind.Int or Kind.Player: packet.UInt(); break;
            case Kind.Float: packet.Raw(4); break;
            case Kind.Long or Kind.Double: packet.Raw(8); break;
            // Text is stepped over as a blob, as are the keys of tables below, which relies on
            // both having the same layout.
            case Kind.Text or Kind.Own: packet.Blob(); break;
            case Kind.Vector3: packet.Raw(12); break;
            // Four floats of 4 bytes each; the sizes here must match what WriteBody puts down.
            case Kind.Vector4 or Kind.Quaternion: packet.Raw(16); break;
            case Kind.Table:
                for (var left = packet.Count(2); left > 0; left--)
                {
                    packet.Blob();
                    Skip(ref packet, depth + 1);
                }
                break;
            case Kind.Objects:
                for (var left = packet.Count(1); left > 0; left--) Skip(ref packet, depth + 1);
                break;
            case Kind.Array:
                var element = (Kind)packet.Byte();
                // WriteArray produces none of these as elements. Null has no body at all, so a
                // count of them would go on without using up any bytes.
                if (element is Kind.Array or Kind.Objects or Kind.Null) throw new BadPacketException("An array of arrays.");
                if (element == Kind.Own) packet.Byte();
                // The elements have no kind of their own, hence SkipBody and not Skip. A byte
                // array passes through here as well, its blob taken as a count and single bytes.
                for (var left = packet.Count(1); left > 0; left--) SkipBody(ref packet, element, depth + 1);
                break;
            default: throw new BadPacketException($"There is no value of kind {kind}.");
        }
    }
}

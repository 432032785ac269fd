using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>Whose calls of a method count. Everybody else's are dropped.</summary>
public enum Caller
{
    Anyone,
    /// <summary>The player who was the room's master when he called.</summary>
    Master,
    /// <summary>The player who controlled the view when he called through it.</summary>
    Owner,
}

/// <summary>Lets other players call the method on their copy of this object, through its network view.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteAttribute(string? name = null) : Attribute
{
    /// <summary>The name that travels, when it is not the method's own.</summary>
    public string? Name => name;

    public Caller From { get; init; }

    /// <summary>The call makes this client call others in its turn. See <see cref="RoomClient.Answer"/>.</summary>
    public bool IsQuestion { get; init; }
}

/// <summary>Who called, when, and through which view. A remote method may take it as its last argument.</summary>
/// <param name="SentAt">Service time at which the call was sent, in seconds.</param>
/// <param name="FromMaster">Whether the sender was the master of the room at that time.</param>
/// <param name="FromOwner">Whether the sender controlled the view at that time.</param>
public readonly record struct CallInfo(RoomPlayer Sender, double SentAt, NetworkView View, bool FromMaster, bool FromOwner);

/// <summary>Who runs a remote call; a room player stands for himself.</summary>
public readonly record struct Receivers(CallReach Reach, RoomPlayer? Player = null)
{
    public static implicit operator Receivers(RoomPlayer player) => new(CallReach.One, player);
}

public static class To
{
    /// <summary>This client at once, before the call returns, then all others.</summary>
    public static readonly Receivers All = new(CallReach.All);

    /// <summary>As <see cref="All"/>, and everybody who joins later.</summary>
    public static readonly Receivers AllKept = new(CallReach.AllKept);
    public static readonly Receivers Others = new(CallReach.Others);

    /// <summary>Everybody in the one order that the service gives; this client too runs it when it comes back.</summary>
    public static readonly Receivers AllInOrder = new(CallReach.AllInOrder);
    public static readonly Receivers Master = new(CallReach.Master);
}

/// <summary>
/// A component whose state follows its owner's. Every tick the owner's copy is asked for it; the others read it in
/// the order of sending, though some may be missing.
/// </summary>
public interface IObserved
{
    /// <summary>The state to send now, or nothing. The bytes are copied before the next call.</summary>
    ReadOnlySpan<byte> WriteState();

    /// <param name="sentAt">Service time at which the state was sent, in seconds.</param>
    void ReadState(ReadOnlySpan<byte> state, double sentAt);
}

using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>
/// Ties a scene object to its copies on the other clients of the room. Calls and states go to whatever components
/// the object has at that moment.
/// </summary>
public sealed partial class NetworkView : Component
{
    private readonly List<IObserved> observed = [];
    private int id;
    /// <summary>When the newest state was sent that this copy has read.</summary>
    private double newestSentAt;

    public RoomClient Client { get; init; } = RoomClient.Current;

    /// <summary>The same on all clients: fixed for an object of a scene, otherwise reserved by the player who brings it.</summary>
    public int Id
    {
        get => id;
        set
        {
            if (id != 0) Client.Unregister(this);
            id = value;
            newestSentAt = 0;
            if (id != 0) Client.Register(this);
        }
    }

    /// <summary>What the object was made with, for its components to read.</summary>
    public object?[] Data { get; set; } = [];

    /// <summary>Whether the object came with the scene, on every client.</summary>
    public bool IsOfScene => ViewIds.PlayerOf(id) == 0;

    /// <summary>The owner's number in the room, also after he has left; 0 for an object of the scene that nobody took over.</summary>
    public int OwnerNumber => Client.Room?.Owners.TryGetValue(id, out var owner) == true ? owner : ViewIds.PlayerOf(id);

    /// <summary>The player who owns the object, also after he has left; none for an object of the scene that nobody took over.</summary>
    public RoomPlayer? Owner => OwnerNumber is var number and not 0 ? Client.Room?.PlayerNumbered(number) : null;

    /// <summary>Whether this client decides what the object does. The master also decides for objects that have no owner, or whose owner has left.</summary>
    public bool IsMine => IsControlledBy(Client.LocalPlayer);

    /// <summary>Gives the object to another player.</summary>
    public void HandOver(RoomPlayer player) => Client.HandOver(this, player);

    /// <summary>Calls a remote method by the name that travels. The typed forms read better.</summary>
    public void Call(Receivers to, string name, params object?[] arguments) => Client.Call(this, to, name, arguments);

    internal bool IsControlledBy(RoomPlayer player)
    {
        var owner = OwnerNumber;
        if (owner == player.Number) return true;
        return player.IsMaster && Client.Room?.Find(owner) is null;
    }

    internal void Receive(string name, object?[] arguments, in CallInfo info)
    {
        var received = false;
        var components = Object.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (RemoteMethods.Of(component.GetType()).Find(name, arguments, info, out var fitted) is not { } method) continue;
            received = true;
            if (!MayCall(method.From, info))
            {
                Client.NoteDropped(name, info.Sender, $"he may not call it on {Object}");
                continue;
            }
            if (method.IsQuestion) Answer(method, component, fitted, info.Sender);
            else Run(method, component, fitted);
        }
        if (!received) Client.NoteDropped(name, info.Sender, $"nothing on {Object} takes it with {arguments.Length} such arguments");
    }

    /// <summary>Each component's state in a part of its own, so that one that skips its part does not confuse the next.</summary>
    internal void WriteStates(PacketWriter packet)
    {
        FindObserved();
        for (var i = 0; i < observed.Count; i++)
        {
            var state = observed[i].WriteState();
            if (state.Length > 0) packet.Byte((byte)i).Blob(state);
        }
    }

    internal void ReadStates(ref PacketReader message, double sentAt)
    {
        // Datagrams overtake each other; an older state is of no use any more.
        if (sentAt <= newestSentAt) return;
        newestSentAt = sentAt;
        FindObserved();
        while (message.Left > 0)
        {
            var part = message.Byte();
            var state = message.Blob();
            if (part < observed.Count) observed[part].ReadState(state, sentAt);
        }
    }

    private void Answer(RemoteMethod method, Component on, object?[] arguments, RoomPlayer asker) =>
        Client.Answer(asker, (on, method), () => Run(method, on, arguments));

    private static void Run(RemoteMethod method, Component on, object?[] arguments)
    {
        if (on.IsDestroyed) return;
        try
        {
            method.Invoke(on, arguments);
        }
        catch (Exception fault)
        {
            Log.Fault(fault, on);
        }
    }

    private static bool MayCall(Caller from, in CallInfo info) => from switch
    {
        Caller.Master => info.FromMaster,
        Caller.Owner => info.FromOwner,
        _ => true,
    };

    private void FindObserved()
    {
        observed.Clear();
        for (var i = 0; i < Object.Components.Count; i++)
            if (Object.Components[i] is IObserved component) observed.Add(component);
    }
}

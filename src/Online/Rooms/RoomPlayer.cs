using Orvo.Contract.Rooms;

namespace Orvo.Online.Rooms;

/// <summary>A player of the room. The object stays the same while the room lasts, also when he drops out and comes back.</summary>
public sealed class RoomPlayer : IPlayerValue
{
    private readonly RoomClient client;

    internal RoomPlayer(RoomClient client, int number)
    {
        this.client = client;
        Number = number;
        Shared = new SharedKeys(Properties);
    }

    /// <summary>Given in the order of joining, from 1, and never to anybody else.</summary>
    public int Number { get; internal set; }

    /// <summary>The player's id on the backend.</summary>
    public string UserId { get; internal set; } = "";
    public string Name { get; internal set; } = "";
    public bool IsLocal => this == client.LocalPlayer;
    public bool IsMaster => client.Room?.Master == this;

    /// <summary>He dropped out, and the room still waits for him.</summary>
    public bool IsInactive { get; internal set; }

    /// <summary>This client's copy of the player's table. What is written into it is not sent.</summary>
    public PropertyTable Properties { get; } = [];

    internal SharedKeys Shared { get; }

    /// <summary>
    /// Changes the given keys for everybody, here at once. A null removes its key. In another player's table only few keys may be changed: see
    /// <see cref="TableRights"/>.
    /// </summary>
    public void SetProperties(PropertyTable changes) => client.SetPlayerProperties(this, changes);

    /// <inheritdoc cref="Room.Change"/>
    public Task<bool> Change<T>(string key, Func<T?, T?> change) => client.Change(this, key, change);

    public void SetProperty(string key, object? value) => SetProperties(new PropertyTable { [key] = value });

    public override string ToString() => $"{Number} {Name}";
}

using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Machines;

/// <summary>A plate in the road that cars press.</summary>
public sealed class Trigger : Activatable
{
    private readonly RoomClient room = RoomClient.Current;
    // A car has several shells.
    private readonly List<Collider> pressing = [];

    public enum OperationMode
    {
        /// <summary>On while a car stands on it.</summary>
        Contactor,
        /// <summary>Every car that comes switches it. The master of the room counts them: whoever counted one more would have it the other way round.</summary>
        Toggle,
    }

    public OperationMode operationMode { get; set; }

    /// <summary>A car switches it off, and it is on otherwise.</summary>
    public bool invertState { get; set; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (CarTag.GetCarTagFromCollider(other) is null) return;
        var isFirst = pressing.TrueForAll(part => part.Body != other.Body);
        pressing.Add(other);
        if (operationMode == OperationMode.Contactor) IsActive = !invertState;
        else if (isFirst && room is not { InRoom: true, LocalPlayer.IsMaster: false }) IsActive = !IsActive;
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (pressing.Remove(other) && pressing.Count == 0 && operationMode == OperationMode.Contactor) IsActive = invertState;
    }
}

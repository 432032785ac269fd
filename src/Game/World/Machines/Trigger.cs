using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Machines;

/// <summary>A plate in the road that cars press.</summary>
public sealed class Trigger : Activatable
{
    private readonly RoomClient room = RoomClient.Current;
    // The colliders that touch the plate: a car has several.
    private readonly List<Collider> pressing = [];

    public enum OperationMode
    {
        /// <summary>On while a car stands on it.</summary>
        Contactor,
        /// <summary>Each car that comes switches it on or off. Only the room's master counts, so that all see the same.</summary>
        Toggle,
    }

    public OperationMode operationMode { get; set; }

    /// <summary>Whether a car switches a contactor off, and not on.</summary>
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

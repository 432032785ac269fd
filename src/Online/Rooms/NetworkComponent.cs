namespace Orvo.Online.Rooms;

/// <summary>A component of an object that has copies on other clients.</summary>
public abstract class NetworkComponent : Component
{
    private NetworkView? view;

    /// <summary>The network view of this object, or of the nearest one above it.</summary>
    public NetworkView View => view.Alive() ?? (view = Object.GetInParents<NetworkView>()
        ?? throw new InvalidOperationException($"{Object} has no network view."));

    public bool IsMine => View.IsMine;
    public RoomPlayer? Owner => View.Owner;
}

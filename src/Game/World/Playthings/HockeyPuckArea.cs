using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Props;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Playthings;

/// <summary>Brings the puck back to its spot when it leaves this area, or when it enters. Only the room's master does so.</summary>
public sealed class HockeyPuckArea : Component
{
    public SharedBody Puck { get; set; } = null!;
    public TRS StartPointHockeyPuck { get; set; } = new();

    /// <summary>Whether the puck is brought back when it leaves the area.</summary>
    public bool onExit { get; set; }
    /// <summary>Whether the puck is brought back, with a cheer, when it enters the area: so for a goal.</summary>
    public bool onEnter { get; set; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!onEnter || other.Object != Puck.Object) return;
        Sound.Play("event:/Games/Cheer", Transform.Position);
        Respawn();
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (onExit && other.Object == Puck.Object) Respawn();
    }

    private void Respawn()
    {
        if (Puck.View.Client.LocalPlayer.IsMaster) Puck.Put(StartPointHockeyPuck.position, StartPointHockeyPuck.rotation);
    }
}

using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Props;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Playthings;

/// <summary>Brings the puck back to its spot when it leaves a place, or gets into one. The room's master does it, and all others see it there.</summary>
public sealed class HockeyPuckArea : Component
{
    public SharedBody Puck { get; set; } = null!;
    public TRS StartPointHockeyPuck { get; set; } = new();

    /// <summary>Which way across the border brings it back.</summary>
    public bool onExit { get; set; }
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

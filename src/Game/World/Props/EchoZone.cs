using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.World.Props;

/// <summary>The sound of a tunnel or a car park: engines echo from its walls, and the world outside is far away.</summary>
[OnMaps("echo")]
public sealed class EchoZoneDesign : MapThing
{
    /// <summary>What everything sounds like inside; one of "event:/Rooms".</summary>
    public string Room = "event:/Rooms/Tunnel";

    /// <summary>Boxes that stand on the ground, with their sizes.</summary>
    public List<TRS> Zones = [];

    protected override void Build(SceneObject thing)
    {
        var echo = thing.Add<SoundEmitter>(echo => echo.Event = Room);
        var triggers = Zones.Select(zone =>
        {
            var part = new SceneObject("Zone", thing);
            part.Transform.SetPose(zone.position, zone.rotation);
            Vector3 size = zone.scale;
            part.Add<BoxCollider>(box => (box.IsTrigger, box.Size, box.Center) = (true, size, new Vector3(0, size.Y / 2, 0)));
            return part.Add<AmbienceTrigger>();
        });
        thing.Add<AmbientController>(sound => (sound.Triggers, sound.UseReverb, sound.ReverbEmitter) = ([.. triggers], true, echo));
    }
}

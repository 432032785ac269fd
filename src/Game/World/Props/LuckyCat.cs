/*
 * Builds a solid cat whose head and paw are child objects. Trigger events from the sphere on the
 * head tell LookAtPlayerInZoneSmoothReturn when to face the camera and when to turn back. The paw
 * needs no such events, as it works out its angle afresh from MapClock in each frame.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Props;

/// <summary>A cat that waves for luck, and looks at whoever stops by.</summary>
[OnMaps("lucky cat", GameType.FreeRoam)]
public sealed class LuckyCatDesign : MapThing
{
    private const float Zone = 16;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "LuckyBody").Levels = [new DetailLevel(260, null)];
        // The centre is at half the height, so the box stands on the thing's origin.
        thing.Add<BoxCollider>(static body => (body.Size, body.Center) = (new Vector3(2.6f, 4.6f, 2.4f), new Vector3(0, 2.3f, 0)));
        var head = Part("LuckyHead", new Vector3(0, 3.35f, 0.1f));
        // While the player's car is in this zone, the head turns to him.
        head.Add<SphereCollider>(static zone => (zone.IsTrigger, zone.Radius) = (true, Zone));
        head.Add<LookAtPlayerInZoneSmoothReturn>();
        Part("LuckyPaw", new Vector3(1.12f, 2.6f, 0.35f)).Add<WavingPaw>();

        SceneObject Part(string shape, Vector3 place)
        {
            var part = new SceneObject(shape, thing);
            part.Transform.LocalPosition = place;
            PartyLooks.Put(part, shape).Levels = [new DetailLevel(260, null)];
            return part;
        }
    }

    private sealed class WavingPaw : Component
    {
        private const float Period = 1.6f;

        /// <summary>
        /// The pitch swings around 22 degrees by at most 26, so it stays between -4 and 48.
        /// </summary>
        protected override void OnFrame() => Transform.LocalRotation = Maths.FromAngles(22 + 26 * MathF.Sin(MapClock.Share(Period) * MathF.Tau), 0, 0);
    }
}

using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Props;

/// <summary>The door of a house where people dance. It stands in the wall behind its place, and opens for whoever comes near.</summary>
[OnMaps("club door")]
public sealed class ClubDoorDesign : MapThing
{
    /// <summary>How many metres behind the given place the wall may be.</summary>
    private const float FarthestWall = 14;
    /// <summary>How many metres the door stands out from the wall.</summary>
    private const float Skin = 0.02f;
    private const float LeafWidth = 1.15f, Near = 11, Dancers = 5;
    private static readonly Color[] Clothes = [Color.Hex("#4A1238"), Color.Hex("#2A1450"), Color.Hex("#5A1A28")];

    protected override void Build(SceneObject thing)
    {
        var (place, street) = (thing.Transform.Position, thing.Transform.Forward);
        if (PhysicsWorld.Ray(place + 1.4f * Vector3.UnitY, -street, FarthestWall, out var wall))
            thing.Transform.SetPose((wall.Point + wall.Normal * Skin) with { Y = place.Y }, Maths.LookRotation(wall.Normal with { Y = 0 }));
        PartyLooks.Put(thing, "ClubDoor").Levels = [new DetailLevel(130, null)];
        // The dancers are squeezed flat, so that none reaches through the door.
        var room = new SceneObject("Room", thing);
        room.Transform.LocalPosition = new Vector3(0, 0.16f, 0.18f);
        room.Transform.LocalScale = new Vector3(1, 1, 0.15f);
        for (var i = 0; i < Dancers; i++)
        {
            var dancer = Part(room, "ClubDancer", new Vector3((i - (Dancers - 1) / 2) * 0.46f, 0, i % 2 * 0.2f));
            dancer.Tint = Clothes[i % Clothes.Length];
            dancer.Object.Add<RandomAnimation>(dance => dance.Jump = 0.7f);
        }
        Transform[] leaves = [.. new[] { -1, 1 }.Select(side => Part(thing, side < 0 ? "ClubLeafLeft" : "ClubLeafRight", Vector3.Zero).Transform)];
        var lamp = Part(thing, "ClubLamp", new Vector3(0, 3.83f, 0.3f));
        lamp.Transform.LocalScale = new Vector3(0.85f);
        lamp.Object.Add<LightFlicker>(flicker => (flicker.Glass, flicker.MinIntensity, flicker.FlickerSpeed) = (lamp, 0.1f, 7));

        var music = thing.Add<NearbySound>(static sound => sound.Event = "event:/Places/Club");
        var doors = thing.Add<ClownBoxController>(box =>
        {
            (box.OpensIn, box.ClosesIn, box.PlayDistance) = (0.7f, 1.1f, 40);
            (box.OpenMoments, box.CloseMoments) = ([(0, "Slide")], [(1, "Slide")]);
            box.AnimationEvents = [new AnimationEventHandler("Slide", "event:/Places/Slide")];
            box.Pose = share =>
            {
                // The leaves slide behind the frame. The wider they stand, the more of the music is heard.
                for (var i = 0; i < leaves.Length; i++) leaves[i].LocalPosition = new Vector3((i * 2 - 1) * LeafWidth * 0.92f * Maths.Smooth(share), 0, 0);
                music.Set("Open", share);
            };
        });
        var before = new SceneObject("Before the door", thing);
        before.Transform.LocalPosition = new Vector3(0, 1, Near / 2);
        before.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Size) = (true, new Vector3(Near, 2, Near)));
        before.Add<CustomTriggerZone>(zone =>
        {
            zone.OnTriggerEnterEvent += doors.Open;
            zone.OnTriggerExitEvent += doors.Close;
        });
    }

    private static MeshRenderer Part(SceneObject thing, string shape, Vector3 place)
    {
        var part = new SceneObject(shape, thing);
        part.Transform.LocalPosition = place;
        var drawn = PartyLooks.Put(part, shape);
        (drawn.Levels, drawn.Shadows) = ([new DetailLevel(60, null)], Shadows.Off);
        return drawn;
    }
}

/*
 * Builds the spot where a driver changes the colour of his lights, which MatchSetter adds only
 * when the plan names a place for it. Make creates a root object with a trigger zone and a camera,
 * then hands the camera, ring and bulb to the LightUIManager on that root. Ring and Bulb shape
 * their meshes in Clay, and Hang turns these into scene objects.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Car.Performance;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>Marks the place where a driver picks the colour of his lights: all colours in a ring on the ground, and a bulb over it.</summary>
internal static class LightStop
{
    private const int Colors = 36;
    private const float Radius = 4.2f;

    private static readonly Material Glow = new("Unlit/Color") { Name = "Light stop" }, Shine = new("Unlit/Additive") { Name = "Light stop" };

    public static LightUIManager Make(Vector3 place, SceneObject parent)
    {
        var stop = new SceneObject("Light stop", parent);
        stop.Transform.Position = place;
        // Size counts the full width, so the zone reaches 2.1 m from the middle to each side,
        // inside the ring at 4.2 m. The centre at half the height puts its floor on the ground.
        stop.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Size, zone.Center) = (true, new Vector3(Radius, 3, Radius), new Vector3(0, 1.5f, 0)));
        // The camera stands in front of the left headlamp, so that both lamps are seen.
        var shot = new SceneObject("Shot", stop).Add<VirtualCamera>(static shot =>
            (shot.Priority, shot.FollowOffset, shot.FieldOfView, shot.Damping) = (5, new Vector3(-3.4f, 1.5f, 7), 42, 0.2f));
        return stop.Add<LightUIManager>(manager => (manager.cameraLight, manager._circle, manager._sprite) = (shot, Ring(stop), Bulb(stop)));
    }

    private static SceneObject Ring(SceneObject stop)
    {
        var ring = new Clay();
        for (var i = 0; i < Colors; i++)
        {
            // Without the cast, whole-number division would give 0 for every tile. Tile 9 gets
            // 0.25: a quarter of the hues, at 90 degrees.
            var share = i / (float)Colors;
            ring.At(Vector3.Zero, 360 * share).Box("#" + Color.FromHsv(share, 0.85f, 1).ToHex(), new Vector3(0, 0.03f, Radius), new Vector3(0.62f, 0.04f, 0.3f));
        }
        return Hang("Ring", ring, Glow, stop);
    }

    private static SceneObject Bulb(SceneObject stop)
    {
        const float Height = 4.2f;
        var bulb = new Clay().Ball("#FFE9A8", new Vector3(0, Height, 0), new Vector3(0.55f, 0.6f, 0.55f), 18)
            .Post("#FFE9A8", new Vector3(0, Height - 0.8f, 0), 0.24f, 0.45f, 14, 0.42f)
            .Post("#8C97A6", new Vector3(0, Height - 1.1f, 0), 0.22f, 0.32f, 14);
        var sign = Hang("Bulb", bulb, Glow, stop);
        // Hang gives all parts one material, so the additive halo is hung separately, under the
        // sign, and belongs to the returned object.
        Hang("Halo", new Clay().Ball("#3A2C10", new Vector3(0, Height, 0), new Vector3(1), 20), Shine, sign);
        return sign;
    }

    private static SceneObject Hang(string name, Clay clay, Material material, SceneObject parent)
    {
        var thing = new SceneObject(name, parent);
        foreach (var (_, mesh) in clay.Parts)
            new SceneObject("Part", thing).Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) = (mesh, material, Shadows.Off));
        return thing;
    }
}

using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Props;

/// <summary>Buoys that mark a fairway, or boats at their moorings: they ride on the waves.</summary>
[OnMaps("afloat")]
public sealed class AfloatDesign : MapThing
{
    /// <summary>"Buoy", "Rowboat" or "Duck".</summary>
    public string Shape = "Buoy";

    public List<TRS> Places = [];

    protected override void Build(SceneObject thing)
    {
        foreach (var place in Places)
        {
            var hull = new SceneObject(Shape, thing);
            hull.Transform.SetPose(place.position, place.rotation);
            PartyLooks.Put(hull, Shape).Levels = [new DetailLevel(Shape == "Buoy" ? 420 : 260, null)];
            hull.Add<WaterFloat>(afloat => (afloat.AngleX, afloat.AngleZ) = Shape == "Buoy" ? (9, 7) : (3, 5));
            if (Shape != "Buoy") continue;
            var lamp = new SceneObject("Lamp", hull);
            lamp.Transform.LocalPosition = new Vector3(0, 2.35f, 0);
            var glass = PartyLooks.Put(lamp, "BuoyLamp");
            (glass.Levels, glass.Shadows) = ([new DetailLevel(420, null)], Shadows.Off);
            lamp.Add<GlowPulse>(static glow => (glow.ScaleAmplitude, glow.PulseSpeed, glow.MinAlpha) = (0.45f, 2.4f, 1));
        }
    }
}

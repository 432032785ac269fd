/*
 * Builds a jar for each entry of Jars. Fill puts the lid, collider and body on the jar object
 * itself, and hangs the juice and the glass below it, so that both move along with the body.
 * Liquid then sways the juice from the movement it measures on its own object.
 */
using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Props;

namespace Orvo.Game.World.Props;

/// <summary>Lemonade in jars as high as a child. They slosh when a car pushes them, roll when it hits them, and stand there again later.</summary>
[OnMaps("juice jars", GameType.FreeRoam)]
public sealed class JuiceJarDesign : MapThing
{
    private const float Radius = 0.52f, Height = 1.2f, Weight = 60;
    private static readonly (Color Juice, Color Top)[] Kinds =
        [(Color.Hex("#F28C1E"), Color.Hex("#FFC25A")), (Color.Hex("#D82E5A"), Color.Hex("#FF8AA6")), (Color.Hex("#5BB82E"), Color.Hex("#B6EE7C")), (Color.Hex("#2E9BD8"), Color.Hex("#8ADCFF"))];

    public List<TRS> Jars = [];

    protected override void Build(SceneObject thing)
    {
        // The colours come round again: with four kinds, the fifth jar looks like the first. An
        // empty list builds nothing.
        for (var i = 0; i < Jars.Count; i++) Fill(new SceneObject("Jar", thing), Jars[i], Kinds[i % Kinds.Length]);
    }

    private static void Fill(SceneObject jar, TRS place, (Color Juice, Color Top) kind)
    {
        jar.Transform.SetPose(place.position, place.rotation);
        PartyLooks.Put(jar, "JarLid").Levels = [new DetailLevel(120, null)];
        var juice = new SceneObject("Juice", jar);
        // The renderer and its mesh must be here before Liquid starts, as it looks them up on this
        // same object.
        juice.Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material, drawn.Levels) = (Assets.Load<Mesh>("Party/JarRoom"),
            new Material("Liquid").Set("_Color", kind.Juice).Set("_TopColor", kind.Top), [new DetailLevel(90, null)]));
        // 0.22 of the height above the middle, so an upright jar is filled to 72 percent of the
        // mesh's height.
        juice.Add<Liquid>(static juice => juice.PlanePosition = new Vector3(0, 0.22f, 0));
        new SceneObject("Glass", jar).Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Material, drawn.Shadows, drawn.Levels) =
            (Assets.Load<Mesh>("Party/JarGlass"), new Material("Glass").Set("_Color", new Color(0.8f, 0.9f, 0.95f, 0.08f)), Shadows.Off, [new DetailLevel(90, null)]));
        jar.Add<BoxCollider>(static hull => (hull.Size, hull.Center, hull.Surface) =
            (new Vector3(1.7f * Radius, Height, 1.7f * Radius), new Vector3(0, Height / 2, 0), Surface.Named("Metal")));
        // The centre of mass lies at 0.48 m, below the collider's middle at 0.6 m, which makes the
        // jar harder to tip over.
        jar.Add<Body>(static body => (body.Mass, body.CenterOfMass) = (Weight, new Vector3(0, Height * 0.4f, 0)));
        jar.Add<CollisionHandler>(static hit => (hit.ResetOnLowVelocity, hit.CrashSound) = (true, false));
        jar.Add<Splinters>(static made => made.Material = "Glass");
    }
}

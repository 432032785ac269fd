using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Shows;

/// <summary>A wall of lamps on two posts. It faces the way its place does.</summary>
[OnMaps("screen", GameType.FreeRoam)]
public sealed class ScreenDesign : MapThing
{
    /// <summary>Metres from the ground to the lowest lamp, and the size of the lit part.</summary>
    private const float Foot = 3.4f, Width = 9.7f, Height = 4.7f;

    /// <summary>Whether a sign wanders from edge to edge, instead of a film.</summary>
    public bool Bounces;

    /// <summary>1 for a screen 10 m wide, 2 for one of twice that size.</summary>
    public float Size = 1;

    protected override void Build(SceneObject thing)
    {
        thing.Transform.LocalScale = new Vector3(Size);
        PartyLooks.Put(thing, "Screen").Levels = [new DetailLevel(500, null)];
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            thing.Add<BoxCollider>(post => (post.Size, post.Center) = (new Vector3(0.6f, Foot, 0.6f), new Vector3(side * 3.6f, Foot / 2, -0.4f)));
        thing.Add<BoxCollider>(static wall => (wall.Size, wall.Center) = (new Vector3(10, 5, 0.5f), new Vector3(0, Foot + Height / 2, -0.3f)));
        var lit = new SceneObject("Lamps", thing);
        lit.Transform.LocalPosition = new Vector3(0, Foot + Height / 2, 0);
        lit.Transform.LocalRotation = Maths.FromAngles(0, 180, 0);
        lit.Add<MeshRenderer>(lamps => (lamps.Mesh, lamps.Material, lamps.Shadows, lamps.Levels) =
            (Shapes.Quad(Width, Height), new Material(Bounces ? "Screen/Logo" : "Screen") { Name = "Screen" }, Shadows.Off, [new DetailLevel(500, null)]));
        if (Bounces) lit.Add<BouncingLogo>();
        else lit.Add<DisplayManager>(static film => (film.BackgroundFrames, film.AnimationFrames) = (Frames("Back", 2), Frames("Film", 4)));
    }

    private static Texture[] Frames(string name, int count) =>
        [.. Enumerable.Range(0, count).Select(i => Assets.Load<Texture>($"Screens/{name}{i}")).OfType<Texture>()];
}

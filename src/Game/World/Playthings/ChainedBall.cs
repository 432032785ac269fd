using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Playthings;

/// <summary>A heavy ball that hangs on a chain from a frame, and swings when a car drives into it.</summary>
[OnMaps("chained ball")]
public sealed class ChainedBallDesign : MapThing
{
    private const float Height = 8, HalfWidth = 4.5f, Radius = 1, Weight = 450, OffGround = 0.35f;

    /// <summary>Whether the ball swings by itself.</summary>
    public bool UseSway;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "Gallows").Levels = [new DetailLevel(300, null)];
        foreach (var end in (ReadOnlySpan<int>)[-1, 1])
            new SceneObject("Post", thing).Add<BoxCollider>(post => (post.Size, post.Center) = (new Vector3(0.6f, Height, 0.6f), new Vector3(end * HalfWidth, Height / 2, 0)));
        var ball = new SceneObject("Ball", thing);
        ball.Transform.LocalPosition = (Radius + OffGround) * Vector3.UnitY;
        PartyLooks.Put(ball, "IronBall").Levels = [new DetailLevel(300, null)];
        ball.Add<SphereCollider>(static round => (round.Radius, round.Surface) = (Radius, Surface.Named("Metal")));
        ball.Add<Body>(static body => (body.Mass, body.LinearDamping, body.AngularDamping) = (Weight, 0.12f, 0.6f));
        ball.Add<SpringJoint>(chain =>
        {
            (chain.Anchor, chain.ConnectedAnchor) = (Radius * Vector3.UnitY, thing.Transform.PointToWorld(new Vector3(0, Height, 0)));
            chain.Length = Height - 2 * Radius - OffGround;
        });
        thing.Add<ChainedBall>().UseSway = UseSway;
    }
}

/// <summary>Draws the ball's chain, and lets the ball sway.</summary>
public sealed class ChainedBall : Component
{
    /// <summary>How strongly the ball is pushed, in newtons for each kilogram, and how quickly it swings, in radians a second.</summary>
    private const float SwayAmplitude = 0.5f, SwayFrequency = 1.25f;

    private SpringJoint joint = null!;
    private Body body = null!;
    private Transform line = null!;
    private float time;

    public bool UseSway { get; set; }

    protected override void OnStart()
    {
        joint = Object.FirstInChildren<SpringJoint>()!;
        body = joint.Object.Get<Body>()!;
        line = new SceneObject("Chain", Object).Transform;
        PartyLooks.Put(line.Object, "Chain").Levels = [new DetailLevel(160, null)];
    }

    // Runs in physics steps, so that the ball swings as far on a slow computer as on a fast one.
    protected override void OnPhysicsStep()
    {
        if (!UseSway) return;
        time += Clock.PhysicsStep;
        body.Push(Transform.Forward * (MathF.Sin(time * SwayFrequency) * SwayAmplitude), PushMode.Acceleration);
    }

    protected override void OnLateFrame()
    {
        var (from, to) = (joint.ConnectedAnchor, joint.Transform.PointToWorld(joint.Anchor));
        var span = to - from;
        var length = span.Length();
        // The chain's shape hangs down from its place and is a metre long.
        line.SetPose(from, Maths.LookRotation(Vector3.Cross(span, Transform.Right), -span));
        line.LocalScale = new Vector3(1, length, 1);
    }
}

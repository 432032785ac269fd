using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Props;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Football;

/// <summary>A pitch with two goals.</summary>
[OnMaps("football", GameType.Event)]
public sealed class FootballDesign : MiniGameDesign
{
    /// <summary>Metres between the posts, below the bar, and behind the line.</summary>
    public const float GoalWidth = 16, GoalHeight = 6, GoalDepth = 5;

    /// <summary>The goals on their lines, facing the pitch, that of the first side first.</summary>
    public List<TRS> Goals = [];

    /// <summary>The shared ball, where it is kicked off.</summary>
    public MapThing Ball = null!;

    protected override BaseMiniGame AddRules(SceneObject thing) => thing.Add<BeachFootballMiniGame>();

    /// <summary>A goal with its posts, its bar and its net.</summary>
    /// <param name="side">0 is red, 1 is blue.</param>
    public static SceneObject PutGoal(SceneObject parent, TRS place, int side)
    {
        var goal = new SceneObject("Goal", parent);
        goal.Transform.SetPose(place.position, place.rotation);
        PartyLooks.Put(goal, side == 0 ? "GoalRed" : "GoalBlue");
        foreach (var end in (ReadOnlySpan<int>)[-1, 1])
        {
            Wall("Post", new Vector3(0.4f, GoalHeight, 0.4f), new Vector3(end * GoalWidth / 2, GoalHeight / 2, 0));
            Wall("Net", new Vector3(0.2f, GoalHeight, GoalDepth), new Vector3(end * GoalWidth / 2, GoalHeight / 2, -GoalDepth / 2));
        }
        Wall("Bar", new Vector3(GoalWidth, 0.4f, 0.4f), new Vector3(0, GoalHeight, 0));
        Wall("Net", new Vector3(GoalWidth, 0.2f, GoalDepth), new Vector3(0, GoalHeight, -GoalDepth / 2));
        Wall("Net", new Vector3(GoalWidth, GoalHeight, 0.2f), new Vector3(0, GoalHeight / 2, -GoalDepth));
        return goal;

        void Wall(string name, Vector3 size, Vector3 center) => new SceneObject(name, goal).Add<BoxCollider>(wall => (wall.Size, wall.Center) = (size, center));
    }

    /// <summary>Whether all of the ball is behind the line.</summary>
    public static bool IsIn(TRS goal, Vector3 place)
    {
        var own = Vector3.Transform(place - goal.position, Quaternion.Inverse(goal.rotation));
        return MathF.Abs(own.X) < GoalWidth / 2 && own.Y < GoalHeight && own.Z < -SharedBallDesign.Radius && own.Z > -2 * GoalDepth;
    }

    protected override void Furnish(SceneObject thing)
    {
        for (var side = 0; side < Goals.Count; side++) PutGoal(thing, Goals[side], side);
        Ball.Stand(thing);
    }
}

/// <summary>A large ball that all see alike, and which cars push about.</summary>
[OnMaps("shared ball", GameType.Event, GameType.FreeRoam)]
public sealed class SharedBallDesign : MapThing
{
    public const float Radius = 1.6f;

    private const float Weight = 55;

    protected override void Build(SceneObject thing)
    {
        var leather = Surface.Named("Leather");
        leather.Bounce = 0.72f;
        thing.Transform.Position += Radius * Vector3.UnitY;
        PartyLooks.Put(thing, "Football").Levels = [new DetailLevel(45, Assets.Load<Mesh>("Party/FootballFar"))];
        thing.Add<SphereCollider>(round => (round.Radius, round.Surface) = (Radius, leather));
        thing.Add<Body>(static body => (body.Mass, body.LinearDamping, body.AngularDamping, body.Fast) = (Weight, 0.12f, 0.35f, true));
        thing.Add<NetworkView>(view => view.Id = ViewId);
        thing.Add<SharedBody>();
    }
}

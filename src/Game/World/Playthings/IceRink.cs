using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Props;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Playthings;

/// <summary>Ice between boards, with a goal at each end and a puck that cars can push. Cars drive in through gaps in the long sides.</summary>
[OnMaps("ice rink", GameType.FreeRoam)]
public sealed class IceRinkDesign : MapThing
{
    private const float HalfLength = 30, HalfWidth = 15, Corner = 7, HalfGap = 5;
    private const float BoardHeight = 1.1f, BoardWidth = 0.3f, Thickness = 0.06f, Sight = 400;

    /// <summary>Metres from the middle to the goal lines, and the size of the goals.</summary>
    private const float GoalLine = 24, GoalWidth = 8, GoalHeight = 2.6f, GoalDepth = 2.6f;

    public MapThing Puck = null!;

    protected override void Build(SceneObject thing)
    {
        var ice = Surface.Named("Ice");
        ice.Friction = 0.02f;
        PartyLooks.Put(thing, "Rink").Levels = [new DetailLevel(Sight, null)];
        var floor = new SceneObject("Ice", thing);
        // A plate within the boards: each of its corners lies once on the surface and once a metre below the ground.
        Vector3[] corners =
        [
            .. Boards().SelectMany(static board => new[] { board.From, board.To }).Distinct()
                .SelectMany(static corner => new[] { Thickness, -1 }, static (corner, y) => new Vector3(corner.X, y, corner.Y)),
        ];
        floor.Add<MeshCollider>(sheet => (sheet.Mesh, sheet.Convex, sheet.Surface) = (new Mesh { Positions = corners }, true, ice));
        foreach (var (from, to) in Boards()) PutBoard(thing, from, to);

        var puck = Puck.Stand(thing).Get<SharedBody>()!;
        var start = new TRS(puck.Transform, localSpace: false);
        Probes.Add("rink.puck", () => Vector3.Distance(puck.Transform.Position, start.position));
        // The puck comes back to its start when it leaves the field, and after a goal.
        AddArea("Field", new Vector3(2 * HalfWidth, 4, 2 * HalfLength), 2 * Vector3.UnitY).onExit = true;
        foreach (var (end, look) in new[] { (-1, "HockeyGoalRed"), (1, "HockeyGoalBlue") })
        {
            var goal = new SceneObject("Goal", thing);
            goal.Transform.LocalPosition = new Vector3(0, Thickness, end * GoalLine);
            goal.Transform.LocalRotation = Maths.FromAngles(0, end > 0 ? 180 : 0, 0);
            PartyLooks.Put(goal, look).Levels = [new DetailLevel(Sight, null)];
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                PutWall(goal, "Net", new Vector3(0.2f, GoalHeight, GoalDepth), new Vector3(side * GoalWidth / 2, GoalHeight / 2, -GoalDepth / 2));
            PutWall(goal, "Net", new Vector3(GoalWidth, GoalHeight, 0.2f), new Vector3(0, GoalHeight / 2, -GoalDepth));
            // The puck touches this area only when the whole puck is behind the line.
            AddArea("Goal", new Vector3(GoalWidth - 1, 1, 0.2f), new Vector3(0, 0.5f, end * (GoalLine + 2 * PuckDesign.Radius))).onEnter = true;
        }

        HockeyPuckArea AddArea(string name, Vector3 size, Vector3 center)
        {
            var area = new SceneObject(name, thing);
            area.Transform.LocalPosition = center;
            area.Add<BoxCollider>(zone => (zone.Size, zone.IsTrigger) = (size, true));
            return area.Add<HockeyPuckArea>(zone => (zone.Puck, zone.StartPointHockeyPuck) = (puck, start));
        }
    }

    /// <summary>The boards from corner to corner, seen from above.</summary>
    internal static IEnumerable<(Vector2 From, Vector2 To)> Boards()
    {
        foreach (var side in (int[])[-1, 1])
            foreach (var end in (int[])[-1, 1])
            {
                yield return (new Vector2(side * HalfWidth, end * HalfGap), new Vector2(side * HalfWidth, end * (HalfLength - Corner)));
                yield return (new Vector2(side * HalfWidth, end * (HalfLength - Corner)), new Vector2(side * (HalfWidth - Corner), end * HalfLength));
                yield return (new Vector2(side * (HalfWidth - Corner), end * HalfLength), new Vector2(0, end * HalfLength));
            }
    }

    private static void PutBoard(SceneObject thing, Vector2 from, Vector2 to)
    {
        var (middle, span) = ((from + to) / 2, to - from);
        var board = PutWall(thing, "Board", new Vector3(BoardWidth, BoardHeight, span.Length() + BoardWidth), BoardHeight / 2 * Vector3.UnitY);
        board.Transform.LocalPosition = new Vector3(middle.X, 0, middle.Y);
        board.Transform.LocalRotation = Maths.LookRotation(new Vector3(span.X, 0, span.Y));
    }

    private static SceneObject PutWall(SceneObject parent, string name, Vector3 size, Vector3 center)
    {
        var wall = new SceneObject(name, parent);
        wall.Add<BoxCollider>(box => (box.Size, box.Center, box.Surface) = (size, center, Surface.Named("Plastic")));
        return wall;
    }
}

/// <summary>A flat disc for cars to play with. All players see it in the same place.</summary>
[OnMaps("puck", GameType.FreeRoam)]
public sealed class PuckDesign : MapThing
{
    public const float Radius = 1.1f, Height = 0.6f;

    private const float Weight = 70, Above = 0.1f;

    protected override void Build(SceneObject thing)
    {
        var rubber = Surface.Named("Puck");
        (rubber.Friction, rubber.Bounce) = (0.02f, 0.55f);
        thing.Transform.Position += (Height / 2 + Above) * Vector3.UnitY;
        var looks = PartyLooks.Put(thing, "Puck");
        looks.Levels = [new DetailLevel(250, null)];
        thing.Add<MeshCollider>(disc => (disc.Mesh, disc.Convex, disc.Surface) = (looks.Mesh, true, rubber));
        thing.Add<Body>(static body => (body.Mass, body.LinearDamping, body.AngularDamping, body.Fast) = (Weight, 0.1f, 0.6f, true));
        thing.Add<NetworkView>(view => view.Id = ViewId);
        thing.Add<SharedBody>();
    }
}

using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Props;
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Props;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Places.Roads;

/// <summary>
/// Posts, signs and cacti give way to a fast car: they fly off, and stand in their place again a while later. Until one is hit, all of them are part of
/// a few large meshes and cost nothing. Each game lets only its own player's car break them, and tells nobody: for the others they stay whole.
/// </summary>
internal sealed class Breakables : Component
{
    private const float CellSize = 8;

    /// <summary>Metres per second; a slower car only leans against them.</summary>
    private const float Slowest = 5;

    /// <summary>Seconds by which a thing is loose before the car reaches it: one that is still fixed would stop the car dead.</summary>
    private const float Ahead = 0.06f;

    /// <summary>Metres from the middle of a car to its side, and to its nose.</summary>
    private const float HalfWidth = 1, HalfLength = 2.4f;

    private readonly Dictionary<(int X, int Z), List<Thing>> cells = [];
    private readonly List<Collider> found = [];
    private MapLooks looks = null!;
    private Litter litter = null!;

    public static void AddTo(SceneObject root, IEnumerable<PropStand> stands, MapLooks looks, Litter litter)
    {
        var made = root.Add<Breakables>();
        (made.looks, made.litter) = (looks, litter);
        foreach (var stand in stands)
        {
            var prop = stand.Prop;
            if (prop.Breaks is not { } breaks) continue;
            var cell = CellOf(stand.Place);
            if (!made.cells.TryGetValue(cell, out var things)) made.cells[cell] = things = [];
            things.Add(new Thing(stand, prop, breaks));
        }
    }

    /// <summary>Whether a car at this place would stand in such a thing, even in one that has yet to come back.</summary>
    public bool IsTaken(Transformation place) => Meet(place.Position, place.Rotation, alsoLoose: true) is not null;

    protected override void OnPhysicsStep()
    {
        if (MatchCarSpawner.Instance?.PlayerCarController.Alive() is not { } car || car.RigidBody.Velocity.LengthSquared() < Slowest * Slowest) return;
        var body = car.RigidBody;
        while (Meet(body.Position + body.Velocity * Ahead, body.Rotation, alsoLoose: false) is { } thing) Break(thing);
    }

    /// <summary>The first thing that a car touches there.</summary>
    private Thing? Meet(Vector3 car, Quaternion turn, bool alsoLoose)
    {
        var (x, z) = CellOf(car);
        for (var i = x - 1; i <= x + 1; i++)
            for (var k = z - 1; k <= z + 1; k++)
            {
                if (!cells.TryGetValue((i, k), out var things)) continue;
                foreach (var thing in things)
                    if ((alsoLoose || !thing.IsLoose) && IsInWay(car, turn, thing)) return thing;
            }
        return null;
    }

    private static (int X, int Z) CellOf(Vector3 place) => ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Z / CellSize));

    private static bool IsInWay(Vector3 car, Quaternion turn, Thing thing)
    {
        var away = Vector3.Transform(thing.Stand.Place - car, Quaternion.Inverse(turn));
        var reach = thing.Breaks.Size.X / 2 * thing.Stand.Size;
        return MathF.Abs(away.X) < HalfWidth + reach && MathF.Abs(away.Z) < HalfLength + reach && MathF.Abs(away.Y) < 2;
    }

    private void Break(Thing thing)
    {
        const float OffGround = 0.06f;
        var (stand, prop, (mass, size)) = (thing.Stand, thing.Prop, thing.Breaks);
        thing.IsLoose = true;
        var hidden = Hide(thing);
        var solid = FindSolid(thing);
        solid?.Active = false;

        var loose = new SceneObject(stand.Kind, Object);
        loose.Transform.SetLocalPose(stand.Place + Vector3.UnitY * OffGround, Maths.FromAngles(0, stand.Turn, 0));
        loose.Transform.LocalScale = new Vector3(stand.Size);
        foreach (var (material, mesh) in prop.Near)
            new SceneObject(material, loose).Add<MeshRenderer>(drawn => (drawn.Mesh, drawn.Material) = (mesh, MapMaterials.Find(material)));
        loose.Add<BoxCollider>(box => (box.Size, box.Center, box.Surface) = (size, new Vector3(0, size.Y / 2, 0), Surface.Named(prop.Surface)));
        loose.Add<Body>(body => (body.Mass, body.CenterOfMass) = (mass, new Vector3(0, size.Y * 0.4f, 0)));
        loose.Add<Tumbler>();
        loose.Add<CollisionHandler>(hit =>
        {
            (hit.ResetOnLowVelocity, hit.CrashSound) = (true, false);
            hit.OnReset += () =>
            {
                foreach (var (mesh, corners) in hidden) Move(mesh, corners);
                solid?.Active = true;
                thing.IsLoose = false;
                loose.Destroy();
            };
            litter.LieAround(hit);
        });
        loose.Add<Splinters>(made => made.Material = prop.Surface);
    }

    /// <summary>Takes a thing out of the large meshes. Returns the former places of its corners, which bring it back.</summary>
    private List<(Mesh Mesh, List<(int Corner, Vector3 Place)> Corners)> Hide(Thing thing)
    {
        var (stand, turn) = (thing.Stand, Maths.FromAngles(0, thing.Stand.Turn, 0));
        var hidden = new List<(Mesh, List<(int, Vector3)>)>();
        foreach (var (material, own) in thing.Prop.Near)
        {
            var places = own.Positions.Select(corner => stand.Place + Vector3.Transform(corner * stand.Size, turn)).ToHashSet();
            foreach (var piece in looks.Pieces)
            {
                if (piece.Sight != thing.Prop.Sight || piece.Material != material || !piece.Mesh.Bounds.Contains(places.First())) continue;
                var corners = new List<(int, Vector3)>();
                for (var i = 0; i < piece.Mesh.Positions.Length; i++)
                    if (places.Contains(piece.Mesh.Positions[i])) corners.Add((i, piece.Mesh.Positions[i]));
                if (corners.Count == 0) continue;
                hidden.Add((piece.Mesh, corners));
                // Triangles without a size are not drawn.
                Move(piece.Mesh, [.. corners.Select(corner => (corner.Item1, stand.Place))]);
            }
        }
        return hidden;
    }

    private static void Move(Mesh mesh, List<(int Corner, Vector3 Place)> corners)
    {
        foreach (var (corner, place) in corners) mesh.Positions[corner] = place;
        var (first, last) = (corners.Min(static corner => corner.Corner), corners.Max(static corner => corner.Corner));
        mesh.Changed(first, last - first + 1);
    }

    private SceneObject? FindSolid(Thing thing)
    {
        if (thing.Prop.Solid is null) return null;
        found.Clear();
        PhysicsWorld.InBox(thing.Stand.Place + Vector3.UnitY, new Vector3(0.1f), Quaternion.Identity, found);
        return found.Find(static collider => collider is BoxCollider && collider.Body is null)?.Object;
    }

    private sealed class Thing(PropStand stand, Prop prop, (float Mass, Vector3 Size) breaks)
    {
        public PropStand Stand => stand;
        public Prop Prop => prop;
        public (float Mass, Vector3 Size) Breaks => breaks;
        public bool IsLoose { get; set; }
    }
}

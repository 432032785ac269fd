/*
 * Finds which places of a map can be reached from its roads over the ground, and prints those that
 * can't. For each map in MAPS it lays a grid over the scene, starts from the road points and
 * floods outwards from cell to cell. Ground gives the height of a cell, or null where nobody can
 * stand, and caches what Look measures with rays. Results go to the console, not to print.
 */
using System.Globalization;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Benchmarks;

internal sealed class ZReach : Benchmark
{
    public override string Name => "zreach";

    public override void Run(Action<string, double> print)
    {
        const float Cell = 1.5f;
        Loop.TakeThread();
        Orvo.Places.AllPlaces.Register();
        Orvo.Workshop.MadeThings.Folder = "/tmp/roads/made";
        foreach (var map in Environment.GetEnvironmentVariable("MAPS")!.Split(' '))
        {
            Loop.Reset();
            Scenes.Load(map);
            Loop.Advance(0.02);
            var design = MapWorkshop.Design(map);
            var net = new RoadNet(design.Roads);
            var world = new MapWorld(map, net);
            var near = new List<Collider>();
            var cache = new Dictionary<(int, int), float?>();
            // Caches null too, so a cell without ground is measured only once.
            float? Ground((int X, int Z) key) => cache.TryGetValue(key, out var h) ? h : cache[key] = Look(new Vector2(key.X * Cell + 0.01f, key.Z * Cell + 0.02f));
            float? Look(Vector2 p)
            {
                var from = new Vector3(p.X, 900, p.Y);
                float? low = null;
                // Goes on beneath each hit until nothing is left, so low ends as the lowest mesh
                // surface: under a bridge, the ground and not the deck.
                while (PhysicsWorld.Ray(from, -Vector3.UnitY, from.Y + 200, out var hit))
                {
                    var isGround = hit.Collider is MeshCollider && hit.Body is null;
                    if (isGround) low = hit.Point.Y;
                    from.Y = hit.Point.Y - (isGround ? 0.05f : 0.5f);
                }
                if (low is not { } y || MatchMap.Instance!.IsLost?.Invoke(new Vector3(p.X, y + 0.25f, p.Y)) == true) return null;
                near.Clear();
                // The sphere spans 0.1 to 2.1 m above the ground, so the ground itself stays out
                // of it. A collider in it that has no body and is no mesh blocks the cell.
                PhysicsWorld.InSphere(new Vector3(p.X, y + 1.1f, p.Y), 1, near);
                return near.Exists(static thing => thing is { Body: null } and not MeshCollider) ? null : y;
            }
            (int, int) Key(Vector3 p) => ((int)MathF.Round(p.X / Cell), (int)MathF.Round(p.Z / Cell));
            var seen = new HashSet<(int, int)>();
            var queue = new Queue<(int, int)>();
            // A road point starts the flood only where the ground lies within 1 m of it. A road on
            // a high bridge therefore doesn't mark the land below as reached.
            foreach (var road in net.Roads)
                foreach (var p in road.Points)
                    if (Ground(Key(p)) is { } h && MathF.Abs(h - p.Y) < 1 && seen.Add(Key(p))) queue.Enqueue(Key(p));
            while (queue.TryDequeue(out var at))
            {
                var h = Ground(at)!.Value;
                foreach (var (dx, dz) in ((int, int)[])[(1, 0), (-1, 0), (0, 1), (0, -1)])
                {
                    var next = (at.Item1 + dx, at.Item2 + dz);
                    // Ends the flood 40 m beyond the design's reach, on both axes.
                    if (MathF.Abs(next.Item1 * Cell) > design.Reach + 40 || MathF.Abs(next.Item2 * Cell) > design.Reach + 40) continue;
                    // Only climbing is limited, to 0.75 m for each cell of 1.5 m; a drop of any
                    // depth passes. A cell refused from one side may still be entered from a
                    // higher neighbour.
                    if (seen.Contains(next) || Ground(next) is not { } g || g - h > 0.75f) continue;
                    seen.Add(next);
                    queue.Enqueue(next);
                }
            }
            Console.WriteLine($"{map}: {seen.Count} cells");
            foreach (var (by, place) in world.Places)
            {
                var k = Key(place.position);
                var isIn = false;
                // A place counts as reached if any cell within three cells, 4.5 m along each axis,
                // was flooded, since the place may itself block its own cell.
                for (var dx = -3; dx <= 3; dx++) for (var dz = -3; dz <= 3; dz++) isIn |= seen.Contains((k.Item1 + dx, k.Item2 + dz));
                if (!isIn) Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"  {by} {(Vector3)place.position:0}"));
            }
        }
        Loop.Reset();
    }
}

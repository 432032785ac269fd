/*
 * Searches maps for free sites near the roads and prints the best of them to the console. For each
 * map in MAPS it tries a grid of spots, each in twelve directions, for a long strip with even
 * ground before the spot and no rise after it. If DISC is set, a second search for round, fairly
 * level sites replaces those results. Both searches take heights from Ground, distances from
 * RoadAway, and share the list found, where a lower score is better.
 */
using System.Globalization;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Places.Roads;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Benchmarks;

internal sealed class ZSites : Benchmark
{
    public override string Name => "zsites";

    public override void Run(Action<string, double> print)
    {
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
            var taken = world.Things.SelectMany(t => new[] { (Vector3)t.At.position }).ToList();
            var roads = net.Roads.SelectMany(r => r.Points.Select(p => (P: new Vector2(p.X, p.Z), r.Half))).ToList();
            // Distance to the nearest road point less half that road's width, so it is negative on
            // the road itself.
            float RoadAway(Vector2 p) => roads.Min(r => Vector2.Distance(r.P, p) - r.Half);
            var found = new List<(float Score, Vector2 P, int Turn, float Road)>();
            var reach = design.Reach - 60;
            var cache = new Dictionary<(int, int), float?>();
            float? Ground(Vector2 p)
            {
                // Points that round to the same cell of 1.5 m share one measurement: an X of 10
                // gives cell 7, measured at 10.51.
                var key = ((int)MathF.Round(p.X / 1.5f), (int)MathF.Round(p.Y / 1.5f));
                if (cache.TryGetValue(key, out var h)) return h;
                return cache[key] = Look(new Vector2(key.Item1 * 1.5f + 0.01f, key.Item2 * 1.5f + 0.02f));
            }
            float? Look(Vector2 p)
            {
                var from = new Vector3(p.X, 900, p.Y);
                float? low = null;
                // Follows the column down through each hit, so the lowest mesh surface without a
                // body wins.
                while (PhysicsWorld.Ray(from, -Vector3.UnitY, from.Y + 200, out var hit))
                {
                    if (hit.Collider is MeshCollider && hit.Body is null)
                    {
                        if (low is { } higher && higher - hit.Point.Y > 1) { } // something above
                        low = hit.Point.Y;
                        from.Y = hit.Point.Y - 0.05f;
                    }
                    else
                    {
                        // A box counts by its longer horizontal side, a capsule as 1 and anything
                        // else as 3. Above 2.2 the whole column is refused; smaller things are
                        // passed through, so they don't rule out a site.
                        var size = hit.Collider is BoxCollider box ? Math.Max(box.Size.X, box.Size.Z) : hit.Collider is CapsuleCollider ? 1 : 3;
                        if (size > 2.2f) return null;
                        from.Y = hit.Point.Y - 0.5f;
                    }
                }
                if (low is { } y && MatchMap.Instance!.IsLost?.Invoke(new Vector3(p.X, y + 0.25f, p.Y)) == true) return null;
                return low;
            }
            for (var x = -reach; x <= reach; x += 12)
                for (var z = -reach; z <= reach; z += 12)
                {
                    var at = new Vector2(x, z);
                    var road = RoadAway(at);
                    // Keeps sites 8 to 90 m from the road's edge.
                    if (road < 8 || road > 90) continue;
                    if (taken.Any(t => Vector2.Distance(new Vector2(t.X, t.Z), at) < 35)) continue;
                    if (Ground(at) is not { } h0) continue;
                    for (var turn = 0; turn < 360; turn += 30)
                    {
                        // Turn 0 looks along Z and turn 90 along X. The vector (cos, -sin) used
                        // below stands at right angles to that, for the side tracks.
                        var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
                        var (worst, bad, onRoad) = (0f, false, 0);
                        // The slope of the 30 m before the spot: 10 m here and 7 m back there give
                        // 0.1. Without ground there it becomes 9, which the next line refuses.
                        var slope = (Ground(at + new Vector2(sin, cos) * -30) is { } hb ? (h0 - hb) / 30 : 9);
                        if (MathF.Abs(slope) > 0.12f) continue;
                        // Walks from 42 m before the spot to 66 m after it in steps of 3 m, on
                        // three tracks 3 m apart.
                        for (var s = -42f; s <= 66 && !bad; s += 3)
                            foreach (var a in (float[])[-3, 0, 3])
                            {
                                var p = at + new Vector2(sin, cos) * s + new Vector2(cos, -sin) * a;
                                if (Ground(p) is not { } h) { bad = true; break; }
                                // Before the spot, the ground is compared with the straight slope:
                                // at 0.1, a point 30 m back should lie 3 m lower. After it, the
                                // ground may rise 0.4 m or fall 9 m at most, and the difference
                                // counts only a sixth, so a drop of 3 m adds up to 0.5.
                                if (s <= 0) worst = Math.Max(worst, MathF.Abs(h - h0 - slope * s));
                                else if (h - h0 > 0.4f || h - h0 < -9) { bad = true; break; }
                                else worst = Math.Max(worst, MathF.Abs(h - h0) / 6);
                                // Counts points of the middle track on or within 1 m of a road.
                                // One is enough to refuse the strip, but a road 20 m or more
                                // before the spot is allowed.
                                if (a == 0 && s > -20 && RoadAway(p) < 1) onRoad++;
                            }
                        if (bad || worst > 0.5f || onRoad > 0) continue;
                        // Unevenness rules the score and the road adds a little: 0.2 m at 30 m
                        // from the road gives 0.3.
                        found.Add((worst + road / 300, at, turn, road));
                    }
                }
            if (Environment.GetEnvironmentVariable("DISC") is not null)
            {
                found.Clear();
                for (var x = -reach; x <= reach; x += 6)
                    for (var z = -reach; z <= reach; z += 6)
                    {
                        var at = new Vector2(x, z);
                        var road = RoadAway(at);
                        if (road < 20 || road > 60 || taken.Any(t => Vector2.Distance(new Vector2(t.X, t.Z), at) < 45)) continue;
                        // Extremes beyond any real height, so the first one measured replaces
                        // both.
                        var (low, high, bad) = (1e9f, -1e9f, false);
                        // Rings from 0 to 21 m, with twelve points on each; one point without
                        // ground refuses the disc.
                        for (var r = 0f; r <= 21 && !bad; r += 3)
                            for (var a = 0; a < 12 && !bad; a++)
                            {
                                var (sin, cos) = MathF.SinCos(a * MathF.PI / 6);
                                if (Ground(at + r * new Vector2(sin, cos)) is { } h) (low, high) = (Math.Min(low, h), Math.Max(high, h));
                                else bad = true;
                            }
                        // The ground may differ by less than 3 m. The place for the turn carries
                        // ten times the middle height here: 4 m and 6 m give 50.
                        if (!bad && high - low < 3) found.Add((high - low + road / 300, at, (int)((low + high) * 5), road));
                    }
            }
            Console.WriteLine($"{map}: {found.Count}");
            var shown = new List<Vector2>();
            foreach (var one in found.OrderBy(f => f.Score))
            {
                // Goes from best to worst, so a site is dropped when a better one already stands
                // within 70 m.
                if (shown.Any(s => Vector2.Distance(s, one.P) < 70)) continue;
                shown.Add(one.P);
                var near = world.FindNamed().Select(n => (n.Name, D: Vector2.Distance(new Vector2(((Vector3)n.Place.position).X, ((Vector3)n.Place.position).Z), one.P))).MinBy(n => n.D);
                // Takes the road's share off the score again, which leaves the unevenness in
                // metres.
                Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"  [{one.P.X:0}, {one.P.Y:0}] turn {one.Turn} rough {one.Score - one.Road / 300:0.00} road {one.Road:0} near {near.Name} {near.D:0}"));
                // Checked after adding, so at most 26 sites are printed for a map.
                if (shown.Count > 25) break;
            }
        }
        Loop.Reset();
    }
}

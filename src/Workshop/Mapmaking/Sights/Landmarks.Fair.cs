/*
 * Builds a roller coaster piece by piece along the points of CoasterTrack. PointOf turns a point's
 * index into a place in the world with its up and side directions, and Lay files a detailed shape
 * for near views and a plain one for far views. Each step lays one stretch of track, then goes on
 * to a pillar if one is due and there is ground for it. The train is placed once, after the loop.
 */
namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    /// <summary>A roller coaster over greens and streets: rails on a spine, with lamps along it, and a pillar wherever it finds ground.</summary>
    private void Coaster(LandmarkDesign landmark, Vector2 place)
    {
        // Metres from the middle to each rail, points from pillar to pillar, and the height below which the track has no trees beside it.
        const float Gauge = 0.6f, PillarEvery = 7, Clearance = 12;
        const string Rail = "#FFF3DF", Spine = "#FF4B5C", Pillar = "#FFF3DF";
        // The middle of the ride may lie on a street, where the floor has no height.
        if (!floor.At(place, out var ground, out _)) ground = OnRoad(place).Place.Y;
        var (foot, pose) = (new Vector3(place.X, ground, place.Y), Maths.FromAngles(0, landmark.Turn, 0));
        var count = CoasterTrack.Points.Length;
        for (var i = 0; i < count; i++)
        {
            // A stretch runs from point i to the next, so the last one asks for point count, one
            // step past the last index. CoasterTrack.At has to accept that distance.
            var (a, b) = (PointOf(i, out var up, out var side), PointOf(i + 1, out var nextUp, out var nextSide));
            var clay = new Clay().Of("Toy");
            foreach (var hand in (ReadOnlySpan<int>)[-1, 1]) clay.Twig(Rail, a + side * (hand * Gauge), b + nextSide * (hand * Gauge), 0.11f, 0.11f);
            clay.Twig(Spine, a - up * 0.75f, b - nextUp * 0.75f, 0.34f, 0.34f).Twig(Spine, a + side * Gauge, a - up * 0.7f, 0.1f, 0.1f).Twig(Spine, a - side * Gauge, a - up * 0.7f, 0.1f, 0.1f);
            // Multiples of three are even and odd in turn, so the lamp colours alternate: 0 is
            // cream, 3 pink, 6 cream again.
            if (i % 3 == 0)
                foreach (var hand in (ReadOnlySpan<int>)[-1, 1])
                    clay.Of("Lamps").Box(i % 2 == 0 ? "#FFE2A8" : "#FF9AD0", a + side * (hand * (Gauge + 0.35f)), new Vector3(0.3f)).Of("Toy");
            Lay(clay, new Clay { Fineness = 0.5f }.Of("Toy").Twig(Spine, a - up * 0.4f, b - nextUp * 0.4f, 0.5f, 0.5f), a);
            // No tree grows into the track.
            var rail = new Vector2(a.X, a.Z);
            if (a.Y - ground < Clearance) dresser.Take(rail, 2.2f);
            if (i % PillarEvery != 0 || !floor.Under(rail, 1, out var height, out _)) continue;
            // The pillar ends 0.9 below the track's point, just under the spine. Its foot starts
            // 0.3 below the ground, and the same 0.3 is added to its length.
            var tall = a.Y - 0.9f - height;
            var legs = new Clay().Of("Toy").Post(Pillar, new Vector3(rail.X, height - 0.3f, rail.Y), 0.42f, tall + 0.3f, 8, 0.3f).Post(Spine, new Vector3(rail.X, height - 0.3f, rail.Y), 0.7f, 1.2f, 8, 0.6f);
            // Tall pillars get a leg on each side, further out the taller they are: 20 high gives
            // 4.4. Each stands on its own ground and is left out where there is none.
            if (tall > 14)
                foreach (var hand in (ReadOnlySpan<int>)[-1, 1])
                    if (rail + new Vector2(side.X, side.Z) * (hand * tall * 0.22f) is var aside && floor.Under(aside, 0.8f, out var low, out _))
                    {
                        legs.Bar(Pillar, new Vector3(aside.X, low - 0.3f, aside.Y), a - up * 1.2f, 0.3f, 6, 0.22f);
                        book.Block("Metal", new Vector3(aside.X, low, aside.Y), new Vector3(0.8f, 3, 0.8f), 0);
                        dresser.Take(aside, 1);
                    }
            Lay(legs, new Clay().Of("Toy").Post(Pillar, new Vector3(rail.X, height, rail.Y), 0.45f, tall, 4, 0.35f), a);
            book.Block("Metal", new Vector3(rail.X, height, rail.Y), new Vector3(1.1f, 4, 1.1f), 0);
        }
        book.Stand(CoasterRide.Train, 0, foot, landmark.Turn);

        Vector3 PointOf(int point, out Vector3 up, out Vector3 side)
        {
            // The side is up cross way: with up along y and way along z it points along x.
            // Directions are only turned; the place is also moved by the foot.
            var at = CoasterTrack.At(point * CoasterTrack.Step, out var way, out up);
            up = Vector3.Transform(up, pose);
            side = Vector3.Normalize(Vector3.Cross(up, Vector3.Transform(way, pose)));
            return foot + Vector3.Transform(at, pose);
        }

        void Lay(Clay fine, Clay simple, Vector3 at)
        {
            foreach (var (material, mesh) in fine.Parts) book.At(Sight.Building, material, at).Near.Add(mesh, Matrix4x4.Identity, Color.White);
            foreach (var (material, mesh) in simple.Parts) book.At(Sight.Building, material, at).Far.Add(mesh, Matrix4x4.Identity, Color.White);
        }
    }
}

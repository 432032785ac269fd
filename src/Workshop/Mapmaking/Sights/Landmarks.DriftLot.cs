/*
 * Lays out a practice ground for drifting in a flat local frame, with x along the lot and z across
 * it. The pose made at the start carries each local point into the world, at the one ground height
 * read at the middle. Stand puts props into the book, Ring paints on its road pages, and the last
 * loop claims the whole rectangle from the dresser, turned like the lot itself.
 */
namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    private static readonly Color LotOrange = Color.Hex("#FF7A1A"), LotWhite = Color.Hex("#EFEBDF");

    /// <summary>A place to learn drifting: two circles that make an eight, a slalom, walls around both, and floodlights.</summary>
    private void DriftLot(LandmarkDesign landmark, Vector2 place)
    {
        const float HalfLength = 68, HalfWidth = 40, Circle = 15;
        if (!floor.At(place, out var ground, out _)) throw new InvalidDataException($"The drift lot at {place} lies on a road.");
        var pose = Maths.Pose(new Vector3(place.X, ground, place.Y), Maths.FromAngles(0, landmark.Turn, 0), Vector3.One);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Each outer ring has a radius of 26 about a middle at 27, so the two come within 2 of
            // each other and form the waist of the eight.
            var middle = new Vector2(side * 27, 0);
            Ring(middle, Circle + 11, 0.3f, LotWhite);
            Ring(middle, Circle, 0.5f, LotOrange, isDashed: true);
            // Width equals radius here, so the inner edge shrinks to a point and the ring becomes
            // a filled disc.
            Ring(middle, 2, 2, LotOrange);
            Stand("tyres", middle, 0);
            for (var i = 0; i < 8; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 8);
                Stand("cone", middle + new Vector2(sin, cos) * 6, 0);
                // Odd steps are the diagonals. An even one would put a stack at x = 27 - 28.5 =
                // -1.5, just where the two circles meet.
                if (i % 2 == 1) Stand("tyres", middle + new Vector2(sin, cos) * (Circle + 13.5f), 0);
            }
        }
        // A slalom along one side.
        for (var i = -6; i <= 6; i++)
        {
            Stand("cone", new Vector2(i * 9, -HalfWidth + 7), 0);
            Ring(new Vector2(i * 9, -HalfWidth + 7), 0.9f, 0.18f, LotWhite);
        }
        // Walls with gaps to get in and out.
        for (var x = -HalfLength; x <= HalfLength; x += 2.05f)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                if (MathF.Abs(MathF.Abs(x) - 30) > 9 && MathF.Abs(x) > 9) Stand("barrier", new Vector2(x, side * HalfWidth), 0);
        for (var z = -HalfWidth + 1; z <= HalfWidth - 1; z += 2.05f)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                if (MathF.Abs(z) > 11) Stand("barrier", new Vector2(side * HalfLength, z), 90);
        foreach (var x in (ReadOnlySpan<float>)[-HalfLength - 2, 0, HalfLength + 2])
            foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Stand("mast lamp", new Vector2(x, side * (HalfWidth + 2.5f)), side > 0 ? 180 : 0);
        for (var x = -HalfLength - 2; x <= HalfLength + 2; x += 1.4f)
            for (var z = -HalfWidth - 2; z <= HalfWidth + 2; z += 1.4f)
            {
                var point = Vector3.Transform(new Vector3(x, 0, z), pose);
                dresser.Take(new Vector2(point.X, point.Z), 0.3f);
            }

        void Stand(string kind, Vector2 at, float turn) => book.Stand(kind, 0, Vector3.Transform(new Vector3(at.X, 0, at.Y), pose), landmark.Turn + turn);

        // Paints a ring in pieces; of a dashed one every second piece is left out.
        void Ring(Vector2 middle, float radius, float width, Color color, bool isDashed = false)
        {
            // A piece is about 1.6 long, but a ring has at least ten, so that small ones stay
            // round. The dashed ring of radius 15 gets 58; with an odd count its last and first
            // dashes would touch.
            var pieces = Math.Max(10, (int)(radius * MathF.Tau / 1.6f));
            for (var i = 0; i < pieces; i += isDashed ? 2 : 1)
            {
                var (a, b) = (MathF.Tau * i / pieces, MathF.Tau * (i + 1) / pieces);
                // Near and far get the same quads, filed under the middle of the lot and not under
                // each ring.
                var (near, far) = book.At(Sight.Road, "Road", pose.Translation);
                foreach (var page in new[] { near, far })
                    page.Quad(Corner(page, a, radius), Corner(page, b, radius), Corner(page, b, radius - width), Corner(page, a, radius - width));
            }

            int Corner(MeshPage page, float angle, float away)
            {
                var (sin, cos) = MathF.SinCos(angle);
                var point = Vector3.Transform(new Vector3(middle.X + sin * away, 0.025f, middle.Y + cos * away), pose);
                return page.Corner(point, Vector3.UnitY, new Vector2(point.X, point.Z) / 4.5f, color);
            }
        }
    }
}

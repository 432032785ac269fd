/*
 * Builds the landmarks of a city at night: a steel tower, two kinds of red gates, a shrine and a
 * neon arch over a street. Beacon only shapes the tower, and BlockLegs adds its collision apart
 * from that; both take the position of the legs from LegAt, so they stay in step. Gates and
 * RoadGates share the shape from ShrineGate, one on open ground and one along a road. Shapes are
 * made about their own origin and set into the world by Put, while blocks and lamps need world
 * places.
 */
using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

/// <summary>The landmarks of the night city.</summary>
internal sealed partial class Landmarks
{
    private const string ShrineRed = "#D8402A", Signal = "#FF5A2E";

    /// <summary>
    /// LegAt divides by this height and takes a broken power of the rest, so it must not be asked
    /// for anything above it: a negative base would give NaN.
    /// </summary>
    private const float BeaconHeight = 118;

    /// <summary>A tower of steel over the roofs, lit from its feet to its tip.</summary>
    /// <returns>Null: instead of one box, its four legs stop cars; see <see cref="BlockLegs"/>.</returns>
    private static Vector3? Beacon(Clay clay)
    {
        const int Storeys = 11;
        for (var i = 0; i < Storeys; i++)
        {
            var (low, high) = (BeaconHeight * i / Storeys, BeaconHeight * (i + 1) / Storeys);
            // The legs stand 17.3 from the middle at the ground, 14.4 after the first storey and
            // 1.3 at the top. Each storey is straight, and the bend comes from the change between
            // storeys.
            var (a, b) = (LegAt(low), LegAt(high));
            var paint = i % 2 == 0 ? "#E8502C" : "#F4EDE4";
            // Each quarter turn adds one leg, the crossed bars and the upper beam of one face, and
            // a neon tube along the leg.
            for (var side = 0; side < 4; side++)
            {
                clay.At(Vector3.Zero, side * 90).Of("Plain").Bar(paint, new Vector3(a, low, a), new Vector3(b, high, b), 0.62f - i * 0.03f, 4)
                    .Bar(paint, new Vector3(-a, low, a), new Vector3(b, high, b), 0.24f, 3)
                    .Bar(paint, new Vector3(a, low, a), new Vector3(-b, high, b), 0.24f, 3)
                    .Box(paint, new Vector3(0, high, b), new Vector3(b * 2, 0.5f, 0.5f)).Of("Neon")
                    .Add(NeonSigns.White(Shapes.Box(new Vector3(0.3f, (high - low) * 1.02f, 0.3f))), Lean(a, b, low, high), i % 2 == 0 ? Signal : "#FFB46A");
            }
        }
        // Two decks to look from.
        foreach (var (up, wide) in new[] { (BeaconHeight * 5 / Storeys, 13f), (BeaconHeight * 9 / Storeys, 7f) })
        {
            // The decks sit at 5/11 and 9/11 of the height, about 53.6 and 96.5, where storeys
            // meet. Their radii are larger than the distance to the legs there, so the legs pass
            // through them.
            clay.Of("Plain").Post("#F4EDE4", new Vector3(0, up, 0), wide, 3.4f, 12, wide * 1.08f).Of("Neon");
            for (var i = 0; i < 12; i++)
                clay.At(Vector3.Zero, i * 30).Add(NeonSigns.White(Shapes.Box(new Vector3(wide * 0.5f, 1.3f, 0.2f))),
                    Matrix4x4.CreateTranslation(0, up + 1.9f, wide * 1.02f), "#FFE2B0");
            // Without this the second deck and the mast would start from the last window's turn.
            clay.At(Vector3.Zero);
        }
        clay.Of("Plain").Post("#F4EDE4", new Vector3(0, BeaconHeight, 0), 0.7f, 24, 6, 0.15f).Of("Lamps")
            .Ball("#FF5040", new Vector3(0, BeaconHeight + 24, 0), new Vector3(0.9f), 6);
        return null;

        // The tube is modelled upright. The turn by 90 degrees lays it along z, and LookRotation
        // then points z along the leg. The shift of 0.5 in x and z moves it to the leg's outer
        // edge.
        static Matrix4x4 Lean(float a, float b, float low, float high) =>
            Maths.Pose(new Vector3(a + b, low + high, a + b) / 2 + new Vector3(0.5f, 0, 0.5f),
                Maths.LookRotation(new Vector3(b - a, high - low, b - a)) * Maths.FromAngles(90, 0, 0), Vector3.One);
    }

    /// <summary>How far each leg of the steel tower stands from the middle, to both sides. They bend inwards like the neck of a vase.</summary>
    private static float LegAt(float up) => 1.3f + 16 * MathF.Pow(1 - up / BeaconHeight, 2.1f);

    /// <summary>The tower's four legs stop cars, which can drive through between them.</summary>
    private void BlockLegs(Vector3 place, LandmarkDesign landmark)
    {
        const float Wide = 1.6f, High = 4;
        // The legs lean, so their place is taken at half the height of the box, where box and leg
        // then meet. That is about 16.7 from the middle at a size of 1.
        var leg = LegAt(High / 2) * landmark.Size;
        for (var side = 0; side < 4; side++)
            book.Block("Concrete", place + Vector3.Transform(new Vector3(leg, 0, leg), Maths.FromAngles(0, landmark.Turn + side * 90, 0)),
                new Vector3(Wide, High, Wide) * landmark.Size, landmark.Turn);
    }

    /// <summary>Red gates one behind the other, up to a small shrine. The landmark's length is their number.</summary>
    private void Gates(LandmarkDesign landmark, Vector2 place)
    {
        const float Step = 2.7f;
        var (sin, cos) = MathF.SinCos(landmark.Turn * Maths.ToRadians);
        var way = new Vector2(sin, cos);
        // The cast drops any fraction: a length of 12.9 makes 12 gates.
        for (var i = 0; i < (int)landmark.Length; i++)
        {
            var foot = place + way * (i * Step);
            if (!floor.At(foot, out var height, out _)) throw new InvalidDataException($"The gates at {place} lead over a road.");
            var clay = ShrineGate(1.9f, 4.1f, isLit: i % 2 == 0);
            var at = new Vector3(foot.X, height, foot.Y);
            Put(clay, at, landmark.Turn);
            if (i % 3 == 0) book.Lamps.Add(new MapLamp(at + Vector3.UnitY * 2.7f, 11));
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // This direction is at right angles to the way; at a turn of 0 the way is +z and
                // the posts lie along x. The 1.9 must match the half width given to ShrineGate.
                var post = at + new Vector3(cos, 0, -sin) * (side * 1.9f);
                book.Block("Wood", post, new Vector3(0.5f, 3, 0.5f), landmark.Turn);
            }
            dresser.Take(foot, 2.6f);
        }
        // Ten gates end at 24.3, and the shrine then stands at 33.
        var end = place + way * ((int)landmark.Length * Step + 6);
        // A gate on a road stops the build with an error, but a shrine without ground is just left
        // out and the gates remain.
        if (!floor.At(end, out var ground, out _)) return;
        // The shrine's lit front faces +z in its own frame, so half a turn makes it look back at
        // the gates. Its lamp is also moved 4 towards them.
        Put(Shrine(), new Vector3(end.X, ground, end.Y), landmark.Turn + 180);
        book.Block("Wood", new Vector3(end.X, ground, end.Y), new Vector3(7, 5, 6), landmark.Turn);
        book.Lamps.Add(new MapLamp(new Vector3(end.X, ground + 3, end.Y) - new Vector3(sin, 0, cos) * 4, 16));
        dresser.Take(end, 5);
    }

    /// <summary>The same gates over a road, for cars to drive through. The landmark's length is their number, too.</summary>
    private void RoadGates(LandmarkDesign landmark, Spot first)
    {
        const float Step = 8, Room = 1.15f, Height = 6.6f;
        // The first spot does not say which road it is on, so the road passing closest to it is
        // taken. Its distance is then counted along that road, and there must be at least one road
        // in the net.
        var road = net.Roads.MinBy(road => Vector3.Distance(road.At(road.Nearest(new Vector2(first.Place.X, first.Place.Z), out _)).Place, first.Place))!;
        for (var i = 0; i < (int)landmark.Length; i++)
        {
            var spot = road.At(first.Distance + i * Step);
            // The posts stand 1.15 outside the road's edge, and the width is read again at each
            // gate, so the gates follow a road that widens.
            var (half, turn) = (spot.Half + Room, Heading(spot));
            Put(ShrineGate(half, Height, isLit: true), spot.Place, turn);
            if (i % 2 == 0) book.Lamps.Add(new MapLamp(spot.Place + Vector3.UnitY * (Height - 1.4f), 15));
            foreach (var side in (ReadOnlySpan<int>)[-1, 1]) book.Block("Wood", spot.At(side * half), new Vector3(0.7f, 3, 0.7f), turn);
        }
    }

    private static Clay ShrineGate(float half, float height, bool isLit)
    {
        const string Cap = "#2A2026";
        // Beams and posts are drawn for a height of 4.1 and grow with it. A road gate of 6.6 is
        // 1.61 times as thick, and the underside of its lower beam is about 5.1 above the road.
        var thick = height / 4.1f;
        var clay = new Clay().Box(ShrineRed, new Vector3(0, height, 0), new Vector3(half * 2 + 1.6f * thick, 0.34f * thick, 0.42f * thick))
            .Box(Cap, new Vector3(0, height + 0.24f * thick, 0), new Vector3(half * 2 + 2.1f * thick, 0.16f * thick, 0.6f * thick))
            .Box(ShrineRed, new Vector3(0, height - 0.8f * thick, 0), new Vector3(half * 2 + 0.6f * thick, 0.26f * thick, 0.26f * thick));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Post(ShrineRed, new Vector3(side * half, -0.8f, 0), 0.2f * thick, height + 0.9f, 8)
                .Post(Cap, new Vector3(side * half, -0.8f, 0), 0.25f * thick, 1.2f, 8);
        return isLit ? clay.Of("Lamps").Ball("#FFB05A", new Vector3(0, height - 1.2f * thick, 0), new Vector3(0.22f, 0.3f, 0.22f) * thick, 6) : clay;
    }

    private static Clay Shrine()
    {
        // The base ends at a height of 1, where the four corner posts begin; the body reaches
        // slightly into it, so no gap shows.
        var clay = new Clay().Box("#8E8A92", new Vector3(0, 0.1f, 0), new Vector3(8.4f, 1.8f, 7.4f))
            .Box("#7A4A30", new Vector3(0, 2.6f, 0), new Vector3(6, 3.4f, 5));
        foreach (var x in (ReadOnlySpan<float>)[-3.2f, 3.2f])
            foreach (var z in (ReadOnlySpan<float>)[-2.8f, 2.8f]) clay.Post(ShrineRed, new Vector3(x, 1, z), 0.2f, 3.6f, 6);
        // A heavy roof whose edges turn up.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Box("#34484A", new Vector3(0, 5.5f, side * 2.1f), new Vector3(10, 0.4f, 5.2f), 0, side * 28)
                .Box("#34484A", new Vector3(0, 4.38f, side * 4.5f), new Vector3(10.2f, 0.36f, 1.4f), 0, side * 8);
        return clay.Box("#E9B724", new Vector3(0, 6.7f, 0), new Vector3(10.4f, 0.4f, 0.6f)).Of("Lamps")
            .Box("#FFD08A", new Vector3(0, 2.6f, 2.53f), new Vector3(4, 2, 0.06f));
    }

    /// <summary>A lit arch at the mouth of a street, with the name of the quarter.</summary>
    private void StreetGate(Spot spot, string text)
    {
        const string Metal = "#30343E";
        var reach = spot.Half + 1.5f;
        // The colour depends on the street's width: pink if half of it is over 6, else light blue.
        var (clay, sign, color) = (new Clay(), NeonSigns.FindWide(text), spot.Half > 6 ? "#FF2E93" : "#38E0FF");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            clay.Of("Plain").Box(Metal, new Vector3(side * reach, 3.4f, 0), new Vector3(0.6f, 6.8f, 0.6f)).Of("Neon")
                .Add(NeonSigns.White(Shapes.Box(new Vector3(0.14f, 6, 0.72f))), Matrix4x4.CreateTranslation(side * reach, 3.6f, 0), color);
            book.Block("Metal", spot.At(side * reach), new Vector3(0.7f, 5, 0.7f), Heading(spot));
        }
        const int Parts = 12;
        for (var i = 0; i < Parts; i++)
        {
            // Twelve straight bars make the curve, each with a neon tube before and behind it.
            var (a, b) = (On(i), On(i + 1));
            clay.Of("Plain").Bar(Metal, a, b, 0.34f, 4).Of("Neon");
            foreach (var z in (ReadOnlySpan<float>)[-0.42f, 0.42f])
                clay.Add(NeonSigns.White(Shapes.Cylinder(0.09f, 0.09f, Vector3.Distance(a, b), 4)),
                    Maths.Pose((a + b) / 2 + Vector3.UnitZ * z, Maths.LookRotation(b - a) * Maths.FromAngles(90, 0, 0), Vector3.One), color);
        }
        // The same board is hung twice, half a turn apart, so the name can be read from both
        // directions. At 0.5 it lies just in front of the dark box, whose faces are at 0.45.
        foreach (var turn in (ReadOnlySpan<int>)[0, 180])
            clay.At(Vector3.Zero, turn).Of("Neon").Add(NeonSigns.WideBoard(sign, 5.6f, 2.8f), Matrix4x4.CreateTranslation(0, 7.1f, 0.5f), "#FFFFFF");
        clay.At(Vector3.Zero).Of("Plain").Box("#1C1E26", new Vector3(0, 7.1f, 0), new Vector3(5.8f, 3, 0.9f));
        Put(clay, spot.Place, Heading(spot));
        book.Lamps.Add(new MapLamp(spot.Place + Vector3.UnitY * 5.6f, 17));

        // Points on the arch: the ends, at 6.8, meet the tops of the posts, and the middle, i = 6,
        // rises to 8.7. Inside this method the name hides the On that takes a hoop.
        Vector3 On(int i) => new((i * 2f / Parts - 1) * reach, 6.8f + 1.9f * MathF.Sin(i * MathF.PI / Parts), 0);
    }
}

/*
 * Builds the landmarks of a mountain pass: a church, an inn and a cable car. Church and Lodge only
 * fill the Clay they are given and return the size of a blocking box, while both get their roofs
 * from Gable. CableCar does its own placing: it sets a station at each end and up to three pylons
 * between, and collects the cable heights in order along the line. From that list it then hangs
 * the cables and writes the stops into the book.
 */
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    private const string Plaster = "#F3EEE2", Shingle = "#A8412F", Timber = "#7A5238", DarkTimber = "#54392A", FieldStone = "#A39E94";

    /// <summary>A white church with a pointed red spire, which marks the village for drivers on the pass.</summary>
    /// <returns>The size of the box that stops cars.</returns>
    private static Vector3? Church(Clay clay)
    {
        // Boxes are given by middle and size. The walls reach from -0.6 to 7.8, where the roof
        // begins, and the stone base goes down to -1.3, so a slight slope does not show a gap
        // below.
        clay.Box(Plaster, new Vector3(0, 3.6f, -2.5f), new Vector3(9, 8.4f, 17)).Box(FieldStone, new Vector3(0, -0.4f, -2.5f), new Vector3(9.5f, 1.8f, 17.5f));
        Gable(clay, Shingle, Plaster, new Vector3(0, 7.8f, -2.5f), 10.4f, 18, 4.6f);
        // The round end is centred on the rear wall, at -2.5 - 8.5 = -11, so half of it disappears
        // in the nave.
        clay.Post(FieldStone, new Vector3(0, -1.3f, -11), 4.65f, 1.8f, 10).Post(Plaster, new Vector3(0, -0.6f, -11), 4.4f, 8.4f, 10)
            .Post(Shingle, new Vector3(0, 7.8f, -11), 4.8f, 3.8f, 10, 0.1f);
        // The tower stands in front of the nave, with its clock and its bells.
        clay.Box(FieldStone, new Vector3(0, 0, 8.1f), new Vector3(6, 2.4f, 6)).Box(Plaster, new Vector3(0, 9.5f, 8.1f), new Vector3(5.4f, 19, 5.4f))
            .Box("#D8CFBC", new Vector3(0, 13.2f, 8.1f), new Vector3(5.8f, 0.4f, 5.8f)).Box("#D8CFBC", new Vector3(0, 19, 8.1f), new Vector3(6.2f, 0.5f, 6.2f));
        // The spire is two posts: a wide skirt that narrows to 2.3 at a height of 22.2, and a
        // slender point that starts there with the same radius.
        clay.Post(Shingle, new Vector3(0, 19.2f, 8.1f), 4.3f, 3, 4, 2.3f).Post(Shingle, new Vector3(0, 22.2f, 8.1f), 2.3f, 11, 8, 0.08f)
            .Ball("#E9B724", new Vector3(0, 33.4f, 8.1f), new Vector3(0.36f), 7);
        for (var side = 0; side < 4; side++)
        {
            // The frame turns about the tower's axis, so one set of numbers serves all four faces.
            // Walls lie 2.7 from the axis; the dial and its hands stand a little further out each,
            // or they would sink into one another.
            clay.At(new Vector3(0, 0, 8.1f), side * 90).Of("Plain").Box("#2E2A28", new Vector3(0, 16.4f, 2.68f), new Vector3(1.5f, 2.6f, 0.1f));
            clay.Of("Lamps").Bar("#FFF3DC", new Vector3(0, 11.2f, 2.66f), new Vector3(0, 11.2f, 2.8f), 1.25f, 14).Of("Plain")
                .Box("#2E2A28", new Vector3(0, 11.6f, 2.84f), new Vector3(0.13f, 0.9f, 0.05f))
                .Box("#2E2A28", new Vector3(0.3f, 11.2f, 2.84f), new Vector3(0.7f, 0.13f, 0.05f));
        }
        // The frame goes back to the church's own before the door and windows, which are measured
        // from its middle.
        clay.At(Vector3.Zero).Box(DarkTimber, new Vector3(0, 2, 10.85f), new Vector3(1.9f, 3.2f, 0.16f)).Of("Lamps");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            for (var i = 0; i < 4; i++) clay.Box("#FFC46A", new Vector3(side * 4.52f, 4.6f, 2.7f - i * 3.4f), new Vector3(0.08f, 3, 1.1f));
        // The box is 9 high and the spire above 33: it covers the part of the building that cars
        // can reach.
        return new Vector3(10, 9, 26);
    }

    /// <summary>The inn at the top of the pass: stone below, timber above, and light in all its windows.</summary>
    /// <returns>The size of the box that stops cars.</returns>
    private static Vector3? Lodge(Clay clay, string text)
    {
        clay.Box(FieldStone, new Vector3(0, 1.4f, 0), new Vector3(22, 4.6f, 11)).Box(Timber, new Vector3(0, 6, 0), new Vector3(22.3f, 5, 11.3f))
            .Box(DarkTimber, new Vector3(0, 3.8f, 6.4f), new Vector3(22.6f, 0.25f, 1.7f))
            .Box(DarkTimber, new Vector3(0, 4.9f, 7.15f), new Vector3(22.6f, 0.2f, 0.12f));
        for (var i = -11; i <= 11; i++) clay.Box(Timber, new Vector3(i, 4.4f, 7.15f), new Vector3(0.5f, 0.9f, 0.06f));
        // The ridge runs across, so width covers the depth of 11 and length the front of 22, each
        // with some overhang.
        Gable(clay, "#F2F5F8", Timber, new Vector3(0, 8.5f, 0), 14, 25, 4.4f, across: true);
        clay.Box(DarkTimber, new Vector3(0, 1.5f, 5.55f), new Vector3(2.4f, 2.9f, 0.2f))
            .Box("#8F8A82", new Vector3(6.5f, 12.4f, -1.5f), new Vector3(1.3f, 3.4f, 1.3f)).Of("Lamps");
        for (var i = -4; i <= 4; i++)
        {
            clay.Box("#FFD08A", new Vector3(i * 2.4f, 6.1f, 5.68f), new Vector3(1.3f, 1.5f, 0.08f));
            // The lower row leaves out its middle window, because the door is there.
            if (i != 0) clay.Box("#FFD08A", new Vector3(i * 2.4f, 1.9f, 5.54f), new Vector3(1.2f, 1.3f, 0.08f));
        }
        clay.Of("Signs").Add(Signs.Board(text, 6.4f, 1.6f), Matrix4x4.CreateTranslation(0, 9.7f, 7.2f), "#FFFFFF").Of("Plain")
            .Box(DarkTimber, new Vector3(0, 9.7f, 7.1f), new Vector3(6.8f, 1.9f, 0.12f));
        foreach (var x in (ReadOnlySpan<float>)[-8, 8])
            clay.Post("#8E969C", new Vector3(x, 0, 12), 0.08f, 7, 5)
                .Box(x < 0 ? "#D2382E" : "#2F7FB8", new Vector3(x + 0.9f, 6.2f, 12), new Vector3(1.7f, 1.1f, 0.05f));
        return new Vector3(22, 8, 11);
    }

    /// <summary>A roof with gables, which begin at the height of its foot. Its ridge runs from front to back, or across.</summary>
    private static void Gable(Clay clay, string tiles, string wall, Vector3 foot, float width, float length, float rise, bool across = false)
    {
        // The frame is set to the roof's foot and turned by 90 degrees for a ridge across. Six
        // planks close each gable; the top one is width / 24 - 0.3 wide, so a roof must be wider
        // than 7.2 for it to keep a positive size.
        var turn = across ? 90 : 0;
        // Slope is the roof's angle and half the length of one side from eaves to ridge. The
        // church, 10.4 wide and 4.6 high, gets 41.5 degrees and 6.94.
        var (slope, half) = (MathF.Atan2(rise, width / 2) * Maths.ToDegrees, MathF.Sqrt(width * width / 4 + rise * rise));
        clay.At(foot, turn);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Box(tiles, new Vector3(side * width / 4, rise / 2 + 0.12f, 0), new Vector3(half + 0.2f, 0.32f, length), 0, 0, side * -slope);
        // Planks fill the gables, shorter from one to the next.
        for (var i = 0; i < 6; i++)
            clay.Box(wall, new Vector3(0, rise * (i + 0.5f) / 6, 0), new Vector3(width * (1 - (i + 0.75f) / 6) - 0.3f, rise / 6 + 0.02f, length - 2.2f));
        // Leaves the frame at the origin, whatever it was before, so a caller that had moved it
        // must set it again.
        clay.At(Vector3.Zero);
    }

    /// <summary>Two stations, pylons between them, and cabins that pass each other all day.</summary>
    private void CableCar(LandmarkDesign line, Vector2 place)
    {
        // The far end comes from the landmark's To, as x and z; a cable car without these two
        // numbers fails here.
        var end = new Vector2(line.To![0], line.To[1]);
        if (!floor.At(place, out var low, out _) || !floor.At(end, out var high, out _))
            throw new InvalidDataException($"The cable car at {place} stands on a road.");
        var (from, to) = (new Vector3(place.X, low, place.Y), new Vector3(end.X, high, end.Y));
        // The direction is level, so the stations stand upright however steep the line is. Both
        // ends must differ in x or z, or there is nothing to normalize.
        var way = Vector3.Normalize((to - from) with { Y = 0 });
        var turn = MathF.Atan2(way.X, way.Z) * Maths.ToDegrees;
        CableStation(from, turn);
        // The upper station is turned half round, so that the two open fronts face each other.
        CableStation(to, turn + 180);
        var tops = new List<Vector3> { from + Vector3.UnitY * CableRide.StationHeight };
        for (var i = 1; i <= 3; i++)
        {
            var at = Vector3.Lerp(from, to, i / 4f);
            // Over a road there is no pylon, and the cable simply spans to the next support.
            if (!floor.At(new Vector2(at.X, at.Z), out var ground, out _)) continue;
            // A top is 18 above the straight line between the stations, or 16 above the ground
            // where a hill rises more than 2 over that line. With the line at 100, ground at 90
            // gives 118 and ground at 110 gives 126.
            var top = Math.Max(ground + 16, at.Y + 18);
            Pylon(at with { Y = ground }, top - ground, turn);
            tops.Add(at with { Y = top });
        }
        tops.Add(to + Vector3.UnitY * CableRide.StationHeight);
        var side = Vector3.Cross(Vector3.UnitY, way);
        // Neighbours in the list are joined, so it must stay in order from the first station to
        // the last.
        for (var i = 0; i + 1 < tops.Count; i++)
            foreach (var track in (ReadOnlySpan<int>)[-1, 1])
                Put(new Clay().Bar(Dark, tops[i] + side * (track * CableRide.Apart), tops[i + 1] + side * (track * CableRide.Apart), 0.07f, 3), Vector3.Zero,
                    0);
        foreach (var top in tops)
        {
            // The result needs no check: each place in the list already passed the same lookup.
            floor.At(new Vector2(top.X, top.Z), out var ground, out _);
            // The size of a stop tells how high the cables are there.
            book.Stand(CableRide.Stop, 0, top with { Y = ground }, turn, size: top.Y - ground);
        }
    }

    private void CableStation(Vector3 foot, float turn)
    {
        var clay = new Clay().Box(FieldStone, new Vector3(0, 1, -2), new Vector3(12, 4, 12))
            .Box(Timber, new Vector3(0, 4.6f, -4), new Vector3(12.2f, 3.4f, 8.2f));
        foreach (var x in (ReadOnlySpan<float>)[-5.7f, 0, 5.7f]) clay.Box(DarkTimber, new Vector3(x, 5.6f, 3.4f), new Vector3(0.5f, 5.6f, 0.5f));
        clay.Box("#B8433A", new Vector3(0, 9, -1), new Vector3(14, 0.4f, 14.6f), 0, 7).Of("Lamps")
            .Box("#FFE2B0", new Vector3(0, 7.6f, 3), new Vector3(9, 0.16f, 0.5f));
        Put(clay, foot, turn);
        book.Block("Concrete", foot, new Vector3(12, 8, 13), turn);
        book.Lamps.Add(new MapLamp(foot + Vector3.UnitY * 7, 24));
        dresser.Take(new Vector2(foot.X, foot.Z), 9);
    }

    private void Pylon(Vector3 foot, float height, float turn)
    {
        var clay = new Clay();
        foreach (var x in (ReadOnlySpan<int>)[-1, 1])
            foreach (var z in (ReadOnlySpan<int>)[-1, 1]) clay.Bar("#8E969C", new Vector3(x * 1.6f, -1.5f, z * 1.6f),
                new Vector3(x * 0.45f, height, z * 0.45f), 0.17f, 4);
        for (var i = 0; i < 6; i++)
        {
            var (up, next) = (height * i / 6, height * (i + 1) / 6);
            // The half width goes from 1.6 at the foot to 0.45 at the top, like the legs above;
            // 1.15 is the difference, so the three numbers change together.
            var (wide, narrow) = (1.6f - 1.15f * i / 6, 1.6f - 1.15f * (i + 1) / 6);
            foreach (var z in (ReadOnlySpan<int>)[-1, 1]) clay.Bar("#8E969C", new Vector3(-wide * z, up, wide * z), new Vector3(narrow * z, next, narrow * z),
                0.08f, 3);
        }
        // The crossbar reaches 0.8 beyond the cable on either side.
        clay.Box("#C9352C", new Vector3(0, height, 0), new Vector3(CableRide.Apart * 2 + 1.6f, 0.5f, 0.8f)).Of("Lamps")
            .Ball("#FF5040", new Vector3(0, height + 0.7f, 0), new Vector3(0.35f), 6);
        Put(clay, foot, turn);
        book.Block("Metal", foot, new Vector3(3.4f, 6, 3.4f), turn);
        dresser.Take(new Vector2(foot.X, foot.Z), 3);
    }
}

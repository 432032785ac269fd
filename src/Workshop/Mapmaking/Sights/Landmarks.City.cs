/*
 * Builds a city's landmarks in two ways. The suspension bridge and the jump ramp work in world
 * space: they look up the road net or the ground themselves and write shapes and collision
 * straight into the shared book, and the ramp from a design also reserves ground with the dresser.
 * The static builders only model around their own origin in the Clay they are given, and leave
 * placing it to their caller. Clay remembers the material set by Of and, in the tower, the frame
 * set by At, so the order of chained calls decides how each later piece looks and where it lands.
 */
using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    private const string BridgeRed = "#B8452C", PaleStone = "#A9A499";

    /// <summary>Two towers over the nearest bridge, with cables that hold its deck and carry lights at night.</summary>
    private void Suspension(Spot near)
    {
        // Measures each bridge by its spot closest to the given one, so a long bridge is not
        // judged by a far middle. Squared distances are enough for comparing. With no bridge at
        // all MinBy yields null, and the build stops here.
        var section = net.Sections.Where(section => section.IsBridge)
            .MinBy(section => section.Spots.Min(spot => Vector3.DistanceSquared(spot.Place, near.Place)))
            ?? throw new InvalidDataException("There is no bridge to hang on cables.");
        // Towers and cables share this distance from the middle of the road. The shafts are 1.7 m
        // wide, so their inner faces stand 0.25 m outside the road and its side strip.
        var (spots, reach) = (section.Spots, section.Road.Half + section.Road.Kind.SideWidth + 1.1f);
        // Indexes of the spots that carry the towers, cut down to whole numbers: 40 spots give 9
        // and 30. Hang uses the same two, so the cables peak exactly at the towers.
        var (first, last) = ((int)(spots.Length * 0.24f), (int)(spots.Length * 0.76f));
        const float Height = 34;
        foreach (var i in (ReadOnlySpan<int>)[first, last])
        {
            var spot = spots[i];
            var turn = Heading(spot);
            var clay = new Clay();
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // Plain has to be set again for the second side, because the first one ended on
                // Lamps. The stone footing reaches from deck height to 16 m below it.
                clay.Of("Plain").Box(BridgeRed, new Vector3(side * reach, Height / 2, 0), new Vector3(1.7f, Height, 2.6f))
                    .Box(BridgeRed, new Vector3(side * reach, Height + 0.5f, 0), new Vector3(2.3f, 1, 3.2f))
                    .Box(PaleStone, new Vector3(side * reach, -8, 0), new Vector3(4.4f, 16, 5.6f));
                clay.Of("Lamps").Ball("#FF5040", new Vector3(side * reach, Height + 1.6f, 0), new Vector3(0.5f), 6);
                // Only the shafts stop cars, with the same width and depth as the visible ones.
                // The crossbeams get no box; the lowest has its underside 9.25 m above the deck.
                book.Boxes.Add(new MapBox("Metal", spot.Place + spot.Side * (side * reach) + Vector3.UnitY * 3, new Vector3(1.7f, 14, 2.6f), turn));
            }
            clay.Of("Plain");
            foreach (var up in (ReadOnlySpan<float>)[10, 21, 31]) clay.Box(BridgeRed, new Vector3(0, up, 0), new Vector3(reach * 2, 1.5f, 1.5f));
            // Crossed beams between the upper two.
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                clay.Bar(BridgeRed, new Vector3(side * reach, 21.5f, 0), new Vector3(-side * reach, 30.5f, 0), 0.35f, 4);
            Put(clay, spot.Place, turn);
        }

        // Each stretch between two neighbouring spots gets its own Clay per side, so the cables
        // follow a bridge that bends or climbs. The last spot only serves as an end point.
        for (var i = 0; i + 1 < spots.Length; i++)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var (a, b) = (spots[i].Place + spots[i].Side * (side * reach), spots[i + 1].Place + spots[i + 1].Side * (side * reach));
                var cable = new Clay().Bar(BridgeRed, Vector3.UnitY * Hang(i), b - a + Vector3.UnitY * Hang(i + 1), 0.24f, 5);
                // Hangers stand at every second spot and reach from deck to cable. Where the cable
                // is 1.5 m high or lower, near the ends of the bridge, there are none.
                if (i % 2 == 0 && Hang(i) > 1.5f) cable.Box("#C9B9AC", Vector3.UnitY * (Hang(i) / 2), new Vector3(0.09f, Hang(i), 0.09f));
                cable.Of("Lamps").Box("#FFE9C4", Vector3.UnitY * (Hang(i) + 0.3f), new Vector3(0.32f, 0.32f, 0.32f));
                // The turn stays 0 because b - a is already measured along the world's axes; a
                // heading would rotate the cable away from the next spot.
                Put(cable, a, 0);
            }

        // The height of the cables over the deck. They are low at both ends of the bridge, and in the middle high enough for a camera to see below
        // them.
        float Hang(int i)
        {
            const float Foot = 0.9f, Middle = 5;
            // Outside the towers the cable is a straight line from 0.9 m at the bridge's end to 34
            // m at the tower. Each division runs only if there are spots on that side, so its
            // divisor is not zero.
            if (i < first || i > last) return Maths.Lerp(Foot, Height, i < first ? i / (float)first : (spots.Length - 1f - i) / (spots.Length - 1 - last));
            // Runs from -1 at the first tower to 1 at the second, which makes the cable a
            // parabola: 34 m at both towers, 5 m in the middle, and 5 + 29 * 0.25 = 12.25 m
            // halfway between.
            var t = 2f * (i - first) / (last - first) - 1;
            return Middle + (Height - Middle) * t * t;
        }
    }

    /// <summary>A ramp to jump from, with its foot at the back. The landmark's size sets its height.</summary>
    private void Kicker(LandmarkDesign landmark, Vector2 place)
    {
        if (!floor.At(place, out var ground, out _)) throw new InvalidDataException($"The kicker at {place} stands on a road.");
        // The ground height is taken at the centre alone, so the ramp is given a depth to hide
        // gaps where the land falls away around it.
        Kicker(new Vector3(place.X, ground, place.Y), landmark.Turn, landmark.Size, deep: 0.8f);
        // Keeps the ground free for the run-up and the landing.
        var (sin, cos) = MathF.SinCos(landmark.Turn * Maths.ToRadians);
        // The strip is counted from the ramp's centre. At size 2 the ramp is 12 m long, which
        // leaves about 24 m before its foot and 79 m beyond its lip. It is also wider than the
        // ramp's 3.2 m to each side.
        for (var along = -30f; along < 85; along += 0.8f)
            for (var across = -4.8f; across <= 4.8f; across += 0.8f)
                dresser.Take(place + new Vector2(sin, cos) * along + new Vector2(cos, -sin) * across, 0.3f);
    }

    /// <param name="deep">How far it reaches into the ground, which is nowhere quite level.</param>
    private void Kicker(Vector3 place, float turn, float size, float deep = 0)
    {
        const int Steps = 6;
        // Size 2 gives a length of 12 and a height of 3. With the power of 1.45 in At, the first
        // of six steps then rises about 0.22 m over 2 m, and the last about 0.70 m.
        var (half, length, height) = (3.2f, 8 + size * 2, 1.5f * size);
        book.FreeOfSnow.Add((place, length * 0.62f));
        var pose = Maths.Pose(place, Maths.FromAngles(0, turn, 0), Vector3.One);
        var (near, far) = book.At(Sight.Building, "Plain", place);
        for (var i = 0; i < Steps; i++)
        {
            var (a, b) = (At(i), At(i + 1));
            var color = Color.Hex(i % 2 == 0 ? "#FF7A1A" : "#F1EEE6");
            // The order of corners matters here and below: Quad takes the normal from it, and this
            // order makes the driving surface face up.
            Quad(Corner(-half, a), Corner(-half, b), Corner(half, b), Corner(half, a), color);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var (low, high) = (Corner(side * half, a), Corner(side * half, b));
                var (foot, end) = (Corner(side * half, (a.Z, -deep)), Corner(side * half, (b.Z, -deep)));
                // The two flanks list their corners in opposite directions, so that both normals
                // point outwards.
                if (side > 0) Quad(foot, low, high, end, Color.Hex("#3A4048"));
                else Quad(end, high, low, foot, Color.Hex("#3A4048"));
            }
        }
        if (deep > 0)
        {
            // A buried ramp gets an apron in front of its foot, so that cars meet no step on
            // uneven ground. With a depth of 0.8 it starts 2.4 m ahead and 0.4 m below.
            var before = (Z: -3 * deep, Y: -deep / 2);
            Quad(Corner(-half, before), Corner(-half, At(0)), Corner(half, At(0)), Corner(half, before), Color.Hex("#FF7A1A"));
        }
        var (top, back) = (At(Steps), (Z: length, Y: -deep));
        Quad(Corner(half, top), Corner(-half, top), Corner(-half, back), Corner(half, back), Color.Hex("#3A4048"));

        // The ramp gets steeper towards its end.
        (float Z, float Y) At(int i) => (length * i / Steps, 0.02f + height * MathF.Pow(i / (float)Steps, 1.45f));

        // Moves the ramp back by half its length, so that the given place is its centre, and then
        // into the world. Quad therefore gets world positions.
        Vector3 Corner(float x, (float Z, float Y) at) => Vector3.Transform(new Vector3(x, at.Y, at.Z - length / 2), pose);

        void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color)
        {
            var normal = Vector3.Cross(b - a, c - a);
            // If the first three corners lie almost on a line, their cross product is close to
            // zero and normalizing it would give no usable direction. The other triangle supplies
            // the normal then.
            if (normal.LengthSquared() < 1e-6f) normal = Vector3.Cross(c - a, d - a);
            normal = Vector3.Normalize(normal);
            foreach (var page in new[] { near, far })
                page.Quad(page.Corner(a, normal, Vector2.Zero, color), page.Corner(b, normal, Vector2.Zero, color),
                    page.Corner(c, normal, Vector2.Zero, color), page.Corner(d, normal, Vector2.Zero, color));
            // Concrete, not asphalt: a car that is put back onto the road must not land on a ramp.
            book.SolidQuad("Concrete", a, b, c, d);
        }
    }

    /// <summary>The legs of the big wheel and the platform below it.</summary>
    /// <returns>The size of the box that stops cars. The landmarks below return the same, or null where cars can drive through or under them.</returns>
    private static Vector3? WheelLegs(Clay clay)
    {
        // Each pair of legs meets at the hub, and both pairs lean inwards: their feet stand at
        // 4.84 m from the middle plane, their tops at 2.2 m. The height comes from BigWheel, so
        // legs and wheel stay together.
        foreach (var z in (ReadOnlySpan<float>)[-2.2f, 2.2f])
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                clay.Bar("#E9E4D6", new Vector3(side * 11, 0, z * 2.2f), new Vector3(0, BigWheel.Hub, z), 0.5f, 6, 0.35f);
        clay.Bar("#8E969C", new Vector3(0, BigWheel.Hub, -3), new Vector3(0, BigWheel.Hub, 3), 0.9f, 10)
            .Box("#8D8981", new Vector3(0, 0.25f, 0), new Vector3(27, 0.5f, 13));
        return new Vector3(26, 3, 12);
    }

    /// <summary>What stops cars at a crane: its four legs, with room for a lorry between them.</summary>
    private static readonly (Vector3, Vector3)[] CraneParts =
        [.. from x in new[] { -7, 7 } from z in new[] { -6, 6 } select (new Vector3(x, 0, z), new Vector3(1.8f, 4, 3))];

    /// <summary>Lifts containers from ships; its arm reaches out to the front.</summary>
    private static Vector3? Crane(Clay clay)
    {
        // The legs and their feet stand where CraneParts has its boxes, and the feet have the same
        // width and depth. Move one and the other must follow, or cars will hit air.
        foreach (var x in (ReadOnlySpan<float>)[-7, 7])
        {
            foreach (var z in (ReadOnlySpan<float>)[-6, 6])
                clay.Box(BridgeRed, new Vector3(x, 13, z), new Vector3(1.1f, 26, 1.1f)).Box("#33383D", new Vector3(x, 0.6f, z), new Vector3(1.8f, 1.2f, 3));
            clay.Bar(BridgeRed, new Vector3(x, 9, -6), new Vector3(x, 25, 6), 0.35f, 4).Box(BridgeRed, new Vector3(x, 9, 0), new Vector3(0.8f, 0.9f, 12));
        }
        clay.Box(BridgeRed, new Vector3(0, 25, 6), new Vector3(15, 1.2f, 1.2f)).Box(BridgeRed, new Vector3(0, 25, -6), new Vector3(15, 1.2f, 1.2f));
        foreach (var x in (ReadOnlySpan<float>)[-2, 2]) clay.Box(BridgeRed, new Vector3(x, 26.6f, 10), new Vector3(0.7f, 1.6f, 58));
        clay.Box("#E9E4D6", new Vector3(0, 28.6f, -12), new Vector3(6, 4, 9)).Bar(BridgeRed, new Vector3(0, 26, -2), new Vector3(0, 40, -2), 0.5f, 4)
            .Bar("#55595D", new Vector3(0, 40, -2), new Vector3(0, 27, 36), 0.12f, 3).Bar("#55595D", new Vector3(0, 40, -2), new Vector3(0, 28, -18), 0.12f, 3);
        // The trolley and its container hang at 24 m along the arm. The ropes below start just
        // inside the container's top and end inside the trolley, so no gap shows.
        clay.Box("#F2B01E", new Vector3(0, 25.6f, 24), new Vector3(4.6f, 0.8f, 3)).Box("#2F7FB8", new Vector3(0, 17, 24), new Vector3(2.5f, 2.6f, 6.1f));
        foreach (var x in (ReadOnlySpan<float>)[-1, 1]) clay.Bar("#55595D", new Vector3(x, 18, 24), new Vector3(x, 25.4f, 24), 0.06f, 3);
        clay.Of("Lamps").Ball("#FF5040", new Vector3(0, 40.4f, -2), new Vector3(0.45f), 6)
            .Box("#FFF3DC", new Vector3(0, 24.2f, 0), new Vector3(10, 0.2f, 0.5f));
        // A single box around the crane would close the lane between its legs, so CraneParts does
        // the stopping.
        return null;
    }

    /// <summary>
    /// A round basin with a raised bowl and jets. Its collision is a square 10.5 m wide, which lies
    /// 1.75 m inside the basin's rim at the sides and reaches about 0.4 m past it at the corners.
    /// </summary>
    private static Vector3? Fountain(Clay clay)
    {
        clay.Post(PaleStone, Vector3.Zero, 7, 0.7f, 20).Post("#6FA3AC", new Vector3(0, 0.7f, 0), 6.4f, 0.04f, 20).Post(PaleStone, Vector3.Zero, 0.8f, 2.2f, 10)
            .Post(PaleStone, new Vector3(0, 2, 0), 1, 0.5f, 12, 2.6f).Post("#8FC0C8", new Vector3(0, 2.5f, 0), 2.4f, 0.05f, 12);
        for (var i = 0; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 10);
            // Each jet is two bars that meet at a peak of 3.2 m: one rises from the basin, the
            // other falls to just above the bowl's water. Their thickness matches where they meet.
            clay.Bar("#DCEDEF", new Vector3(sin * 5.6f, 0.7f, cos * 5.6f), new Vector3(sin * 3.6f, 3.2f, cos * 3.6f), 0.07f, 3, 0.03f)
                .Bar("#DCEDEF", new Vector3(sin * 3.6f, 3.2f, cos * 3.6f), new Vector3(sin * 2, 2.6f, cos * 2), 0.03f, 3, 0.07f);
        }
        clay.Bar("#EAF6F6", new Vector3(0, 2.5f, 0), new Vector3(0, 5, 0), 0.16f, 5, 0.04f);
        return new Vector3(10.5f, 1.4f, 10.5f);
    }

    /// <summary>A column on round steps, with a golden wheel on top.</summary>
    private static Vector3? Monument(Clay clay)
    {
        clay.Post(PaleStone, Vector3.Zero, 7.5f, 0.5f, 16).Post(PaleStone, new Vector3(0, 0.5f, 0), 5.5f, 0.5f, 16)
            .Box("#D8D0C2", new Vector3(0, 2.6f, 0), new Vector3(4, 3.4f, 4)).Post("#E4DBC8", new Vector3(0, 4.3f, 0), 1.25f, 15, 12, 1)
            .Box("#D8D0C2", new Vector3(0, 19.6f, 0), new Vector3(2.8f, 0.8f, 2.8f));
        for (var i = 0; i < 16; i++)
        {
            // Rim(16) lands on Rim(0) again, which closes the wheel. Only even points get a spoke,
            // so there are eight.
            var (a, b) = (Rim(i), Rim(i + 1));
            clay.Bar("#E9B724", a, b, 0.32f, 6);
            if (i % 2 == 0) clay.Bar("#E9B724", new Vector3(0, 22.8f, 0), a, 0.11f, 4);
        }
        clay.Ball("#E9B724", new Vector3(0, 22.8f, 0), new Vector3(0.5f), 8).Of("Lamps");
        foreach (var x in (ReadOnlySpan<float>)[-5, 5])
            foreach (var z in (ReadOnlySpan<float>)[-5, 5]) clay.Box("#FFE9C4", new Vector3(x, 1.1f, z), new Vector3(0.7f, 0.3f, 0.7f));
        return new Vector3(8.5f, 5, 8.5f);

        static Vector3 Rim(int i)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 16);
            return new Vector3(sin * 2.5f, 22.8f + cos * 2.5f, 0);
        }
    }

    /// <summary>The city's highest house: seen from every street, lit like a torch.</summary>
    private static Vector3? Tower(Clay clay)
    {
        // Tops are heights above the ground, not heights of storeys: each tier starts at the top
        // of the one before, so they must rise. The second is 108 - 58 = 50 m high.
        float[] widths = [30, 27, 22, 16], tops = [58, 108, 146, 168];
        var from = 0f;
        for (var i = 0; i < widths.Length; i++)
        {
            var (width, height) = (widths[i], tops[i] - from);
            clay.Of("Stone");
            for (var side = 0; side < 4; side++)
            {
                // Each wall needs its own mesh, as its picture coordinates are overwritten below.
                // A width of 22 m rounds to 7 windows, or 1.75 pictures across, so no window is
                // cut at a corner. The height is not rounded.
                var mesh = Shapes.Quad(width, height);
                // The picture is fitted to whole windows: four of them are 12 m wide, four floors 13.2 m high.
                for (var corner = 0; corner < mesh.Uv.Length; corner++)
                    mesh.Uv[corner] = new Vector2(mesh.Positions[corner].X / width * MathF.Round(width / 3) / 4, -mesh.Positions[corner].Y / 13.2f);
                // At also turns the ribs and lamps that follow. The wall lies on the far side and
                // they on the near side, but after four quarter turns each face has both.
                clay.At(new Vector3(0, from + height / 2, 0), side * 90).Add(mesh, Matrix4x4.CreateTranslation(0, 0, -width / 2), "#DCC8A2");
                clay.Of("Plain");
                foreach (var x in (ReadOnlySpan<float>)[-0.5f, -0.17f, 0.17f, 0.5f])
                    clay.Box("#E9DDC2", new Vector3(x * width, 0.8f, width / 2), new Vector3(1.1f, height + 1.6f, 0.9f));
                // Ends on Stone again, because the next wall is added before any other material is
                // set.
                clay.Of("Lamps").Box("#FFD08A", new Vector3(0, height / 2 + 0.4f, width / 2 + 0.1f), new Vector3(width * 0.9f, 0.3f, 0.3f)).Of("Stone");
            }
            // Clears the last side's height and turn; otherwise the roofs, and the spire after
            // them, would be placed relative to that wall.
            clay.At(Vector3.Zero).Of("Plain").Box("#6B6661", new Vector3(0, tops[i], 0), new Vector3(width, 0.4f, width));
            from = tops[i];
        }
        // These heights continue from the last top of 168 m: the cap ends at 181, the mast at 203,
        // where the red lamp sits. They do not follow if the tops change.
        clay.Post("#3E6F6A", new Vector3(0, 168, 0), 9, 13, 8, 2.4f).Post("#C9B98E", new Vector3(0, 181, 0), 0.7f, 22, 6, 0.1f).Of("Lamps")
            .Ball("#FF5040", new Vector3(0, 203, 0), new Vector3(0.8f), 6).Post("#FFC070", new Vector3(0, 167, 0), 9.2f, 1, 8);
        return new Vector3(30, 60, 30);
    }

    /// <summary>
    /// An open, eight-sided shelter. Its box fills the space between the columns, so cars cannot
    /// drive through it.
    /// </summary>
    private static Vector3? Pavilion(Clay clay)
    {
        clay.Post(PaleStone, Vector3.Zero, 5, 0.5f, 8).Post("#3E6F6A", new Vector3(0, 4.2f, 0), 5.6f, 2.4f, 8, 0.4f);
        for (var i = 0; i < 8; i++)
        {
            // Half a step of offset puts the columns at 22.5 degrees, 67.5 degrees and so on,
            // which leaves an opening straight ahead. They end 0.1 m inside the roof.
            var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / 8);
            clay.Post("#F1EEE6", new Vector3(sin * 4.5f, 0.5f, cos * 4.5f), 0.16f, 3.8f, 6);
        }
        clay.Of("Lamps").Ball("#FFE2A8", new Vector3(0, 3.9f, 0), new Vector3(0.4f), 8);
        return new Vector3(7.5f, 5, 7.5f);
    }

    /// <summary>A large lit picture on two legs.</summary>
    private static Vector3? Signboard(Clay clay, string text)
    {
        foreach (var x in (ReadOnlySpan<float>)[-4, 4]) clay.Box(Dark, new Vector3(x, 4.5f, 0), new Vector3(0.5f, 9, 0.5f));
        clay.Box(Dark, new Vector3(0, 10, 0), new Vector3(14.6f, 7.4f, 0.5f));
        // The pictures float 0.03 m off the board, so that they do not flicker against it. The
        // back one is turned before it is moved; the other way round it would land on the front.
        clay.Of("Posters").Add(Posters.Wide(text, 14, 7), Matrix4x4.CreateTranslation(0, 10, 0.28f), "#FFFFFF")
            .Add(Posters.Wide(text, 14, 7), Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(0, 10, -0.28f), "#FFFFFF");
        // Only as wide as the two legs. The board sticks out 3 m further on each side, with its
        // lower edge 6.3 m up, and cars can pass under those ends.
        return new Vector3(8.6f, 9, 0.7f);
    }
}

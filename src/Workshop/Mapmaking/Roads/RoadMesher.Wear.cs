namespace Orvo.Workshop.Mapmaking.Roads;

internal sealed partial class RoadMesher
{
    /// <summary>How high wear and the paint of fans lie over the asphalt, in metres. What covers other wear lies a little higher.</summary>
    private const float Lift = 0.016f;
    private static readonly Color Dust = Color.Hex("#7A6C5E"), Sand = Color.Hex("#BC8A60"), Tar = Color.Hex("#3B3836"), Joint = Color.Hex("#45423F"),
        Skid = Color.Hex("#2B292A"), Iron = Color.Hex("#38383B"), Steel = Color.Hex("#8E9297"), WornSteel = Color.Hex("#6E7174"), Grate = Color.Hex("#17181A");

    private int brakeMarks;

    /// <summary>
    /// The asphalt's colour after years of traffic. Tyres darken the line that cars take: the middle of straights and the inside of corners. Dust
    /// gathers at the edges, or sand blows over them.
    /// </summary>
    private static Color Worn(in Spot spot, float across, RoadKind kind)
    {
        if (!kind.IsOpenRoad && kind.Drift <= 0) return Trodden(spot, across, kind);
        var ideal = MathF.Tanh(spot.Bend * 110) * spot.Half * 0.55f;
        var off = (across - ideal) / 2.1f;
        var color = kind.Asphalt * (1 - 0.3f * MathF.Exp(-off * off));
        var fromEdge = spot.Half - MathF.Abs(across);
        if (kind.Drift <= 0) return Color.Lerp(color, Dust, Math.Clamp((1.4f - fromEdge) / 2.8f, 0, 0.5f));
        // Some stretches were laid anew, others have bleached.
        color *= 1 + 0.17f * Math.Clamp(PlaneNoise.At(new Vector2(spot.Distance * 0.013f, kind.Width), 44) * 4, -1, 1);
        var blown = kind.Drift * Math.Max(0, PlaneNoise.At(new Vector2(spot.Distance * 0.045f, MathF.Sign(across) * 7), 45) + 0.1f);
        return Color.Lerp(color, Sand, Math.Clamp((0.5f + blown - fromEdge) / (1.2f + blown), 0, 0.85f));
    }

    /// <summary>The same for streets: every lane has its own dark middle, each stretch its own age, and dirt lies along the kerb.</summary>
    private static Color Trodden(in Spot spot, float across, RoadKind kind)
    {
        var lane = kind.LaneLine is null ? spot.Half : spot.Half / 2;
        var off = (MathF.Abs(across) % lane - lane / 2) / (lane * 0.3f);
        var color = kind.Asphalt * (1 - 0.26f * MathF.Exp(-off * off));
        color *= 1 + 0.13f * Math.Clamp(PlaneNoise.At(new Vector2(spot.Distance * 0.017f, kind.Width + MathF.Floor(across / lane)), 44) * 4, -1, 1);
        var dirt = 1.3f + 1.6f * PlaneNoise.At(new Vector2(spot.Distance * 0.06f, MathF.Sign(across) * 7), 45);
        return Color.Lerp(color, Dust, Math.Clamp((dirt - (spot.Half - MathF.Abs(across))) / 2.6f, 0, 0.55f));
    }

    /// <summary>What tyres and sand have left of a painted line.</summary>
    private static float PaintLeft(in Spot spot, float across, RoadKind kind) =>
        kind.Drift > 0 ? 0.84f + 0.26f * PlaneNoise.At(new Vector2(spot.Distance * 0.21f, across), 46) : 1;

    /// <summary>Adds what the years, the weather, cars and fans have left on a road.</summary>
    private void Wear(RoadSection section)
    {
        if (!section.IsBridge && section.Road.Kind.Name is "street" or "avenue" or "lane" or "mile" or "town" or "backstreet" or "ring")
        {
            Mend(section);
            Drains(section);
        }
        if (!section.IsBridge && section.Road.Kind is { IsOpenRoad: true, Name: not "circuit" }) Crumble(section);
        if (section.IsBridge) Joints(section);
        if (section.Road.Kind is { IsOpenRoad: false, Drift: <= 0 }) Stops(section);
        if (section.Road.Kind.HasSlides) Slides(section);
        if (section.Road.Kind.SlabLength > 0) Slabs(section);
        var written = section.Road.Kind.HasFans ? Cheers(section) : [];
        // What follows is for roads over which sand blows, and for those of fans.
        if (section.Road.Kind is { Drift: <= 0, HasFans: false }) return;
        var spots = section.Spots;
        var random = new Random((int)spots[0].Place.X * 7 + spots.Length);
        for (var i = 5; i + 5 < spots.Length; i += random.Next(4, 9))
        {
            // No patch covers what fans have painted.
            if (random.Next(3) == 0 && !written.Exists(word => i + LongestPatch > word.From && i < word.To)) Patch(section, i + random.NextSingle(), random);
            else Crack(section, i, random);
        }
        if (section.Road.Kind.Drift <= 0) return;
        // Cars brake for each corner: their marks end a little before it begins.
        for (var i = 24; i < spots.Length; i++)
            if (MathF.Abs(spots[i].Bend) > 0.0085f && MathF.Abs(spots[i - 1].Bend) <= 0.0085f)
                for (var mark = random.Next(2, 5); mark > 0; mark--) Brake(section, i - random.Next(3, 9), random);
    }

    /// <summary>Steel plates and tar over the expansion gaps of a bridge. Anything finer would flicker from afar.</summary>
    private void Joints(RoadSection section)
    {
        for (var i = 4; i + 4 < section.Spots.Length; i += 7)
        {
            var page = book.At(Sight.Road, "Road", section.Spots[i].Place).Near;
            var half = section.Road.Half;
            foreach (var (from, to, lift, color) in new[] { (0f, 0.14f, 0f, Tar), (0.035f, 0.105f, 0.006f, WornSteel) })
                page.Quad(Point(page, section, i + from, -half, lift, color), Point(page, section, i + to, -half, lift, color),
                    Point(page, section, i + to, half, lift, color), Point(page, section, i + from, half, lift, color));
        }
    }

    /// <summary>Adds a few brake marks at the end of a section, before the junction, and others along it.</summary>
    private void Stops(RoadSection section)
    {
        var (random, length) = (new Random((int)(section.Spots[0].Place.X * 3 + section.Spots[0].Place.Z)), section.Spots.Length);
        if (length < 24) return;
        for (var mark = random.Next(1, 4); mark > 0; mark--) Brake(section, length - random.Next(5, 9), random);
        for (var i = random.Next(20, 40); i + 12 < length; i += random.Next(24, 60)) Brake(section, i, random);
    }

    /// <summary>Manholes and mended asphalt: a street that people have used for a hundred years.</summary>
    private void Mend(RoadSection section)
    {
        var random = new Random((int)(section.Spots[0].Place.X * 7 + section.Spots[0].Place.Z));
        var half = section.Spots[0].Half;
        // The ends of the section are left to arrows and stop lines.
        for (var i = 5 + random.Next(4); i + 8 < section.Spots.Length; i += 5 + random.Next(6))
        {
            var across = (random.NextSingle() * 1.5f - 0.75f) * half;
            if (random.Next(3) == 0)
            {
                Manhole(section.Spots[i], across);
                continue;
            }
            // Patches lie beside the painted lines, never over them.
            var (width, length, tone) = (0.5f + random.NextSingle() * 0.9f, 1 + random.Next(3), random.Next(2) == 0 ? 0.8f : 0.9f);
            across = MathF.CopySign(half * 0.25f, across) + (random.NextSingle() - 0.5f) * 0.4f;
            Line(section, i, i + length, _ => across - width / 2, width, 0.006f, (spot, side, _) => Worn(spot, side, section.Road.Kind) * tone, isSeenFar: false);
        }
    }

    private void Manhole(Spot spot, float across)
    {
        var page = book.At(Sight.Road, "Road", spot.Place).Near;
        for (var part = 1; part < 7; part++) page.Triangle(Rim(0), Rim(part), Rim(part + 1));

        int Rim(int part)
        {
            var (sin, cos) = MathF.SinCos(part * MathF.Tau / 8);
            return page.Corner(spot.At(across + sin * 0.4f) + spot.Forward * (cos * 0.4f) + Vector3.UnitY * (Lift + 0.006f), Vector3.UnitY,
                new Vector2(sin, cos) / 9, Iron);
        }
    }

    /// <summary>Grates along the kerbs, by turns on one side and on the other.</summary>
    private void Drains(RoadSection section)
    {
        const int Apart = 7, Slots = 4;
        const float Long = 0.19f, Wide = 0.44f;
        var side = 1;
        for (var i = 4; i + 4 < section.Spots.Length; i += Apart, side = -side)
        {
            var page = book.At(Sight.Road, "Road", section.Spots[i].Place).Near;
            var edge = side * (section.Road.Half - 0.06f);
            Plate(0, 1, 0, 1, 0.006f, Steel);
            // Slots across the road would be thinner than a pixel from a few metres on.
            for (var slot = 0; slot < Slots; slot++) Plate(0.1f, 0.9f, (slot + 0.25f) / Slots, (slot + 0.8f) / Slots, 0.01f, Grate);

            void Plate(float from, float to, float near, float far, float lift, Color color)
            {
                var (start, end, one, two) = (i + from * Long, i + to * Long, edge - side * near * Wide, edge - side * far * Wide);
                if (side > 0) (one, two) = (two, one);
                page.Quad(Point(page, section, start, one, lift, color), Point(page, section, end, one, lift, color),
                    Point(page, section, end, two, lift, color), Point(page, section, start, two, lift, color));
            }
        }
    }

    /// <summary>Frost and heavy lorries have broken pieces out of the edges, where no kerb holds them. The shoulder's colour fills the gaps.</summary>
    private void Crumble(RoadSection section)
    {
        var (half, shoulder) = (section.Road.Half, section.Road.Kind.Strips[0].Color);
        // The line at the edge stays whole: a broken piece over it would look like a plank.
        var deepest = section.Road.Kind.EdgeLine is null ? 1 : EdgeOfLine - section.Road.Kind.LineWidth / 2 - 0.04f;
        var random = new Random((int)(section.Spots[0].Place.X * 5 + section.Spots[0].Place.Z) + section.Spots.Length);
        for (var i = 2 + random.NextSingle() * 4; i + 4 < section.Spots.Length; i += 1.5f + random.NextSingle() * 5)
        {
            var (side, length, deep) = (random.Next(2) * 2 - 1, 0.3f + random.NextSingle() * 1.2f, deepest * (0.5f + random.NextSingle() * 0.5f));
            if (Stripes(section, section.Spots[(int)i], side) is not null || Stripes(section, section.Spots[(int)(i + length) + 1], side) is not null) continue;
            var cuts = new float[7 + random.Next(5)];
            for (var cut = 1; cut + 1 < cuts.Length; cut++) cuts[cut] = deep * (0.35f + 0.65f * random.NextSingle());
            for (var cut = 0; cut + 1 < cuts.Length; cut++)
            {
                var page = book.At(Sight.Road, "Road", section.Spots[(int)i].Place).Near;
                var (a, b, c, d) = (Corner(cut, 0), Corner(cut + 1, 0), Corner(cut + 1, cuts[cut + 1]), Corner(cut, cuts[cut]));
                if (side > 0) page.Quad(d, c, b, a);
                else page.Quad(a, b, c, d);

                int Corner(int number, float inwards) => Point(page, section, i + length * number / (cuts.Length - 1), side * (half - inwards), 0.006f, shoulder);
            }
        }
    }

    /// <summary>The longest patch, with the shift at its beginning, in cuts of the section.</summary>
    private const float LongestPatch = 3.8f;

    private void Patch(RoadSection section, float at, Random random)
    {
        var half = section.Road.Half;
        var width = 1.6f + random.NextSingle() * (half - 2.6f);
        var left = (random.NextSingle() * 2 - 1) * (half - 1 - width / 2) - width / 2;
        var length = 0.5f + random.NextSingle() * 2.2f;
        var tone = random.Next(4) == 0 ? 1.14f : 0.8f + random.NextSingle() * 0.12f;
        Line(section, at, at + length, _ => left - 0.04f, width + 0.08f, 0, (_, _, _) => Joint, isSeenFar: false);
        Line(section, at + 0.01f, at + length - 0.01f, _ => left, width, 0.006f, (spot, across, _) => Worn(spot, across, section.Road.Kind) * tone, isSeenFar: true);
    }

    /// <summary>A crack filled with tar, from side to side or along the road.</summary>
    private void Crack(RoadSection section, float at, Random random)
    {
        var half = section.Road.Half - 0.8f;
        if (random.Next(3) == 0)
        {
            var (middle, phase) = ((random.NextSingle() * 2 - 1) * half * 0.8f, random.NextSingle() * 6);
            Line(section, at, at + 2 + random.NextSingle() * 3, along => middle + 0.3f * MathF.Sin(along * 2.3f + phase) + 0.12f * MathF.Sin(along * 7 + phase),
                0.07f, 0, (_, _, _) => Tar, isSeenFar: false, pieces: 3);
            return;
        }
        var page = book.At(Sight.Road, "Road", section.Spots[(int)at].Place).Near;
        var last = (Across: -half, Along: at + random.NextSingle() * 0.2f);
        for (var across = -half; across < half;)
        {
            across = Math.Min(half, across + 0.3f + random.NextSingle() * 0.9f);
            var next = (Across: across, Along: last.Along + (random.NextSingle() - 0.5f) * 0.09f);
            page.Quad(Corner(last, 0), Corner(last, 0.011f), Corner(next, 0.011f), Corner(next, 0));
            last = next;
        }

        int Corner((float Across, float Along) place, float further) => Point(page, section, place.Along + further, place.Across, 0, Tar);
    }

    /// <summary>The two marks of a braking car, which stops at <paramref name="end"/>, counted in cuts of the section.</summary>
    private void Brake(RoadSection section, float end, Random random)
    {
        // Marks lie at different heights, so that none flickers where they cross.
        var lift = 0.01f + brakeMarks++ % 3 * 0.003f;
        var length = 5 + random.NextSingle() * 6;
        var (start, half) = (Math.Max(1, end - length), section.Road.Half - 2);
        var (from, to) = ((random.NextSingle() * 2 - 1) * half, -MathF.Sign(section.Spots[(int)end + 3].Bend) * half * random.NextSingle());
        // However wide the road is, a braking car does not move far across it.
        to = from + Math.Clamp(to - from, -2.5f, 2.5f);
        if (section.Road.Kind.MiddleLine is not null && !section.Road.Kind.IsOpenRoad)
        {
            // In town cars brake within their lane, so that no mark hides a painted line.
            var lane = section.Road.Half / (section.Road.Kind.LaneLine is null ? 1 : 2);
            from = MathF.CopySign(lane * (MathF.Floor(MathF.Abs(from) / lane) + 0.5f), from);
            to = from + (random.NextSingle() - 0.5f) * 0.8f;
        }
        foreach (var wheel in (ReadOnlySpan<float>)[-0.78f, 0.78f])
            Line(section, start, end, along => Maths.LerpFree(from, to, Maths.Smooth((along - start) / length)) + wheel - 0.11f, 0.22f, lift,
                (spot, across, along) =>
                    Color.Lerp(Worn(spot, across, section.Road.Kind), Skid, 0.75f * Maths.Smooth((along - start) / 3) * Maths.Smooth((end - along) / 2)), isSeenFar: true);
    }

    /// <summary>
    /// Paint or tar on the road. From, to and along count in cuts of the section, so that the line lies flat on the pieces of road between them. A line that
    /// winds has several pieces from one cut to the next.
    /// </summary>
    private void Line(RoadSection section, float from, float to, Func<float, float> left, float width, float lift, Func<Spot, float, float, Color> color,
        bool isSeenFar, int pieces = 1)
    {
        to = Math.Min(to, section.Spots.Length - 1.01f);
        for (var along = from; along < to - 0.001f;)
        {
            var next = Math.Min(to, (MathF.Floor(along * pieces + 0.001f) + 1) / pieces);
            var (near, far) = book.At(Sight.Road, "Road", section.Spots[(int)along].Place);
            Piece(near, along, next);
            if (isSeenFar) Piece(far, along, next);
            along = next;
        }

        void Piece(MeshPage page, float start, float end)
        {
            page.Quad(Corner(start, 0), Corner(end, 0), Corner(end, width), Corner(start, width));

            int Corner(float along, float aside) =>
                Point(page, section, along, left(along) + aside, lift, color(section.Spots[(int)MathF.Round(along)], left(along) + aside, along));
        }
    }

    /// <summary>Pairs of black arcs through every hairpin: the tail swings out at its entry and comes back to the inside at its end.</summary>
    private void Slides(RoadSection section)
    {
        const float Tight = 0.02f;
        var spots = section.Spots;
        for (var from = 4; from + 4 < spots.Length; from++)
        {
            if (MathF.Abs(spots[from].Bend) < Tight) continue;
            var to = from;
            while (to + 4 < spots.Length && MathF.Abs(spots[to].Bend) >= Tight) to++;
            var (random, outside) = (new Random(from), -MathF.Sign(spots[from].Bend));
            for (var mark = 0; mark < 3; mark++)
            {
                var (start, end, wide) = (from - random.Next(4), to + random.Next(4), outside * (0.4f + random.NextSingle() * 2.6f));
                foreach (var wheel in (ReadOnlySpan<float>)[-0.8f, 0.8f])
                    Line(section, start, end, along => wheel + wide * MathF.Sin((along - start) / (end - start) * MathF.PI) - outside * 0.9f - 0.13f, 0.26f, 0.01f + mark * 0.003f,
                        (spot, across, along) => Color.Lerp(Worn(spot, across, section.Road.Kind), Skid,
                            0.8f * Maths.Smooth((along - start) / 3) * Maths.Smooth((end - along) / 4)), isSeenFar: false);
            }
            from = to;
        }
    }

    /// <summary>Adds a corner on the road: <paramref name="along"/> counts in cuts of the section, <paramref name="across"/> in metres.</summary>
    private static int Point(MeshPage page, RoadSection section, float along, float across, float lift, Color color)
    {
        var i = Math.Min((int)along, section.Spots.Length - 2);
        var (a, b) = (section.Spots[i], section.Spots[i + 1]);
        return page.Corner(Vector3.Lerp(a.At(across), b.At(across), along - i) + Vector3.UnitY * (Lift + lift), a.Up,
            new Vector2(across, a.Distance + (along - i) * RoadNet.Step) / Grain, color);
    }
}

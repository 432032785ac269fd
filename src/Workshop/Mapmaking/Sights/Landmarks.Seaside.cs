/*
 * Builds three landmarks of the coast: a pier, a lone rock and a lighthouse. Build calls Pier and
 * SeaStack with the design and its place; both find their own height, shape a Clay in local metres
 * and hand it to Put, which turns and moves it. Lighthouse only shapes the Clay it is given, and
 * Stand places the result and stops cars with the returned box. Lamps, props and solid blocks
 * bypass the Clay and go to the book in world positions, so Pier converts them itself.
 */
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    /// <summary>
    /// A pier: a long deck on piles with huts and lamps, and a big wheel on the broad head at its end. It begins on land and leads to the landmark's front.
    /// </summary>
    private void Pier(LandmarkDesign landmark, Vector2 place)
    {
        const float Deck = 3.6f, Half = 4.5f, Bay = 8, HeadHalf = 17, Head = 26;
        const string Pile = "#6E5A48", Rail = "#F4F0E6";
        string[] planks = ["#C9A77C", "#B8946A", "#D3B48A"];
        string[] roofs = ["#E8452F", "#1E9FD6", "#F7B51E", "#2FB58A", "#EF6FA0"];
        // The ground at the land end sets the height of the whole pier: the deck stays level 3.6 m
        // above it, however the sea bed falls, and the piles reach 4 m below it.
        if (!floor.At(place, out var ground, out _)) throw new InvalidDataException($"The pier at {place} begins on a road.");
        var (clay, length, pose) = (new Clay(), landmark.Length, Maths.FromAngles(0, landmark.Turn, 0));
        // The head runs from length to length + 26, so its centre lies half its depth beyond the
        // deck.
        var middle = length + Head / 2;
        // Only whole bays of 8 m are built: a length of 64 gives 8 bays, the last of which ends
        // just where the head begins.
        var bays = (int)(length / Bay);
        for (var bay = 0; bay < bays; bay++)
        {
            var z = (bay + 0.5f) * Bay;
            // Four planks of 2 m fill a bay, each 6 cm short to leave a gap. Counting them on from
            // bay to bay keeps the three colours in turn where bays meet.
            for (var plank = 0; plank < 4; plank++)
                clay.Box(planks[(bay * 4 + plank) % 3], new Vector3(0, Deck, z + (plank - 1.5f) * Bay / 4), new Vector3(Half * 2, 0.3f, Bay / 4 - 0.06f));
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // Each side's bar runs from just under the deck to the opposite pile at ground
                // level, so the two sides together make a cross.
                clay.Post(Pile, new Vector3(side * (Half - 0.7f), -4, z), 0.3f, Deck + 4, 6)
                    .Bar(Pile, new Vector3(side * (Half - 0.7f), Deck - 0.4f, z), new Vector3(-side * (Half - 0.7f), 0, z), 0.12f, 4);
                Fence(new Vector3(side * Half, Deck, z), new Vector3(0.12f, 0, Bay));
                if (bay % 2 == 1) Lamp(new Vector3(side * Half, Deck, z));
            }
            clay.Box(Pile, new Vector3(0, Deck - 0.4f, z), new Vector3(Half * 2, 0.4f, 0.4f));
            // Huts stand in bays 2, 5, 8 and so on. These are even and odd by turns, so the huts
            // change sides, and the roofs go through all five colours before one repeats.
            if (bay % 3 == 2) Hut(new Vector3(bay % 2 == 0 ? Half - 2 : 2 - Half, Deck, z), roofs[bay % roofs.Length], roofTilt: bay % 2 == 0 ? 8 : -8);
        }
        clay.Box(planks[0], new Vector3(0, Deck, middle), new Vector3(HeadHalf * 2, 0.3f, Head));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Fence(new Vector3(side * HeadHalf, Deck, middle), new Vector3(0.12f, 0, Head));
            for (var pile = 0; pile < 4; pile++) clay.Post(Pile, new Vector3(side * (HeadHalf - 1), -4, length + 1 + pile * 8), 0.35f, Deck + 4, 6);
            foreach (var z in (ReadOnlySpan<float>)[length + 0.5f, length + Head - 0.5f])
            {
                // The flag is 2.8 m wide and centred 1.5 m from its pole, so it starts at the
                // pole's edge; on both sides it points to positive x, as if in one wind.
                clay.Post(Rail, new Vector3(side * (HeadHalf - 1), Deck, z), 0.1f, 9, 5)
                    .Box(roofs[side > 0 ? 0 : 2], new Vector3(side * (HeadHalf - 1) + 1.5f, Deck + 7.8f, z), new Vector3(2.8f, 1.8f, 0.08f));
                Lamp(new Vector3(side * HeadHalf * 0.5f, Deck, z));
            }
        }
        Fence(new Vector3(0, Deck, length + Head), new Vector3(HeadHalf * 2, 0, 0.12f));
        // Steps up from the sand, under a gate with a name that can be read from afar.
        for (var step = 0; step < 8; step++)
            clay.Box(planks[step % 2], new Vector3(0, Deck * (step + 0.5f) / 8 - 0.3f, -4 + step * 0.5f), new Vector3(Half * 2 - 1, Deck / 8 + 0.3f, 0.55f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Box(Rail, new Vector3(side * Half, 4.2f, 0.3f), new Vector3(1, 9, 1)).Ball(roofs[2], new Vector3(side * Half, 9.2f, 0.3f), new Vector3(0.8f), 8);
        // The half turn makes the name face those who come from the land; it stands 5 cm in front
        // of the board, whose face is at z = 0.05.
        clay.Box("#17324D", new Vector3(0, 8, 0.3f), new Vector3(Half * 2, 2.2f, 0.5f)).Of("Signs")
            .Add(Signs.Board("ORVO", 7.6f, 1.9f), Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(0, 8, 0), "#FFFFFF").Of("Plain");
        // Keep this the last shape: At moves the origin of whatever is added to the clay
        // afterwards to the middle of the head.
        WheelLegs(clay.At(new Vector3(0, Deck, middle)));
        Put(clay, new Vector3(place.X, ground, place.Y), landmark.Turn);
        // WheelLegs gives only the fixed legs; the wheel itself is a prop, set at the same spot in
        // world terms.
        book.Stand("pier wheel", 0, At(new Vector3(0, Deck, middle)), landmark.Turn);
        // One block closes the whole entrance, from the lowest step to behind the gate, so cars
        // can't climb to the deck.
        book.Block("Wood", At(new Vector3(0, 0, -1.5f)), new Vector3(Half * 2 + 1, 6, 6), landmark.Turn);
        // Only the piles that cars can reach in the shallow water are solid.
        for (var bay = 0; bay < 3; bay++)
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                if (At(new Vector3(side * (Half - 0.7f), 0, (bay + 0.5f) * Bay)) is var pile && floor.At(new Vector2(pile.X, pile.Z), out var bed, out _))
                    book.Block("Wood", pile with { Y = bed }, new Vector3(0.7f, 3.5f, 0.7f), landmark.Turn);
        KeepClear(place, landmark.Turn, Half + 1, 8);

        // Turns and moves a local point just as Put does with the clay. The two must agree, or
        // lights and solid blocks would part from the shapes.
        Vector3 At(Vector3 local) => new Vector3(place.X, ground, place.Y) + Vector3.Transform(local, pose);

        // The longer part of along is the fence's run, the other its thickness; foot is the middle
        // of the run.
        void Fence(Vector3 foot, Vector3 along)
        {
            foreach (var height in (ReadOnlySpan<float>)[0.65f, 1.15f]) clay.Box(Rail, foot + Vector3.UnitY * height, along with { Y = 0.1f });
            var count = (int)(Math.Max(along.X, along.Z) / 2);
            // One post for every 2 m, in the middle of its share: a run of 8 gives posts at -3,
            // -1, 1 and 3. Parts of along up to 1 m count as thickness and are set to zero, which
            // keeps the posts in line.
            for (var i = 0; i < count; i++)
                clay.Box(Rail, foot + (along with { X = along.X > 1 ? along.X : 0, Z = along.Z > 1 ? along.Z : 0 }) * ((i + 0.5f) / count - 0.5f) + Vector3.UnitY * 0.6f,
                    new Vector3(0.1f, 1.2f, 0.1f));
        }

        void Lamp(Vector3 foot)
        {
            // The material set by Of holds for all that follows, so it goes back to Plain;
            // otherwise the next planks would be made of lamp material.
            clay.Post("#2E4A4C", foot, 0.07f, 4, 5).Of("Lamps").Ball("#FFF0CC", foot + Vector3.UnitY * 4.2f, new Vector3(0.32f), 8).Of("Plain");
            book.Lamps.Add(new MapLamp(At(foot + Vector3.UnitY * 4), 13));
        }

        void Hut(Vector3 foot, string roof, float roofTilt)
        {
            clay.Box("#FBF7EE", foot + Vector3.UnitY * 1.5f, new Vector3(3.2f, 2.7f, 4.4f)).Box("#2A3B48", foot + Vector3.UnitY * 1.7f, new Vector3(3.26f, 1, 3));
            for (var i = 0; i < 5; i++)
                clay.Box(i % 2 == 0 ? roof : "#FBF7EE", foot + new Vector3(0, 3, (i - 2) * 0.94f), new Vector3(4.4f, 0.16f, 0.94f), 0, 0, roofTilt);
        }
    }

    /// <summary>A rock that stands alone in the sea, green on top. The landmark's size is half its width, its length the rock's height.</summary>
    private void SeaStack(LandmarkDesign landmark, Vector2 place)
    {
        // A negative distance means that the place is inside the area. The rock stands on that
        // water's level, and the floor isn't asked.
        var water = design.Land.Areas.FirstOrDefault(area => area.Kind == "water" && Areas.Distance(area.Points, place) < 0)
            ?? throw new InvalidDataException($"The sea stack at {place} stands on land.");
        string[] stones = ["#B49A80", "#A68B72", "#C2AA90"], greens = ["#5F9040", "#4E7E38", "#78A24A"];
        // The seed comes from the place, so a rock looks the same in every build until it is
        // moved. One more draw below would change all that follow it.
        var (wide, tall, random) = (landmark.Size, landmark.Length, new Random((int)(place.X * 3 + place.Y)));
        var clay = new Clay();
        // A few pillars that lean on each other, the tallest in the middle.
        for (var i = 0; i < 5; i++)
        {
            // Steps of 2.4 radians, about 137 degrees, spread the outer pillars round the middle
            // without lining them up.
            var (sin, cos) = MathF.SinCos(i * 2.4f + random.NextSingle());
            var (foot, up) = (new Vector3(sin, 0, cos) * (i == 0 ? 0 : wide * 0.62f), tall * (i == 0 ? 1 : 0.35f + random.NextSingle() * 0.4f));
            var half = wide * (i == 0 ? 0.62f : 0.3f + random.NextSingle() * 0.2f);
            clay.Of("Crag").Lump(stones[i % 3], foot + Vector3.UnitY * (up * 0.38f), new Vector3(half, up * 0.6f, half), random.Next(90), 10, 0.5f)
                .Of("Plain").Lump(greens[i % 3], foot + Vector3.UnitY * (up * 0.9f), new Vector3(half * 0.72f, up * 0.12f + 1.5f, half * 0.72f), random.Next(90), 9, 0.6f);
        }
        Put(clay, new Vector3(place.X, water.Height, place.Y), landmark.Turn);
    }

    /// <summary>White and blue, with a gallery around its lamp.</summary>
    /// <returns>The size of the box that stops cars.</returns>
    private static Vector3? Lighthouse(Clay clay)
    {
        const int Bands = 7;
        const float Band = 3.6f, Foot = 3.6f, Top = 2.1f;
        // Each band ends at the radius with which the next begins, so the tower tapers without
        // ledges.
        for (var i = 0; i < Bands; i++)
            clay.Post(i % 2 == 0 ? "#F3EFE4" : "#1F5F9E", new Vector3(0, i * Band, 0), Width(i), Band, 18, Width(i + 1));
        const float Gallery = Bands * Band;
        clay.Post("#8F948F", new Vector3(0, Gallery, 0), 3.2f, 0.4f, 18).Post("#2A3540", new Vector3(0, Gallery + 3.4f, 0), 2.2f, 1.7f, 14, 0.2f)
            .Post("#2A3540", new Vector3(0, Gallery + 5, 0), 0.08f, 2, 5).Box("#F3EFE4", new Vector3(6.5f, 1.6f, 0), new Vector3(8, 3.2f, 6))
            .Box("#1F5F9E", new Vector3(6.5f, 3.5f, 0), new Vector3(8.8f, 0.6f, 6.8f)).Box(Hole, new Vector3(7.5f, 1.5f, 3.02f), new Vector3(1.3f, 2.4f, 0.1f));
        // Ten posts for the railing near the gallery's edge, and ten bars at 1.75 m that stand
        // just outside the lamp's glass and reach up to the roof.
        for (var i = 0; i < 10; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 10);
            clay.Post("#E9E4D6", new Vector3(sin * 3, Gallery + 0.4f, cos * 3), 0.06f, 1.1f, 4).Post("#2A3540", new Vector3(sin, 0, cos) * 1.75f + Vector3.UnitY
                * (Gallery + 0.4f), 0.08f, 3, 4);
        }
        clay.Of("Lamps").Post("#FFE9A8", new Vector3(0, Gallery + 0.5f, 0), 1.5f, 2.8f, 14);
        return new Vector3(6.4f, 12, 6.4f);

        // The tower's radius at the foot of a band: 3.6 for band 0, about 3.39 for band 1, and 2.1
        // for 7, the top of the last one.
        static float Width(int band) => Foot + (Top - Foot) * band / Bands;
    }
}

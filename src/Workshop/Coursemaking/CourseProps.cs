/*
 * Builds the gates, rings, barriers, rides and blocks of a course from simple solids, sorted by
 * material. The public methods return a new Clay in its own space, with X across the way, Y up and
 * Z along it, and the caller poses it: CourseBuilder.Put for what stands still, RidePlan.At for
 * what moves. Some sizes are shared with RidePlan and CourseBuilder, so that what is drawn matches
 * the distances they reckon with.
 */
using Orvo.Workshop.Mapmaking;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Coursemaking;

/// <summary>Things on a course, shaped like toys: large and round. All stand at the origin and face the cars that come.</summary>
internal static class CourseProps
{
    private const float GateHeight = 7.2f;

    /// <summary>A gate over the way; start and finish have a text on it.</summary>
    public static Clay Gate(float width, string paint, string? text)
    {
        // The posts stand beyond the kerbs, so the gate leaves the whole width of the way free.
        var (clay, reach) = (new Clay().Of("Toy"), width / 2 + DeckMesher.Kerb + 0.55f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The post starts 1.4 m below the way and is longer by as much, so its top stays at
            // GateHeight.
            clay.Post(Paints.Cream, new Vector3(side * reach, -1.4f, 0), 0.42f, GateHeight + 1.4f, 10)
                .Ball(paint, new Vector3(side * reach, GateHeight + 0.45f, 0), new Vector3(0.8f), 10)
                .Post(paint, new Vector3(side * reach, 0.6f, 0), 0.56f, 0.8f, 10).Post(paint, new Vector3(side * reach, 3.6f, 0), 0.56f, 0.8f, 10);
            if (text is null) clay.Bar(paint, new Vector3(side * reach, -1.1f, 0), new Vector3(side * (reach - 1.3f), -0.9f, 0), 0.32f, 8);
        }
        // The material must go back to "Toy" after the bar, or the box behind the text would be
        // made of the light one too.
        clay.Of("Toy light").Bar(paint, new Vector3(-reach, GateHeight - 0.3f, 0), new Vector3(reach, GateHeight - 0.3f, 0), 0.34f, 10).Of("Toy");
        if (text is null) return clay;
        const float Wide = 7.6f, High = 1.9f;
        clay.Box(Paints.Cream, new Vector3(0, GateHeight + 0.8f, 0), new Vector3(Wide + 0.5f, High + 0.5f, 0.5f));
        // The box reaches 0.25 m to either side, so boards at 0.27 m lie just in front of it. The
        // second is turned round before it is moved, and so can be read from behind.
        return clay.Of("Signs").Add(Signs.Board(text, Wide, High), Matrix4x4.CreateTranslation(0, GateHeight + 0.8f, 0.27f), Paints.White)
            .Add(Signs.Board(text, Wide, High), Matrix4x4.CreateRotationY(MathF.PI) * Matrix4x4.CreateTranslation(0, GateHeight + 0.8f, -0.27f), Paints.White);
    }

    /// <summary>The ring of a teleport.</summary>
    public static Clay Portal() => new Clay().Of("Toy light").Add(Ring(5.2f, 0.55f), Upright(new Vector3(0, 3.4f, 0)), Paints.Portal)
        .Add(Ring(4.4f, 0.2f), Upright(new Vector3(0, 3.4f, 0)), Paints.White);

    /// <summary>A hoop to fly through.</summary>
    public static Clay Hoop() => new Clay().Of("Toy light").Add(Ring(5, 0.5f), Upright(Vector3.Zero), Paints.Goal)
        // A dark ring around the light one, so that the hoop stands out from any sky.
        .Of("Toy").Add(Ring(5.6f, 0.2f, 5), Upright(Vector3.Zero), Paints.Dark);

    /// <summary>A soft wall behind the finish.</summary>
    public static Clay Stop(float width)
    {
        var clay = new Clay().Of("Toy");
        const float Thick = 0.55f;
        // A width of 14 gives 12 steps and thus 13 posts, about 1.17 m apart and 1.1 m thick.
        // Below 1.1 m the count would be 0 and the places not a number.
        var count = (int)(width / (Thick * 2));
        for (var i = 0; i <= count; i++)
            clay.Post(i % 2 == 0 ? Paints.Goal : Paints.White, new Vector3((i / (float)count - 0.5f) * width, 0, -0.6f), Thick, 1.5f, 10)
                .Ball(i % 2 == 0 ? Paints.Goal : Paints.White, new Vector3((i / (float)count - 0.5f) * width, 1.5f, -0.6f), new Vector3(Thick), 10);
        return clay;
    }

    /// <summary>The frame from which a ball swings.</summary>
    public static Clay Gallows(float width)
    {
        var (clay, reach) = (new Clay().Of("Toy"), width / 2 + 2.6f);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Bar(Paints.Cream, new Vector3(side * reach, -2, -2.4f), new Vector3(side * reach, RidePlan.BallHook, 0), 0.34f, 8)
                .Bar(Paints.Cream, new Vector3(side * reach, -2, 2.4f), new Vector3(side * reach, RidePlan.BallHook, 0), 0.34f, 8)
                .Bar(Paints.Cream, new Vector3(side * reach, -1.6f, 0), new Vector3(side * width / 4, -0.8f, 0), 0.4f, 8)
                .Bar(Paints.Danger, new Vector3(side * reach, -2, -2.7f), new Vector3(side * reach, -2, 2.7f), 0.42f, 8);
        // The bar lies at the height where RidePlan.At ties the rope, so the ball seems to hang
        // from it.
        return clay.Bar(Paints.Danger, new Vector3(-reach - 0.5f, RidePlan.BallHook, 0), new Vector3(reach + 0.5f, RidePlan.BallHook, 0), 0.42f, 10);
    }

    /// <summary>The part of a ride that moves.</summary>
    public static Clay Ride(RidePlan ride) => ride.Kind switch
    {
        RideKind.Ferry => Ferry(ride.From.Width),
        RideKind.Pusher => Pusher(),
        RideKind.Spinner => Beam(),
        _ => Ball(),
    };

    private static Clay Ferry(float width)
    {
        var (clay, length) = (new Clay().Of("Toy"), CourseBuilder.FerryLength);
        // The cream floor is 0.5 m thick with its middle at -0.25, so its top lies at 0, level
        // with the way at either end.
        clay.Box(Paints.Cream, new Vector3(0, -0.25f, 0), new Vector3(width, 0.5f, length)).Box(Paints.Boost, new Vector3(0, -0.8f, 0),
            new Vector3(width + 0.8f, 0.6f, length));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The rails begin where the floor's width ends, so they take nothing from it, and rise
            // 0.5 m above it.
            clay.Box(Paints.Boost, new Vector3(side * (width / 2 + 0.2f), 0, 0), new Vector3(0.4f, 1, length));
            // Balloons below the ferry, on which it seems to float.
            foreach (var end in (ReadOnlySpan<float>)[-0.36f, 0.36f])
                clay.Ball(Paints.White, new Vector3(side * width * 0.3f, -2, end * length), new Vector3(1.5f, 1.2f, 1.5f), 12);
        }
        for (var i = -2; i <= 2; i++) clay.Box(Paints.Boost, new Vector3(0, 0.005f, i * 2), new Vector3(width * 0.7f, 0.01f, 0.5f));
        return clay;
    }

    private static Clay Pusher()
    {
        var size = PusherSize;
        var clay = new Clay().Of("Toy").Box(Paints.Danger, new Vector3(0, size.Y / 2, 0), size);
        // The bands stand out by 0.03 m on each side, or their faces would coincide with the
        // block's and flicker.
        foreach (var high in (ReadOnlySpan<float>)[0.28f, 0.72f])
            clay.Box(Paints.White, new Vector3(0, size.Y * high, 0), new Vector3(size.X + 0.06f, 0.34f, size.Z + 0.06f));
        return clay;
    }

    /// <summary>
    /// RidePlan.Distance takes the block for a circle with a radius of 1.5 m, between its half side
    /// of 1.2 and its half diagonal of 1.7. That number does not follow a change made here.
    /// </summary>
    public static readonly Vector3 PusherSize = new(2.4f, 2.2f, 2.4f);
    /// <summary>
    /// The beam is 24.6 m long and ends 0.7 m inside the edge of the round floor.
    /// </summary>
    public static readonly Vector3 BeamSize = new(CourseBuilder.SpinnerRadius * 2 - 1.4f, 0.9f, 0.9f);
    /// <summary>
    /// The height is that of the beam's middle: being 0.9 m thick, it sweeps from 0.5 to 1.4 m
    /// above the floor.
    /// </summary>
    public const float BeamHeight = 0.95f, BallRadius = 1.7f;

    private static Clay Beam()
    {
        var clay = new Clay().Of("Toy").Post(Paints.Cream, Vector3.Zero, 1.1f, 2, 12)
            .Ball(Paints.Danger, new Vector3(0, 2, 0), new Vector3(1.1f, 0.8f, 1.1f), 12);
        const int Stripes = 16;
        // Each stripe is a box of its own, about 1.54 m long. The first has its middle at -11.53 m
        // and the last at 11.53 m, so together they fill the beam without gaps.
        for (var i = 0; i < Stripes; i++)
            clay.Box(i % 2 == 0 ? Paints.Danger : Paints.White, new Vector3(((i + 0.5f) / Stripes - 0.5f) * BeamSize.X, BeamHeight, 0),
                BeamSize with { X = BeamSize.X / Stripes });
        return clay;
    }

    /// <summary>A ball on its rope, which hangs from the origin.</summary>
    private static Clay Ball()
    {
        // The rope's upper end must stay at the origin, because RidePlan.At turns the whole shape
        // about that point to make it swing.
        var middle = new Vector3(0, -RidePlan.BallRope, 0);
        return new Clay().Of("Toy").Bar(Paints.Cream, Vector3.Zero, middle, 0.14f, 6).Ball(Paints.Danger, middle, new Vector3(BallRadius), 18)
            .Add(Ring(BallRadius, 0.16f), Matrix4x4.CreateTranslation(middle), Paints.White);
    }

    /// <summary>How long each edge of a block is, in the walls that one drives through.</summary>
    public const float BlockSize = 1.15f;

    /// <param name="number">Blocks with neighbouring numbers have different colours.</param>
    public static Clay Block(int number)
    {
        // The number must not be negative, as its remainder is an index. The diamond's colour is
        // two further on in a list of five, so it differs from the block's own: block 4 takes the
        // last colour and the second.
        string[] paints = [Paints.Boost, Paints.Goal, Paints.Start, Paints.Portal, "#FF8A3C"];
        // The two inner boxes are longer only along Z, by 0.015 and 0.03 m at each end, so they
        // show as a panel and a diamond on the front and the back.
        return new Clay().Of("Toy").Box(paints[number % paints.Length], Vector3.Zero, new Vector3(BlockSize))
            .Box(Paints.Cream, Vector3.Zero, new Vector3(BlockSize * 0.7f, BlockSize * 0.7f, BlockSize + 0.03f))
            .Box(paints[(number + 2) % paints.Length], Vector3.Zero, new Vector3(BlockSize * 0.32f, BlockSize * 0.32f, BlockSize + 0.06f), roll: 45);
    }

    /// <summary>
    /// Turns a flat ring to face along the way and then lifts it. In the other order the turn would
    /// swing a height of 3.4 m into 3.4 m ahead.
    /// </summary>
    private static Matrix4x4 Upright(Vector3 middle) => Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(middle);

    /// <summary>A ring that lies flat.</summary>
    private static Mesh Ring(float radius, float thickness, int around = 10) => Shapes.Turn("Ring", 36, around + 1, ring =>
    {
        // The thickness is the radius of the tube: 5.2 and 0.55 leave an opening with a radius of
        // 4.65 m. The last of the around + 1 points falls on the first and closes the tube.
        var (sin, cos) = MathF.SinCos(MathF.Tau * ring / around);
        return (new Vector2(radius + sin * thickness, cos * thickness), new Vector2(sin, cos));
    });
}

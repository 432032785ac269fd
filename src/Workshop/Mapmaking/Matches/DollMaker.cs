/*
 * Models the doll in code and hangs the finished meshes on the joints that KillerDoll.Create
 * provides. Make runs first: it scales the doll, then passes the shapes from Body, Head, Key, Disc
 * and Stare to Hang, which turns a Clay into a MeshRenderer on a child object. Light comes
 * afterwards, as it needs the doll's CourseLamps material for the posts along the route. The
 * shapes are in the doll's own units, and Size enlarges them through the transform. Body and Disc
 * share a coordinate frame, while the head, eyes and key are built around the origins of their own
 * joints.
 */
using Orvo.Engine.Physics;
using Orvo.Game.Match.Doll;

namespace Orvo.Workshop.Mapmaking.Matches;

/// <summary>
/// Dresses the doll of the airfield: a tumbler of painted porcelain, as high as a house, with a traffic warden's cap and disc, a key to wind it up
/// and a smile with a few teeth too many.
/// </summary>
internal static class DollMaker
{
    private const string Coat = "#20527A", Dark = "#16324E", Cream = "#F4E6CF", Gold = "#E5B13A", Cheek = "#E8705F", Red = "#C9302C", Ink = "#15181D",
        White = "#F7F4EC", Hair = "#B4552A";

    /// <summary>
    /// Both are needed to know the disc's final radius: 3.6 units on a doll scaled by 5.4 give
    /// 19.44, before any scale of the parent. DiscSize is shared by the rim in Body and the lens in
    /// Disc, so the two grow together.
    /// </summary>
    private const float Size = 5.4f, DiscSize = 3.6f;

    /// <summary>The share of her round shapes' corners that is left in the distance.</summary>
    private const float Simple = 0.45f;

    /// <summary>
    /// One shared instance for the doll's painted parts and the signal posts, so setting a property
    /// on it changes them together. The colours come from the clay, not from here.
    /// </summary>
    private static readonly Material Porcelain = new Material("Lit") { Name = "Porcelain" }.Set("_Smoothness", 0.72f);
    private static readonly Material Glowing = new("Unlit/Color") { Name = "Glowing eyes" };

    /// <summary>
    /// Trunk carries two looks, the body and the disc, because the disc needs the timerTablo
    /// material. The eyes and the disc have no simpler level and keep their full mesh at a
    /// distance. The three collision boxes stack without a gap, since each centre is its lower edge
    /// plus half its height: 0 to 1.3, 1.3 to 6 and 6 to 14.
    /// </summary>
    public static KillerDoll Make(Vector3 place, SceneObject parent)
    {
        var doll = KillerDoll.Create(place, parent);
        doll.Transform.LocalScale = new Vector3(Size);
        Hang(doll.Trunk, Porcelain, Body(), Body(Simple));
        doll.Face = Hang(doll.dollsHead, Porcelain, Head(), Head(Simple));
        foreach (var eye in doll.Eyes) Hang(eye, Glowing, Stare());
        Hang(doll.Key, Porcelain, Key(), Key(Simple));
        Hang(doll.Trunk, doll.timerTablo, Disc());
        // The doll's foot is small and round, so that cars can drive up to it below her coat.
        foreach (var (height, size) in new[] { (0f, new Vector3(5.5f, 1.3f, 5.5f)), (1.3f, new Vector3(9, 4.7f, 9)), (6, new Vector3(13, 8, 13)) })
            doll.Object.Add<BoxCollider>(box => (box.Size, box.Center, box.Surface) = (size, new Vector3(0, height + size.Y / 2, 0), Surface.Named("Barrier")));
        return doll;
    }

    /// <summary>Posts along the course show the same light as her disc, so that no driver can miss it.</summary>
    public static void Light(KillerDoll doll, RoutePlan course, SceneObject parent)
    {
        // Counted in edge points, not metres. The loop also starts there, so an edge of 20 points
        // gets posts at 6, 12 and 18 and none at the start.
        const int Every = 6;
        var (posts, lamps) = (new Clay(), new Clay());
        // Each edge is paired with its opposite, which gives the outward direction below. Both
        // arrays are read with the same index, so they must match point for point.
        foreach (var (edge, other) in new[] { (course.Left, course.Right), (course.Right, course.Left) })
            for (var i = Every; i < edge.Length; i += Every)
            {
                // Steps 1.6 outwards from the edge, away from the road. The two edge points must
                // differ, as a zero vector has no direction to normalize.
                var foot = edge[i] + Vector3.Normalize(edge[i] - other[i]) * 1.6f;
                posts.Post(Ink, foot, 0.14f, 3.2f, 6);
                // The ball's middle is at 3.5 and its radius is 0.5, so it reaches down to 3.0 and
                // overlaps the top of the 3.2 high post instead of floating above it.
                lamps.Ball(White, foot + Vector3.UnitY * 3.5f, new Vector3(0.5f), 16);
            }
        var row = new SceneObject("Signals", parent).Transform;
        Hang(row, Porcelain, posts);
        Hang(row, doll.CourseLamps, lamps);
    }

    /// <param name="far">A simpler shape for the distance.</param>
    private static MeshRenderer Hang(Transform on, Material material, Clay near, Clay? far = null)
    {
        const float Far = 170;
        // Single throws unless the clay comes out as exactly one part. Something that needs
        // another material therefore needs its own clay and its own call, as the posts and lamps
        // do.
        return new SceneObject("Look", on.Object).Add<MeshRenderer>(drawn =>
            (drawn.Mesh, drawn.Material, drawn.Levels) =
                (near.Parts.Single().Mesh, material, far is null ? [] : [new DetailLevel(Far, far.BoldParts.Single().Mesh)]));
    }

    /// <summary>The body always faces the players; only the head turns.</summary>
    private static Clay Body(float fineness = 1)
    {
        // The front is modelled towards positive z and the half turn is applied here. Disc starts
        // with the same turn; if one changes alone, the lens leaves its rim.
        var clay = new Clay { Fineness = fineness }.At(Vector3.Zero, 180);
        (float Radius, float Height, string Color)[] rings =
        [
            (2.6f, 13.6f, Gold), (4.3f, 13, Coat), (5.9f, 11.6f, Coat), (6.9f, 9.8f, Coat), (7.4f, 7.6f, Dark), (7.5f, 6.9f, Dark), (7.3f, 5, Coat),
            (6.5f, 3, Coat), (5, 1.3f, Coat), (3, 0.3f, Gold), (0.1f, 0, Gold),
        ];
        // Rings run from top to bottom, and a band takes the colour of its upper ring, so the last
        // ring's colour is not used. Eleven rings make ten bands.
        for (var i = 0; i + 1 < rings.Length; i++)
        {
            var (a, b) = (rings[i], rings[i + 1]);
            clay.Add(Shapes.Turn("Body", 64, 2, ring =>
            {
                var at = ring == 0 ? a : b;
                // The normal leans up above height 6.8 and down below it. It depends on the ring
                // alone, so neighbouring bands agree where they meet and the shading shows no
                // seam, though the colour changes sharply.
                return (new Vector2(at.Radius, at.Height), Vector2.Normalize(new Vector2(at.Radius, (at.Height - 6.8f) * 1.05f)));
            }), Matrix4x4.Identity, a.Color);
        }
        // A belt like the side of a taxi.
        for (var i = 0; i < 48; i++)
            foreach (var row in (ReadOnlySpan<int>)[0, 1])
                Stick(clay, (i + 0.5f) * 7.5f, 6.98f + row * 0.56f, new Vector3(0.98f, 0.56f, 0.12f), (i + row) % 2 == 0 ? White : Ink, 7.47f);
        // A painted apron with flowers.
        clay.Ball(Cream, new Vector3(0, 4, 2.6f), new Vector3(4.4f, 3, 4.9f), 64);
        // The depths follow the bulge of the apron, whose front lies at 2.6 + 4.9 = 7.5 in the
        // middle; the large flower sits there at 7.55 and the smaller ones further back.
        foreach (var (x, y, z, size, color) in new[]
        {
            (0f, 4.2f, 7.55f, 1.2f, Red), (-2.2f, 3.4f, 6.75f, 0.75f, Gold), (2.2f, 3.4f, 6.75f, 0.75f, Gold), (-1.8f, 5.4f, 6.75f, 0.6f, Coat),
            (1.8f, 5.4f, 6.75f, 0.6f, Coat),
        })
        {
            for (var petal = 0; petal < 5; petal++)
            {
                var (sin, cos) = MathF.SinCos(petal * MathF.Tau / 5);
                clay.Ball(color, new Vector3(x + sin * size * 0.62f, y + cos * size * 0.62f, z - 0.12f), new Vector3(size * 0.42f, size * 0.42f, 0.16f), 8);
            }
            clay.Ball(White, new Vector3(x, y, z), new Vector3(size * 0.3f, size * 0.3f, 0.2f), 8);
        }
        foreach (var y in (ReadOnlySpan<float>)[9.6f, 10.8f, 12]) clay.Ball(Gold, new Vector3(0, y, 6.45f - (y - 9.6f) * 0.45f), new Vector3(0.34f), 10);
        // One hand holds the disc up, the other one says stop.
        clay.Bar(Coat, new Vector3(6, 10.4f, 0.8f), new Vector3(9.6f, 12.2f, 2.6f), 1.3f, 14, 0.95f)
            .Ball(White, new Vector3(10, 12.5f, 2.8f), new Vector3(1.15f), 14)
            .Post(White, new Vector3(10, 10.6f, 3.3f), 0.24f, 7, 10).Bar(Coat, new Vector3(-6, 10.4f, 0.8f), new Vector3(-8.6f, 10.6f, 3.6f), 1.3f, 14, 0.95f)
            .Box(White, new Vector3(-8.9f, 11.7f, 4.2f), new Vector3(1.9f, 2, 0.6f))
            .Ball(White, new Vector3(-8.9f, 10.8f, 4.1f), new Vector3(1.05f, 1, 0.6f), 12);
        // The fingers spread because their tips are 0.57 apart and their roots 0.48. The term
        // around 1.5 shortens the outer two: the tips end at 13.7, 13.9, 13.9 and 13.7.
        for (var finger = 0; finger < 4; finger++)
            clay.Bar(White, new Vector3(-9.6f + finger * 0.48f, 12.5f, 4.2f),
                new Vector3(-9.75f + finger * 0.57f, 14 - MathF.Abs(finger - 1.5f) * 0.2f, 4.2f), 0.22f, 8);
        clay.Bar(White, new Vector3(-8.1f, 11.4f, 4.2f), new Vector3(-7.2f, 12.3f, 4.2f), 0.24f, 8);
        // The rim of the disc.
        foreach (var side in (ReadOnlySpan<float>)[-0.26f, 0.26f])
            clay.Add(Shapes.Cylinder(DiscSize + 0.55f, DiscSize + 0.55f, 0.4f, 40),
                Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(10, 20.6f, 3.3f + side), side < 0 ? Ink : White);
        // The last bar ends at OnRim(40), a full turn, and so closes the ring.
        for (var i = 0; i < 40; i++) clay.Bar(Ink, OnRim(i), OnRim(i + 1), 0.3f, 8);
        return clay;

        static Vector3 OnRim(int i)
        {
            // The centre at 10 and 20.6 is repeated in Disc and in the cylinders above; move them
            // together.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 40);
            return new Vector3(10 + sin * (DiscSize + 0.15f), 20.6f + cos * (DiscSize + 0.15f), 4.2f);
        }
    }

    /// <summary>A lamp with a lens in rings, brightest in the middle. It shines by itself, so its shades are painted.</summary>
    private static Clay Disc()
    {
        var clay = new Clay().At(Vector3.Zero, 180);
        (float Radius, string Inner, string Outer)[] rings =
        [
            (0.01f, "", ""), (1.1f, "#FFFFFF", "#F4F4F4"), (1.75f, "#E2E2E2", "#F0F0F0"), (2.35f, "#C2C2C2", "#D6D6D6"), (2.95f, "#A0A0A0", "#B8B8B8"),
            (DiscSize, "#828282", "#5E5E5E"),
        ];
        // Starts at 1 because a ring reaches from the radius of the entry before it to its own.
        // The first entry only supplies the inner radius, and its colours are not read.
        for (var i = 1; i < rings.Length; i++)
        {
            var (from, to) = (rings[i - 1].Radius, rings[i].Radius);
            var ring = Shapes.Turn("Lens", 40, 2, at => (new Vector2(at == 0 ? from : to, Bulge(at == 0 ? from : to)), Vector2.UnitY));
            // Relies on Turn listing the whole inner circle before the outer one: the first half
            // of the corners gets the inner shade, the rest the outer, and they blend between.
            ring.Colors = [.. ring.Positions.Select((_, corner) => Color.Hex(corner < ring.Positions.Length / 2 ? rings[i].Inner : rings[i].Outer))];
            // Turn builds around the y axis, so the quarter turn points the bulge forwards to z.
            // It must come before the shift, or the shift would be turned as well.
            clay.Add(ring, Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(10, 20.6f, 4.1f), "#FFFFFF");
        }
        return clay;

        // Falls from 0.5 in the middle to 0 at DiscSize, so the rings join into one curved lens.
        static float Bulge(float radius) => 0.5f * (1 - radius * radius / (DiscSize * DiscSize));
    }

    /// <summary>A red eye that stands out of the face.</summary>
    private static Clay Stare() => new Clay().Ball("#FF2418", Vector3.Zero, new Vector3(1.6f, 1.6f, 1.2f), 20)
        .Ball("#FFE9A8", new Vector3(0, 0, 0.95f), new Vector3(0.6f, 0.6f, 0.4f), 12);

    /// <summary>The face looks to z.</summary>
    private static Clay Head(float fineness = 1)
    {
        // The cream ball is smaller than the dark one but set 1.25 further forward. It comes out
        // only in front, at 5.15 against 4.75, which leaves a face framed by a dark hood.
        var clay = new Clay { Fineness = fineness }.Post(Gold, new Vector3(0, -0.2f, 0), 3.1f, 0.8f, 32, 3.3f)
            .Ball(Dark, new Vector3(0, 4.5f, -0.25f), new Vector3(5.1f, 4.9f, 5), 64)
            .Ball(Cream, new Vector3(0, 4.2f, 1), new Vector3(4.25f, 4.2f, 4.15f), 64);
        // Hair under the cap, parted in the middle.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            clay.Ball(Hair, new Vector3(side * 1.9f, 7.4f, 2.7f), new Vector3(2.1f, 1, 1.9f), 16)
                .Ball(Hair, new Vector3(side * 3.7f, 6.1f, 2.1f), new Vector3(0.85f, 1.7f, 1.5f), 14);
            var eye = KillerDoll.Eye * new Vector3(side, 1, 1) - new Vector3(0, 0, 0.1f);
            // Each layer must stand out beyond the one beneath: from the eye's point the white
            // reaches 0.5, the iris 0.56, the pupil 0.62 and the glint 0.72. The iris and pupil
            // shift is mirrored by side, but the glint is not, as light falls from one direction.
            clay.Ball(White, eye - Vector3.UnitZ * 0.5f, new Vector3(1.35f, 1.5f, 1), 20)
                .Ball("#2FA89F", eye + new Vector3(-side * 0.12f, -0.12f, 0.2f), new Vector3(0.72f, 0.8f, 0.36f), 16)
                .Ball(Ink, eye + new Vector3(-side * 0.14f, -0.12f, 0.42f), new Vector3(0.34f, 0.42f, 0.2f), 12)
                .Ball(White, eye + new Vector3(0.14f, 0.22f, 0.58f), new Vector3(0.14f), 8);
            // One lid hangs a little: it has been watching for a long time.
            clay.Ball(Coat, eye + new Vector3(0, side > 0 ? 1.25f : 0.95f, -0.5f), new Vector3(1.42f, 0.62f, 1.04f), 18);
            for (var lash = -2; lash <= 2; lash++)
                clay.Bar(Ink, eye + new Vector3(lash * 0.45f, (side > 0 ? 1.3f : 1) - lash * lash * 0.08f, 0.36f),
                    eye + new Vector3(lash * 0.7f, (side > 0 ? 1.95f : 1.65f) - lash * lash * 0.1f, 0.6f), 0.07f, 5);
            clay.Ball(Cheek, new Vector3(side * 2.55f, 3.1f, 4.02f), new Vector3(0.85f, 0.8f, 0.42f), 16);
        }
        clay.Ball(Cream, new Vector3(0, 3.9f, 5.1f), new Vector3(0.4f, 0.5f, 0.45f), 12);
        // Lips, and between them the teeth.
        for (var i = -6; i <= 6; i++)
        {
            // Half steps let neighbouring pieces share their end points, so the lips have no gaps.
            // The lower lip is the upper one lowered by Gape. Teeth fill pieces -5 to 5 and hang
            // halfway down the gap; the end pieces are too narrow for one.
            var (a, b) = (Lip(i - 0.5f), Lip(i + 0.5f));
            clay.Bar(Red, a, b, 0.2f, 8).Bar(Red, a - new Vector3(0, Gape(i - 0.5f), 0), b - new Vector3(0, Gape(i + 0.5f), 0), 0.2f, 8);
            if (Math.Abs(i) < 6) clay.Box(i == 2 ? Gold : White, (a + b) / 2 - new Vector3(0, Gape(i) / 2, 0.05f), new Vector3(0.3f, Gape(i), 0.16f));
        }
        // From afar it is one broad grin.
        if (fineness < 1)
            clay.Ball(Red, new Vector3(0, 1.9f, 4.3f), new Vector3(2.3f, 0.95f, 0.8f), 20)
                .Ball(White, new Vector3(0, 1.95f, 4.75f), new Vector3(1.9f, 0.5f, 0.6f), 20);
        // A crack in the porcelain.
        Vector3[] crack = [new(-1.2f, 7.2f, 4.15f), new(-0.75f, 6.3f, 4.72f), new(-1, 5.7f, 4.85f), new(-0.45f, 4.9f, 5.14f), new(-0.62f, 4.4f, 5.14f)];
        for (var i = 0; i + 1 < crack.Length; i++) clay.Bar(Ink, crack[i], crack[i + 1], 0.045f, 4);
        // The cap with its badge, and a lamp that tells drivers from afar where she is.
        clay.Post(Dark, new Vector3(0, 7.6f, 0.1f), 4.4f, 1.3f, 36, 4.3f).Post(White, new Vector3(0, 8.9f, 0.1f), 4.3f, 1.1f, 36, 5.3f)
            .Post(White, new Vector3(0, 10, 0.1f), 5.3f, 0.5f, 36, 4.6f)
            .Ball(Ink, new Vector3(0, 7.7f, 3.4f), new Vector3(3.5f, 0.28f, 2.7f), 24)
            .Ball(Gold, new Vector3(0, 8.9f, 4.75f), new Vector3(0.95f, 0.95f, 0.35f), 16)
            .Ball(Red, new Vector3(0, 8.9f, 5.05f), new Vector3(0.45f, 0.45f, 0.2f), 12).Post(Gold, new Vector3(0, 10.4f, 0.1f), 0.9f, 0.5f, 16)
            .Ball(Red, new Vector3(0, 11.2f, 0.1f), new Vector3(0.85f, 1, 0.85f), 16);
        // The back of the head: a bun and a large bow.
        clay.Ball(Hair, new Vector3(0, 5.2f, -5.2f), new Vector3(2, 1.9f, 1.7f), 18).Ball(Red, new Vector3(0, 3, -5.5f), new Vector3(0.6f), 12);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            clay.Ball(Red, new Vector3(side * 1.9f, 3.3f, -5.3f), new Vector3(1.7f, 1.05f, 0.5f), 16)
                .Bar(Red, new Vector3(side * 0.2f, 2.8f, -5.5f), new Vector3(side * 1.3f, 0.5f, -5.2f), 0.42f, 8, 0.6f);
        return clay;

        // Squaring i bends both ends alike, up into a smile and back around the face: from height
        // 2.05 in the middle to about 3.06 at 6.5.
        static Vector3 Lip(float i) => new(i * 0.34f, 2.05f + i * i * 0.024f, 4.96f - i * i * 0.02f);

        // The mouth is 0.75 open in the middle. At 6.5 the square, 42.25, exceeds 42, and Max
        // keeps the lips from crossing, so the corners close.
        static float Gape(float i) => 0.75f * MathF.Max(0, 1 - i * i / 42);
    }

    /// <summary>A key as on old toys; it turns while she sings.</summary>
    private static Clay Key(float fineness = 1)
    {
        // The shaft lies on the x axis, so a turn about that axis leaves it in place while the two
        // loops swing round.
        var clay = new Clay { Fineness = fineness }.Bar(Gold, Vector3.Zero, new Vector3(-2.4f, 0, 0), 0.35f, 10);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            for (var i = 0; i < 12; i++)
            {
                var (a, b) = (On(i), On(i + 1));
                clay.Bar(Gold, a, b, 0.34f, 8);

                Vector3 On(int at)
                {
                    var (sin, cos) = MathF.SinCos(at * MathF.Tau / 12);
                    // Side mirrors the loop across the shaft. It spans 0.1 to 2.4 from the axis,
                    // and its near end at x -2.25 overlaps the shaft's end at -2.4.
                    return new Vector3(-3.2f + sin * 0.95f, side * (1.25f + cos * 1.15f), 0);
                }
            }
        return clay;
    }

    /// <summary>
    /// Heading 0 points to z, and the box is turned by the same angle so that it faces outwards.
    /// For the belt, 48 tiles of 7.5 degrees fill the circle; at radius 7.47 each has about 0.978
    /// of the way round, which the width of 0.98 just covers.
    /// </summary>
    private static void Stick(Clay clay, float heading, float height, Vector3 size, string color, float away)
    {
        var (sin, cos) = MathF.SinCos(heading * Maths.ToRadians);
        clay.Box(color, new Vector3(sin * away, height, cos * away), size, heading);
    }
}

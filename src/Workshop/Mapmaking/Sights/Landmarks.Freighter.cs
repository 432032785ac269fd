/*
 * Builds a crashed cargo plane whose hold is a road for cars. The body, tail and nose are rows of
 * hoops, and Shell spans a skin between two neighbours, with On giving the points on each hoop.
 * Shapes are gathered in one Clay in the plane's own frame, with its front towards +z, and Put
 * sets them into the world at the end. Blocks, lamps and shade go straight into the book, so the
 * local At turns their places into world ones first.
 */
namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    /// <summary>How high the hold of a freighter lies; a deck of this height leads through it.</summary>
    private const float Hold = 1.7f;

    /// <summary>A cargo plane on its belly, its nose swung up and its tail door gone, so that cars can drive through its hold.</summary>
    private void Freighter(LandmarkDesign landmark, Vector2 place)
    {
        // The hoops' middle lies at 1.7 + 2.4 = 4.1, less than the radius, so the hull sinks 0.5
        // into the ground. At the height of the hold it is still about 7.8 wide inside.
        const float Radius = 4.6f, Middle = Hold + 2.4f, Half = 20, Span = 25;
        if (!floor.At(place, out var ground, out _)) throw new InvalidDataException($"The freighter at {place} lies on a road.");
        // The landmark's text serves as a paint colour here, so it must be one that Color.Hex can
        // read.
        var paint = landmark.Text.Length > 0 ? landmark.Text : "#FF7A1A";
        var skin = new MeshPage();
        // Five shells of 8 cover the 40 from nose to tail. The length has to stay a multiple of 8,
        // or the last shell would overlap the tail. An angle of 180 closes the tube.
        for (var z = Half; z > -Half; z -= 8) Shell(skin, new Hoop(z, Middle, Radius), new Hoop(z - 8, Middle, Radius), 180, paint);
        Hoop[] tail =
            [new(-Half, Middle, Radius), new(-Half - 6, Middle + 1.1f, 3.7f), new(-Half - 12, Middle + 2.6f, 2.3f), new(-Half - 19, Middle + 4, 0.8f)];
        // At 108 degrees to each side the skin leaves 144 open underneath, which is the way out
        // for cars.
        for (var i = 0; i + 1 < tail.Length; i++) Shell(skin, tail[i], tail[i + 1], 108, paint);
        var clay = new Clay().Add(skin.ToMesh(), Matrix4x4.Identity, "#FFFFFF");

        // The cockpit sits on top of the body, because the nose opens.
        var cabin = Shapes.Sphere(1, 14);
        for (var i = 0; i < cabin.Positions.Length; i++) cabin.Positions[i].Y = Math.Max(0, cabin.Positions[i].Y);
        clay.Add(cabin, Maths.Pose(new Vector3(0, Middle + Radius - 0.3f, Half - 8), Quaternion.Identity, new Vector3(2.7f, 2.2f, 7.5f)), OldWhite)
            .Box("#1F2A33", new Vector3(0, Middle + Radius + 0.9f, Half - 2.6f), new Vector3(3.1f, 0.75f, 1.6f), 0, 24);
        // Moves the frame to the top edge of the hull's mouth and tilts it, so the nose swings
        // about that edge. The first hoop's middle lies one radius below, which puts its top on
        // the hinge.
        clay.At(new Vector3(0, Middle + Radius, Half), 0, -72);
        var nose = new MeshPage();
        Hoop[] cone =
        [
            new(0, -Radius, Radius), new(2.6f, -Radius - 0.2f, 4.1f), new(5, -Radius - 0.6f, 2.9f), new(6.8f, -Radius - 1, 0.9f),
            new(7.1f, -Radius - 1, 0.05f),
        ];
        // Shell wants the hoop further forward first. The cone's hoops run forwards, unlike those
        // of the tail, so each pair is swapped.
        for (var i = 0; i + 1 < cone.Length; i++) Shell(nose, cone[i + 1], cone[i], 180, paint);
        clay.Add(nose.ToMesh(), Matrix4x4.Identity, "#FFFFFF").At(Vector3.Zero);

        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            clay.Box(OldWhite, new Vector3(side * (Span / 2 + 2), Middle + 3.9f, 2.5f), new Vector3(Span, 0.7f, 5.6f), side * 4, 0, side * 2.5f)
                .Box(paint, new Vector3(side * (Span + 1.6f), Middle + 4.4f, 1.6f), new Vector3(3, 0.74f, 5), side * 4, 0, side * 2.5f);
            // Engines further out hang higher, by 0.04 per unit, which follows the wings' lift of
            // 2.5 degrees.
            foreach (var across in (ReadOnlySpan<float>)[8.5f, 16]) Engine(clay, new Vector3(side * across, Middle + 3.5f + across * 0.04f, 5), paint);
            for (var z = -Half + 3; z < Half - 2; z += 3) clay.Box(Hole, new Vector3(side * (Radius - 0.06f), Middle + 0.9f, z), new Vector3(0.3f, 0.7f, 0.7f));
            // One long box for each side wall keeps cars in and leaves both ends open. The inner
            // faces are 3.9 from the middle, so 7.8 remains to drive through.
            book.Block("Metal", At(new Vector3(side * (Radius - 0.4f), 0, 0)), new Vector3(0.6f, Middle + 2, Half * 2), landmark.Turn);
        }
        clay.Box(paint, new Vector3(0, Middle + 8.8f, -Half - 17), new Vector3(0.5f, 9.4f, 5), 0, -14)
            .Box(OldWhite, new Vector3(0, Middle + 13.4f, -Half - 18.6f), new Vector3(17, 0.45f, 3.8f));
        // Seven bars per rib reach 105 degrees down each side, where they end above the height of
        // the hold.
        for (var rib = -Half; rib <= Half; rib += 8)
            for (var angle = -105f; angle < 105; angle += 30)
                clay.Bar("#5C666C", On(new Hoop(rib, Middle, Radius - 0.15f), angle), On(new Hoop(rib, Middle, Radius - 0.15f), angle + 30), 0.14f, 4);
        clay.Of("Lamps");
        for (var z = -Half + 4; z < Half; z += 8)
        {
            clay.Box("#FFE9C4", new Vector3(0, Middle + Radius - 0.45f, z), new Vector3(0.5f, 0.12f, 3));
            book.Lamps.Add(new MapLamp(At(new Vector3(0, Middle + Radius - 1.4f, z)), 13, IsAlwaysOn: true));
        }
        clay.Ball("#FF5040", new Vector3(0, Middle + 13.9f, -Half - 18.6f), new Vector3(0.3f), 6);
        Put(clay, new Vector3(place.X, ground, place.Y), landmark.Turn);
        book.Shades.Add(new MapBox(Surface: "", At(new Vector3(0, Middle, 0)), new Vector3(Radius * 2, Radius * 2, Half * 2), landmark.Turn));
        KeepClear(place, landmark.Turn, Radius + 1, Half + 14);

        Vector3 At(Vector3 local) => new Vector3(place.X, ground, place.Y) + Vector3.Transform(local, Maths.FromAngles(0, landmark.Turn, 0));
    }

    /// <summary>A ring of a plane's skin: where it lies along the body, how high its middle is, and its radius.</summary>
    private readonly record struct Hoop(float Z, float Middle, float Radius);

    /// <summary>A point on a ring, at an angle in degrees from its top.</summary>
    private static Vector3 On(Hoop hoop, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * Maths.ToRadians);
        return new Vector3(sin * hoop.Radius, hoop.Middle + cos * hoop.Radius, hoop.Z);
    }

    /// <summary>The skin between two rings, drawn outside and inside. It reaches down on both sides to the angle <paramref name="down"/>.</summary>
    private static void Shell(MeshPage page, Hoop front, Hoop back, float down, string paint)
    {
        // Twenty sheets share the arc, so one spans 18 degrees on the body and 10.8 on the tail.
        // The colour goes by the sheet's middle: on the body 81 is white, 99 painted and 117 grey,
        // which makes one painted stripe per side.
        const int Sheets = 20;
        for (var i = 0; i < Sheets; i++)
        {
            var (a, b) = (-down + i * down * 2 / Sheets, -down + (i + 1) * down * 2 / Sheets);
            var fromTop = MathF.Abs(a + b) / 2;
            var color = Color.Hex(fromTop < 84 ? OldWhite : fromTop < 102 ? paint : "#8E979C");
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                int[] corners = [Corner(front, a), Corner(front, b), Corner(back, b), Corner(back, a)];
                // The inside uses the same four corners in reverse order, with normals turned
                // round, so that it faces into the hold.
                if (side < 0) Array.Reverse(corners);
                page.Quad(corners[0], corners[1], corners[2], corners[3]);

                // The normal points straight out from the hoop's middle. A radius of zero would
                // leave nothing to normalize, so the nose ends in a hoop of 0.05.
                int Corner(Hoop hoop, float angle) => page.Corner(On(hoop, angle),
                    Vector3.Normalize(On(hoop, angle) - new Vector3(0, hoop.Middle, hoop.Z)) * side, Vector2.Zero, side > 0 ? color : Color.Hex("#7D868B"));
            }
        }
    }
}

namespace Orvo.Workshop.Mapmaking.Roads;

internal sealed partial class RoadMesher
{
    /// <summary>The wall along both edges of a bridge, in metres.</summary>
    internal const float WallHeight = 0.9f, WallThickness = 0.3f;

    /// <summary>Metres from the roadside down to the underside of the deck.</summary>
    private const float DeckHeight = 1.1f;
    private static readonly Color Concrete = Color.Hex("#A8A297"), ShadedConcrete = Color.Hex("#7E7A72");

    /// <summary>A deck under the road, walls beside it, and pillars down to the ground.</summary>
    private void Bridge(RoadSection section)
    {
        var strips = section.Road.Kind.Strips;
        var spots = section.Spots;
        for (var i = 0; i + 1 < spots.Length; i++)
        {
            var (left, right) = (RoadNet.SideOf(spots[i], -1, strips), RoadNet.SideOf(spots[i], 1, strips));
            var (nextLeft, nextRight) = (RoadNet.SideOf(spots[i + 1], -1, strips), RoadNet.SideOf(spots[i + 1], 1, strips));
            Wall(left, nextLeft);
            Wall(nextRight, right);
            var down = -Vector3.UnitY * DeckHeight;
            Face(right[^1] + down, nextRight[^1] + down, nextLeft[^1] + down, left[^1] + down, ShadedConcrete);
            // Pillars stand 28 m apart.
            if (i % 7 != 3) continue;
            if (section.Road.Design.Raised)
            {
                Portal(spots[i]);
                continue;
            }
            var at = spots[i].Place;
            Pillar(at - spots[i].Side * (spots[i].Half * 0.6f), spots[i].Forward);
            Pillar(at + spots[i].Side * (spots[i].Half * 0.6f), spots[i].Forward);
        }

        void Pillar(Vector3 top, Vector3 forward)
        {
            const float Depth = 40;
            var mesh = Shapes.Cylinder(0.9f, 0.8f, Depth, 10);
            var (near, far) = book.At(Sight.Building, "Plain", top);
            var place = Matrix4x4.CreateTranslation(top - Vector3.UnitY * (Depth / 2 + DeckHeight * 0.9f));
            near.Add(mesh, place, Concrete);
            far.Add(mesh, place, Concrete);
            book.Boxes.Add(new MapBox("Concrete", top - Vector3.UnitY * (Depth / 2 + DeckHeight), new Vector3(1.6f, Depth, 1.6f),
                MathF.Atan2(forward.X, forward.Z) * Maths.ToDegrees));
        }
    }

    /// <summary>
    /// The wall between two rows of points, which run from the road outwards. The next wall begins with the very same edge: a
    /// step of two centimetres would stop a car that slides along.
    /// </summary>
    private void Wall(Vector3[] from, Vector3[] to)
    {
        var (up, down) = (Vector3.UnitY * WallHeight, -Vector3.UnitY * DeckHeight);
        var (a, b, innerA, innerB) = (from[^1], to[^1], Inner(from), Inner(to));
        Face(innerA, innerA + up, innerB + up, innerB, Concrete);
        Face(innerA + up, a + up, b + up, innerB + up, Concrete);
        Face(b + down, b + up, a + up, a + down, Concrete);
        book.SolidQuad("Barrier", innerA, innerA + up, innerB + up, innerB);
        book.SolidQuad("Barrier", innerA + up, a + up, b + up, innerB + up);

        static Vector3 Inner(Vector3[] row) => row[^1] + WallThickness * Vector3.Normalize((row[0] - row[^1]) with { Y = 0 });
    }

    private void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color)
    {
        var (near, far) = book.At(Sight.Road, "Road", (a + c) / 2);
        var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        foreach (var page in new[] { near, far })
            page.Quad(Corner(page, a, 0, 0), Corner(page, b, 0, 1), Corner(page, c, 1, 1), Corner(page, d, 1, 0));

        int Corner(MeshPage page, Vector3 place, float u, float v) => page.Corner(place, normal, new Vector2(u, v) * 0.5f, color);
    }
}

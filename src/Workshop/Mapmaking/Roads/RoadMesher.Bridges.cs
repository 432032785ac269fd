namespace Orvo.Workshop.Mapmaking.Roads;

internal sealed partial class RoadMesher
{
    private const float DeckHeight = 1.1f;
    private static readonly Color Concrete = Color.Hex("#A8A297"), ShadedConcrete = Color.Hex("#7E7A72");

    /// <summary>A deck under the road, walls beside it, and pillars down to the ground.</summary>
    private void Bridge(RoadSection section)
    {
        var strips = section.Road.Kind.Strips;
        var spots = section.Spots;
        for (var i = 0; i + 1 < spots.Length; i++)
        {
            var (left, right) = (RoadNet.SideOf(spots[i], -1, strips)[^1], RoadNet.SideOf(spots[i], 1, strips)[^1]);
            var (nextLeft, nextRight) = (RoadNet.SideOf(spots[i + 1], -1, strips)[^1], RoadNet.SideOf(spots[i + 1], 1, strips)[^1]);
            Wall(left, nextLeft, spots[i].Side);
            Wall(nextRight, right, -spots[i].Side);
            var down = -Vector3.UnitY * DeckHeight;
            Face(right + down, nextRight + down, nextLeft + down, left + down, ShadedConcrete);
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

    /// <summary>A wall 0.9 m high and 0.3 m thick; inwards points to the road.</summary>
    private void Wall(Vector3 a, Vector3 b, Vector3 inwards)
    {
        var (up, thick) = (Vector3.UnitY * 0.9f, inwards * 0.3f);
        Face(a + thick, a + thick + up, b + thick + up, b + thick, Concrete);
        Face(a + thick + up, a + up, b + up, b + thick + up, Concrete);
        var down = -Vector3.UnitY * DeckHeight;
        Face(b + down, b + up, a + up, a + down, Concrete);
        book.SolidQuad("Barrier", a + thick, a + thick + up, b + thick + up, b + thick);
        book.SolidQuad("Barrier", a + thick + up, a + up, b + up, b + thick + up);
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

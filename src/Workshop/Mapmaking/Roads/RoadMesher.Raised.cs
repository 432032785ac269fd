namespace Orvo.Workshop.Mapmaking.Roads;

// Roads that run over the streets of a city. Their pillars must not stand on those streets.
internal sealed partial class RoadMesher
{
    private static readonly Color Girder = Color.Hex("#5F7F86"), Stripe = Color.Hex("#E8B21E");

    /// <summary>How high the streets of a city lie.</summary>
    private const float Ground = 0.5f;

    /// <summary>Two pillars below the edges of the deck, a beam on them, and light under it. There are none where a pillar would stand on a street.</summary>
    private void Portal(Spot spot)
    {
        const float Thick = 1.1f, Beam = 0.9f, Reach = 0.25f;
        Vector3[] feet = [.. new[] { -1, 1 }.Select(side => spot.Place + spot.Side * (side * (spot.Half + Reach)))];
        if (feet.Any(IsOnStreet)) return;
        var turn = MathF.Atan2(spot.Forward.X, spot.Forward.Z) * Maths.ToDegrees;
        var under = spot.Place.Y - DeckHeight - Beam;
        var (near, far) = book.At(Sight.Building, "Plain", spot.Place);
        foreach (var foot in feet)
        {
            var height = under - Ground + 2;
            Put(foot with { Y = under - height / 2 }, new Vector3(Thick, height, Thick), Girder);
            // Stripes at the height of a windscreen.
            Put(foot with { Y = Ground + 1.3f }, new Vector3(Thick + 0.06f, 1, Thick + 0.06f), Stripe);
            book.Boxes.Add(new MapBox("Concrete", foot with { Y = under - height / 2 }, new Vector3(Thick, height, Thick), turn));
        }
        Put(spot.Place with { Y = under + Beam / 2 }, new Vector3((spot.Half + Reach) * 2 + Thick, Beam, Thick + 0.3f), Girder);
        var (lit, litFar) = book.At(Sight.Building, "Lamps", spot.Place);
        foreach (var page in new[] { lit, litFar })
            page.Add(Shapes.Box(new Vector3(spot.Half * 1.2f, 0.12f, 0.24f)), Pose(spot.Place with { Y = under - 0.06f }), Color.Hex("#D8F4FF"));
        book.Lamps.Add(new MapLamp(spot.Place with { Y = under - 0.4f }, 17));

        void Put(Vector3 middle, Vector3 size, Color color)
        {
            near.Add(Shapes.Box(size), Pose(middle), color);
            far.Add(Shapes.Box(size), Pose(middle), color);
        }

        Matrix4x4 Pose(Vector3 middle) => Maths.Pose(middle, Maths.FromAngles(0, turn, 0), Vector3.One);
    }

    private bool IsOnStreet(Vector3 foot)
    {
        foreach (var road in net.Roads)
        {
            if (road.Design.Raised) continue;
            road.Nearest(new Vector2(foot.X, foot.Z), out var away);
            if (away < road.Half + 0.7f) return true;
        }
        return false;
    }

    /// <summary>The edge of a junction in the air, from one arm around the corner to the next.</summary>
    private void Rim(Vector3 center, Vector3[] a, Vector3[] b)
    {
        if (Vector3.DistanceSquared(a[^1], b[^1]) < 1e-4f) return;
        Wall(a, b);
        Underside(center, a[^1], b[^1]);
    }

    private void Underside(Vector3 center, Vector3 a, Vector3 b)
    {
        var down = Vector3.UnitY * DeckHeight;
        var (near, far) = book.At(Sight.Road, "Road", center);
        foreach (var page in new[] { near, far }) page.Triangle(Corner(page, center), Corner(page, b), Corner(page, a));

        int Corner(MeshPage page, Vector3 place) => page.Corner(place - down, -Vector3.UnitY, new Vector2(place.X, place.Z) / Grain, ShadedConcrete);
    }
}

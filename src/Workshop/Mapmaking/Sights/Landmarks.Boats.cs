namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    /// <summary>Ships and boats lie at the height of the water, not of the ground below it.</summary>
    private void Float(LandmarkDesign landmark, Vector2 place)
    {
        var water = design.Land.Areas.FirstOrDefault(area => area.Kind == "water" && Areas.Distance(area.Points, place) < 0)
            ?? throw new InvalidDataException($"The {landmark.Kind} at {place} lies on land.");
        var clay = new Clay();
        if (landmark.Kind == "ship") Ship(clay);
        else Boat(clay, (int)MathF.Abs(place.X) % 4);
        Put(clay, new Vector3(place.X, water.Height, place.Y), landmark.Turn, landmark.Size);
    }

    private static void Ship(Clay clay)
    {
        const float Half = 34, Beam = 6.5f;
        string[] boxes = ["#B4502F", "#2F6F86", "#4D7A4A", "#C79A2E", "#8B8F92", "#E9E4D6"];
        Hull(clay, Half, Beam, 4.6f, "#2B3A4A", "#A23A2C");
        var random = new Random(6);
        for (var z = -15f; z < 27; z += 6.4f)
            for (var x = -2; x <= 2; x++)
                for (var level = 0; level <= random.Next(1, 4); level++)
                    clay.Box(boxes[random.Next(boxes.Length)], new Vector3(x * 2.46f, 4.6f + 1.3f + level * 2.62f, z), new Vector3(2.4f, 2.56f, 6.1f));
        clay.Box("#EFEBDF", new Vector3(0, 10, -25), new Vector3(11, 11, 8)).Box("#2A333D", new Vector3(0, 14.2f, -25), new Vector3(11.1f, 1.3f, 8.1f))
            .Box("#EFEBDF", new Vector3(0, 16, -26), new Vector3(6, 1.4f, 5)).Post("#D8472F", new Vector3(0, 16, -28.5f), 1.3f, 4.4f, 10);
        clay.Of("Lamps").Box("#FFE9C4", new Vector3(0, 12, -20.95f), new Vector3(9, 0.8f, 0.08f))
            .Ball("#FF5040", new Vector3(0, 21, -28.5f), new Vector3(0.35f), 6);
    }

    private static void Boat(Clay clay, int kind)
    {
        string[] paints = ["#F3EFE4", "#2F5F86", "#E9E4D6", "#B4432B"];
        Hull(clay, 5.4f, 1.7f, 1.2f, paints[kind], "#8C3A2C");
        clay.Box("#F3EFE4", new Vector3(0, 1.75f, -0.8f), new Vector3(2.3f, 1.2f, 3.8f))
            .Box("#26313B", new Vector3(0, 1.95f, -0.8f), new Vector3(2.36f, 0.5f, 3.4f));
        if (kind % 2 == 0)
            clay.Post("#D9D4C6", new Vector3(0, 1.2f, 0.9f), 0.08f, 11, 5).Bar("#D9D4C6", new Vector3(0, 2.8f, 0.9f), new Vector3(0, 2.8f, -4), 0.06f, 4)
                .Bar("#F3EFE4", new Vector3(0, 3, 0.8f), new Vector3(0, 3, -3.9f), 0.17f, 5);
    }

    /// <summary>A pointed bow to the front, a broad stern, and a red belly.</summary>
    /// <param name="half">Half its length; "beam" is half its width.</param>
    private static void Hull(Clay clay, float half, float beam, float deck, string paint, string belly)
    {
        (float Z, float Width)[] ribs = [(-1, 0.8f), (-0.8f, 0.97f), (0.45f, 1), (0.75f, 0.78f), (0.92f, 0.4f), (1.04f, 0.02f)];
        var page = new MeshPage();
        for (var i = 0; i + 1 < ribs.Length; i++)
        {
            var (a, b) = (ribs[i], ribs[i + 1]);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                Wall(side, a, b, -1.5f, 0.12f, 0.86f, 0.9f, belly);
                Wall(side, a, b, 0.12f, deck, 0.9f, 1, paint);
            }
            var (left, right) = (new Vector3(-a.Width * beam, deck, a.Z * half), new Vector3(a.Width * beam, deck, a.Z * half));
            var (farLeft, farRight) = (new Vector3(-b.Width * beam, deck, b.Z * half), new Vector3(b.Width * beam, deck, b.Z * half));
            Face([left, farLeft, farRight, right], "#8A7A66", Vector3.UnitY);
        }
        var stern = ribs[0].Width * beam;
        Face([new(-stern, deck, -half), new(stern, deck, -half), new(stern * 0.9f, -1, -half), new(-stern * 0.9f, -1, -half)], paint, -Vector3.UnitZ);
        clay.Add(page.ToMesh(), Matrix4x4.Identity, "#FFFFFF");

        void Wall(int side, (float Z, float Width) a, (float Z, float Width) b, float low, float high, float narrow, float wide, string color) =>
            Face([new(side * a.Width * beam * narrow, low, a.Z * half), new(side * a.Width * beam * wide, high, a.Z * half),
                new(side * b.Width * beam * wide, high, b.Z * half), new(side * b.Width * beam * narrow, low, b.Z * half)], color, new Vector3(side, 0, 0.1f));

        void Face(Vector3[] corners, string color, Vector3 outwards)
        {
            var normal = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
            if (Vector3.Dot(normal, outwards) < 0) (corners, normal) = ([corners[3], corners[2], corners[1], corners[0]], -normal);
            var indices = corners.Select(corner => page.Corner(corner, normal, Vector2.Zero, Color.Hex(color))).ToArray();
            page.Quad(indices[0], indices[1], indices[2], indices[3]);
        }
    }
}

namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    /// <summary>A large jet that waits on its wheels, nose to the front. Cars pass below its wings. The landmark's text is the colour of its tail.</summary>
    private void Airliner(LandmarkDesign landmark, Vector2 place)
    {
        if (!floor.At(place, out var ground, out _)) throw new InvalidDataException($"The airliner at {place} stands on a road.");
        const float Radius = 2.15f, Axis = 4.3f, Nose = 21, Tail = -21;
        const string White = "#F6F4EE", Grey = "#B9C0C6", Glass = "#1F2A33";
        var (paint, clay) = (landmark.Text.Length > 0 ? landmark.Text : "#FF7A1A", new Clay());
        (float Z, float Size, float Lift)[] rings =
        [
            (Nose, 0.06f, -0.5f), (Nose - 0.5f, 0.34f, -0.45f), (Nose - 1.7f, 0.66f, -0.3f), (Nose - 3.6f, 0.92f, -0.1f), (Nose - 5.5f, 1, 0), (-10, 1, 0),
            (-15.5f, 0.74f, 0.45f), (Tail + 1, 0.32f, 1.05f), (Tail, 0.12f, 1.25f),
        ];
        for (var i = 0; i + 1 < rings.Length; i++)
        {
            var (a, b) = (rings[i], rings[i + 1]);
            clay.Bar(White, new Vector3(0, Axis + a.Lift, a.Z), new Vector3(0, Axis + b.Lift, b.Z), Radius * a.Size, 18, Radius * b.Size);
        }
        // A stripe of colour sweeps up to the tail; windows run above it.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            clay.Box(paint, new Vector3(side * Radius * 0.955f, Axis - 0.72f, 2.8f), new Vector3(0.16f, 0.34f, 25.6f));
            for (var z = -8.5f; z < 14.5f; z += 1.05f) clay.Box(Glass, new Vector3(side * Radius * 0.965f, Axis + 0.45f, z), new Vector3(0.14f, 0.52f, 0.42f));
            foreach (var z in (ReadOnlySpan<float>)[-9.8f, 15.4f]) clay.Box(Grey, new Vector3(side * Radius * 0.97f, Axis + 0.1f, z), new Vector3(0.12f, 1.9f, 0.95f));
            // Swept wings that rise to their tips, each with an engine below.
            for (var part = 0; part < 5; part++)
            {
                var (from, to) = (Wing(side, part / 5f), Wing(side, (part + 1) / 5f));
                Slab(from.Front, to.Front, to.Back, from.Back, 0.34f - part * 0.04f, part == 4 ? paint : Grey);
            }
            var tip = Wing(side, 1);
            Slab(tip.Front, tip.Front + new Vector3(side * 0.5f, 1.9f, -1.3f), tip.Back + new Vector3(side * 0.5f, 1.9f, -0.5f), tip.Back, 0.12f, paint);
            var engine = new Vector3(side * 6.4f, 2.35f, 3.2f);
            clay.Bar(White, engine + new Vector3(0, 0, 2.2f), engine - new Vector3(0, 0, 1.2f), 1.18f, 14, 1.12f).Bar(Grey, engine - new Vector3(0, 0, 1.2f), engine - new Vector3(0, 0, 2.8f), 1.05f, 14, 0.6f)
                .Bar(paint, engine + new Vector3(0, 0, 2.2f), engine + new Vector3(0, 0, 2.55f), 1.2f, 14, 1.1f).Bar(Glass, engine + new Vector3(0, 0, 2.5f), engine + new Vector3(0, 0, 2.6f), 0.98f, 14)
                .Bar(Grey, engine + new Vector3(0, 0, 2.55f), engine + new Vector3(0, 0, 3.1f), 0.34f, 8, 0.04f)
                .Box(Grey, engine + new Vector3(0, 1.2f, -0.4f), new Vector3(0.3f, 1.1f, 3));
            foreach (var z in (ReadOnlySpan<float>)[-1.2f, -2.6f]) Wheel(new Vector3(side * 2.9f, 0.62f, z), 0.62f);
            clay.Bar(Grey, new Vector3(side * 2.9f, 0.6f, -1.9f), new Vector3(side * 2.6f, 3, -1.6f), 0.16f, 6);
            // The small wings at the tail.
            Slab(new Vector3(side * 0.4f, Axis + 1.1f, -17), new Vector3(side * 6.6f, Axis + 1.7f, -20.2f), new Vector3(side * 6.6f, Axis + 1.7f, -21.6f),
                new Vector3(side * 0.3f, Axis + 1.1f, -20.6f), 0.2f, White);
        }
        Slab(new Vector3(0, Axis + 1.6f, -14.6f), new Vector3(0, Axis + 8.2f, -20.4f), new Vector3(0, Axis + 8.2f, -22.8f), new Vector3(0, Axis + 1.2f, -20.4f), 0.34f, paint);
        clay.Box("#F6F4EE", new Vector3(0, Axis + 5.2f, -19.6f), new Vector3(0.42f, 1, 2.6f), 0, -42);
        clay.Box(Glass, new Vector3(0, Axis + 0.78f, Nose - 2.72f), new Vector3(2.1f, 0.62f, 0.9f), 0, 34);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Wheel(new Vector3(side * 0.35f, 0.5f, 15.4f), 0.5f);
        clay.Bar(Grey, new Vector3(0, 0.5f, 15.4f), new Vector3(0, 3, 15.6f), 0.13f, 6).Of("Lamps").Ball("#FF5040", new Vector3(0, Axis + Radius + 0.1f, 2), new Vector3(0.18f), 6);
        Put(clay, new Vector3(place.X, ground, place.Y), landmark.Turn, landmark.Size);
        // Boxes only around the body and the engines, which hang lower than a car's roof.
        Block(new Vector3(0, 0, 0.5f), new Vector3(Radius * 1.5f, 5, 39));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1]) Block(new Vector3(side * 6.4f, 0, 3), new Vector3(2.4f, 3.4f, 5.6f));
        KeepClear(place, landmark.Turn, 19 * landmark.Size, 22 * landmark.Size);

        void Block(Vector3 at, Vector3 size) => book.Block("Metal", new Vector3(place.X, ground, place.Y)
            + Vector3.Transform(at * landmark.Size, Maths.FromAngles(0, landmark.Turn, 0)), size * landmark.Size, landmark.Turn);

        void Wheel(Vector3 at, float radius) => clay.Bar("#24272B", at - Vector3.UnitX * 0.2f, at + Vector3.UnitX * 0.2f, radius, 10);

        // The front and back edge of a wing, at a share of its length.
        static (Vector3 Front, Vector3 Back) Wing(int side, float share) =>
            (new Vector3(side * (1.6f + share * 17), 3.1f + share * 1.5f, 5 - share * 9.5f), new Vector3(side * (1.6f + share * 17), 3.1f + share * 1.5f, -2.6f - share * 4.1f));

        void Slab(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float thick, string color)
        {
            var half = Vector3.Normalize(Vector3.Cross(b - a, d - a)) * (thick / 2);
            var mesh = new Mesh
            {
                Positions = [a + half, b + half, c + half, d + half, a - half, b - half, c - half, d - half],
                Triangles = [[0, 1, 2, 0, 2, 3, 4, 6, 5, 4, 7, 6, 0, 5, 1, 0, 4, 5, 1, 6, 2, 1, 5, 6, 2, 7, 3, 2, 6, 7, 3, 4, 0, 3, 7, 4]],
            };
            clay.Add(Clay.Faceted(mesh), Matrix4x4.Identity, color);
        }
    }
}

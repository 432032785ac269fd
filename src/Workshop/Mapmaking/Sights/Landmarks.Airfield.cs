namespace Orvo.Workshop.Mapmaking.Sights;

internal sealed partial class Landmarks
{
    private const string Rust = "#8A5236", OldWhite = "#DAD6C8", Hole = "#23282D";

    /// <summary>An arched shed that is open at both ends, so that cars can drive through.</summary>
    private void Hangar(LandmarkDesign landmark, Vector2 place)
    {
        const float Half = 17, Height = 12;
        const int Panels = 14;
        if (!floor.At(place, out var ground, out _)) throw new InvalidDataException($"The hangar at {place} stands on a road.");
        var (length, random) = (landmark.Length > 0 ? landmark.Length : 40, new Random((int)(place.X * 7 + place.Y)));
        string[] sheets = landmark.Text == "blue" ? ["#5F7F90", "#54717F", "#6C8C9A", Rust] : ["#8E9A86", "#7F8B78", "#9AA692", Rust];
        var clay = new Clay();
        var bays = (int)MathF.Round(length / 8);
        for (var bay = 0; bay < bays; bay++)
        {
            var z = (bay + 0.5f) * length / bays - length / 2;
            for (var i = 0; i < Panels; i++)
            {
                var (a, b) = (On(i), On(i + 1));
                // Here and there the wind has taken a sheet.
                if (i is > 2 and < Panels - 3 && random.Next(9) == 0) continue;
                var way = b - a;
                clay.Box(sheets[random.Next(10) == 0 ? 3 : random.Next(3)], new Vector3((a.X + b.X) / 2, (a.Y + b.Y) / 2, z),
                    new Vector3(way.Length() + 0.1f, 0.22f, length / bays - 0.05f), 0, 0, MathF.Atan2(way.Y, way.X) * Maths.ToDegrees);
            }
        }
        for (var rib = 0; rib <= bays; rib++)
            for (var i = 0; i < Panels; i++)
                clay.Bar("#4A5157", new Vector3(On(i) * 0.975f, rib * length / bays - length / 2),
                    new Vector3(On(i + 1) * 0.975f, rib * length / bays - length / 2), 0.16f, 4);
        var lamp = clay.Of("Lamps");
        for (var z = -length / 2 + 8; z < length / 2; z += 12)
        {
            lamp.Box("#FFE9C4", new Vector3(0, Height - 0.9f, z), new Vector3(5, 0.12f, 0.4f));
            book.Lamps.Add(new MapLamp(At(new Vector3(0, Height - 2.5f, z)), 19));
        }
        Put(clay, new Vector3(place.X, ground, place.Y), landmark.Turn);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            book.Block("Metal", At(new Vector3(side * (Half - 0.4f), 0, 0)), new Vector3(1.6f, 6, length), landmark.Turn);
        book.Shades.Add(new MapBox("", At(new Vector3(0, Height * 0.4f, 0)), new Vector3(Half * 1.8f, Height * 0.8f, length), landmark.Turn));
        KeepClear(place, landmark.Turn, Half + 1, length / 2 + 6);

        static Vector2 On(int i)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / Panels);
            return new Vector2(-cos * Half, MathF.Pow(Math.Max(0, sin), 0.8f) * Height);
        }

        Vector3 At(Vector3 local) => new Vector3(place.X, ground, place.Y) + Vector3.Transform(local, Maths.FromAngles(0, landmark.Turn, 0));
    }

    /// <summary>An airliner that will not fly again: its nose on the ground, a wing off, the tail some way behind.</summary>
    private void Wreck(LandmarkDesign landmark, Vector2 place)
    {
        if (!floor.At(place, out var ground, out _)) throw new InvalidDataException($"The wreck at {place} lies on a road.");
        var stripe = landmark.Text.Length > 0 ? landmark.Text : "#C8452F";
        var clay = new Clay();
        // The nose has sunk into the ground, so the body leans forward.
        clay.At(new Vector3(0, 2.1f, 0), 0, 3, 5);
        Body(clay, -13, 14, stripe, hasNose: true);
        clay.Box(OldWhite, new Vector3(7.6f, -0.5f, 1), new Vector3(12, 0.35f, 4), 14, 0, 3)
            .Box(stripe, new Vector3(13, -0.2f, -0.5f), new Vector3(1.4f, 0.36f, 3.1f), 14, 0, 3);
        Engine(clay, new Vector3(6.5f, -0.75f, 3), stripe);
        // The broken wing lies far enough away for a car to turn between it and the body.
        clay.At(new Vector3(-14, 0.45f, 6), -62, 0, -4).Box(OldWhite, Vector3.Zero, new Vector3(12, 0.35f, 4))
            .Box(stripe, new Vector3(-5.6f, 0.02f, 0), new Vector3(1.2f, 0.36f, 4.02f));
        Engine(clay, new Vector3(1, 0.3f, 1.5f), stripe);
        clay.At(new Vector3(3.5f, 1.9f, -21), 24, 0, -9);
        Body(clay, -6, 4, stripe, hasNose: false);
        clay.Box(stripe, new Vector3(0, 4.2f, -5), new Vector3(0.3f, 5.6f, 3.6f), 0, -18)
            .Box(OldWhite, new Vector3(0, 1.2f, -5.4f), new Vector3(9, 0.25f, 2.4f));
        clay.At(Vector3.Zero);
        Put(clay, new Vector3(place.X, ground, place.Y), landmark.Turn, landmark.Size);
        Block(new Vector3(0, 0, 0.5f), new Vector3(4.2f, 4, 28), 0);
        Block(new Vector3(8, 0, 1.5f), new Vector3(11, 2, 4), 14);
        Block(new Vector3(-14, 0, 6), new Vector3(12, 1.4f, 4), -62);
        Block(new Vector3(3.2f, 0, -22), new Vector3(4.2f, 4, 11), 24);
        KeepClear(place, landmark.Turn, 20, 28);

        void Block(Vector3 at, Vector3 size, float turn) => book.Block("Metal",
            new Vector3(place.X, ground, place.Y) + Vector3.Transform(at * landmark.Size, Maths.FromAngles(0, landmark.Turn, 0)), size * landmark.Size,
                landmark.Turn + turn);
    }

    private static void Engine(Clay clay, Vector3 at, string paint)
    {
        clay.Bar("#8B9196", at - Vector3.UnitZ * 1.6f, at + Vector3.UnitZ * 1.4f, 0.62f, 10, 0.7f)
            .Bar(paint, at + Vector3.UnitZ * 1.4f, at + Vector3.UnitZ * 1.9f, 0.66f, 10, 0.3f);
        for (var blade = 0; blade < 3; blade++) clay.Box("#3A4046", at + new Vector3(0, 0, 1.95f), new Vector3(0.24f, 3.4f, 0.08f), 0, 0, blade * 60 + 10);
    }

    /// <summary>A tube along z with windows, torn open where it broke.</summary>
    private static void Body(Clay clay, float from, float to, string stripe, bool hasNose)
    {
        const float Radius = 1.9f;
        (float Z, float Size)[] rings = hasNose
            ? [(to, 0.12f), (to - 0.5f, 0.42f), (to - 1.6f, 0.74f), (to - 3.4f, 0.95f), (to - 5, 1), (from + 3, 1), (from, 0.97f)]
            : [(to, 0.94f), (to - 3, 0.9f), (from + 2, 0.55f), (from, 0.22f)];
        var skin = Shapes.Turn("Body", 16, rings.Length, ring =>
            (new Vector2(rings[ring].Size * Radius, rings[ring].Z), Vector2.Normalize(new Vector2(1, hasNose ? 0.12f : -0.2f))));
        var lie = Matrix4x4.CreateRotationX(MathF.PI / 2);
        clay.Add(skin, lie, OldWhite);
        // Inside, where it is open.
        clay.Add(Shapes.Cylinder(Radius * 0.93f, Radius * 0.93f, 0.3f, 16), lie * Matrix4x4.CreateTranslation(0, 0, hasNose ? from + 0.1f : to - 0.1f), Hole);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            clay.Box(stripe, new Vector3(side * Radius * 0.985f, -0.25f, (from + to) / 2 - (hasNose ? 1.2f : -0.6f)),
                new Vector3(0.08f, 0.5f, to - from - (hasNose ? 7 : 4)));
            for (var z = from + (hasNose ? 1.6f : 4.5f); z < to - (hasNose ? 5 : 0.6f); z += 1.25f)
                clay.Box(Hole, new Vector3(side * Radius * 0.95f, 0.55f, z), new Vector3(0.14f, 0.5f, 0.42f));
        }
        if (hasNose) clay.Box("#1F2A33", new Vector3(0, 0.92f, to - 2.5f), new Vector3(2.2f, 0.55f, 1.2f), 0, 24);
    }

    /// <summary>A control tower: a square shaft with a glass cabin on top.</summary>
    /// <returns>The size of the box that stops cars.</returns>
    private static Vector3? ControlTower(Clay clay)
    {
        for (var i = 0; i < 7; i++) clay.Box(i % 2 == 0 ? "#C8452F" : OldWhite, new Vector3(0, 1.4f + i * 2.6f, 0), new Vector3(5.4f, 2.6f, 5.4f));
        clay.Box("#8F948F", new Vector3(0, 18.6f, 0), new Vector3(8.6f, 0.5f, 8.6f)).Box("#35505E", new Vector3(0, 20.4f, 0), new Vector3(7, 3.2f, 7))
            .Box(OldWhite, new Vector3(0, 22.3f, 0), new Vector3(8.4f, 0.6f, 8.4f)).Post("#8F948F", new Vector3(2, 22.6f, 2), 0.1f, 7, 5)
            .Bar("#8F948F", new Vector3(-1.5f, 22.6f, -1), new Vector3(-1.5f, 24.4f, -1), 0.2f, 6)
            .Box("#C9CED3", new Vector3(-1.5f, 24.8f, -1), new Vector3(4, 1.2f, 0.3f), 30, -12);
        for (var i = 0; i < 12; i++)
        {
            var (sin, cos) = MathF.SinCos((i / 3 * 90) * Maths.ToRadians);
            var across = (i % 3 - 1) * 2.3f;
            clay.Box(OldWhite, new Vector3(cos * across + sin * 3.55f, 20.4f, -sin * across + cos * 3.55f), new Vector3(0.18f, 3.2f, 0.18f));
        }
        clay.Box("#9C978B", new Vector3(7, 2.2f, 0), new Vector3(10, 4.4f, 7)).Box(Hole, new Vector3(7, 2.6f, 3.52f), new Vector3(7.5f, 1.3f, 0.1f));
        clay.Of("Lamps").Ball("#FF5040", new Vector3(2, 29.8f, 2), new Vector3(0.35f), 6)
            .Box("#FFE9B8", new Vector3(0, 21.4f, 0), new Vector3(7.1f, 0.5f, 7.1f));
        return new Vector3(5.6f, 12, 5.6f);
    }

    /// <summary>Keeps this ground free of plants and things.</summary>
    private void KeepClear(Vector2 place, float turn, float halfWidth, float halfLength)
    {
        var (sin, cos) = MathF.SinCos(turn * Maths.ToRadians);
        for (var x = -halfWidth; x <= halfWidth; x += 1.4f)
            for (var z = -halfLength; z <= halfLength; z += 1.4f)
                dresser.Take(place + new Vector2(cos, -sin) * x + new Vector2(sin, cos) * z, 0.3f);
    }
}

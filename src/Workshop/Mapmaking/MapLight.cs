namespace Orvo.Workshop.Mapmaking;

/// <summary>Works out, for every corner of a map, how much of the sun gets past hills and houses and how near the street lamps are.</summary>
internal sealed class MapLight
{
    private const float Cell = 24;
    /// <summary>The light of lamps that the highest stored number stands for.</summary>
    private const float BrightestLamp = 3;
    private readonly ShadeGrid tops;
    private readonly float highest;
    /// <summary>For each square of the ground the lamps that shine on it; empty by day.</summary>
    private readonly Dictionary<(int, int), List<MapLamp>> lamps = [];

    public MapLight(MapModel map, SkyLook sky)
    {
        tops = map.Heights;
        highest = tops.Tops.Length > 0 ? tops.Tops.Max() : 0;
        var (height, heading) = (Math.Max(sky.SunHeight, 3) * Maths.ToRadians, sky.SunHeading * Maths.ToRadians);
        Sun = new Vector3(MathF.Sin(heading) * MathF.Cos(height), MathF.Sin(height), MathF.Cos(heading) * MathF.Cos(height));
        if (sky.Night <= 0) return;
        foreach (var lamp in map.Lamps)
            for (var z = (int)MathF.Floor((lamp.Place.Z - lamp.Range) / Cell); z <= (int)MathF.Floor((lamp.Place.Z + lamp.Range) / Cell); z++)
                for (var x = (int)MathF.Floor((lamp.Place.X - lamp.Range) / Cell); x <= (int)MathF.Floor((lamp.Place.X + lamp.Range) / Cell); x++)
                {
                    if (!lamps.TryGetValue((x, z), out var list)) lamps[(x, z)] = list = [];
                    list.Add(lamp);
                }
    }

    /// <summary>The direction to the sun.</summary>
    public Vector3 Sun { get; }

    /// <summary>Works out the light on all that is large, for every time of the day.</summary>
    public static List<MapPiece> Bake(MapModel map, MapDesign design)
    {
        var lights = MapSkies.Times.Select(time => new MapLight(map, MapSkies.Of(design, time))).ToArray();
        return [.. map.Pieces.AsParallel().AsOrdered()
            .Select(piece => piece with { Light = On(piece.Mesh, piece.Sight), FarLight = piece.Far is { } far ? On(far, piece.Sight) : [] })];

        // The last light is that of the night, in which all lamps burn.
        byte[][] On(Mesh mesh, Sight sight) =>
        [
            // Shades on rock are as large and as soft as the rock that throws them.
            .. lights.Select(light => Corners(mesh, (place, normal) => light.Sunlight(place, normal, sight == Sight.Cliff ? 5 : 0.6f))),
            Corners(mesh, (place, normal) => lights[^1].Lamplight(place, normal) / BrightestLamp),
        ];

        static byte[] Corners(Mesh mesh, Func<Vector3, Vector3, float> light)
        {
            var found = new byte[mesh.Positions.Length];
            for (var i = 0; i < found.Length; i++) found[i] = (byte)(Math.Clamp(light(mesh.Positions[i], mesh.Normals[i]), 0, 1) * 255);
            return found;
        }
    }

    /// <summary>Puts the light of a time onto a mesh, where its shader looks for it.</summary>
    public static void Shine(Mesh mesh, byte[][] light, int time)
    {
        var (sun, lamps) = (light[time], light[^1]);
        var both = new Vector4[sun.Length];
        for (var i = 0; i < both.Length; i++) both[i] = new Vector4(sun[i] / 255f, lamps[i] * (BrightestLamp / 255), 0, 1);
        mesh.Tangents = both;
    }

    /// <summary>From 0 in the shade of something large to 1 in the open. The shade fades over <paramref name="soft"/> metres of height.</summary>
    public float Sunlight(Vector3 place, Vector3 normal, float soft = 0.6f)
    {
        if (Vector3.Dot(normal, Sun) <= 0) return 0;
        // Starts away from the wall, which would shade itself otherwise: heights are only known every few metres.
        var from = place + normal with { Y = 0 } * (ShadeGrid.Spacing * 1.4f) + Vector3.UnitY * (0.5f + soft / 2);
        var flat = MathF.Sqrt(Sun.X * Sun.X + Sun.Z * Sun.Z);
        var (clear, step) = (1f, ShadeGrid.Spacing * 0.8f);
        for (var away = step; away < 420; away += step)
        {
            var at = from + Sun * (away / flat);
            if (at.Y > highest) break;
            // Near the edge of the shade, part of the sun still looks over.
            clear = Math.Min(clear, (at.Y - tops.At(at.X, at.Z)) / (away * 0.05f + soft) + 0.5f);
            if (clear <= 0) return 0;
            step *= 1.04f;
        }
        return Maths.Smooth(clear);
    }

    public float Lamplight(Vector3 place, Vector3 normal)
    {
        if (!lamps.TryGetValue(((int)MathF.Floor(place.X / Cell), (int)MathF.Floor(place.Z / Cell)), out var near)) return 0;
        var sum = 0f;
        foreach (var lamp in near)
        {
            var toLamp = lamp.Place - place;
            var part = 1 - toLamp.LengthSquared() / (lamp.Range * lamp.Range);
            if (part > 0) sum += part * part * (0.35f + 0.65f * part) * Math.Clamp(Vector3.Dot(normal, Vector3.Normalize(toLamp)) * 0.8f + 0.25f, 0, 1);
        }
        return sum * 2.4f;
    }
}

using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using Orvo.Workshop.Mapmaking;
using SkiaSharp;
using static Orvo.Places.Stagecraft;

namespace Orvo.Places;

/// <summary>An evening beside a desert road: hills in haze, poles that run to the horizon, and a car with its lamps on that waits for its driver.</summary>
internal static class OpenRoad
{
    private const float Length = 900;

    private static readonly Material Ground = new Material("Lit") { Name = "Ground" }.Set("_Smoothness", 0.1f);

    public static SceneObject Build(string name, SkyLook look)
    {
        var place = new SceneObject(name);
        place.Add<Sky>().Look = look;
        Put(place, "Sand", Shapes.Plane(1800, 1800), Ground, new Vector3(0, -0.04f, 0), Shadows.Off).Tint = Color.Hex("#8E6F56");
        var asphalt = new Material("Lit") { Name = "Road" }.Set("_MainTex", Drawing.Texture(256, 512, Road)).Set("_Smoothness", 0.2f);
        Put(place, "Road", Shapes.Plane(9, Length, 9), asphalt, Vector3.Zero, Shadows.Off);
        Hills(place);
        Poles(place);
        Bushes(place);
        StaticBatch.Merge(place, cell: 2000);
        return place;
    }

    /// <summary>Parks a car as soon as it is made; until then the road is empty.</summary>
    /// <param name="prepared">Makes the car. Called when the place is shown.</param>
    public static void Park(SceneObject place, Func<Task<CarLook>> prepared) => place.Add<ParkedCar>(parked => parked.Prepared = prepared);

    private static void Hills(SceneObject place)
    {
        var random = new Random(4);
        foreach (var (distance, height, color) in (ReadOnlySpan<(float, float, string)>)[(260, 26, "#6E5242"), (420, 58, "#75584A"), (640, 110, "#7C6056")])
        {
            var seed = random.NextSingle() * 100;
            Put(place, "Hills", Ridge(distance, height, seed), Ground, Vector3.Zero, Shadows.Off).Tint = Color.Hex(color);
        }
    }

    /// <summary>A range of hills all around.</summary>
    private static Mesh Ridge(float radius, float height, float seed)
    {
        const int Around = 220;
        const int Rows = 5;
        var mesh = new Mesh { Name = "Ridge", Positions = new Vector3[(Around + 1) * Rows], Triangles = [new int[Around * (Rows - 1) * 6]] };
        var index = 0;
        for (var i = 0; i <= Around; i++)
        {
            var angle = i % Around * MathF.Tau / Around;
            var (sin, cos) = MathF.SinCos(angle);
            var rough = 0f;
            for (var octave = 1; octave <= 5; octave++)
                rough += MathF.Abs(MathF.Sin(angle * octave * octave * 1.7f + seed * octave) + MathF.Sin(angle * octave * 3 + seed)) / (octave * 1.6f);
            // Low where the road comes through.
            var gap = Maths.Smooth(Math.Clamp((MathF.Abs(sin) - 0.06f) * 3, 0, 1));
            for (var row = 0; row < Rows; row++)
            {
                var up = row / (Rows - 1f);
                var far = radius + up * height * 1.6f + MathF.Sin(angle * 31 + row * 2 + seed) * height * 0.12f;
                mesh.Positions[i * Rows + row] = new Vector3(sin * far, up * up * (3 - 2 * up) * rough * height * (0.12f + 0.88f * gap) - 1, cos * far);
                if (i == Around || row == Rows - 1) continue;
                var (a, b) = (i * Rows + row, (i + 1) * Rows + row);
                foreach (var corner in (ReadOnlySpan<int>)[a, a + 1, b, b, a + 1, b + 1]) mesh.Triangles[0][index++] = corner;
            }
        }
        mesh.ComputeNormals();
        return mesh;
    }

    private static void Poles(SceneObject place)
    {
        var (pole, arm, cap) = (Shapes.Cylinder(0.16f, 0.11f, 8.4f, 8), Shapes.Box(new Vector3(2.4f, 0.12f, 0.12f)), Shapes.Cylinder(0.05f, 0.07f, 0.2f, 6));
        var wire = Shapes.Box(new Vector3(0.025f, 0.025f, 1));
        const float Gap = 38;
        for (var i = -3; i < 11; i++)
        {
            var z = i * Gap + 9;
            Dark("Pole", pole, new Vector3(-8.4f, 4.1f, z));
            Dark("Arm", arm, new Vector3(-8.4f, 7.7f, z));
            foreach (var x in (ReadOnlySpan<float>)[-9.4f, -8.4f, -7.4f])
            {
                Dark("Cap", cap, new Vector3(x, 7.86f, z));
                // Wires hang through between two poles.
                for (var part = 0; part < 6; part++)
                {
                    var (from, to) = (Point(part), Point(part + 1));
                    var line = Dark("Wire", wire, (from + to) / 2);
                    line.Transform.LocalRotation = Maths.LookRotation(to - from);
                    line.Transform.LocalScale = new Vector3(1, 1, (to - from).Length());
                }

                Vector3 Point(int part) => new(x, 7.95f - 1.1f * (1 - MathF.Pow(part / 3f - 1, 2)), z + Gap * part / 6);
            }
        }

        MeshRenderer Dark(string name, Mesh mesh, Vector3 at)
        {
            var made = Put(place, name, mesh, Ground, at, Shadows.Off);
            made.Tint = Color.Hex("#3A2E28");
            return made;
        }
    }

    private static void Bushes(SceneObject place)
    {
        var random = new Random(9);
        // Dry scrub: a few rough lumps that lean on each other.
        var scrub = Enumerable.Range(0, 4).Select(static seed =>
        {
            var clay = new Clay();
            for (var lump = 0; lump < 4; lump++)
            {
                var (sin, cos) = MathF.SinCos(lump * 1.9f + seed);
                clay.Lump(lump % 2 == 0 ? "#FFFFFF" : "#D8D2C4", new Vector3(sin * 0.55f, 0.1f + lump % 3 * 0.12f, cos * 0.55f) * (lump == 0 ? 0 : 1),
                    new Vector3(0.62f, 0.55f + lump % 2 * 0.25f, 0.62f), seed * 9 + lump, 8, 0.6f);
            }
            return clay.Parts[0].Mesh;
        }).ToArray();
        for (var i = 0; i < 130; i++)
        {
            var side = random.Next(2) * 2 - 1;
            var at = new Vector3(side * (7.5f + MathF.Pow(random.NextSingle(), 2) * 70), 0, (random.NextSingle() - 0.25f) * 240);
            var size = 0.25f + random.NextSingle() * 0.5f;
            var bush = Put(place, "Bush", scrub[i % scrub.Length], Ground, at + new Vector3(0, size * 0.2f, 0), Shadows.Off);
            bush.Transform.LocalScale = new Vector3(size * 1.5f, size * 0.75f, size * 1.3f);
            bush.Transform.LocalAngles = new Vector3(0, random.Next(360), 0);
            bush.Tint = Color.Lerp(Color.Hex("#5C5A35"), Color.Hex("#7A5B3F"), random.NextSingle());
        }
    }

    private static void Road(SKCanvas canvas)
    {
        canvas.Clear(SKColor.Parse("#55504F"));
        var random = new Random(2);
        using var grain = new SKPaint();
        for (var i = 0; i < 7000; i++)
        {
            grain.Color = (i % 2 == 0 ? SKColors.White : SKColors.Black).WithAlpha((byte)random.Next(18));
            canvas.DrawRect(random.Next(256), random.Next(512), random.Next(1, 4), random.Next(1, 4), grain);
        }
        using var line = new SKPaint { Color = SKColor.Parse("#D9CDB8"), IsAntialias = true };
        canvas.DrawRect(12, 0, 4, 512, line);
        canvas.DrawRect(240, 0, 4, 512, line);
        line.Color = SKColor.Parse("#E0A43A");
        canvas.DrawRect(126, 0, 4, 230, line);
    }
}

/// <summary>A car that is made on another thread and stands there, lamps on, once it is ready.</summary>
internal sealed class ParkedCar : Component
{
    /// <summary>
    /// How long the first picture of the place waits for the car. Nobody notices a pause before that picture, but everybody sees an empty road in it.
    /// </summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);

    private static readonly Vector3 Place = new(2.6f, 0, 0);
    private static readonly Quaternion Heading = Maths.FromAngles(0, 186, 0);
    private readonly TaskCompletionSource standing = new();
    private SceneObject? parked;

    public Func<Task<CarLook>> Prepared { get; set; } = static () => Prepare(static () => CarLook.Last);

    /// <summary>Ends when the car is seen, or could not be made. Never ends for a place that is never shown.</summary>
    public Task Standing => standing.Task;

    /// <summary>Makes on another thread all that a car is put together from.</summary>
    public static Task<CarLook> Prepare(Func<CarLook> look) => Task.Run(() =>
    {
        var wanted = look();
        CarWorkshop.Prepare(wanted);
        return wanted;
    });

    /// <summary>Makes a car with its lamps on at once, for a photograph. The caller says where it stands.</summary>
    public static SceneObject Build(SceneObject place, string id, Color paint)
    {
        var car = StandingCar.Build(place, id, paint);
        SwitchLampsOn(car);
        return car.Object;
    }

    protected override void OnStart() => StartRoutine(Arrive());

    protected override void OnDestroyed() => parked.Alive()?.Destroy();

    // The lamps are seen, but light nothing: under a red sky the road would get a grey spot.
    private static void SwitchLampsOn(CarSkin car)
    {
        // The headlights, and the tail lamps.
        car.Lamps?.Set("_EmissMask3", 1).Set("_EmissMask2", 0.35f);
        var color = car.CarConfig.HeadlightsColorOf(car.Look.Parts);
        foreach (var lamp in CarWorkshop.Part($"Tuning/{car.CarName}/_HL_/0")?.LightConfigs ?? [])
        {
            if (lamp.lightType != Tarvo_Light.LightType.HeadLight) continue;
            var glare = new SceneObject("Headlight", car.Object);
            glare.Transform.LocalPosition = lamp.TRS.position;
            glare.Add<LensFlare>(flare => (flare.Color, flare.Size, flare.SortOffset) = (color, 0.13f, -2));
        }
    }

    private IEnumerator Arrive()
    {
        try
        {
            var prepared = Prepared();
            // Whatever else begins with the place, such as the player's sign-in, goes on meanwhile.
            yield return null;
            if (prepared.Wait(Patience))
            {
                var car = CarSkin.Show(prepared.Result, Object, static car => car.IsMerged = true);
                parked = car.Object;
                car.Transform.SetLocalPose(Place, Heading);
                SwitchLampsOn(car);
                yield break;
            }
            yield return prepared;
            yield return PutTogether(prepared.Result);
        }
        finally
        {
            standing.SetResult();
        }
    }

    // Over several frames, so that the player's loading goes on smoothly beside it.
    private IEnumerator PutTogether(CarLook look)
    {
        var car = (parked = new SceneObject(look.Model, Object)).Add<CarSkin>();
        // It is put together and drawn for the first time just under the ground, where nobody sees it before it is whole.
        TRS box = look.Config.triggerTRS;
        car.Transform.SetLocalPose(Place with { Y = -0.2f - box.position.y - box.scale.y / 2 }, Heading);
        car.Choose(look);
        car.IsMerged = true;
        yield return car.SetSkin(useAsync: true, redrawVinyls: true);
        // Paints that were never drawn before take their time: each has a frame of its own.
        var paints = car.Object.GetInChildren<MeshRenderer>().Where(static part => part.Enabled).ToLookup(static part => part.Material);
        foreach (var part in paints.SelectMany(static parts => parts)) part.Enabled = false;
        foreach (var parts in paints)
        {
            foreach (var part in parts) part.Enabled = true;
            yield return null;
        }
        car.Transform.LocalPosition = Place;
        SwitchLampsOn(car);
    }
}

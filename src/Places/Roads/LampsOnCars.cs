using Orvo.Workshop.Mapmaking;

namespace Orvo.Places.Roads;

/// <summary>Lets the street lamps next to the camera shine on cars. Roads and houses hold that light already, so it costs only what moves.</summary>
internal sealed class LampsOnCars : Component
{
    private const int Most = 4;
    private const float Farthest = 34;

    /// <summary>Metres before the camera, where the player's car is.</summary>
    private const float Ahead = 6;

    /// <summary>A lamp that hangs more metres than this below the car is left out: it lights another road, such as one under a bridge.</summary>
    private const float Deepest = 1.8f;

    /// <summary>Metres that a street lamp reaches. Lamps that reach farther are brighter in proportion.</summary>
    private const float StreetLamp = 26;
    /// <summary>Lamps that reach fewer metres are dimmed: they hang so low that they would blind.</summary>
    private const float SmallLamp = 15;

    /// <summary>By day the lamps of a tunnel add little to the light that cars bring in.</summary>
    private const float ByDay = 0.3f;
    private readonly (float Distance, int Lamp)[] nearest = new (float, int)[Most];
    private readonly Light[] lights = new Light[Most];

    public IReadOnlyList<MapLamp> Lamps { get; set; } = [];

    /// <summary>The light of each lamp as it is seen on roads; paint shows it paler.</summary>
    public SkyLook Look { get; set; } = SkyLook.Day;

    protected override void OnWake()
    {
        for (var i = 0; i < Most; i++)
            lights[i] = new SceneObject("Lamp on cars", Object)
                .Add<Light>(light => (light.Kind, light.IsBaked, light.Strength) = (LightKind.Point, true, 0));
    }

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera) return;
        var focus = camera.Transform.Position + camera.Transform.Forward * Ahead;
        Array.Fill(nearest, (Farthest * Farthest, -1));
        for (var i = 0; i < Lamps.Count; i++)
        {
            if (Lamps[i].Place.Y < focus.Y - Deepest) continue;
            var away = Vector3.DistanceSquared(Lamps[i].Place, focus);
            var place = Most;
            while (place > 0 && away < nearest[place - 1].Distance) place--;
            if (place == Most) continue;
            Array.Copy(nearest, place, nearest, place + 1, Most - 1 - place);
            nearest[place] = (away, i);
        }
        for (var i = 0; i < Most; i++)
        {
            var (away, lamp) = nearest[i];
            var burns = lamp < 0 ? 0 : Math.Max(Sky.Current.Night, Lamps[lamp].IsAlwaysOn ? ByDay : 0);
            // 210 is the strength of a usual street lamp by night. It fades over the last eight metres.
            lights[i].Strength = burns * 210 * (lamp < 0 ? 0 : ShareOf(Lamps[lamp].Range)) * Math.Clamp((Farthest - MathF.Sqrt(away)) / 8, 0, 1);
            if (lamp < 0) continue;
            lights[i].Color = Color.Lerp(Look.LampAt(Lamps[lamp].Place), Color.White, 0.55f);
            lights[i].Range = Lamps[lamp].Range * 1.2f;
            lights[i].Transform.Position = Lamps[lamp].Place;
        }
    }

    private static float ShareOf(float range) => range < SmallLamp ? MathF.Pow(range / SmallLamp, 3) : Math.Max(1, range / StreetLamp);
}

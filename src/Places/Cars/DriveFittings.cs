using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Workshop.Carmaking;

namespace Orvo.Places.Cars;

/// <summary>What makes a car look and sound alive: lamps that light, pipes that spit, an engine with its own voice.</summary>
internal static class DriveFittings
{
    public static void Add(Tarvo_CarControllerV3 car, SceneObject looks, string id, TuningPart[] parts)
    {
        Lamps(car, looks, parts);
        Pipes(car, looks, id, parts);
        Template.Create<Tarvo_RES_camera>(EngineAssets.PathOf(id), car.Object)!.Init(car);
        car.Object.Add<NitroSound>(nitro => nitro._carController = car);
    }

    private static void Lamps(Tarvo_CarControllerV3 car, SceneObject looks, TuningPart[] parts)
    {
        // Each car lights its own lamps.
        var own = CarMaterials.Details.Copy();
        foreach (var renderer in looks.GetInChildren<MeshRenderer>(hidden: true))
            if (renderer.Material == CarMaterials.Details) renderer.Material = own;
        foreach (var lamp in parts.SelectMany(part => part.LightConfigs))
        {
            var (color, size) = Glare(lamp.lightType);
            var thing = Place(looks, lamp.lightType.ToString(), lamp.TRS);
            thing.Add<LensFlare>(flare => (flare.Color, flare.Size, flare.Brightness) = (color, size, 0));
            thing.Add<Tarvo_Light>(light => (light.Type, light.VisibilityAngle) = (lamp.lightType, lamp.angle));
        }
        var lights = looks.Add<Tarvo_LightsController>();
        lights.CarTexturesMat = own;
        if (Camera.Main is { } camera) lights.Init(car, camera.Transform, Layers.All);
    }

    private static (Color Color, float Size) Glare(Tarvo_Light.LightType type) => type switch
    {
        Tarvo_Light.LightType.BrakeLight => (Color.Hex("#FF3A22"), 0.07f),
        Tarvo_Light.LightType.Indicator => (Color.Hex("#FFA030"), 0.06f),
        Tarvo_Light.LightType.ReverseLight => (Color.Hex("#F4F6FF"), 0.05f),
        _ => (Color.Hex("#FFF6E0"), 0.12f),
    };

    private static void Pipes(Tarvo_CarControllerV3 car, SceneObject looks, string id, TuningPart[] parts)
    {
        var pipes = parts.SelectMany(part => part.Exhausts).Select(pose => Pipe(Place(looks, "Exhaust", pose))).ToList();
        var range = OrvoSettings.Instance.GetCarSoundConfig(id).exhaustRange;
        foreach (var pose in parts.SelectMany(part => part.ExhaustControllers))
            Place(looks, "Exhaust sound", pose).Add<ExhaustController>().Init(car, pipes, "event:/Cars/Flame", "event:/Cars/FlameTail", range);
    }

    private static Tarvo_Exhaust Pipe(SceneObject pipe)
    {
        var flame = pipe.Add<Particles>(flame =>
        {
            flame.Material = new Material("Particles/Additive");
            (flame.InWorld, flame.Emits, flame.Rate, flame.Most) = (false, false, 110, 60);
            (flame.Life, flame.Speed, flame.Size) = (new Spread(0.05f, 0.13f), new Spread(3, 6), new Spread(0.1f, 0.17f));
            (flame.ShapeSize, flame.ShapeAngle, flame.Stretch) = (new Vector3(0.02f), 7, 0.03f);
            flame.SizeOverLife = Curve.Linear(0, 1, 1, 0.4f);
            flame.ColorOverLife = new Gradient(new(0, Color.White), new(0.4f, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        var glow = new SceneObject("Glow", pipe).Add<LensFlare>(glow => (glow.Size, glow.Brightness) = (0.09f, 0));
        return pipe.Add<Tarvo_Exhaust>(exhaust =>
        {
            (exhaust.FlameParticleSystem, exhaust.LensFlare) = (flame, glow);
            (exhaust.FlameColor, exhaust.BoostFlameColor) = (Color.Hex("#FF8A30"), Color.Hex("#4C8DFF"));
        });
    }

    private static SceneObject Place(SceneObject parent, string name, TRS pose)
    {
        var thing = new SceneObject(name, parent);
        thing.Transform.SetLocalPose(pose.position, pose.rotation);
        return thing;
    }
}

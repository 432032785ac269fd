using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Car.VFXControllers;

namespace Orvo.Game.Car.Looks;

/// <summary>The templates of what all cars have: lamps that dazzle, pipes that spit, effects.</summary>
public static class CommonParts
{
    public static void Register()
    {
        Template.Register("CommonParts/CarVFX", EffectLooks.Template);
        Template.Register("CommonParts/ExhaustController", static controller => controller.Add<ExhaustController>());
        Template.Register("CommonParts/Exhaust", Exhaust);
        Template.Register("CommonParts/CarLightBase", static lamp =>
        {
            lamp.Add<LensFlare>(static flare => flare.Brightness = 0);
            lamp.Add<Tarvo_Light>();
        });
        // Neon shines from just above the floor of the car down to the road, onto everything but cars.
        Template.Register("Neon/Projector", static light =>
        {
            light.Transform.LocalAngles = new Vector3(90, 0, 0);
            var projector = light.Add<Projector>(static thrown => (thrown.Near, thrown.Far, thrown.Mask) = (-0.35f, 0.3f, ~(1 << GameLayers.CarOther)));
            light.Add<ProjectorInstance>(made => made.Projector = projector);
        });
    }

    /// <summary>Gives a lamp's glare the colour and size of its kind.</summary>
    public static void Colour(Tarvo_Light light)
    {
        var flare = light.Object.Get<LensFlare>()!;
        (flare.Color, flare.Size) = GlareOf(light.Type);
    }

    public static (Color Color, float Size) GlareOf(Tarvo_Light.LightType kind) => kind switch
    {
        Tarvo_Light.LightType.BrakeLight => (Color.Hex("#FF3A22"), 0.15f),
        Tarvo_Light.LightType.Indicator => (Color.Hex("#FFA030"), 0.06f),
        Tarvo_Light.LightType.ReverseLight => (Color.Hex("#F4F6FF"), 0.05f),
        _ => (Color.Hex("#FFF6E0"), 0.12f),
    };

    private static void Exhaust(SceneObject pipe)
    {
        var flame = pipe.Add<Particles>(flame =>
        {
            flame.Material = new Material("Particles/Additive");
            (flame.InWorld, flame.Emits, flame.Rate, flame.Most) = (false, false, 420, 60);
            // A longer flame would cover the road in the picture of the camera behind the car.
            (flame.Life, flame.Speed, flame.Size) = (new Spread(0.03f, 0.1f), new Spread(4, 7), new Spread(0.12f, 0.18f));
            (flame.ShapeSize, flame.ShapeAngle, flame.Stretch) = (new Vector3(0.02f), 3, 0.025f);
            flame.SizeOverLife = Curve.Through((0, 0.6f), (0.3f, 1), (1, 0.1f));
            flame.ColorOverLife = new Gradient(new(0, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        var glow = new SceneObject("Glow", pipe).Add<LensFlare>(glow => (glow.Size, glow.Brightness) = (0.09f, 0));
        pipe.Add<Tarvo_Exhaust>(exhaust =>
        {
            (exhaust.FlameParticleSystem, exhaust.LensFlare) = (flame, glow);
            (exhaust.FlameColor, exhaust.BoostFlameColor) = (Color.Hex("#FFB45C"), Color.Hex("#5C9DFF"));
        });
    }
}

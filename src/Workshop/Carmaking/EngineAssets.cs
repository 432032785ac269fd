using Orvo.Engine.Audio;
using Orvo.Game.Car.Performance;

namespace Orvo.Workshop.Carmaking;

/// <summary>Each car's engine as a template: one sound for the street, one for the driver's seat. Both are off until a car uses them.</summary>
public static class EngineAssets
{
    /// <summary>The template for a car without an engine of its own.</summary>
    public const string Usual = "EngineSoundBase";

    public static string PathOf(string car) => $"Tuning/{car}/EngineSound";

    internal static void Register()
    {
        foreach (var car in CarWorkshop.Cars) Template.Register(PathOf(car.Id), engine => Build(engine, car.Id));
        Template.Register(Usual, static engine => Build(engine, CarWorkshop.Cars[0].Id));
    }

    private static void Build(SceneObject engine, string car)
    {
        engine.Add<Tarvo_RES_camera>(ears => (ears.exteriorSounds, ears.interiorSounds) = (Voice("Exterior", "Engine"), Voice("Interior", "Interior")));

        SceneObject Voice(string name, string sound)
        {
            var thing = new SceneObject(name, engine) { Active = false };
            thing.Add<EngineSound>(voice =>
            {
                voice._engineEventReference = $"event:/Cars/{car}/{sound}";
                voice._gearChangeEventReference = "event:/Cars/GearChange";
                var turbo = $"event:/Cars/{car}/BlowOff";
                voice._turboBlowOffEventReference = Sound.Exists(turbo) ? turbo : "";
            });
            return thing;
        }
    }
}

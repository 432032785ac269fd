using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.Commands;

/// <summary>What several tricks do to the same car. It lasts from the first of them to the last, in whatever order they end.</summary>
internal sealed class SharedTricks : Component
{
    /// <summary>Kilometres an hour from which a car that a trick makes faster is put back on the road.</summary>
    private const float RespawnSpeedThreshold = 650;

    /// <summary>How many tricks make the car faster now, and how many hide its wheels.</summary>
    private int fast, withoutWheels;
    /// <summary>The car's usual limit, which it gets back.</summary>
    private float ownThreshold;

    public static void LetDriveFast(LerpCar car, bool state)
    {
        if (Of(car) is not { } shared || !Changes(ref shared.fast, state) || car.Object.Get<RespawnSystem>() is not { } respawn) return;
        if (state) shared.ownThreshold = respawn.upperSpeedThreshold;
        respawn.upperSpeedThreshold = state ? RespawnSpeedThreshold : shared.ownThreshold;
    }

    public static void HideWheels(LerpCar car, bool state)
    {
        if (Of(car) is not { } shared || !Changes(ref shared.withoutWheels, state)) return;
        foreach (var wheel in car.Controller.wheelColliders)
        {
            wheel.wheelModel?.Object.Active = !state;
            wheel.wheelCaliper?.Object.Active = !state;
        }
    }

    // A car that is gone needs nothing back.
    private static SharedTricks? Of(LerpCar car) => car.Alive()?.Object.GetOrAdd<SharedTricks>();

    /// <returns>Whether this is the first trick that begins, or the last one that ends.</returns>
    private static bool Changes(ref int tricks, bool begins) => begins ? tricks++ == 0 : --tricks == 0;
}

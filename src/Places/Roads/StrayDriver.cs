using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>Drives without a plan, backs out of whatever it runs into and never asks for help. Where it stays, players would be stuck. For tests.</summary>
public sealed class StrayDriver : Component
{
    /// <summary>Metres within which it is still in the same place.</summary>
    private const float Room = 6;
    /// <summary>Kilometres an hour below which it backs off.</summary>
    private const float Standing = 2;

    /// <summary>Below this the car's upward axis points so little up that it lies on its side or roof.</summary>
    private const float Upright = 0.4f;
    /// <summary>Seconds in one place after which it counts as stuck.</summary>
    private const float Patience = 6;
    /// <summary>Seconds in one place after which a match would help it.</summary>
    private const float SecondsToHelp = 8;
    private Tarvo_CarControllerV3 car = null!;
    private Vector3 lastPlace;
    private float steer, steerInReverse;
    /// <summary>Seconds since it began, and those at which it next turns the wheel, ends to back off, and may back off again.</summary>
    private float time, changesAt, backUntil, mayBackFrom;
    /// <summary>How much gas it gives, and how far it turns the wheel at most, as shares; more than 1 counts as 1.</summary>
    private float boldness, sway;

    /// <summary>Draws what it does next.</summary>
    public Random Chance { get; set; } = new();

    /// <summary>Seconds for which it has been in the same place.</summary>
    public float Held { get; private set; }

    /// <summary>Whether it has lain on its roof for so long that a match would put it back on its wheels.</summary>
    public bool IsHelped => car.Transform.Up.Y < Upright && Held > SecondsToHelp;

    /// <summary>Begins anew from here, in another temper.</summary>
    public void Begin(Transformation start)
    {
        car.Respawn(start);
        (lastPlace, Held, time) = (start.Position, 0, 0);
        (changesAt, backUntil, mayBackFrom) = (0, 0, 1.5f);
        (boldness, sway) = (0.4f + Chance.NextSingle() * 0.9f, 0.15f + Chance.NextSingle());
    }

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        car.externalController = true;
    }

    protected override void OnPhysicsStep()
    {
        time += Clock.PhysicsStep;
        // A stuck driver tries everything that wheel and pedals can do.
        var isStuck = Held > Patience;
        if (time > changesAt)
        {
            (steer, steerInReverse) = (Math.Clamp((Chance.NextSingle() * 2 - 1) * (isStuck ? 1.5f : sway), -1, 1), Math.Clamp(Chance.NextSingle() * 4 - 2, -1, 1));
            changesAt = time + 0.5f + Chance.NextSingle() * 3;
        }
        if (time > mayBackFrom && car.Speed < Standing) (backUntil, mayBackFrom) = (time + 1 + Chance.NextSingle() * 3, time + 5.5f);
        var (isBack, gas) = (time < backUntil, isStuck ? 1 : Math.Min(boldness, 1));
        car.gearDirection = isBack ? -1 : 1;
        // The pedals change their places in reverse.
        (car.gasInput, car.brakeInput, car.steerInput) = isBack ? (0, gas, steerInReverse) : (gas, 0f, steer);
        var place = car.RigidBody.Position;
        Held += Clock.PhysicsStep;
        if (Vector3.Distance(place, lastPlace) > Room) (lastPlace, Held) = (place, 0);
    }
}

using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Bots;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.Activities;

/// <summary>
/// Lets a driver flee from another car along a way: flat out while it is close behind, and slower when it is far away. He dodges to the side of the
/// road that the other car leaves free. The longer the chase takes, the slower he drives, so that he can be caught.
/// </summary>
public sealed class Fugitive : Component
{
    /// <summary>Metres to the follower from which the driver slows down.</summary>
    private const float Near = 60;
    /// <summary>Metres from which he drives slowest.</summary>
    private const float Safe = 180;

    /// <summary>The share of the best speed when nobody is near.</summary>
    private const float AtEase = 0.45f;
    /// <summary>The share when the driver is tired.</summary>
    private const float Tired = 0.6f;
    /// <summary>Seconds of flight after which he is as tired as he gets.</summary>
    private const float SecondsToTire = 100;

    /// <summary>Metres at which the driver dodges a car behind him.</summary>
    private const float Dodge = 18;
    /// <summary>How quickly he moves aside, per second: 1 leads from the middle of the road to its edge.</summary>
    private const float Quickness = 2.5f;

    /// <summary>
    /// Kilometres an hour below which the car is stuck. Then it backs off after <see cref="Patience"/> seconds, for <see cref="Back"/> seconds, and is put
    /// back on the road after <see cref="Lost"/> seconds.
    /// </summary>
    private const float Standing = 5, Patience = 1.2f, Back = 1.4f, Lost = 9;

    private Tarvo_CarControllerV3 car = null!;
    private RouteDriver driver = null!;
    // Seconds: since the flight began, since the car got stuck, since it was last fast, and for which it still backs off.
    private float time, stuckFor, lostFor, backFor;

    public LerpCar Pursuer { get; set; } = null!;

    /// <summary>The share of the best speed at which the driver flees.</summary>
    /// <param name="away">Metres to the car behind.</param>
    /// <param name="seconds">Seconds since the chase began.</param>
    public static float CourageAt(float away, float seconds) =>
        Maths.Lerp(1, Tired, Math.Clamp(seconds / SecondsToTire, 0, 1)) * Maths.Lerp(1, AtEase, Maths.Fraction(Near, Safe, away));

    protected override void OnWake()
    {
        car = Object.Get<Tarvo_CarControllerV3>()!;
        driver = Object.Get<RouteDriver>()!;
    }

    protected override void OnPhysicsStep()
    {
        if (!car.canControl || Pursuer.Alive() is not { } pursuer) return;
        time += Clock.PhysicsStep;
        var behind = Transform.PointToLocal(pursuer.Position);
        driver.Courage = CourageAt(behind.Length(), time);
        var aside = behind.Length() < Dodge ? -MathF.Sign(behind.X) : 0;
        driver.Aside = Maths.MoveTowards(driver.Aside, aside, Quickness * Clock.PhysicsStep);
        GetFree();
    }

    private void GetFree()
    {
        // A car that only creeps for so long is lost as well.
        lostFor = car.Speed < 4 * Standing ? lostFor + Clock.PhysicsStep : 0;
        if (lostFor > Lost)
        {
            (lostFor, stuckFor, backFor, car.gearDirection) = (0, 0, 0, 1);
            driver.ReturnToRoad();
            return;
        }
        if (backFor > 0)
        {
            // The brake is what drives backwards.
            (car.gasInput, car.brakeInput, car.steerInput) = (0, 1, -car.steerInput);
            if ((backFor -= Clock.PhysicsStep) <= 0) car.gearDirection = 1;
            return;
        }
        // In the first two seconds the car is only getting under way.
        stuckFor = car.Speed < Standing && time > 2 ? stuckFor + Clock.PhysicsStep : 0;
        if (stuckFor > Patience) (stuckFor, backFor, car.gearDirection) = (0, Back, -1);
    }
}

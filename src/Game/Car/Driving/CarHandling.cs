using Orvo.Game.Car.Performance;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// How a car model is built to drive: its weight, springs and tyres. Each model has its row in content/cars/handling.json; what cards
/// and tuning change comes on top. Pairs are the front and the rear axle.
/// </summary>
public sealed record CarHandling
{
    private const float Gravity = 9.81f;
    private static readonly Dictionary<string, CarHandling> All = Load();

    /// <summary>Kilograms, with the cards that a new car has.</summary>
    public int Mass { get; init; } = 1300;

    /// <summary>The part of the weight that the front wheels carry.</summary>
    public float FrontWeight { get; init; } = 0.52f;

    /// <summary>The centre of mass above the road, in metres.</summary>
    public float Height { get; init; } = 0.4f;

    /// <summary>How often a second each end would swing on its springs: 1.2 floats, 3 is a racing car.</summary>
    public float[] Springs { get; init; } = [1.9f, 1.9f];

    /// <summary>How far the wheels can move, in metres.</summary>
    public float[] Travel { get; init; } = [0.2f, 0.2f];

    /// <summary>The grip of the tyres, compared with those of an ordinary car.</summary>
    public float[] Tyres { get; init; } = [1, 1];

    /// <summary>How far the body leans in bends and under the brakes, compared with an ordinary car.</summary>
    public float Lean { get; init; } = 1;

    /// <summary>Newtons for each kilometre an hour.</summary>
    public float DownForce { get; init; } = 10;

    /// <summary>How hard the engine pulls, compared with other models that have the same cards.</summary>
    public float Engine { get; init; } = 1;

    /// <summary>How much of a wheel's spin the traction control takes back. Old cars have next to none.</summary>
    public float TractionControl { get; init; } = 1;

    /// <summary>When it is set up for drifting, the car keeps itself from spinning in a slide. Cars with much power or a light tail need that.</summary>
    public bool HoldsSlide { get; init; }

    private string model = "";

    /// <summary>The handling of a car model; a model without a row drives like an ordinary car.</summary>
    public static CarHandling Of(string car) => All.GetValueOrDefault(car) ?? new CarHandling();

    /// <summary>The car's mass with its cards: better ones make it lighter than it left the works.</summary>
    /// <param name="lightness">0 to 1.</param>
    public float MassWith(float lightness) => Mass * ShareOfMass(lightness) / ShareOfMass(Tacom.LightnessOf(CardStats.OfNewCard(model).W * CardStats.Places));

    public Vector3 CenterOfMass(float frontAxle, float rearAxle) => new(0, Height, Maths.Lerp(rearAxle, frontAxle, FrontWeight));

    /// <summary>Gives this handling to a car that stands on its four wheels; the wheels keep the places where they rest.</summary>
    public void Fit(Tarvo_CarControllerV3 car)
    {
        var (front, rear) = (car.FrontLeftWheelCollider.Transform.LocalPosition, car.RearLeftWheelCollider.Transform.LocalPosition);
        car.Handling = this;
        car.Mass = MassWith(car.Tacom.massCoef);
        car.CenterOfMass = CenterOfMass(front.Z, rear.Z);
        (car.downForce, car.engineShare, car.TCSStrength) = (DownForce, Engine, TractionControl);
        car.chassisVerticalLean = car.chassisHorizontalLean = UsualLean * Lean;
        for (var i = 0; i < 4; i++)
        {
            var (wheel, axle) = (car.wheelColliders[i], i / 2);
            wheel.TyreShare = Tyres[axle];
            wheel.RatedLoad = Mass * Gravity / 4;
            Suspend(wheel, axle);
        }
    }

    /// <summary>Gives a wheel its travel, spring and damper. A car that was lowered has harder springs than one that was raised.</summary>
    /// <param name="hardness">1 for the model as it leaves the works.</param>
    public void Suspend(Tarvo_WheelCollider wheel, int axle, float hardness = 1)
    {
        var carried = Mass * (axle == 0 ? FrontWeight : 1 - FrontWeight) / 2;
        var sway = MathF.Tau * Springs[axle];
        wheel.Suspend(Travel[axle], carried * sway * sway * hardness, 2 * Damping * carried * sway * hardness);
    }

    // A share of the damping at which a car would not swing at all.
    private const float Damping = 0.35f;

    /// <summary>The lean factor of an ordinary car.</summary>
    public const float UsualLean = 4;

    // The best cards save about a quarter of a car's weight.
    private static float ShareOfMass(float lightness) => 1 - 0.267f * lightness;

    private static Dictionary<string, CarHandling> Load()
    {
        var all = DataFile.Read<Dictionary<string, CarHandling>>("cars/handling.json");
        foreach (var (model, handling) in all) handling.model = model;
        return all;
    }
}

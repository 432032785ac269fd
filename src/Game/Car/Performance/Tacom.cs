using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Performance;

/// <summary>
/// What is in the car: its cards and their perks, the boosters that it picked up, heat, oil and tyres. It sits beside the controller and tells
/// it what the car can do. One that was never set up drives like a plain new car.
/// </summary>
public sealed partial class Tacom : Component
{
    private Tarvo_CarControllerV3? controller;
    private Vector4 stats;

    // A car that was never set up has new tyres and fresh oil.
    public float tiresCondition { get; set; } = 1;
    public float oilLevel { get; set; } = 1;

    /// <summary>The id of the player's own car whose cards count. Empty when none does.</summary>
    public string carID { get; set; } = "";

    /// <summary>
    /// The sums of the cards, 0 to 450: acceleration, nitro, resistance to overheating and lightness. To nitro comes what a perk adds during a drift.
    /// </summary>
    public float sumA => stats.X;
    public float sumN => stats.Y + driftComboNitro;
    public float sumO => stats.Z;
    public float sumM => stats.W;

    /// <summary>What the car is worth; it decides its class.</summary>
    public float rate { get; private set; }

    /// <summary>0 to 1, from the weakest car to the strongest. Heat resistance may go beyond. A massCoef of 1 is the lightest car, not the heaviest.</summary>
    public float accelerationCoef { get; private set; } = 0.5f;
    public float massCoef { get; private set; } = 0.5f;
    public float overheatCoef { get; private set; }

    /// <summary>How much better exhaust and turbo are than those of a new car, 0 to 1. The engine's sound follows them.</summary>
    public float ExhaustCard { get; private set; }
    public float TurboCard { get; private set; }

    /// <summary>A factor by which mini games change the engine's pull.</summary>
    public float rpmStaticCoef { get; set; } = 1;
    /// <summary>Newton metres that are added to the pull at each wheel. Nothing in the game sets them.</summary>
    public float addToRpm { get; set; }

    private Tarvo_CarControllerV3 car => controller ??= Object.Get<Tarvo_CarControllerV3>()
        ?? throw new InvalidOperationException($"{Object} cannot drive, so nothing can be in it.");

    private bool IsMine => car.IsLocal;
    private static OrvoSettings Settings => OrvoSettings.Instance;
    private static IDrivingMatch? Match => Current<IDrivingMatch>.It;
}

namespace Orvo.Places.Roads;

/// <summary>
/// The proving ground: a circuit around a yard with a drift lot, ramps, loose ground, a puddle and cones. --time noon, dusk or night sets the
/// light, --car NAME brings another car.
/// </summary>
[Scene(Name)]
public static class Gymkhana
{
    public const string Name = "Gymkhana";

    public static IEnumerable Build() => MapDrive.Open(Name);
}

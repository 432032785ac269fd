namespace Orvo.Places.Roads;

/// <summary>
/// The proving ground: a circuit around a yard with a drift lot, ramps, loose ground, a puddle and cones. --time noon, dusk or night sets the
/// light, --car NAME brings another car.
/// </summary>
[Scene("Gymkhana", Furniture.Match)]
public static class Gymkhana
{
    public static IEnumerable Build() => MapDrive.Open("Gymkhana");
}

namespace Orvo.Places.Roads;

/// <summary>
/// A pass road over snowy mountains, with a village at a lake below. --time noon, dusk or night sets the light, --car NAME brings another car.
/// </summary>
[Scene("Mountains")]
public static class Mountains
{
    public static IEnumerable Build() => MapDrive.Open("Mountains");
}

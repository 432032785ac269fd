namespace Orvo.Places.Roads;

/// <summary>
/// A district of a big city by a river. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light, --car NAME brings another car.
/// </summary>
[Scene("Detroit")]
public static class Detroit
{
    public static IEnumerable Build() => MapDrive.Open("Detroit");
}

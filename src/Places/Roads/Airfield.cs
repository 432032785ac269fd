namespace Orvo.Places.Roads;

/// <summary>
/// An old airfield at the sea, where a doll watches the runway. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light, --car NAME brings another car.
/// </summary>
[Scene("Airfield")]
public static class Airfield
{
    public static IEnumerable Build() => MapDrive.Open("Airfield");
}

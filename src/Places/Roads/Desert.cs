namespace Orvo.Places.Roads;

/// <summary>
/// A road through a red canyon. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light, --car NAME brings another car.
/// </summary>
[Scene("Desert")]
public static class Desert
{
    public static IEnumerable Build() => MapDrive.Open("Desert");
}

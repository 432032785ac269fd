namespace Orvo.Places.Roads;

/// <summary>
/// Detroit during a winter event, with snow and lights. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light, --car NAME brings another car.
/// </summary>
[Scene("Detroit_Winter")]
public static class Detroit_Winter
{
    public static IEnumerable Build() => MapDrive.Open("Detroit_Winter");
}

namespace Orvo.Places.Roads;

/// <summary>
/// Sand between a promenade and the sea, for the games of summer. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light.
/// </summary>
[Scene("Beach")]
public static class Beach
{
    public static IEnumerable Build() => MapDrive.Open("Beach");
}

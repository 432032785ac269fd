namespace Orvo.Places.Roads;

/// <summary>Sand between a promenade and the sea, for the games of summer. --time noon, dusk or night sets the light.</summary>
[Scene("Beach")]
public static class Beach
{
    public static IEnumerable Build() => MapDrive.Open("Beach");
}

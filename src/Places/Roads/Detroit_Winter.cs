namespace Orvo.Places.Roads;

/// <summary>Detroit during a winter event, with snow and lights. --time noon, dusk or night sets the light, --car NAME brings another car.</summary>
[Scene("Detroit_Winter")]
public static class Detroit_Winter
{
    public static IEnumerable Build() => MapDrive.Open("Detroit_Winter");
}

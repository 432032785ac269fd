namespace Orvo.Places.Roads;

/// <summary>The same city while a winter event runs: snow on its roofs and roads, and lights over its streets. --time noon, dusk or night sets the light, --car NAME brings another car.</summary>
[Scene("Detroit_Winter")]
public static class Detroit_Winter
{
    public static IEnumerable Build() => MapDrive.Open("Detroit_Winter");
}

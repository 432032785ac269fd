using Orvo.Content.Mapmaking;
using Orvo.Game.Match;

namespace Orvo.Content;

/// <summary>A district of a big city by a river. --time noon, dusk or night sets the light, --car NAME brings another car.</summary>
[Scene("Detroit")]
public static class Detroit
{
    public static void Build()
    {
        var map = MapScene.Build("Detroit");
        if (MatchMap.Host?.Invoke(map) != true) MapDrive.Start(map);
    }
}

using Orvo.Content.Mapmaking;
using Orvo.Game.Match;

namespace Orvo.Content;

/// <summary>A road through a red canyon. --time noon, dusk or night sets the light, --car NAME brings another car.</summary>
[Scene("Desert")]
public static class Desert
{
    public static void Build()
    {
        var map = MapScene.Build("Desert");
        if (MatchMap.Host?.Invoke(map) != true) MapDrive.Start(map);
    }
}

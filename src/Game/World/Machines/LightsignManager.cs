using Orvo.Game.Match;

namespace Orvo.Game.World.Machines;

/// <summary>What a traffic light shows. The lamps of cars have a LightType of their own.</summary>
public enum LightType { Red, Yellow, Green }

/// <summary>The lights of the crossings of a map. Those along one street and those across it take turns, by the clock of the room: nobody has to be told.</summary>
public sealed class LightsignManager : Component
{
    private readonly LightType?[] shown = new LightType?[2];

    /// <summary>Seconds of red and of green, to which <see cref="switchTime"/> is added.</summary>
    public float signTime { get; set; } = 3;

    /// <summary>Seconds of yellow.</summary>
    public float switchTime { get; set; } = 1;

    /// <summary>Shows a light on the signs along (0) or across (1).</summary>
    public Action<int, LightType> SetSignLight { get; set; } = null!;

    /// <summary>What both streets see at a given time. They take turns with green, and are both yellow in between.</summary>
    public static (LightType First, LightType Second) LightsAt(double time, float signTime, float switchTime)
    {
        var loop = signTime + 2 * switchTime;
        var (turn, at) = ((int)(time / loop % 2), time % loop);
        if (at >= signTime && at < signTime + switchTime) return (LightType.Yellow, LightType.Yellow);
        // After the yellow comes the green with which the next turn begins.
        var isSecondGreen = turn == 0 ? at < signTime : at >= signTime;
        return isSecondGreen ? (LightType.Red, LightType.Green) : (LightType.Green, LightType.Red);
    }

    protected override void OnFrame()
    {
        var round = 2 * (signTime + 2 * switchTime);
        var (first, second) = LightsAt(MapClock.Share(round) * round, signTime, switchTime);
        Show(0, first);
        Show(1, second);
    }

    private void Show(int sign, LightType light)
    {
        if (shown[sign] == light) return;
        shown[sign] = light;
        SetSignLight(sign, light);
    }
}

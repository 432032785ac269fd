namespace Orvo.Game.Widgets;

public static class FramerateCalculator
{
    private const int Smooth = 60;
    private const int Slowest = 25;
    private const int Choices = 3;

    /// <summary>The frame rates to choose from on a screen: even parts of its own, so that frames come at even times. Rising.</summary>
    public static List<int> GetTargetFPS(int framerateLimit)
    {
        var parts = Enumerable.Range(1, Math.Max(0, framerateLimit)).Where(part => framerateLimit % part == 0).Select(part => framerateLimit / part).ToList();
        // Of the rates above 60 only the lowest is worth a choice.
        var fast = parts.FindLastIndex(rate => rate > Smooth);
        return [.. parts.Skip(Math.Max(0, fast)).Where(rate => rate >= Slowest).Take(Choices).Reverse()];
    }
}

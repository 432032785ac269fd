namespace Orvo.Engine;

/// <summary>Random draws for everything that need not repeat. Whole numbers exclude the upper bound, floats include it.</summary>
public static class Draw
{
    public static int Int(int from, int below) => below <= from ? from : Random.Shared.Next(from, below);
    public static float Float(float from, float to) => from + (to - from) * (float)(Random.Shared.NextInt64(0, (1L << 24) + 1) / (double)(1L << 24));
    public static bool Chance(float probability) => Random.Shared.NextDouble() < probability;
    public static T Of<T>(IReadOnlyList<T> items) => items[Random.Shared.Next(items.Count)];
}

namespace Orvo.Engine;

/// <summary>The 32 layers of objects by number and name; a mask holds one bit for each. The game names its own once, at the start.</summary>
public static class Layers
{
    public const int Default = 0;

    /// <summary>Left out by every camera that does not ask for it.</summary>
    public const int Hidden = 3;
    public const int Interface = 5;

    public const int All = -1;

    /// <summary>What a camera sees unless told otherwise.</summary>
    public const int Seen = All & ~(1 << Hidden | 1 << Interface);

    private static readonly string?[] Names = new string?[32];

    static Layers()
    {
        Name(Default, "Default");
        Name(Hidden, "Hidden");
        Name(Interface, "UI");
    }

    public static void Name(int layer, string name)
    {
        if (Names[layer] is { } other && other != name) throw new ArgumentException($"Layer {layer} is \"{other}\" and cannot be \"{name}\" too.");
        Names[layer] = name;
    }

    /// <summary>The number of a layer that has this name; there has to be one.</summary>
    public static int Find(string name) =>
        Array.IndexOf(Names, name) is >= 0 and var layer ? layer : throw new ArgumentException($"There is no layer \"{name}\".", nameof(name));

    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names) mask |= 1 << Find(name);
        return mask;
    }

    public static bool Has(int mask, int layer) => (mask & (1 << layer)) != 0;
}

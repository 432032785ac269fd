namespace Orvo.Engine;

/// <summary>The 32 layers of objects by number and name; a mask holds one bit a layer.</summary>
public static class Layers
{
    public const int Default = 0;
    public const int Interface = 5;
    public const int All = -1;

    private static readonly string[] Names = new string[32];

    static Layers()
    {
        Name(Default, "Default");
        Name(Interface, "UI");
    }

    public static void Name(int layer, string name) => Names[layer] = name;
    public static string NameOf(int layer) => Names[layer] ?? "";

    /// <summary>The layer's number, or -1.</summary>
    public static int Find(string name) => Array.IndexOf(Names, name);

    /// <summary>The layer's number; a name that is new gets the first free one.</summary>
    public static int Take(string name)
    {
        const int FirstFree = 8;
        var layer = Find(name);
        if (layer < 0) Names[layer = Array.IndexOf(Names, null, FirstFree)] = name;
        return layer;
    }

    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (Find(name) is >= 0 and var layer) mask |= 1 << layer;
        return mask;
    }

    public static bool Has(int mask, int layer) => (mask & (1 << layer)) != 0;
}

namespace Orvo.Content.Cars;

/// <summary>Pictures for bodies, drawn in the layout that all bodies share.</summary>
internal static partial class Decals
{
    public static Texture? Vinyl(string name) => null;

    public static Texture? Body(string name) => null;
}

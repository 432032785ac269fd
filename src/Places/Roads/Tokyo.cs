namespace Orvo.Places.Roads;

/// <summary>
/// A city of neon after the rain, with a ring road over its roofs. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light, --car NAME brings another car.
/// </summary>
[Scene("Tokyo")]
public static class Tokyo
{
    public static IEnumerable Build() => MapDrive.Open("Tokyo");
}

namespace Orvo.Places.Roads;

/// <summary>
/// A stadium full of people, made for party modes. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light, --car NAME brings another car.
/// </summary>
[Scene("ArenaStadium")]
public static class ArenaStadium
{
    public static IEnumerable Build() => MapDrive.Open("ArenaStadium");
}

namespace Orvo.Places.Roads;

/// <summary>
/// A fair where nothing is what it seems: cars fly, bark and shoot there. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light.
/// </summary>
[Scene("April1st")]
public static class April1st
{
    public static IEnumerable Build() => MapDrive.Open("April1st");
}

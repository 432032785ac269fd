namespace Orvo.Places.Roads;

/// <summary>A fair where nothing is what it seems: cars fly, bark and shoot there. --time noon, dusk or night sets the light.</summary>
[Scene("April1st")]
public static class April1st
{
    public static IEnumerable Build() => MapDrive.Open("April1st");
}

namespace Orvo.Places.Roads;

/// <summary>
/// A pitch of sand between full stands, made for football with cars. The game comes here for matches, and for driving alone.
/// On the command line --time noon, dusk or night sets the light.
/// </summary>
[Scene("Stadium")]
public static class Stadium
{
    public static IEnumerable Build() => MapDrive.Open("Stadium");
}

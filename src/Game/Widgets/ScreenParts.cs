namespace Orvo.Game.Widgets;

/// <summary>
/// Puts a component on screens of the garage: <c>[OnScreens(ScreenId.CarShop)]</c>. It is made when the first of them opens, fills the space
/// below the header, and is shown whenever one of them is open. A screen may have several parts, and a part several screens.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class OnScreensAttribute(params int[] screens) : Attribute
{
    public IReadOnlyList<int> Screens => screens;
}

/// <summary>How a screen was opened.</summary>
/// <param name="From">The screen before.</param>
/// <param name="Payload">What it was opened with.</param>
public readonly record struct ScreenVisit(int Screen, int From, string? Payload);

/// <summary>A part that has something to do each time one of its screens opens. It is visible by then.</summary>
public interface IScreenPart
{
    void Open(ScreenVisit visit);
}

/// <summary>
/// A part that shows what the player has and lacks. It is renewed when a screen over it closes, such as the shop, where he may have got something.
/// </summary>
public interface IRenews
{
    void Renew();
}

/// <summary>A part with something on it that closes before its screen does.</summary>
public interface ITakesBack
{
    /// <summary>Answers true when the player's step back is done with that.</summary>
    bool TakeBack();
}

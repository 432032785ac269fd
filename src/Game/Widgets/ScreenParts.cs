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

/// <summary>Something that may use up the player's step back: it closes, or closes what lies on it, or doesn't let him leave yet.</summary>
public interface ITakesBack
{
    /// <summary>Called when the player steps back. Answers true when that is used up, so that he stays where he is.</summary>
    bool TakeBack();
}

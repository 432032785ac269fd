namespace Orvo.Engine.Ui;

/// <summary>The interface as a player sees it: its texts, and where to press. Scripts play through it.</summary>
public static partial class Eyes
{
    /// <summary>Whether a visible text contains this one.</summary>
    public static bool See(string text) => SeeText(text);

    /// <summary>The middle of the visible widget with this text or object name, in pixels from the bottom left.</summary>
    public static Vector2? Find(string textOrName) => FindWidget(textOrName);
}

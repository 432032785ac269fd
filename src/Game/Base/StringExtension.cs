namespace Orvo.Game.Base;

public static class StringExtension
{
    /// <summary>Turns the two characters \n into a line break.</summary>
    public static string ParceNewLine(string? text) => string.IsNullOrEmpty(text) ? "" : text.Replace("\\n", "\n");
}

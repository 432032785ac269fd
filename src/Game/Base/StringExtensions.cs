namespace Orvo.Game.Base;

public static class StringExtensions
{
    /// <summary>Turns the two characters \n into a line break.</summary>
    public static string WithLineBreaks(this string text) => text.Replace("\\n", "\n");
}

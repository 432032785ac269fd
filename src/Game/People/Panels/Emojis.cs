using Orvo.Engine.Ui;
using Orvo.Game.Data;

namespace Orvo.Game.People.Panels;

/// <summary>The emojis that the player's popularity has opened, in the order of their tabs.</summary>
internal sealed class Emojis
{
    // By the numbers of their pictures.
    private static readonly int[] Signs = [38, 39, 41, 48], Feelings = [6, 7, 9, 27, 28, 51];
    // All others of the 52 pictures.
    private static readonly int[] Faces = [.. Enumerable.Range(1, 52).Except(Signs).Except(Feelings)];

    private readonly RecentChoices<int> recent = new("frequentEmoji");

    /// <summary>The tab to begin with: the emojis that the player chose last, or else the faces.</summary>
    public int FirstTab => recent.IsEmpty ? 1 : 0;

    public static string PictureOf(int emoji) => $"Emoji/emoji{emoji}";

    /// <summary>The tabs, each with its sign and the emojis that the player may choose there.</summary>
    public (string Sign, List<int> Choices)[] Sort()
    {
        var available = Social.Now.Popularity?.FirstOrDefault()?.GetAvailableEmojis() ?? [];
        return
        [
            (Icon.Clock, Only(recent.Items)), (Icon.Smile, Only(Faces)), (Icon.Heart, Only(Feelings)), (Icon.Star, Only(Signs)),
            (Icon.Grid, available),
        ];

        List<int> Only(IEnumerable<int> wanted) => [.. wanted.Where(available.Contains)];
    }

    public void Use(int emoji) => recent.Use(emoji);
}

/*
 * Paints a small figure from text. Each of the five grids holds eighteen rows of twelve letters,
 * and a letter stands for a colour while a dot leaves the ground bare. Draw picks one grid by its
 * number and turns each coloured letter into a filled square at the canvas origin. The published
 * width and height follow from the grid and the square's size, so a change to the rows' length or
 * count must be made there too.
 */
using SkiaSharp;

namespace Orvo.Workshop.Drawings;

/// <summary>A racer in the style of old video games, made of coloured squares and seen from five sides.</summary>
internal static class ArcadeHero
{
    /// <summary>How many pixels wide and high a square is.</summary>
    private const int Square = 16;

    /// <summary>The size of his picture in pixels: he is twelve squares wide and eighteen high.</summary>
    public const int Width = 12 * Square, Height = 18 * Square;

    /// <summary>
    /// The key to the letters in the grids below. A letter that is missing here fails silently: its
    /// square is left out, just like a dot.
    /// </summary>
    private static readonly Dictionary<char, SKColor> Colors = new()
    {
        ['r'] = SKColor.Parse("#F0383F"),
        ['w'] = SKColor.Parse("#FFFFFF"),
        ['k'] = SKColor.Parse("#131A2A"),
        ['c'] = SKColor.Parse("#5FE0FF"),
        ['s'] = SKColor.Parse("#2F74F0"),
        ['y'] = SKColor.Parse("#FFC928"),
        ['g'] = SKColor.Parse("#EEF2F8"),
        ['b'] = SKColor.Parse("#252B3A"),
    };

    // From the front round his right side to the back.
    private static readonly string[] Sides =
    [
        """
        ....rrrr....
        ..rrrwwrrr..
        ..rrrwwrrr..
        .rrrrwwrrrr.
        .rkkkkkkkkr.
        .rkckkkkkkr.
        .rkkkkkkkkr.
        .rrrrrrrrrr.
        ..wwwwwwww..
        ..sswwwwss..
        .sssyyyysss.
        gs.ssssss.sg
        gg.ssssss.gg
        ...ssssss...
        ...ss..ss...
        ...ss..ss...
        ..bbb..bbb..
        ..bbb..bbb..
        """,
        """
        ....rrrr....
        ..rrrrwwrr..
        ..rrrrwwrr..
        .rrrrrwwrrr.
        .rrrkkkkkkk.
        .rrrkkkckkk.
        .rrrkkkkkkk.
        .rrrrrrrrrr.
        ..wwwwwwww..
        ..sssswwss..
        .sssssyyyss.
        .s.ssssssssg
        .g.ssssss.gg
        ...ssssss...
        ...sss.ss...
        ..sss..ss...
        ..bbb..bbbb.
        ..bbb..bbbb.
        """,
        """
        ....rrrr....
        ...rrrrrrr..
        ..rrrrrrrr..
        ..rrrrrrrrr.
        ..rrrrrkkkk.
        ..rrrrrkckk.
        ..rrrrrkkkk.
        ..rrrrrrrr..
        ...wwwwww...
        ...ssssss...
        ...sssssss..
        ...ssssssss.
        ...ssss.sgg.
        ...sssss....
        ...ss.ss....
        ..ss..sss...
        ..bbb..bbb..
        .bbb...bbbb.
        """,
        """
        ....rrrr....
        ..rrwwrrrr..
        ..rrwwrrrr..
        .rrrwwrrrrr.
        .rrrwwrrrkk.
        .rrrwwrrrkk.
        .rrrwwrrrkk.
        .rrrrrrrrrr.
        ..wwwwwwww..
        ..ssssssss..
        .sssyysssss.
        gs.sssssss.g
        gg.ssssss..g
        ...ssssss...
        ...ss.sss...
        ...ss..sss..
        ..bbb..bbb..
        ..bbb..bbb..
        """,
        """
        ....rrrr....
        ..rrrwwrrr..
        ..rrrwwrrr..
        .rrrrwwrrrr.
        .rrrrwwrrrr.
        .rrrrwwrrrr.
        .rrrrwwrrrr.
        .rrrrrrrrrr.
        ..wwwwwwww..
        ..ssssssss..
        .sssyyyysss.
        gs.sssyss.sg
        gg.ssysss.gg
        ...ssysss...
        ...ss..ss...
        ...ss..ss...
        ..bbb..bbb..
        ..bbb..bbb..
        """,
    ];

    /// <param name="side">0 for his front to 4 for his back.</param>
    public static void Draw(SKCanvas canvas, int side)
    {
        using var paint = new SKPaint();
        // The number must lie from 0 to 4, or the lookup throws. Line breaks in the grid part the
        // rows; should the source use two-character breaks, the carriage return left at a row's
        // end has no colour and is passed over.
        var rows = Sides[side].Split('\n');
        for (var row = 0; row < rows.Length; row++)
            for (var column = 0; column < rows[row].Length; column++)
            {
                if (!Colors.TryGetValue(rows[row][column], out var color)) continue;
                paint.Color = color;
                // Column 11 of row 17 covers x from 176 to 192 and y from 272 to 288, which ends
                // exactly at Width and Height. Neighbouring squares share their edges, so no gaps
                // show between them.
                canvas.DrawRect(column * Square, row * Square, Square, Square, paint);
            }
    }
}

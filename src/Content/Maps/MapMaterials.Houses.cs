/*
 * Paints the walls of houses and shops as a day picture and a matching night picture, which serves
 * as the emission map. Facade does the shared work: it calls a wall painter once for the
 * background, then a window painter for each cell of a four by four grid, and rolls which cells
 * glow. The wall methods supply those painters, often through Panes. ShopFronts draws both of its
 * pictures itself.
 */
using SkiaSharp;

namespace Orvo.Content.Mapmaking;

internal static partial class MapMaterials
{
    /// <summary>Four windows across and four floors high; every house starts elsewhere in the picture.</summary>
    private const int Bay = 64;

    private static Material Facade(string name, Action<SKCanvas> wall, Action<SKCanvas, int, int> window, float share, string glow = "#FFC680")
    {
        var day = Draw(Bay * 4, canvas =>
        {
            wall(canvas);
            for (var y = 0; y < 4; y++)
                for (var x = 0; x < 4; x++) window(canvas, x * Bay, y * Bay);
        });
        // The seed is the length of the name, so a wall keeps its lit cells from run to run, and
        // names of equal length start from the same rolls.
        var random = new Random(name.Length);
        var night = Draw(Bay * 4, canvas =>
        {
            canvas.Clear(SKColors.Black);
            using var light = new SKPaint();
            for (var y = 0; y < 4; y++)
                for (var x = 0; x < 4; x++)
                {
                    // The share is the chance that a cell is lit: 0.4 lights about 6 of the 16.
                    if (random.NextSingle() > share) continue;
                    // Some rooms have a lamp, some a screen.
                    light.Color = SKColor.Parse(random.Next(5) == 0 ? "#9DB8D8" : random.Next(3) == 0 ? "#8A7A60" : "#FFF0D0");
                    // The lit patch has one fixed place in the cell, whatever window the wall
                    // painter draws by day.
                    canvas.DrawRect(x * Bay + 16, y * Bay + 14, 32, 36, light);
                }
        });
        return new Material("Scenery") { Name = name }.Set("_MainTex", day).Set("_EmissionMap", night).Set("_EmissionColor", Color.Hex(glow));
    }

    /// <summary>
    /// Works by painting over: the frame is a full rectangle 3 pixels larger on each side, the
    /// glass covers its middle, the shine covers the top 35 percent of the glass, and the centre
    /// bar comes last. Left and top count from the corner of the cell.
    /// </summary>
    private static void Panes(SKCanvas canvas, int x, int y, float left, float top, float width, float height, string frame, string glass, string shine)
    {
        using var paint = new SKPaint { Color = SKColor.Parse(frame) };
        canvas.DrawRect(x + left - 3, y + top - 3, width + 6, height + 6, paint);
        paint.Color = SKColor.Parse(glass);
        canvas.DrawRect(x + left, y + top, width, height, paint);
        paint.Color = SKColor.Parse(shine);
        canvas.DrawRect(x + left, y + top, width, height * 0.35f, paint);
        paint.Color = SKColor.Parse(frame);
        canvas.DrawRect(x + left + width / 2 - 1, y + top, 2, height, paint);
    }

    private static void Bricks(SKCanvas canvas)
    {
        Speckle(canvas, "#EDE6E0", 3000, 26, 4);
        using var joint = new SKPaint { Color = SKColors.Black.WithAlpha(26) };
        for (var row = 0; row < 32; row++)
        {
            canvas.DrawRect(0, row * 8, 256, 1, joint);
            // Odd rows shift by 8, half a brick: row 0 has joints at 0, 16, 32 and row 1 at 8, 24,
            // 40. The last one falls at 248, still inside the picture.
            for (var x = 0; x < 16; x++) canvas.DrawRect(x * 16 + row % 2 * 8, row * 8, 1, 8, joint);
        }
    }

    private static Material BrickWall() => Facade("Brick", Bricks, (canvas, x, y) =>
    {
        Panes(canvas, x, y, 18, 14, 28, 36, "#F4EDE2", "#3A4652", "#64788A");
        using var sill = new SKPaint { Color = SKColor.Parse("#FFFBF2") };
        // The frame ends at 14 - 3 + 42 = 53, so the sill starts right beneath it.
        canvas.DrawRect(x + 12, y + 53, 40, 4, sill);
    }, 0.4f);

    private static Material StoneWall() => Facade("Stone", canvas =>
    {
        Speckle(canvas, "#F2EEE8", 3000, 16, 4);
        using var groove = new SKPaint { Color = SKColors.Black.WithAlpha(34) };
        for (var i = 0; i < 8; i++) canvas.DrawRect(0, i * 32, 256, 1.5f, groove);
    }, (canvas, x, y) =>
    {
        // Painted in the window step, so the pier lies over the grooves of the wall; being
        // translucent, it lets them show through.
        using var pier = new SKPaint { Color = SKColors.White.WithAlpha(120) };
        canvas.DrawRect(x, y, 8, Bay, pier);
        Panes(canvas, x, y, 17, 12, 32, 40, "#C9BFAE", "#33404C", "#5B7084");
    }, 0.5f);

    private static Material GlassWall() => Facade("Glass", canvas => canvas.Clear(SKColor.Parse("#8FA6B4")), (canvas, x, y) =>
    {
        using var paint = new SKPaint();
        string[] tones = ["#5F7F94", "#6E8EA2", "#587689", "#7C9AAC"];
        // Column 1 on floor 2 gives (3 + 10) % 4 = 1. A step across adds 3 and a step down adds 5,
        // neither a multiple of 4, so neighbouring panes differ in tone.
        paint.Color = SKColor.Parse(tones[(x / Bay * 3 + y / Bay * 5) % 4]);
        canvas.DrawRect(x + 2, y + 4, Bay - 4, Bay - 14, paint);
        paint.Color = SKColor.Parse("#DDE8EE").WithAlpha(60);
        canvas.DrawRect(x + 2, y + 4, Bay - 4, 14, paint);
        paint.Color = SKColor.Parse("#D6DCE0");
        // As tall as the whole cell, so the bars of stacked cells join into one line, across the
        // wall left bare between panes.
        canvas.DrawRect(x + 31, y, 2, Bay, paint);
    }, 0.45f, "#FFDDB0").Set("_Smoothness", 0.3f);

    private static Material MetalWall() => Facade("Metal", canvas =>
    {
        Speckle(canvas, "#E8E8E6", 2000, 18, 5);
        using var rib = new SKPaint { Color = SKColors.Black.WithAlpha(36) };
        for (var i = 0; i < 32; i++) canvas.DrawRect(i * 8, 0, 2, 256, rib);
    }, (canvas, x, y) =>
    {
        // Dividing by the cell size gives the floor: 0 and 2 get a wide, low window, 1 and 3 stay
        // plain.
        if (y / Bay % 2 == 0) Panes(canvas, x, y, 8, 12, 48, 16, "#8A9094", "#46525C", "#6F8290");
    }, 0.15f);

    private static Material BoardWall() => Facade("Boards", canvas =>
    {
        Speckle(canvas, "#F5F2EC", 1500, 12, 5);
        using var joint = new SKPaint { Color = SKColors.Black.WithAlpha(30) };
        for (var i = 0; i < 32; i++) canvas.DrawRect(0, i * 8, 256, 1.5f, joint);
    }, (canvas, x, y) => Panes(canvas, x, y, 18, 14, 28, 34, "#FFFFFF", "#3D4A56", "#6B8092"), 0.5f);

    /// <summary>Shop fronts: glass, doors, awnings and signs that glow.</summary>
    private static Material ShopFronts()
    {
        string[] signs = ["#D8472F", "#2F7FB8", "#E0A226", "#3E9A6B", "#8D4FB0", "#E86A2C", "#3BA7A0", "#C93B6B"];
        var day = Draw(512, canvas => Fronts(canvas, false));
        var night = Draw(512, canvas => Fronts(canvas, true));
        return new Material("Scenery") { Name = "Shops" }.Set("_MainTex", day).Set("_EmissionMap", night).Set("_EmissionColor", Color.Hex("#FFE0B4") * 1.3f);

        // One painter for both pictures keeps glowing signs and glass exactly over their daytime
        // places. Each shop is 128 pixels wide and uses two colours of the list: shop 1 takes
        // entry 2 for its sign and entry 3 for its awning.
        void Fronts(SKCanvas canvas, bool isNight)
        {
            canvas.Clear(isNight ? SKColors.Black : SKColor.Parse("#B9AFA2"));
            using var paint = new SKPaint();
            for (var i = 0; i < 4; i++)
            {
                var x = i * 128;
                paint.Color = SKColor.Parse(signs[i * 2]);
                canvas.DrawRect(x + 6, 60, 116, 64, paint);
                paint.Color = isNight ? SKColors.White : SKColor.Parse("#F6F1E6");
                // Names have 5, 6, 7 and 5 letters. The longest ends at 22 + 6 * 13 + 8 = 108,
                // inside the sign, which ends at 122.
                for (var letter = 0; letter < 5 + i % 3; letter++) canvas.DrawRect(x + 22 + letter * 13, 78, 8, 28, paint);
                paint.Color = isNight ? SKColor.Parse(i == 2 ? "#30302C" : "#C9B48C") : SKColor.Parse("#2F3B45");
                canvas.DrawRect(x + 10, 150, 70, 280, paint);
                canvas.DrawRect(x + 88, 150, 30, 350, paint);
                // Reflections and awnings give no light, so they stay out of the night picture.
                if (isNight) continue;
                paint.Color = SKColor.Parse("#5C7182");
                canvas.DrawRect(x + 10, 150, 70, 90, paint);
                paint.Color = SKColor.Parse(signs[i * 2 + 1]);
                // The awning reaches down to 156 and the glass starts at 150, so it has to be
                // painted after the glass.
                canvas.DrawRect(x + 4, 130, 120, 26, paint);
                paint.Color = SKColors.White.WithAlpha(170);
                for (var stripe = 0; stripe < 6; stripe++) canvas.DrawRect(x + 4 + stripe * 20, 130, 10, 26, paint);
            }
        }
    }
}

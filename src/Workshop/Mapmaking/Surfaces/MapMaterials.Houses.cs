/*
 * Paints the walls and ground floors of houses in pairs of pictures: one for day, and one for
 * night that is black except where light comes out. For upper floors, a wall method such as
 * BrickWall hands Facade one painter for the bare wall and one for a single window; Facade runs
 * the window painter over sixteen pieces, and most such painters call Panes for the glass.
 * StreetFloors paints its own wider picture, piece by piece. Day and night go through the same
 * painters with the same numbers, so lights fall exactly on the windows seen by day.
 */
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

internal static partial class MapMaterials
{
    /// <summary>
    /// The side in pixels of the piece of wall around one window. The picture has four windows across and four floors; every house starts at a different
    /// place in it.
    /// </summary>
    private const int Bay = 128;

    /// <summary>What a window looks like: by day, or lit at night. Where nobody is at home at night, none is drawn.</summary>
    private enum Hour { Day, Lit }

    /// <summary>A wall with windows, which glow at night.</summary>
    /// <param name="window">Draws one of the sixteen windows, by its number, into its own piece of wall.</param>
    /// <param name="share">The share of the windows that are lit at night.</param>
    private static Material Facade(string name, Action<SKCanvas> wall, Action<SKCanvas, int, Hour> window, float share, string glow = "#FFC680")
    {
        // The wall comes first and covers the whole picture; the windows are painted over it.
        var day = Draw(Bay * 4, canvas =>
        {
            wall(canvas);
            Each(number => window(canvas, number, Hour.Day), canvas);
        });
        // A fixed seed lights the same windows on each run. Names of equal length get the same
        // sequence: "Brick" and "Stone" both seed with 5, and differ only in their share.
        var random = new Random(name.Length);
        var night = Draw(Bay * 4, canvas =>
        {
            // Black in the emission map gives no light, so whatever is not painted after this
            // stays dark at night.
            canvas.Clear(SKColors.Black);
            Each(number =>
            {
                // One number is drawn for each window, in order, even if its painter then leaves
                // the piece blank. With a share of 0.42, a draw of 0.41 lights the window and 0.42
                // does not.
                if (random.NextSingle() < share) window(canvas, number, Hour.Lit);
            }, canvas);
        });
        return new Material("Scenery") { Name = name }.Set("_MainTex", day).Set("_EmissionMap", night).Set("_EmissionColor", Color.Hex(glow));

        static void Each(Action<int> draw, SKCanvas canvas)
        {
            // Windows are numbered from the top left, row by row: number 6 is column 2 of row 1,
            // so its piece starts at (256, 128). Painters use coordinates from 0 to Bay; nothing
            // clips them, so a larger shape would run into the neighbouring piece.
            for (var i = 0; i < 16; i++)
            {
                canvas.Save();
                canvas.Translate(i % 4 * Bay, i / 4 * Bay);
                draw(i);
                canvas.Restore();
            }
        }
    }

    /// <summary>One window with its frame; blinds and curtains differ from room to room.</summary>
    private static void Panes(SKCanvas canvas, int number, Hour hour, SKRect place, string frame, int columns = 2, int rows = 1)
    {
        using var paint = new SKPaint();
        // By day the frame is laid down first, 6 pixels larger than the glass on each side, and
        // the glass covers its middle. At night the frame is left out, since it would glow.
        if (hour == Hour.Day)
        {
            // The wall casts a shadow on the upper part of the glass.
            Fill(SKRect.Inflate(place, 6, 6), SKColor.Parse(frame));
            Fill(place, SKColor.Parse("#3B4A57"));
            Fill(place with { Bottom = place.Top + place.Height * 0.45f }, SKColor.Parse("#566B7C"));
            Fill(place with { Bottom = place.Top + 6 }, SKColor.Parse("#222A32"));
        }
        else
        {
            string[] lights = ["#FFF0D0", "#FFE0A8", "#D8B888", "#A9C4E4", "#FFE9C4"];
            // Number 3 gives 21 % 5 = 1, the second colour. The choice depends on the number
            // alone, so a room keeps its light in each wall that uses Panes.
            Fill(place, SKColor.Parse(lights[number * 7 % 5]));
            Fill(place with { Top = place.Bottom - place.Height * 0.3f }, SKColors.Black.WithAlpha(60));
        }
        var cloth = hour == Hour.Day ? SKColor.Parse("#C9C2B2") : SKColor.Parse("#B98B52");
        // The hour plays no part in this choice, so blinds drawn by day are also there at night.
        // Numbers 0, 7 and 14 get a blind over half the glass, 6 and 13 a curtain at each side, 2
        // and 9 a short blind, and the rest nothing.
        switch (number * 5 % 7)
        {
            case 0: Fill(place with { Bottom = place.Top + place.Height * 0.5f }, cloth.WithAlpha(200)); break;
            case 2:
                Fill(place with { Right = place.Left + place.Width * 0.2f }, cloth.WithAlpha(190));
                Fill(place with { Left = place.Right - place.Width * 0.2f }, cloth.WithAlpha(190));
                break;
            case 3: Fill(place with { Bottom = place.Top + place.Height * 0.25f }, cloth.WithAlpha(200)); break;
        }
        // Black bars at night cut the light into panes. They go on last, to lie over the blinds as
        // well.
        var bars = hour == Hour.Day ? SKColor.Parse(frame) : SKColors.Black;
        // Counting from 1 leaves out the outer edges. For a place 56 wide from 36, two columns
        // give a single bar at 36 + 28 - 2 = 62, centred on the middle.
        for (var i = 1; i < columns; i++) Fill(SKRect.Create(place.Left + place.Width * i / columns - 2, place.Top, 4, place.Height), bars);
        for (var i = 1; i < rows; i++) Fill(SKRect.Create(place.Left, place.Top + place.Height * i / rows - 2, place.Width, 4), bars);

        void Fill(SKRect part, SKColor color)
        {
            paint.Color = color;
            canvas.DrawRect(part, paint);
        }
    }

    private static void Bar(SKCanvas canvas, float x, float y, float width, float height, string color, byte alpha = 255)
    {
        // The given alpha replaces the one that comes with the parsed colour.
        using var paint = new SKPaint { Color = SKColor.Parse(color).WithAlpha(alpha) };
        canvas.DrawRect(x, y, width, height, paint);
    }

    private static void Bricks(SKCanvas canvas)
    {
        Speckle(canvas, "#EFE8E1", 5000, 26, 6);
        var random = new Random(8);
        using var paint = new SKPaint();
        for (var row = 0; row < 64; row++)
            for (var x = 0; x < 24; x++)
            {
                paint.Color = (random.Next(2) == 0 ? SKColors.Black : SKColors.White).WithAlpha((byte)random.Next(30));
                // Courses are 8 pixels high and 64 of them fill the 512. Odd ones shift by about
                // half a brick; 20 by 7 leaves a gap for the joints.
                canvas.DrawRect(x * 21.33f + row % 2 * 10.6f, row * 8, 20, 7, paint);
            }
        using var joint = new SKPaint { Color = SKColors.White.WithAlpha(30) };
        for (var row = 0; row < 64; row++) canvas.DrawRect(0, row * 8 + 7, 512, 1, joint);
    }

    private static Material BrickWall() => Facade("Brick", Bricks, (canvas, number, hour) =>
    {
        Panes(canvas, number, hour, SKRect.Create(36, 26, 56, 74), "#F1E9DC", 2, 2);
        // Lintel, sill and shadow are masonry and must not reach the emission map, so the night
        // picture ends with the panes.
        if (hour != Hour.Day) return;
        Bar(canvas, 26, 12, 76, 9, "#FFF7E8");
        Bar(canvas, 24, 105, 80, 8, "#FFFBF2");
        Bar(canvas, 26, 113, 76, 7, "#000000", 60);
    }, 0.42f);

    private static Material StoneWall() => Facade("Stone", canvas =>
    {
        Speckle(canvas, "#F4F0EA", 6000, 16, 7);
        using var groove = new SKPaint { Color = SKColors.Black.WithAlpha(34) };
        // Grooves 32 pixels apart make four to a Bay, so they meet each floor at the same heights.
        for (var i = 0; i < 16; i++) canvas.DrawRect(0, i * 32, 512, 2, groove);
    }, (canvas, number, hour) =>
    {
        Panes(canvas, number, hour, SKRect.Create(36, 20, 62, 84), "#BBAF9C", 2, 2);
        if (hour != Hour.Day) return;
        // A light pier with a shadow between the windows, and a panel below them.
        Bar(canvas, 0, 0, 16, Bay, "#FFFFFF", 130);
        Bar(canvas, 16, 0, 5, Bay, "#000000", 56);
        Bar(canvas, 34, 110, 66, 12, "#8C8271", 120);
    }, 0.5f);

    private static Material GlassWall() => Facade("Glass", canvas => canvas.Clear(SKColor.Parse("#A9B9C2")), (canvas, number, hour) =>
    {
        string[] tones = ["#87969F", "#93A1A8", "#7C8B95", "#9DA9AF", "#8A989F"];
        if (hour == Hour.Day)
        {
            for (var pane = 0; pane < 2; pane++)
            {
                // Two panes of 58 pixels share a piece, with 3 pixels of the wall's colour left on
                // both sides of each as the mullions.
                Bar(canvas, pane * 64 + 3, 0, 58, 98, tones[(number * 3 + pane * 2) % 5]);
                Bar(canvas, pane * 64 + 3, 0, 58, 34, "#E6F0F4", 70);
                Bar(canvas, pane * 64 + 3, 34, 58, 20, "#E6F0F4", 34);
            }
            Bar(canvas, 0, 98, Bay, 30, "#626C73");
            Bar(canvas, 0, 98, Bay, 4, "#D9E1E5");
            return;
        }
        // Offices are lit in rows; some are dark.
        string[] lights = ["#D9B27A", "#E8C890", "#B8925E", "#9FB4C8"];
        for (var pane = 0; pane < 2; pane++)
        {
            // This comes on top of the share that Facade has already applied. It leaves the left
            // pane dark in column 1 and the right pane dark in column 2: number 5 gives 25 % 4 = 1
            // for pane 0.
            if ((number * 5 + pane * 3) % 4 == 1) continue;
            Bar(canvas, pane * 64 + 3, 0, 58, 98, lights[(number * 3 + pane) % 4]);
            Bar(canvas, pane * 64 + 3, 60, 58, 38, "#000000", 90);
            Bar(canvas, pane * 64 + 3, 8, 58, 5, "#FFFFFF", 150);
        }
    }, 0.45f, "#E8CFA8").Set("_Smoothness", 0.35f);

    private static Material MetalWall() => Facade("Metal", canvas =>
    {
        Speckle(canvas, "#E8E8E6", 4000, 18, 8);
        using var rib = new SKPaint { Color = SKColors.Black.WithAlpha(36) };
        for (var i = 0; i < 64; i++) canvas.DrawRect(i * 8, 0, 2, 512, rib);
        // Rust runs down from the roof.
        using var rust = new SKPaint();
        var random = new Random(4);
        for (var i = 0; i < 26; i++)
        {
            rust.Color = SKColor.Parse("#8A5A3A").WithAlpha((byte)random.Next(20, 60));
            canvas.DrawRect(random.Next(512), random.Next(512), random.Next(3, 9), random.Next(30, 120), rust);
        }
    }, (canvas, number, hour) =>
    {
        // Only rows 0 and 2 have windows. The other two stay bare metal by day and black at night,
        // so less than the given share of the whole wall is lit.
        if (number / 4 % 2 == 0) Panes(canvas, number, hour, SKRect.Create(14, 22, 100, 36), "#7E8488", 4, 2);
    }, 0.3f);

    private static Material BoardWall() => Facade("Boards", canvas =>
    {
        Speckle(canvas, "#F5F2EC", 3000, 12, 8);
        using var joint = new SKPaint { Color = SKColors.Black.WithAlpha(30) };
        for (var i = 0; i < 48; i++) canvas.DrawRect(0, i * 10.667f, 512, 2, joint);
    }, (canvas, number, hour) =>
    {
        Panes(canvas, number, hour, SKRect.Create(38, 26, 52, 68), "#FFFFFF", 2, 2);
        if (hour != Hour.Day) return;
        // The shutters touch the frame exactly: the glass runs from 38 to 90 and its frame from 32
        // to 96.
        Bar(canvas, 18, 24, 14, 72, "#4E6672");
        Bar(canvas, 96, 24, 14, 72, "#4E6672");
    }, 0.5f);

    /// <summary>
    /// The ground floors of houses, painted in rows one above the other: shops, entrance halls, gates, and clubs.
    /// Each row has sixteen pieces of 6 m side by side.
    /// </summary>
    internal static partial class StreetFloors
    {
        public const int Pieces = 16;
        public const float Width = 6;
        /// <summary>
        /// The first four are row numbers in the picture, from the top down, and Rows is their
        /// count. With 256 pixels to a row, another row also needs a higher picture in Make.
        /// </summary>
        public const int Shops = 0, Halls = 1, Gates = 2, Clubs = 3, Rows = 4;

        /// <summary>
        /// Eight clubs for sixteen pieces: Paint wraps the index, so pieces 0 and 8 show the same
        /// club.
        /// </summary>
        private static readonly (string Name, string Neon, string Wall)[] Nightclubs =
        [
            ("NEON OWL", "#FF5FA2", "#2B2438"), ("THE FLAT TYRE", "#FFB43A", "#3A2620"), ("ARCADE 88", "#4FE3FF", "#1E2B3E"),
            ("MIDNIGHT SOUP", "#FF6A4A", "#33211F"),
            ("CINE LUX", "#FFE07A", "#4A1A28"), ("BOWL-O-RAMA", "#7BFF9E", "#1F3330"), ("DISCO GARAGE", "#C98BFF", "#2A2140"),
            ("SLOW DANCE", "#FF8FC8", "#3B1F33"),
        ];

        internal static Material Make()
        {
            var (day, night) = (Drawing.Texture(4096, 1024, canvas => Paint(canvas, false)), Drawing.Texture(4096, 1024, canvas => Paint(canvas, true)));
            return new Material("Scenery") { Name = "Street floors" }.Set("_MainTex", day).Set("_EmissionMap", night)
                .Set("_EmissionColor", Color.Hex("#FFE6C0") * 1.25f);
        }

        private static void Paint(SKCanvas canvas, bool isNight)
        {
            canvas.Clear(isNight ? SKColors.Black : SKColor.Parse("#A59C8F"));
            for (var i = 0; i < Pieces; i++)
                for (var row = 0; row < Rows; row++)
                {
                    canvas.Save();
                    canvas.Translate(i * 256, row * 256);
                    // The clip follows the move, so it is measured from the piece's own corner. It
                    // keeps a shape from spilling into the next piece, and Restore undoes both.
                    canvas.ClipRect(SKRect.Create(256, 256));
                    if (row == Shops) Shop(canvas, i, isNight);
                    else if (row == Halls) Hall(canvas, i, isNight);
                    else if (row == Clubs) Club(canvas, i % Nightclubs.Length, isNight);
                    else Gate(canvas, i, isNight);
                    canvas.Restore();
                }
        }

        /// <summary>Tubes of light around a name, a door and a dim window.</summary>
        private static void Club(SKCanvas canvas, int i, bool isNight)
        {
            var (name, neon, wall) = Nightclubs[i];
            if (!isNight)
            {
                Bar(canvas, 0, 0, 256, 256, wall);
                for (var joint = 0; joint < 6; joint++) Bar(canvas, 0, joint * 44, 256, 2, "#000000", 70);
            }
            using var paint = new SKPaint { Color = SKColor.Parse(neon), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 5 };
            canvas.DrawRoundRect(SKRect.Create(12, 10, 232, 62), 18, 18, paint);
            canvas.DrawRoundRect(SKRect.Create(18, 92, 122, 112), 10, 10, paint);
            using var font = new SKFont(Lettering.Slanted, 42);
            // Shrinks a long name to 202 pixels so that it stays inside the tube around it, and
            // never enlarges a short one. A name measuring 250 goes from size 42 to about 34.
            font.Size *= Math.Min(1, 202 / font.MeasureText(name));
            paint.Style = SKPaintStyle.Fill;
            canvas.DrawText(name, 128, 56, SKTextAlign.Center, font, paint);
            Bar(canvas, 26, 100, 106, 96, neon, isNight ? (byte)110 : (byte)40);
            // The remainder gives offsets of 0, 7, 3 and 10, so the dark figures differ in height.
            // They follow the window's glow because they have to darken it.
            for (var guest = 0; guest < 4; guest++) Bar(canvas, 34 + guest * 25, 150 + guest * 7 % 11, 13, 46, "#000000", 150);
            Bar(canvas, 166, 92, 62, 164, isNight ? neon : "#15171C", isNight ? (byte)70 : (byte)255);
            for (var step = 0; step < 3; step++) Bar(canvas, 172, 98 + step * 26, 50, 3, neon, 220);
        }

        private static void Hall(SKCanvas canvas, int i, bool isNight)
        {
            if (!isNight)
            {
                Bar(canvas, 0, 0, 256, 256, "#BFB8AB");
                Bar(canvas, 0, 0, 256, 20, "#8C867B");
                Bar(canvas, 0, 236, 256, 20, "#55524D");
            }
            for (var pane = 0; pane < 3; pane++)
            {
                var x = 22 + pane * 72;
                // The back wall with its lamps, a desk or a plant, and the floor.
                Bar(canvas, x, 32, 66, 202, isNight ? "#A97F50" : "#2E3B46");
                Bar(canvas, x, 32, 66, 46, isNight ? "#C99A62" : "#566C7B");
                for (var lamp = 0; lamp < 2; lamp++) Bar(canvas, x + 10 + lamp * 30, 46, 16, 7, isNight ? "#FFFFFF" : "#A8B4BA");
                Bar(canvas, x, 200, 66, 34, isNight ? "#6E5236" : "#1E272F");
                var room = new Room(canvas, SKRect.Create(x, 32, 66, 202), isNight ? (byte)255 : (byte)150);
                // Steps of 5 in a cycle of 8 give the three panes of a hall different contents:
                // hall 0 gets 0, 5 and 2. A result of 7 matches no case and leaves the room empty,
                // as in pane 0 of hall 1.
                switch ((i * 3 + pane) * 5 % 8)
                {
                    case 0: room.Guest(0.5f, 0.5f, "#2A3A5C").Box(0.1f, 0.62f, 0.8f, 0.22f, "#5A3A26").Box(0.05f, 0.6f, 0.9f, 0.025f, "#F0DDB8"); break;
                    case 1: room.Box(0.42f, 0.7f, 0.18f, 0.13f, "#3A2A1C").Disc(0.5f, 0.55f, 0.28f, "#3E6B42").Disc(0.36f, 0.62f, 0.18f, "#4E7F4C"); break;
                    case 2: room.Box(0.18f, 0.3f, 0.64f, 0.26f, "#F3EFE4").Box(0.24f, 0.32f, 0.52f, 0.22f, Goods[(i + pane) % Goods.Length]); break;
                    case 3: room.Box(0.08f, 0.7f, 0.84f, 0.1f, "#8C3A2E").Box(0.08f, 0.6f, 0.84f, 0.12f, "#A84A38").Guest(0.3f, 0.52f, "#E9E4D6"); break;
                    case 4:
                        // Each step starts further right and higher than the last, but all end at
                        // 0.9, so together they form a staircase.
                        for (var step = 0; step < 6; step++)
                            room.Box(0.1f + step * 0.13f, 0.78f - step * 0.08f, 0.8f - step * 0.13f, 0.08f, step % 2 == 0 ? "#E6D8BE" : "#CDBD9E");
                        break;
                    case 5: room.Hang(0.3f, 0.3f, 0.12f, "#FFE9B0").Hang(0.68f, 0.4f, 0.12f, "#FFE9B0"); break;
                    case 6: room.Guest(0.3f, 0.56f, "#6E2F2A").Guest(0.7f, 0.54f, "#3F5146"); break;
                }
                // The bars come after the room so that they stand in front of it; at night black
                // ones block its light.
                Bar(canvas, x + 31, 32, 3, 202, isNight ? "#000000" : "#B9B2A4");
                Bar(canvas, x, 112, 66, 3, isNight ? "#000000" : "#B9B2A4");
                if (!isNight) Bar(canvas, x + 8, 32, 14, 202, "#DDEBF2", 30);
                if (i % 4 == 1 && pane == 1) Bar(canvas, x + 26, 150, 3, 34, "#E9D9A8");
            }
        }

        private static void Gate(SKCanvas canvas, int i, bool isNight)
        {
            if (isNight)
            {
                // Every third gate has a lamp, which shows only in the night picture.
                if (i % 3 == 0) Bar(canvas, 110, 30, 36, 12, "#FFF0D0");
                return;
            }
            string[] paints = ["#C9572F", "#5F7F8C", "#B9B2A4", "#4F6B58"];
            Bar(canvas, 0, 0, 256, 256, "#A8A398");
            for (var stripe = 0; stripe < 32; stripe++) Bar(canvas, stripe * 8, 0, 2, 256, "#000000", 26);
            // Pieces 3, 7, 11 and 15 get a plain wall with a small door in place of the wide
            // shutter.
            if (i % 4 == 3)
            {
                Bar(canvas, 96, 110, 62, 146, "#3E4A52");
                return;
            }
            Bar(canvas, 26, 44, 204, 212, "#4A4C4E");
            Bar(canvas, 34, 52, 188, 204, paints[i % 4]);
            // Thirteen slats, 16 pixels apart, run from 52 to 244 and so reach almost to the
            // ground.
            for (var slat = 0; slat < 13; slat++) Bar(canvas, 34, 52 + slat * 16, 188, 3, "#000000", 60);
            for (var stripe = 0; stripe < 6; stripe++) Bar(canvas, 26, 220 + stripe * 6, 8, 3, "#F2B01E");
        }
    }
}

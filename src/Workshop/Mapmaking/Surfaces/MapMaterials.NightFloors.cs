using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;
using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

internal static partial class MapMaterials
{
    internal static partial class StreetFloors
    {
        /// <summary>The rows of the night city's own ground floors: two of bright shops, and one of the doors between them.</summary>
        public const int NightShops = 0, NightDoors = 2, NightRows = 3;

        /// <summary>What is seen behind the glass. Capsules hold toys from machines; on the belt, plates of fish travel past the cooks.</summary>
        private enum Wares { Store, Noodles, Arcade, Capsules, Belt, Bottles, Screens, Lanterns }

        // The shops of the first two rows.
        private static readonly (string Name, string Sign, string Ink, string Room, Wares Wares)[] Open =
        [
            ("EVER MART", "#F6FBFF", "#0F8A5E", "#E8F4FF", Wares.Store), ("NOODLE 9", "#B3122E", "#FFE9A0", "#C9803C", Wares.Noodles),
            ("CUBE CAT", "#16161E", "#FF2E93", "#5A2A8C", Wares.Arcade), ("CAPSULE HALL", "#FFE25A", "#C21872", "#FFF0C0", Wares.Capsules),
            ("ROUND FISH", "#1450C8", "#FFFFFF", "#D8C8A0", Wares.Belt), ("LANTERN & LEEK", "#2A1410", "#FFB05A", "#8C4A1E", Wares.Lanterns),
            ("BYTE MARKET", "#0B0D12", "#38E0FF", "#1E4A6E", Wares.Screens), ("OPEN 25 H", "#F05A14", "#FFFFFF", "#FFE9D0", Wares.Store),
            ("BOTTLE LIBRARY", "#3A0C2E", "#FF9ADB", "#7A3A5C", Wares.Bottles), ("SOUP WEATHER", "#FFF3DC", "#B3122E", "#D89A50", Wares.Noodles),
            ("GRAB & PRAY", "#FF5AB4", "#FFFFFF", "#3C1E78", Wares.Arcade), ("CORNER NINE", "#0C6B4A", "#FFFFFF", "#DFFBEA", Wares.Store),
            ("TINY PLANETS", "#7B2BE0", "#FFE25A", "#E0D0FF", Wares.Capsules), ("TWELVE STOOLS", "#1B1A20", "#FFD9A0", "#9C5A28", Wares.Lanterns),
            ("LATE LENSES", "#D9E2E8", "#1B1A20", "#A8C4D8", Wares.Screens), ("PEARL TEA", "#A6ECFF", "#7A1F5A", "#FFE0F0", Wares.Bottles),
            ("RICE CLOUD", "#E8384F", "#FFFFFF", "#FFF0C0", Wares.Belt), ("PINBALL HALL", "#0E1A3C", "#5CF0D8", "#243C8C", Wares.Arcade),
            ("MOSS & MUGS", "#DFF5D8", "#1B5E4A", "#C8E0B8", Wares.Bottles), ("THE LAST LEEK", "#2E1A10", "#FFC27A", "#A05A24", Wares.Lanterns),
            ("HELLO SOCKET", "#FFB62E", "#1B1A20", "#3A5A78", Wares.Screens), ("MIDI MART", "#1450C8", "#FFFFFF", "#E4F0FF", Wares.Store),
            ("PUDDLE BOOTS", "#0E7F9C", "#FFF0A8", "#CFE8F0", Wares.Capsules), ("BROTH & SONS", "#5A1420", "#FFFFFF", "#C07A3C", Wares.Noodles),
            ("LUCKY MARBLES", "#C99A1E", "#3A0C0C", "#8C2A5A", Wares.Arcade), ("ONE FISH TWO", "#F2FFF6", "#0E7F9C", "#B8E4E0", Wares.Belt),
            ("SPARE ROBOTS", "#3A3F45", "#8CFF9A", "#5A7884", Wares.Screens), ("NIGHT NIGHT", "#1B1240", "#FFD2F4", "#5A3C8C", Wares.Bottles),
            ("SMILE MORE", "#FFFFFF", "#F05A14", "#FFF6E0", Wares.Store), ("FRIED THINGS", "#FF7A1A", "#FFFFFF", "#E8A050", Wares.Lanterns),
            ("EGG CLUB", "#FFF3C4", "#B3122E", "#FFE2A0", Wares.Noodles), ("TOY HOSPITAL", "#FF9ADB", "#3A0C2E", "#F8E0F0", Wares.Capsules),
        ];

        internal static Material MakeNight()
        {
            var (day, night) = (Drawing.Texture(4096, 768, canvas => PaintNight(canvas, false)),
                Drawing.Texture(4096, 768, canvas => PaintNight(canvas, true)));
            return new Material("Scenery") { Name = "Night floors" }.Set("_MainTex", day).Set("_EmissionMap", night).Set("_EmissionColor", Color.White)
                .Set("_LampColor", NightLight);
        }

        private static void PaintNight(SKCanvas canvas, bool isNight)
        {
            canvas.Clear(isNight ? SKColors.Black : SKColor.Parse("#6E6C74"));
            for (var i = 0; i < Pieces; i++)
                for (var row = 0; row < NightRows; row++)
                {
                    canvas.Save();
                    canvas.Translate(i * 256, row * 256);
                    canvas.ClipRect(SKRect.Create(256, 256));
                    if (row < NightDoors) LateShop(canvas, row * Pieces + i, isNight);
                    else LateDoor(canvas, i, isNight);
                    canvas.Restore();
                }
        }

        /// <summary>Glass from wall to wall under a box of light.</summary>
        private static void LateShop(SKCanvas canvas, int i, bool isNight)
        {
            var (name, sign, ink, room, wares) = Open[i];
            if (!isNight) Bar(canvas, 0, 0, 256, 256, i % 3 == 0 ? "#4A4A52" : i % 3 == 1 ? "#5E5650" : "#3C444C");
            Bar(canvas, 6, 8, 244, 52, sign, isNight ? (byte)225 : (byte)255);
            using var paint = new SKPaint { Color = SKColor.Parse(ink), IsAntialias = true };
            using var font = new SKFont(i % 2 == 0 ? Lettering.Upright : Lettering.Slanted, 36);
            font.Size *= Math.Min(1, 156 / font.MeasureText(name));
            canvas.DrawText(name, 16, 34 + font.Size * 0.36f, SKTextAlign.Left, font, paint);
            for (var letter = 0; letter < 2; letter++) Glyphs.Draw(canvas, 300 + i * 2 + letter, SKRect.Create(184 + letter * 32, 20, 27, 27), paint);
            var glass = SKRect.Create(10, 68, 236, 170);
            canvas.Save();
            canvas.ClipRect(glass);
            Bar(canvas, 10, 68, 236, 170, isNight ? room : "#2B3640");
            Stock(new Room(canvas, glass, isNight ? (byte)255 : (byte)95), wares, i);
            if (!isNight)
            {
                Bar(canvas, 10, 68, 236, 60, "#A9BECB", 70);
                Bar(canvas, 40, 68, 44, 170, "#DDEBF2", 30);
            }
            canvas.Restore();
            // Frames, and the door that slides.
            foreach (var x in (ReadOnlySpan<int>)[10, 88, 166, 243]) Bar(canvas, x, 68, 4, 170, isNight ? "#000000" : "#C6CCD0");
            Bar(canvas, 10, 234, 236, 5, isNight ? "#000000" : "#C6CCD0");
            if (wares is not (Wares.Noodles or Wares.Lanterns)) return;
            // Short curtains over the door say that there is food.
            for (var cloth = 0; cloth < 4; cloth++)
            {
                Bar(canvas, 14 + cloth * 58, 68, 55, 46, sign, isNight ? (byte)200 : (byte)255);
                Glyphs.Draw(canvas, 340 + i + cloth, SKRect.Create(28 + cloth * 58, 76, 28, 28), paint);
            }
        }

        private static void Stock(Room room, Wares wares, int seed)
        {
            string[] bright = ["#FF4B6E", "#FFD23C", "#3CC8FF", "#6AE08C", "#FF8A3C", "#B07CFF", "#FFFFFF"];
            switch (wares)
            {
                case Wares.Store:
                    for (var shelf = 0; shelf < 4; shelf++)
                        for (var i = 0; i < 22; i++)
                            room.Box(0.02f + i * 0.044f, 0.2f + shelf * 0.2f, 0.034f, 0.12f + i * 7 % 3 * 0.02f, bright[(i / 3 + shelf * 2 + seed) % 7]);
                    room.Box(0, 0, 1, 0.07f, "#FFFFFF").Guest(0.3f, 0.5f, "#3A4A6B").Guest(0.72f, 0.48f, "#1E9A6A");
                    break;
                case Wares.Noodles:
                    room.Box(0, 0.66f, 1, 0.08f, "#F0DDB8").Box(0, 0.74f, 1, 0.26f, "#5A2E1A");
                    for (var i = 0; i < 5; i++) room.Guest(0.12f + i * 0.19f, 0.5f + i * 3 % 2 * 0.03f, bright[(i * 2 + seed) % 6]);
                    for (var i = 0; i < 4; i++) room.Hang(0.16f + i * 0.23f, 0.32f, 0.03f, "#FFF0C8");
                    break;
                case Wares.Arcade:
                    for (var i = 0; i < 6; i++)
                        room.Box(0.02f + i * 0.165f, 0.18f, 0.145f, 0.78f, bright[(i * 2 + seed) % 6]).Box(0.035f + i * 0.165f, 0.26f, 0.115f, 0.38f, "#F4F0FF")
                            .Disc(0.07f + i * 0.165f, 0.56f, 0.022f, bright[(i + 1) % 6]).Disc(0.11f + i * 0.165f, 0.57f, 0.022f, bright[(i + 3) % 6]);
                    break;
                case Wares.Capsules:
                    for (var i = 0; i < 30; i++)
                        room.Box(0.02f + i % 10 * 0.097f, 0.12f + i / 10 * 0.29f, 0.086f, 0.25f, i % 2 == 0 ? "#FFFFFF" : "#E8384F")
                            .Disc(0.063f + i % 10 * 0.097f, 0.2f + i / 10 * 0.29f, 0.026f, bright[(i * 3 + seed) % 6]);
                    break;
                case Wares.Belt:
                    room.Box(0, 0.62f, 1, 0.05f, "#B8C0C8").Box(0, 0.67f, 1, 0.33f, "#F3EFE4");
                    for (var i = 0; i < 9; i++)
                        room.Disc(0.06f + i * 0.11f, 0.58f, 0.032f, bright[(i * 2 + seed) % 6]).Disc(0.06f + i * 0.11f, 0.56f, 0.018f, "#FF9A6A");
                    room.Guest(0.3f, 0.34f, "#FFFFFF").Guest(0.66f, 0.34f, "#FFFFFF");
                    break;
                case Wares.Bottles:
                    for (var shelf = 0; shelf < 3; shelf++)
                    {
                        room.Box(0, 0.36f + shelf * 0.24f, 1, 0.02f, "#2A1A20");
                        for (var i = 0; i < 18; i++)
                            room.Box(0.03f + i * 0.054f, 0.2f + shelf * 0.24f + i * 5 % 3 * 0.02f, 0.026f, 0.16f - i * 5 % 3 * 0.02f,
                                bright[(i * 5 + shelf) % 6]);
                    }
                    room.Guest(0.5f, 0.6f, "#1B1A20");
                    break;
                case Wares.Screens:
                    for (var i = 0; i < 15; i++)
                        room.Box(0.02f + i % 5 * 0.195f, 0.1f + i / 5 * 0.29f, 0.18f, 0.25f, "#0B0D12")
                            .Box(0.03f + i % 5 * 0.195f, 0.13f + i / 5 * 0.29f, 0.16f, 0.19f, bright[(i * 3 + i / 5 + seed) % 6]);
                    break;
                case Wares.Lanterns:
                    for (var i = 0; i < 7; i++) room.Disc(0.08f + i * 0.14f, 0.42f + i % 2 * 0.05f, 0.052f, i % 3 == 0 ? "#FFF3DC" : "#FF4A2E");
                    room.Box(0, 0.72f, 1, 0.07f, "#D8A468").Guest(0.26f, 0.58f, "#3A4A6B").Guest(0.5f, 0.6f, "#6E2F2A").Guest(0.78f, 0.57f, "#E9E4D6");
                    break;
            }
        }

        /// <summary>Shutters, stairs down to cellars, boards with the names of all floors, and machines that sell drinks.</summary>
        private static void LateDoor(SKCanvas canvas, int i, bool isNight)
        {
            string[] walls = ["#55565E", "#6A6058", "#454C56", "#5E5A66"], neons = ["#FF2E93", "#38E0FF", "#FFB62E", "#8CFF9A", "#B07CFF"];
            if (!isNight)
            {
                Bar(canvas, 0, 0, 256, 256, walls[i % 4]);
                for (var joint = 0; joint < 9; joint++) Bar(canvas, 0, joint * 30, 256, 1, "#000000", 60);
            }
            var room = new Room(canvas, SKRect.Create(0, 0, 256, 256), isNight ? (byte)255 : (byte)170);
            switch (i % 4)
            {
                case 0:
                    // Three machines side by side.
                    for (var machine = 0; machine < 3; machine++)
                    {
                        var (x, paint) = (0.05f + machine * 0.31f, neons[(i + machine) % 5]);
                        room.Box(x, 0.3f, 0.28f, 0.66f, isNight ? "#101018" : "#E6ECEF").Box(x + 0.02f, 0.34f, 0.24f, 0.3f, "#F4FAFF")
                            .Box(x + 0.02f, 0.7f, 0.24f, 0.1f, paint);
                        for (var can = 0; can < 10; can++)
                            room.Box(x + 0.035f + can % 5 * 0.043f, 0.37f + can / 5 * 0.13f, 0.03f, 0.09f, neons[(can * 3 + machine) % 5]);
                    }
                    break;
                case 1:
                    // A stair goes down behind a tube of light.
                    room.Box(0.08f, 0.26f, 0.36f, 0.74f, isNight ? "#3A1638" : "#1B1A20");
                    for (var step = 0; step < 7; step++) room.Box(0.1f, 0.9f - step * 0.07f, 0.32f, 0.02f, neons[i / 4 % 5]);
                    for (var floor = 0; floor < 7; floor++)
                        room.Box(0.54f, 0.22f + floor * 0.1f, 0.38f, 0.085f, neons[(floor * 2 + i) % 5])
                            .Box(0.56f, 0.24f + floor * 0.1f, 0.2f, 0.04f, "#101018");
                    break;
                case 2:
                    // A closed shutter with graffiti.
                    if (isNight)
                    {
                        room.Box(0.38f, 0.11f, 0.24f, 0.028f, "#FFE2B0");
                        break;
                    }
                    Bar(canvas, 16, 48, 224, 208, "#8E959B");
                    for (var slat = 0; slat < 17; slat++) Bar(canvas, 16, 48 + slat * 12, 224, 2, "#000000", 70);
                    using (var spray = new SKPaint { Color = SKColor.Parse(neons[i / 4 % 5]).WithAlpha(210), IsAntialias = true })
                        for (var letter = 0; letter < 3; letter++) Glyphs.Draw(canvas, 500 + i + letter, SKRect.Create(36 + letter * 64, 110, 60, 76), spray);
                    break;
                default:
                    // The hall of a house with a lift.
                    room.Box(0.1f, 0.18f, 0.8f, 0.82f, isNight ? "#9C7C54" : "#2B3640").Box(0.1f, 0.88f, 0.8f, 0.12f, isNight ? "#5A4632" : "#1E262E")
                        .Box(0.4f, 0.36f, 0.26f, 0.54f, isNight ? "#A4B0B8" : "#8E959B").Box(0.525f, 0.36f, 0.01f, 0.54f, "#1B1A20")
                        .Box(0.49f, 0.3f, 0.08f, 0.035f, neons[(i / 4 + 2) % 5]);
                    // Letter boxes, a picture and a plant: people live here.
                    for (var box = 0; box < 12; box++) room.Box(0.7f + box % 3 * 0.06f, 0.4f + box / 3 * 0.07f, 0.05f, 0.055f, box % 5 == 1 ? "#E8C070" : "#6E5A44");
                    room.Box(0.14f, 0.34f, 0.2f, 0.16f, neons[(i / 4 + 3) % 5]).Box(0.16f, 0.36f, 0.16f, 0.12f, "#2A2030").Disc(0.76f, 0.79f, 0.06f, "#3F7A4A")
                        .Disc(0.8f, 0.75f, 0.05f, "#54945A").Box(0.745f, 0.83f, 0.06f, 0.08f, "#C8643C").Box(0.1f, 0.18f, 0.8f, 0.05f, neons[i / 4 % 5])
                        .Guest(0.22f, 0.62f, "#3A4A6B");
                    break;
            }
        }
    }
}

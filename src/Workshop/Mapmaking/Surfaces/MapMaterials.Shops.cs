using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

internal static partial class MapMaterials
{
    internal static partial class StreetFloors
    {
        /// <summary>What a shop sells, and shows in its window.</summary>
        private enum Trade { Cafe, Flowers, Books, Barber, Tools, Pizza, Records, Laundry, Bakery, Bicycles, Lamps, Fish, Clothes, Toys, Sweets, Screens }

        // In the order of the trades.
        private static readonly (string Name, string Sign, string Ink, string Wall)[] All =
        [
            ("CORNER CAFE", "#1F6B5C", "#FFF3D6", "#E3D5BD"), ("ROSA FLOWERS", "#F3D9DF", "#A82E58", "#C9BFB2"),
            ("BOOKS & MAPS", "#24466E", "#F6E7BE", "#B8A78F"), ("SHARP BARBER", "#F4F1E8", "#C22F2B", "#9FB0B4"),
            ("OLD KEY TOOLS", "#D98A1E", "#26201A", "#BDB3A4"), ("PRONTO PIZZA", "#C4302B", "#FFF6DA", "#DCCBB0"),
            ("VINYL ATTIC", "#4B2A6B", "#FFC84A", "#A9A2A8"), ("LUCKY LAUNDRY", "#2E8FB0", "#FFFFFF", "#CFCBC0"),
            ("SUNDAY BAKERY", "#7A4A2A", "#FFE9C4", "#DDCDB4"), ("TWO WHEELS", "#2B3038", "#7BE0A0", "#B3ADA4"),
            ("LAMP HOUSE", "#F2C14E", "#3A2A1C", "#A89C8C"), ("GOLDFISH & CO", "#1F5F7A", "#FFB066", "#C4C9C4"),
            ("NEEDLE & THREAD", "#EFE6D8", "#2A3A5C", "#B9AFA2"), ("TIN ROBOT", "#D8472F", "#FFFFFF", "#CDBFA6"),
            ("SUGAR JAR", "#F4A6BE", "#7A2342", "#D8CFC8"), ("SECOND SCREEN", "#20242C", "#6FD0FF", "#9B9A9C"),
        ];

        private static readonly string[] Goods = ["#D8472F", "#F2B01E", "#3E9A6B", "#2F7FB8", "#F3EFE4", "#C98A5A"];
        private static readonly string[] Rooms = ["#A57A46", "#7F6A4E", "#8E6E46", "#6E8590", "#8C7A5C", "#B06A3C", "#6B4E7C", "#7FA0AC"];

        /// <summary>The colour of a shop's awning; some have none.</summary>
        public static string? AwningOf(int shop) => shop % 8 is 1 or 4 or 6 ? null : All[shop % All.Length].Sign;

        private static void Shop(SKCanvas canvas, int i, bool isNight)
        {
            var (name, sign, ink, wall) = All[i];
            if (!isNight)
            {
                Bar(canvas, 0, 0, 256, 256, wall);
                Bar(canvas, 0, 0, 256, 8, "#FFFFFF", 110);
                Bar(canvas, 0, 232, 256, 24, "#4A4640");
                Bar(canvas, 0, 0, 10, 256, "#000000", 40);
            }
            // At night, signs with a bright ground shine as a whole; of the others only the letters do.
            var isBright = SKColor.Parse(sign).Green > 140;
            if (!isNight || isBright) Bar(canvas, 16, 16, 226, 46, sign, isNight ? (byte)190 : (byte)255);
            using var paint = new SKPaint { Color = SKColor.Parse(isNight && isBright ? "#000000" : ink), IsAntialias = true };
            using var font = new SKFont(Carmaking.Lettering.Upright, 37);
            font.Size *= Math.Min(1, 206 / font.MeasureText(name));
            canvas.DrawText(name, 129, 52, SKTextAlign.Center, font, paint);
            // A window with goods in it, and a door with a look at the back of the room.
            var door = i % 2 == 0 ? 178 : 18;
            var pane = i % 2 == 0 ? 18 : 84;
            Window(canvas, SKRect.Create(pane, 76, 152, 144), isNight, room => Fill(room, (Trade)i));
            Window(canvas, SKRect.Create(door, 76, 58, 168), isNight, static room => room.Box(0.1f, 0.45f, 0.8f, 0.4f, "#4A3524"));
            if (!isNight) Bar(canvas, door + (i % 2 == 0 ? 6 : 46), 150, 5, 32, "#E9E4D6");

            void Window(SKCanvas canvas, SKRect place, bool isNight, Action<Room> fill)
            {
                canvas.Save();
                canvas.ClipRect(place);
                Bar(canvas, place.Left, place.Top, place.Width, place.Height, isNight ? Rooms[i % Rooms.Length] : "#33424D");
                fill(new Room(canvas, place, isNight ? (byte)255 : (byte)100));
                Bar(canvas, place.Left, place.Bottom - place.Height * 0.1f, place.Width, place.Height * 0.1f, "#2A211B", isNight ? (byte)190 : (byte)140);
                if (!isNight)
                {
                    Bar(canvas, place.Left, place.Top, place.Width, 5, "#14191E");
                    // The sky and the house across the street, in the glass.
                    Bar(canvas, place.Left, place.Top, place.Width, place.Height * 0.38f, "#B9CEDA", 70);
                    Bar(canvas, place.Left + place.Width * 0.12f, place.Top, place.Width * 0.2f, place.Height, "#DDEBF2", 40);
                }
                canvas.Restore();
            }
        }

        private static void Fill(Room room, Trade trade)
        {
            switch (trade)
            {
                case Trade.Cafe:
                    room.Box(0, 0.56f, 1, 0.07f, "#F0DDB8").Box(0, 0.63f, 1, 0.3f, "#5A3A26").Box(0.62f, 0.36f, 0.2f, 0.2f, "#C9CED3")
                        .Guest(0.2f, 0.52f, "#3A4A6B").Guest(0.42f, 0.54f, "#8A3A2E");
                    for (var i = 0; i < 4; i++) room.Hang(0.14f + i * 0.24f, 0.2f, 0.05f, "#FFE9B0");
                    break;
                case Trade.Flowers:
                    for (var i = 0; i < 21; i++)
                        room.Disc(0.07f + i % 7 * 0.145f, 0.34f + i / 7 * 0.2f, 0.07f, Pick(["#E8447A", "#F7D046", "#F3EFE4", "#C46BD0", "#F27A3A"], i * 3))
                            .Box(0.03f + i % 7 * 0.145f, 0.41f + i / 7 * 0.2f, 0.08f, 0.09f, "#3F7A46");
                    break;
                case Trade.Barber:
                    for (var i = 0; i < 3; i++)
                        room.Box(0.06f + i * 0.32f, 0.16f, 0.24f, 0.4f, "#E6F2F6").Box(0.09f + i * 0.32f, 0.2f, 0.18f, 0.32f, "#9CC0CC")
                            .Box(0.1f + i * 0.32f, 0.66f, 0.16f, 0.24f, "#A8242A");
                    room.Guest(0.5f, 0.6f, "#F3EFE4");
                    break;
                case Trade.Tools:
                    room.Box(0.04f, 0.12f, 0.92f, 0.5f, "#D8B67A");
                    for (var i = 0; i < 9; i++) room.Box(0.09f + i * 0.097f, 0.18f + i % 2 * 0.04f, 0.025f, 0.3f, "#3A3F45")
                        .Box(0.07f + i * 0.097f, 0.18f + i % 3 * 0.03f, 0.065f, 0.07f, Pick(["#C22F2B", "#3A3F45", "#2F6F86"], i));
                    room.Box(0, 0.7f, 1, 0.05f, "#5A3A26");
                    break;
                case Trade.Pizza:
                    room.Box(0.58f, 0.2f, 0.4f, 0.5f, "#8A3A26").Disc(0.78f, 0.5f, 0.13f, "#FF9A2E").Disc(0.78f, 0.53f, 0.08f, "#FFE07A")
                        .Box(0, 0.68f, 1, 0.24f, "#F3EFE4").Guest(0.3f, 0.56f, "#FFFFFF");
                    for (var i = 0; i < 3; i++) room.Hang(0.12f + i * 0.2f, 0.18f, 0.045f, "#FFD27A");
                    break;
                case Trade.Records:
                    for (var i = 0; i < 15; i++) room.Box(0.05f + i % 5 * 0.19f, 0.1f + i / 5 * 0.27f, 0.16f, 0.22f, Goods[(i * 5 + i / 5) % 6])
                        .Disc(0.13f + i % 5 * 0.19f, 0.21f + i / 5 * 0.27f, 0.045f, "#17181A");
                    break;
                case Trade.Laundry:
                    for (var i = 0; i < 8; i++)
                        room.Box(0.03f + i % 4 * 0.245f, 0.14f + i / 4 * 0.38f, 0.21f, 0.34f, "#F1F3F4")
                            .Disc(0.135f + i % 4 * 0.245f, 0.33f + i / 4 * 0.38f, 0.075f, "#2E5A74")
                            .Disc(0.135f + i % 4 * 0.245f, 0.36f + i / 4 * 0.38f, 0.045f, Goods[i % 6]);
                    break;
                case Trade.Bakery:
                    for (var shelf = 0; shelf < 3; shelf++)
                    {
                        room.Box(0, 0.34f + shelf * 0.22f, 1, 0.025f, "#6B4428");
                        for (var i = 0; i < 6; i++)
                            room.Disc(0.1f + i * 0.16f, 0.29f + shelf * 0.22f, 0.06f, Pick(["#D99A4E", "#B8702E", "#E8BE78"], i + shelf));
                    }
                    break;
                case Trade.Bicycles:
                    for (var i = 0; i < 2; i++)
                        foreach (var x in (ReadOnlySpan<float>)[0.12f, 0.35f])
                            room.Disc(x + i * 0.5f, 0.7f - i * 0.2f, 0.105f, "#17181A").Disc(x + i * 0.5f, 0.7f - i * 0.2f, 0.08f, "#D9C9A8");
                    room.Box(0.13f, 0.56f, 0.24f, 0.03f, "#D8472F").Box(0.63f, 0.36f, 0.24f, 0.03f, "#2F7FB8");
                    break;
                case Trade.Lamps:
                    for (var i = 0; i < 9; i++)
                        room.Hang(0.08f + i * 0.105f, 0.2f + i * 5 % 7 * 0.075f, 0.05f, Pick(["#FFE9B0", "#FFC46A", "#FF9A6A", "#FFF6E0"], i));
                    break;
                case Trade.Fish:
                    for (var i = 0; i < 4; i++)
                        room.Box(0.04f + i % 2 * 0.48f, 0.12f + i / 2 * 0.4f, 0.44f, 0.32f, "#2FA8D0")
                            .Disc(0.16f + i % 2 * 0.48f, 0.26f + i / 2 * 0.4f, 0.03f, "#FF8A2E")
                            .Disc(0.34f + i % 2 * 0.48f, 0.33f + i / 2 * 0.4f, 0.025f, "#FFD24A");
                    break;
                case Trade.Clothes:
                    for (var i = 0; i < 4; i++) room.Guest(0.14f + i * 0.24f, 0.3f, Pick(["#2A3A5C", "#B3364A", "#E3B23A", "#3F6B4C"], i))
                        .Box(0.09f + i * 0.24f, 0.5f, 0.1f, 0.36f, Pick(["#3A3F45", "#F3EFE4", "#5A3A26"], i));
                    break;
                case Trade.Toys:
                    for (var i = 0; i < 10; i++) room.Box(0.06f + i % 5 * 0.19f, 0.3f + i / 5 * 0.34f, 0.12f, 0.14f, Goods[i * 5 % 6])
                        .Disc(0.12f + i % 5 * 0.19f, 0.26f + i / 5 * 0.34f, 0.045f, Goods[(i * 5 + 2) % 6]);
                    break;
                case Trade.Sweets:
                    for (var i = 0; i < 18; i++)
                    {
                        var sweet = Pick(["#FF7AA8", "#7BE0C0", "#FFD24A", "#B58CFF", "#FF8A4A"], i * 3 + i / 6);
                        room.Box(0.04f + i % 6 * 0.16f, 0.2f + i / 6 * 0.24f, 0.11f, 0.17f, sweet)
                            .Box(0.04f + i % 6 * 0.16f, 0.17f + i / 6 * 0.24f, 0.11f, 0.03f, "#F3EFE4");
                    }
                    break;
                case Trade.Screens:
                    for (var i = 0; i < 9; i++) room.Box(0.04f + i % 3 * 0.32f, 0.1f + i / 3 * 0.27f, 0.28f, 0.22f, "#17181A")
                        .Box(0.06f + i % 3 * 0.32f, 0.13f + i / 3 * 0.27f, 0.24f, 0.16f, Pick(["#6FD0FF", "#FFC46A", "#8AF0B0", "#F27A9A"], i * 3 + i / 3));
                    break;
                case Trade.Books:
                    for (var shelf = 0; shelf < 3; shelf++)
                    {
                        room.Box(0, 0.32f + shelf * 0.23f, 1, 0.025f, "#3A2A1C");
                        for (var i = 0; i < 16; i++)
                        {
                            var high = 0.08f + i * 7 % 5 * 0.02f;
                            room.Box(0.03f + i * 0.06f, 0.32f - high + shelf * 0.23f, 0.045f, high, Goods[(i * 5 + shelf) % 6]);
                        }
                    }
                    break;
            }

            static string Pick(ReadOnlySpan<string> from, int number) => from[number % from.Length];
        }

        /// <summary>Draws into a window by shares of its size.</summary>
        private readonly record struct Room(SKCanvas Canvas, SKRect Place, byte Strength)
        {
            public Room Box(float x, float y, float width, float height, string color)
            {
                Bar(Canvas, Place.Left + x * Place.Width, Place.Top + y * Place.Height, width * Place.Width, height * Place.Height, color, Strength);
                return this;
            }

            /// <summary>The radius is a share of the width.</summary>
            public Room Disc(float x, float y, float radius, string color)
            {
                using var paint = new SKPaint { Color = SKColor.Parse(color).WithAlpha(Strength), IsAntialias = true };
                Canvas.DrawCircle(Place.Left + x * Place.Width, Place.Top + y * Place.Height, radius * Place.Width, paint);
                return this;
            }

            /// <summary>A lamp on a cord from the ceiling.</summary>
            public Room Hang(float x, float y, float radius, string color) => Box(x - 0.006f, 0, 0.012f, y, "#2A211B").Disc(x, y, radius, color);

            /// <summary>Somebody's head and shoulders.</summary>
            public Room Guest(float x, float y, string cloth) => Disc(x, y, 0.055f, "#B98562").Box(x - 0.075f, y + 0.05f, 0.15f, 0.24f, cloth);
        }
    }
}

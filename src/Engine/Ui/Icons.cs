/*
 * Builds coloured icons that stand in a line of text like letters, and lists the characters of the
 * icon font. A sheet maps names to letters; Read fills it from a data file, Coin and Sign from
 * code, and both ways end in Set. To draw, IconLetter works out a square from the text's size and
 * scales the canvas so that this square runs from 0 to 1; a coin, sign or outline then paints
 * itself there. Numbers in those three classes are therefore shares of the icon's side.
 */
using Orvo.Engine.Graphics;
using SkiaSharp;

namespace Orvo.Engine.Ui;

/// <summary>Signs of the icon font, to be put into any text of the font <see cref="Font.Icons"/>.</summary>
public static class Icon
{
    // Navigation and actions.
    public const string Back = "\uE72B", Close = "\uE711", Check = "\uE73E", Down = "\uE70D", Up = "\uE70E", Left = "\uE76B", Right = "\uE76C";
    public const string Plus = "\uE710", Minus = "\uE738", More = "\uE712", Menu = "\uE700", Search = "\uE721", Filter = "\uE71C", Sort = "\uE8CB";
    public const string Edit = "\uE70F", Copy = "\uE8C8", Paste = "\uE77F", Trash = "\uE74D", Undo = "\uE7A7", Redo = "\uE7A6", Refresh = "\uE72C";
    public const string Share = "\uE72D", Link = "\uE71B", Save = "\uE74E", Exit = "\uF3B1", Power = "\uE7E8", Play = "\uE768", Pause = "\uE769";
    public const string FullScreen = "\uE740", Turn = "\uE7AD", Move = "\uE7C2", Show = "\uE890", Hide = "\uED1A", Grid = "\uE80A", List = "\uE8FD";
    public const string TipUp = "\uEDDB", TipDown = "\uEDDC", TipRight = "\uEDDA", TipLeft = "\uEDD9", Tap = "\uE815";
    public const string Shift = "\uE752", Erase = "\uE750", Return = "\uE751", Blank = "\uE75D";

    // The garage and the road.
    public const string Car = "\uE804", CarSide = "\uE811", Crash = "\uE81F", Wrench = "\uE90F", Tools = "\uEC7A", Brush = "\uE771", Color = "\uE790";
    public const string Speed = "\uEC4A", Fuel = "\uEB42", Bolt = "\uE945", Fire = "\uECAD", Cone = "\uE822", Flag = "\uE7C1", Map = "\uE707", Road = "\uE816";
    public const string Layers = "\uE81E", Part = "\uEA86", Shop = "\uE7BF", Tag = "\uE8EC", Gift = "\uE719", Key = "\uE8D7", Card = "\uE8C7";
    public const string Torch = "\uE754", Lamp = "\uE781", Mirror = "\uE7F9", Luggage = "\uE821";

    // People.
    public const string Person = "\uE77B", People = "\uE716", AddPerson = "\uE8FA", Block = "\uE8F8", Chat = "\uE8BD", Mail = "\uE715", Send = "\uE724";
    public const string Like = "\uE8E1", Heart = "\uEB52", Star = "\uE735", Shield = "\uEA18", Bell = "\uEA8F", Microphone = "\uE720";
    public const string Smile = "\uE76E", Walk = "\uE805";

    // Everything else.
    public const string Settings = "\uE713", Info = "\uE946", Help = "\uE897", Warning = "\uE7BA", Lock = "\uE72E", Unlock = "\uE785", Home = "\uE80F";
    public const string Clock = "\uE823", Timer = "\uE916", Calendar = "\uE787", Chart = "\uE9D2", Globe = "\uE774", Target = "\uF272", Pin = "\uE718", New = "\uE794";
    public const string Sound = "\uE767", Mute = "\uE74F", Music = "\uE8D6", Camera = "\uE722", Video = "\uE714", Picture = "\uE91B", Gamepad = "\uE7FC";
    public const string Coffee = "\uEC32";
    public const string PadA = "\uF093", PadB = "\uF094", PadY = "\uF095", PadX = "\uF096";
}

/// <summary>The inline icons that texts call by number or name: &lt;sprite=4&gt;.</summary>
public sealed class IconSheet
{
    /// <summary>
    /// Numbers are keys like any other name: "4" is found only if an entry is called "4", whatever
    /// its position. Case doesn't matter.
    /// </summary>
    private readonly Dictionary<string, Letter> icons = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The game's currencies, statistics and signs.</summary>
    public static IconSheet Standard { get; } = Read("icons/standard.json");

    /// <summary>
    /// A live view of the keys, not a copy: adding an icon while going through it throws.
    /// </summary>
    public IEnumerable<string> Names => icons.Keys;

    /// <summary>A coin with a letter on it.</summary>
    public IconSheet Coin(string name, Color color, string letter) => Set(name, new CoinLetter(color, letter));

    /// <summary>A sign of the icon font in its own colour.</summary>
    public IconSheet Sign(string name, Color color, string sign) => Set(name, new SignLetter(color, sign));

    /// <summary>
    /// An unknown name is logged and gives null instead of an exception, so callers have to cope
    /// with null.
    /// </summary>
    internal Letter? Find(string name)
    {
        if (icons.TryGetValue(name, out var icon)) return icon;
        Log.ErrorOnce($"There is no icon \"{name}\" for a text.");
        return null;
    }

    private IconSheet Set(string name, Letter letter)
    {
        // A name that is already there, in whatever case, gets the new letter: the last one wins.
        icons[name] = letter;
        return this;
    }

    /// <summary>Reads a sheet from the game's data: for each name a coin, a sign or an outline, and its colour.</summary>
    public static IconSheet Read(string path)
    {
        var sheet = new IconSheet();
        foreach (var (name, entry) in DataFile.Read<Dictionary<string, Entry>>(path))
        {
            // The first part that is present wins: an entry with both a coin and a sign becomes a
            // coin. A path that Skia can't parse gives null and ends in the exception too, so one
            // bad entry stops the whole sheet.
            if (entry.Coin is not null) sheet.Coin(name, entry.Color, entry.Coin);
            else if (entry.Sign is not null) sheet.Sign(name, entry.Color, entry.Sign);
            else if (entry.Path is not null && SKPath.ParseSvgPathData(entry.Path) is { } outline) sheet.Set(name, new OutlineLetter(entry.Color, outline, SKPath.ParseSvgPathData(entry.Unlit ?? "")));
            else throw new InvalidDataException($"{path}: the icon \"{name}\" has no coin, sign or path.");
        }
        return sheet;
    }

    // Path is the bright part of an outline, Unlit its dark part.
    private sealed record Entry(string? Coin, string? Sign, string? Path, string? Unlit, Color Color);

    /// <summary>
    /// Expects channels from 0 to 1 and cuts off fractions: 0.55 gives 140. Alpha is left out, so
    /// icons are painted opaque even if their colour is not.
    /// </summary>
    private static SKColor Paint(Color color) => new((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255));

    /// <summary>An icon a little higher than the capitals beside it, with air on both sides.</summary>
    private abstract class IconLetter() : Letter(Width)
    {
        // Parts of the text's size: the room that an icon takes, and the icon itself.
        private const float Width = 1.14f;
        private const float Side = 0.98f;

        /// <summary>
        /// Without a canvas it only measures: the rectangle is the same either way. Stroke and blur
        /// are not used, so they change neither the icon nor its bounds.
        /// </summary>
        protected override SKRect Draw(SKCanvas? canvas, float size, float stroke, float blur, float shift)
        {
            var side = size * Side;
            // Centres the icon in its room. At size 100 the room is 114 and the side 98, which
            // leaves 8 on the left and 8 on the right.
            var left = shift + size * (Width - Side) / 2;
            // Up is negative, so the icon's middle lies half a capital's height above the
            // baseline.
            var top = -size * Font.Capital / 2 - side / 2;
            if (canvas is not null)
            {
                canvas.Translate(left, top);
                canvas.Scale(side);
                Draw(canvas);
            }
            return new SKRect(left, top, left + side, top + side);
        }

        /// <summary>Draws into the square from 0 to 1.</summary>
        protected abstract void Draw(SKCanvas canvas);
    }

    private sealed class CoinLetter(Color color, string letter) : IconLetter
    {
        protected override void Draw(SKCanvas canvas)
        {
            using var paint = new SKPaint { IsAntialias = true };
            paint.Color = Paint(color * 0.55f);
            // The darker disc comes first; the brighter one of radius 0.42 covers all but a rim
            // 0.05 wide.
            canvas.DrawCircle(0.5f, 0.5f, 0.47f, paint);
            paint.Use(SKShader.CreateLinearGradient(new(0.2f, 0.05f), new(0.8f, 0.95f),
                [Paint(Color.Lerp(color, Color.White, 0.45f)), Paint(color), Paint(color * 0.8f)], SKShaderTileMode.Clamp));
            canvas.DrawCircle(0.5f, 0.5f, 0.42f, paint);
            // A shader takes precedence over the paint's colour; left in place, it would give the
            // letter the coin's gradient.
            paint.Shader = null;
            paint.Color = Paint(color * 0.32f);
            using var path = Font.Title.Outline(letter, 0.62f);
            var bounds = path.Bounds;
            // Centres the letter by its actual outline, since glyphs differ in size and sit on a
            // baseline. This has to follow the circles, which it would otherwise shift as well.
            canvas.Translate(0.5f - bounds.MidX, 0.5f - bounds.MidY);
            canvas.DrawPath(path, paint);
        }
    }

    private sealed class SignLetter(Color color, string sign) : IconLetter
    {
        protected override void Draw(SKCanvas canvas)
        {
            using var paint = new SKPaint { IsAntialias = true, Color = Paint(color * 0.2f), StrokeWidth = 0.1f, StrokeJoin = SKStrokeJoin.Round };
            using var path = Font.Icons.Outline(sign, 0.92f);
            var bounds = path.Bounds;
            canvas.Translate(0.5f - bounds.MidX, 0.5f - bounds.MidY);
            // A dark rim keeps its thin lines legible on bright buttons.
            paint.Style = SKPaintStyle.StrokeAndFill;
            // The stroke is centred on the outline, so 0.05 of its width shows outside. The
            // coloured fill must come second, or the rim would cover it.
            canvas.DrawPath(path, paint);
            (paint.Style, paint.Color) = (SKPaintStyle.Fill, Paint(color));
            canvas.DrawPath(path, paint);
        }
    }

    /// <summary>
    /// Paths are neither scaled nor centred, so their data must already be in coordinates from 0 to
    /// 1. Where the two parts overlap, the bright one lies on top.
    /// </summary>
    private sealed class OutlineLetter(Color color, SKPath outline, SKPath unlit) : IconLetter
    {
        protected override void Draw(SKCanvas canvas)
        {
            using var paint = new SKPaint { IsAntialias = true, Color = Paint(color * 0.4f) };
            canvas.DrawPath(unlit, paint);
            paint.Color = Paint(color);
            canvas.DrawPath(outline, paint);
        }
    }
}

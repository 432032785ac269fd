using Orvo.Engine.Graphics;
using SkiaSharp;

namespace Orvo.Engine.Ui;

/// <summary>Signs of the icon font, to be put into any text of the font <see cref="Font.Icons"/>.</summary>
public static class Icon
{
    public const string Back = "\uE72B", Close = "\uE711", Check = "\uE73E", Down = "\uE70D", Up = "\uE70E", Left = "\uE76B", Right = "\uE76C";
    public const string Search = "\uE721", Settings = "\uE713", Lock = "\uE72E", Play = "\uE768", Video = "\uE714", Clock = "\uE823", Star = "\uE735";
    public const string People = "\uE716", Person = "\uE77B", Copy = "\uE8C8", Paste = "\uE77F", Plus = "\uE710", Minus = "\uE738", Car = "\uE804";
    public const string Key = "\uE8D7", Camera = "\uE722", Mail = "\uE715", Heart = "\uEB52", Sound = "\uE767", Mute = "\uE74F", Edit = "\uE70F";
    public const string Trash = "\uE74D", Refresh = "\uE72C", Info = "\uE946", Warning = "\uE7BA", More = "\uE712", Home = "\uE80F", Shop = "\uE719";
    public const string Flag = "\uE7C1", Globe = "\uE774", Microphone = "\uE720", Chat = "\uE8BD", Map = "\uE707", Color = "\uE790", Pin = "\uE718";
}

/// <summary>The inline icons that texts call by number or name: &lt;sprite=4&gt;.</summary>
public sealed class IconSheet
{
    private readonly Dictionary<string, Letter> icons = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The game's currencies, statistics and signs.</summary>
    public static IconSheet Standard { get; } = MakeStandard();

    /// <summary>A coin with a letter on it.</summary>
    public IconSheet Coin(string name, Color color, string letter) => Set(name, new CoinLetter(color, letter));

    /// <summary>A sign of the icon font in its own colour.</summary>
    public IconSheet Sign(string name, Color color, string sign) => Set(name, new SignLetter(color, sign));

    /// <summary>A small picture.</summary>
    public IconSheet Picture(string name, Sprite sprite) => Set(name, new PictureLetter(sprite));

    internal Letter? Find(string name) => icons.GetValueOrDefault(name);

    private IconSheet Set(string name, Letter letter)
    {
        icons[name] = letter;
        return this;
    }

    private static IconSheet MakeStandard()
    {
        var (violet, cyan, red) = (Theme.Premium, Theme.Info, Theme.Bad);
        // The colours in which texts write amounts of the same currencies.
        var (copper, amber, lilac) = (Color.Hex("#E2702B"), Color.Hex("#E3702C"), Color.Hex("#D089F9"));
        return new IconSheet()
            .Coin("0", red, "A").Coin("1", cyan, "N").Coin("2", Theme.Gold, "O").Coin("3", Theme.Good, "M")
            .Coin("4", Theme.Silver, "S").Coin("5", copper, "C").Coin("6", Theme.Gold, "G")
            .Sign("13", lilac, Icon.Key).Sign("14", Theme.Gold, Icon.Key).Sign("15", Theme.Muted, Icon.Lock)
            .Coin("16", amber, "P").Sign("21", Theme.Good, Icon.Video)
            .Sign("22", lilac, Icon.Key).Sign("23", Theme.Gold, Icon.Key).Coin("24", copper, "C").Coin("25", Theme.Gold, "G").Coin("26", Theme.Silver, "S")
            .Coin("27", Theme.Event, "E").Coin("28", Theme.Accent, "R").Sign("30", Theme.Muted, Icon.Clock).Sign("31", violet, Icon.Star)
            .Sign("32", Theme.Info, Icon.Flag).Sign("33", Theme.Gold, Icon.Flag).Sign("34", violet, Icon.Star)
            .Coin("35", Theme.Event, "E").Coin("36", Theme.Event, "E").Coin("37", copper, "C").Coin("38", Theme.Gold, "G").Coin("39", amber, "P")
            .Coin("40", Theme.Gold, "G").Coin("41", Theme.Event, "E").Coin("42", Theme.Silver, "S")
            .Coin("SL", Theme.Silver, "S").Coin("GL", Theme.Gold, "G").Coin("CP", copper, "C").Coin("SP", amber, "P").Coin("EP", Theme.Event, "E")
            .Sign("RK", lilac, Icon.Key).Sign("LK", Theme.Gold, Icon.Key).Sign("RV", Theme.Good, Icon.Video);
    }

    private static SKColor Paint(Color color) => new((byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255));

    /// <summary>An icon a little higher than the capitals beside it, with air on both sides.</summary>
    private abstract class IconLetter() : Letter(Width)
    {
        private const float Width = 1.14f;
        private const float Side = 0.98f;

        protected override SKRect Draw(SKCanvas? canvas, float size, float stroke, float blur, float shift)
        {
            var side = size * Side;
            var left = shift + size * (Width - Side) / 2;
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
            canvas.DrawCircle(0.5f, 0.5f, 0.47f, paint);
            paint.Shader = SKShader.CreateLinearGradient(new(0.2f, 0.05f), new(0.8f, 0.95f),
                [Paint(Color.Lerp(color, Color.White, 0.45f)), Paint(color), Paint(color * 0.8f)], SKShaderTileMode.Clamp);
            canvas.DrawCircle(0.5f, 0.5f, 0.42f, paint);
            paint.Shader = null;
            paint.Color = Paint(color * 0.32f);
            using var path = Font.Title.Outline(letter, 0.62f);
            var bounds = path.Bounds;
            canvas.Translate(0.5f - bounds.MidX, 0.5f - bounds.MidY);
            canvas.DrawPath(path, paint);
        }
    }

    private sealed class SignLetter(Color color, string sign) : IconLetter
    {
        protected override void Draw(SKCanvas canvas)
        {
            using var paint = new SKPaint { IsAntialias = true, Color = Paint(color) };
            using var path = Font.Icons.Outline(sign, 0.92f);
            var bounds = path.Bounds;
            canvas.Translate(0.5f - bounds.MidX, 0.5f - bounds.MidY);
            canvas.DrawPath(path, paint);
        }
    }

    private sealed class PictureLetter(Sprite sprite) : IconLetter
    {
        protected override void Draw(SKCanvas canvas)
        {
            if (sprite.Texture.Pixels is not { } pixels) return;
            using var image = SKImage.FromPixelCopy(new SKImageInfo(sprite.Texture.Width, sprite.Texture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), pixels);
            var side = Math.Max(sprite.Width, sprite.Height);
            var (width, height) = ((float)sprite.Width / side, (float)sprite.Height / side);
            var place = SKRect.Create((1 - width) / 2, (1 - height) / 2, width, height);
            canvas.DrawImage(image, SKRect.Create(sprite.X, sprite.Y, sprite.Width, sprite.Height), place, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
    }
}

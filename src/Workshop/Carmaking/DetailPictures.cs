using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>The swatches as pictures: colour, metal and smoothness, and which lamp a spot belongs to.</summary>
public static class DetailPictures
{
    /// <summary>Pixels of a swatch's side and of the whole picture's.</summary>
    private const int Cell = 8, Side = Cell * Layout.SwatchesInRow;

    private static readonly Dictionary<Swatch, (string Color, float Metal, float Smooth)> Looks = new()
    {
        [Swatch.Black] = ("#08090A", 0, 0.06f),
        [Swatch.Plastic] = ("#1D1F22", 0, 0.35f),
        [Swatch.Rubber] = ("#131314", 0, 0.15f),
        [Swatch.Carbon] = ("#14161A", 0.25f, 0.82f),
        [Swatch.Chrome] = ("#F4F5F7", 1, 0.95f),
        [Swatch.Steel] = ("#8D9095", 0.9f, 0.62f),
        [Swatch.Silver] = ("#C4C8CE", 0.8f, 0.7f),
        [Swatch.Dark] = ("#25282C", 0.2f, 0.55f),
        [Swatch.Cloth] = ("#3A3D43", 0, 0.08f),
        [Swatch.Leather] = ("#241F1C", 0, 0.45f),
        [Swatch.Tan] = ("#A06E42", 0, 0.42f),
        [Swatch.Red] = ("#8C1A1C", 0, 0.42f),
        [Swatch.Carpet] = ("#17181A", 0, 0.04f),
        [Swatch.Screen] = ("#0A0F16", 0.1f, 0.96f),
        [Swatch.Wood] = ("#56301A", 0, 0.8f),
        [Swatch.White] = ("#F2F3F4", 0, 0.7f),
        [Swatch.HeadLight] = ("#D9DEE5", 0.92f, 0.84f),
        [Swatch.HighBeam] = ("#CDD3DC", 0.92f, 0.84f),
        [Swatch.ParkLight] = ("#FFFFFF", 0, 0.9f),
        [Swatch.Indicator] = ("#D8690E", 0.1f, 0.66f),
        [Swatch.BrakeLight] = ("#A90C12", 0.1f, 0.92f),
        [Swatch.ReverseLight] = ("#E6E7E6", 0.1f, 0.66f),
        [Swatch.TailLight] = ("#9E0B10", 0.1f, 0.66f),
        [Swatch.Fog] = ("#F6CF45", 0.2f, 0.95f),
        [Swatch.Reflector] = ("#C2C7CE", 0.85f, 0.85f),
        [Swatch.Smoke] = ("#3A080B", 0.15f, 0.95f),
        [Swatch.Amber] = ("#C9651A", 0.1f, 0.9f),
        [Swatch.Mirror] = ("#E4EAF0", 1, 0.98f),
        [Swatch.Brass] = ("#B08A4A", 1, 0.8f),
        [Swatch.Blue] = ("#1F58B5", 0, 0.6f),
        [Swatch.Yellow] = ("#F3C623", 0, 0.9f),
        [Swatch.Green] = ("#2E7D4F", 0, 0.6f),
        [Swatch.Piano] = ("#08090B", 0, 0.93f),
        [Swatch.Satin] = ("#A9AEB6", 0.9f, 0.6f),
        [Swatch.Projector] = ("#33404F", 0.35f, 0.97f),
        [Swatch.DeepRed] = ("#300305", 0.1f, 0.9f),
        [Swatch.DeepAmber] = ("#7A3A08", 0.1f, 0.9f),
        [Swatch.BrakeDisc] = ("#A4A7AB", 0.45f, 0.5f),
        [Swatch.Caliper] = ("#C8141A", 0, 0.8f),
        [Swatch.StopLight] = ("#7A0A0E", 0.1f, 0.9f),
        [Swatch.Lining] = ("#9A948A", 0, 0.05f),
    };

    public static Texture Colors { get; } = Paint(swatch => Color.Hex(Looks[swatch].Color), color: true);

    /// <summary>The colour at a place of the picture.</summary>
    public static Color ColorAt(Vector2 uv) => Color.Hex(Looks[(Swatch)((int)(uv.X * Layout.SwatchesInRow) + Layout.SwatchesInRow * (int)(uv.Y * Layout.SwatchesInRow))].Color);

    /// <summary>Red: metal, alpha: smoothness.</summary>
    public static Texture Gloss { get; } = Paint(swatch => new Color(Looks[swatch].Metal, 0, 0, Looks[swatch].Smooth), color: false);

    /// <summary>
    /// Red: reversing light, green: brakes, blue: low beam. Alpha: how much of the brakes glows with the tail lights, or how much of the beam takes
    /// the glass's colour. Indicators and the high beam do not glow here: their lamps only have a glare.
    /// </summary>
    public static Texture Lamps { get; } = Paint(swatch => swatch switch
    {
        Swatch.ReverseLight => new Color(1, 0, 0, 0),
        Swatch.BrakeLight or Swatch.TailLight or Swatch.Smoke => new Color(0, 1, 0, 0.3f),
        Swatch.StopLight => new Color(0, 1, 0, 0),
        // The floor behind the light guides glows with them.
        Swatch.DeepRed => new Color(0, 0.3f, 0, 0.3f),
        Swatch.HeadLight or Swatch.Projector => new Color(0, 0, 1, 0),
        Swatch.Fog => new Color(0, 0, 1, 1),
        Swatch.ParkLight => new Color(0, 0, 0.6f, 1),
        _ => new Color(0, 0, 0, 0),
    }, color: false);

    private static Texture Paint(Func<Swatch, Color> look, bool color)
    {
        var pixels = new byte[Side * Side * 4];
        foreach (var swatch in Enum.GetValues<Swatch>())
        {
            var value = BitConverter.GetBytes(look(swatch).ToRgba());
            var (left, top) = ((int)swatch % Layout.SwatchesInRow * Cell, (int)swatch / Layout.SwatchesInRow * Cell);
            for (var y = top; y < top + Cell; y++)
                for (var x = left; x < left + Cell; x++)
                    value.CopyTo(pixels, (y * Side + x) * 4);
        }
        return new Texture(Side, Side, pixels) { Name = "Cars_Textures", IsColor = color, HasMips = false };
    }
}

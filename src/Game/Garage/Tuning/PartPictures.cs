using Orvo.Game.Garage.Showroom;

namespace Orvo.Game.Garage.Tuning;

/// <summary>What a part looks like on a tile.</summary>
internal static class PartPictures
{
    /// <param name="model">The car that wears it for the picture.</param>
    public static Task<Sprite?> Get(ShopPart part, string? model, Component asker)
    {
        var path = part.PictureOn(model);
        return part.IsDecal ? Task.Run(() => Assets.Load<Texture>(path) is { } texture ? FullestSide(texture) : null) : CarPictures.Get(path, asker);
    }

    // A body's picture has three bands: its right side, its left, and how it looks from above. A stripe along the roof is seen from there only.
    private static Sprite FullestSide(Texture body)
    {
        const int AspectRatio = 2, Margin = 16, Least = 120;
        var band = body.Height / 3;
        var (side, above) = (InkOf(body, 0, band), InkOf(body, 2 * band, band));
        var (low, ink) = 2 * side.Amount >= above.Amount ? (0, side) : (2 * band, above);
        if (ink.Right - ink.Left > AspectRatio * band) return new Sprite(body, 0, low, body.Width, band);
        // A small picture is shown enlarged.
        var height = Math.Clamp(Math.Max(ink.High - ink.Low, (ink.Right - ink.Left) / AspectRatio) + 2 * Margin, Least, band);
        return new Sprite(body, Math.Clamp((ink.Left + ink.Right) / 2 - height * AspectRatio / 2, 0, body.Width - height * AspectRatio),
            Math.Clamp((ink.Low + ink.High - height) / 2, low, low + band - height), height * AspectRatio, height);
    }

    /// <summary>How much is painted in these rows of a picture, and between which pixels.</summary>
    private static (int Amount, int Left, int Right, int Low, int High) InkOf(Texture body, int from, int rows)
    {
        // Only every fourth pixel is looked at.
        const int Step = 4;
        var ink = (Amount: 0, Left: body.Width, Right: 0, Low: from + rows, High: from);
        for (var y = from; y < from + rows; y += Step)
            for (var x = 0; x < body.Width; x += Step)
                if (body.Pixels?[(y * body.Width + x) * 4 + 3] > 0)
                    ink = (ink.Amount + 1, Math.Min(ink.Left, x), Math.Max(ink.Right, x), Math.Min(ink.Low, y), Math.Max(ink.High, y));
        return ink;
    }
}

/*
 * Draws a product as a picture over a soft glow. Look does the choosing for both public methods:
 * it returns the colour together with the content, and a size of 0 makes it skip the content,
 * which is how ColorOf gets the colour alone. Coins and signs are complete at once, while the
 * photo of a car is filled in later.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Offers;

/// <summary>What is sold for real money, or given as a present: coins, a car, or the sign of a pass, each in its own light.</summary>
internal static class ProductPicture
{
    public static Component Make(string id, float width, float height)
    {
        var (color, content) = Look(OrvoSettings.Economy.Product(id), height);
        return Area(width, height, "Product").Holds(
            Shape(color.WithAlpha(0.22f), height / 2, "Light").Fill().With(glow => glow.Soft = height / 2.5f),
            content);
    }

    /// <summary>The colour of the light behind the picture.</summary>
    public static Color ColorOf(string id) => Look(OrvoSettings.Economy.Product(id), 0).Color;

    /// <param name="size">The height of the picture; 0 when only the colour is asked for.</param>
    private static (Color Color, Component? Content) Look(Product? product, float size)
    {
        // The order decides for mixed products: a car pack that also brings currency shows the
        // car, and one with a token shows the sign of its first token.
        switch (product)
        {
            case { CarPack: { } pack }:
                var look = RewardLook.Of(new Reward(RewardKind.CarPack, pack));
                return (look.Color, size > 0 ? Photo(look) : null);
            case { Items: [var token, ..] }:
                var (sign, color) = token switch
                {
                    Tokens.RacePass => (Icon.Flag, Theme.Accent),
                    Tokens.Career => (Icon.Chart, Theme.Good),
                    Tokens.Membership => (Icon.Shield, Theme.Premium),
                    _ => (Icon.Star, Theme.Event),
                };
                return (color, size > 0 ? Sign(sign, size * 0.62f, color).Fill() : null);
            case { Currencies: [var given, ..] }:
                var (light, icon) = OrvoSettings.Instance.GetCurrencyVisual(given.currency.ToString());
                // The place among the packs of its currency sets the number of coins, as on the
                // cards of the shop: the third smallest has index 2 and shows 3.
                return (light, size > 0 ? Coins(icon, CurrencyPack.All(given.currency).FindIndex(pack => pack.Product == product) + 1, size) : null);
            default:
                return (Theme.Accent, size > 0 ? Sign(Icon.Gift, size * 0.62f, Theme.Accent).Fill() : null);
        }
    }

    private static Component Coins(string icon, int count, float size)
    {
        // The height at which the pile keeps its own scale; at 230 it grows by 230 / 190, about
        // 1.21.
        const float UsualSize = 190;
        var coins = ShopItem.Coins(icon, count).Pin(Place.Middle);
        coins.Transform.LocalScale = new Vector3(size / UsualSize, size / UsualSize, 1);
        return coins;
    }

    private static Image Photo(RewardLook look)
    {
        var photo = Picture(null, name: "Car").Fill();
        // Not awaited, so the still empty image is returned at once and gets its sprite when that
        // is ready.
        Show().ByItself("The picture of a product");
        return photo;

        async Task Show()
        {
            // The window may have been closed while the picture was loading, so the image is
            // checked after the wait.
            if (await look.GetPicture(photo) is not { } taken || photo.IsDestroyed) return;
            photo.Sprite = taken;
            photo.FadeIn();
        }
    }
}

using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Showroom;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends.Gifts;

/// <summary>A present on the shelf, with its price, or with why the friend has no use for it.</summary>
public static class GiftItem
{
    public const float Height = 400;

    private const float PictureHeight = 170;

    /// <param name="objection">The key of the reason against it, if there is one.</param>
    public static Component Make(GiftStoreData gift, string? objection, string playerName, Func<Task?> click)
    {
        var color = ProductPicture.ColorOf(gift.giftId);
        var card = CardButton(click, gift.giftId, padding: (18, 16)).Holds(
            ProductPicture.Make(gift.giftId, 0, PictureHeight),
            Text(align: Align.Middle).Says(gift.giftId).Wrapped(),
            Text(Describe(gift), Theme.Small, Theme.Muted, Align.Middle).Wrapped(),
            Space(),
            objection is null
                ? Title(ShopPrice.OfMoney(gift.price, gift.discount).Now, Theme.Caption, Theme.Accent, Align.Middle, "Price")
                : Text(LocalizationService.Instance.GetTextWithArgument(objection, "<nick>", RichText.Escape(playerName)), Theme.Small, Theme.Gold, Align.Middle, "Notice").Wrapped());
        card.Object.Get<Image>()!.Bottom = Color.Lerp(Theme.Raised, color, 0.2f);
        if (PackOf(gift.giftId) is { Saving: > 0 } pack)
            card.Holds(Row(0, (14, 4), Align.Middle, name: "specialOffer").On(Theme.Good, 4).Pin(Place.TopRight, -12, -12)
                .With(static badge => badge.Object.Get<Image>()!.Lean = Theme.Lean).Holds(Title($"-{pack.Saving}%", Theme.Normal, Theme.Ink)));
        return card;
    }

    private static string Describe(GiftStoreData gift) => gift.category switch
    {
        GiftCategory.Currency => AmountIn(gift.giftId),
        GiftCategory.BattlePass when Passes.Now.RacePassSeason is { } season => $"{StatTexts.Say("Special")} {season.number}",
        GiftCategory.CareerPass => StatTexts.Say("careerDesc"),
        GiftCategory.ClubMembership => StatTexts.Say("clubDesc"),
        GiftCategory.EventPass => StatTexts.Say("eventPassDesc"),
        GiftCategory.Bundle => StatTexts.Say("bundleGiftDesc"),
        _ => "",
    };

    /// <summary>How much silver, gold or points it holds; nothing for other presents.</summary>
    public static string AmountIn(string giftId) => PackOf(giftId) is { } pack ? ShopPrice.Write(pack.Content) : "";

    private static CurrencyPack? PackOf(string giftId) => OrvoSettings.Economy.Product(giftId) is { CarPack: null, Currencies: [var given] }
        ? CurrencyPack.All(given.currency).Find(pack => pack.Product.Id == giftId) : null;
}

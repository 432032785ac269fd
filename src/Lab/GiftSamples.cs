using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Friends.Gifts;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>Presents: what there is to give, the list of what was given, and the wrapping.</summary>
internal static class GiftSamples
{
    // The shop has money first, then passes and cars.
    private const int KindsOfMoney = 11;

    [Sample("Gifts.Shelf")]
    private static Component Shelf() => Offer(OrvoSettings.Instance.giftStoreData.Take(KindsOfMoney + 1), columns: 6, width: 300);

    [Sample("Gifts.Passes")]
    private static Component Passes() => Offer(OrvoSettings.Instance.giftStoreData.Skip(KindsOfMoney), columns: 4, width: 345);

    /// <summary>Presents side by side. The second one is refused, as if the friend had it.</summary>
    private static Component Offer(IEnumerable<GiftStoreData> gifts, int columns, float width) =>
        Grid(columns, width, GiftItem.Height, 16, 20, "Shelf").Fill().Holds([.. gifts.Select(static (gift, place) =>
            GiftItem.Make(gift, place == 1 ? "friendAlreadyHasCar" : null, "NomadTurbo", static () => null))]);

    [Sample("Gifts.List")]
    private static Component List()
    {
        Identity.SignIn("ME");
        GiftData[] gifts =
        [
            new() { senderId = "BOB", recipientId = "ME", friendNickname = "NomadTurbo", giftId = "donategold_1", receivingDate = DateTime.UtcNow },
            new() { senderId = "ME", giftId = "club_membership", receivingDate = DateTime.UtcNow },
            new() { senderId = "ME", recipientId = "BOB", friendNickname = "A_player_with_a_very_long_name", giftId = "donate_tokari_akumo_1", receivingDate = DateTime.UtcNow },
            new() { senderId = "BOB", recipientId = "ME", friendNickname = "NomadTurbo", giftId = "racepass_premium", isReceive = true, receivingDate = DateTime.UtcNow },
        ];
        return Column(8, 40, name: "Gifts").Fill().Holds([.. gifts.Select(static gift =>
        {
            var row = GiftMessage.Make().Height(GiftMessage.Height);
            row.Show(gift);
            return row;
        })]);
    }

    [Sample("Gifts.Wrapping")]
    private static Component Wrapping() =>
        Area(name: "Behind").And<Rect, Once>(static once => once.Does = static _ => GiftOpening.Wrap("donate_tokari_akumo_1", "NomadTurbo"));

    [Sample("Gifts.Picker")]
    private static Component Picker() => Area(name: "Behind").And<Rect, Once>(static once => once.Does = static _ => new SceneObject("Gifts").Add<Giver>().ShowGiftSelectionPanel("BOB", "NomadTurbo"));

    /// <summary>Lets a present be chosen, and sends none.</summary>
    private sealed class Giver : GiftController
    {
        protected override void OnSendGift(string playerId, string nickName, string giftId) { }
    }
}

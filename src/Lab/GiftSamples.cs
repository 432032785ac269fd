using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Friends.Gifts;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

/// <summary>Presents: what there is to give, the list of what was given, and the wrapping.</summary>
internal static class GiftSamples
{
    [Sample("Gifts.Shelf")]
    private static Component Shelf() => Grid(6, 300, GiftItem.Height, 16, 20, "Shelf").Fill().Holds([.. OrvoSettings.Instance.giftStoreData.Take(12)
        .Select(static (gift, place) => GiftItem.Make(gift, place == 1 ? "friendAlreadyHasCar" : null, "NomadTurbo", static () => null))]);

    [Sample("Gifts.Passes")]
    private static Component Passes() => Grid(4, 345, GiftItem.Height, 16, 20, "Shelf").Fill().Holds([.. OrvoSettings.Instance.giftStoreData.Skip(11)
        .Select(static (gift, place) => GiftItem.Make(gift, place == 1 ? "friendAlreadyHasCar" : null, "NomadTurbo", static () => null))]);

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

    private sealed class Giver : GiftController
    {
        protected override void OnSendGift(string playerId, string nickName, string giftId) { }
    }
}

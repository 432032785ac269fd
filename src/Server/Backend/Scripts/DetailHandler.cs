using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>Performance cards: fitting, wear, repair and sale.</summary>
internal sealed class DetailHandler : Handler
{
    private const int MostSoldAtOnce = 25;

    public DetailHandler()
    {
        Ask(CarScripts.GetEquipped, (player, request) =>
        {
            player.OwnCar(request.cid);
            return Reply.Of(player.Installed(request.cid).Select(entry => player.Show(entry.Key)));
        });
        Do(CarScripts.EquipDetail, Mount);
        Do(CarScripts.SellDetail, (player, card) => Sell(player, [card.id]));
        Do(CarScripts.SellDetails, (player, cards) => Sell(player, cards.ids));

        Do(CarScripts.WearDetail, Wear);
        Do(CarScripts.RepairDetail, (player, request) =>
        {
            var card = Card(player, request.id);
            if (card.Repair != null || card.Condition == 100) throw new Refusal("This card needs no repair.");
            player.Pay(Currency.SL, player.Tables.Services.Details.RepairPrice((int)card.Rarity, card.Stats));
            card.Repair = player.Now;
            return Reply.Of(new[] { player.Show(request.id) });
        });
        Do(CarScripts.SpeedUpRepair, (player, request) =>
        {
            var card = Card(player, request.id);
            if (card.Repair == null) throw new Refusal("This card isn't under repair.");
            if (request.forGold) player.Pay(Currency.GL, player.Tables.Services.Details.speedUpDetailRepairPrices[(int)card.Rarity]);
            else player.PayByAdvert(AdvertPlacement.Repair);
            (card.Condition, card.Repair) = (100, null);
            return Reply.Of(player.Show(request.id));
        });
        Do(CarScripts.CheckRepair, (player, request) =>
        {
            var card = Card(player, request.id);
            if (card.Repair is not { } started) throw new Refusal("This card isn't under repair.");
            if (player.Since(started).TotalSeconds < player.RepairSeconds(card)) throw new Refusal("The repair isn't finished yet.");
            (card.Condition, card.Repair) = (100, null);
            return Reply.Of(player.Show(request.id));
        });
    }

    private static DetailCard Card(Player player, string instance) => player.OwnItem(instance).Card ?? throw new Refusal("This isn't a performance card.");

    /// <summary>Puts a card into its place on the car; the one that was there becomes free.</summary>
    private static Reply Mount(Player player, Equip request)
    {
        var (car, item, card) = (player.OwnCar(request.cid), player.OwnItem(request.did), Card(player, request.did));
        if (item.Car != null) throw new Refusal("This card is on a car.");
        if (card.Repair != null) throw new Refusal("This card is under repair.");
        if (card.Model != null && card.Model != car.Model) throw new Refusal("This card is made for another car.");
        // Cards for the same place have the same item id.
        foreach (var (_, other) in player.Installed(request.cid).Where(entry => entry.Value.Id == item.Id)) other.Car = null;
        item.Car = request.cid;
        return Reply.Done;
    }

    private static Reply Sell(Player player, string[] ids)
    {
        if (ids.Length is 0 or > MostSoldAtOnce) throw new Refusal($"Sell 1 to {MostSoldAtOnce} cards at once.");
        foreach (var id in ids)
        {
            var card = Card(player, id);
            if (player.State.Items[id].Car != null) throw new Refusal("This card is on a car.");
            player.Give(Currency.SL, player.SalePrice(card));
            player.State.Items.Remove(id);
        }
        return Reply.Done;
    }

    /// <summary>One of the cards that still work loses some of its condition.</summary>
    private static Reply Wear(Player player, ByCar request)
    {
        player.OwnCar(request.cid);
        var working = player.Installed(request.cid).Where(entry => entry.Value.Card is { Condition: > 0, Repair: null }).ToArray();
        if (working.Length == 0) throw new Refusal("No card works any more.");
        var (instance, worn) = working[Random.Shared.Next(working.Length)];
        worn.Card!.Condition = Math.Max(0, worn.Card.Condition - player.Tables.Services.DetailWear);
        return Reply.Of(player.Show(instance));
    }
}

using Orvo.Contract;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Backend.Players;

/// <summary>Prizes of every kind, and goods that are sold for real money.</summary>
internal sealed partial class Player
{
    /// <summary>The class of won discounts and free cars, which count when the player buys that car.</summary>
    public const string SpinCardClass = "DailySpinCard";
    private const string NoAdverts = "NoADS";
    private const string TokenClass = "Token";

    /// <summary>Gives a prize, or what stands in for it when the player has it already. Tells what was really given.</summary>
    public ReceivedReward Give(RewardDetail reward)
    {
        var received = new ReceivedReward { Type = reward.Type, Value = reward.Value, Amount = reward.Amount };
        switch (reward.Type)
        {
            case RewardType.Currency:
                Give(Enum.Parse<Currency>(reward.Value), reward.Amount);
                break;
            case RewardType.CarPack:
                GivePack(reward.Value, withPlace: true);
                break;
            case RewardType.Tuning when InstanceOf(reward.Value) == null:
                received.ItemId = AddTuning(Tables.TuningItems[reward.Value]);
                break;
            case RewardType.SkinPart when AddSkinPart(reward.Value):
            case RewardType.Animation when AddAnimation(reward.Value):
                // For a whole look, the game is told each part.
                received.ItemId = Tables.GarmentsOf(reward.Value) is { Count: > 1 } parts ? ContractJson.Write(parts) : reward.Value;
                break;
            default:
                if (reward.ReplaceReward is not { } instead) break;
                Give(instead);
                return new ReceivedReward { Type = RewardType.Currency, Value = instead.currency.ToString(), Amount = instead.amount };
        }
        return received;
    }

    /// <summary>Gives the present of a day. If the player has it already, he gets its price instead, which is returned.</summary>
    public CurrencyAmount? Give(DailyReward present)
    {
        switch (present.type)
        {
            case DailyRewardType.Currency:
                Give(Enum.Parse<Currency>(present.id), present.amount);
                return null;
            case DailyRewardType.Discount:
                GiveDiscount(present.id);
                return null;
            case DailyRewardType.CarPack when !State.Packs.Contains(present.id) && State.Cars.Values.All(car => car.Pack != present.id):
                GivePack(present.id, withPlace: true);
                return null;
            case DailyRewardType.SkinPart when AddSkinPart(present.id):
            case DailyRewardType.Animation when AddAnimation(present.id):
                return null;
        }
        var worth = Tables.WorthOf(present);
        if (worth != null) Give(worth);
        return worth;
    }

    /// <summary>The pack waits until the game asks for its car. Some come with their own place in the garage.</summary>
    public void GivePack(string pack, bool withPlace = false)
    {
        State.Packs.Add(pack);
        if (withPlace) State.Capacity++;
    }

    /// <summary>The next pack that becomes a car. Packs that no longer exist must not stand in its way.</summary>
    public string? WaitingPack => State.Packs.Find(waiting => Tables.Pack(waiting) != null);

    /// <summary>All packs that have ever become a car of the player's.</summary>
    public List<string> TakenPacks => ContractJson.Read<List<string>>(State.Data.GetValueOrDefault("donatePacks")) ?? [];

    /// <summary>Makes a car of the next pack. Tells its instance, its model and the pack.</summary>
    public Reply TakePack()
    {
        var pack = Tables.Pack(WaitingPack ?? throw new Refusal("No car is waiting."))!;
        State.Packs.Remove(WaitingPack!);
        State.Data["donatePacks"] = ContractJson.Write(TakenPacks.Append(pack.id).Distinct());
        return Reply.Of(new[] { AddCar(pack.GetCarId(), pack), pack.GetCarId(), pack.id });
    }

    /// <summary>Gives a pack that brings no place of its own. Refuses, and changes nothing, when the garage is full.</summary>
    public void GivePackOrRefuse(string pack)
    {
        NeedPlace();
        GivePack(pack);
    }

    public void GiveDiscount(string model) => AddUses($"CarsDiscount_{model}", SpinCardClass, 1);

    public void GiveFreeCar(string model) => AddUses($"Cars_{model}", SpinCardClass, 1);

    /// <summary>Adds a part named Male_Hat_3, or those of a look named preset-Male_3; false when the player has them already.</summary>
    public bool AddSkinPart(string prize)
    {
        var added = Tables.GarmentsOf(prize).Count(AddGarment);
        return added > 0;
    }

    private bool AddGarment(string part)
    {
        var cut = part.IndexOf('_');
        var parts = part[..cut] == nameof(SkinType.Male) ? State.Avatar.maleItems : State.Avatar.femaleItems;
        return AddNew(parts, part[(cut + 1)..]);
    }

    /// <summary>Refuses to sell what one of the next daily presents brings: that present would be worth nothing then.</summary>
    public void NeedNoPresentOf(string item)
    {
        if (Tables.Rewards.Daily.Skip(State.DailyRewardDay).Any(day => day.type is DailyRewardType.SkinPart or DailyRewardType.Animation && day.id == item))
            throw new Refusal("One of the next days brings this as a present.");
    }

    public bool AddAnimation(string animation) => AddNew(State.Avatar.animations, animation);

    /// <summary>
    /// Hands out something that is sold for real money. No money is ever taken: the purchase is marked as a test and only counts
    /// towards the rewards for the purchase total.
    /// </summary>
    public Reply BuyForTest(TestPurchase purchase)
    {
        var product = Tables.Product(purchase.Product) ?? throw new Refusal("This isn't for sale.");
        if (!purchase.AsGift) NeedNoGiftOf(product);
        Log.LogInformation("{Player} made a test purchase of {Product}", Id, product.Id);
        State.Paid += product.Price;
        if (InstanceOf(NoAdverts) == null) Add(new Item { Id = NoAdverts, Class = NoAdverts });
        if (!purchase.AsGift)
        {
            Unpack(product);
            return Reply.Done;
        }
        if (!product.Gift) throw new Refusal("This can't be given away.");
        if (!HasRoomForGift(product.Id)) throw new Refusal("Too many gifts are open: send or unpack some first.");
        AddGift(new GiftData { senderId = Id, giftId = product.Id, instanceId = NewId(), receivingDate = Now });
        return Reply.Done;
    }

    public void Unpack(Product product)
    {
        RacePass(); // Begins the season first: if it began later, it would take the bought points away.
        foreach (var amount in product.Currencies) Give(amount);
        foreach (var item in product.Items) AddUses(item, TokenClass, 1);
        if (product.CarPack != null) GivePackOrRefuse(product.CarPack);
    }

    private static bool AddNew(List<string> list, string item)
    {
        if (list.Contains(item)) return false;
        list.Add(item);
        return true;
    }
}

using System.Globalization;
using Orvo.Contract;

namespace Orvo.Server.Backend.Players;

/// <summary>Cars, performance cards and tuning items. Each that a player owns is an instance with an id of its own.</summary>
internal sealed partial class Player
{
    /// <summary>The class of performance cards.</summary>
    public const string DetailClass = "detail";

    public Car OwnCar(string instance) => State.Cars.GetValueOrDefault(instance) ?? throw new Refusal("This car isn't yours.");

    public Item OwnItem(string instance) => State.Items.GetValueOrDefault(instance) ?? throw new Refusal("This item isn't yours.");

    /// <summary>The player's instance of this item; null if he has none.</summary>
    public string? InstanceOf(string itemId) => State.Items.FirstOrDefault(entry => entry.Value.Id == itemId).Key;

    /// <summary>Adds an item, and returns its instance.</summary>
    public string Add(Item item)
    {
        var instance = NewId();
        State.Items.Add(instance, item);
        return instance;
    }

    /// <summary>Adds a tuning item, or finds the one that the player has.</summary>
    public string AddTuning(TuningOffer offer) => InstanceOf(offer.Id) ?? Add(new Item { Id = offer.Id, Class = offer.Kind });

    /// <summary>Adds uses of an item that is spent bit by bit, such as a won discount.</summary>
    public void AddUses(string itemId, string itemClass, int uses)
    {
        if (InstanceOf(itemId) is { } instance) State.Items[instance].Uses += uses;
        else Add(new Item { Id = itemId, Class = itemClass, Uses = uses });
    }

    /// <summary>Uses an item up, or one of its uses. Returns false if the player has none.</summary>
    public bool TrySpend(string itemId)
    {
        if (InstanceOf(itemId) is not { } instance) return false;
        if (State.Items[instance].Uses is > 1) State.Items[instance].Uses--;
        else State.Items.Remove(instance);
        return true;
    }

    /// <summary>The performance cards that are on a car.</summary>
    public IEnumerable<KeyValuePair<string, Item>> Installed(string car) => State.Items.Where(entry => entry.Value.Car == car);

    /// <summary>How long a card is under repair.</summary>
    public double RepairSeconds(DetailCard card) =>
        DetailRates.RepairSeconds(Tables.Services.MechanicFactor, Vip?.repairCoef ?? 1, (int)card.Rarity, card.Condition);

    /// <summary>How many cards lie free. Those on cars need no room.</summary>
    public int FreeCards => State.Items.Values.Count(item => item.Card != null && item.Car == null);

    /// <summary>How many free cards the player has room for.</summary>
    public int CardLimit
    {
        get
        {
            // Further weeks bring no more room than the last one in the table.
            var weeks = Math.Min(State.Membership.Weeks, Tables.Services.DetailLimitForMembers.Length);
            return Tables.Services.DetailLimit + (weeks == 0 ? 0 : Tables.Services.DetailLimitForMembers[weeks - 1]);
        }
    }

    /// <summary>
    /// Adds a car, and returns its instance. It comes with factory paint, plate and stock cards; a pack can bring other tuning and better cards instead.
    /// </summary>
    public string AddCar(string model, CarPackData? pack = null)
    {
        var offer = Tables.Car(model) ?? throw new Refusal("There is no such car.");
        var instance = NewId();
        var car = new Car { Model = model, Pack = pack?.id, Tuning = pack?.tuning == null ? StockTuning(offer) : OwnTuning(pack.tuning) };
        State.Cars.Add(instance, car);

        foreach (var place in Enum.GetValues<CarDetailClass>())
        {
            var better = pack?.cardsData?.FirstOrDefault(card => card.itemName == place.ToString());
            var card = better == null
                ? new DetailCard { A = offer.Card[0], C = offer.Card[1], O = offer.Card[2], M = offer.Card[3], Model = model }
                : FromData(better, model);
            Add(new Item { Id = place.ToString(), Class = DetailClass, Card = card, Car = instance });
        }
        return instance;
    }

    public void RemoveCar(string instance)
    {
        foreach (var (card, _) in Installed(instance).ToList()) State.Items.Remove(card);
        State.Cars.Remove(instance);
    }

    /// <summary>Whether a car can't be used: the one that club members are given stays after their membership, locked until they renew it.</summary>
    public bool IsLocked(Car car) => !IsMember && Origin(car) == CarPackData.CarPackGroup.ClubMembership;

    /// <summary>How the player got a car: from what kind of pack, or from the shop.</summary>
    public CarPackData.CarPackGroup Origin(Car car) =>
        car.Pack == null ? CarPackData.CarPackGroup.Shop : Tables.Pack(car.Pack)?.group ?? CarPackData.CarPackGroup.Shop;

    /// <summary>Refuses when the garage is full. Cars that still wait in their packs take their places already.</summary>
    public void NeedPlace()
    {
        if (State.Cars.Count + State.Packs.Count(waiting => Tables.Pack(waiting) != null) >= State.Capacity)
            throw new Refusal("There is no place left in the garage.");
    }

    /// <summary>The places that count for the price of the next one: all but those that came with a car from the club or a daily reward.</summary>
    public int PaidCapacity => State.Capacity - State.Cars.Values.Count(car => Origin(car).HasOwnPlace());

    public int SalePrice(string instance)
    {
        var car = State.Cars[instance];
        var rates = Tables.Services.Details;
        var price = Tables.Car(car.Model)!.SalePrice(rates);
        foreach (var (_, item) in Installed(instance))
            price += ItemSettings.sellDetailPriceMultipliers[(int)item.Card!.Rarity] * (item.Card.Stats * 100) * rates.sellDetailCoef;
        return (int)Math.Floor(price);
    }

    public int SalePrice(DetailCard card) =>
        card.Condition == 0 ? Tables.Services.BrokenDetailPrice : Tables.Services.Details.SalePrice((int)card.Rarity, card.Stats);

    public ItemInstance Show(string instance)
    {
        var item = State.Items[instance];
        return new ItemInstance
        {
            ItemId = item.Id,
            ItemInstanceId = instance,
            ItemClass = item.Class,
            RemainingUses = item.Uses,
            CustomData = item.Card == null ? null : Describe(item.Card),
        };
    }

    private static CarInstanceTuning StockTuning(CarOffer offer)
    {
        var tuning = offer.Stock();
        (tuning.neon, tuning.cloud, tuning.tires) = (new Neon { color = "FFFFFF" }, new Cloud { color = "FFFFFF" }, new Tires());
        return tuning;
    }

    /// <summary>A pack names its parts; the player's car holds the instances that he now owns.</summary>
    private CarInstanceTuning OwnTuning(CarInstanceTuning packed)
    {
        var tuning = ContractJson.Read<CarInstanceTuning>(ContractJson.Write(packed))!;
        foreach (var slot in TuningSlots.Parts) slot.Set(tuning, Own(slot.Get(tuning)));
        foreach (var slot in TuningSlots.Decals)
            if (slot.Get(tuning) is { } decal) decal.id = Own(decal.id);
        if (tuning.bodyHood is { } hood) hood.id = Own(hood.id);
        if (tuning.discs is { } discs) (discs.front.id, discs.rear.id) = (Own(discs.front.id), Own(discs.rear.id));
        if (tuning.tires is { } tires) (tires.front.id, tires.rear.id) = (Own(tires.front.id), Own(tires.rear.id));
        return tuning;

        string? Own(string? itemId) =>
            !string.IsNullOrEmpty(itemId) && Tables.TuningItems.TryGetValue(itemId, out var offer) ? AddTuning(offer) : null;
    }

    private static DetailCard FromData(CardData card, string model) => new()
    {
        A = card.acceleration,
        C = card.nitro,
        O = card.overheat,
        M = card.control,
        Rarity = (Rarity)card.rarity,
        Perk = (DetailPerk)card.perk,
        Model = card.rarity == (int)Rarity.Collectional ? null : model,
        Collection = card.rarity == (int)Rarity.Collectional ? card.col.ToString(CultureInfo.InvariantCulture) : null,
    };

    private Dictionary<string, string> Describe(DetailCard card)
    {
        var data = new Dictionary<string, string>
        {
            ["acom"] = ContractJson.Write(new ACOM { a = card.A, c = card.C, o = card.O, m = card.M }),
            ["car"] = card.Model ?? "",
            ["col"] = card.Collection ?? "",
            ["perk"] = ((int)card.Perk).ToString(CultureInfo.InvariantCulture),
            ["r"] = ((int)card.Rarity).ToString(CultureInfo.InvariantCulture),
            ["condition"] = card.Condition.ToString(CultureInfo.InvariantCulture),
            ["repairs"] = (card.Repair != null).ToString(),
            ["mechanicF"] = Tables.Services.MechanicFactor.ToString(CultureInfo.InvariantCulture),
        };
        if (card.Repair is { } started) data["repairsStartTime"] = started.ToString("yyyy-MM-ddTHH:mm:ss", CultureInfo.InvariantCulture);
        return data;
    }
}

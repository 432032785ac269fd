using Orvo.Contract;
using Orvo.Contract.Scripts;

namespace Orvo.Server.Backend.Players;

/// <summary>The daily spin, the roulettes, the chests, and what an advert pays for.</summary>
internal sealed partial class Player
{
    /// <summary>In letters. A placement names what an advert is shown for, as in <see cref="AdvertPlacement"/>.</summary>
    private const int LongestPlacement = 32;
    private static readonly TimeSpan chestAdvertPause = TimeSpan.FromHours(4);

    /// <summary>Adverts last a little longer than this, but the notice that one has begun takes a moment to arrive.</summary>
    private static readonly TimeSpan shortestAdvert = TimeSpan.FromSeconds(4);

    /// <summary>The chests and the car services that adverts have paid for lately.</summary>
    public CarRewardedVideoData Adverts => new()
    {
        chestLastDate = Shown(State.AdvertChest),
        carLastDate = Shown(State.AdvertService),
        repairedType = State.AdvertServices,
    };

    public DailySpinData SpinData => new()
    {
        freeTimer = Shown(State.FreeSpin),
        adsTimer = Shown(State.AdvertSpin),
        cards = Tables.Rewards.Spin.cards,
        spPrice = Tables.Rewards.Spin.spPrice,
        glPrice = Tables.Rewards.Spin.glPrice,
    };

    public void BeginAdvert(string placement)
    {
        if (placement.Length > LongestPlacement) throw new Refusal("Nothing is paid by such an advert.");
        State.Advert = new WatchedAdvert(placement, Now);
    }

    /// <summary>An advert pays once, for what it was shown for, and only if there was time to watch it.</summary>
    public void PayByAdvert(string placement)
    {
        if (State.Advert is not { } advert || advert.Placement != placement || Since(advert.Begun) < shortestAdvert)
            throw new Refusal("Watch the advert to its end first.");
        State.Advert = null;
    }

    /// <summary>
    /// One spin a day is free and one is paid by an advert; the server tells by its clock which one it is. Further ones cost gold or special points.
    /// </summary>
    public DailySpinResult Spin(bool free, Currency currency)
    {
        if (free && !IsToday(State.FreeSpin)) State.FreeSpin = Now;
        else if (free)
        {
            if (IsToday(State.AdvertSpin)) throw new Refusal("Today's free spins are used.");
            PayByAdvert(AdvertPlacement.Spin);
            State.AdvertSpin = Now;
        }
        else if (currency == Currency.GL) Pay(Currency.GL, Tables.Rewards.Spin.glPrice);
        else if (currency == Currency.SP) Pay(Currency.SP, Tables.Rewards.Spin.spPrice);
        else throw new Refusal("A spin costs gold or special points.");

        var cards = Tables.Rewards.Spin.cards.Where(card => card.weight > 0 && (card.items == null || card.items.Any(CanBeWon))).ToList();
        var won = cards[Draw(cards.ConvertAll(card => card.weight))];
        var items = won.items?.Where(CanBeWon).ToList();
        var item = items?[Draw(items.ConvertAll(entry => entry.weight))].id;
        switch (won.type)
        {
            case CardType.SL_01 or CardType.SL_02: Give(Currency.SL, won.amount); break;
            case CardType.GL_01 or CardType.GL_02: Give(Currency.GL, won.amount); break;
            case CardType.CommonKey: Give(Currency.RK, won.amount); break;
            case CardType.LegendaryKey: Give(Currency.LK, won.amount); break;
            case CardType.SP_01: Give(Currency.SP, won.amount); break;
            case CardType.Cars: GiveFreeCar(item!); break;
            case CardType.CarsDiscount: GiveDiscount(item!); break;
            case CardType.SkinPart: AddSkinPart(item!); break;
            case CardType.Animation: AddAnimation(item!); break;
        }
        return new DailySpinResult
        {
            type = won.type,
            amount = won.amount,
            carId = item,
            freeTimer = Shown(State.FreeSpin),
            adsTimer = Shown(State.AdvertSpin),
        };

        // Garments and animations are won once, cars and discounts again and again.
        bool CanBeWon(CardItem entry) => entry.weight > 0 && !State.Avatar.animations.Contains(entry.id)
            && !State.Avatar.maleItems.Exists(part => entry.id == $"{SkinType.Male}_{part}")
            && !State.Avatar.femaleItems.Exists(part => entry.id == $"{SkinType.Female}_{part}");
    }

    /// <summary>Every slot can be won once. The draw is made here: the slot that the game names is only what it expects.</summary>
    public SpinResponse SpinRoulette(string id)
    {
        if (!Tables.Roulettes.TryGetById(id, out var roulette) || !roulette.enabled) throw new Refusal("This roulette is closed.");
        if (!State.Roulettes.TryGetById(id, out var progress))
            State.Roulettes.rouletteInfos.Add(progress = new UserRouletteInfo { rouletteId = id });
        progress.claimedIds ??= [];

        var left = roulette.slots.Where(slot => !progress.claimedIds.Contains(slot.id)).ToList();
        if (left.Count == 0) throw new Refusal("Everything here is won.");
        var price = roulette.PriceAfter(roulette.slots.Count - left.Count)!.Value;
        Pay(Currency.GL, price);
        // Weights are whole numbers, and even the rarest slot has to be drawn in the end.
        var slot = left[Draw(left.ConvertAll(entry => Math.Max(1, (int)(entry.chance * 1000))))];
        progress.claimedIds.Add(slot.id);
        return new SpinResponse { rouletteId = id, slotId = slot.id, price = price, receivedRewards = [Give(slot.reward)] };
    }

    /// <summary>Buys a chest, and returns the performance cards in it. Where the currency is RV, an advert pays.</summary>
    /// <param name="model">The car that the cards are for.</param>
    public List<ItemInstance> OpenChest(ChestRarity rarity, Currency currency, string model)
    {
        var chest = Tables.Chests.Chests[(int)rarity];
        if (Tables.Car(model) == null) throw new Refusal("There is no such car.");
        if (FreeCards + chest.Cards > CardLimit) throw new Refusal($"There is room for {CardLimit} cards. Sell some first.");
        if (!chest.Prices.TryGetValue(currency, out var price)) throw new Refusal("This chest isn't sold for that.");
        if (currency != Currency.RV) Pay(currency, price);
        else
        {
            if (Since(State.AdvertChest) < chestAdvertPause) throw new Refusal("It is too early for the next advert.");
            PayByAdvert(AdvertPlacement.Chest);
            State.AdvertChest = Now;
        }

        return Enumerable.Range(0, chest.Cards).Select(number =>
        {
            var drawn = (Rarity)Draw(chest.Weights);
            return Show(Add(DrawCard(number < chest.Promised && drawn < chest.PromisedRarity ? chest.PromisedRarity : drawn, model)));
        }).ToList();
    }

    private Item DrawCard(Rarity rarity, string model)
    {
        var table = Tables.Chests;
        var range = table.Stats[(int)rarity];
        var perks = table.Perks[(int)rarity];
        var hasPerk = perks.Length > 0 && Random.Shared.NextSingle() < table.PerkChance[(int)rarity];
        var places = Enum.GetNames<CarDetailClass>();
        return new Item
        {
            Id = places[Random.Shared.Next(places.Length)],
            Class = DetailClass,
            Card = new DetailCard
            {
                A = Stat(),
                C = Stat(),
                O = Stat(),
                M = Stat(),
                Rarity = rarity,
                Perk = hasPerk ? perks[Random.Shared.Next(perks.Length)] : DetailPerk.None,
                Model = rarity == Rarity.Collectional ? null : model,
                Collection = rarity == Rarity.Collectional ? Random.Shared.Next(table.Collections).ToString() : null,
            },
        };

        int Stat() => Random.Shared.Next(range[0], range[1] + 1);
    }

    /// <summary>A moment as the game reads it; null where nothing has happened yet.</summary>
    private static string? Shown(DateTime moment) => moment == default ? null : IsoDate.Write(moment);
}

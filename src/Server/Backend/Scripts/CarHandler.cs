/*
 * Answers the game's calls about a player's cars: trade, wear and service, engine damage, chassis,
 * gears and pumps. The constructor ties each script to a lambda or to one of the private methods
 * below it. Those work directly on the player's state, where `OwnCar` turns the id in a request
 * into the car to change. Prices and limits come from the economy tables rather than from the
 * request, which names at most a currency that has to match. A broken rule throws a `Refusal`,
 * which forgets what the request had begun, so a step may come before a later check.
 */
using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;

namespace Orvo.Server.Backend.Scripts;

/// <summary>Cars: buying and selling, wear and service, damage, chassis and gearbox.</summary>
internal sealed class CarHandler : Handler
{
    /// <summary>The kinds of service that adverts pay for, by their places in <see cref="PlayerState.AdvertServices"/>.</summary>
    private const int Oil = 0, Tires = 1;
    /// <summary>In kilometres.</summary>
    private const float LongestDrive = 1000;
    /// <summary>
    /// Limits the length of the list only; the ratios themselves just have to be finite.
    /// </summary>
    private const int MostGears = 12;

    /// <summary>
    /// Scripts that change the player are registered with `Do`, those that only read him with
    /// `Ask`, and those answered from the tables alone with `Table`.
    /// </summary>
    public CarHandler()
    {
        Do(CarScripts.Buy, Buy);
        Do(CarScripts.Sell, (player, car) => Sell(player, car.id));
        Table(CarScripts.GetAvailable, tables => Sold(tables).Select(car => car.Id));
        Do(CarScripts.CheckPacks, player => player.TakePack());
        Table(CarScripts.GetPacks, tables => tables.Packs);
        // Ids that match no car drop out at `OfType`, so the answer may be shorter than the
        // question. Cars that aren't for sale do get their colours here.
        Ask(CarScripts.GetDefaultColors, (player, models) => Reply.Of(models.ids.Select(player.Tables.Car).OfType<CarOffer>().Select(Colors)));
        // Each car gets one text for every detail class, its parts joined by ^: the name of the
        // class, the car's card, the rarity as a number and the perk as a name.
        Table(CarScripts.GetDefaultCards, tables => Sold(tables).Select(car => new DefaultCards(car.Id,
            Array.ConvertAll(Enum.GetNames<CarDetailClass>(), place =>
                $"{place}^{string.Join('^', car.Card)}^{(int)Rarity.Common}^{nameof(DetailPerk.None)}"))));

        Do(CarScripts.ReduceOil, (player, level) =>
        {
            var car = player.OwnCar(level.id);
            car.Oil = Lower(car.Oil, level.v);
            return Reply.Done;
        });
        Do(CarScripts.ReduceTires, (player, level) =>
        {
            var car = player.OwnCar(level.id);
            car.Tires = Lower(car.Tires, level.v);
            return Reply.Done;
        });
        Do(CarScripts.AddOdometer, (player, drive) =>
        {
            // Put as a negated range so that NaN, for which both comparisons are false, is refused
            // too. Otherwise it would spoil the total for good.
            if (!(drive.v >= 0 && drive.v <= LongestDrive)) throw new Refusal("Nobody drives that far at once.");
            return Reply.Of(player.OwnCar(drive.cid).Odometer += drive.v);
        });
        Do(CarScripts.FixOil, (player, service) => Serve(player, service, Oil, player.Tables.Services.Oil, car => car.Oil = 1));
        Do(CarScripts.FixTires, (player, service) => Serve(player, service, Tires, player.Tables.Services.Tires, car => car.Tires = 1));
        Ask(CarScripts.GetRewardedVideoData, player => Reply.Of(player.Adverts));

        Ask(CarScripts.GetDamages, (player, car) => Reply.Of(player.OwnCar(car.id).Damages));
        Do(CarScripts.AddDamage, (player, car) => AddDamage(player, car.id));
        Do(CarScripts.FixDamages, (player, request) =>
        {
            var car = player.OwnCar(request.id);
            // The price grows with the number of damages, so it has to be taken before the list is
            // cleared.
            player.Pay(Currency.SL, player.Tables.Services.EngineDamage * car.Damages.Count);
            car.Damages.Clear();
            return Reply.Done;
        });
        Do(CarScripts.FixDamagesFree, (player, request) =>
        {
            player.AcceptEarned("freeRepairs", 1);
            player.OwnCar(request.id).Damages.Clear();
            return Reply.Done;
        });
        Do(CarScripts.FixFirstDamage, (player, request) =>
        {
            if (player.State.FirstDamageFixed) throw new Refusal("Only the very first repair is a present.");
            player.State.FirstDamageFixed = true;
            player.OwnCar(request.id).Damages.Clear();
            return Reply.Done;
        });

        Ask(CarScripts.GetParameters, (player, request) => Reply.Of(player.OwnCar(request.cid).Parameters));
        Do(CarScripts.SetParameters, (player, request) =>
        {
            var values = Numbers(request.prs, most: 5);
            var own = player.OwnCar(request.cid).Parameters;
            if (values.Length != own.Length) throw new Refusal("A chassis has five settings.");
            // Writes into the car's own array. A sent 1.7 is stored as 1 and -0.3 as 0; only
            // exactly -1 skips its place.
            for (var i = 0; i < own.Length; i++)
                // -1 stands for a setting that stays as it is.
                if (values[i] != -1) own[i] = Math.Clamp(values[i], 0, 1);
            return Reply.Done;
        });
        Ask(CarScripts.GetGears, (player, request) => Reply.Of(player.OwnCar(request.cid).Gears));
        Do(CarScripts.SetGears, (player, request) =>
        {
            // The new list replaces the old one whole, so the number of gears may change, unlike
            // that of the chassis settings.
            player.OwnCar(request.cid).Gears = Numbers(request.grs, MostGears);
            return Reply.Done;
        });
        Ask(CarScripts.GetPump, (player, pump) => Reply.Of(player.OwnCar(pump.cid).Pumps.GetValueOrDefault(pump.pmp)));
        Do(CarScripts.BuyPump, (player, pump) =>
        {
            var (own, prices) = (player.OwnCar(pump.cid).Pumps, player.Tables.Services);
            // The limit holds for each pump by itself. One never bought counts as 0, and every
            // step costs the same.
            if (own.GetValueOrDefault(pump.pmp) >= prices.MostPumps) throw new Refusal("It can't be raised any further.");
            if (pump.c != prices.Pump.currency) throw new Refusal("This isn't sold for that.");
            player.Pay(prices.Pump);
            own[pump.pmp] = own.GetValueOrDefault(pump.pmp) + 1;
            return Reply.Done;
        });
    }

    private static IEnumerable<CarOffer> Sold(EconomyTables tables) => tables.Cars.Where(car => car.IsForSale);

    private static CarColors Colors(CarOffer car) => new()
    {
        carId = car.Id,
        glass = new Glass { color = "000000" },
        paint = new Paint { color = car.Paint },
        disksPaint = new Paint { color = car.Rims },
    };

    /// <summary>A copy won at the daily spin is free; won discounts lower the price, and some of them are used up.</summary>
    private static Reply Buy(Player player, Purchase purchase)
    {
        if (player.Tables.Car(purchase.id) is not { IsForSale: true } offer) throw new Refusal("This car isn't for sale.");
        player.NeedCareerFor(purchase.id);
        if (purchase.c != offer.Price.currency) throw new Refusal("This car isn't sold for that.");
        player.NeedPlace();

        // The free copy is tried first, so a player who has one keeps his money and his discounts.
        if (!player.TrySpend($"Cars_{offer.Id}"))
        {
            var discount = $"CarsDiscount_{offer.Id}";
            var won = player.InstanceOf(discount) is { } instance ? player.State.Items[instance].Uses ?? 0 : 0;
            // The cast keeps the division from dropping the fraction, and the cap keeps the price
            // from falling below zero. If four discounts were the most, one would make a price of
            // 1000 into 750, and four or more would make the car free.
            var share = Math.Min(1, won / (float)player.Tables.Services.MostDiscounts);
            player.Pay(offer.Price.currency, (int)MathF.Round(offer.Price.amount * (1 - share)));
            for (var i = 0; i < ServicePrices.DiscountsSpent(won); i++) player.TrySpend(discount);
        }
        // The game takes this answer as it is, and not as JSON.
        return new Reply(player.AddCar(offer.Id));
    }

    private static Reply Sell(Player player, string instance)
    {
        if (!player.Origin(player.OwnCar(instance)).CanBeSold()) throw new Refusal("This car was a present and can't be sold.");
        // Counts ordinary cars only, before the sale: somebody with three cars of which one is
        // ordinary is refused as well.
        if (player.State.Cars.Values.Count(car => player.Origin(car).IsOrdinary()) < 2) throw new Refusal("This is your last car.");
        // The price is asked for while the player still has the car, so this has to stay ahead of
        // the removal.
        player.Give(Currency.SL, player.SalePrice(instance));
        player.RemoveCar(instance);
        return Reply.Done;
    }

    /// <summary>Oil and tyres only wear here: a higher level than the one they have changes nothing.</summary>
    private static float Lower(float level, float wanted) => wanted >= 0 ? Math.Min(level, wanted) : throw new Refusal("Less than empty can't be.");

    /// <summary>Renews oil or tyres, for silver or for an advert. Adverts pay once a day for each of the two.</summary>
    private static Reply Serve(Player player, Purchase service, int kind, int price, Action<Car> fix)
    {
        var (car, state) = (player.OwnCar(service.id), player.State);
        if (service.c == Currency.SL) player.Pay(Currency.SL, price);
        else if (service.c != Currency.RV) throw new Refusal("This isn't sold for that.");
        else
        {
            // The day runs from the advert that opened it, not from midnight, and both kinds share
            // it. With oil at 10:00 and tyres at 15:00, both are open again at 10:00 the next day.
            if (player.Since(state.AdvertService).TotalDays >= 1) (state.AdvertService, state.AdvertServices) = (player.Now, [0, 0]);
            if (state.AdvertServices[kind] != 0) throw new Refusal("The next advert pays tomorrow.");
            player.PayByAdvert(kind == Oil ? AdvertPlacement.Oil : AdvertPlacement.Tires);
            state.AdvertServices[kind] = 1;
        }
        // Reached only once silver or an advert has paid.
        fix(car);
        return Reply.Of(player.Adverts);
    }

    private static Reply AddDamage(Player player, string instance)
    {
        var damages = player.OwnCar(instance).Damages;
        // Leaves out what is broken already, so this never adds the same damage twice and the
        // choice shrinks until nothing is left to break.
        var possible = Enum.GetValues<EngineDamage>().Select(damage => (int)damage).Except(damages).ToArray();
        if (possible.Length == 0) throw new Refusal("Everything is broken already.");
        damages.Add(possible[Random.Shared.Next(possible.Length)]);
        return Reply.Of(damages[^1]);
    }

    /// <param name="json">A list of numbers.</param>
    /// <param name="most">How many there may be.</param>
    private static float[] Numbers(string json, int most)
    {
        var numbers = Read<float[]>(json);
        // Finiteness matters because `Math.Clamp` lets NaN through, and a number too large for a
        // float can be read as infinity.
        return numbers.Length <= most && numbers.All(float.IsFinite) ? numbers : throw new Refusal("These settings can't be read.");
    }
}

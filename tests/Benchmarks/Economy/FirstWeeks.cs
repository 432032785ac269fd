using Orvo.Contract;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Tests.Server.Backend;

namespace Orvo.Tests.Benchmarks.Economy;

/// <summary>
/// Plays a career by the server's own rules, an hour a day: whatever the game offers, at random, then service, cards, tasks and the rewards of day, career and race
/// pass. A player spends a part of his silver on looks, and buys each class's cheapest car as soon as the rest pays for it.
/// </summary>
internal sealed class FirstWeeks
{
    public const string Card = "first card", SecondCar = "second car", Place = "fourth place";

    // Looks is the part of his silver that he spends on them.
    private const float MinutesADay = 60, Looks = 0.15f;
    /// <summary>Days after which a career is followed no further. With an hour a day these are also its hours.</summary>
    private const int Longest = 80;
    /// <summary>Hours after which a player's possessions are counted: the first evening, and two weeks.</summary>
    private static readonly int[] Stocktakings = [2, 14];
    /// <summary>Luck differs, so the figures are averages over this many players.</summary>
    private const int Players = 12;
    private const string Name = "Sim", FirstCar = "HALVREN_PIM";

    private readonly Bench bench = new();
    private readonly Random random;
    private readonly Driver driver;
    private readonly Earning[] earnings;
    private readonly Dictionary<string, double> reached = [], owned = [];
    private readonly Queue<(string Name, CarOffer Car)> wishes;
    private readonly Queue<TuningOffer> parts;
    private double minutes, forLooks;
    private string car;

    private FirstWeeks(Driver driver, bool isAlone, int seed)
    {
        (this.driver, random) = (driver, new(seed));
        earnings = [.. Earning.AllFor(driver).Where(earning => !isAlone || earning.People == 1)];
        wishes = new([(SecondCar, Cheapest("D")), .. "CBAS".Select(static letter => ($"car of class {letter}", Cheapest(letter.ToString())))]);
        parts = new(Tables.TuningItems.Values.Where(static part => part.Car == null && part.Price is { currency: Currency.SL, amount: > 0 })
            .Where(static part => !Tables.Prizes.Contains(part.Id) && !Array.Exists(Tables.RacePass.Seasons, season => season.HasPrize(part.Id)))
            .OrderBy(static part => part.Price.amount));
        // The server lets a player earn less in the time that he drives alone. Null means that he is never alone.
        bench.Driven = isAlone ? TimeSpan.Zero : null;
        bench.Add(Name, silver: 0, gold: 0);
        bench.Run(Name, "sh/user/checkUserEmpty");
        car = bench.BuyCar(Name, FirstCar);
        Learn();
    }

    private static EconomyTables Tables => Bench.Tables;

    /// <summary>Hours of play until each goal, the first reached first, and what is owned after two and after fourteen.</summary>
    public static (Dictionary<string, double> Hours, Dictionary<string, double> Owned) Play(Driver driver, bool isAlone)
    {
        var players = Enumerable.Range(0, Players).AsParallel().Select(seed => new FirstWeeks(driver, isAlone, seed)).ToArray();
        players.AsParallel().ForAll(static player => player.Play());
        return (Average(players.SelectMany(static player => player.reached)).OrderBy(static goal => goal.Value).ToDictionary(), Average(players.SelectMany(static player => player.owned)).ToDictionary());

        static IEnumerable<KeyValuePair<string, double>> Average(IEnumerable<KeyValuePair<string, double>> figures) =>
            figures.GroupBy(static figure => figure.Key, static figure => figure.Value).Select(static figure => KeyValuePair.Create(figure.Key, figure.Average()));
    }

    private void Play()
    {
        for (var day = 1; wishes.Count > 0 && day <= Longest; day++)
        {
            bench.Run(Name, "sh/dailyReward/takeReward");
            bench.Run(Name, "sh/user/dailySpin", new { f = true, c = "SL" });
            while (minutes < day * MinutesADay)
            {
                Earn();
                Learn();
                Collect();
                Serve();
                Spend();
                foreach (var hours in Stocktakings.Where(hours => minutes >= hours * 60 && !owned.ContainsKey($"{hours} h level"))) TakeStock(hours);
            }
            DoTasks();
            bench.Now = bench.Now.Date.AddDays(1).AddHours(18);
        }
    }

    private void TakeStock(int hours)
    {
        var state = bench[Name];
        Write("level", state.Career.GetCurrentLevel(Tables.Career.freeRewards) + 1);
        Write("cars", state.Cars.Count);
        Write("places", state.Capacity);
        Write("good cards", state.Items.Values.Count(static item => item.Card is { Rarity: > Rarity.Common }));
        Write("parts", state.Items.Values.Count(static item => Tables.TuningItems.TryGetValue(item.Id, out var part) && part.Price.amount > 0));
        Write("silver", Money(Currency.SL));
        Write("gold", Money(Currency.GL));

        void Write(string what, double amount) => owned[$"{hours} h {what}"] = amount;
    }

    // Draws the kind first, so that a mode with many maps and routes is played no more often than others.
    private void Earn()
    {
        var level = bench[Name].Career.GetCurrentLevel(Tables.Career.freeRewards) + 1;
        var open = earnings.Where(earning => earning.Level <= level).GroupBy(static earning => earning.Name).ToArray();
        var kind = open[random.Next(open.Length)].ToArray();
        var earned = kind[random.Next(kind.Length)];
        minutes += earned.Minutes;
        bench.Now = bench.Now.AddMinutes(earned.Minutes);
        Earn(Currency.SL, earned.Silver);
        Earn(Currency.CP, earned.CasePoints);
        if (bench.Get<int>(Name, "sh/c/addExp", new { val = earned.Experience }) < earned.Experience) throw Unpaid($"{earned.Experience} experience");
        bench.Run(Name, "sh/battlePass/earnEP", new { v = earned.PassPoints });
        forLooks += earned.Silver * Looks;
        Wear(earned.Minutes);
    }

    private void Earn(Currency currency, int amount)
    {
        var before = Money(currency);
        if (bench.Get<int>(Name, "sh/user/addCurrency", new { c = currency.ToString(), a = amount }) < before + amount) throw Unpaid($"{amount} {currency}");
    }

    private InvalidOperationException Unpaid(string what) => new($"The server doubts the {driver.Name} driver after {minutes / 60:0.0} h: {what}.");

    private void Wear(float minutesDriven)
    {
        // What a minute at 90 km/h takes of oil and tyres, as Tacom counts it. New ones are at 1.
        const float PerMinute = 0.0033f;
        bench.Run(Name, "sh/car/reduceOil", new { id = car, v = Math.Max(0, bench[Name].Cars[car].Oil - PerMinute * minutesDriven) });
        bench.Run(Name, "sh/car/reduceTires", new { id = car, v = Math.Max(0, bench[Name].Cars[car].Tires - PerMinute * minutesDriven) });
    }

    private void Serve()
    {
        const float Worn = 0.3f;
        if (bench[Name].Cars[car].Oil < Worn) bench.Run(Name, "sh/car/fixOil", new { id = car, c = "SL" });
        if (bench[Name].Cars[car].Tires < Worn) bench.Run(Name, "sh/car/fixTires", new { id = car, c = "SL" });
    }

    /// <summary>A newcomer follows his lessons, one after each thing that he has played, and pays for what they ask him to buy.</summary>
    private void Learn()
    {
        var tasks = bench.Get<Contract.Tasks.Task[]>(Name, "sh/task/getTasks");
        // Lessons are the tasks that no draw ever brings. The one about cards waits until the player has fitted one.
        var lesson = Array.FindIndex(tasks, task => task is { chance: 0, Claimed: not true } && (task.Id != "task_55" || reached.ContainsKey(Card)));
        if (lesson < 0) return;
        // One lesson asks for the balancing stand, another for a tuning part.
        if (tasks[lesson].Id == "task_67" && !bench.Run(Name, "sh/gar/buyExt", (int)GarageExtension.BalancingStand).Done) return;
        if (tasks[lesson].Id == "task_89") bench.BuyPart(Name, parts.Dequeue().Id);
        Finish(tasks, lesson);
    }

    private void DoTasks()
    {
        var tasks = bench.Get<Contract.Tasks.Task[]>(Name, "sh/task/getTasks");
        for (var slot = 0; slot < Math.Min(tasks.Length, driver.Tasks); slot++) Finish(tasks, slot);
    }

    private void Finish(Contract.Tasks.Task[] tasks, int slot)
    {
        bench.Run(Name, "sh/task/setProgress", new { d = slot, v = tasks[slot].Goal });
        if (tasks[slot].Claimed != true && bench.Run(Name, "sh/task/claimReward", new { d = slot }) is { Done: false, Note: var reason }) throw Unpaid($"a task, {reason}");
    }

    private void Collect()
    {
        var career = bench[Name].Career;
        for (var level = career.freeRewardsReceived.Count; level <= career.GetCurrentLevel(Tables.Career.freeRewards); level++)
            if (bench.Run(Name, "sh/c/getR", new { lvl = level, free = true }) is { Done: false, Note: var reason }) throw Unpaid($"level {level + 1}, {reason}");
        var pass = bench.Get<BattlePassStatus>(Name, "sh/battlePass/getStatus");
        var steps = Tables.RacePass.Current(bench.Now)!.targetEP.Count(target => target <= Money(Currency.EP));
        for (var award = pass.freeAwardsRecieved.Count; award < steps; award++) bench.Run(Name, "sh/battlePass/takeAward", new { free = true, index = award });
    }

    private void Spend()
    {
        Fit(ChestRarity.Rare, Currency.RK);
        Fit(reached.ContainsKey(Card) ? ChestRarity.Rare : ChestRarity.Common, Currency.CP);
        if (bench.Run(Name, "sh/gar/buyCap").Done && bench[Name].Capacity == 4) reached[Place] = minutes / 60;
        if (parts.TryPeek(out var part) && forLooks >= part.Price.amount && Money(Currency.SL) >= part.Price.amount)
        {
            bench.BuyPart(Name, parts.Dequeue().Id);
            forLooks -= part.Price.amount;
        }
        while (wishes.TryPeek(out var wish))
        {
            // When the garage is full, an old car is sold to pay for part of the new one.
            var old = bench[Name].Cars.Count == bench[Name].Capacity ? bench[Name].Cars.Keys.First(owned => owned != car) : null;
            if (Money(Currency.SL) + (old == null ? 0 : bench.As(Name).SalePrice(old)) < wish.Car.SL) break;
            if (old != null) bench.Run(Name, "sh/car/sell", new { id = old });
            car = bench.BuyCar(Name, wish.Car.Id);
            reached[wish.Name] = minutes / 60;
            wishes.Dequeue();
        }
    }

    /// <summary>Opens a chest, fits the cards that are better than those of the car and sells the others.</summary>
    private void Fit(ChestRarity rarity, Currency currency)
    {
        var (done, data, _) = bench.Run(Name, "sh/shop/bChest", new { r = rarity.ToString(), c = currency.ToString(), id = bench[Name].Cars[car].Model });
        if (!done) return;
        foreach (var found in ContractJson.Read<ItemInstance[]>(data)!.Select(static card => card.ItemInstanceId))
        {
            var item = bench[Name].Items[found];
            var (fitted, other) = bench.As(Name).Installed(car).First(place => place.Value.Id == item.Id);
            var isBetter = item.Card!.Stats > other.Card!.Stats;
            if (isBetter) bench.Run(Name, "sh/car/equipDetail", new { cid = car, did = found });
            bench.Run(Name, "sh/car/sellPackDetail", new { ids = (string[])[isBetter ? fitted : found] });
            if (isBetter) reached.TryAdd(Card, minutes / 60);
        }
        var player = bench.As(Name);
        var rating = Tacom.CalculateRateStatic([.. player.Installed(car).Select(place => player.Show(place.Key).GetItemSettings()!)]);
        if (CarClasses.Of(rating) is > CarClass.D and var better) reached.TryAdd($"class {better} by cards", minutes / 60);
    }

    private int Money(Currency currency) => bench[Name].Money.GetValueOrDefault(currency);

    private static CarOffer Cheapest(string carClass) => Tables.Models.Where(model => model.Class == carClass && model.Id != FirstCar)
        .Select(static model => Tables.Car(model.Id)!).Where(static offer => offer.SL > 0).MinBy(static offer => offer.SL)!;
}

using Orvo.Contract;

namespace Orvo.Tests.Server.Backend;

/// <summary>
/// Plays a career by the real rules, session after session: races, service, chests, tasks, daily rewards and career rewards. A player
/// spends a part of his silver on looks, and buys each class's cheapest car as soon as the rest pays for it.
/// </summary>
internal static class EconomySimulation
{
    public static readonly Style Casual = new(MinutesPerDay: 60, MinutesPerRace: 6, Places: [2, 3, 4, 5, 6], Medal: 0.3f, TasksPerDay: 2, Looks: 0.15f);
    public static readonly Style Keen = new(MinutesPerDay: 150, MinutesPerRace: 4.5f, Places: [0, 1, 1, 2, 3], Medal: 0.8f, TasksPerDay: 3, Looks: 0.1f);

    /// <summary>Luck differs: figures are the average of so many players.</summary>
    private const int Careers = 3;

    /// <summary>How somebody plays: his usual places in a room of eight, his chance of a medal, and the share of silver that goes into tuning.</summary>
    public sealed record Style(float MinutesPerDay, float MinutesPerRace, int[] Places, float Medal, int TasksPerDay, float Looks);

    /// <summary>Hours of play until the first new car, until a car of each class, and until the car that only gold buys.</summary>
    public static Dictionary<string, double> Play(Style style) => Enumerable.Range(0, Careers).AsParallel().Select(seed => Play(style, seed))
        .SelectMany(career => career).GroupBy(entry => entry.Key, entry => entry.Value).OrderBy(step => step.Average())
        .ToDictionary(step => step.Key, step => step.Average());

    private static Dictionary<string, double> Play(Style style, int seed)
    {
        var (bench, random, hours) = (new Bench(), new Random(seed), new Dictionary<string, double>());
        var tables = Bench.Tables;
        var player = bench.Add("Sim", silver: 0, gold: 0);
        bench.Run(player, "sh/user/checkUserEmpty");
        var car = bench.BuyCar(player, "HALVREN_PIM");

        var wishes = new Queue<(string Name, CarOffer Car)>(
        [
            ("new car", Cheapest("D", except: "HALVREN_PIM")), ("C", Cheapest("C")), ("B", Cheapest("B")), ("A", Cheapest("A")), ("S", Cheapest("S")),
        ]);
        var golden = Array.Find(tables.Cars, offer => offer.GL > 0)!;
        var parts = new Queue<TuningOffer>(tables.TuningItems.Values
            .Where(part => part.Car == null && part.Price is { currency: Currency.SL, amount: > 0 })
            .Where(part => !tables.Prizes.Contains(part.Id) && !Array.Exists(tables.RacePass.Seasons, season => season.Keeps(part.Id)))
            .OrderBy(part => part.Price.amount));
        var (played, forLooks) = (0.0, 0f);
        while ((wishes.Count > 0 || !hours.ContainsKey("gold")) && played < 200)
        {
            bench.Run(player, "sh/dailyReward/takeReward");
            bench.Run(player, "sh/user/dailySpin", new { f = true, c = "SL" });
            for (var minutes = 0f; minutes < style.MinutesPerDay; minutes += style.MinutesPerRace)
            {
                played += style.MinutesPerRace / 60;
                bench.Now = bench.Now.AddMinutes(style.MinutesPerRace);
                Race();
                Shop();
            }
            Tasks();
            bench.Now = bench.Now.Date.AddDays(1).AddHours(18);
        }
        return hours;

        void Race()
        {
            var place = style.Places[random.Next(style.Places.Length)];
            bench.Run(player, "sh/user/addCurrency", new { c = "SL", a = tables.Matches.Silver[place] });
            forLooks += tables.Matches.Silver[place] * style.Looks;
            var medal = random.NextSingle() < style.Medal ? 1 : 0;
            bench.Run(player, "sh/user/addCurrency", new { c = "CP", a = tables.Matches.CasePoints[place] + medal * tables.Matches.MedalCasePoints[1] });
            bench.Run(player, "sh/c/addExp", new { val = tables.Matches.Experience[place] + medal * tables.Matches.MedalExperience[1] });
            bench.Run(player, "sh/battlePass/earnEP", new { v = tables.Matches.PassPoints[place] + medal * tables.Matches.MedalPassPoints[1] });
            var (oil, tires) = (bench[player].Cars[car].Oil, bench[player].Cars[car].Tires);
            foreach (var (wear, fix, state) in new[] { ("sh/car/reduceOil", "sh/car/fixOil", oil), ("sh/car/reduceTires", "sh/car/fixTires", tires) })
            {
                bench.Run(player, wear, new { id = car, v = Math.Max(0, state - 0.12f) });
                if (state < 0.3f) bench.Run(player, fix, new { id = car, c = "SL" });
            }
            var career = bench[player].Career;
            for (var level = career.freeRewardsReceived.Count; level <= career.GetCurrentLevel(tables.Career.freeRewards); level++)
                bench.Run(player, "sh/c/getR", new { lvl = level, free = true });
        }

        void Shop()
        {
            if (parts.TryPeek(out var part) && forLooks >= part.Price.amount && bench[player].Money[Currency.SL] >= part.Price.amount)
            {
                bench.BuyPart(player, parts.Dequeue().Id);
                forLooks -= part.Price.amount;
            }
            if (bench[player].Money.GetValueOrDefault(Currency.CP) >= tables.Chests.Chests[(int)ChestRarity.Rare].Prices[Currency.CP])
            {
                var cards = bench.Get<ItemInstance[]>(player, "sh/shop/bChest", new { r = "Rare", c = "CP", id = bench[player].Cars[car].Model });
                bench.Run(player, "sh/car/sellPackDetail", new { ids = cards.Select(card => card.ItemInstanceId) });
            }

            while (wishes.TryPeek(out var wish) && bench[player].Money.GetValueOrDefault(Currency.SL) >= wish.Car.SL)
            {
                if (bench[player].Cars.Count == bench[player].Capacity && !bench.Run(player, "sh/gar/buyCap").Done)
                    bench.Run(player, "sh/car/sell", new { id = bench[player].Cars.Keys.First(owned => owned != car) });
                var newCar = bench.BuyCar(player, wish.Car.Id);
                car = newCar;
                hours[wish.Name] = played;
                wishes.Dequeue();
            }
            if (bench[player].Money.GetValueOrDefault(Currency.GL) >= golden.GL) hours.TryAdd("gold", played);
        }

        void Tasks()
        {
            var tasks = bench.Get<Contract.Tasks.Task[]>(player, "sh/task/getTasks");
            for (var slot = 0; slot < Math.Min(tasks.Length, style.TasksPerDay); slot++)
            {
                bench.Run(player, "sh/task/setProgress", new { d = slot, v = tasks[slot].Goal });
                bench.Run(player, "sh/task/claimReward", new { d = slot });
            }
            var pass = bench.Get<BattlePassStatus>(player, "sh/battlePass/getStatus");
            var steps = tables.RacePass.Current(bench.Now)!.targetEP.Count(target => target <= bench[player].Money.GetValueOrDefault(Currency.EP));
            for (var award = pass.freeAwardsRecieved.Count; award < steps; award++)
                bench.Run(player, "sh/battlePass/takeAward", new { free = true, index = award });
        }

        CarOffer Cheapest(string carClass, string? except = null) => tables.Models.Where(model => model.Class == carClass && model.Id != except)
            .Select(model => tables.Car(model.Id)!).Where(offer => offer.SL > 0).MinBy(offer => offer.SL)!;
    }
}

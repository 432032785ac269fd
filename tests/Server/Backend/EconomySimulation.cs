using Orvo.Contract;

namespace Orvo.Tests.Server.Backend;

/// <summary>
/// Plays a career by the real rules, session after session: races, service, tasks, daily rewards and career rewards. A player buys
/// each class's cheapest car for silver as soon as he can.
/// </summary>
internal static class EconomySimulation
{
    public static readonly Style Casual = new(MinutesPerDay: 60, MinutesPerRace: 6, Places: [2, 3, 4, 5, 6], Medal: 0.3f, TasksPerDay: 2);
    public static readonly Style Keen = new(MinutesPerDay: 150, MinutesPerRace: 4.5f, Places: [0, 1, 1, 2, 3], Medal: 0.8f, TasksPerDay: 3);

    /// <summary>How somebody plays: his usual places in a room of eight, and his chance of a medal.</summary>
    public sealed record Style(float MinutesPerDay, float MinutesPerRace, int[] Places, float Medal, int TasksPerDay);

    /// <summary>Hours of play until the first new car, and until a car of each class.</summary>
    public static Dictionary<string, double> Play(Style style)
    {
        var (bench, random, hours) = (new Bench(), new Random(7), new Dictionary<string, double>());
        var tables = Bench.Tables;
        var player = bench.Add("Sim", silver: 0, gold: 0);
        bench.Run(player, "sh/user/checkUserEmpty");
        var car = bench.BuyCar(player, "HALVREN_PIM");

        var wishes = new Queue<(string Name, CarOffer Car)>(
        [
            ("new car", Cheapest("D", except: "HALVREN_PIM")), ("C", Cheapest("C")), ("B", Cheapest("B")), ("A", Cheapest("A")), ("S", Cheapest("S")),
        ]);
        double played = 0;
        while (wishes.Count > 0 && played < 500)
        {
            bench.Run(player, "sh/dailyReward/takeReward");
            bench.Run(player, "sh/user/dailySpin", new { f = true, c = "SL" });
            for (var minutes = 0f; minutes < style.MinutesPerDay && wishes.Count > 0; minutes += style.MinutesPerRace)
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
            bench.Run(player, "sh/user/addCurrency", new { c = "CP", a = tables.Matches.CasePoints[place] + (random.NextSingle() < style.Medal ? tables.Matches.MedalCasePoints[1] : 0) });
            bench.Run(player, "sh/c/addExp", new { val = tables.Matches.Experience[place] + (random.NextSingle() < style.Medal ? tables.Matches.MedalExperience[1] : 0) });
            foreach (var (wear, fix, state) in new[] { ("sh/car/reduceOil", "sh/car/fixOil", bench[player].Cars[car].Oil), ("sh/car/reduceTires", "sh/car/fixTires", bench[player].Cars[car].Tires) })
            {
                bench.Run(player, wear, new { id = car, v = Math.Max(0, state - 0.12f) });
                if (state < 0.3f) bench.Run(player, fix, new { id = car, c = "SL" });
            }
            for (var level = bench[player].Career.freeRewardsReceived.Count; bench.Run(player, "sh/c/getR", new { lvl = level, free = true }).Done; level++) { }
        }

        void Shop()
        {
            while (wishes.TryPeek(out var wish) && bench[player].Money.GetValueOrDefault(Currency.SL) >= wish.Car.SL)
            {
                if (bench[player].Cars.Count == bench[player].Capacity && !bench.Run(player, "sh/gar/buyCap").Done)
                    bench.Run(player, "sh/car/sell", new { id = bench[player].Cars.Keys.First(owned => owned != car) });
                var newCar = bench.BuyCar(player, wish.Car.Id);
                car = newCar;
                hours[wish.Name] = played;
                wishes.Dequeue();
            }
        }

        void Tasks()
        {
            var tasks = bench.Get<Contract.Tasks.Task[]>(player, "sh/task/getTasks");
            for (var slot = 0; slot < Math.Min(tasks.Length, style.TasksPerDay); slot++)
            {
                bench.Run(player, "sh/task/setProgress", new { d = slot, v = tasks[slot].Goal });
                bench.Run(player, "sh/task/claimReward", new { d = slot });
            }
        }

        CarOffer Cheapest(string carClass, string? except = null) => tables.Models.Where(model => model.Class == carClass && model.Id != except)
            .Select(model => tables.Car(model.Id)!).Where(offer => offer.SL > 0).MinBy(offer => offer.SL)!;
    }
}

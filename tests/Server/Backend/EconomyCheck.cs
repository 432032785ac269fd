/*
 * Walks through the economy's tables and gathers a sentence for each thing that doesn't fit, so an
 * empty list means that nothing was found. Find runs the six passes on one object, and they share
 * two collections: problems, which Expect fills, and rewards, the ids that Reward has seen handed
 * out. Prizes reads that second set and must therefore run after Progress and Luck, which fill it;
 * run earlier, it would report prizes that do exist. References are mostly followed through
 * Exists, which picks the table to search by the kind of reward.
 */
using Orvo.Contract;
using Orvo.Contract.Social;

namespace Orvo.Tests.Server.Backend;

/// <summary>Finds in the economy's tables what a designer fears: ids that lead nowhere, things without a price, rewards out of reach.</summary>
internal sealed class EconomyCheck
{
    /// <summary>
    /// The pace that the hourly limits in Money must leave room for; raising it demands higher
    /// limits or smaller rewards for a win.
    /// </summary>
    private const int WinsPerHour = 15;

    private readonly EconomyTables tables;
    private readonly List<string> problems = [];
    private readonly HashSet<string> rewards = [];

    private EconomyCheck(EconomyTables tables) => this.tables = tables;

    public static IReadOnlyList<string> Find(EconomyTables tables)
    {
        var check = new EconomyCheck(tables);
        check.Cars();
        check.Packs();
        check.Progress();
        check.Luck();
        check.Money();
        check.Prizes();
        return check.problems;
    }

    private void Cars()
    {
        foreach (var model in tables.Models)
        {
            var car = tables.Car(model.Id);
            Expect(car is { IsForSale: true }, $"{model.Id} has no price");
            // A missing car passes this pattern, since null has no prices; the checks before and
            // after it report the car.
            Expect(car is not { SL: > 0, GL: > 0 }, $"{model.Id} has two prices: the game would ask for both");
            Expect(car?.Card.Length == 4, $"{model.Id}: a stock card has four stats");
            if (car?.Card.Length == 4)
                Expect(ClassOf(car.Card) == model.Class, $"{model.Id} is called {model.Class}, and its stock cards make it {ClassOf(car.Card)}");
        }
        // The way back: the loop above finds models that aren't sold, this one finds sold cars
        // that have no model.
        foreach (var car in tables.Cars) Expect(tables.Models.Any(model => model.Id == car.Id), $"{car.Id} is sold, but no such car exists");
        // Each entry gets a table of its own, so that IsNew's own rule decides and an entry that
        // matches nothing can't hide behind the others.
        foreach (var part in tables.Tuning.New)
            Expect(tables.TuningItems.Values.Any(new TuningTable { New = [part] }.IsNew), $"tuning: the new {part} doesn't exist");
        foreach (var item in tables.TuningItems.Values.Where(item => item.Price.amount == 0))
            Expect(item.Id.EndsWith("_0", StringComparison.Ordinal), $"{item.Id} costs nothing, though it isn't a stock part");
        // Goes through the enumeration and not the price table, so a newly added value without a
        // price is noticed.
        foreach (var tool in Enum.GetValues<GarageExtension>()) Expect(tables.Services.Extensions.ContainsKey(tool), $"{tool} has no price");
        foreach (var paint in Enum.GetValues<PaintType>()) Expect(tables.Services.Paints.ContainsKey(paint), $"{paint} paint has no price");
    }

    /// <summary>The letter that the game shows for a car with nine such cards, by the formula in CardStats.</summary>
    private static string ClassOf(int[] card) => (9 * (card[0] + 0.5 * card[1] + 0.2 * card[2] + 0.5 * card[3]) * 0.5 / 0.7) switch
    {
        <= 100 => "D",
        <= 200 => "C",
        <= 350 => "B",
        <= 500 => "A",
        _ => "S",
    };

    private void Packs()
    {
        foreach (var pack in tables.Packs)
        {
            var model = pack.GetCarId();
            Expect(tables.Car(model) != null, $"pack {pack.id}: no such car");
            // Takes two characters off the end and compares the rest in capitals: "halvren_pim_3"
            // gives HALVREN_PIM, but "halvren_pim_12" leaves HALVREN_PIM_ and fails. The length is
            // tested first because the cut would throw on a single character.
            Expect(pack.id.Length > 2 && pack.id[..^2].ToUpperInvariant() == model, $"pack {pack.id}: its number needs one digit");
            Expect(pack.cardsData is { Length: 9 } && pack.cardsData.All(card => Enum.IsDefined((DetailPerk)card.perk)), $"pack {pack.id}: nine proper cards");
            var tuning = pack.tuning!;
            // A place without a part is null and is skipped. A part whose Car is null fits any
            // model; one made for another model is reported just like one that doesn't exist.
            foreach (var part in new[]
            {
                tuning.bodyKit, tuning.bodyFront, tuning.bodyBack, tuning.bodySide, tuning.frontWings, tuning.rearWings, tuning.roof, tuning.accessory,
                tuning.spoiler, tuning.headLights, tuning.rearLights, tuning.mirrors, tuning.bodyHood?.id, tuning.discs?.front.id, tuning.discs?.rear.id,
                tuning.tires?.front.id, tuning.tires?.rear.id, tuning.texture?.id, tuning.vinyl1?.id, tuning.vinyl2?.id,
            })
                if (part != null) Expect(tables.TuningItems.TryGetValue(part, out var item) && (item.Car ?? model) == model, $"pack {pack.id}: no part {part}");
            // Any source will do here, whatever its group; whether the group fits the source is
            // tested in the last loop. Packs for skill tests need no source.
            Expect(pack.group == CarPackData.CarPackGroup.SkillTests || GivenPacks().Any(given => given.Pack == pack.id), $"pack {pack.id} can't be had anywhere");
        }
        foreach (var product in tables.Products)
        {
            Expect(product.Price > 0, $"{product.Id} has no price");
            Expect(product.Currencies.Length + product.Items.Length > 0 || product.CarPack != null, $"{product.Id} is empty");
        }
        foreach (var (pack, group) in GivenPacks())
        {
            Expect(tables.Pack(pack) != null, $"no pack {pack}");
            Expect(tables.Pack(pack)?.group == group, $"pack {pack} is given as {group}");
        }
    }

    private void Progress()
    {
        Expect(tables.Career.freeRewards.Count == 100 && tables.Career.premiumRewards.Count == 100, "a career has 100 levels");
        foreach (var level in tables.Career.freeRewards)
            Expect(level.levelUpPrice > 0 && level.rewards.Length > 0, $"career level {level.id}: no price or no reward");
        // The start of carId decides what is opened: after "car-" it must be a car that is for
        // sale, otherwise a part for the avatar.
        foreach (var opened in tables.Career.freeRewards.Concat(tables.Career.premiumRewards).Where(static level => level.Opens != null))
            Expect(Exists(opened.carId!.StartsWith("car-", StringComparison.Ordinal) ? "Discount" : "SkinPart", opened.Opens!), $"career: there is no {opened.carId}");

        foreach (var season in tables.RacePass.Seasons)
        {
            var steps = season.targetEP.Count;
            Expect(steps == season.freeAwards.Count && steps == season.premiumAwards.Count, "race pass: each step has two awards");
            // With 100 points a day over 28 days, for example, no step may ask for more than
            // 2,800.
            Expect(season.targetEP.Max() <= tables.RacePass.DailyPoints * tables.RacePass.Days, "race pass: the last award is out of reach");
            // Compares the steps with their sorted copy, so two equal neighbours pass and only a
            // step back is reported.
            Expect(season.targetEP.SequenceEqual(season.targetEP.Order()), "race pass: steps out of order");
            foreach (var award in season.freeAwards.Concat(season.premiumAwards)) Reward($"race pass {award.value}", award.type.ToString(), award.value);
        }
        foreach (var season in tables.Events)
        {
            var levels = season.Pass.LevelTable!.Levels;
            Expect(levels.SequenceEqual(levels.OrderBy(level => level.TargetPoints)), $"{season.Pass.Event}: levels out of order");
            Expect(season.Pass.LastLevelPoints <= season.Pass.DailyPointsLimit * season.Days, $"{season.Pass.Event}: the last level is out of reach");
            foreach (var reward in levels.SelectMany(level => level.Rewards)) Reward(season.Pass.Event.ToString(), reward);
        }
        foreach (var pool in tables.Tasks.Pool)
            Expect(pool.Length > 3 && pool.All(task => task.chance > 0 && task.Rewards.Length > 0), "a task of the draw has no chance or reward");
        foreach (var id in tables.Tasks.InCompany) Expect(tables.Tasks.Pool.Any(pool => pool.Any(task => task.Id == id)), $"{id} is never drawn");
        foreach (var task in tables.Tasks.Pool.SelectMany(pool => pool).Concat(tables.Tasks.Learning))
            Expect(task.Goal > 0 && tables.Tasks.Feats.ContainsKey(task.Id), $"{task.Id} has no goal or counts nothing");
        // Tries midnight UTC of each day from 2026 to the end of 2030. Each day without an event
        // gets its own line, so a gap shows its full length.
        for (var day = new DateTime(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc); day.Year < 2031; day = day.AddDays(1))
            if (!tables.Events.Any(season => season.At(day).IsActive(day, out _))) Expect(false, $"no event runs on {day:yyyy-MM-dd}");
    }

    private void Luck()
    {
        // Puts half the sum of the legendary stats, rounded down, in all four places of a card.
        // For a value s the formula gives 9 × 2.2 × s × 0.5 / 0.7, about 14.14 × s: 35 makes 495
        // and stays an A, 36 makes 509 and is an S.
        Expect(ClassOf([.. Enumerable.Repeat(tables.Chests.Stats[(int)Rarity.Legendary].Sum() / 2, 4)]) == "S", "legendary cards don't make a car the best");
        // A card without a list of items adds nothing. Cars and their discounts are both looked up
        // as cars that are for sale.
        foreach (var card in tables.Rewards.Spin.cards)
            foreach (var item in card.items ?? [])
                Reward("daily spin", card.type is CardType.Cars or CardType.CarsDiscount ? "Discount" : card.type.ToString(), item.id);
        foreach (var roulette in tables.Roulettes.roulettes)
        {
            Expect(roulette.prices.Count == roulette.slots.Count, $"roulette {roulette.id}: a price for each spin");
            // The chances are fractions whose sum may miss 100 by a rounding error, hence the
            // small tolerance.
            Expect(Math.Abs(roulette.slots.Sum(slot => slot.chance) - 100) < 0.01, $"roulette {roulette.id}: the chances don't sum to 100");
            foreach (var slot in roulette.slots) Reward($"roulette {roulette.id}", slot.reward);
        }
        foreach (var (collection, reward) in tables.Collections) Reward(collection, reward);
        foreach (var reward in tables.Rewards.Daily) Reward("daily reward", reward.type.ToString(), reward.id);
        foreach (var level in tables.Rewards.PurchaseTotal)
            foreach (var reward in level.rewards) Reward("purchase total", reward.type.ToString(), reward.rewardValue);
        foreach (var part in tables.Rewards.Clicker.rewardsForMaxLevel.Concat(tables.Rewards.EventSet)) Reward("avatar", "SkinPart", part);
    }

    /// <summary>Nothing may bring more than it costs, or players would do nothing else.</summary>
    private void Money()
    {
        var rates = tables.Services.Details;
        // Adds what the car brings to what nine stock cards of the lowest rarity index bring, and
        // wants less than 70% of the price. For a car at 10,000 and a sellCarCoef of 1, the car
        // brings 5,000, so the nine cards together must stay under 2,000.
        foreach (var car in tables.Cars.Where(car => car.SL > 0))
            Expect(rates.sellCarCoef * (car.SL / 2) + 9 * rates.SalePrice(0, car.Card.Sum()) < car.SL * 0.7, $"{car.Id} sells too well");
        for (var rarity = 0; rarity < 4; rarity++)
            Expect(rates.detailRepairCoef[rarity] < 1, "a repair costs more than a new card");
        // A player who wins match after match at the highest VIP level must not be taken for a cheat.
        var (matches, bonus) = (tables.Matches, tables.Vip.Levels.Max(level => level.currencyCoef));
        // Each pair names a limit and the most that one win is taken to bring, the medal included
        // where one counts. With a bonus of 2 and 100 for a win, the limit must be at least 15 × 2
        // × 100 = 3,000 an hour. A missing limit compares as false and is reported too.
        foreach (var (earned, win) in new[]
        {
            ("SL", matches.Silver[0]), ("CP", matches.CasePoints[0] + matches.MedalCasePoints[0]),
            ("SP", matches.SpecialPoints[0] + matches.MedalSpecialPoints[0]),
            ("experience", matches.Experience[0] + matches.MedalExperience[0]),
        })
            Expect(matches.Limits.GetValueOrDefault(earned)?.PerHour >= WinsPerHour * bonus * win, $"{earned}: honest wins aren't believed");
    }

    /// <summary>Where packs come from. The game treats a car by its pack's group: some can't be sold, some bring their own place.</summary>
    private IEnumerable<(string Pack, CarPackData.CarPackGroup Group)> GivenPacks() =>
        Of(CarPackData.CarPackGroup.BattlePass, tables.RacePass.Seasons.SelectMany(season => season.freeAwards.Concat(season.premiumAwards))
            .Where(award => award.type == BattlePassAwardType.CarPack).Select(award => award.value))
        .Concat(Of(CarPackData.CarPackGroup.Event, tables.Events.SelectMany(season => season.Pass.LevelTable!.Levels).SelectMany(level => level.Rewards)
            .Where(reward => reward.Type == RewardType.CarPack).Select(reward => reward.Value)))
        .Concat(Of(CarPackData.CarPackGroup.RouletteNew, tables.Roulettes.roulettes.SelectMany(roulette => roulette.slots)
            .Where(slot => slot.reward.Type == RewardType.CarPack).Select(slot => slot.reward.Value)))
        .Concat(Of(CarPackData.CarPackGroup.DailyReward, tables.Rewards.Daily.Where(reward => reward.type == DailyRewardType.CarPack)
            .Select(reward => reward.id)))
        .Concat(Of(CarPackData.CarPackGroup.TotalDonate, tables.Rewards.PurchaseTotal.SelectMany(level => level.rewards)
            .Where(reward => reward.type == EventRewardType.CarPack).Select(reward => reward.rewardValue)))
        .Concat(Of(CarPackData.CarPackGroup.Shop, tables.Products.Select(product => product.CarPack).OfType<string>()))
        .Concat(Of(CarPackData.CarPackGroup.Clan, tables.Clans.LevelConfig.Levels.SelectMany(level => level.SubLevels).SelectMany(level => level.Accesses)
            .Where(access => access.Type == AccessType.Car).Select(access => access.Value!)))
        .Append((tables.Rewards.Membership.carPack, CarPackData.CarPackGroup.ClubMembership));

    private static IEnumerable<(string, CarPackData.CarPackGroup)> Of(CarPackData.CarPackGroup group, IEnumerable<string> packs) =>
        packs.Select(pack => (pack, group));

    private void Reward(string where, RewardDetail reward) => Reward(where, reward.Type.ToString(), reward.Value);

    /// <summary>What is not for sale must be a prize somewhere.</summary>
    private void Prizes()
    {
        var offers = tables.AvatarOffers;
        // Gives clothes the prefix that rewards carry, so "Hat_1" for men is sought as
        // "Male_Hat_1"; animations are sought by their bare id. Without the prefix, a prize for
        // one skin would pass for the other.
        foreach (var (item, id) in offers.animations.Select(static item => (item, item.id))
            .Concat(offers.maleItems.Select(static item => (item, "Male_" + item.id))).Concat(offers.femaleItems.Select(static item => (item, "Female_" + item.id))))
            Expect(item.receivingType == ReceivingType.Default || rewards.Contains(id), $"avatar: {id} is neither sold nor given");
    }

    private void Reward(string where, string kind, string id)
    {
        // Noted even if the check below fails, so a wrong id is reported where it is given and not
        // a second time by Prizes.
        rewards.Add(id);
        Expect(Exists(kind, id), $"{where}: there is no {kind} {id}");
    }

    /// <summary>
    /// Kinds without a table of their own are amounts and must be whole numbers above 0. A SkinPart
    /// needs its prefix, which is cut off before the search (5 characters for "Male_", 7 for
    /// "Female_"); without one it falls through to the last case, where a name is no number and so
    /// is reported.
    /// </summary>
    private bool Exists(string kind, string id) => kind switch
    {
        "Currency" => Enum.TryParse<Currency>(id, out _),
        "CarPack" => tables.Pack(id) != null,
        "Discount" => tables.Car(id) is { IsForSale: true },
        "Tuning" or "Item" => tables.TuningItems.ContainsKey(id),
        "Animation" => tables.AvatarOffers.animations.Exists(item => item.id == id),
        "SkinPart" when id.StartsWith("Male_", StringComparison.Ordinal) => tables.AvatarOffers.maleItems.Exists(item => item.id == id[5..]),
        "SkinPart" when id.StartsWith("Female_", StringComparison.Ordinal) => tables.AvatarOffers.femaleItems.Exists(item => item.id == id[7..]),
        _ => int.TryParse(id, out var amount) && amount > 0,
    };

    /// <summary>
    /// Collects and goes on, so one run shows all problems at once. The message is built before the
    /// call even when all is well, so its expressions must not throw on sound data or on a missing
    /// entry.
    /// </summary>
    private void Expect(bool fine, string problem)
    {
        if (!fine) problems.Add(problem);
    }
}

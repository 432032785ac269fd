using Orvo.Contract;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Backend.Players;

/// <summary>How a player begins, and his dealings with others: friends, gifts, reports and likes.</summary>
internal sealed partial class Player
{
    private const int KeptGifts = 200;
    private const int MostOpenGifts = 60;

    public static PlayerState Beginner(DateTime now, EconomyTables tables, string? country) => new()
    {
        Created = now,
        Country = country,
        Capacity = tables.Services.GarageCapacity,
        Avatar = new CustomizationPlayerData
        {
            samples = [0],
            maleItems = [.. tables.Avatar.PartsAtFirst(SkinType.Male)],
            femaleItems = [.. tables.Avatar.PartsAtFirst(SkinType.Female)],
            animations = [.. tables.Avatar.FirstAnimations],
        },
    };

    /// <summary>Money for the first car, once, and only for somebody who has no car yet.</summary>
    public Reply GiveStartMoney()
    {
        if (State.StartMoneyGiven || State.Cars.Count > 0) throw new Refusal("This player has begun already.");
        State.StartMoneyGiven = true;
        Give(Currency.SL, Tables.Services.StartSilver);
        return Reply.Done;
    }

    /// <summary>Back to the first day. Name, friends, likes, gifts, reports and bans stay, and so do passes that were paid for with real money.</summary>
    public void StartAnew()
    {
        var fresh = Beginner(State.Created, Tables, State.Country);
        fresh.Name = State.Name;
        fresh.Friends = State.Friends;
        fresh.Gifts = State.Gifts;
        fresh.Outbox = State.Outbox;
        fresh.Paid = State.Paid;
        fresh.PaidLevels = State.PaidLevels;
        fresh.Membership = State.Membership;
        // The club's car goes with the others, and a member is given it again.
        fresh.Membership.CarGranted = false;
        fresh.Subscriptions = State.Subscriptions;
        fresh.Popularity = State.Popularity;
        fresh.Career.premium = State.Career.premium;
        fresh.RacePass = new BattlePassStatus { id = State.RacePass.id, premium = State.RacePass.premium };
        (fresh.Event, fresh.EventStart) = (new UserEventDetail { Event = State.Event.Event, HasPremium = State.Event.HasPremium }, State.EventStart);
        foreach (var (instance, item) in State.Items)
            if (item.Class is TokenClass or NoAdverts) fresh.Items.Add(instance, item);
        fresh.Earned = State.Earned;
        // What is given once a day is given once, however often the player starts anew.
        (fresh.FreeSpin, fresh.AdvertSpin, fresh.DailyRewardTaken) = (State.FreeSpin, State.AdvertSpin, State.DailyRewardTaken);
        (fresh.AdvertChest, fresh.AdvertService, fresh.AdvertServices) = (State.AdvertChest, State.AdvertService, State.AdvertServices);
        (fresh.ReportsDay, fresh.ReportsToday) = (State.ReportsDay, State.ReportsToday);
        fresh.ReportedBy = State.ReportedBy;
        fresh.Bans = State.Bans;
        foreach (var statistic in State.Statistics.Keys)
        {
            fresh.Statistics[statistic] = 0;
            ChangedStatistics.Add(statistic);
        }
        State = fresh;
    }

    /// <summary>Each network with "true" or "false": whether its reward was taken.</summary>
    public string Subscriptions() => ContractJson.Write(
        Tables.Rewards.Subscriptions.Keys.ToDictionary(network => network, network => State.Subscriptions.Contains(network) ? "true" : "false"));

    /// <summary>Adds a friend, and tells whether he was not in the list before.</summary>
    public async Task<Reply> Befriend(string friend, int mostFriends)
    {
        if (friend == Id || !await people.Exists(friend)) throw new Refusal("There is no such player.");
        if (State.Friends.Contains(friend)) return Reply.Of(false);
        if (State.Friends.Count >= mostFriends) throw new Refusal($"A list of friends has {mostFriends} places.");
        State.Friends.Add(friend);
        return Reply.Of(true);
    }

    /// <summary>
    /// Whether another gift may wait: bought and not sent yet, or received and not unpacked. Cars can't be unpacked without a place in the garage, so
    /// they are counted by themselves and take no room from the other gifts.
    /// </summary>
    public bool HasRoomForGift(string product)
    {
        var isCar = IsCar(product);
        return State.Gifts.Count(gift => IsCar(gift.giftId) == isCar && (gift.senderId == Id ? gift.recipientId.Length == 0 : !gift.isReceive)) < MostOpenGifts;

        bool IsCar(string id) => Tables.Product(id)?.CarPack != null;
    }

    /// <summary>The player's cars, each by its pack or else its model, with those that still wait in their packs or in gifts not unpacked.</summary>
    public IEnumerable<string> OwnCars =>
        [.. State.Cars.Values.Select(car => car.Pack ?? car.Model), .. State.Packs, .. Wrapped.Select(gift => gift.CarPack).OfType<string>()];

    /// <summary>
    /// Presents that the player has not unpacked, which count as his already. Club months are left out: they add up, so he may have more of them.
    /// </summary>
    private IEnumerable<Product> Wrapped => State.Gifts.Where(gift => gift.recipientId == Id && !gift.isReceive)
        .Select(gift => Tables.Product(gift.giftId)).OfType<Product>().Where(static gift => !gift.Items.Contains(Tokens.Membership));

    /// <summary>Whether the player has this pass. One that he has bought or been given counts even before he opens it.</summary>
    public bool HasPass(string token) => InstanceOf(token) != null || Wrapped.Any(gift => gift.Items.Contains(token)) || token switch
    {
        Tokens.RacePass => RacePass().premium,
        Tokens.Career => State.Career.premium,
        Tokens.Membership => IsMember,
        Tokens.EventPass => EventState().HasPremium,
        _ => false,
    };

    /// <summary>Whether the player has this already and could do nothing with a second one. Another month in the club is always of use.</summary>
    public bool HasAlready(string product) => Tables.Product(product) is { } gift
        && (gift.Items.Any(token => token != Tokens.Membership && HasPass(token)) || gift.CarPack != null && OwnCars.Contains(gift.CarPack));

    /// <summary>Refuses to sell what a friend has given the player already: he would have it twice.</summary>
    public void NeedNoGiftOf(Product product)
    {
        if (Wrapped.Any(gift => gift.CarPack != null && gift.CarPack == product.CarPack || gift.Items.Intersect(product.Items).Any()))
            throw new Refusal("A friend has given you this: unpack it first.");
    }

    /// <summary>The list is also the history of gifts, but not for ever: when it grows too long, the oldest settled gift goes.</summary>
    public void AddGift(GiftData gift)
    {
        State.Gifts.Add(gift);
        var settled = State.Gifts.FindAll(entry => entry.isReceive || entry.senderId == Id && entry.recipientId.Length > 0);
        if (settled.Count > KeptGifts) State.Gifts.Remove(settled.MinBy(entry => entry.receivingDate)!);
    }

    /// <summary>A gift that didn't arrive lies in the list again as before it was sent.</summary>
    public void TakeBack(GiftData sent)
    {
        if (State.Gifts.Find(gift => gift.instanceId == sent.instanceId) is { } gift) (gift.recipientId, gift.friendNickname) = ("", null);
    }

    /// <summary>
    /// Reports another player whom this one has met lately. A reporter must have played for a while, and can report only so often a day.
    /// </summary>
    public async Task<Reply> ReportOther(string other, string reason)
    {
        var rules = Tables.Rewards.Reports;
        var level = reason == "Cheating" ? rules.LevelForCheating : rules.LevelForBullying;
        if (CareerLevel < level) throw new Refusal($"Reports are taken from career level {level} on.");
        if ((Now - State.Created).TotalDays < rules.DaysToReport) throw new Refusal($"Reports are taken from players of {rules.DaysToReport} days on.");
        if (!IsToday(State.ReportsDay)) (State.ReportsDay, State.ReportsToday) = (Now, []);
        if (other == Id) throw new Refusal("That is you.");
        if (!people.HaveMet(Id, other)) throw new Refusal("You haven't met this player lately.");
        if (State.ReportsToday.Contains($"{other} {reason}")) throw new Refusal("You have reported this player already.");
        if (State.ReportsToday.Count >= rules.ReportsPerDay) throw new Refusal("That was today's last report.");
        State.ReportsToday.Add($"{other} {reason}");
        await Tell(other, NewsHandler.Report, new PlayerReport(Id, reason, people.OriginOf(Id)));
        return Reply.Done;
    }

    /// <summary>
    /// Notes a report about this player. Enough of them for one reason ban him, each time for longer; all reporters at one address count as one.
    /// </summary>
    public void ReceiveReport(PlayerReport report)
    {
        if (!State.ReportedBy.TryGetValue(report.Reason, out var reporters)) State.ReportedBy[report.Reason] = reporters = [];
        if (!reporters.Exists(known => WhoOf(known) == report.From)) reporters.Add(report.From + BeforeHome + report.Origin);

        var rules = Tables.Rewards.Reports;
        var (enough, hours) = report.Reason switch
        {
            "Cheating" => (rules.ReportsForCheatingBan, rules.CheatingHours),
            "Bullying" => (rules.ReportsForBullyingBan, rules.BullyingHours),
            _ => (int.MaxValue, []),
        };
        if (reporters.Select(HomeOf).Distinct().Count() < enough) return;
        var earlierBans = State.Bans.GetValueOrDefault(report.Reason);
        State.Bans[report.Reason] = earlierBans + 1;
        reporters.Clear();
        Ban = (report.Reason, Now.AddHours(hours[Math.Min(earlierBans, hours.Length - 1)]));
        Log.LogWarning("{Player} is banned for {Reason} until {Ends}", Id, report.Reason, Ban.Value.Ends);
    }

    // "1A2B/77FF" is a reporter and a mark of his address. In the older form "1A2B@77FF" one home could have several marks, so all reporters in that form
    // count as one.
    private const char BeforeHome = '/';
    private static string WhoOf(string reporter) => reporter.Split(BeforeHome, '@')[0];
    private static string HomeOf(string reporter) => reporter.Split(BeforeHome) is [_, var home] ? home : "";

    /// <summary>
    /// The level reached, with the likes that this player can still give, and the next one, or null after the last. His bank of likes fills up once a day.
    /// </summary>
    public List<PopularityLevel?> PopularityLevels()
    {
        var levels = Tables.Rewards.Popularity;
        var own = State.Popularity;
        if (Since(own.Refilled).TotalDays >= 1)
        {
            (own.Bank, own.Refilled) = (levels[own.Level].bankCapacity, Now);
            Changed = true;
        }
        var emojis = levels.Select(level => level.emojiId).ToArray();
        var current = Copy(levels[own.Level]);
        (current.bank, current.progress, current.lastUpdateTime) = (own.Bank, own.Progress, IsoDate.Write(own.Refilled));
        return [current, own.Level + 1 < levels.Count ? Copy(levels[own.Level + 1]) : null];

        PopularityLevel Copy(PopularityLevel level) => new()
        {
            id = level.id,
            bankCapacity = level.bankCapacity,
            interval = level.interval,
            emojiId = level.emojiId,
            levelPrice = level.levelPrice,
            allEmojis = emojis,
        };
    }

    public async Task<PopularityLevel> GiveLikes(string other, int likes)
    {
        var bank = PopularityLevels()[0]!.bank;
        if (other == Id) throw new Refusal("Likes are for others.");
        if (likes <= 0 || likes > bank) throw new Refusal($"You have {bank} likes left.");
        State.Popularity.Bank -= likes;
        await Tell(other, NewsHandler.Likes, likes);
        return PopularityLevels()[0]!;
    }

    public void ReceiveLikes(int likes)
    {
        var levels = Tables.Rewards.Popularity;
        var own = State.Popularity;
        own.Progress += likes;
        while (own.Level + 1 < levels.Count && own.Progress >= levels[own.Level].levelPrice)
        {
            own.Progress -= levels[own.Level].levelPrice;
            own.Level++;
        }
    }
}

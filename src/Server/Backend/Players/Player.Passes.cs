using Orvo.Contract;
using Orvo.Contract.Scripts;

namespace Orvo.Server.Backend.Players;

/// <summary>The race pass, whose points are the balance EP, and the pass of the special event.</summary>
internal sealed partial class Player
{
    private const int EventAdvertsPerDay = 3;

    /// <summary>
    /// The player's place in the season that runs now. A new season begins with empty hands; one that had only seemed to be over, since the computer's date
    /// was wrong, goes on as it was.
    /// </summary>
    public BattlePassStatus RacePass()
    {
        var season = Tables.RacePass.Current(Now);
        if (season == null) return State.RacePass;
        if (State.RacePass.id != season.id)
        {
            // The pass of the other season is put aside. The one that was put aside before comes back if it belongs to this season.
            var (left, kept) = (new LeftRacePass(State.RacePass, Balance(Currency.EP)), State.LeftRacePass);
            if (left.Pass.premium || left.Points > 0) State.LeftRacePass = left;
            if (kept?.Pass.id != season.id) kept = new(new() { id = season.id }, 0);
            (State.RacePass, State.Money[Currency.EP]) = (kept.Pass, kept.Points);
            Changed = true;
        }
        var own = State.RacePass;
        if (IsoDate.Read(own.dailyEPDate) is not { } day || !IsToday(day))
        {
            (own.dailyEarnedEP, own.dailyEPDate) = (0, IsoDate.Write(Now));
            Changed = true;
        }
        if (!own.premium && TrySpend(Tokens.RacePass)) own.premium = Changed = true;
        return own;
    }

    public BattlePassStatus EarnPassPoints(int points)
    {
        var own = RacePass();
        if (points <= 0) throw new Refusal("Only a whole positive amount can be earned.");
        var earned = Math.Min(points, Season.epLimit - own.dailyEarnedEP);
        if (earned <= 0) throw new Refusal("Today's race-pass points are earned.");
        own.dailyEarnedEP += earned;
        Give(Currency.EP, earned);
        return own;
    }

    /// <summary>
    /// Gives an award, and returns what it put into the inventory or the wardrobe. What the player has already is replaced by its price.
    /// </summary>
    public string? TakePassAward(bool free, int index)
    {
        var own = RacePass();
        var awards = free ? Season.freeAwards : Season.premiumAwards;
        var taken = free ? own.freeAwardsRecieved : own.premiumAwardsRecieved;
        if (index < 0 || index >= awards.Count || Balance(Currency.EP) < Season.targetEP[index]) throw new Refusal("This award isn't reached yet.");
        if (!free && !own.premium) throw new Refusal("This award needs the premium pass.");
        if (taken.Contains(index)) throw new Refusal("This award was taken before.");
        taken.Add(index);

        var award = awards[index];
        switch (award.type)
        {
            case BattlePassAwardType.Discount:
                GiveDiscount(award.value);
                return null;
            case BattlePassAwardType.CarPack:
                GivePackOrRefuse(award.value);
                return null;
            case BattlePassAwardType.Item when InstanceOf(award.value) == null:
                return AddTuning(Tables.TuningItems[award.value]);
            case BattlePassAwardType.SkinPart when AddSkinPart(award.value):
            case BattlePassAwardType.Animation when AddAnimation(award.value):
                return award.value;
            case BattlePassAwardType.Item or BattlePassAwardType.SkinPart or BattlePassAwardType.Animation:
                if (Tables.WorthOf(award) is not { } worth) return null;
                Give(worth);
                (free ? own.freeAwardsPaid : own.premiumAwardsPaid)[index] = worth;
                return null;
            default:
                Give(Enum.Parse<Currency>(award.type.ToString()), int.Parse(award.value));
                return null;
        }
    }

    public BattlePassStatus SetPassTask(float progress)
    {
        if (!float.IsFinite(progress)) throw new Refusal("This isn't a progress.");
        var (own, task) = PassTask();
        // The goal may have been higher when he came so far.
        own.Progress = Math.Min(Math.Max(progress, own.Progress), task.Goal);
        return RacePass();
    }

    public BattlePassStatus TakePassTask()
    {
        var (own, task) = PassTask();
        if (own.Claimed || own.Progress < task.Goal) throw new Refusal("This task isn't done.");
        own.Claimed = true;
        return EarnPassPoints(task.Points);
    }

    public BattlePassStatus ResetPassTask()
    {
        if (State.RacePassTask is { } own && Since(own.Given).TotalDays < 1) throw new Refusal("A task can be replaced after a day.");
        State.RacePassTask = null;
        PassTask();
        return RacePass();
    }

    /// <summary>The event that runs now, if any.</summary>
    public EventDetail? RunningEvent => Tables.Events.Select(season => season.At(Now)).FirstOrDefault(pass => pass.IsActive(Now, out _));

    /// <summary>
    /// The player's place in the special event that runs now. As with the race pass, an event that had only seemed to be over goes on as it was.
    /// </summary>
    public UserEventDetail EventState()
    {
        var running = RunningEvent;
        if (running == null) return new UserEventDetail { Event = SpecialEvent.None };
        if (State.Event.Event != running.Event || State.EventStart != running.StartDate)
        {
            var (left, kept) = (new LeftEvent(State.Event, State.EventStart), State.LeftEvent);
            if (left.Pass.HasPremium || left.Pass.CurrentPoints > 0) State.LeftEvent = left;
            if (kept?.Pass.Event != running.Event || kept.Start != running.StartDate) kept = new(new() { Event = running.Event }, running.StartDate);
            (State.Event, State.EventStart) = (kept.Pass, kept.Start);
            Changed = true;
        }
        if (!IsToday(State.Event.PointsDate))
        {
            (State.Event.PointsDate, State.Event.EarnedPointsPerDay, State.Event.AdsRewardCount) = (Now, 0, 0);
            Changed = true;
        }
        return State.Event;
    }

    /// <summary>Points for a mini game: for time by place, and for the medal.</summary>
    public UserEventDetail EarnEventPoints(int medal, int place, int seconds)
    {
        var pass = NeedEvent();
        if (place < 0 || seconds < 0) throw new Refusal("INVALID_PLACE");
        var factor = Vip?.eventPointsCoef ?? 1;
        var forTime = place < pass.PlacePointsFactors.Count ? Math.Clamp(pass.PlacePointsFactors[place] * seconds, 0, pass.LimitPointsPerGame) : 0;
        var forMedal = medal >= 0 && medal < pass.PointsPerMedal.Count ? pass.PointsPerMedal[medal] : 0;
        return EarnEventPoints((int)MathF.Ceiling(forTime * factor) + (int)MathF.Ceiling(forMedal * factor));
    }

    /// <summary>Points for what was found on a map.</summary>
    public UserEventDetail EarnFoundPoints(int found) => EarnEventPoints(Vip?.EventPointsFor(found) ?? found);

    public UserEventDetail EarnEventPoints(int points)
    {
        var (pass, own) = (NeedEvent(), EventState());
        var left = pass.DailyPointsLimit - own.EarnedPointsPerDay;
        if (points < 0) throw new Refusal("NOT_ENOUGH_POINTS");
        if (left <= 0) throw new Refusal("POINTS_LIMIT_REACHED");
        var earned = Math.Min(points, left);
        own.EarnedPointsPerDay += earned;
        own.CurrentPoints += earned;
        return own;
    }

    public UserEventDetail WatchEventAdvert()
    {
        var (pass, own) = (NeedEvent(), EventState());
        if (own.AdsRewardCount >= EventAdvertsPerDay) throw new Refusal("ADS_LIMIT_REACHED");
        // The first of the day is free; each further one is paid by an advert.
        if (own.AdsRewardCount > 0) PayByAdvert(AdvertPlacement.EventPoints);
        own.AdsRewardCount++;
        own.CurrentPoints += pass.AdsPoints;
        return own;
    }

    public UserEventDetail OpenEventPremium()
    {
        NeedEvent();
        var own = EventState();
        if (own.HasPremium) throw new Refusal("ALREADY_PURCHASED");
        if (!TrySpend(Tokens.EventPass)) throw new Refusal("PREM_TOKEN_NOT_FOUND");
        own.HasPremium = true;
        return own;
    }

    public UserEventDetail BuyEventPoints(int points)
    {
        var pass = NeedEvent();
        var own = EventState();
        if (points <= 0 || own.CurrentPoints + (long)points > pass.LastLevelPoints) throw new Refusal("LEVEL_DETAIL_NOT_FOUND");
        var price = (points + pass.ExchangeRate - 1) / pass.ExchangeRate;
        if (price > Balance(Currency.GL)) throw new Refusal("NOT_ENOUGH_CURRENCY");
        Pay(Currency.GL, price);
        own.CurrentPoints += points;
        return own;
    }

    public List<ReceivedReward> ClaimEventLevel(int number)
    {
        var (pass, own) = (NeedEvent(), EventState());
        if (!pass.LevelTable!.TryGetLevel(number, out var level)) throw new Refusal("LEVEL_DETAIL_NOT_FOUND");
        if (own.ClaimedRewards.Contains(number)) throw new Refusal("REWARD_ALREADY_CLAIMED");
        if (!level.ExistPoints(own.CurrentPoints)) throw new Refusal("NOT_ENOUGH_POINTS");
        if (level.Premium && !own.HasPremium) throw new Refusal("NEED_PREMIUM");
        own.ClaimedRewards = [.. own.ClaimedRewards, number];
        var given = level.Rewards.ConvertAll(Give);
        // Another type means that the player had the reward already, and was paid for it instead.
        if (given[0].Type != level.Rewards[0].Type) own.PaidRewards[number] = level.Rewards[0].ReplaceReward!;
        return given;
    }

    private BattlePassSeason Season => Tables.RacePass.Current(Now) ?? throw new Refusal("No race pass runs now.");

    private EventDetail NeedEvent() => RunningEvent ?? throw new Refusal("EVENT_NONE");

    private (PassTaskState, PassTask) PassTask()
    {
        var own = State.RacePassTask;
        if (own == null || own.Claimed && Since(own.Given).TotalDays >= 1)
        {
            var tasks = Tables.RacePass.Tasks;
            State.RacePassTask = own = new PassTaskState { Id = tasks[Random.Shared.Next(tasks.Length)].Id, Given = Now };
        }
        return (own, Array.Find(Tables.RacePass.Tasks, task => task.Id == own.Id) ?? throw new Refusal("This task is no longer given."));
    }
}

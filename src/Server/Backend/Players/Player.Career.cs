using Orvo.Contract;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Backend.Players;

/// <summary>Career, VIP time and club membership.</summary>
internal sealed partial class Player
{
    private const int MembershipDays = 30;

    /// <summary>How the career stands. A premium career that was bought begins here.</summary>
    public Career RefreshCareer()
    {
        if (TrySpend(Tokens.Career)) State.Career.premium = Changed = true;
        return State.Career;
    }

    /// <summary>The first level is 1 here; in tables and requests it is 0.</summary>
    public int CareerLevel => State.Career.GetCurrentLevel(Tables.Career.freeRewards) + 1;

    /// <summary>
    /// Adds career experience, as much of it as driving can have brought, and tells how much that was. While VIP time runs, it counts for the VIP level, too.
    /// </summary>
    public Reply AddExperience(int experience)
    {
        var earned = Allow("experience", experience);
        var levels = Tables.Career.freeRewards;
        var levelBefore = State.Career.GetCurrentLevel(levels);
        State.Career.totalExperience += earned;
        // The rewards of new levels count as earned now, whenever they are taken.
        foreach (var level in levels.GetRange(levelBefore + 1, State.Career.GetCurrentLevel(levels) - levelBefore))
            foreach (var reward in level.rewards) CountAsEarned(reward);
        if (Vip != null) State.Vip.Experience += (ulong)earned;
        return Reply.Of(earned);
    }

    /// <param name="level">Counted from 0.</param>
    /// <param name="free">Whether it is the level's reward for everybody, and not the one of the premium career.</param>
    public Reply TakeCareerReward(int level, bool free)
    {
        var career = RefreshCareer();
        var rewards = free ? Tables.Career.freeRewards : Tables.Career.premiumRewards;
        var taken = free ? career.freeRewardsReceived : career.premRewardsReceived;
        if (level < 0 || level >= rewards.Count || career.totalExperience < career.GetExpValueByLevel(Tables.Career.freeRewards, level))
            throw new Refusal("This level isn't reached yet.");
        if (!free && !career.premium) throw new Refusal("This reward needs the premium career.");
        if (taken.Contains(level)) throw new Refusal("This reward was taken before.");
        taken.Add(level);
        foreach (var reward in rewards[level].rewards) Give(reward);
        return Reply.Done;
    }

    /// <summary>Some cars and garments are sold only to those who have taken the reward that opens them.</summary>
    public void NeedCareerFor(string item)
    {
        if (Tables.Career.LockOf(item) is { } locked && !RefreshCareer().HasOpened(locked)) throw new Refusal("Your career has to go on before you can buy this.");
    }

    /// <summary>The player names the friend who brought him here, once. Only that he has done so is kept.</summary>
    public async Task<Reply> UsePromotion(string friend)
    {
        if (State.Career.promo) throw new Refusal("A promotion code was used before.");
        if (friend == Id || !await people.Exists(friend)) throw new Refusal("There is no such player.");
        State.Career.promo = true;
        return Reply.Done;
    }

    public VIP VipStatus => new()
    {
        status = Vip != null,
        totalExperience = State.Vip.Experience,
        duration = (ulong)Math.Max(0, (State.Vip.Ends - State.Vip.Changed).TotalMilliseconds),
        lastChangeTime = IsoDate.Write(State.Vip.Changed),
    };

    /// <param name="forTask">Whether a task has earned it, so that it costs nothing.</param>
    public void ExtendVip(bool forTask)
    {
        if (!forTask) Pay(Tables.Vip.Price);
        else if (State.Vip.Gifts > 0) State.Vip.Gifts--;
        else throw new Refusal("No task has earned VIP time.");
        State.Vip.Ends = (State.Vip.Ends > Now ? State.Vip.Ends : Now).AddDays(Tables.Vip.Days);
        State.Vip.Changed = Now;
        State.Vip.Experience += (ulong)Tables.Vip.Experience;
    }

    /// <summary>Adds VIP time that a task has earned and the game has not fetched, as when its connection broke in between.</summary>
    public void TakeVipPresents()
    {
        while (State.Vip.Gifts > 0)
        {
            ExtendVip(forTask: true);
            Changed = true;
        }
    }

    /// <summary>Hands over the club's car to a member, once. The game fetches it when this answer says so, and only then.</summary>
    public ClubMembershipStatus UpdateMembership()
    {
        var status = MembershipStatus();
        if (!status.status || State.Membership.CarGranted) return status;
        State.Membership.CarGranted = status.isCarGrantNow = Changed = true;
        GivePack(Tables.Rewards.Membership.carPack, withPlace: true);
        return status;
    }

    /// <summary>How the membership stands. Months that were bought begin here.</summary>
    public ClubMembershipStatus MembershipStatus()
    {
        var own = State.Membership;
        while (TrySpend(Tokens.Membership))
        {
            // A new membership begins as if the last award lay a week back, so the first one is due at once. Awards of the one before that still wait are owed
            // besides.
            if (own.Ends < Now) (own.Owed, own.Began, own.Awarded, own.Ends) = (own.WaitingAt(Now), Now, Now.AddDays(-7), Now);
            own.Ends = own.Ends.AddDays(MembershipDays);
            Changed = true;
        }
        var missed = own.WaitingAt(Now);
        return new ClubMembershipStatus
        {
            status = IsMember,
            dateTo = Shown(own.Ends),
            lastAwardsDate = Shown(own.Awarded),
            weeks = own.Weeks,
            missedPeriodCount = missed,
            canRecievedAward = missed > 0,
        };
    }

    public ClubMembershipStatus TakeWeeklyAwards()
    {
        var weeks = MembershipStatus().missedPeriodCount;
        if (weeks == 0) throw new Refusal("The next weekly award isn't due yet.");
        State.Membership.Awarded = State.Membership.Awarded.AddDays(7 * (weeks - State.Membership.Owed));
        State.Membership.Owed = 0;
        State.Membership.Weeks += weeks;
        foreach (var award in Tables.Rewards.Membership.wAwards) Give(award.currency, award.amount * weeks);
        return MembershipStatus();
    }

    /// <summary>Paint and smoke for members go back to the usual ones when the membership is over, and are kept for <see cref="TuningOf"/>.</summary>
    public Reply ResetMembersPaint(string instance)
    {
        if (IsMember) throw new Refusal("The membership is active.");
        var car = OwnCar(instance);
        var (paints, smoke) = (PaintsOf(car.Tuning), car.Tuning.cloud is { type: not 0 } own ? own : null);
        var left = paints.Select(paint => paint != null && Tables.Services.IsForMembers(paint) ? new Paint { type = paint.type, color = paint.color } : null).ToArray();
        if (smoke == null && Array.TrueForAll(left, static paint => paint == null)) return Reply.Done;
        car.LeftPaint = new LeftPaint(State.Membership.Began, left, smoke == null ? null : new Cloud { type = smoke.type, color = smoke.color });
        foreach (var (paint, members) in paints.Zip(left))
            if (members != null) paint!.type = (int)PaintType.Gloss;
        smoke?.type = 0;
        return Reply.Done;
    }

    /// <summary>
    /// All that is fitted to a car and painted on it. If a membership that seemed over goes on, its paint comes back where the player has taken no
    /// other since.
    /// </summary>
    public CarInstanceTuning TuningOf(Car car)
    {
        if (car.LeftPaint is not { } left || !IsMember || left.Began != State.Membership.Began) return car.Tuning;
        foreach (var (paint, members) in PaintsOf(car.Tuning).Zip(left.Paints))
            if (members != null && paint is { type: (int)PaintType.Gloss } && paint.color == members.color) paint.type = members.type;
        if (left.Smoke is { } smoke && car.Tuning.cloud is { type: 0 } now && now.color == smoke.color) now.type = smoke.type;
        car.LeftPaint = null;
        Changed = true;
        return car.Tuning;
    }

    /// <summary>The paints of the body, the bonnet, and the rims in front and behind.</summary>
    internal static Paint?[] PaintsOf(CarInstanceTuning tuning) => [tuning.paint, tuning.bodyHood?.paint, tuning.discs?.front.paint, tuning.discs?.rear.paint];
}

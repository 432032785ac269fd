using Orvo.Contract;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Backend.Players;

/// <summary>Career, VIP time and club membership.</summary>
internal sealed partial class Player
{
    private const int MembershipDays = 30;

    public Career RefreshCareer()
    {
        if (TrySpend(Tokens.Career)) State.Career.premium = Changed = true;
        return State.Career;
    }

    /// <summary>The first level is 1.</summary>
    public int CareerLevel => State.Career.GetCurrentLevel(Tables.Career.freeRewards) + 1;

    /// <summary>Career experience; while VIP time runs it counts for the VIP level too. Tells how much of it counts.</summary>
    public Reply AddExperience(int experience)
    {
        var earned = Earn("experience", experience);
        var (levels, before) = (Tables.Career.freeRewards, State.Career.GetCurrentLevel(Tables.Career.freeRewards));
        State.Career.totalExperience += earned;
        // Their rewards are earned now, whenever they are taken.
        foreach (var level in levels.GetRange(before + 1, State.Career.GetCurrentLevel(levels) - before))
            foreach (var reward in level.rewards) CountAsEarned(reward);
        if (Vip != null) State.Vip.Experience += (ulong)earned;
        return Reply.Of(earned);
    }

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

    /// <summary>Names the friend who brought this player here. Once.</summary>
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

    public void ExtendVip(bool forTask)
    {
        if (!forTask) Pay(Tables.Vip.Price);
        else if (State.Vip.Gifts > 0) State.Vip.Gifts--;
        else throw new Refusal("No task has earned VIP time.");
        State.Vip.Ends = (State.Vip.Ends > Now ? State.Vip.Ends : Now).AddDays(Tables.Vip.Days);
        State.Vip.Changed = Now;
        State.Vip.Experience += (ulong)Tables.Vip.Experience;
    }

    /// <summary>The line may have broken after a task had earned VIP time and before the game fetched it.</summary>
    public void TakeVipPresents()
    {
        while (State.Vip.Gifts > 0)
        {
            ExtendVip(forTask: true);
            Changed = true;
        }
    }

    /// <summary>Hands over the club's car, once. The game fetches it when this answer says so, and only then.</summary>
    public ClubMembershipStatus UpdateMembership()
    {
        var status = MembershipStatus();
        if (!status.status || State.Membership.CarGranted) return status;
        State.Membership.CarGranted = status.isCarGrantNow = Changed = true;
        GivePack(Tables.Rewards.Membership.carPack, withPlace: true);
        return status;
    }

    /// <summary>Bought months begin here.</summary>
    public ClubMembershipStatus MembershipStatus()
    {
        var own = State.Membership;
        while (TrySpend(Tokens.Membership))
        {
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

    /// <summary>Paint and smoke for members go back to the usual ones when the membership is over.</summary>
    public Reply ResetMembersPaint(string instance)
    {
        if (IsMember) throw new Refusal("The membership is active.");
        var tuning = OwnCar(instance).Tuning;
        foreach (var paint in new[] { tuning.paint, tuning.bodyHood?.paint, tuning.discs?.front.paint, tuning.discs?.rear.paint })
            if (paint != null && Tables.Services.IsForMembers(paint)) paint.type = (int)PaintType.Gloss;
        if (tuning.cloud is { } smoke) smoke.type = 0;
        return Reply.Done;
    }
}

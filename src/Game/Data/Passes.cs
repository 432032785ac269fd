using Orvo.Contract;
using Orvo.Online;

namespace Orvo.Game.Data;

/// <summary>The player's standing, and the tables that it is measured by: career, race pass, event pass, VIP time, club membership.</summary>
public sealed class Passes : PlayerState<Passes>
{
    static Passes() => Loop.Restarted += static () =>
    {
        VipChanged.Clear();
        CareerChanged.Clear();
        MembershipChanged.Clear();
        RacePassChanged.Clear();
        EventPassChanged.Clear();
    };

    public static Signal<VIP?> VipChanged { get; } = new();
    /// <summary>Experience has come, a reward was taken, or the premium career is the player's.</summary>
    public static Signal CareerChanged { get; } = new();

    /// <summary>The membership began, went on or ended, or an award of it was taken.</summary>
    public static Signal MembershipChanged { get; } = new();
    public static Signal RacePassChanged { get; } = new();
    public static Signal EventPassChanged { get; } = new();

    public Career? Career
    {
        get;
        set
        {
            field = value;
            CareerChanged.Raise();
        }
    }

    public CareerReward? CareerLevels { get; set; }
    /// <summary>As players count it: everybody begins at 1.</summary>
    public int CareerLevel => Career is { } career && CareerLevels is { freeRewards: { Count: > 0 } levels } ? career.GetCurrentLevel(levels) + 1 : 1;
    /// <summary>The number of the player's badge: that of the highest level reached that has one.</summary>
    public int CareerMedal => CareerLevels?.freeRewards.Take(CareerLevel).LastOrDefault(static level => level.iconId >= 0)?.iconId ?? 0;
    public BattlePassStatus? RacePass
    {
        get;
        set
        {
            field = value;
            RacePassChanged.Raise();
        }
    }

    public List<BattlePassSeason> RacePassSeasons { get; set; } = [];
    /// <summary>The season that runs now.</summary>
    public BattlePassSeason? RacePassSeason => RacePassSeasons.Find(static season =>
        IsoDate.Read(season.startDate) <= OnlineServices.Now && OnlineServices.Now < IsoDate.Read(season.endDate));
    public ClubMembershipStatus? Membership
    {
        get;
        set
        {
            field = value;
            MembershipChanged.Raise();
        }
    }

    /// <summary>What the club gives its members at present.</summary>
    public ClubMembershipAward? MembershipAward { get; set; }
    /// <summary>The passes of all events, the same for all players.</summary>
    public EventPassTable? EventPasses { get; set; }
    /// <summary>How far the player is in the event that ran when this was read. It may be over by now.</summary>
    public UserEventDetail? EventPass
    {
        get;
        set
        {
            field = value;
            EventPassChanged.Raise();
        }
    }

    /// <summary>The pass of the seasonal event that runs now.</summary>
    public EventDetail? RunningEvent => EventPasses?.EventPass.Find(static pass => pass.IsActive(OnlineServices.Now, out _));
    public List<VIPLevel>? VipLevels { get; set; }

    public VIP? Vip
    {
        get;
        set
        {
            field = value;
            VipChanged.Raise(value);
        }
    }

    /// <summary>VIP players earn more.</summary>
    public float CurrencyMultiplier => RunningVip?.currencyCoef ?? 1;
    public float ExperienceMultiplier => RunningVip?.experienceCoef ?? 1;

    /// <summary>What the player's VIP time brings him now; none without it, and none once it is over, whatever the server said before.</summary>
    public VIPLevel? RunningVip => Vip is { status: true } vip && !(VipEnd <= OnlineServices.Now) ? vip.GetVIPLevel() : null;

    /// <summary>When the player's VIP time is over; none while he has none.</summary>
    public DateTime? VipEnd => Vip is { status: true } vip ? IsoDate.Read(vip.lastChangeTime)?.AddMilliseconds(vip.duration) : null;

    public void TellCareer() => CareerChanged.Raise();

    protected override void Announce()
    {
        VipChanged.Raise(Vip);
        CareerChanged.Raise();
        MembershipChanged.Raise();
        RacePassChanged.Raise();
        EventPassChanged.Raise();
    }
}

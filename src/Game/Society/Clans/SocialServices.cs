using Orvo.Contract.Social;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Society.Clans;

/// <summary>
/// Clans, profiles, seasons and contests of the player who plays now: <c>SocialServices.Now.Clan.UserClan</c>. News for one of them
/// often concerns the others, so each knows all.
/// </summary>
public sealed class SocialServices : PlayerState<SocialServices>
{
    private readonly CancellationTokenSource ended = new();

    public SocialServices()
    {
        Clans = new(this);
        Profiles = new(this);
        Seasons = new(this);
        Contests = new(this);
        Chat = new(Clans);
    }

    public IClanService Clan => Clans;
    public IProfileService Profile => Profiles;
    public ISeasonService Season => Seasons;
    public IVersusService Versus => Contests;
    public ClanChat Chat { get; }

    /// <summary>The rules that clans live by; empty until they are loaded.</summary>
    public ClanMetaData MetaData { get; private set; } = new();

    /// <summary>Takes a made-up clan without asking the server, for screens that are shown alone.</summary>
    /// <param name="isOwn">The player is in it.</param>
    public Clan Pretend(ClanDetailsDto clan, bool isOwn = true)
    {
        var hasRules = MetaData.LevelConfig.Levels.Count > 0 || MetaData.SeasonConfig.Seasons.Length > 0;
        if (!hasRules) Take(OrvoSettings.Economy.Clans.At(OnlineServices.Now));
        return isOwn ? Clans.TakeOwn(clan) : Clans.Take(clan);
    }

    /// <summary>Is cancelled when another player signs in.</summary>
    internal CancellationToken Ended => ended.Token;

    // The same four services as above, with what only they and their connection may call.
    internal ClanService Clans { get; }
    internal ProfileService Profiles { get; }
    internal SeasonService Seasons { get; }
    internal VersusService Contests { get; }

    protected override void End() => ended.Cancel();

    internal void Take(ClanMetaData rules)
    {
        MetaData = rules;
        Seasons.TakeCalendar();
    }
}

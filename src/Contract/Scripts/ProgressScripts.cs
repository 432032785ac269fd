using System.Text.Json.Serialization;
using Orvo.Contract.Tasks;

namespace Orvo.Contract.Scripts;

public static class CareerScripts
{
    public static readonly Script Get = new("c", "getC");
    public static readonly Script GetData = new("c", "getData");
    public static readonly Script<Experience> AddExperience = new("c", "addExp");
    public static readonly Script<CareerLevelReward> GetReward = new("c", "getR");
    /// <summary>Names the friend who has brought the player here, once. Today's game calls neither this nor <see cref="UpdateStatus"/>.</summary>
    public static readonly Script<ById> SetPromotion = new("c", "setPromo");
    /// <summary>Opens the premium track if the player has bought it, and tells of the career.</summary>
    public static readonly Script UpdateStatus = new("c", "updateStatus");
}

public static class VipScripts
{
    public static readonly Script GetStatus = new("vip", "getStatus");
    public static readonly Script GetData = new("vip", "getData");
    /// <summary>Adds VIP time.</summary>
    public static readonly Script<VipUpdate> Update = new("vip", "updateVIP");
}

public static class PopularityScripts
{
    public static readonly Script Get = new("p", "getP");
    public static readonly Script<Likes> Add = new("p", "addP");
}

public static class BattlePassScripts
{
    public static readonly Script GetStatus = new("battlePass", "getStatus");
    public static readonly Script GetSeasons = new("battlePass", "getSeasons");
    public static readonly Script<PassAward> TakeAward = new("battlePass", "takeAward");
    /// <summary>How far the player is with the task of his race pass. Today's game shows no such task, and calls neither this nor the next two.</summary>
    public static readonly Script<PassProgress> SetProgress = new("battlePass", "setProgress");
    public static readonly Script TakeTaskAward = new("battlePass", "takeTaskAward");
    /// <summary>Gives another task for this one, when it is a day old.</summary>
    public static readonly Script ResetTask = new("battlePass", "resetTask");
    public static readonly Script<Value<int>> EarnPoints = new("battlePass", "earnEP");
}

public static class ClubMembershipScripts
{
    public static readonly Script GetStatus = new("clubMembership", "getStatus");
    /// <summary>Tells how the membership stands, and gives the club's car when it is due.</summary>
    public static readonly Script UpdateStatus = new("clubMembership", "updateStatus");
    public static readonly Script GetWeeklyAwards = new("clubMembership", "getWeeklyAwards");
    /// <summary>Takes paint and smoke for members off a car when the membership is over.</summary>
    public static readonly Script<ByCar> ResetPremiumTuning = new("clubMembership", "resetPremiumTuning");
    public static readonly Script GetData = new("clubMembership", "getAwardData");
    /// <summary>Succeeds if another player is a member.</summary>
    public static readonly Script<ById> CheckPlayerStatus = new("clubMembership", "checkPlayerStatus");
}

public static class EventPassScripts
{
    public static readonly Script GetTable = new("eventPass", "getEventPassTable");
    public static readonly Script GetUserData = new("eventPass", "getUserData");
    /// <summary>Points for a match.</summary>
    public static readonly Script<GameResult> AddPoints = new("eventPass", "addPoints");
    /// <summary>Points that were found on a map.</summary>
    public static readonly Script<EventPoints> AddPointsForActivity = new("eventPass", "addPointsForActivity");
    public static readonly Script WatchAdvert = new("eventPass", "watchAdsReward");
    public static readonly Script BuyPremium = new("eventPass", "buyPremium");
    public static readonly Script<EventPoints> BuyPoints = new("eventPass", "buyPoints");
    public static readonly Script<EventLevel> ClaimReward = new("eventPass", "claimReward");
    /// <summary>The avatar parts for somebody who has found all cans of the event.</summary>
    public static readonly Script GrantSet = new("eventPass", "grantRazaruSet");
}

public static class TaskScripts
{
    public static readonly Script Get = new("task", "getTasks");
    public static readonly Script<TaskProgress> SetProgress = new("task", "setProgress");
    public static readonly Script<TaskChoice> ClaimReward = new("task", "claimReward");
    /// <summary>Gives another task for this one, when it is a day old.</summary>
    public static readonly Script<TaskChoice> Reset = new("task", "reset");
}

/// <summary>Today's game calls neither: street challenges keep their results on the player's computer.</summary>
public static class ChallengeScripts
{
    public static readonly Script Get = new("challenge", "getChallenges");
    public static readonly Script<ChallengeResult> Save = new("challenge", "saveChallenge");
}

public sealed record Experience(int val);

public sealed record CareerLevelReward(int lvl, bool free);

/// <param name="ft">A task's reward pays for it.</param>
public sealed record VipUpdate(bool ft);

public sealed record Likes(string id, int val);

/// <param name="free">The free track, not the premium one.</param>
public sealed record PassAward(bool free, int index);

public sealed record PassProgress(float val);

/// <param name="medal">0 for gold, 1 for silver, 2 for bronze; any other number for none.</param>
/// <param name="place">From 0.</param>
/// <param name="time">Seconds that the game took.</param>
public sealed record GameResult(int medal, int place, int time);

public sealed record EventPoints(int points);

public sealed record EventLevel(int lvl);

public sealed record TaskProgress([property: JsonConverter(typeof(ByNumber<TaskDifficulty>))] TaskDifficulty d, float v);

public sealed record TaskChoice([property: JsonConverter(typeof(ByNumber<TaskDifficulty>))] TaskDifficulty d);

/// <param name="g">The group.</param>
/// <param name="c">The challenge.</param>
/// <param name="p">The points.</param>
public sealed record ChallengeResult(string g, string c, int p);

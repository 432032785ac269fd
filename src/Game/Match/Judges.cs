using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Skills;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>
/// Checks other players' claims against what this client has seen: cars that met, pickups that were taken, time that has passed. Every kind of match
/// asks here before it believes a call. All clients judge by the same messages, so they come to the same answer.
/// </summary>
/// <param name="hasStarted">Returns the room time at which the match began; null before that.</param>
public sealed class Judges(RoomClient client, Func<double?> hasStarted)
{
    /// <summary>The largest distance, in metres, that two touching cars may seem to have for a client that hears from both late and with gaps.</summary>
    private const float Touch = 25;

    /// <summary>Seconds by which a stamp may lie ahead: clocks of one room differ by far less.</summary>
    private const double ClockError = 0.5;

    /// <summary>Seconds after which no claim is still on its way.</summary>
    private const double LongestDelay = 3;

    /// <summary>Seconds that a client needs after it was away, to ask the others how things stand.</summary>
    private const double SecondsToLearn = 15;

    /// <summary>Seconds by which a game that still loads may begin later than the others.</summary>
    private const double StartsApart = 8;

    /// <summary>The part of a way that must have been seen: some states get lost, and straight lines between the others cut corners.</summary>
    private const float LeastSeen = 0.5f;

    /// <summary>No map reaches so far from its middle, in metres.</summary>
    private const float Farthest = 20000;

    // Room time until which this client believes the others, since it was away and has not seen what happened.
    private double seesAgain;
    private bool wasAway;

    /// <summary>Seconds of the match that this client hasn't seen, because it started late or was away.</summary>
    private double unseen;

    private readonly HashSet<(RoomPlayer, string)> doubted = [];
    private readonly Hearing heard = new();

    // When each player last dropped out, and when he was back. What he said meanwhile arrives when he is back.
    private readonly Dictionary<RoomPlayer, (double Left, double Back)> absences = [];

    private readonly WaitingClaims waiting = new();

    /// <summary>What players have just got by touching another car, or the crown on the road.</summary>
    public Meetings Meetings { get; } = new(client);

    /// <summary>How many claims were not believed; a player's claims of one kind count once. In an honest match it is 0.</summary>
    public int Doubts => doubted.Count;

    /// <summary>This client was away or started late a moment ago, so for now it believes everybody.</summary>
    public bool IsBlind => client.ServerTime < seesAgain;

    /// <summary>This client has followed the match without a gap. False from the first <see cref="Return"/> on.</summary>
    public bool HasSeenAll => !wasAway;

    /// <summary>Seconds of room time since the match began. Unlike the match's own clock it runs on while games hang.</summary>
    public double Passed => hasStarted() is { } since ? client.ServerTime - since : 0;

    /// <summary>This client has not seen all that the others did: it was out of the room, started late, or watches them no longer.</summary>
    public void Return()
    {
        wasAway = true;
        // The connection was dead for a while before anybody noticed, so that time is unseen, too.
        unseen = Math.Min(unseen + Silence(client.LocalPlayer, client.ServerTime) + CarTrail.UntilMissed, Passed);
        GoBlind();
    }

    /// <summary>This client sets out after the others and has not seen them drive, but nothing is decided yet.</summary>
    public void StartLate()
    {
        unseen = Passed;
        GoBlind();
    }

    private void GoBlind() => seesAgain = client.ServerTime + SecondsToLearn;

    /// <summary>A player has dropped out, or is back.</summary>
    public void Note(RoomPlayer player)
    {
        // Claims that still wait are dropped: no client has heard where the player's car was, so no client has accepted them.
        waiting.Forget(player);
        absences[player] = player.IsInactive
            ? (client.ServerTime, double.PositiveInfinity)
            : (absences.GetValueOrDefault(player, (client.ServerTime, 0)).Left, client.ServerTime);
    }

    /// <summary>
    /// Judges what somebody claims to have done with his car. While nobody hears where that car is, the claim waits, and all that he claims later waits behind
    /// it. If he is never heard again it is forgotten.
    /// </summary>
    public void WhenSeen(in CallInfo info, Action judge)
    {
        if (IsSeen(info)) AfterClaims(info, judge);
        else waiting.Add(info, judge);
    }

    /// <summary>Judges what somebody says after all that he has claimed before.</summary>
    public void AfterClaims(in CallInfo info, Action judge)
    {
        if (waiting.Has(info.Sender)) waiting.Add(info, judge);
        else judge();
    }

    /// <summary>The position of a player's car has arrived.</summary>
    /// <param name="at">Room time.</param>
    public void See(RoomPlayer player, double at)
    {
        heard.Add(at);
        while (waiting.First(player) is { } claim && IsSeen(claim)) waiting.JudgeFirst(player);
    }

    /// <summary>How many seconds ago a player did what he reports, if his car was hidden then; 0 if it wasn't.</summary>
    public float DelayOf(in CallInfo info)
    {
        var at = Moment(info);
        return GameManager.Instance?.GetPlayerCar(info.Sender)?.Trail.WasHidden(at) == true ? (float)(client.ServerTime - at) : 0;
    }

    private bool IsSeen(in CallInfo info) =>
        info.Sender.IsLocal || IsBlind || GameManager.Instance?.GetPlayerCar(info.Sender)?.Trail.IsHidden(Moment(info)) != true;

    /// <summary>Whether a player can have needed so long for what he has just ended.</summary>
    /// <param name="told">The seconds that he says he needed.</param>
    /// <param name="slowest">How slow his clock may have run while his game hung, 0 to 1.</param>
    /// <param name="since">When it began, in room time; null if it began with the match.</param>
    /// <param name="apart">Seconds by which it may have begun later for him.</param>
    public bool IsTime(float told, float slowest, in CallInfo info, double? since = null, double apart = StartsApart)
    {
        var passed = Moment(info) - (since ?? hasStarted() ?? client.ServerTime);
        return info.Sender.IsLocal || IsBlind || Believe(told >= passed * slowest - apart && told <= passed + apart, "needed so long", info);
    }

    /// <summary>Whether a player was seen to drive a way of this length, in a time in which that is possible.</summary>
    /// <param name="before">Metres that the player had driven before, which do not count.</param>
    /// <param name="seconds">The time that he says he needed.</param>
    public bool HasDriven(float way, in CallInfo info, float before = 0, float seconds = float.PositiveInfinity) => info.Sender.IsLocal || IsBlind
        || Believe(DrivenBy(info.Sender) - before >= way * LeastSeen * Math.Max(0, 1 - unseen / seconds) && seconds * CarTrail.Fastest >= way,
            "drove the way", info);

    /// <summary>The part of a way, up to 1, that a player can have behind him, however far he says that he is.</summary>
    public float ShareOf(RoomPlayer player, float told, float way) =>
        Math.Clamp(told, 0, player.IsLocal || IsBlind ? 1 : Math.Clamp(MostDrivenBy(player) / (way * LeastSeen), 0, 1));

    /// <summary>Whether sliding can bring this many points on the metres that a player was seen to drive.</summary>
    /// <param name="before">Metres that the player had driven before, which do not count.</param>
    public bool HasSlidden(float points, DriftCalculatorSettings settings, in CallInfo info, float before = 0) =>
        Believe(CanHaveSlidden(info.Sender, points, settings, before), "has so many points", info);

    /// <summary>As <see cref="HasSlidden"/>, for points that the player wrote into his properties and didn't send in a call.</summary>
    public bool CanHaveSlidden(RoomPlayer player, float points, DriftCalculatorSettings settings, float before = 0) =>
        player.IsLocal || IsBlind || points <= DriftCalculator.MostOn(settings, MostDrivenBy(player) - before);

    /// <summary>Whether a time stamp that another player sends has passed already.</summary>
    public bool IsTimely(double stamp) => stamp <= client.ServerTime + ClockError;

    /// <summary>Whether something can be at a place at all. Others may send values that are no numbers.</summary>
    public static bool IsPlace(Vector3 place) => place.Length() < Farthest;

    /// <summary>Whether two cars can have touched when the sender says so.</summary>
    public bool Met(LerpCar? one, LerpCar? other, in CallInfo info) =>
        info.Sender.IsLocal || IsBlind || Believe(WereNear(one, other, info), "met that car", info);

    /// <summary>Whether another car can have hit the sender's. Where the sender's car has gone since the hit doesn't matter.</summary>
    /// <param name="at">Room time.</param>
    public bool WasHit(LerpCar? victim, LerpCar? by, double at, in CallInfo info) => info.Sender.IsLocal || IsBlind
        || Believe(victim is not null && by?.Trail.DistanceTo(victim.Trail, Moment(info with { SentAt = at }), heard) <= Touch, "met that car", info);

    /// <summary>Whether a car can have been at a place when the sender says so.</summary>
    /// <param name="reach">Metres by which the place itself is uncertain.</param>
    public bool WasAt(LerpCar? car, Vector3 place, in CallInfo info, float reach = 0) =>
        info.Sender.IsLocal || IsBlind || Believe(WasNear(car, place, info, reach), "was there", info);

    /// <summary>The same for a car that the rules have put somewhere else, which this client need not have seen yet.</summary>
    /// <param name="isLater">The car was put there after what the sender reports, not before.</param>
    public bool WasAt(LerpCar? car, Vector3 place, in CallInfo info, bool isLater) =>
        info.Sender.IsLocal || IsBlind || Believe(car is not null && car.Trail.DistanceTo(place, Moment(info), isLater) <= Touch, "was there", info);

    /// <summary>Whether a car can have been at a thing that moves by itself.</summary>
    public bool WasAt(LerpCar? car, CarTrail thing, in CallInfo info, float reach = 0) =>
        info.Sender.IsLocal || IsBlind || Believe(car is not null && car.Trail.DistanceToThing(thing, Moment(info)) <= Touch + reach, "was there", info);

    /// <summary>As <see cref="Met"/>, but a no casts no doubt on the sender: his claim may be true in another way.</summary>
    public bool WereNear(LerpCar? one, LerpCar? other, in CallInfo info)
    {
        if (one is null || other is null) return false;
        var (own, met) = other.Owner == info.Sender ? (other, one) : (one, other);
        return own.Trail.DistanceTo(met.Trail, Moment(info), heard) <= Touch;
    }

    /// <summary>As <see cref="WasAt"/>, but a no casts no doubt on the sender: his claim may be true in another way.</summary>
    public bool WasNear(LerpCar? car, Vector3 place, in CallInfo info, float reach = 0) =>
        car is not null && car.Trail.DistanceTo(place, Moment(info)) <= Touch + reach;

    /// <summary>Whether the sender has just picked up what he uses against others.</summary>
    /// <param name="victim">The car that it hits; null if it is not aimed at a single car.</param>
    /// <param name="lasts">Seconds for which he may keep it.</param>
    public bool MayUse(Booster.BoosterType kind, in CallInfo info, LerpCar? victim = null, float lasts = 0) =>
        info.Sender.IsLocal || IsBlind
        || Believe(GameManager.Instance?.GetPlayerCar(info.Sender)?.Tricks.Use(kind, info.SentAt, lasts, victim?.View.Id ?? 0) == true, $"has {kind}", info);

    /// <summary>Passes the answer on, and logs a claim that is not believed, once for each player and kind.</summary>
    public bool Believe(bool isSo, string claim, in CallInfo info)
    {
        if (!isSo && doubted.Add((info.Sender, claim))) Log.Warn($"{info.Sender} is not believed that he {claim}.");
        return isSo;
    }

    /// <summary>The moment that the sender names, but no earlier than his message can have been on its way.</summary>
    public double Moment(in CallInfo info)
    {
        var now = client.ServerTime;
        var earliest = now - LongestDelay;
        // While a game or its connection hangs, nothing is heard from its car, and all messages to and from it come later.
        var lastHeard = Math.Min(HeardBefore(info.Sender, earliest), HeardBefore(client.LocalPlayer, earliest));
        earliest = Math.Max(lastHeard, now - CarTrail.UntilMissed);
        if (absences.TryGetValue(info.Sender, out var absence) && now < absence.Back + LongestDelay)
            earliest = Math.Min(earliest, absence.Left - CarTrail.UntilMissed - LongestDelay);
        return Math.Clamp(info.SentAt, earliest, now);
    }

    /// <summary>When the sender was last in touch with the others before he did what he reports. He could not know what happened later.</summary>
    public double LastHeard(in CallInfo info)
    {
        var at = Moment(info);
        return at - Silence(info.Sender, at);
    }

    /// <summary>Seconds before a moment in which nothing was heard from a player, or this game itself hung.</summary>
    public static double Silence(RoomPlayer player, double at)
    {
        // A message that has just arrived is left out: it ends the silence, and would hide how long that was.
        const double JustNow = 0.05;
        return at - Math.Min(HeardBefore(player, at - JustNow), GameManager.Instance?.currentGameMode.localPlayerCar.Alive()?.Trail.HeardBefore(at - JustNow) ?? at);
    }

    /// <summary>Seconds for which nobody could see what a player does: his game or connection hangs, or this client's. 0 while he is heard.</summary>
    public float HiddenFor(RoomPlayer player) =>
        Silence(player, client.ServerTime) is > CarTrail.Pause and < CarTrail.UntilMissed and var seconds ? (float)seconds : 0;

    /// <summary>Metres that a player was seen to drive.</summary>
    private static float DrivenBy(RoomPlayer player) => GameManager.Instance?.GetPlayerCar(player)?.Trail.Driven ?? 0;

    /// <summary>The same, plus all that he can have driven while this client saw nothing.</summary>
    private float MostDrivenBy(RoomPlayer player) => DrivenBy(player) + (float)unseen * CarTrail.Fastest;

    /// <summary>When a player's car was last heard from before a moment, in room time; the moment itself if he has no car here.</summary>
    private static double HeardBefore(RoomPlayer player, double at) => GameManager.Instance?.GetPlayerCar(player)?.Trail.HeardBefore(at) ?? at;
}

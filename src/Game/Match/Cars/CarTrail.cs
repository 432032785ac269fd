namespace Orvo.Game.Match.Cars;

/// <summary>
/// Where a car was in the last seconds, by its player's messages, and how far it has driven. When others claim to have met it, this tells whether
/// they can have. Between two messages the car can only have been where it could drive from the first place and still reach the second.
/// </summary>
public sealed class CarTrail
{
    // Enough for all messages that arrive at once after a game has hung.
    private const int Kept = 128;
    /// <summary>A speed, in metres a second, that no car exceeds.</summary>
    public const float Fastest = 110;
    /// <summary>The longest pause, in seconds, between two messages over a poor connection.</summary>
    public const double Pause = 1;
    /// <summary>Seconds of silence after which the room misses a player.</summary>
    public const double UntilMissed = 8;
    /// <summary>Metres a second by which a car can get faster in each second.</summary>
    private const float Gain = 15;
    /// <summary>Metres that a car may have driven since its last message before it counts as hidden.</summary>
    private const float Near = 25;
    /// <summary>Metres that a hit or a late frame can add to its way.</summary>
    private const float Jolt = 4;
    /// <summary>Seconds for which a thing may have rolled on.</summary>
    private const float Rolls = 2;
    /// <summary>Seconds that a message takes to another player and back.</summary>
    private const float Echo = 0.75f;
    /// <summary>How many pieces of a rolling thing's way are checked.</summary>
    private const int Looks = 8;

    /// <summary>How fast a car can be: its average speed since the last message, times Rise, plus Push in metres a second.</summary>
    private const float Push = 15, Rise = 1.5f;

    /// <summary>Metres a second that a car can reach when another one throws it.</summary>
    private const float Thrown = 40;

    private readonly Step[] steps = new Step[Kept];
    /// <summary>How many steps were ever noted; the last of them are still there.</summary>
    private int count;

    /// <param name="Most">The highest speed, in metres a second, that the car can have here, judged by how fast it came.</param>
    private readonly record struct Step(double At, Vector3 Place, Vector3 Speed, float Most)
    {
        /// <summary>The same step with a speed that the car can have: a player who claims a higher one gains nothing.</summary>
        public Step Capped => Speed.Length() > Most ? this with { Speed = Vector3.Normalize(Speed) * Most } : this;

        /// <summary>By then too much has happened since for this step to tell where the car is.</summary>
        public bool IsOld(double at) => at - At > Pause || ReachAt(at) > Near;

        /// <summary>Metres that it can have driven by then.</summary>
        public float ReachAt(double at)
        {
            var passed = (float)Math.Max(at - At, 0);
            return (Speed.Length() + Gain / 2 * passed) * passed;
        }

        /// <summary>Metres that it can have moved by then, even if another car has thrown it.</summary>
        public float FarthestBy(double at) => Math.Max(Capped.ReachAt(at), Thrown * (float)(at - At));

        /// <summary>It was seen to drive from here to there.</summary>
        public bool LeadsTo(Step next) => next.At - At <= Pause && Vector3.Distance(Place, next.Place) <= FarthestBy(next.At) + Jolt;
    }

    /// <summary>Metres that the car has driven.</summary>
    public float Driven { get; private set; }

    /// <summary>Metres of jumps: ways that are too long for the car to have driven them between two messages.</summary>
    public float Leapt { get; private set; }

    /// <summary>The part of those metres that counts as driven all the same, since many messages of a drive get lost over a poor connection.</summary>
    public float Skipped { get; private set; }

    /// <param name="at">Room time.</param>
    public void Add(double at, Vector3 place, Vector3 speed)
    {
        if (speed.Length() > Fastest) speed = Vector3.Normalize(speed) * Fastest;
        var most = Fastest;
        if (count > 0 && steps[(count - 1) % Kept] is var last)
        {
            var (way, passed) = (Vector3.Distance(last.Place, place), (float)Math.Max(at - last.At, 0));
            var driven = Math.Min(way, Fastest * passed);
            Driven += driven;
            if (way > last.ReachAt(at) + Jolt) (Leapt, Skipped) = (Leapt + way, Skipped + driven);
            // So far beyond its reach the car was put there by the game. Then it has no speed yet, unless another one throws it.
            most = way > last.ReachAt(at) + Near ? Thrown : Rise * way / Math.Max(passed, 0.01f) + Push;
        }
        steps[count++ % Kept] = new Step(at, place, speed, most);
    }

    /// <summary>The car had fallen silent at a moment and has not been heard from since, so nobody can say yet where it was.</summary>
    public bool IsHidden(double at) => count > 0 && Around(at) is { After: null } gap && gap.Before.IsOld(at);

    /// <summary>The car was silent at a moment or just before, whether or not it has been heard from since: whatever its player did then came late.</summary>
    public bool WasHidden(double at) => count > 0 && LostAt(at) is not null;

    /// <summary>The least distance, in metres, that the car can have been from a place; infinite for a car that was never heard from.</summary>
    public float DistanceTo(Vector3 place, double at)
    {
        var (since, until) = DistancesTo(place, at);
        return Math.Max(since, until);
    }

    /// <summary>The same if the game put the car somewhere else between two messages: only the message on the moment's side of that jump counts.</summary>
    /// <param name="isLater">The car was put somewhere else after that moment, not before.</param>
    public float DistanceTo(Vector3 place, double at, bool isLater)
    {
        var (since, until) = DistancesTo(place, at);
        return isLater || float.IsNegativeInfinity(until) ? since : until;
    }

    // The least distance by the last message before the moment, and the one by the first message after it. The second is negative infinity while that
    // message hasn't come, and where the first one is recent enough to do without it.
    private (float Since, float Until) DistancesTo(Vector3 place, double at)
    {
        if (count == 0) return (float.PositiveInfinity, float.PositiveInfinity);
        var (before, after) = Around(at);
        var reach = before.ReachAt(at);
        return (Vector3.Distance(before.Place, place) - reach, before.IsOld(at) && after is { } next
            ? Vector3.Distance(place, next.Place) - (before.ReachAt(next.At) - reach) : float.NegativeInfinity);
    }

    /// <summary>
    /// The least distance, in metres, at which the car can have met another one. A silent car is met where it seems to have driven on; only while
    /// this game heard nobody at all, it may have driven anywhere. A player whose own car was silent hadn't heard from the others either, and met
    /// them where he last saw them.
    /// </summary>
    public float DistanceTo(CarTrail other, double at, Hearing heard)
    {
        if (count == 0 || other.count == 0) return float.PositiveInfinity;
        // Where this game saw the other car, or saw it last before it fell silent.
        var nearest = ToSeen(other.Around(at).Before);
        if (other.LostAt(at) is { } gone) nearest = Math.Min(nearest, ToSeen(gone));
        // Where this car's own player may have seen it last: by its messages from about the time when he himself was last heard from.
        var own = LostAt(at) ?? Around(at).Before;
        var until = Math.Min(heard.LostUntil(own.At, at) + Echo, at);
        for (var i = other.count - 1; i >= Math.Max(other.count - Kept, 0) && other.steps[i % Kept].Capped is var step && step.At > own.At - Echo; i--)
            if (step.At <= until) nearest = Math.Min(nearest, DistanceTo(step.Place + step.Speed * CarCourse.SecondsDriven(at - step.At), at));
        return nearest;

        float ToSeen(Step step)
        {
            var deafUntil = heard.LostUntil(step.At, at);
            return DistanceTo(step.Place, at) - step.Capped.ReachAt(deafUntil + CarCourse.SecondsDriven(at - deafUntil));
        }
    }

    /// <summary>The least distance, in metres, that the car can have been from a thing that goes on rolling after its last message.</summary>
    public float DistanceToThing(CarTrail thing, double at)
    {
        if (thing.count == 0) return float.PositiveInfinity;
        var last = thing.Around(at).Before;
        var (way, nearest) = (last.Speed * (float)Math.Clamp(at - last.At, 0, Rolls), float.PositiveInfinity);
        for (var i = 0; i <= Looks; i++) nearest = Math.Min(nearest, DistanceTo(last.Place + way * ((float)i / Looks), at));
        return nearest;
    }

    // The last message before the car fell silent, if it is hidden or was until just now: messages take a moment to reach its player, and his to reach
    // the others.
    private Step? LostAt(double at)
    {
        const double Pace = 0.125;
        for (var moment = at; moment >= at - Echo; moment -= Pace)
            if (Around(moment).Before is var step && step.IsOld(moment)) return step;
        return null;
    }

    /// <summary>The place that the car sent last up to a moment.</summary>
    public Vector3 PlaceAt(double at) => count == 0 ? default : Around(at).Before.Place;

    /// <summary>Whether the car has hardly stirred from one moment to another.</summary>
    public bool HasStood(double since, double until)
    {
        if (count == 0) return false;
        var place = PlaceAt(until);
        for (var i = count - 1; i >= Math.Max(count - Kept, 0) && steps[i % Kept] is var step; i--)
        {
            if (step.At > until) continue;
            if (Vector3.Distance(step.Place, place) > Jolt) return false;
            if (step.At <= since) return true;
        }
        return false;
    }

    /// <summary>
    /// Metres by which the car has got away from a place faster than it can drive or be thrown, so that it must have been put somewhere else. A player
    /// who falls silent is judged by his next message, however late it comes. If the game has put him back onto his earlier way meanwhile, that doesn't
    /// count.
    /// </summary>
    public float LeaptFrom(Vector3 place, double since, double until)
    {
        var leapt = 0f;
        for (var i = count - 1; i > Math.Max(count - Kept, 0) && steps[i % Kept] is var step && step.At > since; i--)
        {
            var before = steps[(i - 1) % Kept];
            if (before.At > until) continue;
            var away = Vector3.Distance(step.Place, place) - Vector3.Distance(before.Place, place);
            if (step.At > until) away = Math.Min(away, DistanceToWay(i));
            leapt += Math.Max(away - before.FarthestBy(step.At), 0);
        }
        return leapt;
    }

    /// <summary>Metres between a place that the player has sent and the way that his car was seen to drive before.</summary>
    private float DistanceToWay(int index)
    {
        var (place, nearest) = (steps[index % Kept].Place, float.PositiveInfinity);
        for (var i = index - 1; i >= Math.Max(count - Kept, 0); i--)
        {
            if (i < index - 1 && !steps[i % Kept].LeadsTo(steps[(i + 1) % Kept])) break;
            nearest = Math.Min(nearest, Vector3.Distance(steps[i % Kept].Place, place));
        }
        return nearest;
    }

    /// <summary>When the car was last heard from up to a moment. If that is much earlier, its game, its connection or this game hung then.</summary>
    public double HeardBefore(double at) => count == 0 ? at : Math.Min(Around(at).Before.At, at);

    /// <summary>The last message before a moment, and the next one after it if there is one yet.</summary>
    private (Step Before, Step? After) Around(double at)
    {
        var (before, after) = (steps[(count - 1) % Kept], default(Step?));
        for (var i = count - 2; before.At > at && i >= 0 && i > count - 1 - Kept; i--) (before, after) = (steps[i % Kept], before);
        return (before, after);
    }
}

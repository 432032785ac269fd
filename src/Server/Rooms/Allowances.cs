namespace Orvo.Server.Rooms;

/// <summary>How much one player may ask for. It is his and not his line's: who connects again goes on with what is left of it.</summary>
internal sealed class Allowances
{
    // Nobody who plays comes near any of these.

    /// <summary>Requests, by the work that they make.</summary>
    public Allowance Requests { get; } = new(perSecond: 1000, burst: 3000);

    /// <summary>Bytes that others are told for him, each of them counted. They get lost never, and pile up where a line is slow.</summary>
    public Allowance News { get; } = new(perSecond: 128 * 1024, burst: 4 * 1024 * 1024);

    /// <summary>The same for how he looks, which the players of each room are told that he enters.</summary>
    public Allowance Arrivals { get; } = new(perSecond: 128 * 1024, burst: 4 * 1024 * 1024);

    /// <summary>Bytes of answers to his joinings. A room's whole story may be long, and whoever has a bad line hears it again and again.</summary>
    public Allowance Joins { get; } = new(perSecond: 128 * 1024, burst: 8 * 1024 * 1024);

    /// <summary>The same for states, of which some may get lost.</summary>
    public Allowance States { get; } = new(perSecond: 512 * 1024, burst: 1024 * 1024);

    /// <summary>Whether nothing of them is used, so that new ones are the same.</summary>
    public bool AreWhole(double now) => Requests.IsWhole(now) && News.IsWhole(now) && Arrivals.IsWhole(now) && Joins.IsWhole(now) && States.IsWhole(now);
}

/// <summary>How much one client may ask for: so much a second, and more at once when it was quiet before.</summary>
internal sealed class Allowance(double perSecond, double burst)
{
    private double used;
    private double refilled;

    /// <returns>Whether it was still allowed. It counts in any case.</returns>
    public bool Spend(double cost, double now)
    {
        used = UsedAt(now) + cost;
        refilled = now;
        return used <= burst;
    }

    public bool IsWhole(double now) => UsedAt(now) == 0;

    private double UsedAt(double now) => Math.Max(0, used - (now - refilled) * perSecond);
}

namespace Orvo.Server.Rooms;

/// <summary>
/// How much one player may ask for. It is kept by player and not by connection, so that nobody gets a new allowance by connecting again.
/// </summary>
internal sealed class Allowances
{
    // Ordinary play stays far below all of these.

    /// <summary>Requests, by the work that they make.</summary>
    public Allowance Requests { get; } = new(perSecond: 1000, burst: 3000);

    /// <summary>
    /// Bytes sent to others because of him, counted for each receiver. None may get lost, so they pile up where a connection is slow.
    /// </summary>
    public Allowance News { get; } = new(perSecond: 128 * 1024, burst: 4 * 1024 * 1024);

    /// <summary>The same for his looks, which are sent to the players of each room that he enters.</summary>
    public Allowance Arrivals { get; } = new(perSecond: 128 * 1024, burst: 4 * 1024 * 1024);

    /// <summary>
    /// Bytes that he is sent when he enters rooms. All that a room holds may be long, and a player with a bad connection gets it again and again.
    /// </summary>
    public Allowance Joins { get; } = new(perSecond: 128 * 1024, burst: 8 * 1024 * 1024);

    /// <summary>Bytes of his things' states that are sent to others. Some of them may get lost.</summary>
    public Allowance States { get; } = new(perSecond: 512 * 1024, burst: 1024 * 1024);

    /// <summary>Whether nothing is used up, so that this can be forgotten and made anew.</summary>
    public bool AreWhole(double now) => Requests.IsWhole(now) && News.IsWhole(now) && Arrivals.IsWhole(now) && Joins.IsWhole(now) && States.IsWhole(now);
}

/// <summary>A limit: so much a second, and more at once after a quiet time.</summary>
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

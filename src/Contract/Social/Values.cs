using System.Text.Json.Serialization;

namespace Orvo.Contract.Social;

/// <summary>How many there are, and how many there may be.</summary>
public sealed record Counter([property: JsonPropertyName("current")] int Current, [property: JsonPropertyName("max")] int Max)
{
    public bool IsFull => Current == Max;
}

/// <summary>A span of universal time; both ends belong to it.</summary>
public readonly record struct Period
{
    [JsonConstructor]
    public Period(DateTime startDate, DateTime endDate)
    {
        if (startDate > endDate) throw new ArgumentException("A period can't end before it starts.");
        (StartDate, EndDate) = (startDate, endDate);
    }

    [JsonPropertyName("startDate")] public DateTime StartDate { get; }
    [JsonPropertyName("endDate")] public DateTime EndDate { get; }
    [JsonIgnore] public TimeSpan Duration => EndDate - StartDate;

    public bool In(DateTime moment) => StartDate <= moment && moment <= EndDate;

    /// <summary>Whether the span begins at this moment or later.</summary>
    public bool After(DateTime moment) => StartDate >= moment;
}

/// <summary>From one value to another, both included.</summary>
public readonly record struct RangeValue<T>(T Min, T Max);

/// <summary>What a value counts for.</summary>
public sealed record ValueFactor<T>(T Value, float Factor);

/// <param name="Code">A currency's code name.</param>
public readonly record struct CurrencyValue(string Code, int Amount);

/// <summary>The points of a clan or player.</summary>
public sealed record PointPerEntity(string Id, int Points);

/// <summary>
/// From one party to another: a clan asks a player to come, a player asks to be let in, a clan challenges another.
/// </summary>
public sealed record Invite(
    [property: JsonPropertyName("senderId")] string SenderId,
    [property: JsonPropertyName("receiverId")] string ReceiverId,
    [property: JsonPropertyName("createdAt")] DateTime CreatedAt,
    [property: JsonPropertyName("expiredAt")] DateTime ExpiredAt);

/// <summary>The invites of one party.</summary>
public sealed class InviteList
{
    [JsonPropertyName("received")] public List<Invite> Received = [];
    /// <summary>Those that are still open.</summary>
    [JsonPropertyName("sending")] public List<Invite> Sending = [];
    /// <summary>Invites that this party sent earlier, whatever became of them.</summary>
    [JsonPropertyName("sendHistory")] public List<Invite> History = [];

    /// <summary>Nothing in the game or the server asks this.</summary>
    public bool HasFromHistory(string receiver, DateTime since) => History.Exists(invite => invite.ReceiverId == receiver && invite.CreatedAt >= since);
}

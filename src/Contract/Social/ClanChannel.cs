namespace Orvo.Contract.Social;

/// <summary>The text channel of a clan, which only its members join.</summary>
public static class ClanChannel
{
    public const string Prefix = "clan";

    /// <summary>Who sends the clan's own news. No player has this name.</summary>
    public const string System = "system";

    public static string Of(string clanId) => Prefix + clanId;
}

/// <summary>A piece of the clan's own news.</summary>
/// <param name="Payload">Names, levels and the like, which the text is filled with.</param>
public sealed record ChatSystemMessageDetail(SystemType Type, string[] Payload);

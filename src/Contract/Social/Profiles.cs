using System.Text.Json.Serialization;

namespace Orvo.Contract.Social;

/// <summary>Which parts of a profile are asked for, and which an answer holds.</summary>
/// <param name="LoadSeasonDetails">How the last season ended for him.</param>
public readonly record struct ProfileConstraints(bool LoadMainDetails, bool LoadInvites, bool LoadSeasonDetails)
{
    public static readonly ProfileConstraints Full = new(true, true, true);
    public static readonly ProfileConstraints Default = new() { LoadMainDetails = true };
}

/// <summary>What others see of a player's career.</summary>
public readonly record struct ProfileCareer(
    [property: JsonPropertyName("exp")] long CareerExp,
    [property: JsonPropertyName("prem")] bool IsPremium);

/// <summary>A player as the server tells others of him.</summary>
public sealed class ProfileDetail
{
    public string Id = "";
    public string? Name;
    /// <summary>None for a player without a clan.</summary>
    public string? ClanId;
    /// <summary>The server keeps it and tells it to others, but no screen shows it or lets the player choose it.</summary>
    public int BackgroundId;
    public ProfileCareer Career;
    /// <summary>Invites from clans, and his own requests to be let in.</summary>
    public InviteList InvitesToClan = new();
    public SeasonResultDetail? LastSeasonResult;
}

public sealed class ProfileDto
{
    public string Id = "";
    public ProfileDetail ProfileEntity = new();
    public ProfileConstraints Constraints;
}

public sealed class ProfileListDto
{
    public List<ProfileDetail> Profiles = [];
    public ProfileConstraints Constraints;
}

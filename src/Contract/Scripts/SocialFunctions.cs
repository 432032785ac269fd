namespace Orvo.Contract.Scripts;

/// <summary>Functions of the social services. The rest of their names come with clans, seasons and contests.</summary>
public static class SocialFunctions
{
    public static readonly Function<ProfileQuery> GetProfile = new("GetProfileDetail_ver2");
    public static readonly Function<ProfileUpdate> UpdateProfile = new("UpsertProfileDetail_ver2");
}

public sealed record ProfileQuery(string ProfileId, bool CheckClan = false);

/// <summary>Name and career are known better to the server.</summary>
public sealed record ProfileUpdate(int BackgroundId);

using System.Diagnostics.CodeAnalysis;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;
using R3;

namespace Orvo.Game.Society.Clans;

internal sealed class ProfileService(SocialServices all) : IProfileService
{
    private readonly Dictionary<string, Profile> known = [];
    private readonly ReactiveProperty<Profile?> userProfile = new();

    public ReadOnlyReactiveProperty<Profile?> UserProfile => userProfile;

    private static BackendClient Backend => OnlineServices.Backend;
    private static string? UserId => Identity.Now.Id;

    public bool TryGetProfile(string? userId, [NotNullWhen(true)] out Profile? profile) => known.TryGetValue(userId ?? "", out profile);

    public async Task<Result<Profile>> LoadProfile(string profileId, ProfileConstraints constraints) =>
        (await Backend.Run(SocialFunctions.GetProfileDetail, new(profileId, constraints, CheckClan: true)))
            .Then(answer => Take(answer.ProfileEntity, answer.Constraints));

    public async Task<Result<IReadOnlyList<Profile>>> LoadProfiles(IReadOnlyCollection<string> ids, ProfileConstraints constraints) =>
        (await Backend.Run(SocialFunctions.GetProfilesDetails, new([.. ids], constraints))).Then(Take);

    public async Task<Result> UpdateUserDetail()
    {
        var (name, career) = (Identity.Now.DisplayName, Passes.Now.Career ?? new());
        if (userProfile.Value is { } own)
        {
            own.SetDisplayName(name);
            own.CareerExperience.Value = career.totalExperience;
            own.IsPremiumCareer.Value = career.premium;
        }
        return await Backend.Run(SocialFunctions.UpdateProfileDetail,
            new(UserId!, name, career.totalExperience, career.premium, userProfile.Value?.PreviewBackgroundId.Value ?? 0));
    }

    public async Task<Result> AcceptInviteToClan(string clanId) => await all.Clans.Enter(Backend.Run(SocialFunctions.AcceptInviteToClan, InviteCommand.FromClan(clanId)));

    public async Task<Result> DeclineInviteToClan(string clanId) =>
        await ChangeOwn(Backend.Run(SocialFunctions.DeclineInviteToClan, InviteCommand.FromClan(clanId)), own => own.ReceivedInviteToClanList.RemoveFrom(clanId));

    public async Task<Result> SendJoinRequestToClan(string clanId)
    {
        var sent = await Backend.Run(SocialFunctions.SendJoinRequestToClan, InviteCommand.FromClan(clanId));
        if (sent.Value is not { } invite) return sent;
        userProfile.Value?.AddSendingJoinRequest(invite);
        // If the clan had invited the player, his request has let him in at once, and the answer is an invite that is over.
        if (invite.ExpiredAt <= OnlineServices.Now) await all.Clan.LoadLocalClan(ClanConstraints.Full);
        return sent;
    }

    /// <summary>Loads how a season ended for the player: the first one whose reward he has not taken, or else the last.</summary>
    public Task LoadSeasonResult() => LoadProfile(UserId!, new() { LoadSeasonDetails = true });

    public IReadOnlyList<Profile> Take(ProfileListDto list) => list.Profiles.ConvertAll(detail => Take(detail, list.Constraints));

    /// <summary>Brings a profile up to date with those parts that the answer holds.</summary>
    public Profile Take(ProfileDetail detail, ProfileConstraints parts)
    {
        if (!known.TryGetValue(detail.Id, out var profile)) known[detail.Id] = profile = new Profile(detail.Id);
        profile.Match(detail, parts);
        if (profile.IsLocal) userProfile.Value = profile;
        return profile;
    }

    /// <summary>The player has joined a clan, which settles all other invitations and requests.</summary>
    public void EnterClan(string clanId)
    {
        if (userProfile.Value is not { } own) return;
        own.ClanId.Value = clanId;
        own.RemoveAllInvites();
    }

    public void LeaveClan(string profileId)
    {
        if (TryGetProfile(profileId, out var profile)) profile.ClanId.Value = null;
    }

    /// <summary>Changes the player's profile here once the server has changed it.</summary>
    private async Task<Result> ChangeOwn(Task<Result> asked, Action<Profile> change)
    {
        var result = await asked;
        if (result.IsSuccess && userProfile.Value is { } own) change(own);
        return result;
    }
}

/*
 * Sends the player's clan requests to the backend and keeps one Clan object per id, which later
 * answers update in place, so whoever holds a clan sees it change. Full answers go through Take,
 * or through TakeOwn when they make the clan the player's own; plain confirmations go through
 * ChangeOwn, which makes the same change here. Entering and leaving both end in SetOwn, which sets
 * the player's clan and his member entry together. Along the way the profiles, seasons and
 * contests of the same SocialServices are brought into line. Failures are handed back as results.
 */
using System.Diagnostics.CodeAnalysis;
using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;
using R3;

namespace Orvo.Game.Society.Clans;

internal sealed class ClanService(SocialServices all) : IClanService
{
    /// <summary>
    /// Filled only by Get, and entries are not removed, so an id keeps its object. Take relies on
    /// that when it compares a clan with the player's own.
    /// </summary>
    private readonly Dictionary<string, Clan> known = [];
    private readonly ReactiveProperty<Clan?> userClan = new();
    private readonly ReactiveProperty<ClanMember?> userClanMember = new();
    /// <summary>
    /// True while the player's own request to leave is running. Leave reads it to tell a wish from
    /// a loss.
    /// </summary>
    private bool isLeaving;

    public ReadOnlyReactiveProperty<Clan?> UserClan => userClan;
    public ReadOnlyReactiveProperty<ClanMember?> UserClanMember => userClanMember;
    /// <summary>
    /// Built on first use and then kept, so that later readers share one subscription to userClan.
    /// </summary>
    public ReadOnlyReactiveProperty<bool> IsUserInClan => field ??= userClan.Select(static clan => clan is not null).ToReadOnlyReactiveProperty();

    public ReactiveProperty<string?> LostClan { get; } = new();

    public ClanMetaData MetaData => all.MetaData;

    private static BackendClient Backend => OnlineServices.Backend;
    private static string? UserId => Identity.Now.Id;
    /// <summary>The key under which this computer keeps the name of the player's clan, to tell him when he has lost it, even while he did not play.</summary>
    private static string OwnKey => $"ownClan_{UserId}";

    /// <summary>
    /// A null id is looked up as an empty one, because a dictionary throws on a null key.
    /// </summary>
    public bool TryGetClan(string? clanId, [NotNullWhen(true)] out Clan? clan) => known.TryGetValue(clanId ?? "", out clan);

    public async Task<Result<Clan>> LoadClan(string clanId, ClanConstraints constraints) =>
        (await Backend.Run(SocialFunctions.GetClanDetail, new(clanId, constraints))).Then(Take);

    public async Task<Result<IReadOnlyList<Clan>>> LoadClans(IReadOnlyCollection<string> clanIds, ClanConstraints constraints) =>
        (await Backend.Run(SocialFunctions.GetClansDetails, new([.. clanIds], constraints))).Then(Take);

    /// <summary>
    /// The clans of a page become known like others. The token of the answer is what the caller
    /// passes in for the next page.
    /// </summary>
    public async Task<SearchingResult<Clan>> GetClansDetailByFilter(ClanFilter filter, ClanConstraints constraints, int pageSize, string? continuationToken)
    {
        var found = await Backend.Run(SocialFunctions.GetClansDetailByFilter, new(filter, constraints, pageSize, continuationToken));
        return found.Value is { } page ? SearchingResult<Clan>.Success(Take(page), page.ContinuationToken) : SearchingResult<Clan>.Failure(found.Error!);
    }

    /// <summary>
    /// An answer of CLAN_NOT_FOUND ends the membership here and is still returned as a failure.
    /// Other errors leave the player's clan as it was.
    /// </summary>
    public async Task<Result<Clan>> LoadLocalClan(ClanConstraints constraints)
    {
        var found = await Backend.Run(SocialFunctions.GetUserClanDetail, new(UserId!, constraints));
        // The player may have left the clan, or been removed, while the line was down.
        if (found.Error?.ErrorCode == ErrorCode.CLAN_NOT_FOUND) Leave();
        return found.Then(TakeOwn);
    }

    public async Task<Result<Clan>> CreateClan(Name name, Avatar avatar, ClanVisibility visibility)
    {
        var countries = OrvoDatabase.Instance;
        // The setting holds an index into allCountries; the country of the system language is the
        // fallback.
        var country = countries.allCountries[Store.Main.GetInt(SettingKeys.Country, countries.GetCountryIdBySystemLanguage())];
        var founded = await Enter(Backend.Run(SocialFunctions.CreateClan,
            new(name.DisplayName, name.Tag, avatar.LogoId, avatar.BackgroundId, avatar.ColorId, visibility, country)));
        PlayfabController.ReportAppMetricaEvent("Clan", "Create", founded.IsSuccess);
        return founded;
    }

    public Result LocalTagValidation(string? value) => StringValidator.Tag.Validate(value, ObsceneWordsFilter.GetBoolFiltered);

    public Result LocalNameValidation(string? value) => StringValidator.Name.Validate(value, ObsceneWordsFilter.GetBoolFiltered);

    public Task<Result> ValidateTag(string value) => Backend.Run(SocialFunctions.ValidateTag, new(value));

    public Task<Result> ValidateName(string value) => Backend.Run(SocialFunctions.ValidateName, new(value));

    public async Task<Result> JoinToClan(string clanId) => await Enter(Backend.Run(SocialFunctions.JoinToClan, new(clanId)));

    public async Task<Result> LeaveClan()
    {
        // Set before the request, because RemoveMember may call Leave while the answer is awaited,
        // and that must not count as a lost clan either. The second Leave then finds no stored
        // name and stops there.
        isLeaving = true;
        var left = await Backend.Run(SocialFunctions.LeaveClan, new());
        if (left.IsSuccess) Leave();
        isLeaving = false;
        return left;
    }

    public async Task<Result> AcceptJoinRequest(string profileId) =>
        (await Backend.Run(SocialFunctions.AcceptJoinRequest, InviteCommand.FromProfile(profileId))).Then(Take);

    public async Task<Result> DeclineJoinRequest(string profileId) =>
        await ChangeOwn(Backend.Run(SocialFunctions.DeclineJoinRequest, InviteCommand.FromProfile(profileId)), clan => clan.RequestToJoin.RemoveFrom(profileId));

    public async Task<Result> SendInviteToClan(string profileId)
    {
        var sent = await Backend.Run(SocialFunctions.SendInviteToClan, InviteCommand.FromProfile(profileId));
        // The invite is listed only if the player still has a clan when the answer arrives.
        if (sent.Value is { } invite) userClan.Value?.SendingInvites.Take(invite);
        return sent;
    }

    public async Task<Result> KickMember(string memberId, string? reason) =>
        await ChangeOwn(Backend.Run(SocialFunctions.KickMember, new(memberId, reason)), clan => RemoveMember(clan.Id, memberId));

    public async Task<Result> ChangeMemberRole(string memberId, string roleId) =>
        await ChangeOwn(Backend.Run(SocialFunctions.ChangeMemberRole, new(memberId, roleId)), clan => ChangeRole(clan, memberId, roleId));

    public async Task<Result> Customize(ClanCustomizationRequest request) => (await Backend.Run(SocialFunctions.Customize, request)).Then(Take);

    public async Task<Result> ChangeVisibility(ClanVisibility visibility) =>
        await ChangeOwn(Backend.Run(SocialFunctions.ChangeVisibility, new(visibility)), clan => clan.Visibility.Value = visibility);

    public async Task<Result> ChangeRegion(string region) =>
        await ChangeOwn(Backend.Run(SocialFunctions.ChangeRegion, new(region)), clan => clan.Region.Value = region);

    public async Task<Result> TransferClanBalance()
    {
        // Held from before the request, so the purse emptied afterwards is the one that was
        // current when it was sent.
        var purse = Purse.Now;
        var moved = (await Backend.Run(SocialFunctions.TransferClanBalance)).Then(Take);
        if (moved.IsSuccess) purse.Fill(Contract.Currency.CC, 0);
        return moved;
    }

    public async Task<Result> BuyLevel(int level) => (await Backend.Run(SocialFunctions.BuyLevel, new(level))).Then(Take);

    public async Task<Result> BuyLevelAccess(int level, int accessIndex) => (await Backend.Run(SocialFunctions.BuyLevelAccess, new(level, accessIndex))).Then(Take);

    /// <summary>
    /// Sends the end of the mechanic's period as it is known here, or null without a clan or a
    /// period.
    /// </summary>
    public async Task<Result> ExtendMechanicAccess() =>
        (await Backend.Run(SocialFunctions.ExtendMechanicAccess, new(userClan.Value?.Mechanic.Value.Period?.EndDate))).Then(Take);

    public bool HasLocalPermission(RolePermission permission) =>
        userClanMember.Value is { } member && MetaData.RoleConfig.HasPermissionForAction(member.Role.Value.Id, permission);

    public bool IsCarLockedForLocal(string carId, out int targetLevel)
    {
        // A car's first pack has the id of the car with this behind it. The rules of clans may name either of them.
        const string PackMark = "_0";
        // Gives the other of the two ids: "car7" leads to "car7_0", and "car7_0" to "car7".
        var packId = carId.EndsWith(PackMark, StringComparison.Ordinal) ? carId[..^PackMark.Length] : carId + PackMark;
        // Searches the things of each level and of its sublevels. If several levels name the car,
        // the last in the list counts.
        var level = MetaData.LevelConfig.Levels.FindLast(level => level.Accesses.Concat(level.SubLevels.SelectMany(static sub => sub.Accesses)).Any(Opens));
        targetLevel = level?.Value ?? -1;
        // Reaching the level is not enough, the clan must also own the access. If level 4 offers
        // the car, a clan at level 5 that has not bought it is still locked out, with targetLevel
        // 4. A car that no level names is free, with -1.
        return level is not null && !(userClan.Value is { } clan && clan.Level.Value >= level.Value && clan.Accesses.Any(Opens));

        bool Opens(Access access) => access.Type == AccessType.Car && (access.Value == carId || access.Value == packId);
    }

    /// <summary>Brings a clan up to date with those parts that the answer holds.</summary>
    public Clan Take(ClanDetailsDto dto)
    {
        // Parts that were not asked for are left alone, since their fields in the answer say
        // nothing about the clan.
        var (clan, parts) = (Get(dto.Id), dto.ClanConstraints);
        if (parts.LoadMembers)
        {
            all.Profiles.Take(dto.ProfileListDto);
            clan.MatchMembers(dto.ClanEntity.Members);
        }
        // Done before MatchContests below, so the contests of this answer are already taken when
        // the clan is matched with them.
        if (parts.LoadVersus && dto.VersusDto is { } versus) all.Contests.Take(versus);
        if (parts.LoadMainDetails)
        {
            clan.Match(dto.ClanEntity);
            clan.MatchContests(dto.ClanEntity);
        }
        if (parts.LoadBalance) clan.Balance.Value = dto.ClanEntity.Balance;
        if (parts.LoadInvites)
        {
            clan.RequestToJoin.Match(dto.ClanEntity.Invites.Received);
            clan.SendingInvites.Match(dto.ClanEntity.Invites.Sending);
        }
        if (parts.LoadCurrentSeasonDetails)
        {
            clan.SeasonId.Value = dto.SeasonDto.SeasonId;
            all.Seasons.Take(dto.SeasonDto.SeasonId, dto.SeasonDto.Participants);
        }
        // Looks up the player's member entry again, as the members may just have been matched
        // anew, and stores the clan's name if it has changed.
        if (clan == userClan.Value) SetOwn(clan);
        return clan;
    }

    public IReadOnlyList<Clan> Take(ClanListDto list)
    {
        // Each season gets its lines in one call: lines of seasons 7, 7 and 8 make two calls.
        foreach (var season in list.SeasonParticipants.GroupBy(static line => line.SeasonId)) all.Seasons.Take(season.Key, [.. season]);
        return list.Clans.ConvertAll(detail =>
        {
            var clan = Get(detail.Id);
            clan.Match(detail);
            return clan;
        });
    }

    /// <summary>Does the same as <see cref="Take(ClanDetailsDto)"/> for the clan that the player is in.</summary>
    public Clan TakeOwn(ClanDetailsDto dto)
    {
        // Take calls SetOwn only for a clan that is the player's already. One he has just entered
        // is not, so it is set here.
        var clan = Take(dto);
        SetOwn(clan);
        all.Profiles.EnterClan(clan.Id);
        return clan;
    }

    public void AddMember(ClanMemberDto member)
    {
        // News of a clan that is not known is dropped; loading the clan brings its members anyway.
        if (!TryGetClan(member.ClanId, out var clan)) return;
        clan.AddMember(member.MemberEntity);
        all.Seasons.AddMember(clan.Id, member.Id);
        if (member.Id != UserId) return;
        SetOwn(clan);
        all.Profiles.EnterClan(clan.Id);
    }

    /// <summary>
    /// The seasons are told even if the clan is not known. The player's membership, or another's
    /// ClanId, is cleared only if it still points to this clan, so late news of a former clan does
    /// no harm to the present one.
    /// </summary>
    public void RemoveMember(string clanId, string memberId)
    {
        if (TryGetClan(clanId, out var clan)) clan.RemoveMember(memberId);
        all.Seasons.RemoveMember(clanId, memberId);
        if (memberId == UserId && userClan.Value?.Id == clanId) Leave();
        else if (all.Profiles.TryGetProfile(memberId, out var member) && member.ClanId.Value == clanId) member.ClanId.Value = null;
    }

    /// <summary>
    /// Does nothing if the member or the role is unknown.
    /// </summary>
    public void ChangeRole(Clan clan, string memberId, string roleId)
    {
        if (clan.GetMember(memberId) is { } member && MetaData.RoleConfig.TryGetRole(roleId, out var role)) member.Role.Value = role;
    }

    /// <summary>The player has no clan any more.</summary>
    public void Leave()
    {
        // Must run before SetOwn(null), which drops the reference to the clan. It is skipped when
        // the clan was never loaded in this session, yet the stored name below can still report
        // the loss.
        if (userClan.Value is { } clan)
        {
            clan.RemoveMember(UserId!);
            all.Seasons.RemoveMember(clan.Id, UserId!);
        }
        SetOwn(null);
        all.Profiles.LeaveClan(UserId!);
        // The stored name marks a membership not yet ended here. Deleting it makes a repeated call
        // stop at this point, so the loss is reported once.
        if (Store.Main.GetText(OwnKey) is not { Length: > 0 } name) return;
        Store.Main.Delete(OwnKey);
        // Only a player who did not leave by himself is told.
        if (!isLeaving) LostClan.Value = name;
    }

    /// <summary>
    /// A clan met for the first time is registered with nothing but its id; the caller fills it.
    /// </summary>
    private Clan Get(string id)
    {
        if (!known.TryGetValue(id, out var clan)) known[id] = clan = new Clan(id);
        return clan;
    }

    private void SetOwn(Clan? clan)
    {
        // The member goes first, so that those who follow UserClan already find the matching
        // member. It can be null beside a clan whose members are not loaded.
        userClanMember.Value = clan?.GetMember(UserId);
        userClan.Value = clan;
        // A null clan leaves the stored name in place, because Leave still has to read it.
        if (clan?.Name.Value.DisplayName is { Length: > 0 } name && name != Store.Main.GetText(OwnKey)) Store.Main.Set(OwnKey, name);
    }

    /// <summary>Takes the clan that the player founds or joins. If the answer was lost he may be in it all the same, so his clan is loaded.</summary>
    public async Task<Result<Clan>> Enter(Task<Result<ClanDetailsDto>> asked)
    {
        var answer = await asked;
        if (answer.Error is not { IsUndecided: true }) return answer.Then(TakeOwn);
        // If the clan is found, the lost answer turns into a success. Otherwise the first error is
        // returned, not that of the loading.
        return await LoadLocalClan(ClanConstraints.Full) is { IsSuccess: true } own ? own : Result<Clan>.Failure(answer.Error);
    }

    /// <summary>Changes the player's clan here once the server has changed it.</summary>
    private async Task<Result> ChangeOwn(Task<Result> asked, Action<Clan> change)
    {
        var result = await asked;
        // The clan is read after the answer, so nothing is changed if the player has left in the
        // meantime.
        if (result.IsSuccess && userClan.Value is { } clan) change(clan);
        return result;
    }
}

/// <summary>
/// Success is judged by the value being present. A result with neither value nor error becomes a
/// failure with UNKNOWN, and the function is not called for failures.
/// </summary>
internal static class ResultExtensions
{
    /// <summary>Passes the value of a success to a function and returns the result of that. A failure stays a failure.</summary>
    public static Result<TOther> Then<T, TOther>(this Result<T> result, Func<T, TOther> take) =>
        result.Value is { } value ? Result<TOther>.Success(take(value)) : Result<TOther>.Failure(result.Error ?? Error.FromTemplate(ErrorCode.UNKNOWN));
}

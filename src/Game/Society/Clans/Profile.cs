using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Data;
using R3;

namespace Orvo.Game.Society.Clans;

/// <summary>A player as others see him. There is one object for each player; screens follow it, and only the services change it.</summary>
public sealed class Profile(string id)
{
    public string Id { get; } = id;
    /// <summary>The player of this game.</summary>
    public bool IsLocal => Id == Identity.Now.Id;

    public ReactiveProperty<string> DisplayName { get; } = new("");
    /// <summary>What others call him: his name, or his id as long as he has none.</summary>
    public string Called => DisplayName.Value.Length > 0 ? DisplayName.Value : Id;
    /// <summary>None for a player without a clan.</summary>
    public ReactiveProperty<string?> ClanId { get; } = new();
    public ReactiveProperty<long> CareerExperience { get; } = new();
    public ReactiveProperty<bool> IsPremiumCareer { get; } = new();
    public ReactiveProperty<int> PreviewBackgroundId { get; } = new();

    /// <summary>Invitations from clans.</summary>
    public ReactiveCollection<Invite> ReceivedInviteToClanList { get; } = [];
    /// <summary>His requests to clans that have not answered yet.</summary>
    public ReactiveCollection<Invite> SendingInviteToClanList { get; } = [];
    /// <summary>All his requests to clans until their time is over, answered ones too. Nothing in the game reads it.</summary>
    public ReactiveCollection<Invite> HistorySendingInvite { get; } = [];

    public ReactiveProperty<SeasonResultDetail?> LastSeasonResult { get; } = new();
    public ReactiveProperty<bool> HasUnclaimedSeasonReward { get; } = new();

    /// <summary>Takes those parts that the answer holds.</summary>
    public void Match(ProfileDetail detail, ProfileConstraints parts)
    {
        if (parts.LoadMainDetails)
        {
            SetDisplayName(detail.Name);
            PreviewBackgroundId.Value = detail.BackgroundId;
            ClanId.Value = detail.ClanId;
            CareerExperience.Value = detail.Career.CareerExp;
            IsPremiumCareer.Value = detail.Career.IsPremium;
        }
        if (parts.LoadSeasonDetails) SetLastSeasonResult(detail.LastSeasonResult);
        if (parts.LoadInvites)
        {
            ReceivedInviteToClanList.Match(detail.InvitesToClan.Received);
            SendingInviteToClanList.Match(detail.InvitesToClan.Sending);
            HistorySendingInvite.Match(detail.InvitesToClan.History);
        }
    }

    /// <summary>The player's own name is known before the server of clans knows it.</summary>
    public void SetDisplayName(string? name) =>
        DisplayName.Value = IsLocal && string.IsNullOrWhiteSpace(name) ? Identity.Now.DisplayName ?? "" : name ?? "";

    public void AddSendingJoinRequest(Invite invite)
    {
        SendingInviteToClanList.Take(invite);
        HistorySendingInvite.Take(invite);
    }

    /// <summary>For a player who has joined a clan: nothing else is open then.</summary>
    public void RemoveAllInvites()
    {
        ReceivedInviteToClanList.Clear();
        SendingInviteToClanList.Clear();
    }

    public void SetLastSeasonResult(SeasonResultDetail? result)
    {
        LastSeasonResult.Value = result;
        HasUnclaimedSeasonReward.Value = result is { Reward.IsClaimed: false };
    }

    public void SetClaimedSeasonReward()
    {
        if (LastSeasonResult.Value is { } result) result.Reward.IsClaimed = true;
        HasUnclaimedSeasonReward.Value = false;
    }
}

using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using Orvo.Online;

namespace Orvo.Game.Society;

/// <summary>Who is the player's friend. The server decides; the list here follows its answers.</summary>
public static class Friendships
{
    public static bool Has(string id) => Social.Now.Friends.Exists(friend => friend.FriendPlayFabId == id);

    /// <summary>Loads the list of friends anew, with their present names.</summary>
    /// <returns>Whether the server has answered.</returns>
    public static async Task<bool> Load()
    {
        try
        {
            await PlayfabController.instance!.GetFriends();
        }
        catch (Exception fault)
        {
            Log.Info($"The friends can't be read: {fault.Message}");
            return false;
        }
        // If profiles and clans can't be loaded, the friends are still listed by name.
        string[] unknown = [.. Social.Now.Friends.Select(static friend => friend.FriendPlayFabId).Where(static id => !SocialServices.Now.Profile.TryGetProfile(id, out _))];
        if (unknown.Length > 0) await SocialServices.Now.Profile.LoadProfiles(unknown, ProfileConstraints.Default);
        string[] clans = [.. Social.Now.Friends.Select(static friend => ClanIdOf(friend.FriendPlayFabId)).OfType<string>().Distinct()
            .Where(static id => id.Length > 0 && !SocialServices.Now.Clan.TryGetClan(id, out _))];
        if (clans.Length > 0) await SocialServices.Now.Clan.LoadClans(clans, ClanConstraints.Default);
        return true;
    }

    /// <summary>The short name of a player's clan, as far as both are known; empty without one.</summary>
    public static string ClanTagOf(string id) => SocialServices.Now.Clan.TryGetClan(ClanIdOf(id), out var clan) ? clan.Name.Value.Tag : "";

    /// <summary>Friends who are online first, then by name.</summary>
    public static List<Friend> Sorted() =>
        [.. Social.Now.Friends.OrderByDescending(static friend => OnlineStatusService.Now.GetOrCreateStatus(friend.FriendPlayFabId).IsOnline.CurrentValue)
            .ThenBy(static friend => friend.GetUserName(), StringComparer.CurrentCultureIgnoreCase)];

    /// <returns>Whether that player is a friend now.</returns>
    public static async Task<bool> Add(string id, string name)
    {
        var social = Social.Now;
        if (!await OnlineServices.Backend.AddFriend(id).Told())
        {
            // The player may have added him at another computer.
            if (!await Load() || !Has(id)) return false;
            AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("friendAlready"));
            return true;
        }
        social.Friends.Add(new Friend(id, name));
        Journal.Count(Feat.NewFriend);
        return true;
    }

    /// <summary>Asks the player first.</summary>
    /// <returns>Whether that player is no longer a friend.</returns>
    public static async Task<bool> Remove(Component asker, string id, string name)
    {
        var social = Social.Now;
        if (!await Deal.Agrees(asker, string.Format(LocalizationService.Instance.GetTextByKey("deleteFriend"), RichText.Escape(name)))) return false;
        if (!await OnlineServices.Backend.RemoveFriend(id).Told()) return false;
        social.Friends.RemoveAll(friend => friend.FriendPlayFabId == id);
        AnimationManager.instance?.ShowPopUpMessage(LocalizationService.Instance.GetTextByKey("friendDel"));
        return true;
    }

    private static string? ClanIdOf(string id) => SocialServices.Now.Profile.TryGetProfile(id, out var profile) ? profile.ClanId.CurrentValue : null;
}

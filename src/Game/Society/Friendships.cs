using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Online;

namespace Orvo.Game.Society;

/// <summary>Who is the player's friend. The server decides; the list here follows its answers.</summary>
public static class Friendships
{
    public static bool Has(string id) => Social.Now.Friends.Exists(friend => friend.FriendPlayFabId == id);

    /// <returns>Whether he is a new friend.</returns>
    public static async Task<bool> Add(string id, string name)
    {
        var social = Social.Now;
        if (!await OnlineServices.Backend.AddFriend(id).Told()) return false;
        social.Friends.Add(new Friend(id, name));
        PlayfabController.instance?.SetTaskProgress(1, false, "task_86");
        return true;
    }

    /// <summary>Asks the player first.</summary>
    /// <returns>Whether he is a friend no more.</returns>
    public static async Task<bool> Remove(Component asker, string id, string name)
    {
        var social = Social.Now;
        if (!await Deal.Agrees(asker, string.Format(LocalizationService.Instance.GetTextByKey("deleteFriend"), RichText.Escape(name)))) return false;
        if (!await OnlineServices.Backend.RemoveFriend(id).Told()) return false;
        social.Friends.RemoveAll(friend => friend.FriendPlayFabId == id);
        return true;
    }
}

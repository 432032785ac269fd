using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Widgets;

/// <summary>Asks whether a friend shall go, and then removes him; in the garage and in matches.</summary>
public interface IFriendsRemover
{
    void RemoveFromFriends(string id, Action? onSuccess);
}

/// <summary>The garage leaves it to its list of friends.</summary>
public class GarageFriendsRemoverAdapter : IFriendsRemover
{
    public void RemoveFromFriends(string id, Action? onSuccess) => Current<IFriendsList>.It?.RemoveFriend(id, onSuccess);
}

/// <summary>Matches have no list of friends and ask over the road.</summary>
public class GameFriendsRemoverAdapter(IAnimationService animationService) : IFriendsRemover
{
    public void RemoveFromFriends(string id, Action? onSuccess)
    {
        if (Current<IMatch>.It is not { } match || ConfirmationController.instance is not { } dialog) return;
        var name = Social.Now.Friends.Find(friend => friend.FriendPlayFabId == id)?.TitleDisplayName ?? id;
        var question = string.Format(LocalizationService.Instance.GetTextByKey("deleteFriend"), name.WithoutTags());
        match.Hud.StartRoutine(dialog.Confrimator(null, (_, yes) =>
        {
            if (yes) match.Hud.StartRoutine(Remove(id, onSuccess));
        }, sell: true, message: question));
    }

    private IEnumerator Remove(string id, Action? onSuccess)
    {
        if (Current<IBackendSession>.It is not { } backend) yield break;
        var social = Social.Now;
        var request = backend.RemoveFriend(id);
        animationService.ShowLoadingBar(true);
        try
        {
            yield return request;
        }
        finally
        {
            animationService.ShowLoadingBar(false);
        }
        if (request.Result is { } problem)
        {
            Log.Error(problem);
            yield break;
        }
        social.Friends.RemoveAll(friend => friend.FriendPlayFabId == id);
        onSuccess?.Invoke();
    }
}

using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Society;
using Orvo.Game.Widgets;

namespace Orvo.Game.Friends.Gifts;

/// <summary>Presents in the garage: it looks for new ones, and shows their wrapping.</summary>
public sealed class GarageGiftController : GiftController, IGifts
{
    private const float UpdateTime = 20;

    /// <summary>Presents that came, or came back, and that the player has not been told of yet.</summary>
    private readonly HashSet<string?> untold = [];

    public bool HasLostGift => Gifts.HasLostGift;

    public void ChooseFriendFor(string giftId)
    {
        if (!ShowLimitNotification())
            FriendSelectionPanel.Open((friend, name) => BuyGift(friend, name, giftId));
    }

    protected override void OnWake()
    {
        base.OnWake();
        Current<IGifts>.It = this;
        if (Gifts.PlayerGiftData.Find(static gift => gift.IsNew) is { } waiting) AnnounceNew(waiting);
    }

    protected override void OnStart()
    {
        UiController.instance?.friendsButton.Holds(GiftSignal.Make());
        UiController.OnScreenSwitchedEvent.Add(this, (_, _) => TellNews());
        StartRoutine(Watch());
    }

    protected override void OnSendGift(string playerId, string nickName, string giftId)
    {
        // The player may have tried a friend before who has it already. The refusal would still lie over the box.
        AnimationManager.instance?.PopUpOff();
        GiftOpening.Wrap(giftId, nickName);
    }

    private static void AnnounceNew(GiftData gift) => Announce(Say("giftWaits", "<nick>", RichText.Escape(gift.FriendNickname)));

    private static void Announce(string text) =>
        Social.Now.Notifications.Push(new Notification(text, static () => UiController.instance?.SwitchScreen(ScreenId.Gifts)));

    private IEnumerator Watch()
    {
        while (true)
        {
            yield return Wait.RealSeconds(UpdateTime);
            if (!StopCheckGifts && Identity.Now.IsLoaded) yield return CheckReceivingGift();
        }
    }

    private async Task CheckReceivingGift()
    {
        var gifts = Gifts;
        // A present was bought, and the line broke before it was sent.
        if (gifts.BufferGiftData is { } owed && await gifts.GetData() && !StopCheckGifts)
        {
            if (gifts.LostGifts.FirstOrDefault(gift => gift.giftId == owed.giftId) is { instanceId: { } bought })
                await SendGift(owed.recipientId, Social.Now.Friends.Find(friend => friend.FriendPlayFabId == owed.recipientId)?.GetUserName() ?? "", bought);
            else gifts.BufferGiftData = null;
        }
        var known = gifts.PlayerGiftData.Select(static gift => gift.instanceId).ToHashSet();
        var sent = gifts.PlayerGiftData.Where(static gift => gift is { IsSender: true, IsLost: false }).Select(static gift => gift.instanceId).ToHashSet();
        if (!await gifts.CheckReceivingGift()) return;
        var found = gifts.PlayerGiftData.Find(gift => gift.IsNew && !known.Contains(gift.instanceId));
        // A present that the player sent comes back if another friend gave the same thing at the same moment.
        var returned = gifts.LostGifts.FirstOrDefault(gift => sent.Contains(gift.instanceId));
        if (found is not null) untold.Add(found.instanceId);
        if (returned is not null) untold.Add(returned.instanceId);
        if (TellNews()) AnimationManager.instance?.ShowNotificationsFromStack();
    }

    /// <summary>
    /// Tells the player of new presents, but only on the garage's first screen. Before he gets there he may have unpacked them or given them away: then he is told
    /// nothing.
    /// </summary>
    /// <returns>Whether there is something to read now.</returns>
    private bool TellNews()
    {
        if (untold.Count == 0 || UiController.instance is not { currentScreenID: ScreenId.Main }) return false;
        var news = Gifts.PlayerGiftData.FindAll(gift => untold.Contains(gift.instanceId));
        untold.Clear();
        var (found, returned) = (news.Find(static gift => gift.IsNew), news.Find(static gift => gift.IsLost));
        if (found is not null) AnnounceNew(found);
        if (returned is not null) Announce(Say("giftCameBack", "<giftId>", Say(returned.giftId)));
        return found is not null || returned is not null;
    }
}

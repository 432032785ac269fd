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
        if (Gifts.PlayerGiftData.Find(static gift => gift.IsNew) is { } waiting) Announce(waiting);
    }

    protected override void OnStart()
    {
        UiController.instance?.friendsButton.Holds(GiftSignal.Make());
        StartRoutine(Watch());
    }

    protected override void OnSendGift(string playerId, string nickName, string giftId) => GiftOpening.Wrap(giftId, nickName);

    private static void Announce(GiftData gift) => Social.Now.Notifications.Push(new Notification(Say("giftWaits", "<nick>", RichText.Escape(gift.FriendNickname)),
        static () => UiController.instance?.SwitchScreen(ScreenId.Gifts)));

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
        if (!await gifts.CheckReceivingGift() || gifts.PlayerGiftData.Find(gift => gift.IsNew && !known.Contains(gift.instanceId)) is not { } found) return;
        Announce(found);
        if (UiController.instance is { currentScreenID: ScreenId.Main }) AnimationManager.instance?.ShowNotificationsFromStack();
    }
}

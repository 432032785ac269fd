using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Society;
using Orvo.Game.Widgets;

namespace Orvo.Game.Friends.Gifts;

/// <summary>Buys presents for others and sees to it that they arrive. What was paid for is never lost: it waits among the player's gifts until somebody has it.</summary>
public abstract class GiftController : Component
{
    /// <summary>The controller of the scene that is open.</summary>
    public static GiftController? CurrentGiftController => Current<GiftController>.It;

    protected static GiftManager Gifts => GiftManager.Now;

    /// <summary>A present is being bought or sent. Nobody looks for new ones meanwhile.</summary>
    protected bool StopCheckGifts { get; private set; }

    /// <summary>Shows what there is to give.</summary>
    public void ShowGiftSelectionPanel(string playerId, string nickName) => GiftSelectionPanel.Open(this, playerId, nickName);

    /// <summary>Tells the player if he has reached a limit, and can give no more presents for now.</summary>
    /// <returns>Whether he has.</returns>
    public static bool ShowLimitNotification()
    {
        if (!Gifts.IsDailyLimitReached && !Gifts.IsNewGiftLimitReached) return false;
        AnimationManager.ShowRefusal(Say(Gifts.IsDailyLimitReached ? "dailyGiftLimitReached" : "giftLimitReached"));
        return true;
    }

    /// <summary>Buys a present, unless its receiver has no use for it, and sends it.</summary>
    public async Task<bool> BuyGift(string playerId, string nickName, string giftId)
    {
        if (StopCheckGifts) return false;
        var wish = new BufferGiftData(playerId, giftId);
        // The player has read that his present did not go out, and gives it again: it is paid for already.
        var isPaid = Gifts.BufferGiftData == wish;
        if (!isPaid && ShowLimitNotification()) return false;
        StopCheckGifts = true;
        try
        {
            if (isPaid) return await SendPaid(playerId, nickName, giftId);
            if (await ServerApi.Gift.GetFriendsData(playerId).Told() is not { Success: true, Data: var friend }) return false;
            if (GiftManager.GetObjection(giftId, friend) is { } objection)
            {
                AnimationManager.ShowRefusal(Say(objection, "<nick>", RichText.Escape(nickName)));
                return false;
            }
            if (!await Checkout.Agrees(giftId)) return false;
            if (!await ServerApi.Shop.BuyProduct(giftId, isGift: true).Told()) return false;
            Gifts.BufferGiftData = wish;
            return await SendPaid(playerId, nickName, giftId);
        }
        finally
        {
            StopCheckGifts = false;
        }
    }

    /// <summary>Sends a present that was bought before.</summary>
    public async Task<bool> SendGift(string playerId, string nickName, string instanceId)
    {
        if (StopCheckGifts || Gifts.LostGifts.FirstOrDefault(gift => gift.instanceId == instanceId) is not { } gift) return false;
        StopCheckGifts = true;
        try
        {
            return await Send(playerId, nickName, gift.giftId, instanceId);
        }
        finally
        {
            StopCheckGifts = false;
        }
    }

    protected static string Say(string key, params string[] arguments) => LocalizationService.Instance.GetTextWithArgument(key, arguments);

    protected override void OnWake() => Current<GiftController>.It = this;

    protected static void ShowSent(string giftId) => AnimationManager.instance?.ShowPopUpMessage(Say("successfulSendGift", "<giftId>", Say(giftId)));

    /// <summary>Shows the player that his present is on its way.</summary>
    protected abstract void OnSendGift(string playerId, string nickName, string giftId);

    private void TellSent(string playerId, string nickName, string giftId)
    {
        if (!IsDestroyed) OnSendGift(playerId, nickName, giftId);
        // The scene has changed meanwhile, and with it the ways to show it.
        else ShowSent(giftId);
    }

    /// <summary>Sends a present that is paid for. If none of its kind waits any more, it has arrived already, and only the answer was lost.</summary>
    private async Task<bool> SendPaid(string playerId, string nickName, string giftId)
    {
        var gifts = Gifts;
        if (!await gifts.GetData().WithSign())
        {
            AnimationManager.ShowRefusal(Say("failedSendGift"));
            return false;
        }
        if (gifts.LostGifts.FirstOrDefault(gift => gift.giftId == giftId) is { instanceId: { } bought }) return await Send(playerId, nickName, giftId, bought);
        gifts.BufferGiftData = null;
        TellSent(playerId, nickName, giftId);
        return true;
    }

    private async Task<bool> Send(string playerId, string nickName, string giftId, string instanceId)
    {
        var gifts = Gifts;
        var answer = await gifts.SendGift(playerId, instanceId, isInstanceId: true).WithSign();
        // Only where the server has not answered is it tried again.
        if (answer.Success || answer.Declined) gifts.BufferGiftData = null;
        if (answer.Error is { } error)
        {
            AnimationManager.ShowRefusal($"{Deal.Explain(error)} {Say("failedSendGift")}");
            await gifts.GetData();
            return false;
        }
        TellSent(playerId, nickName, giftId);
        return true;
    }
}

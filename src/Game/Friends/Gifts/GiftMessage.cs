using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends.Gifts;

/// <summary>A present in the list: who gave what to whom, and what is left to do about it.</summary>
public sealed class GiftMessage : Component
{
    public const float Height = 104;

    private GiftData gift = null!;
    private Image back = null!;
    private Label sign = null!, description = null!, date = null!, state = null!;
    private Button receiveButton = null!, selectFriendButton = null!;

    public static GiftMessage Make()
    {
        var row = Row(24, (28, 0), name: "Gift").OnCard();
        var made = row.Object.Add<GiftMessage>();
        made.back = row.Object.Get<Image>()!;
        return made.Holds(
            made.sign = Sign(Icon.Gift, Theme.Title),
            Column(2).Grow().Holds(
                made.description = Text().With(static text => text.Overflow = Overflow.Dots),
                Row(16).Holds(made.date = Text(size: Theme.Small, color: Theme.Muted), made.state = Text(size: Theme.Small, color: Theme.Muted))),
            made.receiveButton = MainButton("", () => GiftOpening.Unpack(made.gift), "Unpack").Says("unpackGift").Height(Theme.Touch),
            made.selectFriendButton = MainButton("", () => ChooseFriend(made.gift), "Choose a friend").Says("selectFriend").Height(Theme.Touch));
    }

    public void Show(GiftData shown)
    {
        gift = shown;
        var isWaiting = gift.IsNew || gift.IsLost;
        description.Text = LocalizationService.Instance.GetTextWithArgument(gift.IsLost ? "youNotSendGift" : gift.IsSender ? "youSendGift" : "giftSentToYou",
            "<giftId>", LocalizationService.Instance.GetTextOr(gift.giftId, gift.giftId), "<nick>", RichText.Escape(gift.FriendNickname));
        date.Text = gift.receivingDate.ToLocalTime().ToString("d.MM.yy", CultureInfo.InvariantCulture);
        state.Text = StatTexts.Say(gift.IsLost ? "giftWithoutFriend" : gift.IsNew ? "waitReceiving" : gift.IsSender ? "giftIsSent" : "received");
        sign.Color = isWaiting ? Theme.Accent : Theme.Disabled;
        description.Color = isWaiting ? Theme.Text : Theme.Muted;
        back.Edge = isWaiting ? Theme.Accent : Theme.Line;
        receiveButton.Object.Active = gift.IsNew;
        selectFriendButton.Object.Active = gift.IsLost;
    }

    // Meanwhile the row may show another present.
    private static void ChooseFriend(GiftData gift) => FriendSelectionPanel.Open((friendId, name) =>
        GiftController.CurrentGiftController?.SendGift(friendId, name, gift.instanceId ?? "") ?? Task.FromResult(false));
}

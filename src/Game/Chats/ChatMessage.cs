using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Chats;

/// <summary>A line of the chat. The player's own lines stand at the right. A press on somebody else's opens what can be done about it.</summary>
internal sealed class ChatMessage : Component
{
    private const float Widest = 560;

    private Action<ChatMessage> chosen = null!;
    private Flow row = null!;
    private Button bubble = null!;
    private Label nickname = null!, text = null!, gift = null!;

    public Message Message { get; private set; } = null!;
    public Rect Bubble => bubble.RectOf();

    // Figures of the game, such as the fortune teller, have no id.
    private bool IsFromOther => !Message.IsGift && Message.playfabID.Length > 0 && Message.playfabID != Identity.Now.Id;

    public static ChatMessage Make(Action<ChatMessage> chosen)
    {
        var row = Row(0, name: "Message");
        var made = row.Object.Add<ChatMessage>();
        (made.row, made.chosen) = (row, chosen);
        return made.Holds(
            made.bubble = CardButton(made.Choose, "Said", 2, (20, 12)).And<Button, NoFocusWhileTyping>().Holds(
                made.nickname = Words(Theme.Small),
                Row(12).Holds(
                    made.gift = Sign(Icon.Gift, Theme.Caption, Theme.Gold),
                    made.text = Words(Theme.Normal).Wrapped())));

        // Players' names and words are letters and never tags.
        static Label Words(float size) => Text("", size).With(static label => (label.Plain, label.RectOf().MaxWidth) = (true, Widest));
    }

    public void Show(Message message)
    {
        Message = message;
        var isOwn = message.playfabID == Identity.Now.Id;
        row.Along = isOwn ? Align.End : Align.Start;
        bubble.ShowsState = IsFromOther;
        bubble.Object.Get<Image>()!.Color = isOwn ? Color.Lerp(Theme.Raised, Theme.Accent, 0.22f) : Theme.Raised;
        gift.Object.Active = message.IsGift;
        nickname.Object.Active = !isOwn && !message.IsGift;
        nickname.Text = message.nickname;
        nickname.Color = message.isPlayerPremium ? OrvoSettings.Instance.clubMembershipNickColor : Theme.Accent;
        text.Text = message.IsHidden ? LocalizationService.Instance.GetTextByKey("messageBannedByLocalPlayer") : message.text;
        text.Color = message.IsHidden ? Theme.Disabled : Theme.Text;
    }

    private void Choose()
    {
        if (IsFromOther) chosen(this);
    }
}

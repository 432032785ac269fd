using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Society.Conversation;
using Orvo.Game.Widgets;
using Orvo.Online.Voice;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Chats;

/// <summary>What the player can do about somebody's message. Choices that are already in force are lit.</summary>
internal sealed class ChatMessageExtraPanel : BesidePanel
{
    private const float SecondsOfNotice = 1.5f;

    private Action changed = null!;
    private Message message = null!;
    private Button report = null!, hide = null!, mute = null!;
    private Label copied = null!;

    /// <summary>The sender's voice; none when he has left or can't be heard.</summary>
    private ChatParticipant? Voice => ChannelLine.Now.Voice.Find(GameManager.Instance?.VoiceChanelName ?? "", message.playfabID);

    /// <param name="changed">Called when messages may look different, so that they are drawn anew.</param>
    public static ChatMessageExtraPanel Make(Action changed) => Make<ChatMessageExtraPanel>(420, made =>
    {
        made.changed = changed;
        return
        [
            made.report = Choice(Icon.Warning, "reportMessage", () => made.Report().ByItself("A report")),
            made.hide = Choice(Icon.Hide, "hideMessages", made.Hide),
            made.mute = Choice(Icon.Mute, "muteVoice", made.Mute),
            Choice(Icon.Copy, "copyMessage", made.Copy),
            made.copied = Text(size: Theme.Small, color: Theme.Good, align: Align.Middle).Says("copied").Hidden(),
        ];
    });

    public void Open(ChatMessage row)
    {
        message = row.Message;
        copied.Object.Active = false;
        OpenAt(row.Bubble);
        UpdateUI();
    }

    private void UpdateUI()
    {
        mute.Usable = Voice is not null;
        Light(report, message.reported);
        Light(hide, ChatBans.Has(message.playfabID));
        Light(mute, Voice is { IsMuted: true });
        changed();

        static void Light(Button button, bool isOn) => button.Label!.Color = isOn ? Theme.Accent : Theme.Muted;
    }

    private async Task Report()
    {
        var reported = message;
        if (reported.reported || UIObject.instance is not { } hud) return;
        if (!await hud.reportSystemManager.ReportPlayerMessage(reported.nickname, reported.playfabID)) return;
        reported.reported = true;
        UpdateUI();
    }

    private void Hide()
    {
        ChatController.Instance?.BanAllMessages(message.playfabID);
        UpdateUI();
    }

    private void Mute()
    {
        if (Voice is { } voice) voice.IsMuted = !voice.IsMuted;
        UpdateUI();
    }

    private void Copy()
    {
        message.text.CopyToClipboard();
        copied.Object.Active = true;
        Loop.Delay(SecondsOfNotice, () => copied.Object.Active = false, copied);
    }
}

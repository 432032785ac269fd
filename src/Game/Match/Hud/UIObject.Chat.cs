using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The chat's place on the screen of a match. What is said there is the chat's own matter.
public sealed partial class UIObject
{
    private ChatPopUps popUps = null!;
    private int newMessages;
    private bool hasVoice;
    private readonly List<Button> chatButtons = [];
    private readonly List<Button> talkButtons = [];
    private readonly List<Badge> unread = [];
    // What is shown after the player's own finish. It is hidden while the chat is open.
    private Component afterFinish = null!;

    /// <summary>The whole screen, for the chat to fill.</summary>
    public SceneObject chatUI { get; private set; } = null!;

    private Button? OpenChatButton => chatButtons.Find(static button => button.Running);

    /// <summary>Messages that came while the chat was closed.</summary>
    public int NewMessages
    {
        get => newMessages;
        set
        {
            newMessages = Math.Max(value, 0);
            foreach (var badge in unread) badge.Count = newMessages;
        }
    }

    /// <summary>The player holds one of the buttons for talking.</summary>
    public bool IsTalkHeld => talkButtons.Exists(static button => button.Object.Get<Tarvo_UIController>() is { pressing: true });

    /// <summary>Shows the buttons for talking where the match has a voice channel, as long as others are there.</summary>
    public void OfferTalk(bool isOffered) => hasVoice = isOffered;

    /// <summary>Shows a message over the road.</summary>
    public void PopUp(Message message) => popUps.Add(message);

    /// <summary>Drops the messages over the road, as the open chat shows them all.</summary>
    public void ForgetPopUps() => popUps.Clear();

    public void OpenChat()
    {
        SetChat(true);
        Current<IMatchChat>.It?.Open(isFinish: spectating.Object.Active || waitingFinishUI.Active || finishUI.Active && watchOthers.Object.Active);
    }

    /// <summary>Back to the road, or to what is shown after the player's finish.</summary>
    public void CloseChat()
    {
        SetChat(false);
        Current<IMatchChat>.It?.Close();
    }

    // Closes the chat when something happens behind it, but never cuts short a player who is writing.
    private void CloseReadChat()
    {
        if (Current<IMatchChat>.It is not { IsWriting: true }) SetChat(false);
    }

    /// <summary>Lets an invitation stand for some seconds; then it is gone from the chat too.</summary>
    public void StartInvitePanelDisable(IInvitePanel panel, Invite invite, float lifetime) => StartRoutine(CountDown(panel, invite, lifetime, () =>
    {
        if (!invite.readed) NewMessages--;
        Current<IMatchChat>.It?.Forget(invite);
    }));

    /// <summary>The same for an invitation over the road; the chat keeps its own row of it.</summary>
    public void StartInvitePanelDisableWithoutRemove(IInvitePanel panel, Invite invite, float lifetime) => StartRoutine(CountDown(panel, invite, lifetime, null));

    private static IEnumerator CountDown(IInvitePanel panel, Invite invite, float lifetime, Action? ended)
    {
        panel.SetStateButton(pending: false);
        for (var left = lifetime; left > 0 && !panel.IsDestroyed && !invite.IsOver; left -= Clock.FrameTime)
        {
            panel.Left = left / lifetime;
            yield return null;
        }
        if (!panel.IsDestroyed) panel.Shown = false;
        ended?.Invoke();
    }

    // Alone there is nobody to talk to, and nobody to report.
    private void OfferCompany()
    {
        var hasCompany = RoomClient.Current.Room is { PlayerCount: > 1 };
        reportButton.Object.Active = hasCompany;
        foreach (var button in talkButtons) button.Object.Active = hasVoice && hasCompany;
    }

    private void SetChat(bool isOpen)
    {
        const float MiddleBesideIt = 660, TextBesideIt = 440;
        chatUI.Active = isOpen;
        afterFinish.Object.Active = !isOpen;
        topMessages.RectOf().Position = new Vector2(isOpen ? MiddleBesideIt : 0, BelowNumbers);
        NotificationPanel.WidthOfText = isOpen ? TextBesideIt : NotificationPanel.BesideOffers;
    }

    /// <summary>Makes one of the buttons that open the chat. <see cref="buttonChat"/> is the one over the road.</summary>
    private Button ChatButton(string name)
    {
        var badge = Badge(0);
        unread.Add(badge);
        var button = IconButton(Icon.Chat, OpenChat, name).Tells("iconChat").Holds(badge).Hidden();
        chatButtons.Add(button);
        return button;
    }

    private Button TalkButton(string name)
    {
        // The added component tells whether the button is held.
        var button = IconButton(Icon.Microphone, name: name).Tells("keyTalk").And<Button, Tarvo_UIController>().Hidden();
        talkButtons.Add(button);
        return button;
    }

    // With others in the room, the keyboard's focus starts on the chat button after the finish, so that Enter opens the chat as it does on the road.
    private void OfferChat()
    {
        if (Devices.Last != DeviceKind.Gamepad && RoomClient.Current.Room is { PlayerCount: > 1 } && OpenChatButton is { } chat) Focus.Lead(chat);
    }

    private void HearChatKey()
    {
        if (!InputManager.Game.Actions.Chat.WasPressed || OpenChatButton is not { } chat) return;
        // On the keyboard this key is Enter, which presses whatever has the focus. So it opens the chat only from the chat's own button.
        if (Devices.Last == DeviceKind.Gamepad || Focus.Current == chat) OpenChat();
    }

    private Component Chat() => Area(name: "Chat").Fill().Hidden().LiesOverRoad().With(chat => chatUI = chat.Object);
}

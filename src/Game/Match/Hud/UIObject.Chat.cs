using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The chat's place on the screen of a match. What is said there is the chat's own matter.
public sealed partial class UIObject
{
    private ChatPopUps popUps = null!;
    private int newMessages;

    /// <summary>An invitation's time has run out.</summary>
    public event Action? DisableInvitePanel;

    /// <summary>The whole screen, for the chat to fill.</summary>
    public SceneObject chatUI { get; private set; } = null!;

    /// <summary>Messages that came while the chat was closed.</summary>
    public int NewMessages
    {
        get => newMessages;
        set => unread.Count = newMessages = Math.Max(value, 0);
    }

    /// <summary>Shows a message over the road.</summary>
    public void PopUp(Message message) => popUps.Add(message);

    /// <summary>The chat has opened and shows them all.</summary>
    public void ForgetPopUps() => popUps.Clear();

    public void OpenChat()
    {
        gameUI.Active = false;
        congregationMode?.Object.Active = false;
        chatUI.Active = true;
        Current<IMatchChat>.It?.Open(finishUI.Active || waitingFinishUI.Active || monitoringScreenUI.Active);
    }

    /// <summary>Back to the road, unless the player's match is over.</summary>
    public void CloseChat()
    {
        IsShown = true;
        congregationMode?.Object.Active = true;
        chatUI.Active = false;
        Current<IMatchChat>.It?.Close();
    }

    /// <summary>Lets an invitation stand for some seconds; then it is gone from the chat too.</summary>
    public void StartInvitePanelDisable(IInvitePanel panel, Invite invite, float lifetime) => StartRoutine(CountDown(panel, invite, lifetime, () =>
    {
        if (!invite.readed) NewMessages--;
        Current<IMatchChat>.It?.Forget(invite);
        DisableInvitePanel?.Invoke();
    }));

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

    private Component Chat() => Area(name: "Chat").Fill().Hidden().With(chat => chatUI = chat.Object);
}

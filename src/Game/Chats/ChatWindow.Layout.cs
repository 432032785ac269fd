using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Friends;
using Orvo.Game.Match.Hud;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Chats;

// The right third of the screen stays free for the road.
internal sealed partial class ChatWindow
{
    private const float PlayersWidth = 420, Width = 1280, Height = 1000;

    private Label title = null!, waiting = null!;
    private Button toRoom = null!, send = null!;
    private Badge unreadInRoom = null!;
    private Flow players = null!;
    private UnevenList<ChatMessage> messages = null!;
    private TextInput words = null!;
    private ChatPlayerPanel playerPanel = null!;
    private ChatMessageExtraPanel messagePanel = null!;
    private Component profileWindow = null!;
    private ProfilePage profile = null!;

    /// <summary>Where invitations stand, below what was said.</summary>
    public Flow Invites { get; private set; } = null!;

    public static ChatWindow Make(ChatController chat)
    {
        var made = New<ChatWindow>("Room chat").Fill();
        made.chat = chat;
        return made.Holds(
            Row(24, 28, across: Align.Stretch, name: "Window").OnPanel().Size(Width, Height).Pin(Place.Left, 40).Appears().Holds(
                Scroll(made.players = Column(8, name: "Players")).Width(PlayersWidth).With(static list => list.RectOf().HugsHeight = true),
                Line(),
                Column(16, across: Align.Stretch, name: "Talk").Grow().Holds(
                    Row().Holds(
                        made.title = Title("", Theme.Caption).With(static title => (title.Plain, title.Overflow) = (true, Overflow.Dots)).Grow(),
                        made.toRoom = IconButton(Icon.People, () => chat.TurnTo(chat.MainChannel), "To all").Holds(made.unreadInRoom = Badge(0)),
                        IconButton(Icon.Close, static () => UIObject.instance?.CloseChat(), "Close the chat").AsBack()),
                    made.waiting = Text(color: Theme.Muted).Says("waitingForResults").Hidden(),
                    (made.messages = UnevenList(() => ChatMessage.Make(made.Choose), made.Fill, name: "Messages")).View.Grow(),
                    made.Invites = Column(8, name: "Invitations"),
                    Row(12).Holds(
                        made.words = TextInput(maxLength: MostLetters, submitted: made.Submit, name: "Words").Says("chatHint").Grow().With(static field => field.KeepsText = field.WritesOn = true),
                        made.send = IconButton(Icon.Send, made.Send, "Send")))),
            made.playerPanel = ChatPlayerPanel.Make(chat, made.ShowPlayers, made.ShowProfile).Hidden(),
            made.messagePanel = ChatMessageExtraPanel.Make(made.Refresh).Hidden(),
            made.profileWindow = Window(Say("screenProfile"), () => made.profileWindow.Object.Active = false, 1720,
                made.profile = ProfilePage.Make().AtLeast(1600).Height(720)).Hidden());
    }

    private void ShowProfile(string id)
    {
        profileWindow.Object.Active = true;
        // The player may have chosen another language since.
        profileWindow.Object.FirstInChildren<Label>()!.Says("screenProfile");
        profile.Show(id);
    }

    private void Choose(ChatMessage row) => messagePanel.Open(row);
}

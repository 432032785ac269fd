using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Lobby.Screens;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Friends.Gifts;

/// <summary>A friend who may get a present.</summary>
internal sealed class FriendItem : Component
{
    public const float Height = 88;

    private Friend friend = null!;
    private Label nickname = null!, state = null!;
    private Image back = null!;
    private Button sendButton = null!;

    public static FriendItem Make(Action<string> choose, Func<string, string, Task> send)
    {
        var row = Row(20, (24, 0), name: "Friend").OnCard();
        var made = row.Object.Add<FriendItem>();
        made.back = row.Object.Get<Image>()!;
        row.Object.Add<Button>().Clicked.Bind(_ => choose(made.friend.FriendPlayFabId));
        return made.Holds(
            Column(2).Grow().Holds(
                made.nickname = Text().With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)),
                made.state = Text(size: Theme.Small).With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots))),
            made.sendButton = MainButton("", () => send(made.friend.FriendPlayFabId, made.nickname.Text), "Send the gift").Says("giveGift").Height(Theme.Touch));
    }

    public void Show(Friend shown, string? selected)
    {
        friend = shown;
        var isSelected = friend.FriendPlayFabId == selected;
        nickname.Text = Whereabouts.NameOf(friend);
        var whereabouts = Whereabouts.Of(friend.FriendPlayFabId);
        (state.Text, state.Color) = (whereabouts.Text, whereabouts.Color);
        sendButton.Object.Active = isSelected;
        (back.Edge, nickname.Color) = isSelected ? (Theme.Accent, Theme.Accent) : (Theme.Line, Theme.Text);
    }
}

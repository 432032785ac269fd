/*
 * Shows one invitation as a card and lets the player accept it. Add looks up the task, builds the
 * card and puts it in the column; OnFrame then keeps the number of players current from the room.
 * The button leads to Accept, which either shows a short notice or swaps the button for a spinner
 * and hands the invitation to the TaskManager. The bar and the card's visibility are set through
 * IInvitePanel, and SetStateButton with false ends the waiting state.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Modes;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>Somebody's invitation to a task: who, to what, how many come already, and the button that accepts it.</summary>
public sealed class ChatInviteButton : Component, IInvitePanel
{
    private const string PlayersFormat = "{0}/{1}";

    private Invite inviteData = null!;
    /// <summary>
    /// May be null: the card then shows a flag as its icon, and OnFrame leaves the number of
    /// players empty.
    /// </summary>
    private TaskConfig? task;
    private Progress progressFill = null!;
    private Label _players = null!;
    private Component acceptButton = null!, _holdPanel = null!, _notification = null!;

    float IInvitePanel.Left { set => progressFill.Value = value; }
    bool IInvitePanel.Shown { set => Object.Active = value; }

    public static ChatInviteButton Add(Invite invite, Flow column, TaskManager tasks)
    {
        var made = Column(8, (16, 12), name: "Invitation").OnCard().Width(440).QuietOnRoad(0.9f, 0.8f).Object.Add<ChatInviteButton>();
        made.RectOf().Pivot = Place.TopRight;
        (made.inviteData, made.task) = (invite, tasks.TaskAt(invite.taskPointIndex, invite.taskIndex));
        // The sender gets the card without the button. SetStateButton repeats this test, so that
        // the end of a waiting state does not reveal it to him.
        var isOwn = invite.photonPlayerId == RoomClient.Current.LocalPlayer.Number;
        made.Holds(
            Row(12).Holds(
                Sign(made.task?.TaskIcon ?? Icon.Flag, Theme.Caption, made.task?.GetTaskPointRayColor()),
                Column(0).Width(180).Grow().Holds(
                    Text(invite.nickname, Theme.Small, invite.isPlayerPremium ? OrvoSettings.Instance.clubMembershipNickColor : Theme.Muted)
                        .With(static label => (label.Plain, label.Overflow) = (true, Overflow.Dots)),
                    Text(invite.taskName, Theme.Normal).With(static label => label.Overflow = Overflow.Shrink)),
                made._players = Title("", Theme.Caption),
                made.acceptButton = Button("", () => made.Accept(tasks), "Accept the invitation").Says("acceptTask").Hidden(isOwn),
                made._holdPanel = Spinner(44).Hidden()),
            made._notification = Text("", Theme.Small, Theme.Bad).Says("taskNotNow").Hidden(),
            made.progressFill = Progress(1, height: 8));
        column.Holds(made);
        return made;
    }

    public void SetStateButton(bool pending)
    {
        _holdPanel.Object.Active = pending;
        acceptButton.Object.Active = !pending && inviteData.photonPlayerId != RoomClient.Current.LocalPlayer.Number;
    }

    protected override void OnFrame()
    {
        if (task is null || RoomClient.Current.Room is not { } room) return;
        // The 1 is the inviter, who counts wherever he is and is therefore skipped in the search.
        // Two others at the same task point make 3.
        var coming = 1 + room.Players.Count(player => player.Number != inviteData.photonPlayerId && TaskManager.GetPlayerTaskPoint(player) == inviteData.taskPointIndex);
        // More players may have chosen the point than the task takes: 5 of at most 4 read 4/4.
        _players.Text = string.Format(PlayersFormat, Math.Min(coming, task.maxPlayers), task.maxPlayers);
    }

    private void Accept(TaskManager tasks)
    {
        UIObject.instance?.PlayButtonClip();
        var showsOffCar = (GameManager.Instance?.currentGameMode as FreeRoam)?.CongregationList.ContainsKey(RoomClient.Current.LocalPlayer) == true;
        if (!TaskManager.IsLocalPlayerFree() || showsOffCar)
        {
            // Further clicks are ignored while the notice is up. Otherwise each would start its
            // own delay, and an earlier one would hide the notice too soon.
            if (_notification.Object.Active) return;
            _notification.FadeIn();
            Loop.Delay(1, () => _notification.Object.Active = false, this);
            return;
        }
        // Comes before the call, so that if SetStateButton is called while Accept runs, that later
        // state stands.
        SetStateButton(pending: true);
        tasks.Accept(inviteData);
    }
}

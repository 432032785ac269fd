using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Panels;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks;

// A player who stands at a place may call the whole room to its task. Those who accept take part wherever they are.
public partial class TaskManager : ITaskInvites
{
    private readonly List<RoomPlayer> accepted = [];
    private float secondsToAccept;

    /// <summary>Whose invitation the player has accepted. Nobody else calls him away.</summary>
    private RoomPlayer? host;

    (string Name, float PartyGatheringTime)? ITaskInvites.Find(int taskPointIndex, int taskIndex, in CallInfo info) =>
        TaskAt(taskPointIndex, taskIndex) is { } task && StandsAt(info.Sender, points[taskPointIndex], info) ? (task.KindName, task.partyGatheringTime) : null;

    IInvitePanel ITaskInvites.AddRow(Invite invite, Engine.Ui.Flow column) => ChatInviteButton.Add(invite, column, this);

    public TaskConfig? TaskAt(int point, int task) => points.ElementAtOrDefault(point)?.TaskConfigs.ElementAtOrDefault(task);

    /// <summary>Calls everybody who is free to the task that is offered where the player stands.</summary>
    public void OnTaskPointRequestInviteToTask()
    {
        if (ownPoint is not { CurrentTaskConfig: { maxPlayers: > 1 } task } point) return;
        if (task.Refusal is { } reason)
        {
            Notify(reason, 2);
            return;
        }
        if (IsBooked(point)) return;
        // A player who calls others to drive stops showing off his car.
        UIObject.instance?.congregationMode?.CongregationModeSelector(false);
        // The player sees his own invitation, too, as it tells how many are coming.
        var free = Client.Room!.Players.Where(player => player.IsLocal || IsPlayerFree(player) && Ride?.CongregationList.ContainsKey(player) != true);
        Current<IMatchChat>.It?.Invite(free, point.PointIndex, point.CurrentTaskIndex);
        View.Call(To.All, StartTaskCooldown, point.PointIndex, task.partyGatheringTime);
        accepted.Clear();
        accepted.Add(LocalPlayer);
        Hold(new(point, task, LocalPlayer, [LocalPlayer]), task.partyGatheringTime);
    }

    /// <summary>Accepts somebody's invitation. The host's game answers whether there is still time.</summary>
    public void Accept(Invite invite)
    {
        // The player is about to leave what is offered beside him.
        Current<AllMapActive>.It?.SetActiveUI(false);
        host = Client.Room?.Find(invite.photonPlayerId);
        if (host is not null) View.Call(host, OnAcceptInviting, invite.taskPointIndex, invite.taskIndex);
    }

    /// <summary>Forms a party of players who were called by the chat. They need not stand in the ring, so their distance counts as 0.</summary>
    internal static PartyGatheringResult FormPartyInChat(IEnumerable<Guest> guests, int maxPlayers, bool excludeFwd, Random dice) =>
        FormParty(guests.Select(static guest => guest with { Distance = 0 }), 1, maxPlayers, excludeFwd, dice);

    /// <summary>A party gathers for this place: nobody else is sent there for now.</summary>
    [Remote]
    private void StartTaskCooldown(int pointIndex, int cooldownTime, CallInfo info)
    {
        if (points.ElementAtOrDefault(pointIndex) is { } point && StandsAt(info.Sender, point, info) && bookings.Begin(info.Sender))
            bookedUntil[pointIndex] = Clock.Time + Math.Clamp(cooldownTime, 0, point.TaskConfigs.Max(static task => task.partyGatheringTime));
    }

    /// <summary>Takes a player into the party: each only once, and only while it gathers.</summary>
    [Remote(IsQuestion = true)]
    private void OnAcceptInviting(int taskPointIndex, int taskIndex, CallInfo info)
    {
        if (gathering is not { IsInChat: true, Starter.IsLocal: true } now || TaskAt(taskPointIndex, taskIndex) != now.Task || secondsToAccept < 1
            || accepted.Contains(info.Sender) || !IsPlayerFree(info.Sender))
        {
            View.Call(info.Sender, RefuseInvited, accepted.Contains(info.Sender));
            return;
        }
        accepted.Add(info.Sender);
        View.Call(info.Sender, HoldAllPlayers, taskPointIndex, taskIndex, secondsToAccept);
    }

    /// <summary>The host does not add this player to his party.</summary>
    /// <param name="isKnown">He is in it already, so there is nothing to tell him.</param>
    [Remote]
    private void RefuseInvited(bool isKnown, CallInfo info)
    {
        if (!isKnown) Notify("taskSystem_inviteIsOver");
    }

    /// <summary>The host has taken this player into his party, which gathers for so many seconds more.</summary>
    [Remote]
    private void HoldAllPlayers(int taskPointIndex, int taskIndex, float currentTime, CallInfo info)
    {
        if (info.Sender != host || !IsLocalPlayerFree() || TaskAt(taskPointIndex, taskIndex) is not { } task) return;
        host = null;
        Hold(new(points[taskPointIndex], task, info.Sender, [info.Sender, LocalPlayer]), currentTime);
    }

    /// <summary>Lets the player, host or guest, wait for a party that was called by the chat.</summary>
    private void Hold(Gathering begun, float seconds)
    {
        begun.IsInChat = true;
        (gathering, lastGathering) = (begun, begun);
        SetActiveAllTaskPoints(false);
        SetLocalPlayerTaskState(PlayerTaskState.OnPartyGatheringInChat);
        SetLocalPlayerTaskPoint(begun.Point.PointIndex);
        LeaveChat();
        TaskSystemUI.UpdateTaskInfoPanel(begun.Task, buttonInvokable: false);
        beginning = StartRoutine(WaitForInvited(begun, seconds));
    }

    private IEnumerator WaitForInvited(Gathering begun, float seconds)
    {
        for (secondsToAccept = Math.Clamp(seconds, 0, begun.Task.partyGatheringTime); secondsToAccept > 0; secondsToAccept--)
        {
            TaskSystemUI.CurrentTaskInfoPanel?.ShowTimeToStart((int)secondsToAccept, begun.Task.partyGatheringTime);
            yield return Wait.Seconds(1);
        }
        if (gathering != begun) yield break;
        if (begun.Starter.IsLocal) Release(begun, FormPartyInChat(accepted.Select(player => Look(player, begun.Point)).OfType<Guest>(), begun.Task.maxPlayers, begun.Task.IsForSliding, Random.Shared));
        else yield return WaitForStarter(begun);
    }
}

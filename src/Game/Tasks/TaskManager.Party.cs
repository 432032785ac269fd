using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Skills;
using Orvo.Game.Tasks.Points;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks;

// From the player who takes a task to the party that begins it, and back to the free ride.
public partial class TaskManager
{
    /// <summary>How long players who have gathered wait for the starter to begin.</summary>
    private const float SecondsOfPatience = 10;
    private const float SecondsBeforeRestart = 0.5f;

    /// <summary>Metres by which the starter may see a car aside from where it is, and seconds by which he may see it late.</summary>
    private const float SeenAside = 5, SeenLate = 2;

    // Until when each place is kept for a party that gathers there, so that nobody else is sent to it.
    private readonly List<double> bookedUntil = [];

    // Who has booked a place, and who has called this player.
    private readonly CallerLog bookings = new(), callers = new();
    // What the player gathers for or is busy with now, and what he did last, which he can try again.
    private Gathering? gathering, lastGathering;
    private Routine? beginning;

    private sealed class Gathering(TaskPoint point, TaskConfig task, RoomPlayer starter, IReadOnlyList<RoomPlayer> players)
    {
        public TaskPoint Point => point;
        public TaskConfig Task => task;
        public RoomPlayer Starter => starter;

        /// <summary>Who was called to the place. Of a party called by the chat, only the starter and this player.</summary>
        public IReadOnlyList<RoomPlayer> Players => players;

        /// <summary>Whether the players were called by the chat. Then they come from everywhere, and need not stand in the ring.</summary>
        public bool IsInChat { get; set; }

        /// <summary>Room time at which somebody else has called the player.</summary>
        public double CalledAt { get; init; }

        /// <summary>When the player's car stood last where the party gathers.</summary>
        public double StoodThereAt { get; set; } = double.NegativeInfinity;
    }

    /// <summary>The player takes what is offered where he stands.</summary>
    /// <returns>False when it cannot begin here at all.</returns>
    public bool OnTaskPointRequestTaskBeginning()
    {
        if (UIObject.instance?.congregationMode is { IsEnabled: true })
        {
            Notify("disableCongregationMode", 2);
            return true;
        }
        if (ownPoint is not { CurrentTaskConfig: { } task } point) return false;
        if (task.Refusal is { } reason)
        {
            Notify(reason, 2);
            return false;
        }
        if (task.maxPlayers == 1) Gather(new(point, task, LocalPlayer, [LocalPlayer]));
        else if (!IsBooked(point)) View.Call(To.Master, RequestBeginTaskForFreeClients, point.PointIndex, point.CurrentTaskIndex);
        return true;
    }

    /// <summary>Begins the player's last task once more, if it is for one driver, without his driving back to its place.</summary>
    public void StartPrevTask()
    {
        if (lastGathering is not { Task.maxPlayers: 1 } last) return;
        RestartTaskPanel?.Hide();
        Complete(null);
        StartRoutine(Again());

        IEnumerator Again()
        {
            yield return Wait.Seconds(SecondsBeforeRestart);
            last.Task.PrepareAgain();
            if (last.Task.Refusal is { } reason) Notify(reason, 2);
            else if (IsLocalPlayerFree() && OwnCar is not null) Gather(new(last.Point, last.Task, LocalPlayer, [LocalPlayer]));
        }
    }

    /// <summary>Ends what the player gathers for or is busy with, and tells him why.</summary>
    /// <param name="reason">A text's key; an empty one says that it is done, and none says nothing.</param>
    public void Complete(string? reason)
    {
        beginning?.Stop();
        // The player stood in the ring until the end, but the starter has not begun the task with him.
        if (gathering is { IsInChat: false, Starter: { IsLocal: false } starter } waited && CurrentTask.Alive() is null && Clock.Time < waited.StoodThereAt + SeenLate)
            callers.NoteInVain(starter);
        // The starter's game may end the gathering while the ring still lies on the road.
        gathering?.Point.SetActive(false);
        (beginning, gathering, ended) = (null, null, reason ?? "");
        CurrentTask.Alive()?.Destroy();
        CurrentTask = null;
        TaskSystemUI.DisableAllTaskInfoPanels();
        // If the player still stands in a ring, its task is offered anew.
        shownOffer = null;
        if (Ride is { } ride) ride.IsLocalPlayerInTask = ride.ShowTheVoiceBar = false;
        if (OwnCar is { } car)
        {
            MatchCarSpawner.Instance!.SwitchTCS(Store.Main.GetBool(MatchCarSpawner.TractionKey));
            car.CarTag.DriftCalculator?.SetActive(true);
            car.Object.Get<DriveSkillsHandler>()?.Enabled = true;
            car.Controller.SetIsControllable(true);
        }
        UIObject.instance?.Counter.SetValue(-1);
        if (reason is not null) Notify(reason.Length == 0 ? "taskSystem_taskCompleted" : reason);
        // While the player is offered a second try, nobody calls him elsewhere.
        if (RestartTaskPanel is { IsTiming: true } offer) offer.AddToTimerCompleted(BecomeFree);
        else BecomeFree();
    }

    private void BecomeFree()
    {
        SetLocalPlayerTaskState(PlayerTaskState.Free);
        nextDeal = 0;
        OfferTasks(offers);
    }

    /// <summary>
    /// Chooses who of those who came, or who accepted in the chat, takes part: the first to be called, until the party is full. Only the starter's game
    /// does so.
    /// </summary>
    internal static PartyGatheringResult FormParty(IEnumerable<Guest> guests, float radius, int maxPlayers, bool excludeFwd, Random dice)
    {
        var result = new PartyGatheringResult([], [], [], [], []);
        foreach (var guest in guests)
        {
            var group = result.Members.Count >= maxPlayers ? result.NotFitted
                : excludeFwd && guest.IsFwd ? result.WrongWheelType
                : guest.Distance >= radius ? result.Latecomers
                : !guest.IsAtWheel ? result.NoDriver
                : result.Members;
            group.Add(guest.Player);
        }
        // The first member leads the party, so the order is drawn.
        var members = result.Members.ToArray();
        dice.Shuffle(members);
        return result with { Members = [.. members] };
    }

    /// <summary>A player takes a task for several. The master calls him and the free players near its place together.</summary>
    [Remote(IsQuestion = true)]
    private void RequestBeginTaskForFreeClients(int pointIndex, int taskIndex, CallInfo info)
    {
        if (!LocalPlayer.IsMaster || points.ElementAtOrDefault(pointIndex) is not { } point || point.TaskConfigs.ElementAtOrDefault(taskIndex) is not { } task
            || Clock.Time < bookedUntil[pointIndex] || !IsPlayerFree(info.Sender) || !StandsAt(info.Sender, point, info)) return;
        // A player who calls again too soon reaches only those in the ring, and gets no booking.
        var hasTurn = bookings.Begin(info.Sender);
        var reach = hasTurn ? point.Design.PartyGatheringInformRadius : point.Design.PartyGatheringRadius;
        int[] called = [.. new[] { info.Sender }.Concat(Client.Room!.Players.Where(player => player != info.Sender && IsNear(player))).Select(static player => player.Number)];
        // With nobody near, the player need not wait, so the place is not booked.
        if (called.Length > 1 && hasTurn) bookedUntil[pointIndex] = Clock.Time + task.partyGatheringTime + 1;
        foreach (var player in Client.Room.Players)
            if (called.Contains(player.Number)) View.Call(player, BeginTask, pointIndex, taskIndex, info.Sender.Number, called);
            else if (hasTurn && IsPlayerFree(player)) View.Call(player, DisableTaskPointByIndex, pointIndex);

        bool IsNear(RoomPlayer player) => IsPlayerFree(player) && Ride?.CongregationList.ContainsKey(player) != true
            && Game.GetPlayerCar(player) is { } car && Vector3.Distance(car.Position, point.Position) < reach;
    }

    /// <summary>Somebody calls the players around a place together.</summary>
    [Remote(From = Caller.Master)]
    private void BeginTask(int pointIndex, int taskIndex, int starter, int[] players, CallInfo info)
    {
        if (!IsLocalPlayerFree() || points.ElementAtOrDefault(pointIndex) is not { } point || point.TaskConfigs.ElementAtOrDefault(taskIndex) is not { } task
            || Client.Room?.Find(starter) is not { } first || !StandsAt(first, point, info)
            || !Game.currentGameMode.Judges.WasAt(OwnCar, point.Position, info, point.Design.PartyGatheringInformRadius)) return;
        if (!first.IsLocal && (callers.IsIgnored(first) || !callers.Begin(first) && !IsInRing(point))) return;
        Gather(new(point, task, first, Find(players)) { CalledAt = Game.currentGameMode.Judges.Moment(info) });
    }

    private static bool IsInRing(TaskPoint point) =>
        OwnCar is { } own && Vector3.Distance(own.Position, point.Position) < point.Design.PartyGatheringRadius + SeenAside;

    /// <summary>Only a player who stands in the ring of a place may call others there.</summary>
    private static bool StandsAt(RoomPlayer player, TaskPoint point, in CallInfo info) =>
        Game.currentGameMode.Judges.WasAt(Game.GetPlayerCar(player), point.Position, info, TaskPoint.CircleRadius);

    /// <summary>Only the player who has called the party together starts it, with those who have accepted, or who stand there when the time is up.</summary>
    [Remote]
    private void StartCurrentTask(int[] party, CallInfo info)
    {
        if (gathering is not { } now || info.Sender != now.Starter || CurrentTask.Alive() is not null) return;
        if (!now.IsInChat && !info.Sender.IsLocal)
        {
            // Whoever was called must have had the time to come.
            if (Game.currentGameMode.Judges.Moment(info) < now.CalledAt + now.Task.partyGatheringTime - SeenLate) return;
            if (Clock.Time > now.StoodThereAt + SeenLate)
            {
                Complete("taskSystem_partyMaker_youAreLatecomer");
                return;
            }
        }
        if (Find(party) is { Count: > 0 } members && members.Contains(LocalPlayer)) Run(now.Task, members, info.SentAt);
    }

    [Remote]
    private void CompleteCurrentTask(string reason, CallInfo info)
    {
        if (info.Sender == gathering?.Starter && CurrentTask.Alive() is null) Complete(reason);
    }

    /// <summary>Others gather for this place already; the player is told so.</summary>
    private bool IsBooked(TaskPoint point)
    {
        if (Clock.Time >= bookedUntil[point.PointIndex]) return false;
        Notify("taskSystem_taskIsOtherStarted");
        return true;
    }

    // The chat covers the road, the countdown and all that a task says.
    private static void LeaveChat()
    {
        if (UIObject.instance is { chatUI.Active: true } hud) hud.CloseChat();
    }

    private static List<RoomPlayer> Find(int[] players) => [.. players.Select(Client.Room!.Find).OfType<RoomPlayer>()];

    private void Gather(Gathering begun)
    {
        (gathering, lastGathering) = (begun, begun);
        SetActiveAllTaskPoints(false);
        SetLocalPlayerTaskState(PlayerTaskState.OnPartyGathering);
        LeaveChat();
        if (begun.Players.Count > 1) TaskSystemUI.UpdateTaskInfoPanel(begun.Task, buttonInvokable: false);
        beginning = StartRoutine(WaitForParty(begun));
    }

    private IEnumerator WaitForParty(Gathering begun)
    {
        var (point, task, seconds) = (begun.Point, begun.Task, begun.Task.partyGatheringTime);
        if (begun.Players.Count > 1)
        {
            Notify("taskSystem_partyMaker_waitForPartyGathering", seconds);
            point.Gather();
            for (var left = seconds; left > 0 && gathering == begun; left--)
            {
                point.ShowGathering(OwnCar is { } car && Vector3.Distance(car.Position, point.Position) < point.Design.PartyGatheringRadius);
                TaskSystemUI.CurrentTaskInfoPanel?.ShowTimeToStart(left, seconds);
                yield return Wait.Seconds(1);
            }
            point.SetActive(false);
        }
        if (gathering != begun) yield break;
        if (begun.Starter.IsLocal)
        {
            Begin(begun);
            yield break;
        }
        yield return WaitForStarter(begun);
    }

    private IEnumerator WaitForStarter(Gathering begun)
    {
        for (var waited = 0; waited < SecondsOfPatience && begun.Starter is { IsInactive: false } && Client.Room?.Players.Contains(begun.Starter) == true; waited++)
            yield return Wait.Seconds(1);
        if (gathering == begun && CurrentTask.Alive() is null) Complete("taskSystem_failReason_partyMakerNotResponding");
    }

    // Runs only in the game of the player who has called the party.
    private void Begin(Gathering begun)
    {
        var (task, place) = (begun.Task, begun.Point);
        // Offline nobody else can come, so the player tries out a task for several players alone.
        if (task.maxPlayers == 1 || Client.Offline)
        {
            Run(task, begun.Players, Client.ServerTime);
            return;
        }
        Release(begun, FormParty(begun.Players.Select(player => Look(player, place)).OfType<Guest>(), place.Design.PartyGatheringRadius, task.maxPlayers, task.IsForSliding, Random.Shared));
    }

    private static Guest? Look(RoomPlayer player, TaskPoint place) => Game.GetPlayerCar(player) is not { } car ? null
        : new Guest(player, Vector3.Distance(car.Position, place.Position), car.Controller.WheelTypeChoice == WheelType.FWD,
            Current<IMatchPeople>.It?.GetFollowed(player) is not { } body || body == car.Transform);

    // The party drives off, and everybody else hears why he is not with it.
    private void Release(Gathering begun, PartyGatheringResult party)
    {
        if (party.Members.Count < begun.Task.minPlayers)
        {
            Send(party.Members, "taskSystem_partyMaker_notEnoughPlayers");
        }
        else
        {
            int[] numbers = [.. party.Members.Select(static player => player.Number)];
            foreach (var member in party.Members) View.Call(member, StartCurrentTask, numbers);
        }
        Send(party.Latecomers, "taskSystem_partyMaker_youAreLatecomer");
        Send(party.NotFitted, "taskSystem_partyMaker_partyIsFull");
        Send(party.WrongWheelType, "taskSystem_fwdNotAllowed");
        Send(party.NoDriver, "taskSystem_noDriver");

        void Send(IEnumerable<RoomPlayer> players, string reason)
        {
            foreach (var player in players) View.Call(player, CompleteCurrentTask, reason);
        }
    }

    /// <param name="sentAt">Room time of the word to start.</param>
    private void Run(TaskConfig task, IReadOnlyList<RoomPlayer> members, double sentAt)
    {
        foreach (var member in members)
        {
            bookings.Forget(member);
            callers.Forget(member);
        }
        SetActiveAllTaskPoints(false);
        TaskSystemUI.DisableAllTaskInfoPanels();
        LeaveChat();
        SetLocalPlayerTaskState(PlayerTaskState.Busy);
        Ride?.IsLocalPlayerInTask = true;
        CurrentTask = task.AddHandler(Object);
        CurrentTask.Init(task, this);
        CurrentTask.StartTask(members, sentAt);
        OwnCar?.Object.Get<DriveSkillsHandler>()?.Enabled = task.UseDriveSkills;
    }
}

/// <summary>A player whom the call has reached, as the starter sees him when the time is up.</summary>
/// <param name="Distance">Metres from the place.</param>
internal sealed record Guest(RoomPlayer Player, float Distance, bool IsFwd, bool IsAtWheel);

/// <summary>The party, and who is turned away for which reason.</summary>
internal sealed record PartyGatheringResult(List<RoomPlayer> Members, List<RoomPlayer> Latecomers, List<RoomPlayer> NotFitted,
    List<RoomPlayer> WrongWheelType, List<RoomPlayer> NoDriver);

using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Points;
using Orvo.Online.Rooms;

namespace Orvo.Game.Tasks;

// Which task each place offers. The master deals the tasks, and repeats them every few seconds for players who have come or are free again.
public partial class TaskManager
{
    private const float TaskIndicesSendDelay = 5;

    /// <summary>Seconds for which a place keeps its offer: long enough to drive there from where it was seen.</summary>
    private const float SecondsOfOffer = 90;

    private readonly List<TaskPoint> points = [];

    /// <summary>The number of the task that each place offers.</summary>
    private int[] offers = [];
    // When the offers are told again.
    private double nextDeal;
    // When they are drawn anew.
    private double nextDraw;
    // When the master has last told them; for a busy player, whom he tells nothing, the present.
    private double heardAt;

    /// <summary>The place in whose ring the player's car stands.</summary>
    private TaskPoint? ownPoint;
    private TaskConfig? shownOffer;

    public IReadOnlyList<TaskPoint> TaskPoints => points;

    /// <summary>Adds a place. All games add those of a map in the same order, and so know them by the same numbers.</summary>
    public void Add(TaskPoint point)
    {
        point.PointIndex = points.Count;
        points.Add(point);
        bookedUntil.Add(0);
    }

    /// <summary>Hides all places while the player is busy, and shows them again with what they offered.</summary>
    public void SetActiveAllTaskPoints(bool isActive)
    {
        foreach (var point in points) point.SetActive(isActive && point.CurrentTaskIndex >= 0);
    }

    /// <summary>What each place offers next: another task than before where there are several, but the same while somebody stands there.</summary>
    /// <param name="before">The number of the task that each place has offered until now.</param>
    /// <param name="taskCounts">How many tasks each place has.</param>
    internal static int[] Draw(IReadOnlyList<int> before, IReadOnlyList<int> taskCounts, Func<int, bool> isVisited, Random dice) => [.. taskCounts.Select((count, point) =>
    {
        var old = point < before.Count ? before[point] : -1;
        if (old < 0 || old >= count) return dice.Next(count);
        return count == 1 || isVisited(point) ? old : (old + 1 + dice.Next(count - 1)) % count;
    })];

    /// <summary>Others gather at a place, so it offers nothing for a while.</summary>
    [Remote(From = Caller.Master)]
    private void DisableTaskPointByIndex(int pointIndex)
    {
        if (points.ElementAtOrDefault(pointIndex) is { } point && IsLocalPlayerFree()) point.Offer(-1);
    }

    [Remote(From = Caller.Master)]
    private void SetTaskIndicesOnClient(int[] indices)
    {
        heardAt = Clock.Time;
        // This client may be the next master, and then goes on from these.
        if (!LocalPlayer.IsMaster) offers = indices;
        if (IsLocalPlayerFree()) OfferTasks(indices);
    }

    private void OfferTasks(int[] indices)
    {
        foreach (var point in points)
        {
            var task = point.PointIndex < indices.Length ? indices[point.PointIndex] : -1;
            if (task != point.CurrentTaskIndex || !point.Object.Active) point.Offer(task);
        }
    }

    private void Deal()
    {
        if (points.Count == 0 || Client.Room is not { } room || Clock.Time < nextDeal) return;
        if (!LocalPlayer.IsMaster)
        {
            TakeOverFromSilentMaster();
            return;
        }
        nextDeal = Clock.Time + TaskIndicesSendDelay;
        if (Clock.Time >= nextDraw || offers.Length != points.Count)
        {
            nextDraw = Clock.Time + SecondsOfOffer;
            offers = Draw(offers, [.. points.Select(static point => point.TaskConfigs.Count)], IsVisited, Random.Shared);
            // If this player has come to the map for a certain task, its place offers it.
            foreach (var point in points)
                if (point.TaskConfigs.ToList().FindIndex(static task => task.Name == MatchCarSpawner.Instance?.Task) is >= 0 and var wanted) offers[point.PointIndex] = wanted;
        }
        // A new master was told -1 for places at which others gathered, so these are dealt a task now.
        offers = [.. offers.Select((task, point) => task >= 0 && task < points[point].TaskConfigs.Count ? task : Random.Shared.Next(points[point].TaskConfigs.Count))];
        int[] told = [.. offers.Select((task, point) => Clock.Time < bookedUntil[point] || IsInVain(points[point].TaskConfigs[task]) ? -1 : task)];
        foreach (var player in room.Players)
            if (IsPlayerFree(player)) View.Call(player, SetTaskIndicesOnClient, told);
    }

    /// <summary>Whether a task waits for others who can't come, as this game is offline.</summary>
    private static bool IsInVain(TaskConfig task) => Client.Offline && task.minPlayers > 1 && task.Name != MatchCarSpawner.Instance?.Task;

    // If the master has told nothing for long, his game hangs or still loads its map: somebody else has to deal.
    private void TakeOverFromSilentMaster()
    {
        if (heardAt == 0 || !IsLocalPlayerFree()) heardAt = Clock.Time;
        if (OwnCar is null || Clock.Time - heardAt < 3 * TaskIndicesSendDelay) return;
        heardAt = Clock.Time;
        Client.SetMaster(LocalPlayer);
    }

    private bool IsVisited(int point) =>
        Game.currentGameMode.listOfCars.Exists(car => !car.IsDestroyed && points[point].Contains(car.Position, wasInside: true));

    /// <summary>Shows what is offered where the player stands.</summary>
    private void FollowCar()
    {
        var place = IsLocalPlayerFree() && OwnCar is { } car
            ? points.Find(point => point is { Object.Active: true, CurrentTaskIndex: >= 0 } && point.Contains(car.Position, point == ownPoint))
            : null;
        var offer = UIObject.instance is { gameUI.Active: true } && Current<IMatchPeople>.It?.IsDriving != false ? place?.CurrentTaskConfig : null;
        if (place == ownPoint && offer == shownOffer) return;
        if (ownPoint != place) ownPoint?.Light(isVisited: false);
        (ownPoint, shownOffer) = (place, offer);
        ownPoint?.Light(isVisited: true, hasRing: offer is not null);
        if (shownOffer is { } task) TaskSystemUI.UpdateTaskInfoPanel(task, buttonInvokable: true);
        else if (gathering is null) TaskSystemUI.DisableAllTaskInfoPanels();
    }
}

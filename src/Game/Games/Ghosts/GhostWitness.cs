using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Ghosts;

/// <summary>
/// Remembers which players were dealt to the hunters, and counts the tasks that ghosts were seen to do. The master is believed only as far as these tasks allow.
/// </summary>
/// <param name="toWin">How many tasks make the ghosts win.</param>
internal sealed class GhostWitness(Judges judges, PlayersHealth health, int toWin)
{
    /// <summary>Seconds after which the master has surely said that a task is done.</summary>
    public const float SecondsToHear = 3;

    /// <summary>Tasks that may be done without this client having seen it.</summary>
    private const int MostMissed = 2;

    // Until when each task may have been done.
    private readonly Dictionary<int, double> open = [];
    // Until when a task can't count again for the same ghost.
    private readonly Dictionary<(RoomPlayer, int), double> counted = [];

    // What the trail of each player's car had counted at his start or last task, and how many lives he had then: his way to the next task begins there.
    private readonly Dictionary<RoomPlayer, (float Driven, float Leapt, float Skipped, int Lives)> worked = [];

    // Whether each player hunts. The sides are dealt once, and no later master can change them.
    private readonly Dictionary<RoomPlayer, bool> roles = [];

    // Null until the sides are known.
    private bool? isFair;
    /// <summary>How many tasks this client has seen being done.</summary>
    private int done;

    /// <summary>Whether the sides were dealt by the rules. Otherwise nobody has won.</summary>
    public bool IsFair => isFair == true;

    public bool Knows(RoomPlayer player) => roles.ContainsKey(player);
    public bool IsHunter(RoomPlayer player) => roles.GetValueOrDefault(player);
    public bool IsGhost(RoomPlayer player) => roles.TryGetValue(player, out var isHunter) && !isHunter;
    public bool IsAlive(RoomPlayer player) => IsGhost(player) && !health.IsDead(player);

    /// <summary>Notes the sides of all players, once they are dealt.</summary>
    public void Learn(Room room, PlayerTeams teams, PlayerTeams.Team hunters, Func<int, int> rule, List<LerpCar> cars)
    {
        foreach (var player in room.Players) roles.TryAdd(player, hunters.IsParticipant(player));
        isFair ??= teams.IsFair(room.Players.Count(IsHunter), rule);
        foreach (var car in cars)
            if (car is { IsDestroyed: false, IsTold: true, Owner: { } owner })
                worked.TryAdd(owner, (car.Trail.Driven, car.Trail.Leapt, car.Trail.Skipped, health.GetValue(owner)));
    }

    /// <summary>Adds the tasks that were done while this client was away, but no more than all ghosts can have done.</summary>
    /// <param name="pace">Tasks a second that one ghost does at best.</param>
    public void CatchUp(int told, Room room, float pace)
    {
        if (judges.IsBlind) done = Math.Max(done, Math.Min(told, (int)(judges.Passed * pace * room.Players.Count(IsGhost))));
    }

    /// <summary>Notes which tasks can be done.</summary>
    public void Open(int[] tasks, double now)
    {
        foreach (var task in tasks) open[task] = now + SecondsToHear;
    }

    /// <summary>Checks a ghost's word that it has done a task.</summary>
    /// <param name="place">Where the task ends.</param>
    /// <param name="lives">The lives that the ghost had then. It may have been caught since.</param>
    /// <returns>Whether it can be so.</returns>
    public bool See(int task, Vector3 place, LerpCar? car, int lives, double now, in CallInfo info)
    {
        if (open.GetValueOrDefault(task) < judges.LastHeard(info)) return false;
        if (counted.GetValueOrDefault((info.Sender, task)) > now || !IsGhost(info.Sender) || lives < 1) return false;
        // A ghost that is caught is put somewhere else, and goes on from there.
        var isCaughtSince = health.GetValue(info.Sender) < lives;
        var isPut = isCaughtSince || worked.TryGetValue(info.Sender, out var last) && lives < last.Lives;
        if (!(isPut ? judges.WasAt(car, place, info, isLater: isCaughtSince) : judges.WasAt(car, place, info))) return false;
        if (car is not null && !HasCome(car, isPut, lives, info)) return false;
        done++;
        counted[(info.Sender, task)] = now + SecondsToHear;
        return true;
    }

    /// <summary>The tasks that the master has counted, as far as they were seen done.</summary>
    public int Believe(int told) => Math.Min(told, done);

    /// <summary>Whether the ghosts have won. A few tasks may have gone unseen, so that the game ends for all alike.</summary>
    public bool HaveGhostsWon(int told, Room room) => IsFair
        && (told >= toWin && (!judges.HasSeenAll || done >= toWin - MostMissed) || !room.Players.Any(IsHunter));

    public bool HaveHuntersWon(Room room) => IsFair && !room.Players.Any(player => IsGhost(player) && !health.HasFallen(player));

    // Whether the ghost has driven from its last task to this one, and not jumped there.
    private bool HasCome(LerpCar car, bool isPut, int lives, in CallInfo info)
    {
        if (worked.TryGetValue(info.Sender, out var last))
        {
            if (!isPut && !judges.HasDriven(car.Trail.Leapt - last.Leapt, info, last.Driven + car.Trail.Skipped - last.Skipped)) return false;
            lives = Math.Min(lives, last.Lives);
        }
        worked[info.Sender] = (car.Trail.Driven, car.Trail.Leapt, car.Trail.Skipped, lives);
        return true;
    }
}

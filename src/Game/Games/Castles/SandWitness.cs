using Orvo.Game.Match;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Games.Castles;

/// <summary>
/// Counts the loads of sand that players were seen to fetch and bring home. The master reports how high the castles are, and is believed only as far as
/// these loads allow.
/// </summary>
/// <param name="castles">Where the castles stand.</param>
internal sealed class SandWitness(Vector3[] castles)
{
    /// <summary>Metres within which a player was at a place.</summary>
    private const float Near = 30;
    /// <summary>Seconds for which that counts, as the master's message comes later.</summary>
    private const float Fresh = 4;

    /// <summary>Loads of a side that may have come home unseen.</summary>
    private const int MostMissed = 2;

    /// <summary>Seconds that a side needs at least for each load.</summary>
    private const float Pace = 4;

    /// <summary>By side: how high its castle is by what this client has seen.</summary>
    private readonly int[] seen = new int[2];

    // The players who have been where there is sand since they last brought some home.
    private readonly HashSet<int> fetched = [];
    // When each player was last at his own side's castle, with sand or without.
    private readonly Dictionary<int, (int Side, double At)> home = [];
    private SandGame? before;

    /// <summary>Notes where all cars are. A car that was hidden for a moment may have been anywhere that it could reach.</summary>
    public void Watch(List<LerpCar> cars, Vector3 heap, Judges judges, double now)
    {
        foreach (var car in cars)
        {
            if (car is not { IsDestroyed: false, Owner: { } owner }) continue;
            var (place, side, isHidden) = (car.Position, BaseMiniGame.GetTeamByStartPlace(owner), judges.HiddenFor(owner) > 0);
            if (CanBeAt(castles[side])) home[owner.Number] = (side, now);
            if (CanBeAt(heap) || CanBeAt(castles[1 - side])) fetched.Add(owner.Number);
            // A player also gets sand by ramming somebody who carries some.
            foreach (var other in cars)
                if (other is { IsDestroyed: false, Owner: { } rammed } && before?.HasSand(rammed.Number) == true && BaseMiniGame.GetTeamByStartPlace(rammed) != side
                    && CanBeAt(other.Position)) fetched.Add(owner.Number);

            bool CanBeAt(Vector3 there) => IsNear(place, there) || isHidden && car.Trail.DistanceTo(there, now) < Near;
        }
    }

    /// <summary>Accepts what the master tells, as far as it can be true.</summary>
    public SandGame Believe(SandGame told, Judges judges, double now)
    {
        for (var side = 0; side < 2; side++)
        {
            // A player who starts late has not seen what was built before.
            var raised = before is null ? Math.Min(told.LevelOf(side), (int)(judges.Passed / Pace)) : told.LevelOf(side) - before.LevelOf(side);
            // Players who have just given up their sand count first, but others may, too: after a hang, a load is seen fetched and brought at once.
            if (raised > 0 && before is not null)
                raised = home.Keys.OrderByDescending(player => before.HasSand(player) && !told.HasSand(player)).Where(player => UseLoad(player, side, now)).Take(raised).Count();
            seen[side] = Math.Max(0, seen[side] + raised);
        }
        before = told;
        return judges.HasSeenAll ? told with { Levels = (LevelOf(told, 0), LevelOf(told, 1)) } : told;
    }

    /// <summary>Whether a player has just brought sand home to this side. If so, his load is used up, and he has to fetch the next.</summary>
    private bool UseLoad(int player, int side, double now) =>
        home.TryGetValue(player, out var last) && last.Side == side && now - last.At < Fresh && fetched.Remove(player);

    private int LevelOf(SandGame told, int side) => told.LevelOf(side) - seen[side] > MostMissed ? seen[side] : told.LevelOf(side);

    private static bool IsNear(Vector3 one, Vector3 other) => Vector3.DistanceSquared(one, other) < Near * Near;
}

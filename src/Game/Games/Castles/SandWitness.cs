using Orvo.Game.Match;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Games.Castles;

/// <summary>
/// Counts the loads of sand that somebody was seen to fetch and to bring home. The master writes down how high the castles are, and is believed no more
/// than that.
/// </summary>
/// <param name="castles">Where they stand.</param>
internal sealed class SandWitness(Vector3[] castles)
{
    /// <summary>Metres around a place, and seconds since somebody was there: the master's word comes later than he is seen.</summary>
    private const float Near = 30, Fresh = 4;

    /// <summary>Loads of a side that may have come home unseen.</summary>
    private const int MostMissed = 2;

    /// <summary>Seconds in which a side brings no more than one load home.</summary>
    private const float Pace = 4;

    private readonly int[] seen = new int[2];

    // Who has been where there is sand since he brought some home, and when each was at his own castle.
    private readonly HashSet<int> fetched = [];
    private readonly Dictionary<int, (int Side, double At)> home = [];
    private SandGame? before;

    /// <summary>Looks where all cars are. Whoever is hidden for a moment can have been wherever he could drive in it.</summary>
    public void Watch(List<LerpCar> cars, Vector3 heap, Judges judges, double now)
    {
        foreach (var car in cars)
        {
            if (car is not { IsDestroyed: false, Owner: { } owner }) continue;
            var (place, side, isHidden) = (car.Position, BaseMiniGame.GetTeamByStartPlace(owner), judges.HiddenFor(owner) > 0);
            if (CanBeAt(castles[side])) home[owner.Number] = (side, now);
            if (CanBeAt(heap) || CanBeAt(castles[1 - side])) fetched.Add(owner.Number);
            // Or he rams it out of somebody.
            foreach (var other in cars)
                if (other is { IsDestroyed: false, Owner: { } rammed } && before?.HasSand(rammed.Number) == true && BaseMiniGame.GetTeamByStartPlace(rammed) != side
                    && CanBeAt(other.Position)) fetched.Add(owner.Number);

            bool CanBeAt(Vector3 there) => IsNear(place, there) || isHidden && car.Trail.DistanceTo(there, now) < Near;
        }
    }

    /// <summary>Takes the master's word as far as it can be true.</summary>
    public SandGame Believe(SandGame told, Judges judges, double now)
    {
        for (var side = 0; side < 2; side++)
        {
            // Whoever sets out late has not seen what was built before.
            var raised = told.LevelOf(side) - before?.LevelOf(side) ?? Math.Min(told.LevelOf(side), (int)(judges.Passed / Pace));
            // Where a game has hung, he has fetched and brought it in one moment.
            if (raised > 0 && before is not null)
                raised = home.Keys.OrderByDescending(player => before.HasSand(player) && !told.HasSand(player)).Where(player => HasBrought(player, side, now)).Take(raised).Count();
            seen[side] = Math.Max(0, seen[side] + raised);
        }
        before = told;
        return judges.HasSeenAll ? told with { Levels = (LevelOf(told, 0), LevelOf(told, 1)) } : told;
    }

    private bool HasBrought(int player, int side, double now) =>
        home.TryGetValue(player, out var last) && last.Side == side && now - last.At < Fresh && fetched.Remove(player);

    private int LevelOf(SandGame told, int side) => told.LevelOf(side) - seen[side] > MostMissed ? seen[side] : told.LevelOf(side);

    private static bool IsNear(Vector3 one, Vector3 other) => Vector3.DistanceSquared(one, other) < Near * Near;
}

using Orvo.Game.Data;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Match;

// Drift points lie on the map from the start, the same for everybody, and everybody collects his own.
public abstract partial class GameMode
{
    /// <summary>The slot of the first drift point. Other pickups have lower slots.</summary>
    public const int FirstDriftPoint = 100;

    protected void SpawnDriftPoints()
    {
        if (GetGameModeData().driftBoostersParent is not { } parent) return;
        var slot = FirstDriftPoint;
        foreach (var spot in parent.Object.GetInChildren<BoosterChance>())
        {
            var kind = spot.variations[0].booster == Booster.BoosterType.DriftPoint ? Booster.BoosterType.DriftPoint : Booster.BoosterType.DriftPointV2;
            var point = Template.Create<Pickup>("NewBoosters/" + kind)!;
            point.Init(spot.Transform.Position + Vector3.UnitY, slot, kind, onlyLocal: true);
            spawnedBoosters[slot++] = point;
        }
    }
}

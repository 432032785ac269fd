using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Pickups;

/// <summary>Lays pickups on the road.</summary>
public static class BoosterSpawner
{
    /// <param name="position">On the ground; the pickup hangs above it.</param>
    /// <param name="boosterPoint">The number of the place.</param>
    /// <param name="onlyLocalDestroy">Each player takes it for himself, and it stays for the others.</param>
    /// <param name="enableHighLight">Shows it from afar.</param>
    public static Pickup SpawnBooster(BoosterType kind, Vector3 position, SceneObject? parent, int boosterPoint, bool onlyLocalDestroy, bool enableHighLight)
    {
        var booster = Template.Create<Pickup>("NewBoosters/Booster", parent)!;
        booster.Init(position + Vector3.UnitY, boosterPoint, kind, onlyLocalDestroy);
        booster.SetRayActive(enableHighLight);
        return booster;
    }
}

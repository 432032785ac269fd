using Orvo.Game.Data.EventGames;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Games.Toolbox;

/// <summary>Makes the player's car faster or slower, for some seconds or until that is stopped, and tells everybody. Boosts add up to a limit.</summary>
/// <param name="owner">Counts the seconds. If it is gone before they are over, nothing ends the boosts.</param>
public sealed class SpeedBooster(Component owner, SpeedBoostConfig config)
{
    private const float UsualSpeed = 1;

    private Routine? timing;
    /// <summary>How many boosts the car has now.</summary>
    private int stacks;

    private static LerpCar? Car => Match.GameManager.Instance?.currentGameMode.localPlayerCar.Alive();

    /// <summary>Adds a boost, up to the limit. The boosts all end together, and the new one starts their time anew.</summary>
    public void BoostLocalForAll()
    {
        if (stacks >= config.MaxStackBooster) return;
        stacks++;
        Tell(UsualSpeed * config.DefaultModifierOnStart + config.SpeedCoefBooster * stacks);
        timing?.Stop();
        timing = float.IsFinite(config.TimeBooster) ? owner.StartRoutine(End()) : null;
    }

    public void StopAllBoostForAll()
    {
        timing?.Stop();
        if (stacks > 0) Reset();
    }

    private IEnumerator End()
    {
        yield return Wait.Seconds(config.TimeBooster);
        Reset();
    }

    private void Reset()
    {
        stacks = 0;
        Tell(UsualSpeed);
    }

    private static void Tell(float coefficient) => Car?.View.Call(To.All, "SetStaticCoefficient", coefficient);
}

using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Bots;

/// <summary>
/// Keeps the training race a race. When the player passes certain points, the last bot, if it is behind him, turns up again ahead of him in the
/// middle of a recorded drive.
/// </summary>
public sealed class TriggerController : Component
{
    /// <summary>When the player passes this point of the line, the last bot begins to hang back, until it is put ahead of him.</summary>
    private const int LagWaypoint = 8;

    private List<BotTrigger> _triggers = [];
    private BotDataInstance? _playerData;

    public void Init(List<BotTrigger> triggers) => _triggers = triggers;

    public void SetPlayer(BotDataInstance playerData)
    {
        _playerData = playerData;
        playerData.CurrentWaypointChanged += ActivateTriggerForWaypoint;
    }

    /// <summary>The rearmost car that is not the player's.</summary>
    public static LerpCar? GetLastBot() => GameManager.Instance?.currentGameMode.listOfCars.FindLast(static car => !car.IsDestroyed && car.botsId != 0);

    protected override void OnDestroyed()
    {
        if (_playerData is not null) _playerData.CurrentWaypointChanged -= ActivateTriggerForWaypoint;
    }

    private void ActivateTriggerForWaypoint(int waypointIndex)
    {
        if (GetLastBot() is not { } bot || bot.Object.Get<Tarvo_AICarController>() is not { } driver) return;
        if (waypointIndex == LagWaypoint) driver.lagMode = true;
        var isAhead = bot.BotDataInstance!.currentWaypoint >= waypointIndex;
        if (isAhead || _triggers.Find(trigger => trigger.triggeredWaypoint == waypointIndex) is not { } trigger) return;
        driver.SettingSpecialPosition(trigger.targetWaypoint, trigger.respawnPoint);
        if (trigger.save is not { Transforms.Count: > 0 } save) return;
        // The recording begins at full speed, so the car has to stand exactly where it was then.
        bot.Rigidbody.Place(save.Transforms[0].Position, save.Transforms[0].Rotation);
        var replay = bot.Object.GetOrAdd<BotInputPlayer>();
        replay.SetInputSave(save);
        replay.Play();
    }
}

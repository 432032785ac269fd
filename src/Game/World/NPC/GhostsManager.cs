using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.NPC;

/// <summary>Ghosts of Halloween: one that a car touches is gone for all, and after a while the master brings all of them back.</summary>
public sealed class GhostsManager : NetworkComponent
{
    /// <summary>Seconds for each step of the period.</summary>
    private const float PeriodStep = 50 / 60f;

    private NPCGhost[] allGhosts = [];
    private float sinceReturn;

    /// <summary>Nothing in the game changes this, nor the period after it.</summary>
    public bool useRespawn { get; set; } = true;
    /// <summary>The time until the ghosts come back, in steps of <see cref="PeriodStep"/> seconds.</summary>
    public int respawnPeriod { get; set; } = 5;

    protected override void OnStart()
    {
        allGhosts = [.. Object.GetInChildren<NPCGhost>()];
        for (var i = 0; i < allGhosts.Length; i++) allGhosts[i].Init(i, OnLocalPlayerColliderWithGhost);
    }

    protected override void OnFrame()
    {
        if ((sinceReturn += Clock.FrameTime) < respawnPeriod * PeriodStep) return;
        sinceReturn = 0;
        if (useRespawn && RoomClient.Current is { InRoom: true, LocalPlayer.IsMaster: true }) View.Call(To.All, EnableAllGhosts);
    }

    private void OnLocalPlayerColliderWithGhost(LerpCar car, NPCGhost ghost)
    {
        View.Call(To.All, SetGhostState, ghost.Index, false);
        SeasonalTreat.Pay(car);
    }

    [Remote]
    private void SetGhostState(int index, bool isShown, CallInfo info)
    {
        if (allGhosts.ElementAtOrDefault(index) is { } ghost && SeasonalTreat.MayTouch(info, ghost.Transform.Position)) ghost.SetActive(isShown);
    }

    [Remote(From = Caller.Master)]
    private void EnableAllGhosts()
    {
        foreach (var ghost in allGhosts) ghost.SetActive(true);
    }
}

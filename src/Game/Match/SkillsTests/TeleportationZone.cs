using Orvo.Engine.Physics;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>A place where the skills test is failed: a player who falls in here goes on from the last <see cref="SkillAchievementZone"/> that he reached.</summary>
public sealed class TeleportationZone : Component
{
    /// <summary>Seconds after a fail in which no other counts: a car has several colliders and fails once.</summary>
    private const double Rest = 0.5;

    private double restsUntil;

    /// <summary>The clip that is heard; empty for silence.</summary>
    public string Audio { get; set; } = "SkillsTest/Fail";

    protected override void OnTriggerEnter(Collider other)
    {
        if (!CarTag.IsLocalPlayerCar(other) || Clock.Time < restsUntil || GameManager.Instance is not { } game) return;
        restsUntil = Clock.Time + Rest;
        UIObject.instance?.PlayClip(Audio);
        game.currentGameMode.RespawnPlayer();
    }
}

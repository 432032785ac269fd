using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>Puts the player back to where he can go on.</summary>
public sealed class RestartButtonSkillsTest : HoldButton
{
    private const float UsualCooldown = 1;

    protected override InputAction Key => InputManager.Game.Actions.Respawn;

    public static RestartButtonSkillsTest Make() => Make<RestartButtonSkillsTest>(Icon.Undo, "Restart");

    /// <summary>Whoever has put the car back by other means lets nobody do it again at once.</summary>
    public void Cooldown(float seconds) => Lock(seconds > 0 ? seconds : UsualCooldown);

    protected override void Act() => GameManager.Instance!.currentGameMode.RespawnPlayer();
}

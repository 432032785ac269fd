using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>Puts the player back to where he can go on.</summary>
public sealed class RestartButtonSkillsTest : HoldButton
{
    protected override InputAction Key => InputManager.Game.Actions.Respawn;

    public static RestartButtonSkillsTest Make() => Make<RestartButtonSkillsTest>(Icon.Undo, "Restart");

    protected override void Act() => GameManager.Instance!.currentGameMode.RespawnPlayer();
}

using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>Puts the player back to where he can go on. The key for it has to be held as long.</summary>
public sealed class RestartButtonSkillsTest : HoldButton
{
    private const float UsualCooldown = 1;

    public static RestartButtonSkillsTest Make() => Make<RestartButtonSkillsTest>(Icon.Undo, "Restart");

    /// <summary>Whoever has put the car back by other means lets nobody do it again at once.</summary>
    public void Cooldown(float seconds) => Lock(seconds > 0 ? seconds : UsualCooldown);

    protected override void Act() => GameManager.Instance!.currentGameMode.RespawnPlayer();

    protected override void OnFrame()
    {
        var key = InputManager.Game.Actions.Respawn;
        if (key.WasPressed) Down();
        if (key.WasReleased) Exit();
        base.OnFrame();
    }
}

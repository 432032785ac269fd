using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>Turns the player's car back onto its wheels where it lies. Every match with stunts has it, so also the doll's, and not only skills tests.</summary>
public sealed class FlippingButtonSkillsTest : HoldButton
{
    protected override InputAction Key => InputManager.Game.Actions.Flip;

    public static FlippingButtonSkillsTest Make() => Make<FlippingButtonSkillsTest>(Icon.Refresh, "Flip");

    protected override void Act() => MatchCarSpawner.Instance!.PlayerCarController!.FlippingCar();
}

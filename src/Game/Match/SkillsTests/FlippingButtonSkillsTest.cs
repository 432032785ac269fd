using Orvo.Engine.Ui;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>Turns the player's car back onto its wheels where it lies.</summary>
public sealed class FlippingButtonSkillsTest : HoldButton
{
    public static FlippingButtonSkillsTest Make() => Make<FlippingButtonSkillsTest>(Icon.Refresh, "Flip");

    protected override void Act() => MatchCarSpawner.Instance!.PlayerCarController!.FlippingCar();
}

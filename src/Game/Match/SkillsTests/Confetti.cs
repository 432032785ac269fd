using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;
using Spread = Orvo.Engine.Graphics.Spread;

namespace Orvo.Game.Match.SkillsTests;

/// <summary>Bursts from both sides of the player's car when he reaches a zone, and flies along with it for a moment.</summary>
internal sealed class Confetti : Component
{
    private const int Number = 70;
    private static readonly Color[] Colors = [Theme.Accent, Theme.Gold, Theme.Good, Theme.Info, Theme.Premium, Color.White];

    private Particles papers = null!;

    public void Burst(Tarvo_CarControllerV3 driven)
    {
        var (car, velocity) = (driven.Transform, driven.RigidBody.Velocity);
        for (var i = 0; i < Number * Quality.Particles; i++)
        {
            var side = i % 2 == 0 ? 1 : -1;
            var place = car.Position + car.Right * (side * Draw.Float(2.2f, 3.4f)) + car.Forward * Draw.Float(0, 5) + Vector3.UnitY * Draw.Float(0, 1);
            papers.Emit(place, velocity + car.Right * (side * Draw.Float(-3, 1.5f)) + car.Forward * Draw.Float(0, 6) + Vector3.UnitY * Draw.Float(3, 9),
                color: Colors[i % Colors.Length]);
        }
    }

    protected override void OnWake() => papers = new SceneObject("Confetti", Object).Add<Particles>(static papers =>
    {
        (papers.Material, papers.Emits, papers.Most) = (new Material("Particles/Dirt"), false, 2 * Number);
        (papers.Life, papers.Size, papers.Drag, papers.Gravity) = (new Spread(0.9f, 1.7f), new Spread(0.09f, 0.2f), 0.5f, 0.7f);
        (papers.Angle, papers.Spin) = (new Spread(0, 360), new Spread(-500, 500));
        papers.ColorOverLife = new Gradient(new(0, Color.White), new(0.75f, Color.White), new(1, Color.White.WithAlpha(0)));
    });
}

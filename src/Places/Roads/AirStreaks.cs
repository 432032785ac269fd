using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>Faint light that streaks past a fast driver at the edges of his picture.</summary>
internal sealed class AirStreaks : Component
{
    /// <summary>Kilometres an hour at which they begin, and at which they are most.</summary>
    private const float From = 90, Full = 190;

    private const float PerSecond = 70;

    private Particles streaks = null!;
    private float due;

    protected override void OnWake() => streaks = new SceneObject("Streaks", Object).Add<Particles>(static streaks =>
    {
        streaks.Material = new Material("Particles/Additive");
        (streaks.Emits, streaks.Most, streaks.Life, streaks.Size, streaks.Stretch) = (false, 60, new Spread(0.25f, 0.45f), new Spread(0.012f, 0.022f), 0.13f);
        streaks.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.3f, Color.White.WithAlpha(0.5f)), new(1, Color.White.WithAlpha(0)));
    });

    protected override void OnFrame()
    {
        if (Quality.Detail == 0 || Tarvo_Camera.Instance is not { IsForDriving: true, cameraMode: Tarvo_Camera.CameraMode.TPS } driving) return;
        if (driving.playerCar.Alive() is not { } car || Camera.Main is not { } camera) return;
        var hurry = Math.Clamp((car.Speed - From) / (Full - From), 0, 1);
        if (hurry <= 0) return;
        var eye = camera.Transform;
        var half = MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2);
        for (due += Clock.FrameTime * PerSecond * hurry * Quality.Particles; due >= 1; due--)
        {
            // None comes out of the road.
            var (up, aside) = MathF.SinCos(Draw.Float(-0.1f, MathF.PI + 0.1f));
            var ahead = Draw.Float(9, 18);
            var place = eye.Position + ahead * (eye.Forward + half * (eye.Right * (aside * camera.Aspect * Draw.Float(0.7f, 1)) + eye.Up * (up * Draw.Float(0.75f, 1))));
            streaks.Emit(place, car.RigidBody.Velocity * -0.3f);
        }
    }
}

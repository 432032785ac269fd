using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>Faint light that streaks past a fast driver at the edges of his picture.</summary>
internal sealed class AirStreaks : Component
{
    /// <summary>Kilometres an hour at which the streaks begin, and from which on there are the most.</summary>
    private const float From = 85, Full = 170;

    private const float MostPerSecond = 180;

    private Particles streaks = null!;
    private float due;

    protected override void OnWake() => streaks = new SceneObject("Streaks", Object).Add<Particles>(static streaks =>
    {
        // Added light would not show before a bright sky or sand.
        streaks.Material = new Material("Particles");
        (streaks.Emits, streaks.Most, streaks.Life) = (false, 90, new Spread(0.25f, 0.45f));
        (streaks.Size, streaks.Stretch) = (new Spread(0.045f, 0.085f), 0.2f);
        streaks.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.3f, Color.White.WithAlpha(0.6f)), new(1, Color.White.WithAlpha(0)));
    });

    protected override void OnFrame()
    {
        if (Quality.Detail == 0 || Tarvo_Camera.Instance is not { IsForDriving: true, cameraMode: Tarvo_Camera.CameraMode.TPS } driving) return;
        if (driving.playerCar.Alive() is not { } car || Camera.Main is not { } camera) return;
        var hurry = Math.Clamp((car.Speed - From) / (Full - From), 0, 1);
        if (hurry <= 0) return;
        var eye = camera.Transform;
        var half = MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2);
        for (due += Clock.FrameTime * MostPerSecond * hurry * Quality.Particles; due >= 1; due--)
        {
            // Left and right: none comes out of the road, and none hides what is ahead.
            var (up, aside) = MathF.SinCos(Draw.Float(-0.1f, 0.9f));
            if (Draw.Float(0, 1) < 0.5f) aside = -aside;
            var (ahead, away) = (Draw.Float(14, 26), Draw.Float(0.6f, 1));
            var place = eye.Position + ahead * (eye.Forward + half * away * (eye.Right * (aside * camera.Aspect) + eye.Up * up));
            streaks.Emit(place, car.RigidBody.Velocity * -0.3f);
        }
    }
}

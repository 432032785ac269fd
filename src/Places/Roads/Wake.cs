using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>What hangs in the air behind fast cars: spray from wet streets, snow, sand in the desert, fine dust elsewhere.</summary>
internal sealed class Wake : Component
{
    /// <summary>Kilometres an hour at which it begins, and at which it is thickest.</summary>
    private const float From = 50, Full = 150;

    /// <summary>Metres to the eye beyond which nobody sees it.</summary>
    private const float Sight = 60;

    /// <summary>Behind each rear wheel.</summary>
    private const float PuffsPerSecond = 64;

    /// <summary>The strength on dry loose ground, such as sand and gravel, which also has a colour of its own.</summary>
    private const float Loose = 0.26f;
    private Particles puffs = null!;
    private float due;

    /// <summary>Drops shine by the lights of the street; dust has only what falls on it.</summary>
    public bool IsWet { get; set; }

    /// <summary>Its colour, except on dry loose ground.</summary>
    public Color Color { get; set; }

    /// <summary>How thick it is, from 0 to 1, except on dry loose ground. What is thick billows wider, too.</summary>
    public float Strength { get; set; }

    /// <summary>Metres a second at which it rises.</summary>
    public float Rise { get; set; }

    protected override void OnWake() => puffs = new SceneObject("Wake", Object).Add<Particles>(puffs =>
    {
        (puffs.Material, puffs.ReceivesShadows) = (new Material(IsWet ? "Particles/Additive" : "Particles/Smoke"), !IsWet);
        // A puff is gone before the camera that follows the car gets there.
        (puffs.Emits, puffs.Most, puffs.Life) = (false, 260, new Spread(0.28f, 0.45f));
        (puffs.Angle, puffs.Spin, puffs.Drag) = (new Spread(0, 360), new Spread(-90, 90), 0.4f);
        puffs.SizeOverLife = Curve.Through((0, 0.6f), (0.3f, 1.8f), (1, 3.6f));
        puffs.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.2f, Color.White), new(1, Color.White.WithAlpha(0)));
    });

    protected override void OnFrame()
    {
        // Low quality is for computers without a graphics card, where every puff costs the processor a good part of a frame.
        if (Quality.Detail == 0 || Camera.Main is not { } camera) return;
        due += Clock.FrameTime * PuffsPerSecond * Quality.Particles;
        var count = Math.Min((int)due, 3);
        due -= (int)due;
        if (count == 0) return;
        var (cars, eye) = (Tarvo_SceneManager.Instance, camera.Transform.Position);
        var own = cars.activePlayerVehicle.Alive();
        if (own is not null) Trail(own, eye, count);
        foreach (var car in cars.allVehicles)
            if (car != own) Trail(car, eye, count);
    }

    private void Trail(Tarvo_CarControllerV3 car, Vector3 eye, int count)
    {
        var speed = Math.Clamp((car.Speed - From) / (Full - From), 0, 1);
        if (speed <= 0 || !car.Object.ActiveInTree || Vector3.DistanceSquared(car.Transform.Position, eye) > Sight * Sight) return;
        for (var i = 0; i < count; i++)
        {
            Puff(car, car.RearLeftWheelCollider, -1, speed);
            Puff(car, car.RearRightWheelCollider, 1, speed);
        }
    }

    private void Puff(Tarvo_CarControllerV3 car, Tarvo_WheelCollider wheel, int side, float speed)
    {
        if (!wheel.IsGrounded) return;
        var hit = wheel.currWheelHit;
        var ground = wheel.currGroundMat.particlesConfig;
        var (color, strength) = ground.cloudPartsEmitAlways && !IsWet ? (ground.cloudPartsColor, Loose) : (Color, Strength);
        puffs.Ground = (hit.Point, hit.Normal);
        puffs.Emit(hit.Point + hit.Normal * 0.12f - car.Transform.Forward * Draw.Float(0.3f, 1),
            car.RigidBody.Velocity * Draw.Float(0.62f, 0.8f) + car.Transform.Right * (side * Draw.Float(0.2f, 1.6f)) + Vector3.UnitY * (Rise * Draw.Float(0.4f, 1)),
            Draw.Float(0.35f, 0.6f) * (1 + strength), color: color.WithAlpha(strength * (0.35f + 0.65f * speed)));
    }
}

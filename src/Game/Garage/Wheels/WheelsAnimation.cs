using Orvo.Contract;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Garage.Wheels;

/// <summary>Shows the smoke's colour: the rear wheels spin on the spot and smoke, and the front ones too, except with rear-wheel drive.</summary>
public sealed class WheelsAnimation : Component
{
    /// <summary>The wheels' speed in degrees a second.</summary>
    private const float _wheelsRotationSpeed = 1000;
    /// <summary>By how much it grows in a second, and falls.</summary>
    private const float SpinUp = 250, RunDown = 500;

    /// <summary>Puffs a second of a rear wheel at full speed; a driven front wheel smokes less.</summary>
    private const float RearSmoke = 34, FrontSmoke = 14;
    /// <summary>The usual seconds and metres of a puff, and the metres a second at which the wheels throw it backwards.</summary>
    private const float SmokeLife = 1.7f, SmokeSize = 0.32f, Backwards = 2.2f;

    private readonly Particles?[] smoke = new Particles?[4];
    private CarSkin? car;
    private float _bufRotationWheelSpeed;

    /// <summary>The wheels run down and come to rest.</summary>
    public bool IsDampingRotation { get; set; } = true;

    /// <summary>The car whose wheels turn. Another one starts from rest.</summary>
    public CarSkin? Car
    {
        get => car.Alive();
        set
        {
            if (car == value) return;
            (car, _bufRotationWheelSpeed) = (value, 0);
            foreach (var puffs in smoke) puffs.Alive()?.Object.Destroy();
            Array.Clear(smoke);
        }
    }

    protected override void OnDisabled() => Car = null;

    protected override void OnFrame()
    {
        if (Car is not { Wheels.Count: 4 } shown) return;
        var change = Clock.FrameTime * (IsDampingRotation ? RunDown : SpinUp);
        _bufRotationWheelSpeed = Maths.MoveTowards(_bufRotationWheelSpeed, IsDampingRotation ? 0 : _wheelsRotationSpeed, change);
        for (var i = 0; i < smoke.Length; i++)
        {
            var isRear = i >= 2;
            if (!isRear && shown.WheelType == WheelType.RWD) continue;
            Spin(shown.Wheels[i], isRight: i % 2 == 0);
            Smoke(shown, i, isRear ? RearSmoke : FrontSmoke);
        }
    }

    private void Spin(Transform wheel, bool isRight)
    {
        // Right wheels are turned round, so they spin the other way.
        var turn = Maths.AxisAngle(Vector3.UnitX, (isRight ? -1 : 1) * _bufRotationWheelSpeed * Clock.FrameTime);
        foreach (var part in wheel.Children) part.LocalRotation = turn * part.LocalRotation;
    }

    private void Smoke(CarSkin shown, int wheel, float rate)
    {
        var puffs = smoke[wheel].Alive() ?? (smoke[wheel] = TyreSmoke.Make(shown.Object, wheel));
        var strength = _bufRotationWheelSpeed / _wheelsRotationSpeed;
        var hub = shown.Wheels[wheel].Position;
        var ground = hub with { Y = shown.Transform.Position.Y };
        (puffs.Transform.Position, puffs.Ground) = (ground + new Vector3(0, 0.2f, 0), (ground, Vector3.UnitY));
        (puffs.Life, puffs.Size) = (new Spread(SmokeLife * 0.7f, SmokeLife * 1.3f), new Spread(SmokeSize * 0.7f, SmokeSize * 1.3f));
        (puffs.EmitterVelocity, puffs.Inherit) = (shown.Transform.Forward * -Backwards, 1);
        (puffs.Emits, puffs.Rate) = (!IsDampingRotation && strength > 0.2f && shown.Look.Smoke.Kind != 0, rate * strength);
        puffs.Color = (shown.SmokeColor ?? Color.White).WithAlpha(strength);
    }
}

using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car.Driving;

/// <summary>Lights a car's lamps as it is driven: the lit parts of its body, and the glare of each lamp.</summary>
public class Tarvo_LightsController : Component
{
    private const int FramesBetweenLooks = 10;
    private const float BlinkSeconds = 0.4f;

    /// <summary>How brightly lamps burn while the engine runs and the low beam is off: players know each model by the shape of its lamps.</summary>
    private const float ByDay = 0.4f;

    private static int occludersLayerMask = Layers.All;

    private readonly List<Tarvo_Light> _carLight = [];
    private Tarvo_CarControllerV3? _carController;
    private Transform? _cameraTransform;
    private CarSkin? _carSkin;
    private BrakeGlow brakeGlow = null!;
    private bool _prevHeadLightState;
    /// <summary>From the lamp that was looked at last. It counts for all: a car's lamps are about as far from the camera.</summary>
    private float _sqrDistToCamera;

    /// <summary>The car's own copy of the material with the lamps.</summary>
    public Material? CarTexturesMat;

    /// <summary>The layers that hide the glare of lamps and flames, for all cars.</summary>
    public static void SetOccludersLayerMask(int mask) => occludersLayerMask = mask;

    /// <summary>Takes over all lamps below the object.</summary>
    /// <param name="carSkin">Raises and lowers hidden headlamps.</param>
    /// <param name="cameraTransform">Whose eyes the lamps dazzle; those of the main camera when none is given.</param>
    public void Init(Tarvo_CarControllerV3 carController, CarSkin? carSkin, Transform? cameraTransform = null)
    {
        (_carController, _carSkin, _cameraTransform) = (carController, carSkin, cameraTransform);
        _carLight.Clear();
        Object.GetInChildren(_carLight, hidden: true);
        foreach (var light in _carLight) light.Init();
        Object.GetOrAdd<Headbeam>().Car = carController;
        brakeGlow = Object.GetOrAdd<BrakeGlow>();
        brakeGlow.Car = carController;
    }

    /// <summary>Whether something other than the car itself stands between one of its lights and an eye.</summary>
    public static bool IsHidden(Vector3 light, Vector3 eye, Tarvo_CarControllerV3 car) =>
        PhysicsWorld.Ray(light, eye - light, Vector3.Distance(light, eye), out _, occludersLayerMask, car.RigidBody);

    /// <summary>Switches everything off, or lets it work again.</summary>
    public virtual void SetActive(bool isActive)
    {
        foreach (var light in _carLight)
        {
            light.SetBrightness(0);
            light.SetFlareEnabled(isActive);
        }
        Object.Get<Headbeam>()?.Enabled = isActive;
        Object.Get<BrakeGlow>()?.Enabled = isActive;
        Enabled = isActive;
        if (!isActive) Glow(0, 0, 0);
    }

    /// <summary>Gives the headlamps and their glare another colour, or their own again.</summary>
    public void TintHeadlamps(Color? color)
    {
        if (color is { } picked) CarTexturesMat?.Set("_BeamColor", picked);
        else CarTexturesMat?.Forget("_BeamColor");
        foreach (var light in _carLight)
            if (light is { Type: Tarvo_Light.LightType.HeadLight, Flare: { } glare }) glare.Color = color ?? CommonParts.GlareOf(light.Type).Color;
    }

    protected override void OnStart() => StartRoutine(Register());

    protected override void OnDestroyed() => Current<IMapLamps>.It?.Remove(this);

    // The match's screen may come later than its cars.
    private IEnumerator Register()
    {
        while (Current<IMapLamps>.It is null) yield return null;
        Current<IMapLamps>.It.Add(this);
    }

    protected override void OnFrame()
    {
        if (_carController.Alive() is not { } car) return;
        var brakes = (car.gearDirection > 0 && car.brakeInput > 0) || (car.gearDirection < 0 && car.gasInput > 0);
        var brakesChanged = brakeGlow.IsOn != brakes;
        brakeGlow.IsOn = brakes;
        Glow(car.gearDirection < 0 ? 1 : 0, brakes ? 1 : _carSkin is { TailLampsGlow: true } ? 0.5f : 0, car.lowBeamHeadLightsOn ? 1 : car.engineRunning ? ByDay : 0);
        if (car.lowBeamHeadLightsOn != _prevHeadLightState)
        {
            _prevHeadLightState = car.lowBeamHeadLightsOn;
            _carSkin?.SetHeadlightState(_prevHeadLightState);
        }

        _carLight.RemoveAll(static light => light.IsDestroyed);
        foreach (var light in _carLight)
        {
            if (!light.Enabled) continue;
            if (brakesChanged || Clock.Frame % FramesBetweenLooks == 0) light.SetFlareEnabled(IsLit(light, car, brakes) && IsSeen(light));
            light.LerpBrightness(_sqrDistToCamera);
        }
    }

    private void Glow(float reverse, float tail, float head)
    {
        if (CarTexturesMat is not { } lamps) return;
        lamps.Set("_EmissMask1", reverse);
        lamps.Set("_EmissMask2", tail);
        lamps.Set("_EmissMask3", head);
    }

    private bool IsLit(Tarvo_Light light, Tarvo_CarControllerV3 car, bool brakes) => light.Type switch
    {
        Tarvo_Light.LightType.HeadLight => car.lowBeamHeadLightsOn,
        Tarvo_Light.LightType.HighBeamHeadLight => car.highBeamHeadLightsOn,
        Tarvo_Light.LightType.BrakeLight => brakes,
        Tarvo_Light.LightType.ReverseLight => car.gearDirection < 0,
        Tarvo_Light.LightType.Indicator =>
            car.indicatorTimer % (2 * BlinkSeconds) < BlinkSeconds && Blinks(car.indicatorsOn, Transform.PointToLocal(light.Transform.Position).X),
        _ => true,
    };

    private static bool Blinks(Tarvo_CarControllerV3.IndicatorsOn on, float x) => on switch
    {
        Tarvo_CarControllerV3.IndicatorsOn.All => true,
        Tarvo_CarControllerV3.IndicatorsOn.Right => x > 0,
        Tarvo_CarControllerV3.IndicatorsOn.Left => x < 0,
        _ => false,
    };

    private bool IsSeen(Tarvo_Light light)
    {
        if ((_cameraTransform ?? Camera.Main?.Transform) is not { } camera) return false;
        var way = camera.Position - light.Transform.Position;
        _sqrDistToCamera = way.LengthSquared();
        if (_sqrDistToCamera >= light.MaxDistance * light.MaxDistance) return false;
        var distance = MathF.Sqrt(_sqrDistToCamera);
        if (distance > 1e-5f && Vector3.Dot(way / distance, light.Transform.Forward) < MathF.Cos(light.VisibilityAngle * Maths.ToRadians)) return false;
        return !IsHidden(light.Transform.Position + light.Transform.Forward, camera.Position, _carController!);
    }
}

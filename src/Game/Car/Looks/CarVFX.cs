using Orvo.Game.Base;
using Orvo.Game.Car.VFXControllers;

namespace Orvo.Game.Car.Looks;

/// <summary>The switchboard of the effects round a car: flames, shield, ice, what it picks up, its outline.</summary>
public sealed partial class CarVFX : Component
{
    private readonly List<Waiting> _disableRoutines = [];
    private Mesh? _vfxMesh;

    /// <summary>One for each kind of effect.</summary>
    public VFXController[] controllers = [];

    /// <summary>This car as the match knows it; a car outside of matches shows no effects.</summary>
    public IRoomCar? LerpCar { get => field.Alive(); private set; }

    /// <summary>The player drives this car: he hears and feels what others only see.</summary>
    internal bool IsLocal => LerpCar is { HasView: true, IsMine: true };

    /// <param name="vfxMesh">The simple shape of the whole car, which shields and ice take on.</param>
    public void Init(Mesh? vfxMesh)
    {
        _vfxMesh = vfxMesh;
        foreach (var controller in controllers) controller.Init(this, vfxMesh);
    }

    public void SetLerpCar(IRoomCar? lerpCar) => LerpCar = lerpCar;

    public T? GetVFX<T>() where T : VFXController
    {
        foreach (var controller in controllers)
            if (controller is T found) return found;
        return null;
    }

    public void EnableVFX<T>() where T : VFXController
    {
        if (LerpCar is null || GetVFX<T>() is not { } effect) return;
        if (effect.DisableOtherVFX) DisableAllVFX();
        effect.SetActive(true);
    }

    /// <summary>Ends an effect after some seconds; another call counts anew. Without a delay a shield stays as long as nobody can hit the car.</summary>
    public void DisableVFX<T>(float delay = 0) where T : VFXController
    {
        if (LerpCar is null || GetVFX<T>() is not { } effect) return;
        StopDisableRoutine(effect);
        if (delay > 0) _disableRoutines.Add(new Waiting(effect, delay));
        else if (IsNeeded(effect)) _disableRoutines.Add(new Waiting(effect, 0));
        else effect.SetActive(false);
    }

    /// <summary>Ends every effect that gives way to others, except a shield while nobody can hit the car.</summary>
    public void DisableAllVFX()
    {
        foreach (var controller in controllers)
        {
            if (!controller.CanBeDisableByOthers || controller.Object.Active && IsNeeded(controller)) continue;
            StopDisableRoutine(controller);
            controller.SetActive(false);
        }
    }

    /// <summary>Keeps an effect on: an end that <see cref="DisableVFX"/> has set for it no longer comes.</summary>
    public void StopDisableRoutine(VFXController controller)
    {
        for (var i = _disableRoutines.Count - 1; i >= 0; i--)
            if (_disableRoutines[i].Effect == controller) _disableRoutines.RemoveAt(i);
    }

    protected override void OnFrame()
    {
        for (var i = _disableRoutines.Count - 1; i >= 0; i--)
        {
            var (effect, left) = _disableRoutines[i];
            if (left > 0 ? left > Clock.FrameTime : IsNeeded(effect))
            {
                _disableRoutines[i] = new Waiting(effect, Math.Max(0, left - Clock.FrameTime));
                continue;
            }
            _disableRoutines.RemoveAt(i);
            effect.SetActive(false);
        }
    }

    private bool IsNeeded(VFXController effect) => effect is Shield && LerpCar is { UntouchableTime: > 0.1f };

    /// <summary>An effect that ends after the seconds that are left, or at 0 as soon as it is no longer needed.</summary>
    private readonly record struct Waiting(VFXController Effect, float Left);
}

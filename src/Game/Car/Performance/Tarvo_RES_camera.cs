/*
 * Switches a car between an outside and a seat engine sound and keeps the IsInterior sound
 * parameter in step. Init has to run first: it binds the controller and picks the starting sound,
 * and without a living controller OnFrame does nothing. From then on OnFrame compares the
 * controller with the remembered _isDriver and _isInterior and acts where they differ.
 */
using Orvo.Engine.Audio;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Performance;

/// <summary>Lets a car's engine be heard from outside, or from the seat while the player looks out of it.</summary>
public partial class Tarvo_RES_camera : Component
{
    private static readonly SoundParameter _isInteriorParamId = SoundParameter.Named("IsInterior");

    private EngineSound? _exterior;
    private EngineSound? _interior;
    private Tarvo_CarControllerV3? _carController;
    private bool _isInterior;
    private bool _isDriver;

    public SceneObject exteriorSounds = null!;
    public SceneObject interiorSounds = null!;
    public string FlameEvent = "event:/Cars/Flame";
    public string FlameTailEvent = "event:/Cars/FlameTail";
    /// <summary>
    /// An open car still switches to its seat sound, but IsInterior stays 0.
    /// </summary>
    public bool IsNoRoof;

    /// <summary>The player drives this car.</summary>
    public bool IsDriverCar => _carController is { IsDriverCar: true };

    public void Init(Tarvo_CarControllerV3 carController)
    {
        if (Scenes.Active.Name == OrvoSettings.Instance.GarageSceneName)
        {
            Object.Active = false;
            return;
        }
        // Both stay silent if either lacks an EngineSound, since SetActiveSound then returns
        // early.
        exteriorSounds.Active = interiorSounds.Active = false;
        _carController = carController;
        carController.ResCamera = this;
        (_exterior, _interior) = (exteriorSounds.Get<EngineSound>(), interiorSounds.Get<EngineSound>());
        foreach (var sound in new[] { _exterior, _interior })
        {
            if (sound is null) continue;
            sound.IsNoRoof = IsNoRoof;
            sound.Init(carController);
        }
        // Must come before SetActiveSound, which writes the shared parameter only for the driver's
        // car or one just heard from inside.
        _isDriver = IsDriverCar;
        SetAttenuation();
        SetActiveSound(carController.IsHeardInside);
    }

    public void SetActiveSound(bool isInterior)
    {
        if (_exterior is null || _interior is null) return;
        exteriorSounds.Active = !isInterior;
        interiorSounds.Active = isInterior;
        // A player who has just got out is no longer the driver, but has to hear the street again.
        if (_isDriver || _isInterior) Sound.Set(_isInteriorParamId, isInterior && !IsNoRoof ? 1 : 0);
        _isInterior = isInterior;
    }

    protected override void OnFrame()
    {
        if (_carController.Alive() is not { } car) return;
        if (car.IsDriverCar != _isDriver)
        {
            _isDriver = car.IsDriverCar;
            SetAttenuation();
        }
        if (car.IsHeardInside != _isInterior) SetActiveSound(car.IsHeardInside);
    }

    protected override void OnDisabled()
    {
        // The parameter belongs to no single car, so it would stay at 1 after this one is gone.
        if (_isInterior) Sound.Set(_isInteriorParamId, 0);
    }

    private void SetAttenuation()
    {
        _exterior?.SetOverrideAttenuation(_isDriver);
        _interior?.SetOverrideAttenuation(_isDriver);
    }
}

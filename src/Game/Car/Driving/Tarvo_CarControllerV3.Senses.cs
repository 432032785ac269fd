using Orvo.Engine.Audio;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;

namespace Orvo.Game.Car.Driving;

// What driving sounds and looks like beyond engine and tyres: wind, turbo, the starter, the picture under nitro.
public sealed partial class Tarvo_CarControllerV3
{
    private const string Group = "Car";

    private SoundSource? windAudioSource;
    private SoundSource? turboSound;
    private float fringes;
    private ChromaticAberration? aberration;
    private float windPitch = 0.95f;
    private readonly SceneObject?[] disks = new SceneObject?[4];
    private float airTime;
    private float fallSpeed;

    /// <summary>The car's engine, as it is heard.</summary>
    public Tarvo_RES_camera? ResCamera { get; set; }

    /// <summary>Returns the colour of the car's tyre smoke, if its owner chose one.</summary>
    public Func<Color?> CloudColor { get; set; } = static () => null;

    /// <summary>The splash of one puddle is heard once and not for each wheel.</summary>
    public bool IgnoreWaterImpact { get; set; }

    /// <summary>The player sits at this car's wheel.</summary>
    public bool IsDriverCar => Current<IDrivingMatch>.It?.IsDriver(this) ?? Tarvo_SceneManager.Instance.activePlayerVehicle == this;

    /// <summary>The listener looks out of this car.</summary>
    public bool IsHeardInside => IsDriverCar && Tarvo_Camera.Inside == this;

    /// <summary>Lets the wheels smoke and throw dirt, or not.</summary>
    public void SetWheelsState(bool state)
    {
        foreach (var wheel in wheelColliders) wheel.SetParticlesEnabled(state);
    }

    /// <summary>Finds the rims, the first thing on each wheel's model. Wheels that are still being built are asked again.</summary>
    public void SetDisks()
    {
        const float Patience = 0.1f;
        if (!Array.TrueForAll(wheelTransforms, static wheel => wheel is { Children.Count: > 0 }))
        {
            After(Patience, SetDisks);
            return;
        }
        for (var i = 0; i < disks.Length; i++) disks[i] = wheelTransforms[i]!.Children[0].Object;
    }

    /// <summary>Rims that were hidden appear again on each car that the player cannot drive now, as on those that others drive.</summary>
    private void ShowDisks()
    {
        foreach (var disk in disks)
            if (disk.Alive() is { Active: false } hidden) hidden.Active = true;
    }

    private void SetSounds()
    {
        windAudioSource = Tarvo_CreateAudioSource.NewAudioSource(Object, "Wind Sound AudioSource", 1, 10, volume: 0, Clip(TarvoSettings.windClip),
            loop: true, playNow: true, destroyAfterFinished: false, Group);
        if (useTurbo) SetTurboSound();
    }

    private void SetTurboSound()
    {
        turboSound = Tarvo_CreateAudioSource.NewAudioSource(Object, "Turbo Sound AudioSource", 0.1f, 0.5f, volume: 0, Clip(TarvoSettings.turboClip),
            loop: true, playNow: true, destroyAfterFinished: false, Group);
        Tarvo_CreateAudioSource.NewHighPassFilter(turboSound, 10000, 10);
    }

    private void PlayStarter() =>
        Tarvo_CreateAudioSource.NewAudioSource(Object, "Engine Start AudioSource", 5, 10, volume: 1, Clip(TarvoSettings.engineStartClip),
            loop: false, playNow: true, destroyAfterFinished: true, Group);

    /// <summary>A car that comes down from a jump is heard, and felt by its driver.</summary>
    private void Land()
    {
        if (!IsAnyWheelGrounded)
        {
            airTime += Clock.FrameTime;
            fallSpeed = -RigidBody.Velocity.Y;
            return;
        }
        if (airTime > 0.3f && fallSpeed > 2)
        {
            Sound.Play("event:/Cars/Landing", Object);
            if (IsDriverCar) Tarvo_Camera.Instance?.Thump(fallSpeed);
        }
        airTime = 0;
    }

    private void Blow()
    {
        if (windAudioSource.Alive() is not { } wind) return;
        wind.Volume = TarvoSettings.maxWindSoundVolume * Math.Clamp(Speed / 300, 0, 1);
        // Gusts, and not a new note each frame.
        windPitch = Maths.Lerp(windPitch, Draw.Float(0.9f, 1), 2 * Clock.FrameTime);
        wind.Pitch = windPitch;
    }

    /// <summary>Nitro tears the colours apart at the picture's edges. The fringes close again also when the player gets out.</summary>
    private void TintNitro()
    {
        var isFelt = showChromaticAbberation && !externalController && IsDriverCar;
        if (!isFelt && fringes <= 0) return;
        // The fringes close on the effects on which they opened, even if the picture has others by then.
        if (fringes <= 0) aberration = EffectVolume.Current.ChromaticAberration;
        fringes = Maths.Lerp(fringes, isFelt ? 1 : 0, 5 * Clock.FrameTime);
        if (!isFelt && fringes < 0.01f) fringes = 0;
        (aberration!.IsOn, aberration.Strength) = (fringes > 0, fringes);
    }

    private static SoundClip? Clip(string name) => Sound.Clip(name);
}

using Orvo.Engine.Audio;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;

namespace Orvo.Game.Car.VFXControllers;

/// <summary>A fist before the car: it is picked up, and then grows with the car's speed.</summary>
public sealed class Fist : VFXController
{
    private const float PickupSeconds = 2;

    /// <summary>None before it is first shown.</summary>
    public SceneObject? pickupPhase;
    public SceneObject motionPhase = null!;
    public MeshRenderer motionPhaseRenderer = null!;
    public Particles motionPhaseParticleSystem = null!;
    public SoundSource? audioSource;

    // km/h
    public float motionFistMinSpeed;
    public float motionFistMaxSpeed = 120;
    public float motionParticlesMinSpeed = 20;
    public float motionParticlesMaxSpeed = 100;

    // Particles a second.
    public float motionParticlesMinEmission = 1;
    public float motionParticlesMaxEmission = 10;

    public override void SetActive(bool isActive)
    {
        base.SetActive(isActive);
        StopRoutines();
        if (isActive && Running && CarVFX.LerpCar is { } car) StartRoutine(Play(car.Controller));
        else if (pickupPhase is not null) pickupPhase.Active = motionPhase.Active = false;
    }

    private IEnumerator Play(Tarvo_CarControllerV3 car)
    {
        (pickupPhase!.Active, motionPhase.Active) = (true, false);
        yield return Wait.Seconds(PickupSeconds);
        audioSource?.Play(Sound.Clip(OrvoSettings.Instance.growingFist1));
        (pickupPhase.Active, motionPhase.Active) = (false, true);
        while (!car.IsDestroyed)
        {
            var share = Maths.Fraction(motionFistMinSpeed, motionFistMaxSpeed, car.Speed);
            motionPhaseRenderer.Material!.Set("_Progress", share);
            motionPhaseRenderer.Transform.LocalScale = new Vector3(Maths.Lerp(0.45f, 1, share));
            motionPhaseParticleSystem.Rate = Maths.Lerp(motionParticlesMinEmission, motionParticlesMaxEmission,
                Maths.Fraction(motionParticlesMinSpeed, motionParticlesMaxSpeed, car.Speed));
            if (audioSource is not null) (audioSource.Volume, audioSource.Pitch) = (share, 3 * share);
            yield return null;
        }
    }
}

namespace Orvo.Game.Car.Driving;

/// <summary>A flame at the end of an exhaust pipe, with its glare.</summary>
public partial class Tarvo_Exhaust : Component
{
    public Particles? FlameParticleSystem;
    public LensFlare? LensFlare;
    /// <summary>When the driver lifts off or changes gear.</summary>
    public Color FlameColor = new(1, 0, 0);
    /// <summary>Under nitro.</summary>
    public Color BoostFlameColor = new(0, 0, 1);

    private float _currentBrightness;

    public void Init() => Stop();

    /// <param name="brightness">How brightly the flame glares. A flame of nitro ignores it, and keeps the glare that was there.</param>
    public void Play(bool isBoost, float brightness)
    {
        if (!isBoost) _currentBrightness = brightness;
        if (FlameParticleSystem is not { } flame) return;
        flame.Emits = true;
        flame.Color = isBoost ? BoostFlameColor : FlameColor;
    }

    public void Stop()
    {
        if (FlameParticleSystem is not null) FlameParticleSystem.Emits = false;
        _currentBrightness = 0;
    }

    public void Disable() => Stop();

    public void UpdateBrightness(float flareBrightnessMultiplier)
    {
        if (LensFlare is null) return;
        LensFlare.Brightness = Math.Max(0, _currentBrightness * flareBrightnessMultiplier);
        if (FlameParticleSystem is not null) LensFlare.Color = FlameParticleSystem.Color;
    }
}

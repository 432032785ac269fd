namespace Orvo.Game.World.Props;

/// <summary>A beat that every part of a thing can follow.</summary>
internal static class Pulse
{
    /// <summary>Goes from 0 to 1 and back. The speed is in radians a second: 2π for one beat a second.</summary>
    public static float At(float speed) => (MathF.Sin((float)(Clock.Time * speed % MathF.Tau)) + 1) / 2;

    /// <summary>A size that goes up and down around 1, by as much as the amplitude.</summary>
    public static float Scale(float speed, float amplitude) => 1 + amplitude * (2 * At(speed) - 1);
}

/// <summary>A halo that breathes.</summary>
public sealed class GlowPulse : Component
{
    private MeshRenderer halo = null!;
    private Vector3 startScale;

    public float ScaleAmplitude { get; set; } = 0.03f;
    public float PulseSpeed { get; set; } = 1.5f;
    /// <summary>The opacity of the halo when it is smallest, and when it is largest; the first may be the greater one.</summary>
    public float MinAlpha { get; set; } = 0.18f;
    public float MaxAlpha { get; set; } = 0.32f;

    protected override void OnStart() => (halo, startScale) = (Object.Get<MeshRenderer>()!, Transform.LocalScale);

    protected override void OnFrame()
    {
        if (!halo.IsSeen) return;
        Transform.LocalScale = startScale * Pulse.Scale(PulseSpeed, ScaleAmplitude);
        halo.Tint = halo.Tint.WithAlpha(Maths.Lerp(MinAlpha, MaxAlpha, Pulse.At(PulseSpeed)));
    }
}

/// <summary>Now and then a ring spreads from here and fades.</summary>
public sealed class RingPulse : Component
{
    public MeshRenderer Ring { get; set; } = null!;

    /// <summary>Seconds between two rings.</summary>
    public Spread Interval { get; set; } = new(2, 4);
    public float StartScale { get; set; } = 0.5f;
    public float EndScale { get; set; } = 2.5f;

    /// <summary>Seconds.</summary>
    public float Duration { get; set; } = 0.6f;

    protected override void OnEnabled()
    {
        Ring.Enabled = false;
        StartRoutine(Spread());
    }

    protected override void OnDisabled()
    {
        StopRoutines();
        Ring.Enabled = false;
    }

    private IEnumerator Spread()
    {
        while (true)
        {
            yield return Wait.Seconds(Draw.Float(Interval.From, Interval.To));
            Ring.Enabled = true;
            for (var elapsed = 0f; elapsed < Duration; elapsed += Clock.FrameTime)
            {
                Ring.Transform.LocalScale = new Vector3(Maths.Lerp(StartScale, EndScale, elapsed / Duration));
                Ring.Tint = Ring.Tint.WithAlpha(1 - elapsed / Duration);
                yield return null;
            }
            Ring.Enabled = false;
        }
    }
}

/// <summary>A lamp with a loose contact.</summary>
public sealed class LightFlicker : Component
{
    private Light? lamp;
    private Color fullTint;

    public float MinIntensity { get; set; } = 0.8f;
    public float MaxIntensity { get; set; } = 1.2f;
    public float FlickerSpeed { get; set; } = 5;

    /// <summary>The lamp's glass, if it has one.</summary>
    public MeshRenderer? Glass { get; set; }

    protected override void OnStart()
    {
        lamp = Object.Get<Light>();
        if (Glass is not null) fullTint = Glass.Tint;
    }

    protected override void OnFrame()
    {
        if (Glass is { IsSeen: false }) return;
        var noise = PlaneNoise.At(new Vector2((float)(Clock.Time * FlickerSpeed % 10000), 0)) * 0.5f + 0.5f;
        var strength = Maths.Lerp(MinIntensity, MaxIntensity, noise);
        lamp?.Strength = strength;
        if (Glass is not null) Glass.Tint = (fullTint * Math.Min(strength / MaxIntensity, 1)).WithAlpha(1);
    }
}

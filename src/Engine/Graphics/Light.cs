namespace Orvo.Engine.Graphics;

public enum LightKind { Sun, Point, Spot }

/// <summary>
/// The sun, or a lamp at its object's place. Sun and spot shine along the object's forward direction, a point shines all around.
/// </summary>
public sealed class Light : Component
{
    internal static readonly List<Light> Shown = [];

    public LightKind Kind { get; set; } = LightKind.Sun;
    public Color Color { get; set; } = Color.White;
    public float Strength { get; set; } = 1;

    /// <summary>How far a lamp reaches, in metres.</summary>
    public float Range { get; set; } = 10;

    /// <summary>The whole angle of a spot's cone in degrees.</summary>
    public float Angle { get; set; } = 45;

    /// <summary>
    /// How much eyes get used to a strong lamp: nothing near it gets brighter than 1 divided by this, while the far end of the beam stays as it is.
    /// </summary>
    public float Dazzle { get; set; }

    /// <summary>Its light on the scenery was worked out beforehand, so it is drawn only on other things.</summary>
    public bool IsBaked { get; set; }

    /// <summary>Counts for the sun alone: lamps throw no shadows.</summary>
    public bool CastsShadows { get; set; }

    protected override void OnEnabled() => Shown.Add(this);

    protected override void OnDisabled() => Shown.Remove(this);
}

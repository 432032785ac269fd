namespace Orvo.Workshop.Carmaking.Shaping;

/// <summary>What a surface is drawn with.</summary>
public enum Finish
{
    /// <summary>The player's paint.</summary>
    Paint,

    /// <summary>Windows, which the player may tint.</summary>
    Glass,

    /// <summary>Everything with a colour of its own, taken from the swatches.</summary>
    Details,

    /// <summary>Clear covers of lamps.</summary>
    Lens,

    /// <summary>What the driver does not see, because it would hide the road from him. It takes its colours from the swatches, too.</summary>
    Lining,

    /// <summary>The shaded lines between panels; see <see cref="Solid.Line"/>.</summary>
    Seam,
}

/// <summary>A cell of the one picture that all details of all cars share.</summary>
public enum Swatch
{
    Black, Plastic, Rubber, Carbon, Chrome, Steel, Silver, Dark,
    Cloth, Leather, Tan, Red, Carpet, Screen, Wood, White,
    HeadLight, HighBeam, ParkLight, Indicator, BrakeLight, ReverseLight, TailLight, Fog,
    Reflector, Smoke, Amber, Mirror, Brass, Blue, Yellow, Green,
    Piano, Satin, Projector, DeepRed, DeepAmber, BrakeDisc, Caliper, Lining,
    /// <summary>The third brake light, over the rear window. Unlike the others it does not glow with the tail lights.</summary>
    StopLight,
}

namespace Orvo.Game.Data;

/// <summary>The kinds of tuning. Item ids hold the names, stored data the numbers.</summary>
public enum TunningType
{
    /// <summary>Window tint.</summary>
    gls = 0,
    /// <summary>Bonnets.</summary>
    bHood = 1,
    /// <summary>Rims.</summary>
    discs = 2,
    /// <summary>Accessories.</summary>
    acsry = 3,
    /// <summary>Neon.</summary>
    nn = 4,
    paint = 5,
    /// <summary>Plates.</summary>
    plt = 6,
    /// <summary>Body textures.</summary>
    tex = 7,
    /// <summary>Vinyls.</summary>
    vnl = 8,
    bBack = 10,
    bFront = 11,
    bSide = 12,
    /// <summary>Spoilers.</summary>
    splr = 13,
    bKit = 14,
    fWing = 15,
    rWing = 16,
    roof = 17,
    tires = 18,
    /// <summary>Lettering on tyres.</summary>
    labels = 19,
    hLights = 20,
    rLights = 21,
    mirrors = 22,
    /// <summary>Tyre smoke.</summary>
    cloud = 23,
}

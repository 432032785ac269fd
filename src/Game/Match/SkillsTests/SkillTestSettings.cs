namespace Orvo.Game.Match.SkillsTests;

/// <summary>A course as it stands on the map: "Skilltest_0" and so on, by the number of the room's route.</summary>
public sealed class SkillTestSettings : Component
{
    /// <summary>Holds the <see cref="SkillZoneParameters"/> in their order.</summary>
    public Transform skillZoneParent { get; set; } = null!;

    /// <summary>Its children are the start places.</summary>
    public Transform playerSpawnsParent { get; set; } = null!;
}

/// <summary>Where a zone of a course lies, and what it does to the car that reaches it.</summary>
public sealed class SkillZoneParameters : Component
{
    public const string NoCar = "No";

    /// <summary>Puts the car onto the zone's own place and heading.</summary>
    public bool changeOrientation { get; set; }
    public bool fullNitro { get; set; }

    /// <summary>A car that drives in comes out at the next zone.</summary>
    public bool teleport { get; set; }

    /// <summary>The car with which the course goes on.</summary>
    public string idCarSpawn { get; set; } = NoCar;
}

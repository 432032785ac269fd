using Orvo.Contract;

namespace Orvo.Game.Data;

// What lies about in the world.
public partial class OrvoSettings
{
    public VororuvCansConfig VororuvCansConfig = new();
}

/// <summary>Cans that are hidden on one map, and the look that nobody can wear before he has found them all.</summary>
public class VororuvCansConfig
{
    public string map = "";
    /// <summary>How many cans there are.</summary>
    public int number;
    public float firstPickupNotificationDuration = 5, progressNotificationDuration = 2, completeNotificationDuration = 5;
    public string pickupClip = "";
    public SkinType unlockSkinType = SkinType.Male;

    /// <summary>Its place among the whole looks of that body. Below zero there is none, and no can is hidden anywhere.</summary>
    public int unlockPresetId = -1;
}

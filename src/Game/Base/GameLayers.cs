using Orvo.Engine.Physics;

namespace Orvo.Game.Base;

/// <summary>The game's layers, all in one table. Maps, matches and cameras count on the numbers.</summary>
public static class GameLayers
{
    /// <summary>Things that bots do not take for obstacles.</summary>
    public const int OpenToBots = 9;

    /// <summary>
    /// The visible parts of cars. Shade and neon under a car don't fall on them, and reflections leave them out; only a polished floor shows them where the
    /// quality is high.
    /// </summary>
    public const int CarOther = 12;
    /// <summary>Nothing is on this layer, nor on <see cref="PostProcess"/>.</summary>
    public const int CarShadow = 13;
    /// <summary>Names and signs that hang over cars and people.</summary>
    public const int CarUI = 14;
    public const int PostProcess = 15;
    public const int Character = 17;
    /// <summary>Water on the ground: tyres near it get wet.</summary>
    public const int WetZone = 19;

    /// <summary>Things that are seen only in the garage's mirror.</summary>
    public const int Mirror = 20;
    /// <summary>Small things of the garage, which its simple mirror leaves out.</summary>
    public const int GarageThings = 21;

    /// <summary>The colliders of cars that other players or bots drive.</summary>
    public const int CarOtherCollider = 24;
    /// <summary>The colliders of the player's own car.</summary>
    public const int CarCollider = 25;
    /// <summary>
    /// Colliders of things that let all cars pass. Another player's car is on this layer, too, while it lets others through: it has just been put there, or its
    /// driver is gone.
    /// </summary>
    public const int OpenToCars = 23;

    /// <summary>The shapes that outline a car; only the camera of outlines draws them.</summary>
    public const int OutlineOccluder = 26;
    /// <summary>Gears that lie on the maps to be picked up.</summary>
    public const int Gears = 29;

    /// <summary>Small things and plants of a map. How far they are drawn is the player's choice.</summary>
    public const int Dressing = 27;

    /// <summary>Things that hold back the player's own car and let all others pass.</summary>
    public const int OpenToOthers = 22;

    /// <summary>Things that let only the hunter's car pass.</summary>
    public const int OpenToHunter = 30;
    public const int IgnoreRaycast = 31;

    /// <summary>What can hide a car from a camera: the world, and neither cars nor people.</summary>
    public const int HidesCars = ~(1 << CarOtherCollider | 1 << CarCollider | 1 << OpenToCars | 1 << Character | 1 << IgnoreRaycast);

    private static readonly (int Layer, string Name)[] All =
    [
        (OpenToBots, "Open to bots"), (CarOther, "CarOther"), (CarShadow, "CarShadow"), (CarUI, "CarUI"), (PostProcess, "PostProcess"),
        (Character, "Character"), (WetZone, "WetZone"), (Mirror, "Mirror"), (GarageThings, "Garage things"),
        (CarOtherCollider, "CarOtherCollider"), (CarCollider, "CarCollider"), (OpenToCars, "Open to cars"),
        (OutlineOccluder, "OutlineOccluder"), (Gears, "Gears"), (Dressing, "Dressing"),
        (OpenToOthers, "Open to others"), (OpenToHunter, "Open to the hunter"), (IgnoreRaycast, "Ignore Raycast"),
    ];

    /// <summary>Tells the engine the names, for data and masks that go by them, and who passes whom in any match.</summary>
    public static void Register()
    {
        foreach (var (layer, name) in All) Layers.Name(layer, name);
        foreach (var passing in new[] { CarOtherCollider, CarCollider, OpenToCars }) PhysicsWorld.LetCollide(OpenToCars, passing, false);
        foreach (var passing in new[] { CarOtherCollider, OpenToCars }) PhysicsWorld.LetCollide(OpenToOthers, passing, false);
    }
}

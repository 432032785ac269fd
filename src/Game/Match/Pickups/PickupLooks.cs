using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Pickups;

/// <summary>What a pickup looks like: a badge over the road in a column of light that is seen from afar.</summary>
public static class PickupLooks
{
    private const string Icons = "NewBoosters/Sprites/Boosters/BoosterIcons/";
    private const float Reach = 1.6f, PixelsPerMetre = 80;

    /// <summary>Whose badge a kind borrows where none is drawn for it. Today that is only the one that freezes its finder.</summary>
    private static readonly Dictionary<BoosterType, BoosterType> Fallbacks = new()
    {
        [BoosterType.SpeedUp] = BoosterType.SlowdownRandom,
        [BoosterType.SelfFreezing] = BoosterType.Freezing,
        [BoosterType.BrownBallBonusBalls] = BoosterType.Nitro,
    };

    /// <param name="name">The badge's file, named after a kind.</param>
    public static Sprite? GetBoosterIcon(string name) => Assets.Load<Sprite>(Icons + name);

    /// <summary>Pickups that slow down others share one badge, whomever they slow down.</summary>
    public static Sprite? GetBoosterIcon(BoosterType kind) =>
        Assets.LoadIfAny<Sprite>(Icons + (kind == BoosterType.SlowdownRandom ? BoosterType.SlowdownKing : kind))
        ?? (TryGetIconFallback(kind, out var other) ? GetBoosterIcon(other.ToString()) : null);

    public static bool TryGetIconFallback(BoosterType kind, out BoosterType other) => Fallbacks.TryGetValue(kind, out other);

    /// <summary>The colour of its light. Kinds that belong together share one.</summary>
    public static Color ColorOf(BoosterType kind) => kind switch
    {
        BoosterType.DriftPoint or BoosterType.DriftPointV2 => Theme.Accent,
        BoosterType.NitroCooldown or BoosterType.Nitro or BoosterType.TireSpikes or BoosterType.Nitro50 or BoosterType.Freezing or BoosterType.SpeedUp
            or BoosterType.BrownBallBonusBalls => Theme.Info,
        BoosterType.Bombardment => Theme.Bad,
        BoosterType.Untouchable or BoosterType.SlowdownRandom or BoosterType.CrownSteal or BoosterType.CrownDrop or BoosterType.SlowdownKing
            or BoosterType.UntouchableTires or BoosterType.OilChange or BoosterType.Fist => Theme.Good,
        BoosterType.SelfFreezing => Color.Hex("#A9DCFF"),
        BoosterType.SilverBonus => Theme.Silver,
        BoosterType.Special => Theme.Event,
        BoosterType.ChristmasTree => Color.Hex("#F0485A"),
        _ => IngredientLooks.All.TryGetValue(kind, out var look) ? look.Color : Color.White,
    };

    internal static void Build(SceneObject thing)
    {
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger) = (Reach, true));
        var pickup = thing.Add<Pickup>();
        pickup.Ray = new SceneObject("Ray", thing).Add<RayVFX>();
        pickup.Ray.Transform.LocalPosition = -Vector3.UnitY;
        pickup.spriteRenderer = new SceneObject("Badge", thing).Add<SpriteRenderer>(static badge =>
            (badge.FacesCamera, badge.PixelsPerMetre, badge.SortOffset) = (true, PixelsPerMetre, 1));
    }
}

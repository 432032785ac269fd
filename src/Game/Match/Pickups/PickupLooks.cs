using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Pickups;

/// <summary>What a pickup looks like: a sign over a ring of light, read from afar.</summary>
internal static class PickupLooks
{
    private const float Reach = 1.6f;

    public static void Build(SceneObject thing)
    {
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger) = (Reach, true));
        var ring = new SceneObject("Ring", thing);
        ring.Transform.LocalPosition = new Vector3(0, -0.9f, 0);
        ring.Add<MeshRenderer>(static drawn => (drawn.Mesh, drawn.Material, drawn.Shadows) =
            (Shapes.Cylinder(0.9f, 0.9f, 0.04f), new Material("Unlit/Color").Set("_Color", Theme.Info), Shadows.Off));
        var sign = new SceneObject("Sign", thing).Add<Text3D>(static text =>
            (text.Font, text.Size, text.Align, text.FacesCamera) = (IconFont, 1.1f, TextAlign.Center, true));
        thing.Add<Pickup>().Sign = sign;
    }

    /// <summary>Blue helps the car, gold pays, red harms others.</summary>
    public static (string Sign, Color Color) SignOf(BoosterType kind) => kind switch
    {
        BoosterType.Nitro or BoosterType.Nitro50 or BoosterType.SpeedUp => (Icon.Bolt, Theme.Info),
        BoosterType.NitroCooldown or BoosterType.AntiOverheat => (Icon.Fire, Theme.Info),
        BoosterType.Untouchable or BoosterType.UntouchableTires => (Icon.Shield, Theme.Good),
        BoosterType.SilverBonus or BoosterType.Special => (Icon.Star, Theme.Gold),
        BoosterType.DriftPoint or BoosterType.DriftPointV2 => (Icon.Turn, Theme.Accent),
        BoosterType.FixEngine or BoosterType.OilChange => (Icon.Wrench, Theme.Good),
        BoosterType.Fuel => (Icon.Fuel, Theme.Good),
        _ => (Icon.Warning, Theme.Bad),
    };

    private const string IconFont = "uno-fluentui-assets";
}

using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Match.Skills;
using Spread = Orvo.Engine.Graphics.Spread;

namespace Orvo.Game.Match.Modes;

/// <summary>
/// A point to slide through: a turning star over a ring on the road, in a column of light that shows it from afar. Taken in a slide it bursts; for a
/// player who just drives through, it goes out.
/// </summary>
public sealed class DriftPointLook : Component
{
    private const float Reach = 2.2f;
    private const float SecondsToVanish = 0.25f, SecondsToSink = 0.7f, Depth = 1.6f;

    private Pickup pickup = null!;
    private Particles sparks = null!;
    private Transform star = null!, standing = null!;
    private RayVFX ray = null!;
    private bool isTaken;

    /// <summary>The first kind pays by the multiplier, the second raises it.</summary>
    public static void Register()
    {
        Template.Register("NewBoosters/DriftPoint", static point => Build(point, Icon.Star, Theme.Accent));
        Template.Register("NewBoosters/DriftPointV2", static point => Build(point, Icon.Bolt, Theme.Gold));
    }

    protected override void OnFrame()
    {
        if (isTaken) return;
        var bob = 0.12f * MathF.Sin((float)Clock.Time * 2.4f);
        star.LocalPosition = new Vector3(0, 0.35f + bob, 0);
        if (pickup.Enabled) return;
        isTaken = true;
        if (GameManager.Instance?.currentGameMode.localPlayerCar.Alive()?.Object.Get<DriftCalculator>() is { IsDrifting: true })
        {
            sparks.Emit(60);
            Tween.Run(SecondsToVanish, t => standing.LocalScale = new Vector3(1 - t), this).Then(() => standing.Object.Active = false);
            return;
        }
        star.Object.Get<Text3D>()!.Color = Theme.Muted;
        ray.SetActive(false);
        Tween.Run(SecondsToSink, t => standing.LocalPosition = new Vector3(0, -Depth * t * t, 0), this).Then(() => standing.Object.Active = false);
    }

    private static void Build(SceneObject point, string sign, Color color)
    {
        point.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger) = (Reach, true));
        var look = point.Add<DriftPointLook>();
        var standing = new SceneObject("Standing", point);
        look.standing = standing.Transform;
        look.star = new SceneObject("Sign", standing).Add<Text3D>(text =>
            (text.Font, text.Size, text.Align, text.FacesCamera, text.Text, text.Color) =
                ("uno-fluentui-assets", 1.5f, TextAlign.Center, true, sign, color)).Transform;
        look.ray = new SceneObject("Ray", standing).Add<RayVFX>();
        look.ray.Transform.LocalPosition = -Vector3.UnitY;
        look.ray.SetSettings(color);
        look.sparks = new SceneObject("Sparks", point).Add<Particles>(burst =>
        {
            (burst.Material, burst.Emits, burst.Color, burst.Most) = (new Material("Particles/Additive"), false, color, 60);
            (burst.Life, burst.Size, burst.Speed) = (new Spread(0.4f, 1.1f), new Spread(0.05f, 0.13f), new Spread(3, 9));
            (burst.Shape, burst.ShapeSize, burst.Gravity, burst.Stretch) = (EmitterShape.Sphere, new Vector3(0.6f), 0.6f, 0.04f);
        });
        look.pickup = point.Add<Pickup>();
    }
}

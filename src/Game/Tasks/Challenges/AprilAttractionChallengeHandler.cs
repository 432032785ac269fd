using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Commands;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using Orvo.Game.Tasks.Points;

namespace Orvo.Game.Tasks.Challenges;

/// <summary>A challenge with targets along the way, at which the car shoots. It ends early once the player has hit enough of them for gold.</summary>
public sealed class AprilAttractionChallengeHandler : ChallengeHandler
{
    private int currentPoints;

    protected override bool HasTraction => true;
    protected override TextPanelTMP? TimePanel => Hud?.attractionTimer;

    public override float GetScore(float time) => currentPoints;

    protected override void PlaceOnTheWay(TRS place) => Put(AttractionHitTrigger.Make(place)).Hit += Count;

    protected override FinishTrigger AddFinish(SceneObject gate) => gate.Add<AttractionFinishTrigger>();

    private void Count()
    {
        if (!IsTaskActive) return;
        currentPoints++;
        Hud?.NotificationPanel.ShowUniqueNotification("+1", 1, Icon.Target);
        Hud?.PlayClip(Data.OrvoSettings.Instance.goodDriftClip);
        if (currentPoints >= Config.rewardTable[^1].scoreAmount) Finish();
    }
}

/// <summary>The last target, in the gate at the end of the way. The challenge is over when the car hits it, and not when it drives through.</summary>
public sealed class AttractionFinishTrigger : FinishTrigger
{
    private const float Height = 2.6f, Size = 3.6f;

    protected override void OnWake()
    {
        var disc = new SceneObject("Disc", Object);
        disc.Transform.LocalPosition = new Vector3(0, Height, 0);
        disc.Add<Text3D>(static text => (text.Font, text.Text, text.Size, text.Color, text.FacesCamera) = ("uno-fluentui-assets", Icon.Target, Size, Theme.Accent, true));
    }

    protected override bool IsTriggered(Collider other) => other.Object.Tag == PistolBehaviour.BulletTag;
}

/// <summary>A target over the road. Only what the player's own car shoots hits it, and only once.</summary>
public sealed class AttractionHitTrigger : Component
{
    private const float Height = 1.5f, Radius = 1.6f;
    /// <summary>Seconds in which a target that was hit vanishes.</summary>
    private const float _time = 0.5f;

    private static readonly Color _defaultColor = Theme.Bad, _doneColor = Theme.Good;

    private Text3D sign = null!;
    private RayVFX light = null!;
    private bool _isDone;

    public event Action? Hit;

    public static AttractionHitTrigger Make(TRS place)
    {
        var thing = new SceneObject("Target");
        thing.Transform.SetPose(place.position, place.rotation);
        return thing.Add<AttractionHitTrigger>();
    }

    protected override void OnWake()
    {
        light = Object.Add<RayVFX>();
        light.SetSettings(_defaultColor, RayVFX.High);
        var disc = new SceneObject("Disc", Object);
        disc.Transform.LocalPosition = new Vector3(0, Height, 0);
        sign = disc.Add<Text3D>(static text => (text.Font, text.Text, text.Size, text.Color, text.FacesCamera) = ("uno-fluentui-assets", Icon.Target, 2 * Radius, _defaultColor, true));
        Object.Add<SphereCollider>(static zone => (zone.Radius, zone.Center, zone.IsTrigger) = (Radius, Height * Vector3.UnitY, true));
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (_isDone || other.Object.Tag != PistolBehaviour.BulletTag) return;
        _isDone = true;
        sign.Color = _doneColor;
        light.SetSettings(_doneColor, RayVFX.High);
        Tween.Run(_time, t => Transform.LocalScale = new Vector3(1 + 0.6f * MathF.Sin(t * MathF.PI)), this).Then(() => Object.Active = false);
        Hit?.Invoke();
    }
}

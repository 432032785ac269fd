using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// A marker of the garage that floats over a part of the car: pressed, it leads to all parts of its kind. It hides while the part is out of
/// sight, and tells when there is something new.
/// </summary>
public class PositionFollowing : Component
{
    /// <summary>The part's own surface does not hide it.</summary>
    private const float SightLength = 0.9f;

    private static readonly Vector3 OutOfSight = new(-999, -999, -999);

    private Transform? targetTr;
    private Vector3 localOffset;
    private Label icon = null!;
    private SceneObject newInfo = null!;

    public TunningType TunningType { get; set; }

    /// <summary>All markers of the car: this one stands beside those before it, not upon them.</summary>
    public IReadOnlyList<PositionFollowing> Row { get; set; } = [];

    /// <summary>A marker for the garage's screen.</summary>
    public static PositionFollowing Make(string sign, Action click)
    {
        var button = IconButton(sign, click, "TuningPoint");
        // The list below leads to the same places, and in rows.
        button.TakesFocus = false;
        var image = button.Object.Get<Image>()!;
        (image.Radius, image.Color, image.Bottom) = (Theme.Touch / 2, Theme.Panel, Theme.Panel);
        var marker = button.Object.Add<PositionFollowing>();
        marker.RectOf().Free = true;
        marker.icon = button.Label!;
        var badge = Shape(Theme.Accent, 9, "new").Size(18, 18).Pin(Place.TopRight, -2, -2);
        marker.newInfo = badge.Object;
        return marker.Holds(badge);
    }

    /// <param name="offset">The point to follow, as the target counts.</param>
    public void SetTarget(TunningType tuningType, Transform target, Vector3 offset) => (TunningType, targetTr, localOffset) = (tuningType, target, offset);

    public void CheckNewTuning() => newInfo.Active = TunningType switch
    {
        TunningType.gls => false,
        TunningType.discs => OrvoDatabase.Instance.generalTuning[0].groups.Any(static group =>
            group.items.Any(item => item.newItem && !Store.Main.Has($"{TunningType.discs}_{group.groupName}_{item.itemName}"))),
        _ => CarPaintManager.CurrentCarId() is { } car
            && OrvoDatabase.Instance.GetCarTuningItems(car, TunningType).Any(item => item.newItem && !Store.Main.Has($"{car}_{TunningType}_{item.itemName}")),
    };

    protected override void OnEnabled() => CheckNewTuning();

    protected override void OnLateFrame()
    {
        if (targetTr is null || targetTr.Object.IsDestroyed || Camera.Main is not { } camera) return;
        var point = targetTr.PointToWorld(localOffset);
        var (eye, way) = (camera.Transform.Position, point - camera.Transform.Position);
        var seen = camera.ToScreen(point);
        var isHidden = seen.Z <= 0 || PhysicsWorld.Ray(eye, way, way.Length() * SightLength, out _);
        Transform.Position = isHidden ? OutOfSight : Aside(seen with { Z = 0 });
    }

    private Vector3 Aside(Vector3 place)
    {
        var room = Theme.Touch * (Object.GetInParents<Canvas>()?.Scale ?? 1);
        foreach (var other in Row)
        {
            if (other == this) break;
            var way = place - other.Transform.Position;
            if (way.Length() >= room) continue;
            place = other.Transform.Position + (way.Length() < 1 ? Vector3.UnitX : Vector3.Normalize(way)) * room;
        }
        return place;
    }
}

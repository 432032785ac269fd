using Orvo.Engine.Graphics;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Looks;

/// <summary>
/// A marker of the garage that floats over a part of the car: pressed, it leads to all parts of its kind. It hides while the part is out of
/// sight, and tells when there is something new.
/// </summary>
public class PositionFollowing : Component
{
    /// <summary>The share of the way to a part that has to be free: the part's own surface does not hide its marker.</summary>
    private const float SightLength = 0.75f;

    /// <summary>The least distance between a marker's middle and the window's edge, as a share of the marker's width.</summary>
    private const float EdgeRoom = 0.7f;

    private static readonly Vector3 OutOfSight = new(-999, -999, -999);

    private Transform? targetTr;
    private Vector3 localOffset, localPlace;
    private SceneObject newInfo = null!;

    public TunningType TunningType { get; set; }

    /// <summary>All markers of the car: this one stands beside those before it, not upon them.</summary>
    public IReadOnlyList<PositionFollowing> Row { get; set; } = [];

    /// <summary>A marker for the garage's screen.</summary>
    public static PositionFollowing Make(string sign, Action click)
    {
        var button = IconButton(sign, click, "TuningPoint");
        // Keys and gamepads use the list below, which leads to the same places in rows.
        button.TakesFocus = false;
        var image = button.Object.Get<Image>()!;
        (image.Radius, image.Color, image.Bottom) = (Theme.Touch / 2, Theme.Panel, Theme.Panel);
        var marker = button.Object.Add<PositionFollowing>();
        marker.RectOf().Free = true;
        var badge = NewMark.Make();
        marker.newInfo = badge.Object;
        return marker.Holds(badge);
    }

    /// <param name="offset">A point before the part, in the target's space. While the camera sees it, the part counts as seen.</param>
    /// <param name="place">Where the marker lies on the part.</param>
    public void SetTarget(TunningType tuningType, Transform target, Vector3 offset, Vector3 place) =>
        (TunningType, targetTr, localOffset, localPlace) = (tuningType, target, offset, place);

    public void CheckNewTuning() => newInfo.Active = TunningType switch
    {
        // Films for windows are never marked as new.
        TunningType.gls => false,
        // Rims come first among the parts for all cars.
        TunningType.discs => OrvoDatabase.Instance.generalTuning[0].groups.Any(static group =>
            group.items.Any(item => item.newItem && !Store.Main.Has($"{TunningType.discs}_{group.groupName}_{item.itemName}"))),
        _ => CarPaintManager.CurrentCarId() is { } car
            && OrvoDatabase.Instance.GetCarTuningItems(car, TunningType).Any(item => item.newItem && !Store.Main.Has($"{car}_{TunningType}_{item.itemName}")),
    };

    protected override void OnEnabled() => CheckNewTuning();

    protected override void OnViewFrame()
    {
        if (targetTr is null || targetTr.Object.IsDestroyed || Camera.Main is not { } camera) return;
        var point = targetTr.PointToWorld(localOffset);
        var (eye, way) = (camera.Transform.Position, point - camera.Transform.Position);
        var seen = camera.ToScreen(targetTr.PointToWorld(localPlace));
        var isHidden = seen.Z <= 0 || PhysicsWorld.Ray(eye, way, way.Length() * SightLength, out _);
        Transform.Position = isHidden ? OutOfSight : Aside(seen with { Z = 0 });
    }

    private Vector3 Aside(Vector3 place)
    {
        var size = Theme.Touch * (Object.GetInParents<Canvas>()?.Scale ?? 1);
        Span<Vector2> taken = stackalloc Vector2[Row.Count];
        var count = 0;
        foreach (var other in Row)
        {
            if (other == this) break;
            taken[count++] = new Vector2(other.Transform.Position.X, other.Transform.Position.Y);
        }
        var edge = new Vector2(size * EdgeRoom);
        return new Vector3(SignPlaces.Find(new Vector2(place.X, place.Y), taken[..count], size, edge, new Vector2(Screen.Width, Screen.Height) - edge), 0);
    }
}

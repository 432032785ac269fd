using Orvo.Engine.Physics;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Pickups;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

/// <summary>A gear on the road. Every car but the hunter's takes it by driving through it, though not in its first second in the air.</summary>
public sealed class BoosterGear : Component
{
    private const float SecondsToReady = 1;
    private const float Reach = 1.5f;
    private static readonly Color ForHunter = new(0.45f, 0.5f, 0.58f);

    private MeshRenderer icon = null!;
    private RayVFX bg = null!;
    private SceneObject lockObj = null!;
    private double readyAt;

    public int id { get; private set; }
    public bool IsActive => Clock.RealTime >= readyAt;
    private MoveToTarget move => field ??= Object.Get<MoveToTarget>()!;

    /// <param name="lowest">Metres: the top of its way lies between this height and <paramref name="highest"/>.</param>
    public void Throw(int number, Vector3 from, Vector3 to, float lowest, float highest)
    {
        id = number;
        readyAt = Clock.RealTime + SecondsToReady;
        move.Throw(from, to, Draw.Float(lowest, highest));
    }

    /// <param name="car">The car into which the gear flies; null lets it vanish where it lies.</param>
    public void FlyInto(Transform? car, Action<BoosterGear> then)
    {
        readyAt = double.PositiveInfinity;
        move.Vanish(car, () => then(this));
    }

    /// <summary>Shows the hunter that gears are not for him.</summary>
    /// <param name="value">Whether this player is the hunter; for others the gear looks as usual.</param>
    public void GearsOfHunter(bool value)
    {
        lockObj.Active = value;
        icon.Tint = value ? ForHunter : Color.White;
        bg.SetSettings(value ? OrvoSettings.Instance.huntersColor : OrvoSettings.Instance.greenColor, RayVFX.Low);
    }

    // A gear has its light only while it lies on the ground.
    protected override void OnFrame() => bg.Object.Active = !move.Flies;

    protected override void OnTriggerEnter(Collider other) => Touch(other);
    protected override void OnTriggerStay(Collider other) => Touch(other);

    internal static void Build(SceneObject thing)
    {
        thing.Layer = Base.GameLayers.Gears;
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY));
        thing.Add<MoveToTarget>();
        var gear = thing.Add<BoosterGear>();
        gear.icon = PartyLooks.Show(thing, "Gear", 0.95f);
        gear.bg = new SceneObject("Light", thing).Add<RayVFX>();
        gear.lockObj = new SceneObject("Lock", thing) { Active = false };
        gear.lockObj.Transform.LocalPosition = 2.1f * Vector3.UnitY;
        gear.lockObj.Add<SpriteRenderer>(static sign =>
            (sign.Sprite, sign.FacesCamera, sign.PixelsPerMetre) = (Assets.Load<Sprite>("Markers/Lock"), true, 190));
    }

    private void Touch(Collider other)
    {
        if (!IsActive || !CarTag.IsCar(other, out var tag) || tag.LerpCar is not { IsMine: true, Owner: { } owner } car) return;
        if (GameManager.Instance?.currentGameMode is not { gameState: GameState.Started } mode || mode.Holder == car || !mode.IsHere) return;
        UIObject.instance?.PlayClip(Draw.Chance(0.5f) ? OrvoSettings.Instance.raisedGear1 : OrvoSettings.Instance.raisedGear2);
        car.CarVFX?.EnableVFX<GetGear>();
        mode.View.Call(To.All, "GetGear", id, owner.Number);
    }
}

using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.Widgets;

namespace Orvo.Game.World.Stunts;

/// <summary>A mat of arrows that throws cars forward.</summary>
[OnMaps("jump pad", GameType.FreeRoam)]
public sealed class JumpPadDesign : MapThing
{
    /// <summary>Metres a second squared, for a second.</summary>
    public float AccelerationForce = 20;

    /// <summary>Whether cars that it throws stay steadier in the air.</summary>
    public bool UseCatPerk;

    protected override void Build(SceneObject thing)
    {
        Lie(thing.Transform);
        PartyLooks.Put(thing, "JumpPad").Levels = [new DetailLevel(200, null)];
        thing.Add<BoxCollider>(static near => (near.Size, near.Center, near.IsTrigger) = (new Vector3(4, 2, 5), Vector3.UnitY, true));
        thing.Add<JumpPad>(pad => (pad.AccelerationForce, pad.UseCatPerk) = (AccelerationForce, UseCatPerk));
    }

    /// <summary>Lays the mat flat on the ground, also on a slope.</summary>
    private static void Lie(Transform mat)
    {
        const float HalfWidth = 1.6f, HalfLength = 2.3f;
        var (right, left, front, back) = (Ground(mat.Right * HalfWidth), Ground(mat.Right * -HalfWidth), Ground(mat.Forward * HalfLength), Ground(mat.Forward * -HalfLength));
        var (along, across) = (front - back, right - left);
        mat.SetPose((right + left + front + back) / 4, Maths.LookRotation(along, Vector3.Cross(along, across)));

        Vector3 Ground(Vector3 aside)
        {
            var place = mat.Position + aside;
            return PhysicsWorld.Ray(place + 2 * Vector3.UnitY, -Vector3.UnitY, 4, out var ground, GameLayers.HidesCars) ? ground.Point : place;
        }
    }
}

/// <summary>
/// Speeds up a car that drives over it forwards, for a second, also in the air. Each game pushes its own player's car; all see the pad work.
/// </summary>
public sealed class JumpPad : Component, IIconExtension
{
    private const float AccelerationTime = 1, NormalAnimationSpeed = 0.5f, ActiveAnimationSpeed = 1.5f;

    /// <summary>The visibility of map markers, from 0 to 1, above which the arrows are drawn, too.</summary>
    private const float LeastShown = 0.5f;
    /// <summary>The pad that pushes the player's car now: the last one it was on.</summary>
    private static JumpPad? pushing;

    private MeshRenderer arrows = null!;
    private Particles wind = null!;
    private Tarvo_CarControllerV3? car;
    private float shift;
    /// <summary>The car's steadiness in the air, as it was before the pad changed it.</summary>
    private float steadiness;
    private double until, shownUntil;

    public float AccelerationForce { get; set; }
    public bool UseCatPerk { get; set; }

    void IIconExtension.SetActive(bool value) => arrows.Enabled = value;
    void IIconExtension.SetAlpha(float value) => arrows.Enabled = value > LeastShown;

    protected override void OnWake()
    {
        var mat = new SceneObject("Arrows", Object);
        mat.Transform.LocalPosition = 0.09f * Vector3.UnitY;
        arrows = mat.Add<MeshRenderer>(static drawn =>
        {
            (drawn.Mesh, drawn.Shadows, drawn.ReceivesShadows) = (Shapes.Plane(3, 4.4f), Shadows.Off, false);
            drawn.Material = new Material("Unlit/Additive") { Name = "Jump pad" }.Set("_MainTex", Assets.Load<Texture>("Screens/Chevrons")).SetScale("_MainTex", new Vector2(2, 3));
            drawn.Levels = [new DetailLevel(200, null)];
        });
        wind = new SceneObject("Wind", Object).Add<Particles>(static wind =>
        {
            (wind.Material, wind.Emits, wind.Rate) = (new Material("Particles/Additive"), false, 90);
            (wind.Color, wind.Stretch) = (Color.Hex("#FF9A4A").WithAlpha(0.7f), 0.05f);
            (wind.Shape, wind.ShapeSize, wind.ShapePosition) = (EmitterShape.Box, new Vector3(3, 0.2f, 4), 0.3f * Vector3.UnitY);
            (wind.Life, wind.Speed, wind.Size) = (new Spread(0.3f, 0.7f), new Spread(8, 17), new Spread(0.05f, 0.1f));
        });
    }

    protected override void OnStart()
    {
        Current<AllMapIcons>.It?.AddIcon(this);
        arrows.Enabled = Store.Main.GetFloat(SettingKeys.MarkerVisibility, 1) > LeastShown;
    }

    protected override void OnFrame()
    {
        wind.Emits = Clock.Time < shownUntil;
        shift = (shift + Clock.FrameTime * (wind.Emits ? ActiveAnimationSpeed : NormalAnimationSpeed)) % 1;
        if (arrows.IsSeen) arrows.Material!.SetOffset("_MainTex", new Vector2(0, shift));
    }

    /// <summary>Pushes a car on, if it comes from behind.</summary>
    public void Throw(Tarvo_CarControllerV3 driven)
    {
        if (!ComesFromBehind(driven)) return;
        // Several colliders of the car touch the pad, and only the first is heard.
        Show(isHeard: pushing != this);
        pushing?.Release();
        (pushing, car, until, driven.IsThrown) = (this, driven, Clock.Time + AccelerationTime, true);
        driven.LocalCarRespawned += Release;
        steadiness = driven.Tacom.perk210Value;
        if (UseCatPerk) driven.Tacom.perk210Value = OrvoSettings.Instance.catPerkAcceleration.Evaluate(driven.Speed);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.IsTrigger || CarTag.GetCarTagFromCollider(other)?.CarController is not { } driven) return;
        if (CarTag.IsLocalPlayerCar(other)) Throw(driven);
        // Shown once for a car, though several of its colliders touch the pad.
        else if (Clock.Time >= shownUntil && ComesFromBehind(driven)) Show();
    }

    private bool ComesFromBehind(Tarvo_CarControllerV3 driven) => Vector3.Dot(driven.RigidBody.Velocity, Transform.Forward) > 0;

    private void Show(bool isHeard = true)
    {
        shownUntil = Clock.Time + AccelerationTime;
        if (isHeard) Sound.Play("event:/World/JumpPad", Transform.Position);
    }

    protected override void OnPhysicsStep()
    {
        if (pushing != this) return;
        if (car.Alive() is not { } driven || Clock.Time > until) Release();
        else driven.RigidBody.Push(driven.Transform.Forward * (AccelerationForce * Clock.PhysicsStep), PushMode.SpeedChange);
    }

    protected override void OnDisabled()
    {
        if (pushing == this) Release();
    }

    protected override void OnDestroyed() => Current<AllMapIcons>.It?.RemoveIcon(this);

    private void Release()
    {
        pushing = null;
        if (car.Alive() is { } driven)
        {
            driven.IsThrown = false;
            driven.LocalCarRespawned -= Release;
            driven.Tacom.perk210Value = steadiness;
        }
        car = null;
    }
}

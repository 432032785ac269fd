using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;

namespace Orvo.Game.Commands;

/// <summary>A toy gun on the car shoots corks, and there are cups to shoot at.</summary>
public sealed class Pistol() : SwitchableCommand(AprilCommandType.GunMode)
{
    private PistolBehaviour? gun;

    protected override void OnStart()
    {
        gun = PistolBehaviour.Create(Car);
        if (Car.IsMine) Scenes.First<PistolController>()?.Run();
    }

    protected override void OnEnd()
    {
        if (gun.Alive() is { } gone) gone.Object.Destroy();
        gun = null;
        if (Car.IsMine) Scenes.First<PistolController>()?.Stop();
    }

    public override void OnOtherCommandExecuted(Command command)
    {
        // The gun stands on the car, and the dog takes the car's place.
        if (command is DogMode) Reset();
    }
}

/// <summary>Shoots once a second in the direction that the car faces, and kicks back.</summary>
public sealed class PistolBehaviour : Component
{
    /// <summary>The tag of what the player's own gun shoots.</summary>
    public const string BulletTag = "Bullet";

    private const float TimeBetweenShots = 1, BulletLiveTime = 5, BulletVelocity = 70, BulletMass = 2;
    /// <summary>Metres a second that each shot lifts the nose by.</summary>
    private const float RecoilForce = 0.5f;

    private static readonly Vector3 Muzzle = new(0, 0.46f, 1.6f);

    private LerpCar car = null!;

    public static PistolBehaviour Create(LerpCar car)
    {
        var made = new SceneObject("Pistol", car.Object).Add<PistolBehaviour>();
        made.car = car;
        PartyLooks.Put(made.Object, "Pistol");
        made.Transform.LocalPosition = AccessoryPoint.Of(car);
        return made;
    }

    protected override void OnStart() => StartRoutine(Shoot());

    private IEnumerator Shoot()
    {
        while (true)
        {
            var bullet = new SceneObject("Cork") { Tag = car.IsMine ? BulletTag : "", Layer = GameLayers.IgnoreRaycast };
            PartyLooks.Put(bullet, "Cork");
            bullet.Transform.SetPose(Transform.PointToWorld(Muzzle), Transform.Rotation);
            bullet.Add<SphereCollider>(static round => round.Radius = 0.16f);
            bullet.Add<Body>(static body => body.Mass = BulletMass).Velocity = Transform.Forward * BulletVelocity + car.Rigidbody.Velocity;
            bullet.Add<Passing>(static passing => passing.Seconds = BulletLiveTime);
            if (car.IsMine) car.Rigidbody.PushAt(car.Transform.Up * (car.Rigidbody.Mass * RecoilForce), car.Transform.Position + car.Transform.Forward * 2, PushMode.Impulse);
            Sound.Play("event:/Games/Pop", Transform.Position);
            yield return Wait.Seconds(TimeBetweenShots);
        }
    }

    /// <summary>Removes its object after a while.</summary>
    private sealed class Passing : Component
    {
        public float Seconds { get; set; }

        protected override void OnStart() => Loop.Delay(Seconds, Object.Destroy, this);
    }
}

/// <summary>Cups as high as a car's bonnet. Each player sees his own, and only while he has a gun.</summary>
public sealed class PistolController : CommandController
{
    private readonly List<(Body Cup, Vector3 Place, Quaternion Rotation)> cups = [];

    internal void Add(Body cup)
    {
        cups.Add((cup, cup.Transform.Position, cup.Transform.Rotation));
        cup.Object.Active = false;
    }

    protected override void OnRun()
    {
        foreach (var (cup, place, rotation) in cups)
        {
            cup.Transform.SetPose(place, rotation);
            cup.Object.Active = true;
            cup.Place(place, rotation);
            (cup.Velocity, cup.AngularVelocity) = (Vector3.Zero, Vector3.Zero);
        }
    }

    protected override void OnStop()
    {
        foreach (var (cup, _, _) in cups) cup.Object.Active = false;
    }
}

/// <summary>Cups to shoot at, wherever the map wants them.</summary>
[OnMaps("target cups")]
public sealed class TargetCupsDesign : MapThing
{
    public List<TRS> Cups = [];

    protected override void Build(SceneObject thing)
    {
        var controller = thing.Add<PistolController>();
        foreach (var place in Cups)
        {
            var cup = new SceneObject("Cup", thing);
            cup.Transform.SetPose(place.position, place.rotation);
            PartyLooks.Put(cup, "Cup");
            cup.Add<BoxCollider>(static shell => (shell.Size, shell.Center) = (new Vector3(0.95f, 1.15f, 0.95f), new Vector3(0, 0.58f, 0)));
            controller.Add(cup.Add<Body>(static body => body.Mass = 3));
        }
    }
}

/// <summary>Where things are put onto a car.</summary>
internal static class AccessoryPoint
{
    public static Vector3 Of(LerpCar car) => car.Skin.CarConfig.accessoriesPoints is [var first, ..] ? first.position : new Vector3(0, 1.4f, 0);
}

using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Props;

namespace Orvo.Game.World.Activities;

/// <summary>
/// A skittle as high as a man, which begins something when the player knocks it over. Then it lies until that is over; otherwise it stands up again by
/// itself.
/// </summary>
public sealed class Skittle : Component
{
    /// <summary>Metres a second from which a car knocks the skittle over.</summary>
    private const float Blow = 4;

    /// <summary>Kilograms.</summary>
    private const float Weight = 14;
    /// <summary>Metres up to which the skittle is drawn.</summary>
    private const float Reach = 260;
    private static readonly Vector3 Size = new(0.7f, 2, 0.7f);

    private CollisionHandler hits = null!;
    private LerpCar? hitter;

    /// <summary>Asked when the player's own car has knocked the skittle over. Answers whether something begins now.</summary>
    public Func<LerpCar, bool>? KnockedOver { get; set; }

    /// <param name="shape">What it looks like.</param>
    public static Skittle Put(string name, TRS place, string shape)
    {
        // The skittle is no part of the activity that it begins, so that it stays when the activity is hidden.
        var thing = new SceneObject("Skittle of " + name);
        thing.Transform.SetPose(place.position, place.rotation);
        PartyLooks.Put(thing, shape).Levels = [new DetailLevel(Reach, null)];
        thing.Add<BoxCollider>(static box => (box.Size, box.Center, box.Surface) = (Size, Size.Y / 2 * Vector3.UnitY, Surface.Named("Plastic")));
        thing.Add<Body>(static body => (body.Mass, body.CenterOfMass) = (Weight, 0.5f * Vector3.UnitY));
        thing.Add<CollisionHandler>(static hit => (hit.VelocityThreshold, hit.ResetOnLowVelocity, hit.CrashSound) = (Blow, true, false));
        thing.Add<Tumbler>();
        return thing.Add<Skittle>();
    }

    /// <summary>Stands the skittle up again, once what it has begun is over.</summary>
    public void StandUp()
    {
        hits.IsResetForced = false;
        hits.ResetWhenClear();
    }

    protected override void OnWake()
    {
        hits = Object.Get<CollisionHandler>()!;
        hits.OnCarEntered += (car, _) => hitter = car.LerpCar;
        hits.OnHighVelocity += Fall;
    }

    private void Fall()
    {
        // While an activity runs, IsResetForced keeps the skittle down, and cars that push it about begin nothing.
        if (!hits.IsResetForced) hits.IsResetForced = hitter.Alive() is { IsMine: true } own && KnockedOver?.Invoke(own) == true;
        hitter = null;
    }
}

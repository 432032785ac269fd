using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;

namespace Orvo.Game.People;

/// <summary>While the results are open, the player's avatar stands beside his car and shows how it went. Only this client sees it.</summary>
internal sealed class AfterMatch : Component
{
    /// <summary>Metres a second below which the car stands.</summary>
    private const float FastestStand = 0.3f;
    /// <summary>How far up the car's roof and the ground beside it must point at least, 1 being straight up.</summary>
    private const float Upright = 0.96f;
    /// <summary>Seconds in which the car has to come to rest.</summary>
    private const float LongestWait = 12;

    /// <summary>Metres between the car's side and a standing avatar.</summary>
    private const float Beside = 0.62f;
    /// <summary>Metres from the car's middle to where he stands, towards the end that the camera sees.</summary>
    private const float Ahead = 0.75f;
    /// <summary>The height in metres at which the car's side is measured for him.</summary>
    private const float Knee = 0.5f;
    /// <summary>Metres from the car's middle to the place where the ground's height is taken for that.</summary>
    private const float Aside = 1.5f;

    /// <summary>The most degrees by which the avatar turns from the car's side towards the camera: leaning on the car, and standing free.</summary>
    private const float MostLeaning = 32, MostStanding = 75;

    private static readonly List<Collider> Touched = [];

    private Tarvo_CarControllerV3 car = null!;
    private Mood mood;

    /// <param name="seated">The avatar at the wheel, which is hidden as soon as the one beside the car is seen.</param>
    public static void Begin(Tarvo_CarControllerV3 car, CharacterConfig look, SceneObject seated, Mood mood)
    {
        if (car.Object.Get<AfterMatch>() is not null) return;
        var shown = car.Object.Add<AfterMatch>();
        (shown.car, shown.mood) = (car, mood);
        shown.StartRoutine(shown.GetOut(look, seated));
    }

    private IEnumerator GetOut(CharacterConfig look, SceneObject seated)
    {
        for (var waited = 0f; !IsAtRest(); waited += Clock.FrameTime)
        {
            if (waited > LongestWait) yield break;
            yield return null;
        }
        // Another car that still rolls would push this one away from its driver.
        car.RigidBody.Kinematic = true;
        if (FindPlace() is not var (place, heading)) yield break;
        var figure = new SceneObject("After the match");
        figure.Transform.SetPose(place, Maths.AxisAngle(Vector3.UnitY, heading));
        var view = figure.Add<CharacterView>();
        view.SetVisible(false);
        yield return view.Spawn(look);
        // The match may be left while the avatar is still being dressed.
        if (seated.IsDestroyed || view.Skin.Alive() is not { } skin)
        {
            figure.Destroy();
            yield break;
        }
        seated.Active = false;
        view.SetVisible(true);
        StartCam.Instance?.Driver = figure;
        var moves = skin.Object.Get<CharacterAnimationController>()!;
        moves.Animator.Play($"{mood}", atOnce: true);
        skin.Object.Add<Onlooker>(gaze => (gaze.Owner, gaze.Find) = (skin, static () => Camera.Main?.Transform));
    }

    // Slow is not enough: a car that was just put back onto its wheels hangs still in the air for a moment.
    private bool IsAtRest() => car.IsAnyWheelGrounded && car.RigidBody.Velocity.Length() < FastestStand && car.Transform.Up.Y > Upright;

    /// <summary>A place beside the car, if possible on the side that the camera sees. Null in the water, on a ledge or between walls.</summary>
    private (Vector3 Place, float Heading)? FindPlace()
    {
        if (Camera.Main is not { } camera) return null;
        var eye = car.Transform.PointToLocal(camera.Transform.Position);
        var seen = eye.X < 0 ? -1 : 1;
        var leans = mood == Mood.Lost;
        // To lean, the avatar goes to the middle of the car: the bonnet of a low one does not reach up to the hips.
        var (off, height, ahead, most) = leans ? (Flank.Leaning, Flank.Hip, 0, MostLeaning) : (Beside, Knee, Ahead * MathF.Sign(eye.Z), MostStanding);
        foreach (var side in (ReadOnlySpan<int>)[seen, -seen])
        {
            if (FindGround(new Vector3(side * Aside, 0, ahead)) is not { } ground) continue;
            var flank = Flank.Of(car.Object, car.Transform, side, car.Transform.PointToLocal(ground).Y + height, ahead);
            if (flank <= 0 || FindGround(new Vector3(side * (flank + off), 0, ahead)) is not { } place) continue;
            var (toCamera, away) = (camera.Transform.Position - place, Maths.ToAngles(car.Transform.Rotation).Y + side * 90);
            return (place, away + Math.Clamp(Maths.DeltaAngle(away, MathF.Atan2(toCamera.X, toCamera.Z) * Maths.ToDegrees), -most, most));
        }
        return null;
    }

    /// <summary>The ground at a point beside the car, if an avatar has room there.</summary>
    private Vector3? FindGround(Vector3 place)
    {
        const float Above = 1.2f, Below = 1.2f, Radius = 0.2f, Body = 1.7f, Step = 0.3f;
        var from = car.Transform.PointToWorld(place) + Vector3.UnitY * Above;
        if (!PhysicsWorld.Ray(from, -Vector3.UnitY, Above + Below, out var ground, GameLayers.HidesCars) || ground.Normal.Y < Upright) return null;
        PhysicsWorld.InCapsule(ground.Point + Vector3.UnitY * (Body / 2 + Step), Radius, Body, Touched, ~(1 << GameLayers.Character));
        return Touched.TrueForAll(found => found.Body == car.RigidBody) ? ground.Point : null;
    }
}

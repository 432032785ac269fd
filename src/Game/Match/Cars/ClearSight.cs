using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Cars;

/// <summary>
/// Keeps the player's car in his sight: another one that stands before it, or around the camera, fades until only its shadow is left. Films and
/// photographs show all.
/// </summary>
public sealed class ClearSight : Component
{
    private const float FadeSeconds = 0.2f;

    /// <summary>Metres around a car in which a camera sees little else.</summary>
    private const float Reach = 0.5f;

    /// <summary>A car that has faded comes back only when it is this many metres further aside, so that it never flickers.</summary>
    private const float Leeway = 0.35f;

    /// <summary>How many of the points below may be out of sight before a car counts as hidden.</summary>
    private const int Unseen = 1;

    /// <summary>Points of a car that tell whether it can be seen, as shares of its box: low and high at its tail, its roof, its nose.</summary>
    private static readonly Vector3[] Sights =
        [new(-0.7f, -0.4f, -0.95f), new(0.7f, -0.4f, -0.95f), new(0, 0.5f, -0.8f), new(0, 0.9f, 0), new(0, 0.2f, 0.8f)];

    protected override void OnLateFrame()
    {
        if (Tarvo_Camera.Instance is not { } camera || GameManager.Instance is not { } game) return;
        // The results are seen from elsewhere than from behind the car.
        var eye = (StartCam.Instance?.Brain.Transform ?? camera.Transform).Position;
        var own = camera.IsForDriving ? camera.playerCar.Alive()?.Object.Get<LerpCar>() : null;
        var change = Clock.FrameTime / FadeSeconds;
        foreach (var car in game.currentGameMode.listOfCars)
        {
            if (car.IsDestroyed) continue;
            var hides = own is not null && car != own && Hides(car, own, eye, Tarvo_Camera.Inside is not null);
            car.Presence = Maths.MoveTowards(car.Presence, hides ? 0 : 1, change);
        }
    }

    private static bool Hides(LerpCar car, LerpCar own, Vector3 eye, bool isInside)
    {
        var leeway = car.Presence < 1 ? Leeway : 0;
        var far = own.TriggerSize.Z + car.TriggerSize.Z + Reach + leeway;
        if (Vector3.DistanceSquared(eye, car.Transform.Position) > far * far) return false;
        var from = car.Transform.PointToLocal(eye);
        // The view from the driver's seat is blocked only by a car that stands in that very place.
        if (car.Room(isInside ? leeway : Reach + leeway).Contains(from)) return true;
        if (isInside) return false;

        var hidden = 0;
        var (room, box) = (car.Room(leeway), own.Room(0));
        foreach (var share in Sights)
        {
            var to = car.Transform.PointToLocal(own.Transform.PointToWorld(box.Center + box.Extents * share));
            if (room.IsHit(from, to - from, farthest: 1)) hidden++;
        }
        return hidden > Unseen;
    }
}

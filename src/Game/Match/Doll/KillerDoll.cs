using Orvo.Engine.Physics;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Doll;

/// <summary>
/// The doll at the end of the course. It sings, looks round, and shoots the cars that moved, one after another. Each client has its own doll, which
/// shoots everybody who was caught but carries only the player's own car back.
/// </summary>
public sealed partial class KillerDoll : Component
{
    private const float BeamSeconds = 0.4f, LookBackSeconds = 0.1f;
    /// <summary>How quickly the head turns to a car: the part of the remaining angle, for each second.</summary>
    private const float TurnToTarget = 5;
    // A loser's car goes up by this many metres, and comes down a little above its start.
    private const float Lift = 9, LiftSeconds = 0.3f, ReturnSeconds = 1, AboveStart = 0.4f;
    private const int SettlingFrames = 3;
    // Holds a car that is back at the start until the light is green.
    private const float HoldingDamping = 200;

    private readonly List<LerpCar> ShotTargets = [];
    /// <summary>The body of <see cref="PlayerCar"/>, which returns to the start when it is shot.</summary>
    private Body? carPlayer;
    /// <summary>Where that car started, and its angles in degrees.</summary>
    private Vector3 startP, startR;
    private Routine? shot, returnToStart;

    private static RedLightGreenLight? Game => GameManager.Instance?.currentGameMode as RedLightGreenLight;
    private static Tarvo_CarControllerV3? PlayerCar => MatchCarSpawner.Instance?.PlayerCarController.Alive();

    /// <summary>Remembers how the player's car stands at the start, to bring it back there.</summary>
    public void Customization(Body player, Vector3 eulerAngles, Vector3 position) => (carPlayer, startR, startP) = (player, eulerAngles, position);

    /// <summary>A car was caught. It waits until those before it are shot.</summary>
    public void ShotEffect(LerpCar car)
    {
        ShotTargets.Add(car);
        if (shot is not { IsDone: false }) shot = StartRoutine(Shoot());
    }

    /// <summary>The player's car stands at its start again, without any speed.</summary>
    public void PutToStart()
    {
        if (carPlayer.Alive() is not { } car) return;
        car.Place(startP, Maths.FromAngles(startR));
        car.Stop();
    }

    protected override void OnDisabled()
    {
        (shot, returnToStart) = (null, null);
        ShotTargets.Clear();
        HideBeams();
        StopFlare();
    }

    private IEnumerator Shoot()
    {
        // Cars that are caught meanwhile join the list, and are shot in the same run.
        for (var i = 0; i < ShotTargets.Count; i++)
        {
            if (ShotTargets[i].Alive() is not { } target) continue;
            if (target.IsMine && carPlayer.Alive() is { } car) Take(car);
            yield return StartRoutine(Lazer(target.Transform));
        }
        ShotTargets.Clear();
        if (IsWatching) PlayScan();
    }

    /// <summary>Takes the wheel from the player who was shot, and sends his car back to its start.</summary>
    private void Take(Body car)
    {
        Tarvo_Camera.Instance?.Quake(0.5f);
        if (PlayerCar is { } controller)
        {
            controller.canControl = false;
            controller.HandbrakeUp();
            controller.boostInput = 0;
        }
        if (returnToStart is not { IsDone: false }) returnToStart = StartRoutine(ReturnToStart(car));
    }

    private IEnumerator Lazer(Transform target)
    {
        ShowBeams();
        for (var since = Clock.Time; Clock.Time - since <= BeamSeconds && !target.Object.IsDestroyed;)
        {
            Aim(target.Position, Clock.FrameTime * TurnToTarget);
            yield return null;
        }
        HideBeams();
        HeadYaw = FacingPlayers;
        yield return Wait.Seconds(LookBackSeconds);
    }

    // Lifts the car and carries it to the start, in the same time on every machine, however many frames it draws.
    private IEnumerator ReturnToStart(Body car)
    {
        Game?.DisableCollisions();
        var (from, angles, since) = (car.Position, Maths.ToAngles(car.Rotation), Clock.Time);
        var top = from + Vector3.UnitY * Lift;
        while (Passed(LiftSeconds) is < 1 and var part)
        {
            Carry(Vector3.Lerp(from, top, part * part), angles);
            yield return null;
        }
        since = Clock.Time;
        while (Passed(ReturnSeconds) is < 1 and var part)
        {
            // Quick at first, gently down at the end.
            var near = 1 - MathF.Exp(-6 * part * part);
            Carry(Vector3.Lerp(top, startP + Vector3.UnitY * AboveStart, near),
                new Vector3(Maths.LerpAngle(angles.X, startR.X, near), Maths.LerpAngle(angles.Y, startR.Y, near), Maths.LerpAngle(angles.Z, startR.Z, near)));
            yield return null;
        }
        for (var frame = 0; frame < SettlingFrames; frame++)
        {
            PutToStart();
            yield return null;
        }
        // The light may have turned green on the way.
        if (IsWatching) car.LinearDamping = HoldingDamping;
        else Game?.FreeCar();

        float Passed(float seconds) => (float)((Clock.Time - since) / seconds);

        void Carry(Vector3 place, Vector3 turn)
        {
            car.Place(place, Maths.FromAngles(turn));
            car.Stop();
        }
    }
}

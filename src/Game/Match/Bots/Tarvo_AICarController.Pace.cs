using Orvo.Game.Match.Cars;

namespace Orvo.Game.Match.Bots;

// How fast a bot wants to be. Its place is some way behind the player, by its "modesty": far ahead of that place it waits for him, and behind it uses nitro.
public sealed partial class Tarvo_AICarController
{
    // A bot far ahead of its place waits for the player: it drives at this share of his speed.
    private const float WaitingShare = 0.65f;
    // The most that a waiting bot drives, in kilometres an hour.
    private const float WaitingPace = 60;
    // The least that it drives in somebody's first race. Later that is WaitingPace, too, so a player who stands about is left behind.
    private const float Crawl = 25;
    /// <summary>How far a bot that is too fast presses the brake at most, 0 to 1.</summary>
    private const float MostBraking = 0.4f;
    // Kilometres an hour: the limit in lagMode, and the most with which a bot goes on that was moved up behind the player.
    private const float LagPace = 90;

    // A bot that is fewer metres ahead of the player than this keeps to WaitingPace: if it drove more slowly, it would be in his way.
    private const float InHisWay = 30;

    // Fast players have company, too: a bot more than OutOfSight metres behind the player is moved up to Behind metres, at his speed if that is below LagPace.
    private const float OutOfSight = 220, Behind = 110;

    /// <summary>Metres of one step of the lead, which counts from the bot's place and not from the player.</summary>
    private const float LeadStep = 10;

    // The speed limit in kilometres an hour by the steps of the lead, from two on. Each driver has his own.
    private readonly int[] paces = [Draw.Int(120, 190), Draw.Int(120, 140), Draw.Int(80, 100), Draw.Int(70, 80), Draw.Int(60, 70)];
    private readonly float crawl = TrainingRace.IsKnown ? WaitingPace : Crawl;
    /// <summary>Whether the bot drives no faster than the speed below, in kilometres an hour.</summary>
    private bool limitSpeed;
    private float maximumSpeed = 100;
    /// <summary>How many steps of the lead this bot is behind the place where it wants to be; below 0 it is ahead of it.</summary>
    private int positionDifference;

    // By how many metres this driver holds back: his place is so far behind the player. One who holds back little is hard to beat.
    private readonly float modesty = Draw.Float(50, 160);

    /// <summary>Drives no faster than <see cref="LagPace"/>, until <see cref="SettingSpecialPosition"/> puts the bot somewhere else.</summary>
    public bool lagMode { get; set; }

    /// <summary>Comes to its next point together with the player. Nothing switches this on at present.</summary>
    public bool specialRoute { get; set; }

    /// <summary>Full gas up to nine tenths of the limit, and none at it.</summary>
    private float GasBelowLimit => limitSpeed ? Math.Clamp(10 * (1 - Math.Clamp(carController.Speed / maximumSpeed, 0, 1)), 0, 1) : 1;

    /// <summary>Just lifting off the gas, a fast car would be far ahead before it is slow enough.</summary>
    private float BrakeAboveLimit => limitSpeed ? Math.Clamp(carController.Speed / maximumSpeed - 1.3f, 0, MostBraking) : 0;

    private void KeepNearPlayer()
    {
        if (MatchCarSpawner.Instance?.PlayerCarLerpCar is not { BotDataInstance: { } player } playerCar || Data is not { } own) return;
        var ahead = own.Way(Transform.Position) - player.Way(playerCar.Transform.Position);
        if (ahead < -OutOfSight && ComeBack(player, playerCar)) return;
        var stepsAhead = (int)MathF.Round((ahead + modesty) / LeadStep);
        // Farther ahead of its place than it has paces for, the bot waits for the player.
        var waits = stepsAhead - 2 >= paces.Length;
        if (waits)
        {
            limitSpeed = true;
            maximumSpeed = ahead is > 0 and < InHisWay ? WaitingPace : Math.Clamp(playerCar.Controller.Speed * WaitingShare, crawl, WaitingPace);
        }
        if (positionDifference == -stepsAhead) return;
        positionDifference = -stepsAhead;
        // Within a step of its place the bot keeps the limit that it had.
        if (stepsAhead <= -2)
        {
            StartNitro(isReal: true);
            limitSpeed = false;
        }
        else if (stepsAhead >= 2)
        {
            limitSpeed = true;
            if (!waits) maximumSpeed = paces[stepsAhead - 2];
            if (stepsAhead > 2)
            {
                StopNitro();
                touchingMachine = false;
            }
        }
        if (lagMode) (limitSpeed, maximumSpeed) = (true, limitSpeed ? Math.Min(maximumSpeed, LagPace) : LagPace);
    }

    /// <summary>Moves the bot up behind the player, if its line has a free place there.</summary>
    private bool ComeBack(BotDataInstance player, LerpCar playerCar)
    {
        if (waypointsContainer is not { waypoints: { Count: > 1 } way } || player.Line?.waypoints is not { Count: > 1 } line) return false;
        var steps = (int)(Behind / Vector3.Distance(line[0].Position, line[1].Position)) + 1;
        var point = player.currentWaypoint - 1 - steps;
        if (point <= currentWaypoint || point + 1 >= way.Count) return false;
        var (place, next) = (way[point].Position, way[point + 1].Position);
        if (!IsFree(place)) return false;
        var heading = Vector3.Normalize((next - place) with { Y = 0 });
        (sinceProgress, stuckFor, carController.gearDirection, limitSpeed) = (0, 0, 1, false);
        carController.RigidBody.Place(place + Vector3.UnitY / 2, Maths.LookRotation(heading));
        SetWaypoint(point + 1);
        navigator.Warp(FrontAxle);
        carController.RigidBody.Velocity = heading * MathF.Min(playerCar.Controller.Speed, LagPace) / 3.6f;
        return true;
    }

    private void ArriveWithPlayer()
    {
        // Metres from the point: there the driver uses his nitro, and there he stops waiting for the player.
        const float NitroFrom = 85, FreeFrom = 55;
        // How much earlier than the player he wants to be there: metres divided by kilometres an hour, here 0.7 seconds.
        const float Slack = 0.2f;
        if (MatchCarSpawner.Instance?.PlayerCarController is not { } player) return;
        var goal = waypointsContainer!.waypoints[currentWaypoint % waypointsContainer.waypoints.Count].Position;
        var (own, his) = (Vector3.Distance(Transform.Position, goal), Vector3.Distance(player.Transform.Position, goal));
        if (own < NitroFrom) StartSpecialNitro();
        if (own < FreeFrom) specialRoute = limitSpeed = false;
        var isLate = own / carController.Speed + Slack > his / player.Speed;
        (gasInput, brakeInput) = isLate ? (1, 0) : (0, 1);
    }
}

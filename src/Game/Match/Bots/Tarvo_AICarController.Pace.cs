namespace Orvo.Game.Match.Bots;

// How fast it wants to be: who is far ahead of the player waits for him, and who is behind uses his nitro.
public sealed partial class Tarvo_AICarController
{
    // Who is far ahead waits for a beginner: he drives a little slower than him.
    private const float SlowestPace = 60, Waiting = 0.65f, Crawl = 25;
    private const float LagPace = 90;

    /// <summary>Metres of one step of the lead.</summary>
    private const float LeadStep = 10;

    // Kilometres an hour by how many steps it is ahead, from two on. Each driver has his own.
    private readonly int[] paces = [Draw.Int(120, 190), Draw.Int(120, 140), Draw.Int(80, 100), Draw.Int(70, 80), Draw.Int(60, 70)];
    private bool limitSpeed;
    private float maximumSpeed = 100;
    private int positionDifference;

    // Metres that he keeps back where he could lead: with little of it he is hard to beat.
    private readonly float modesty = Draw.Float(50, 160);

    /// <summary>Hangs back for a while.</summary>
    public bool lagMode { get; set; }

    /// <summary>Comes to its next point together with the player.</summary>
    public bool specialRoute { get; set; }

    /// <summary>Full gas up to nine tenths of the limit, and none at it.</summary>
    private float GasBelowLimit => limitSpeed ? Math.Clamp(10 * (1 - Math.Clamp(carController.Speed / maximumSpeed, 0, 1)), 0, 1) : 1;

    private void KeepNearPlayer()
    {
        if (MatchCarSpawner.Instance?.PlayerCarLerpCar is not { BotDataInstance: { } player } his || Data is not { } own) return;
        var lead = own.Way(Transform.Position) - player.Way(his.Transform.Position) + modesty;
        var difference = -(int)MathF.Round(lead / LeadStep);
        if (difference == positionDifference) return;
        positionDifference = difference;
        if (difference >= 2)
        {
            StartNitro(isReal: true);
            limitSpeed = false;
        }
        else if (difference <= -2)
        {
            limitSpeed = true;
            maximumSpeed = -difference - 2 < paces.Length ? paces[-difference - 2]
                : Math.Clamp(his.Controller.Speed * Waiting, Crawl, SlowestPace);
            if (difference < -2)
            {
                StopNitro();
                touchingMachine = false;
            }
        }
        if (lagMode) (limitSpeed, maximumSpeed) = (true, LagPace);
    }

    private void ArriveWithPlayer()
    {
        const float NitroFrom = 85, FreeFrom = 55, Slack = 0.2f;
        if (MatchCarSpawner.Instance?.PlayerCarController is not { } player) return;
        var goal = waypointsContainer!.waypoints[currentWaypoint % waypointsContainer.waypoints.Count].Position;
        var (own, his) = (Vector3.Distance(Transform.Position, goal), Vector3.Distance(player.Transform.Position, goal));
        if (own < NitroFrom) StartSpecialNitro();
        if (own < FreeFrom) specialRoute = limitSpeed = false;
        var isLate = own / carController.Speed + Slack > his / player.Speed;
        (gasInput, brakeInput) = isLate ? (1, 0) : (0, 1);
    }
}

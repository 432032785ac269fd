using Orvo.Game.Tasks.Points;

namespace Orvo.Game.Tasks;

// Two things that every driver may do: leave his way, and give up.
public abstract partial class TaskHandler
{
    /// <summary>Kilometres an hour up to which a car counts as standing.</summary>
    private const float Standing = 10;

    private TrackWatch track = null!;
    private Routine? offTrackCountdown;
    private float standsFor;
    private bool isCancelOpen;

    /// <summary>The player has driven the whole way.</summary>
    protected bool IsAtEnd => track.IsAtEnd;

    /// <summary>Called when the player has failed the task or given it up.</summary>
    /// <param name="reason">The key of what he is told.</param>
    protected virtual void Fail(string reason) => FailTaskForLocalClient(reason);

    /// <summary>Counts down while the player is off his way, and fails the task if he stays there.</summary>
    protected void WatchTrack()
    {
        var isOff = !track.Look(LocalCar.Position);
        if (isOff == (offTrackCountdown is { IsDone: false })) return;
        offTrackCountdown?.Stop();
        offTrackCountdown = isOff ? Step(CountDownOffTrack()) : null;
    }

    /// <summary>Ends the countdown of a player who has done his part. He may go where he likes if <see cref="WatchTrack"/> isn't called any more.</summary>
    protected void StopOffTrackCountdown() => offTrackCountdown?.Stop();

    /// <summary>Offers a player who stands still or drives backwards to give the task up.</summary>
    protected void OfferCancel(float deltaTime)
    {
        if (isCancelOpen || !IsTaskActive) return;
        standsFor = LocalCar.Controller.Speed <= Standing ? standsFor + deltaTime : 0;
        if (standsFor < Config.showCancelBTime && LocalCar.Controller.gearDirection != -1) return;
        isCancelOpen = true;
        Hud?.OfferCancel(() => Fail("taskSystem_canceledByPlayer"));
    }

    private IEnumerator CountDownOffTrack()
    {
        try
        {
            for (var left = Config.outOfTrackFailTimeout; left > 0; left--)
            {
                if (!IsTaskActive) yield break;
                Hud?.WarnOfWay(left, "raceTask_goBackToTrack");
                yield return Wait.Seconds(1);
            }
        }
        finally
        {
            Hud?.WarnOfWay(null);
        }
        if (IsTaskActive) Fail("taskSystem_failReason_OutOfPath");
    }
}

using Orvo.Game.Data;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.World.Snowfall;

/// <summary>Santa drives through the town. Whoever stays with his whole car in the circle behind the sleigh is paid for every few seconds.</summary>
public sealed class SantaArrivalEventActivity : BaseEventActivity
{
    private SantaRide ride = null!;
    private Santa santa = null!;
    private double startTime;
    private float inside;
    private bool isOver;

    public SantaArrivalEventActivityConfig Config { get; set; } = null!;
    public IReadOnlyList<CurvePath> Ways { get; set; } = [];
    public IReadOnlyList<Vector3> Gates { get; set; } = [];

    private float Passed => Math.Max((float)(View.Client.ServerTime - startTime), 0);

    protected override void OnStart()
    {
        // The moment at which he set out came with him; it also chooses his way.
        startTime = RoomMoment.Read(View.Data is [string moment, ..] ? moment : null) ?? View.Client.ServerTime;
        ride = new SantaRide(Ways, Gates, Config, (int)((long)(startTime * 1000) & int.MaxValue));
        santa = new SceneObject("Santa", Object).Add<Santa>();
        Probes.Add("santa.place", () => santa.Alive() is null ? "" : ride.PlaceAt(ride.MetresAfter(Passed)).ToString("F1"));
        Show();
    }

    protected override void OnFrame()
    {
        if (isOver) return;
        Show();
        inside = santa.Circle.State == ZoneState.FullyInZone ? inside + Clock.FrameTime : 0;
        if (inside >= Config.RewardInterval)
        {
            inside -= Config.RewardInterval;
            EventActivitiesManager.Instance?.AddSeasonPoints(Config.RewardPerInterval, SeasonPointsSource.None);
        }
        if (Passed < ride.Seconds) return;
        (isOver, santa.Object.Active) = (true, false);
        if (View.Client.LocalPlayer.IsMaster) EventActivitiesManager.Instance?.DeActivate(EventActivityType.SantaArrival);
    }

    private void Show() => santa.Show(ride, Passed);
}

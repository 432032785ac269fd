using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Routes;

namespace Orvo.Game.World.Seasonal;

/// <summary>Where Santa drives, and where he comes from the sky and leaves to it.</summary>
[OnMaps("santa", GameType.FreeRoam)]
public sealed class SantaDesign : EventActivityDesign<SantaArrivalEventActivity>
{
    /// <summary>The ways that he drives, each from one crossing to the next.</summary>
    public List<CurvePath> Ways = [];
    public List<Vector3> Gates = [];

    protected override void SetUp(SantaArrivalEventActivity activity) => (activity.Ways, activity.Gates) = (Ways, Gates);
}

/// <summary>Santa drives through the town. A player whose whole car stays in the circle behind the sleigh earns points every few seconds.</summary>
public sealed class SantaArrivalEventActivity : BaseEventActivity
{
    private SantaRide? ride;
    private Santa santa = null!;
    private double startTime;
    private float secondsInside;

    public override EventActivityType Type => EventActivityType.SantaArrival;

    /// <summary>Santa waits until the snowfall calls him.</summary>
    public override bool ActivateOnStart => false;

    public IReadOnlyList<CurvePath> Ways { get; set; } = [];
    public IReadOnlyList<Vector3> Gates { get; set; } = [];

    private static SantaArrivalEventActivityConfig Config => EventActivitiesConfig.Instance.santaArrivalConfigs[Map];
    private float Passed => (float)Math.Max(View.Client.ServerTime - startTime, 0);

    protected override void OnWake() => Probes.Add("santa.zone", () => santa.Alive()?.Circle.State.ToString() ?? "");

    protected override void OnEnabled()
    {
        startTime = EventActivitiesManager.Here.StartOf(Type) ?? View.Client.ServerTime;
        // The start time also chooses the way, so that it is the same for all players.
        ride = new SantaRide(Ways, Gates, Config, (int)((long)(startTime * 1000) & int.MaxValue));
        (santa, secondsInside) = (new SceneObject("Santa", Object).Add<Santa>(), 0);
    }

    protected override void OnDisabled() => santa.Object.Destroy();

    protected override void OnFrame()
    {
        santa.Show(ride!, Passed);
        santa.Object.Active = Passed < ride!.Seconds;
        if (!santa.Object.Active && View.Client.LocalPlayer.IsMaster) EventActivitiesManager.Here.DeActivate(Type);
        secondsInside = santa.Circle.State == ZoneState.FullyInZone ? secondsInside + Clock.FrameTime : 0;
        if (secondsInside < Config.RewardInterval) return;
        secondsInside -= Config.RewardInterval;
        EventActivitiesManager.Here.AddSeasonPoints(Config.RewardPerInterval, SeasonPointsSource.None);
    }
}

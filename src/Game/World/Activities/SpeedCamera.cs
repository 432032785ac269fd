using Orvo.Contract;
using Orvo.Contract.Social;
using Orvo.Engine.Physics;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Game.Society.Clans;
using Orvo.Game.Tasks.Records;

namespace Orvo.Game.World.Activities;

/// <summary>A line across the road, at which a camera beside it measures the player's speed.</summary>
[OnMaps("speed camera", GameType.FreeRoam)]
public sealed class SpeedCameraDesign : MapThing
{
    /// <summary>Where the camera stands: beside the road, and far enough behind the line that a driver sees it flash.</summary>
    public TRS Mast = new();

    public override SpeedCameraConfig FindRules() => ActivitySettings.Find<SpeedCameraConfig>(Name);

    protected override void Build(SceneObject thing)
    {
        // The mast is no part of the activity, so that it stays when the activity is hidden.
        var mast = new SceneObject("Camera of " + Name);
        mast.Transform.SetPose(Mast.position, Mast.rotation);
        mast.Add<BoxCollider>(static post => (post.Size, post.Center) = (new Vector3(0.3f, 4, 0.3f), new Vector3(0, 2, 0)));
        mast.Add<CollisionSounds>(static post => post.EventReference = "event:/World/BreakMetal");
        PartyLooks.Put(mast, "SpeedCamera");
        thing.Add<SpeedCamera>(camera =>
        {
            camera.Config = FindRules();
            camera.Flash = mast.Add<CameraFlash>();
            camera.Reach = Math.Abs(thing.Transform.PointToLocal(Mast.position).X);
        });
    }
}

/// <summary>Measures how fast the player's car passes it.</summary>
public sealed class SpeedCamera : Activity
{
    private const float Height = 6;

    /// <summary>Metres: a car that moves further in one step was put somewhere else.</summary>
    private const float LongestStep = 5;

    private Vector3? before;

    public CameraFlash Flash { get; set; } = null!;

    /// <summary>Metres to each side of the middle of the road.</summary>
    public float Reach { get; set; }

    protected override Color RayColor => Theme.Info;

    /// <summary>Whether a car that has moved from one place to another has crossed the line. Both places are seen from the line.</summary>
    public static bool IsPassed(Vector3 from, Vector3 to, float reach) => from.Z * to.Z <= 0 && from.Z != to.Z
        && Math.Abs(to.X) < reach && Math.Abs(to.Y) < Height && Vector3.Distance(from, to) < LongestStep;

    protected override void OnPhysicsStep()
    {
        var car = FreeCar;
        Vector3? now = car is null ? null : Transform.PointToLocal(car.Position);
        if (before is { } from && now is { } to && IsPassed(from, to, Reach)) Measure(car!.Controller.Speed);
        before = now;
    }

    protected override void OnDisabled()
    {
        before = null;
        base.OnDisabled();
    }

    private void Measure(float speed)
    {
        if (speed < Config.SpeedThreshold || !Config.IsCooledDown) return;
        Flash.Fire();
        var isRecord = speed > RecordsManager.ReadPlayerRecordFromPrefs(Config.RecordKey).RecordValue;
        UIObject.instance?.NotificationPanel.ShowNotification(
            $"{LocalizationService.Instance.GetTextByKey(isRecord ? "speedCamera_NewRecord" : "speedCamera_YourResult")} {Config.PointsFormatter(speed)}",
            Config.NotificationTime, Config.NotificationIcon, withFlash: true, clip: OrvoSettings.Instance.driveSkillCompletion);
        var medal = Complete(speed);
        Journal.Count(Feat.SpeedCamera);
        Journal.Count(medal);
        if (medal == Medal.None) return;
        ClanActivitiesService.Now.TryAddVersusPoints(ClanVersusTask.Camera, 1);
    }
}

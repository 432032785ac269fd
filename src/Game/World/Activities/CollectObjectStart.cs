/*
 * Runs a timed hunt for stars, from the fall of a skittle until the last star is taken or the run
 * is broken off. The design puts the skittle and the activity on the map, and Begin, hooked to the
 * skittle, makes the stars and shows the panel. Each star reports to Collect, while the physics
 * step counts the time and decides when the run ends. Finish and GiveUp both go through End, which
 * cleans up with Release, frees the player and stands the skittle up again.
 */
using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Skills;

namespace Orvo.Game.World.Activities;

/// <summary>Where stars are collected: a skittle, and the stars that appear when it falls.</summary>
[OnMaps("collect objects", GameType.FreeRoam)]
public sealed class CollectObjectDesign : MapThing
{
    public List<TRS> Collectables = [];

    public override CollectObjectConfig FindRules() => ActivitySettings.Find<CollectObjectConfig>(Name);

    protected override void Build(SceneObject thing) => thing.Add<CollectObjectStart>(start =>
    {
        // Config has to be a CollectObjectConfig, as the activity casts to it, and Starter has to
        // be set before OnStart hooks Begin to it.
        start.Config = FindRules();
        start.Places = Collectables;
        start.Starter = Skittle.Put(Name, At, "Skittle");
    });
}

/// <summary>Once the player knocks over the skittle, he collects stars against the clock, until he has them all or gives up.</summary>
public sealed class CollectObjectStart : Activity
{
    /// <summary>
    /// Holds the stars still to be taken. Progress, the pointer and the end of the run all follow
    /// from this list.
    /// </summary>
    private readonly List<ObjectToCollect> left = [];
    private readonly DarkRim rim = new();
    private SoundSource ticking = null!;
    /// <summary>
    /// The car that knocked over the skittle, null between runs. Another driven car ends the run.
    /// </summary>
    private LerpCar? runner;
    /// <summary>
    /// Seconds, counted in physics steps. Only Begin resets it, so Finish can still read it after
    /// End.
    /// </summary>
    private float time;

    public IReadOnlyList<TRS> Places { get; set; } = [];
    public Skittle Starter { get; set; } = null!;

    /// <summary>Where the nearest star stands that is left to collect, while this activity runs.</summary>
    public Vector3? Nearest => runner.Alive() is { } car && left.Count > 0
        ? left.MinBy(thing => Vector3.DistanceSquared(thing.Transform.Position, car.Position))!.Transform.Position : null;

    protected override Color RayColor => Theme.Gold;
    protected override bool CountsForClan => false;

    private new CollectObjectConfig Config => (CollectObjectConfig)base.Config;
    /// <summary>
    /// Has a meaning only during a run: with 10 places and 7 stars left it is 3, but Release
    /// empties the list.
    /// </summary>
    private int Collected => Places.Count - left.Count;

    // The result has the screen to itself, with or without a medal.
    protected override bool HoldsFinish(Medal medal) => true;

    protected override void OnWake()
    {
        base.OnWake();
        ticking = Object.Add<SoundSource>(static clock => (clock.Loop, clock.Group, clock.Volume) = (true, "Master/Interface", 0.6f));
    }

    protected override void OnStart()
    {
        base.OnStart();
        Starter.KnockedOver = Begin;
    }

    // Points to the skittle while the panel tells about this activity, as the player may not see it yet.
    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsActive) PointTo(UIWithMedals.Now?.Shows(this) == true ? Starter.Transform.Position : null);
    }

    protected override void OnPhysicsStep()
    {
        if (!IsActive) return;
        if (DrivenCar is not { } car || car != runner)
        {
            GiveUp();
            return;
        }
        time += Clock.PhysicsStep;
        UIObject.instance?.CollectObjectPanel.SetTimer(UIObject.CachedNiceTime((int)time));
        PointTo(Nearest);
        OfferCancel(car, GiveUp);
        // The end is checked here and not in Collect, so the last star's step is counted and
        // nothing is cleaned up in the middle of its event. Without any places the run finishes in
        // its first step.
        if (left.Count == 0) Finish();
    }

    protected override void OnDisabled()
    {
        // Only cleans up: a run cut short this way gives neither a message nor a result.
        if (IsActive) Release();
        base.OnDisabled();
    }

    private bool Begin(LerpCar car)
    {
        // Refuses while a run is on, while the last medal's wait lasts, or when the car is not the
        // player's free one.
        if (IsActive || !Config.IsCooledDown || FreeCar != car) return false;
        (IsActive, runner, time) = (true, car, 0);
        SetPlayerFree(false);
        foreach (var place in Places)
        {
            var thing = ObjectToCollect.Make(place);
            thing.Collected += Collect;
            left.Add(thing);
        }
        ticking.Clip = Sound.Clip("Games/Clock");
        ticking.Play();
        rim.Show(this);
        car.Object.Get<DriftCalculator>()?.SetUI(isChallenge: true, isOtherPanel: true);
        // The run has already begun by now, so it counts as started even without a screen to show
        // it on.
        if (UIObject.instance is not { } hud) return true;
        hud.rightTopLabels.Object.Active = false;
        hud.CollectObjectPanel.SetTypePanel(isTaskPanel: false, null);
        hud.ShowCollectObjectPanel(true);
        ShowProgress();
        Tell("collectObjects");
        return true;
    }

    private void Collect(ObjectToCollect thing)
    {
        // Has to come before ShowProgress, which counts from this list. Release then no longer
        // destroys this star.
        left.Remove(thing);
        ShowProgress();
    }

    private void ShowProgress()
    {
        if (UIObject.instance?.CollectObjectPanel is not { } panel) return;
        panel.Checkpoints.SetText($"{Collected}/{Places.Count}");
        // Moves the bar from the share before this star to the share with it: the third of 10 goes
        // from 0.2 to 0.3. At the start there is no earlier share, as it would be below 0.
        if (Collected > 0) panel.PlayAnimation((Collected - 1f) / Places.Count, (float)Collected / Places.Count);
    }

    private void Finish()
    {
        End();
        Tell(Config.CollectNotificationKey);
        Complete(time);
    }

    private void GiveUp()
    {
        // Does nothing once the run is over, so a late call can't end it twice.
        if (!IsActive) return;
        End();
        Tell("taskSystem_canceledByPlayer");
    }

    private void End()
    {
        Release();
        SetPlayerFree(true);
        Starter.StandUp();
    }

    /// <summary>
    /// Also runs when the activity is disabled, when the screen may be gone. What doesn't need the
    /// screen therefore comes first, and the car's drift display is reset before runner is
    /// forgotten.
    /// </summary>
    private void Release()
    {
        IsActive = false;
        foreach (var thing in left) thing.Object.Destroy();
        left.Clear();
        ticking.Stop();
        rim.Hide(this);
        PointTo(null);
        runner.Alive()?.Object.Get<DriftCalculator>()?.SetUI(isChallenge: false, isOtherPanel: false);
        runner = null;
        if (UIObject.instance.Alive() is not { } hud) return;
        hud.OfferCancel(null);
        hud.ShowCollectObjectPanel(false);
        hud.rightTopLabels.Object.Active = true;
    }

    private void Tell(string key) => UIObject.instance?.NotificationPanel.ShowNotification(LocalizationService.Instance.GetTextByKey(key), Config.NotificationTime,
        Config.NotificationIcon, withFlash: true, clip: OrvoSettings.Instance.driveSkillCompletion);
}

using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Doll;

// The doll's round has four phases. The master leads; everybody else follows his calls, and goes on alone when they fail to come.
public sealed partial class RedLightGreenLight
{
    /// <summary>The doll turns its back and begins to sing, looks away for a while, turns round to the players, and watches them.</summary>
    private enum DollStatus : byte { Back, Song, Forward, Scan }

    /// <summary>Seconds for which a client waits for the master's next call before it goes on alone.</summary>
    private const float LongestWait = 1;
    /// <summary>Seconds after which a phase is ended if it hasn't ended by itself.</summary>
    private const float LongestTurn = 2.3f, LongestSong = 3.5f;
    /// <summary>Seconds of a song that this client has begun by itself.</summary>
    private const float SongAlone = 2;
    /// <summary>Seconds of the phase that a player joins after a lost connection.</summary>
    private const float SecondsAfterReturn = 5;

    /// <summary>Seconds of a scan that this client has begun by itself: the master's next call ends it long before.</summary>
    private const float ScanAlone = 1000;

    private const float TurnSeconds = 2, LookSeconds = 0.2f;

    /// <summary>Change of the squared distance to the finish: 10 cm at a distance of 100 m.</summary>
    private const float LargestMove = 20;
    private const float SecondsPerShot = 1;

    private static readonly Color Green = new(0, 1, 0), Yellow = new(1, 0.92156863f, 0.015686275f), Red = new(1, 0, 0);

    private DollStatus currentStatusDoll;
    private Routine? phase;
    private double phaseSince;

    /// <summary>When the player was last warned: the doll turned, or it watched already when he heard of it.</summary>
    private double warnedAt;
    /// <summary>What <see cref="Away"/> was when the doll began to look.</summary>
    private float fixingPoint;
    /// <summary>Seconds by which the scan lasts longer: one for each car that is shot, and one more in the first scan of the match.</summary>
    private float delayPerShot = SecondsPerShot;
    /// <summary>Who was shot since the doll last began to look. Nobody is caught twice in one scan.</summary>
    private readonly HashSet<RoomPlayer> shot = [];
    private bool caught;
    private int lightsShown;

    /// <summary>The player who was asked what the doll does, after a lost connection.</summary>
    private RoomPlayer? asked;

    private bool IsInPhase => phase is { IsDone: false };
    private DollStatus Next => phase is null || currentStatusDoll == DollStatus.Scan ? DollStatus.Back : currentStatusDoll + 1;

    private float Longest => currentStatusDoll switch
    {
        DollStatus.Song => LongestSong,
        DollStatus.Scan => float.MaxValue,
        _ => LongestTurn,
    };

    /// <summary>The doll looks away, and doesn't turn round yet.</summary>
    public bool IsGreen => currentStatusDoll is DollStatus.Back or DollStatus.Song && phase is not null;

    [Remote(From = Caller.Master)]
    public void StartBack() => Begin(DollStatus.Back, KillerDollBack());

    [Remote(From = Caller.Master)]
    public void StartDollSong(float timeDelay) => Begin(DollStatus.Song, KillerDollSong(timeDelay));

    [Remote(From = Caller.Master)]
    public void StartForward() => Begin(DollStatus.Forward, KillerDollForward());

    [Remote(From = Caller.Master)]
    public void StartScan(float timeDelay) => Begin(DollStatus.Scan, KillerDollScan(timeDelay));

    /// <summary>A player reports that his own car was seen moving. Nobody can report that for another player.</summary>
    [Remote]
    private void ShotEffect(RoomPlayer player, CallInfo info)
    {
        if (player != info.Sender || killerDoll is null || !Manager.TryGetPlayerCar(player, out var car) || !shot.Add(player)) return;
        delayPerShot += SecondsPerShot;
        killerDoll.ShotEffect(car);
    }

    [Remote(IsQuestion = true)]
    private void StatusRequestAfterReconnect(CallInfo info) => View.Call(info.Sender, StatusRequestResponse, (byte)currentStatusDoll);

    [Remote]
    private void StatusRequestResponse(byte status, CallInfo info)
    {
        if (info.Sender != asked) return;
        asked = null;
        BeginAlone((DollStatus)status, SecondsAfterReturn, SecondsAfterReturn);
    }

    private void Begin(DollStatus status, IEnumerator steps)
    {
        // A call may come before this client's countdown is over.
        if (killerDoll is null) return;
        StoppingOthersCoroutine();
        if (status == DollStatus.Forward || status == DollStatus.Scan && currentStatusDoll != DollStatus.Forward) warnedAt = Clock.Time;
        if (status == DollStatus.Scan) shot.Clear();
        (currentStatusDoll, phaseSince) = (status, Clock.Time);
        phase = StartRoutine(steps);
    }

    /// <summary>Ends the running phase.</summary>
    private void StoppingOthersCoroutine()
    {
        if (!IsInPhase) return;
        phase!.Stop();
        if (currentStatusDoll == DollStatus.Scan) EndScan();
    }

    /// <summary>The master leads through the phases. The others follow his calls at any phase, and so join in at once after an absence.</summary>
    private IEnumerator RedGreenExpectation()
    {
        while (true)
        {
            var leads = IsMaster;
            if (leads) Lead(Next);
            else
            {
                for (var since = Clock.Time; !IsInPhase && Clock.Time - since <= LongestWait;) yield return null;
                if (!IsInPhase) BeginAlone(Next, SongAlone, ScanAlone);
            }
            while (IsInPhase)
            {
                // If the master leaves during a scan, the new master has to end it.
                if (Clock.Time - phaseSince > Longest || currentStatusDoll == DollStatus.Scan && !leads && IsMaster) StoppingOthersCoroutine();
                else yield return null;
            }
            yield return null;
        }
    }

    private void Lead(DollStatus status)
    {
        switch (status)
        {
            case DollStatus.Back: View.Call(To.All, StartBack); break;
            case DollStatus.Song: View.Call(To.All, StartDollSong, Draw.Float(1, 3)); break;
            case DollStatus.Forward: View.Call(To.All, StartForward); break;
            case DollStatus.Scan: View.Call(To.All, StartScan, Draw.Float(1, 4)); break;
        }
    }

    /// <summary>Begins a phase for this player alone.</summary>
    private void BeginAlone(DollStatus status, float songTime, float scanTime)
    {
        switch (status)
        {
            case DollStatus.Back: StartBack(); break;
            case DollStatus.Song: StartDollSong(songTime); break;
            case DollStatus.Forward: StartForward(); break;
            case DollStatus.Scan: StartScan(scanTime); break;
        }
    }

    private IEnumerator KillerDollBack()
    {
        Show(Green);
        if (killerDoll!.HeadYaw == KillerDoll.FacingAway) yield break;
        killerDoll.PlaySong();
        foreach (var frame in Turn(KillerDoll.FacingAway)) yield return frame;
    }

    private IEnumerator KillerDollSong(float timeDelay)
    {
        killerDoll!.HeadYaw = KillerDoll.FacingAway;
        yield return Wait.Seconds(timeDelay);
    }

    private IEnumerator KillerDollForward()
    {
        Show(Yellow);
        killerDoll!.PlayMovement();
        foreach (var frame in Turn(KillerDoll.FacingPlayers)) yield return frame;
    }

    private IEnumerator KillerDollScan(float timeDelay)
    {
        killerDoll!.StartFlare();
        Show(Red);
        killerDoll.HeadYaw = KillerDoll.FacingPlayers;
        yield return Wait.Seconds(LookSeconds);
        killerDoll.PlayScan();
        // After a gap in the connection the doll may turn and watch at the same moment. The player gets his time to brake all the same.
        while (Clock.Time - warnedAt < TurnSeconds) yield return null;
        (caught, fixingPoint) = (false, Away());
        for (var since = Clock.Time; localPlayerCar.Alive() is not null && Clock.Time - since <= timeDelay + delayPerShot;)
        {
            // A player who has reached the finish may roll on without being caught.
            if (!caught && gameState == GameState.Started && MathF.Abs(Away() - fixingPoint) > LargestMove) Catch();
            yield return null;
        }
        EndScan();
    }

    /// <summary>Squared distance from the player's car to the finish.</summary>
    private float Away() => localPlayerCar.Alive() is { } car ? Vector3.DistanceSquared(finish, car.Rigidbody.Position) : 0;

    private void Catch()
    {
        caught = true;
        respawnsNumber++;
        if (IsHere) Client.LocalPlayer.SetScore(respawnsNumber);
        UIObject.instance?.NotificationPanel.ShowUniqueNotification(LocalizationService.Instance.GetTextByKey("dollCaught"), 1.5f, Icon.Show, withFlash: true);
        View.Call(To.All, ShotEffect, Client.LocalPlayer);
    }

    private void EndScan()
    {
        delayPerShot = 0;
        killerDoll!.StopFlare();
        FreeCar();
    }

    /// <summary>Turns the doll's head, slowly at first and at the end, and equally fast at every rate of frames.</summary>
    private IEnumerable Turn(float goal)
    {
        const float Quickness = 1.36f, Nearly = 1;
        var (from, since) = (killerDoll!.HeadYaw, Clock.Time);
        while (Clock.Time - since < TurnSeconds && MathF.Abs(killerDoll.HeadYaw - goal) > Nearly)
        {
            var passed = (float)(Clock.Time - since);
            killerDoll.HeadYaw = goal + (from - goal) * MathF.Exp(-Quickness * passed * passed);
            yield return null;
        }
        killerDoll.HeadYaw = goal;
    }

    private void Show(Color light)
    {
        killerDoll!.timerTablo.Set("_Color", light);
        killerDoll.CourseLamps.Set("_Color", light);
        // The texts explain the rule for two rounds. The closer the player comes later, the more of the doll they would hide.
        if (++lightsShown <= 6) infoGameMode.GameModeTutorialMessage(light == Green);
        else UIObject.instance?.ShowHint("");
    }
}

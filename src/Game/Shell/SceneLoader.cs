using System.Diagnostics;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online.Rooms;

namespace Orvo.Game.Shell;

/// <summary>
/// Leads the player from one scene to the next. The start menu has one, which opens the garage when everything is there, and so has the loading
/// scene, through which the later changes go. Only between garage and roulettes <see cref="InPlaceSceneLoader"/> does without.
/// </summary>
public partial class SceneLoader : Component
{
    // The keys of the tips are this word and a number.
    private const string TipFamily = "tips";

    /// <summary>In spite of its key, this text says that the garage is being made ready.</summary>
    private const string GarageOpens = "noCacheFound";

    /// <summary>How full the bar is when the cars are made, and when the scene stands. The rest is for the camera on its way to its place.</summary>
    private const float CarsMade = 0.3f, SceneStands = 0.6f;

    /// <summary>The progress of a scene that waits for its first picture.</summary>
    private const float Made = 0.9f;

    private const float SecondsToRead = 7;

    /// <summary>Seconds after which a scene is shown even if its camera or its car is still missing, as in a drive that waits for others.</summary>
    private const float CurtainPatience = 8;

    /// <summary>The file that tells what is drawn in each scene, for <see cref="Warmup"/>.</summary>
    public static readonly string Draws = Path.Combine(ContentFolder.Path, "maps", "draws.txt");

    private static readonly Stopwatch SinceDeparture = Stopwatch.StartNew();

    /// <summary>This one is the start menu's, and not the loading scene's.</summary>
    private bool firstStart;
    // Seconds since the present stretch of the way began: the start's preparation, the new scene, or the wait for its first picture.
    private float waited;

    // Scripts ask how long the player had to wait for the scene that is on show.
    static SceneLoader()
    {
        var taken = 0.0;
        Scenes.Loaded += scene =>
        {
            if (scene.Name != OrvoSettings.Instance.loadingSceneName) taken = Math.Round(SinceDeparture.Elapsed.TotalMilliseconds);
        };
        Probes.Add("load.ms", () => taken);
    }

    /// <summary>Prepares what the start needs besides the services, and reports how much is done, 0 to 1.</summary>
    public Func<Action<float>, Task>? Preparation { get; set; }

    /// <summary>Goes to a scene by way of the loading scene.</summary>
    public static void Open(string scene)
    {
        SinceDeparture.Restart();
        GameRun.SceneToLoad = scene;
        Scenes.Load(OrvoSettings.Instance.loadingSceneName);
    }

    protected override void OnEnabled()
    {
        App.Paused += LeaveRoom;
        App.Quitting += ForgetRematch;
    }

    protected override void OnDisabled()
    {
        App.Paused -= LeaveRoom;
        App.Quitting -= ForgetRematch;
    }

    protected override void OnStart()
    {
        // A newcomer's "first day" begins after this, when he is asked for his language, and ends when he leaves the garage for the first time.
        Store.Main.Set(SettingKeys.FirstDay, false);
        if (firstStart)
        {
            // The game may have ended, or sent the player here, while he was on his way from one match to the next.
            ForgetRematch();
            StartRoutine(StartGame());
            return;
        }
        OrvoDatabase.Instance.UnloadUnusedSprites();
        StartRoutine(OpenScene(GameRun.SceneToLoad is { Length: > 0 } scene ? scene : OrvoSettings.Instance.GarageSceneName));
    }

    private static void WarmUp(string scene) => Warmup.Begin(Draws, scene, withShadows: Quality.IsFixed || GraphicsOptions.Stored.Shadows);

    private IEnumerator OpenScene(string scene)
    {
        var loadingScene = Scenes.Active;
        Transform.Root.Object.Survive();
        StartRoutine(ChangeTips());
        WarmUp(scene);
        yield return ChangeScene(scene);
        if (failPanel.Object.Active && Scenes.Active == loadingScene)
        {
            // The panel with the fault belongs to the loading scene, and ends with it.
            Transform.Root.SetParent(new SceneObject("Way out").Transform);
            yield break;
        }
        yield return RaiseCurtain(scene);
    }

    // The picture stays in front of the new scene until the driving camera has found its place there, or the garage has its car.
    private IEnumerator RaiseCurtain(string scene)
    {
        // While the graphics driver builds its programs, a single picture may take longer than this.
        const float LongPicture = 0.2f;
        waited = 0;
        while (Scenes.Active.Name == scene && (Tarvo_Camera.Instance is { IsInPlace: false } || Current<IShowRoom>.It is { HasCar: false }) && waited < CurtainPatience)
        {
            waited += Math.Min(Clock.RealFrameTime, LongPicture);
            if (!firstStart) loadingSlider.Value = OnTheWay(SceneStands);
            yield return null;
        }
        Warmup.End();
        Transform.Root.Object.Destroy();
    }

    private IEnumerator ChangeTips()
    {
        while (true)
        {
            yield return Wait.RealSeconds(SecondsToRead);
            var next = Tip();
            if (tipsText.Text == next) continue;
            tipsText.Text = next;
            tipsText.FadeIn();
        }
    }

    // A computer that slept has lost its seat in the room. A player on his way to a match is led back to the garage, and told why.
    private static void LeaveRoom(bool _)
    {
        var client = RoomClient.Current;
        var wasAwaited = client is { InRoom: true, Offline: false } && Current<IMatch>.It is null;
        client.Disconnect();
        if (!wasAwaited) return;
        GameRun.BadNews = "sleptOnTheWay";
        Open(OrvoSettings.Instance.GarageSceneName);
    }

    private static void ForgetRematch() => Store.Main.Set("playAgain", false);

    private IEnumerator StartGame()
    {
        // How full the bar is when all is prepared. The rest is for the garage.
        const float Prepared = 0.6f;
        var prepared = 0f;
        WarmUp(OrvoSettings.Instance.GarageSceneName);
        // What takes long starts first; meanwhile the player is asked what has to be asked, and signed in.
        var work = Preparation?.Invoke(part => prepared = part) ?? Task.CompletedTask;
        var entry = StartRoutine(EnterGame());
        while (!work.IsCompleted || !entry.IsDone)
        {
            loadingSlider.Value = Advance((prepared + loaded) / 2) * Prepared;
            if (work.Exception is { } broken)
            {
                entry.Stop();
                Log.Fault(broken, "The start could not be prepared");
                Fail(broken.InnerException ?? broken);
                yield break;
            }
            if (entry.IsDone) Tell(LocalizationService.Instance.GetTextByKey(GarageOpens));
            yield return null;
        }
        if (!mayPlay) yield break;
        // The player may have gone to another computer while the rest was prepared.
        while (!IsPlayerHere) yield return null;
        // A player who is turned away from here on gets a new start menu, and not this one.
        Current<IStartScreen>.It = null;
        var startMenu = Scenes.Active;
        yield return LoadScene(OrvoSettings.Instance.GarageSceneName, Prepared);
        if (Scenes.Active != startMenu) yield return RaiseCurtain(OrvoSettings.Instance.GarageSceneName);
    }

    private void Fail(Exception reason)
    {
        failReason!.Text = reason.Message;
        // A full disk gets advice of its own. Other faults, such as a damaged file, speak for themselves.
        fullDisk.Object.Active = Store.IsDiskFull;
        failPanel.Object.Active = true;
        Environment.ExitCode = 1;
    }

    // Makes the cars for a match, or lets them go on the way to the garage or a roulette; then loads the scene.
    private IEnumerator ChangeScene(string scene)
    {
        var settings = OrvoSettings.Instance;
        var isGarage = scene == settings.GarageSceneName;
        var from = 0f;
        if (settings.useCarsPool && Current<ICarsPreparation>.It is { } pool)
        {
            if (isGarage || scene == settings.rouletteSceneName)
            {
                pool.ClearPool();
            }
            else
            {
                var loadingScene = Scenes.Active;
                for (pool.CreatePool(); !pool.IsDone && Scenes.Active == loadingScene; loadingSlider.Value = OnTheWay(pool.Progress * CarsMade)) yield return null;
                if (Scenes.Active != loadingScene)
                {
                    // The player was sent away meanwhile, as by a ban: nobody drives.
                    pool.ClearPool();
                    yield break;
                }
                from = CarsMade;
            }
        }
        var leastSeconds = 0f;
        if (isGarage)
        {
            Transform.Root.Object.Get<Canvas>()!.Order = OverOverlays;
            PlayfabController.instance?.ShowInterstitial().ByItself();
        }
        else if (RoomClient.Current is { Room: not null } client)
        {
            // What other players send has to wait until the map has opened and listens.
            client.Paused = true;
            leastSeconds = Current<ICarsPreparation>.It?.LeastSeconds ?? 0;
        }
        yield return LoadScene(scene, from, SceneStands, leastSeconds);
    }

    // The old scene stays until the new one is whole. Meanwhile the bar fills up from one share to the other.
    private IEnumerator LoadScene(string scene, float from, float to = 1, float leastSeconds = 0)
    {
        BankLoader.LoadBanks(OrvoSettings.Instance.masterBankKey);
        BankLoader.LoadBanks(scene);
        waited = 0;
        var opens = Clock.RealTime + leastSeconds;
        var load = Scenes.LoadInBackground(scene, mayActivate: false);
        while (!load.IsDone && !load.HasFailed)
        {
            // The start menu also waits for what the graphics driver has to build anew; otherwise the garage's first picture would have to wait for it.
            if (!load.MayActivate && load.Progress >= Made && Clock.RealTime >= opens && !(firstStart && Warmup.IsSlow))
            {
                if (firstStart && Renderer.IsOn && !Renderer.Rests) yield return LowerCurtain();
                // Without a curtain the start menu ends here, and could not end the preparation later.
                else if (firstStart) Warmup.End();
                load.MayActivate = true;
            }
            loadingSlider.Value = firstStart ? Maths.Lerp(from, to, Advance(load.Progress / Made)) : OnTheWay(Maths.Lerp(from, to, load.Progress / Made));
            yield return null;
        }
        if (load.HasFailed) failPanel.Object.Active = true;
    }

    // How full the bar is in the loading scene: as far as is known, or as the time since the departure makes likely.
    private static float OnTheWay(float known) => Math.Max(known, Share(SinceDeparture.Elapsed.TotalSeconds));

    // The same for the start menu, which counts the time of its preparation and that of the garage apart.
    private float Advance(float known)
    {
        waited += Clock.RealFrameTime;
        return Math.Max(known, Share(waited));
    }

    // Not every step can tell how far it is, and the first visit to a map takes ten times as long as the next. So the bar slows down, but never rests
    // and never looks full before the road is there.
    private static float Share(double seconds)
    {
        // Seconds until the bar is half full.
        const double HalfWay = 4;
        return (float)(seconds / (seconds + HalfWay));
    }

    private static string Tip()
    {
        var texts = LocalizationService.Instance;
        var count = 0;
        while (texts.HasKey(TipFamily + count)) count++;
        return texts.GetTextByKey(TipFamily + Draw.Int(0, count));
    }
}

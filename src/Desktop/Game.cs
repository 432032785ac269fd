using System.Diagnostics;
using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Photos;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Lab;
using Orvo.Online;
using Orvo.Places;
using Orvo.Workshop;
using SDL;

namespace Orvo.Desktop;

/// <summary>The program from start to end: opens the window, plays frames, closes.</summary>
internal static class Game
{
    private const string FirstScene = "StartMainMenu";
    /// <summary>Frames a second where nobody watches them.</summary>
    private const int UnseenFrames = 30;
    /// <summary>How many times as fast as real time a script plays that somebody writes meanwhile.</summary>
    private const int QuickestPlay = 5;
    private const double FixedFrame = 1.0 / UnseenFrames;

    /// <summary>The longest time that the program goes on after the player has closed the window.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    public static int Play()
    {
        // Threads inherit the priority of the thread that starts them, so it is lowered before the others are there.
        if (Options.Hidden) Process.GetCurrentProcess().PriorityClass = ProcessPriorityClass.BelowNormal;
        Loop.TakeThread();
        Streams.Start();
        ContractJson.Problem += Log.Warn;
        var data = Options.Data.Value ?? DataFolder();
        Open(data);
        // A player's photographs lie among all pictures of the computer, unless he has named a folder for everything that is stored.
        if (Options.Data.Value is { } own) HiResScreenShots.Pictures = own;
        MadeThings.Folder = Options.Made.Value ?? Path.Combine(data, "made");
        // The hidden copy of the game, which prepares things, needs no claim: it stores nothing that another program could spoil.
        using var claim = Options.Hidden ? null : Claim(data);
        using var farewell = new Farewell();
        if ((Options.Scene.Value ?? FirstScene) == FirstScene) StartMainMenu.Prepare();
        // Nobody watches a game without a window, so it runs by its own clock, as fast as it can. Sound could not keep step with that clock and is
        // left out.
        var fixedClock = Options.FixedClock.Value ?? Options.NoWindow;
        // Without a window a minute of the game can be over in a second. By that clock a pass into a room would end before it is used, so the server
        // keeps the real time there.
        using var services = new Services(Options.Servers, Options.Host, data, fixedClock && !Options.NoWindow ? new PlayedTime() : null);
        var place = WindowPlace.Remembered();
        Screen.Resize(place.Width, place.Height);
        using var window = Options.NoWindow ? null : new GameWindow("Orvo", place, Options.Hidden);
        if (Options.Quality.Value is { } quality) (Quality.Level, Quality.IsFixed) = (quality, true);
        Renderer.Rests = Options.DrawsShotsOnly;
        if (Options.NotesDraws || Options.Playtest.IsGiven) Warmup.Watch();
        var pace = new Pace();
        AddProbes(pace);
        // A script needs the processors for itself.
        if (window is not null && !Options.Hidden && !Options.Playtest.IsGiven) Backstage.StartInfoFor = StartInfoOfBackstage;
        AllPlaces.Register();
        AllSamples.Register();
        if (Options.Scene.Value is { } wanted && !Scenes.Exists(wanted))
            throw new OptionException($"There is no scene \"{wanted}\". There are: {string.Join(", ", Scenes.Names.Order())}.");

        using var speakers = fixedClock ? null : new Speakers();
        if (speakers is not null) Sound.Output = speakers;
        // The script also hears what goes wrong while the first scene is made.
        var playtest = Options.Playtest.Value is { } script ? Playtest.Start(script) : null;
        Scenes.Load(Options.Scene.Value ?? FirstScene);
        using var sleep = fixedClock ? null : new SleepWatch();
        using var frames = Options.Frames.Value is { } file ? new FrameLog(file) : null;
        while (window is not { IsClosed: true } && !App.IsQuitting && playtest?.Result is null)
        {
            window?.Listen();
            // The game's own clock can stand still until the next line of the script is written.
            if (fixedClock && playtest is { IsLive: true, IsThinking: true })
            {
                Thread.Sleep(TimeSpan.FromSeconds(FixedFrame));
                continue;
            }
            if (Devices.WasPressed(Key.F11)) Display.IsFullScreen = !Display.IsFullScreen;
            var seconds = pace.Next();
            if (fixedClock) seconds = FixedFrame;
            if (sleep?.WasSeen() == true) App.NoticeSleep();
            playtest?.MoveHand(seconds);
            Loop.Advance(seconds);
            pace.EndWork();
            window?.Show();
            pace.EndFrame();
            // Without a picture no screen sets the pace, and in frames of half a millisecond small movements would get lost in rounding.
            if (!fixedClock) pace.Rest(window is null || Renderer.Rests ? UnseenFrames : ScreenLimit);
            // The server and the disk work in real time. Without a rest an evening of the game would pass while it waits for them.
            else if (IsLoading && playtest is not null) pace.Rest(UnseenFrames);
            else if (playtest is { IsLive: true }) pace.Rest(UnseenFrames * QuickestPlay);
            frames?.EndFrame();
        }
        Finish();
        App.Quit();
        if (Options.NotesDraws) Warmup.Note(SceneLoader.Draws);
        else if (Quality.Level == QualityLevel.Low)
            foreach (var kind in Warmup.Unprepared(SceneLoader.Draws)) Console.WriteLine($"Not prepared while loading: {kind}");
        window?.Remember();
        Store.Main.Save();
        Store.Device.Save();
        return farewell.GoWith(playtest?.Close() ?? Environment.ExitCode);
    }

    /// <summary>Gives the game a moment to send what the player has earned last.</summary>
    private static void Finish()
    {
        // Nothing is drawn any more, so a few seconds of the game pass in a moment.
        Renderer.Rests = true;
        var (last, watch) = (App.Finish(), Stopwatch.StartNew());
        for (; !last.IsCompleted && watch.Elapsed < Patience; Thread.Sleep(1)) Loop.Advance(FixedFrame);
        last.ByItself("The last moment");
    }

    private static bool IsLoading => AnimationManager.IsWaiting || Scenes.Active.Name == FirstScene || Scenes.Active.Name == OrvoSettings.Instance.loadingSceneName;

    /// <summary>How many frames a second the player allows; 0, for no limit, where the screen's own pace is slow enough.</summary>
    private static int ScreenLimit => Display.WaitsForScreen && Display.FrameLimit >= Display.RefreshRate ? 0 : Display.FrameLimit;

    private static void Open(string folder)
    {
        try
        {
            Store.Open(folder);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            throw new StartException($"The game cannot keep its data in {folder}: {fault.Message}");
        }
    }

    // Two games on the same data would overwrite each other's. The claim ends with the program, however it ends.
    private static IDisposable Claim(string folder)
    {
        try
        {
            return Store.Claim(folder);
        }
        catch (IOException fault) when (Store.IsHeld(fault))
        {
            throw new StartException("Orvo is running already. To play as somebody else beside it, start it with --data FOLDER.");
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            throw new StartException($"The game cannot keep its data in {folder}: {fault.Message}");
        }
    }

    private static ProcessStartInfo StartInfoOfBackstage(IEnumerable<string> options)
    {
        // This process is the game's own small starter, or "dotnet", which has to be told the game's file.
        var program = Environment.ProcessPath!;
        string[] file = Path.GetFileNameWithoutExtension(program) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        // Not among the common temporary files, where anybody could have put a link to something else in its place.
        var data = Path.Combine(Store.Folder!, "backstage");
        // Nobody answers at that address: the copy only prepares things, and signs nobody in.
        string[] own =
            ["--quality", Quality.Level.ToString(), "--hidden", "--size", "480x270", "--clock", "fixed", "--data", data, "--made", MadeThings.Folder,
                "--server", "http://localhost:9"];
        return new ProcessStartInfo(program, [.. file, .. options, .. own]);
    }

    private static string DataFolder() =>
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Orvo");

    private static void AddProbes(Pace pace)
    {
        Probes.Add("server", () => OnlineServices.Address.Ready.IsCompletedSuccessfully ? "ready" : "away");
        Probes.Add("scene", () => Scenes.Active.Name);
        Probes.Add("seconds", static () => Clock.Time);
        Probes.Add("fps", () => pace.FramesPerSecond);
        Probes.Add("frame.ms", () => pace.WorkMilliseconds);
        Probes.Add("start.ms", () => pace.FirstPicture);
        Probes.Add("focus", static () => Focus.IsShown ? Focus.Current?.Object.Name ?? "lost" : "hidden");
        Probes.Add("focus.unreached", static () => Focus.Unreached().ToArray() is { Length: > 0 } names ? string.Join(", ", names) : "none");
        Probes.Add("flaws", static () => Eyes.Flaws().ToArray() is { Length: > 0 } flaws ? string.Concat(flaws.Select(static flaw => "\n  " + flaw)) : "none");
        Probes.Add("texts", static () => string.Concat(Eyes.Read().Select(static text => "\n  " + text.ReplaceLineEndings(" / "))));
        Probes.Add("objects", () => Scenes.Active.Roots.Concat(Scenes.Lasting.Roots).Sum(Count));
        PlayCommands.Add("language", static command =>
        {
            var texts = LocalizationService.Instance;
            var known = texts.GetValuesByKey(LocalizationService.LanguagesKey)!;
            if (known.Contains(command.Text(0))) texts.Localization = command.Text(0);
            else command.Fail($"there are {string.Join(", ", known)}");
        });
        PlayCommands.Add("die", static _ =>
        {
            // As if the power went: nothing is saved, nobody is told.
            Console.WriteLine("died");
            App.Leave(0);
        });

        static int Count(SceneObject thing) => 1 + thing.Transform.Children.Sum(child => Count(child.Object));
    }

    /// <summary>
    /// The server's date while the game runs by its own clock. By the real time it would see an hour's silver earned in ten minutes.
    /// </summary>
    private sealed class PlayedTime : TimeProvider
    {
        private readonly DateTimeOffset begun = DateTimeOffset.UtcNow;

        public override DateTimeOffset GetUtcNow() => begun.AddSeconds(Clock.RealTime);
    }

    /// <summary>Measures frames: how long they take, and how much of that is work.</summary>
    private sealed class Pace
    {
        private const double Smoothing = 0.1;
        private readonly Stopwatch watch = Stopwatch.StartNew();
        private double started;
        private double average = 1 / 60.0;

        public double FramesPerSecond => Math.Round(1 / average, 1);
        public double WorkMilliseconds { get; private set; }

        /// <summary>From the start of the program to its first picture, in milliseconds.</summary>
        public double FirstPicture { get; private set; }

        /// <summary>Begins a frame, and tells how many seconds ago the one before began.</summary>
        public double Next()
        {
            var now = watch.Elapsed.TotalSeconds;
            var seconds = now - started;
            started = now;
            average += (Math.Max(seconds, 1e-5) - average) * Smoothing;
            return seconds;
        }

        public void EndFrame()
        {
            if (FirstPicture == 0) FirstPicture = Math.Round((DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds);
        }

        /// <summary>Waits until the next frame is due.</summary>
        public void Rest(int framesPerSecond)
        {
            if (framesPerSecond == 0) return;
            var left = started + 1.0 / framesPerSecond - watch.Elapsed.TotalSeconds;
            if (left > 0) SDL3.SDL_DelayPrecise((ulong)(left * 1e9));
        }

        public void EndWork() =>
            WorkMilliseconds += ((watch.Elapsed.TotalSeconds - started) * 1000 - WorkMilliseconds) * Smoothing;
    }
}

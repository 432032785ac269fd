/*
 * Tests how scenes are registered, loaded at once or in the background, replaced and reset. A
 * recipe is either an action or a sequence that makes objects and yields between them, and the
 * tests play frames to move a background load along. Part counts its living, woken instances in a
 * static field, so one number shows both that a new scene woke and that the old one was destroyed.
 */
using Orvo.Engine.Animation;
using Orvo.Engine.Graphics;
using Orvo.Engine.Input;

namespace Orvo.Tests.Engine.Objects;

public sealed class SceneTests : FreshGame
{
    private sealed class Part : Component
    {
        public static int Awake;
        protected override void OnWake() => Awake++;
        protected override void OnDestroyed() => Awake--;
    }

    /// <summary>
    /// The counter is static and outlives a test, so each test has to begin by clearing it.
    /// </summary>
    public SceneTests() => Part.Awake = 0;

    /// <summary>
    /// Makes one object for each step and yields the share done: with a count of 4 that is 0.25,
    /// 0.5, 0.75 and 1.
    /// </summary>
    private static IEnumerable Pieces(int count)
    {
        for (var i = 1; i <= count; i++)
        {
            new SceneObject("Piece " + i).Add<Part>();
            yield return (float)i / count;
        }
    }

    [Fact]
    public void A_scene_made_in_the_background_waits_at_ninety_percent_and_wakes_as_a_whole()
    {
        Scenes.Register("Garage", () => { new SceneObject("Lamp").Add<Part>(); });
        Scenes.Register("Map", () => Pieces(4));
        Scenes.Load("Garage");
        var radio = new SceneObject("Radio");
        radio.Survive();

        var load = Scenes.LoadInBackground("Map");
        load.MayActivate = false;
        Play(2);
        Assert.InRange(load.Progress, 0.1f, 0.89f);
        Play(20);
        Assert.Equal(0.9f, load.Progress);
        Assert.Equal("Garage", Scenes.Active.Name);
        // The one is the Lamp of the Garage. The four finished pieces exist by now but have not
        // woken, and even a search for hidden objects does not find them.
        Assert.Equal(1, Part.Awake);
        Assert.Null(Scenes.Find("Piece 1", hidden: true));

        load.MayActivate = true;
        Play(2);
        Assert.True(load.IsDone);
        Assert.Equal("Map", Scenes.Active.Name);
        // The Lamp's part takes one off and the four pieces add four: 1 - 1 + 4.
        Assert.Equal(4, Part.Awake);
        Assert.Null(Scenes.Find("Lamp", hidden: true));
        Assert.Same(radio, Scenes.Find("Radio", hidden: false));

        Scenes.LoadInBackground("Garage");
        Play(3);
        Assert.Equal("Garage", Scenes.Active.Name);
        Assert.NotNull(Scenes.Find("Lamp", hidden: false));
    }

    [Fact]
    public void A_later_load_takes_over_and_leaves_nothing_of_the_first()
    {
        Scenes.Register("Slow", () => Pieces(50));
        Scenes.Register("Quick", () => Pieces(2));
        Scenes.LoadInBackground("Slow");
        Play(5);
        Scenes.LoadInBackground("Quick");
        Play(20);
        Assert.Equal("Quick", Scenes.Active.Name);
        // Any piece of "Slow" that had woken and stayed would raise this above the two pieces of
        // "Quick".
        Assert.Equal(2, Part.Awake);
        Assert.Throws<ArgumentException>(() => Scenes.Load("Nowhere"));
        Assert.Equal("Quick", Scenes.Active.Name);
    }

    [Fact]
    public void A_scene_that_cannot_be_made_says_so_and_leaves_the_old_one()
    {
        Expect("broken on purpose");
        Scenes.Register("Garage", () => { });
        Scenes.Register("Broken", Broken);
        Scenes.Load("Garage");
        var load = Scenes.LoadInBackground("Broken");
        Play(5);
        // The object made before the exception must not stay awake, hence the count of 0.
        Assert.Equal((true, false, "Garage", 0), (load.HasFailed, load.IsDone, Scenes.Active.Name, Part.Awake));

        static IEnumerable Broken()
        {
            new SceneObject("Half").Add<Part>();
            yield return null;
            throw new InvalidDataException("broken on purpose");
        }
    }

    /// <summary>
    /// Load returns only when the scene is made, yet Build goes on through the context of this same
    /// thread. Load must therefore run that continuation while it waits; if it merely blocked, it
    /// would hang, and the timeout turns that into a failure.
    /// </summary>
    [Fact(Timeout = 120_000)]
    public Task A_scene_loaded_at_once_may_await_the_main_loop() => Task.Run(() =>
    {
        var before = SynchronizationContext.Current;
        Loop.TakeThread();
        try
        {
            Scenes.Register("Map", Made);
            Scenes.Load("Map");
            Assert.Equal(1, Part.Awake);
        }
        finally
        {
            // The thread belongs to the pool, so it gets back the context it had before.
            SynchronizationContext.SetSynchronizationContext(before);
        }

        static IEnumerable Made()
        {
            yield return Build();
        }

        static async Task Build()
        {
            await Task.Delay(5);
            new SceneObject("Ground").Add<Part>();
        }
    }, TestContext.Current.CancellationToken);

    [Fact]
    public void A_new_game_knows_nothing_of_the_one_before()
    {
        var map = new ActionMap("Game");
        var gas = map.Add("Gas", Key.W);
        var ticks = 0;
        Screen.Resize(800, 600);
        Store.Main.Set("language", "Russian");
        Devices.Feed(Key.W, true);
        Devices.Feed(PadAxis.LeftX, 1);
        Tween.Run(1, _ => ticks++);
        App.Quit();
        Play();
        Assert.True(gas.IsHeld);

        Loop.Reset();
        // Cleared after the reset, so that a tween that survived it would show as a tick in the
        // next frame.
        ticks = 0;
        Play();
        Assert.Equal((1280, 720), (Screen.Width, Screen.Height));
        Assert.False(Store.Main.Has("language"));
        Assert.Equal((false, 0f, 0), (gas.IsHeld, Devices.Axis(PadAxis.LeftX), ticks));
        Assert.False(App.IsQuitting);
    }
}

/*
 * Checks when services are made, handed out, begun and ended in relation to the components of a
 * scene. Modules name the services, Services.Install binds them to the current scene, and
 * components receive them through their Construct method. The helper classes write each step into
 * the shared list Told, and the tests compare that list with the expected order. Services.Register
 * instead names modules for the whole run, whose services survive a change of scene.
 */
using Autofac;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Tests.Game.Base;

public sealed class ServiceTests : FreshGame
{
    /// <summary>
    /// Static, because the nested services and components write here without knowing the test. The
    /// constructor empties it before each test.
    /// </summary>
    private static readonly List<string> Told = [];
    private static int visits;

    public ServiceTests() => Told.Clear();

    public override void Dispose()
    {
        ForTheRun.HasClock = false;
        base.Dispose();
    }

    private interface IRadio;

    /// <summary>Tells what happens to it.</summary>
    private abstract class Service : IInitializable, IDisposable
    {
        /// <summary>
        /// GetType names the derived class, so one base class tells for Station, Radio and
        /// Clockwork alike.
        /// </summary>
        protected Service() => Told.Add($"{GetType().Name} made");
        public void Initialize() => Told.Add($"{GetType().Name} begins");
        public void Dispose() => Told.Add($"{GetType().Name} ends");
    }

    private sealed class Station : Service;

    /// <summary>
    /// Needing the station in its constructor forces the container to make the station first,
    /// although the radio is registered first.
    /// </summary>
    private sealed class Radio(Station station) : Service, IRadio
    {
        public Station Station => station;
    }

    private sealed class Listener : Component
    {
        public string Name { get; set; } = "";
        public IRadio? Radio { get; private set; }
        public string? Extra { get; private set; }

        /// <summary>
        /// No code here calls this; the services do, with what the container offers. The optional
        /// text has no registration, so it keeps its default "none".
        /// </summary>
        public void Construct(IRadio radio, string? extra = "none")
        {
            (Radio, Extra) = (radio, extra);
            Told.Add($"{Name} has his radio");
        }

        protected override void OnWake() => Told.Add($"{Name} wakes");
        protected override void OnStart() => Told.Add($"{Name} starts");
        protected override void OnDestroyed() => Told.Add($"{Name} ends");
    }

    private sealed class Studio : Module
    {
        // The radio comes first and is known by its face alone, and still begins after the station that it was given.
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterType<Radio>().As<IRadio>().SingleInstance();
            builder.RegisterType<Station>().SingleInstance();
        }
    }

    /// <summary>
    /// The name is set in the callback and not afterwards, because the listener may already wake,
    /// and tell its name, inside Add.
    /// </summary>
    private static Listener Add(string name, SceneObject? parent = null) => new SceneObject(name, parent).Add<Listener>(listener => listener.Name = name);

    /// <summary>
    /// Ann and Bob exist before the services are installed and Cem comes after them, so the order
    /// within a scene's maker is put to the test. Bob's object is inactive.
    /// </summary>
    private static void MakeGarage()
    {
        Add("Ann");
        new SceneObject("Hidden") { Active = false }.Add<Listener>(listener => listener.Name = "Bob");
        Services.Install(new Studio());
        Add("Cem");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Everybody_has_his_services_before_the_first_one_wakes_and_they_end_after_the_last(bool inBackground)
    {
        Scenes.Register("Garage", MakeGarage);
        Scenes.Register("Street", static () => { });
        if (inBackground) Scenes.LoadInBackground("Garage");
        else Scenes.Load("Garage");
        Play(3);
        // Bob is served although he is inactive, but he neither wakes nor starts. The services
        // begin between the waking and the starting of the components, so OnStart may rely on
        // begun services while OnWake may not.
        Assert.Equal(
            ["Station made", "Radio made", "Ann has his radio", "Bob has his radio", "Cem has his radio", "Ann wakes", "Cem wakes", "Station begins",
                "Radio begins", "Ann starts", "Cem starts"],
            Told);

        Told.Clear();
        Scenes.Load("Street");
        // Components end first, then the services in the reverse order of their making, so the
        // radio can still use its station while it ends. Bob never woke and therefore tells no
        // end.
        Assert.Equal(["Ann ends", "Cem ends", "Radio ends", "Station ends"], Told);
        Assert.Null(Services.Find<IRadio>());
    }

    [Fact]
    public void Those_who_come_later_are_served_too()
    {
        Services.Install(new Studio());
        Assert.IsType<Radio>(Add("Ann").Radio);
        var room = new SceneObject("Room") { Active = false };
        var (hidden, waiting) = (Add("Bob", room), Add("Cem", room));
        // They may still be being made.
        Add("Dan");
        Assert.Null(hidden.Radio);

        Told.Clear();
        room.Active = true;
        // Both are served before either wakes, so one that wakes may already use its neighbour.
        Assert.Equal(["Bob has his radio", "Cem has his radio", "Bob wakes", "Cem wakes"], Told);
        Assert.Equal("none", waiting.Extra);
        // A component added to an inactive room is served within the next frame, without waiting
        // for the room to be shown.
        room.Active = false;
        var last = Add("Eva", room);
        Play();
        Assert.Same(hidden.Radio, last.Radio);
        // A scene takes its installers once; a second Install is refused.
        Assert.Throws<InvalidOperationException>(() => Services.Install(new Studio()));
    }

    /// <summary>Before it has a place it lies among the things that last.</summary>
    [Fact]
    public void A_widget_has_the_services_of_the_scene_that_shows_it()
    {
        Services.Install(new Studio());
        var canvas = Canvas.Create("canvas");
        // Asking for a service that nobody offers gives null and does not throw.
        Assert.Null(Services.Find<Clockwork>());
        var widget = Kit.New<Listener>("Radio");
        Play(2);
        // Two frames pass and the widget is still without services, so time alone does not serve
        // it; being placed on the canvas does.
        Assert.Null(widget.Radio);
        canvas.Holds(widget);
        Assert.NotNull(widget.Radio);
        // Kit.New was given no name for the listener, hence the leading spaces. The lines about
        // beginning are left out of the comparison.
        Assert.Equal(["Station made", "Radio made", " has his radio", " wakes"], Told.Where(static word => !word.EndsWith("begins")));
    }

    /// <summary>
    /// The garage is filled in the first step, and then 20 more steps report progress from 0 to
    /// 0.95, which leaves time to abandon the loading halfway.
    /// </summary>
    private static IEnumerable MakeSlowly()
    {
        visits++;
        MakeGarage();
        for (var i = 0; i < 20; i++) yield return i / 20f;
    }

    [Fact]
    public void A_scene_left_while_it_was_made_never_had_services()
    {
        visits = 0;
        Scenes.Register("Slow", MakeSlowly);
        Scenes.Register("Garage", MakeGarage);
        Scenes.LoadInBackground("Slow");
        Play(5);
        Scenes.Load("Garage");
        // Thirty frames are more than the 20 steps of the slow scene, so it would show here if its
        // loading still went on.
        Play(30);
        Assert.Equal(1, visits);
        Assert.Single(Told, "Station made");
        Assert.Single(Told, "Radio begins");
        Assert.DoesNotContain("Radio ends", Told);

        // Left in the moment in which it is shown: made, and ended, but never begun.
        Told.Clear();
        Scenes.Load("Garage");
        Scenes.Load("Garage");
        Play();
        // Two radios are made, one per load. The two that end are the one of the garage shown
        // before and that of the first load. Only the radio of the second load lives to begin.
        Assert.Equal((2, 1, 2), (Told.Count(static word => word == "Radio made"), Told.Count(static word => word == "Radio begins"),
            Told.Count(static word => word == "Radio ends")));
    }

    private sealed class Clockwork : Service;

    /// <summary>Installers of the run stay named in the tests that follow, where this one offers nothing.</summary>
    private sealed class ForTheRun : Module
    {
        public static bool HasClock;

        protected override void Load(ContainerBuilder builder)
        {
            if (HasClock) builder.RegisterType<Clockwork>().SingleInstance();
        }
    }

    private sealed class Watcher : Component
    {
        public Clockwork? Clock { get; private set; }
        public void Construct(Clockwork clock) => Clock = clock;
    }

    [Fact]
    public void Services_of_the_run_outlive_its_scenes_and_begin_once()
    {
        ForTheRun.HasClock = true;
        Services.Register(new ForTheRun());
        // Registering the same kind of module twice must not double its services, which the single
        // "Clockwork made" below confirms.
        Services.Register(new ForTheRun());
        Scenes.Register("Garage", static () =>
        {
            // Without modules of its own the scene still gets the services of the run.
            Services.Install();
            new SceneObject("Watcher").Add<Watcher>();
        });
        Scenes.Load("Garage");
        Play();
        var clock = Scenes.First<Watcher>()!.Clock;
        Scenes.Load("Garage");
        Play();
        Assert.Same(clock, Scenes.First<Watcher>()!.Clock);
        Assert.Same(clock, Services.Find<Clockwork>());
        Assert.Equal(["Clockwork made", "Clockwork begins"], Told);
        // Ending the run, and not a change of scene, is what ends its services.
        Loop.Reset();
        Assert.Equal("Clockwork ends", Told[^1]);
    }

    [Fact]
    public void A_missing_service_is_told_with_the_one_who_wants_it()
    {
        // The failure is reported and not thrown, so it has to be announced before it happens. Ann
        // still wakes, only without a radio.
        Expect("Listener on Ann: InvalidOperationException: No installer of the scene \"\" offers IRadio");
        Services.Install();
        Add("Ann");
        Assert.Equal(["Ann wakes"], Told);
    }
}

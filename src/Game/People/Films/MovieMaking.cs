using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Graphics;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match.Bots;
using Orvo.Game.People.Seats;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;

namespace Orvo.Game.People.Films;

/// <summary>
/// Plays several recorded cars together: while the player drives and records one more, or in front of a camera that rides past them.
/// Only the film maker's client has these cars.
/// </summary>
public sealed class MovieMaking : Component, IMovieRecorder
{
    /// <summary>The name of the timeline's output that moves the camera.</summary>
    public const string CameraOutput = "TREC";

    // The number by which Tarvo_Camera.ChangeCamera knows the view of a fixed camera.
    private const int FixedView = 3;

    private readonly List<PuppetMaster> cast = [];
    // The cars that still drive in the film, which ends with the last of them. A car that is played on its own is not among them.
    private readonly List<PuppetMaster> playing = [];
    private TrackCamera camera = null!;
    private int? viewBefore;

    /// <summary>Every car has ended its run, or the film was stopped.</summary>
    public event Action? Ended;

    /// <summary>None until somebody makes a film.</summary>
    public static MovieMaking? Instance => Current<IMovieRecorder>.It as MovieMaking;

    public bool IsPlaying => playing.Count > 0;

    /// <summary>Runs while the film's camera shows the cars, for as long as the longest run. Whatever else moves in the film can be added.</summary>
    public Timeline PlayTimeLainTrack { get; private set; } = null!;

    public static MovieMaking Begin() => Instance ?? new SceneObject("Films").Add<MovieMaking>();

    /// <summary>Brings one of the player's cars, as it is tuned, to the start of a run.</summary>
    /// <exception cref="BackendException">Its tuning did not come.</exception>
    public async Task CreateCar(CarInfo own, Save run)
    {
        var park = CarPark.Now;
        if (!park.Tuning.ContainsKey(own.carId)) park.Keep(own.carId, await ServerApi.Cars.Tuning.GetCarTuning(own.carId).Needed());
        if (IsDestroyed) return;
        var start = run.Transforms[0];
        var car = DrivenCar.Build(CarLook.Own(own), start.Position);
        car.RigidBody.Place(start.Position, start.Rotation);
        // The seats need a view. As it has no number, it belongs to no player, and nothing is sent.
        car.Object.Add<NetworkView>();
        ICarFitting seats = car.Object.Add<PassengerPlacement>();
        seats.Init(car.Object.Get<CarSkin>()!);
        car.Object.Add<BotDriver>();
        Add(car, run);
    }

    /// <summary>Adds a car to the film with the run that it will repeat. Until then it stands with its brakes on.</summary>
    public PuppetMaster Add(Tarvo_CarControllerV3 car, Save run)
    {
        car.externalController = true;
        Park(car);
        var master = car.Object.GetOrAdd<PuppetMaster>();
        master.Take(run);
        master.PlayEnded += () =>
        {
            Park(car);
            if (playing.Remove(master) && playing.Count == 0) End();
        };
        cast.Add(master);
        return master;
    }

    /// <summary>Adds a place to the end of the camera's way.</summary>
    public void AddCameraPlace(Vector3 place) => camera.Track = [.. camera.Track, place];

    /// <summary>All cars begin their runs together.</summary>
    /// <param name="isShown">Whether the film's camera shows them; else the player goes on driving and keeps his own view.</param>
    /// <returns>Whether there is any car to play.</returns>
    public bool JointPlay(bool isShown)
    {
        JointStop();
        cast.RemoveAll(static master => master.IsDestroyed);
        foreach (var master in cast)
        {
            master.Play();
            if (master.mode == PuppetMaster.Mode.Play) playing.Add(master);
        }
        if (playing.Count == 0) return false;
        if (!isShown) return true;
        PlayTimeLainTrack.Length = playing.Max(static master => master.save.Inputs.Count) * Clock.PhysicsStep;
        if (camera.Track.Count > 0) TakeCamera(playing[0].Object.Get<Tarvo_CarControllerV3>()!);
        PlayTimeLainTrack.Play();
        return true;
    }

    public void JointStop()
    {
        if (!IsPlaying) return;
        var stopped = playing.ToArray();
        playing.Clear();
        foreach (var master in stopped) master.Alive()?.Stop();
        End();
    }

    protected override void OnWake()
    {
        Current<IMovieRecorder>.It = this;
        // Its priority is higher than that of all the driver's cameras.
        camera = new SceneObject("Camera", Object).Add<TrackCamera>(static made => (made.Priority, made.Far, made.FieldOfView) = (20, 1500, 45)).LiesOverRoad(leavesKeys: true);
        camera.Object.Active = false;
        PlayTimeLainTrack = Object.Add<Timeline>();
        PlayTimeLainTrack.Add(CameraOutput, (thing, time) => thing.Get<TrackCamera>()?.Position = camera.Length * time / PlayTimeLainTrack.Length);
        PlayTimeLainTrack.Bind(CameraOutput, camera.Object);
    }

    // The film's cars are destroyed with the same scene and need not be stopped.
    protected override void OnDestroyed() => playing.Clear();

    private static void Park(Tarvo_CarControllerV3 car)
    {
        (car.gasInput, car.steerInput, car.boostInput) = (0, 0, 0);
        (car.brakeInput, car.handbrakeInput) = (1, 1);
    }

    /// <param name="hero">The car that the camera looks at.</param>
    private void TakeCamera(Tarvo_CarControllerV3 hero)
    {
        viewBefore = Tarvo_Camera.Instance?.View;
        Tarvo_Camera.Instance?.ChangeCamera(FixedView);
        camera.LookAt = hero.TPCameraAnchor;
        camera.Object.Active = true;
    }

    private void End()
    {
        PlayTimeLainTrack.Stop();
        if (camera.Alive() is { Object.Active: true })
        {
            camera.Object.Active = false;
            if (viewBefore is { } view) Tarvo_Camera.Instance?.ChangeCamera(view);
        }
        Ended?.Invoke();
    }
}

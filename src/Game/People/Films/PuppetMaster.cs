using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.People.Movement;
using Orvo.Game.Widgets;
using Orvo.Online.Backend;

namespace Orvo.Game.People.Films;

/// <summary>
/// Films a car and its avatar, keeps the run in a file, and lets both repeat it. For makers of films: a play script says
/// <c>film record</c>, <c>film stop</c>, <c>film save NAME</c> and <c>film play NAME</c>. For more cars in one film it says <c>film cast NAME</c>
/// for each, with the number of the player's car if it is not the present one; <c>film camera X Y Z</c> for every place that the camera rides
/// past, or without numbers for where it stands; and <c>film action</c>. While a run is recorded the others play theirs.
/// </summary>
public sealed class PuppetMaster : Component
{
    public enum Mode { Neutral, Play, Record }

    private const string Ending = ".gui";

    private Tarvo_CarControllerV3 car = null!;
    private BotInputPlayer? player;
    private CharacterReplay? actor;
    private Component[] recorders = [];
    private bool wasExternal;

    /// <summary>What became of a run, in words.</summary>
    public event Action<string>? Told;

    /// <summary>The car has stopped repeating its run, at the end or before.</summary>
    public event Action? PlayEnded;

    public Mode mode { get; private set; }

    /// <summary>The run in memory: the last one recorded or loaded.</summary>
    public Save save { get; private set; } = new();

    /// <summary>The avatar that is recorded and played together with the car; null for the car alone.</summary>
    public LerpCharacter? character { get; set; }

    public static string Folder => Path.Combine(Store.Folder ?? Path.GetTempPath(), "films");

    internal static void AddCommands() => PlayCommands.Add("film", static async command =>
    {
        if (await command.Need(static () => MatchCarSpawner.Instance?.PlayerCarController.Alive(), "car to film") is not { } own) return;
        var master = own.Object.Get<PuppetMaster>() ?? own.Object.Add<PuppetMaster>(static made => made.Told += static words => AnimationManager.instance?.ShowPopUpMessage(words));
        master.character = MatchPeople.Instance?.Player is { IsInitialized: true } driver ? driver : null;
        switch (command.Text(0))
        {
            case "record":
                master.Record();
                MovieMaking.Instance?.JointPlay(isShown: false);
                break;
            case "stop":
                master.Stop();
                MovieMaking.Instance?.JointStop();
                break;
            case "save":
                if (master.save.Transforms.Count == 0) command.Fail("nothing was recorded");
                else if (!master.SaveGame(command.Text(1))) command.Fail("it can't be kept under that name");
                break;
            case "play":
                if (!master.LoadGamePlay(Path.Combine(Folder, command.Text(1) + Ending))) command.Fail("there is no such run");
                break;
            case "cast":
                var cars = CarPark.Now.Cars;
                var index = command.Count > 2 ? (int)command.Number(2) - 1 : CarPark.Now.CurrentIndex;
                if (index < 0 || index >= cars.Count) command.Fail("the player has no such car");
                else if (master.Read(Path.Combine(Folder, command.Text(1) + Ending)) is not { Transforms.Count: > 0 } run) command.Fail("there is no such run");
                else
                {
                    try
                    {
                        await MovieMaking.Begin().CreateCar(cars.GetAt(index).Value, run);
                    }
                    catch (BackendException fault)
                    {
                        command.Fail($"the car's tuning did not come: {fault.Message}");
                    }
                }
                break;
            case "camera":
                MovieMaking.Begin().AddCameraPlace(command.Count > 1 ? new Vector3(command.Number(1), command.Number(2), command.Number(3))
                    : Tarvo_Camera.Instance!.thisCam.Transform.Position);
                break;
            case "action":
                if (MovieMaking.Instance?.JointPlay(isShown: true) != true) command.Fail("no car takes part");
                break;
            default:
                command.Fail("a film is recorded, stopped, saved, played, cast, given a camera or set in action");
                break;
        }
    });

    /// <summary>Begins a new run, whatever was played or recorded before.</summary>
    public void Record()
    {
        Stop();
        mode = Mode.Record;
        var recorder = Object.Add<BotInputRecorder>();
        save = recorder.Recording;
        recorders = character.Alive() is { } filmed ? [recorder, filmed.Object.Add<CharacterRecorder>(made => made.Recording = save)] : [recorder];
    }

    public void Play()
    {
        Stop();
        if (save.Transforms.Count == 0) return;
        mode = Mode.Play;
        wasExternal = car.externalController;
        car.RigidBody.Place(save.Transforms[0].Position, save.Transforms[0].Rotation);
        player ??= Object.GetOrAdd<BotInputPlayer>();
        player.KeepsPath = true;
        player.ReplayCompleted += OnEnded;
        player.SetInputSave(save);
        player.Play();
        if ((character.Alive()?.Object ?? Object.Get<BotDriver>()?.Actor?.Object) is { } filmed) (actor = filmed.GetOrAdd<CharacterReplay>()).Play(save);
    }

    /// <summary>Ends the recording or the replay. The run stays in memory, and the player drives again.</summary>
    public void Stop()
    {
        var last = mode;
        mode = Mode.Neutral;
        foreach (var recorder in recorders) recorder.Destroy();
        recorders = [];
        if (last != Mode.Play) return;
        player!.ReplayCompleted -= OnEnded;
        player.Stop();
        actor.Alive()?.Stop();
        car.externalController = wasExternal;
        PlayEnded?.Invoke();
    }

    /// <summary>Replaces the run in memory by another one, to be played.</summary>
    public void Take(Save run)
    {
        Stop();
        save = run;
    }

    /// <param name="fileName">Without folder and ending.</param>
    /// <returns>Whether it is kept now.</returns>
    public bool SaveGame(string fileName)
    {
        if (fileName.Length == 0 || fileName != Path.GetFileName(fileName))
        {
            Tell("filmNoName");
            return false;
        }
        try
        {
            Directory.CreateDirectory(Folder);
            File.WriteAllBytes(Path.Combine(Folder, fileName + Ending), save.Write());
            Tell("filmSaved");
            return true;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Tell("filmNotSaved", fault);
            return false;
        }
    }

    /// <summary>Plays a file; one that cannot be read changes nothing.</summary>
    /// <returns>Whether it plays.</returns>
    public bool LoadGamePlay(string filePath)
    {
        if (Read(filePath) is not { } loaded) return false;
        Take(loaded);
        Play();
        return mode == Mode.Play;
    }

    /// <summary>Reads a run from a file. If that fails, the player is told why, and the answer is null.</summary>
    private Save? Read(string filePath)
    {
        try
        {
            return Save.Load(filePath);
        }
        catch (InvalidDataException fault)
        {
            Tell("filmDamaged", fault);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Tell("filmMissing", fault);
        }
        return null;
    }

    protected override void OnWake() => car = Object.Get<Tarvo_CarControllerV3>()!;

    protected override void OnDestroyed() => Stop();

    private void OnEnded()
    {
        Stop();
        Tell("filmEnded");
    }

    private void Tell(string key, Exception? fault = null)
    {
        if (fault is not null) Log.Info($"A film: {fault.Message}");
        Told?.Invoke(LocalizationService.Instance.GetTextByKey(key));
    }
}

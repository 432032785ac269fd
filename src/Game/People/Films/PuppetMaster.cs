using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Bots;
using Orvo.Game.People.Movement;
using Orvo.Game.Widgets;

namespace Orvo.Game.People.Films;

/// <summary>
/// Films a car and whoever belongs to it, keeps the run in a file, and lets both repeat it. For makers of films: a play script says
/// <c>film record</c>, <c>film stop</c>, <c>film save NAME</c> and <c>film play NAME</c>.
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

    public Mode mode { get; private set; }

    /// <summary>The run in memory: the last one recorded or loaded.</summary>
    public Save save { get; private set; } = new();

    /// <summary>Is filmed with the car; none for the car alone.</summary>
    public LerpCharacter? character { get; set; }

    public static string Folder => Path.Combine(Store.Folder ?? Path.GetTempPath(), "films");

    internal static void AddCommands() => PlayCommands.Add("film", static command =>
    {
        if (MatchCarSpawner.Instance?.PlayerCarController.Alive() is not { } own)
        {
            command.Fail("there is no car to film");
            return;
        }
        var master = own.Object.Get<PuppetMaster>() ?? own.Object.Add<PuppetMaster>(static made => made.Told += static words => AnimationManager.instance?.ShowPopUpMessage(words));
        master.character = MatchPeople.Instance?.Player is { IsInitialized: true } driver ? driver : null;
        switch (command.Text(0))
        {
            case "record":
                master.Record();
                break;
            case "stop":
                master.Stop();
                break;
            case "save":
                master.SaveGame(command.Text(1));
                break;
            case "play":
                master.LoadGamePlay(Path.Combine(Folder, command.Text(1) + Ending));
                break;
            default:
                command.Fail("a film is recorded, stopped, saved or played");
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
        if (character.Alive() is { } filmed) (actor = filmed.Object.GetOrAdd<CharacterReplay>()).Play(save);
    }

    /// <summary>Ends what goes on. The run stays in memory, and the player drives again.</summary>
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
    }

    /// <param name="fileName">Without folder and ending.</param>
    public void SaveGame(string fileName)
    {
        if (fileName.Length == 0 || fileName != Path.GetFileName(fileName))
        {
            Tell("filmNoName");
            return;
        }
        try
        {
            Directory.CreateDirectory(Folder);
            File.WriteAllBytes(Path.Combine(Folder, fileName + Ending), save.Write());
            Tell("filmSaved");
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Tell("filmNotSaved", fault);
        }
    }

    /// <summary>Plays a file; one that cannot be read changes nothing.</summary>
    public void LoadGamePlay(string filePath)
    {
        try
        {
            var loaded = Save.Load(filePath);
            Stop();
            save = loaded;
            Play();
        }
        catch (InvalidDataException fault)
        {
            Tell("filmDamaged", fault);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Tell("filmMissing", fault);
        }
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

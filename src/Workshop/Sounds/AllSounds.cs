/*
 * Connects the game's sounds to the asset system and the sound player. Register adds the folders
 * from which clips are requested by name, and hands over ReadBook, which puts together the mixer
 * and the events. Make turns a name into a clip: engines, cabins and songs are built from data,
 * the rest by the functions in Recipes. Make and ReadBook share the engine list, which is read
 * from its file on first use.
 */
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Widgets.Sounds;
using Orvo.Workshop.Sounds.Engines;
using Orvo.Workshop.Sounds.Recipes;
using Orvo.Workshop.Sounds.Songs;

namespace Orvo.Workshop.Sounds;

/// <summary>Every sound of the game: clips made by code, events and the mixer described in content/sounds.</summary>
public static class AllSounds
{
    private const string Folder = "sounds";

    private static readonly Lazy<Dictionary<string, EngineSpec>> Engines = new(() => DataFile.Read<Dictionary<string, EngineSpec>>(Folder + "/engines.json"));

    /// <summary>
    /// Names must be unique across these lists: a duplicate throws while the class is initialised,
    /// and no sound can be registered. The functions run only when Make is asked for their clip.
    /// </summary>
    private static readonly Dictionary<string, Func<SoundClip>> Recipes = new(
    [
        .. InterfaceSounds.Recipes,
        .. CarSounds.Recipes,
        .. TyreSounds.Recipes,
        .. CrashSounds.Recipes,
        .. FootstepSounds.Recipes,
        .. AmbienceSounds.Recipes,
        .. GarageSounds.Recipes,
        .. PartySounds.Recipes,
        .. GameSounds.Recipes,
        .. DollSounds.Recipes,
        .. SkillsSounds.Recipes,
        .. MachineSounds.Recipes,
        .. PlaceSounds.Recipes,
        .. SeasonSounds.Recipes,
        .. SnowfallSounds.Recipes,
        .. StreetSounds.Recipes,
    ]);

    public static void Register()
    {
        // Only the recipes are listed; engines, cabins and places can still be requested by name.
        Assets.AddFolder(Sound.ClipFolder, Make, () => Recipes.Keys);
        // Songs get a folder of their own, whose names lack the "Music/" that Make expects, so it
        // is put in front here.
        Assets.AddFolder(Sound.ClipFolder + "Music", song => Make("Music/" + song), () => Files("music").Select(Path.GetFileNameWithoutExtension)!);
        Assets.Add("OrvoAudio", () => Sound.Mixer);
        Sound.Use(ReadBook);
        // Removed first, so that every sound plays only once, however often this is called.
        Control.Worked -= ControlSounds.Play;
        Control.Worked += ControlSounds.Play;
    }

    /// <summary>
    /// An unknown car or song falls through to the recipes under its whole name, and gives null if
    /// there is none either. A cabin clip gets a function that loads the engine's clip, rather than
    /// the clip itself.
    /// </summary>
    private static SoundClip? Make(string name)
    {
        var clip = name.Split('/') switch
        {
            ["Engines", var car] when Engines.Value.TryGetValue(car, out var engine) => new EngineClip(engine),
            ["Cabins", var car] when Engines.Value.ContainsKey(car) => new CabinClip(() => Assets.Load<SoundClip>($"{Sound.ClipFolder}Engines/{car}")!),
            ["Music", var song] when Assets.Load<Song>($"{Folder}/music/{song}") is { } score => new SongClip(score),
            // Songs that are played at places on a map are kept apart from the game's own music.
            ["Places", var song] when Assets.Load<Song>($"{Folder}/places/{song}") is { } score => new SongClip(score),
            _ => Recipes.TryGetValue(name, out var recipe) ? recipe() : null,
        };
        if (clip is not null) clip.Name = name;
        return clip;
    }

    /// <summary>
    /// Sorted because the file system promises no order; ordinal comparison keeps it independent of
    /// the computer's language.
    /// </summary>
    private static IEnumerable<string> Files(string folder) =>
        Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, Folder, folder), "*.json").Order(StringComparer.Ordinal);

    private static SoundBook ReadBook()
    {
        var book = new SoundBook { Mixer = DataFile.Read<MixerPlan>(Folder + "/mixer.json") };
        foreach (var bank in Files("banks"))
            book.Add(Path.GetFileNameWithoutExtension(bank), (Dictionary<string, SoundEvent>)DataFile.Read(bank, typeof(Dictionary<string, SoundEvent>))!);

        // Every car has the same events around an engine of its own.
        var file = Path.Combine(ContentFolder.Path, Folder, "car.json");
        var template = File.ReadAllText(file);
        foreach (var (car, engine) in Engines.Value)
        {
            // Replaced in the text before parsing, so that the car's name gets into the keys as
            // well as the values.
            var events = DataFile.Parse<Dictionary<string, SoundEvent>>(file, template.Replace("{car}", car));
            // A car without a turbo has nothing to blow off. The key must match the template's
            // spelling, since Remove ignores a missing key silently.
            if (engine.Turbo is null) events.Remove($"event:/Cars/{car}/BlowOff");
            book.Add("Cars/" + car, events);
        }
        return book;
    }
}

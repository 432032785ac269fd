/*
 * Gathers the sound names from the settings, the season's configs and the sound manager, and
 * checks them against the registered sounds, clips and banks. Names are found by reflection, so a
 * new text field in one of these objects is checked without a change here.
 */
using System.Reflection;
using Orvo.Engine.Audio;
using Orvo.Game.Data;
using Orvo.Game.Widgets.Sounds;
using Orvo.Workshop.Sounds;

namespace Orvo.Tests.Workshop.Settings;

public class SettingsSoundTests
{
    public SettingsSoundTests() => AllSounds.Register();

    /// <summary>
    /// Reads the object's own string fields, private ones too, but does not go into nested objects;
    /// those have to be listed by the caller. Null becomes an empty text, which the checks pass
    /// over.
    /// </summary>
    private static IEnumerable<string> TextsOf(object thing) =>
        thing.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).Where(field => field.FieldType == typeof(string))
            .Select(field => (string?)field.GetValue(thing) ?? "");

    [Fact]
    public void Every_sound_that_the_settings_name_exists()
    {
        var (settings, season) = (OrvoSettings.Instance, EventActivitiesConfig.Instance);
        object[] withSounds = [settings, settings.EventViewConfig, new SoundManager(), season.brownBallMiniGameConfig, season.sandyCastleMiniGameConfig,
            season.assembleCocktail2Config, season.zombieModeConfig.Audio];
        var named = withSounds.SelectMany(TextsOf)
            .Concat(settings.musics.Select(music => music.eventReference)).Concat(settings.musicsForGameType.Select(music => music.eventReference))
            .Concat(settings.musics.SelectMany(music => music.concreteScenesEventReferences).Select(music => music.Value)).Distinct()
                .ToList();
        Assert.DoesNotContain(named, name => name.StartsWith("event:/") && !Sound.Exists(name));
        // A name with a slash that is no event is taken for a clip's path; a text without a slash
        // is not checked at all.
        Assert.DoesNotContain(named, name => name.Contains('/') && !name.StartsWith("event:/") && Assets.LoadIfAny<SoundClip>(Sound.ClipFolder + name) is null);
        // Every bank that the settings or the season name must be registered; what Except leaves
        // over is missing.
        Assert.Empty(settings._soundBanksData.SelectMany(bank => bank.banksPath).Append(season.activitiesBank).Except(Sound.Banks.Keys));
        Assert.All(season.miniGames.Keys, map => Assert.Contains("Games", settings.GetBankPath(map.ToString())));
        var maps = Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "maps"), "*.json").Select(Path.GetFileNameWithoutExtension);
        Assert.All(maps, map => Assert.True(Sound.Exists(settings.ambienceOfMaps.GetValueOrDefault(map!)), $"{map} is mute."));
        Assert.All(settings.musicBankKey.Append(settings.masterBankKey), key => Assert.NotEmpty(settings.GetBankPath(key)));
    }
}

/*
 * Checks that the pictures, colours and scenes named in the settings and the database exist. The
 * places are registered before each test, since scenes are looked up by name.
 */
using Orvo.Game.Data;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Settings;

/// <summary>
/// Tests of one collection do not run at the same time, which keeps these apart from others that
/// use the main loop.
/// </summary>
[Collection(nameof(MainLoop))]
public class SettingsPictureTests
{
    public SettingsPictureTests() => Orvo.Places.AllPlaces.Register();

    [Fact]
    public void Every_detail_card_has_its_pictures()
    {
        var database = OrvoDatabase.Instance;
        string[] names = [.. database.cardsBgSprite, .. database.cardsInstalledSprite, .. database.cardsItemsSprite, .. database.cardsItemsShadowSprite];
        // There are four rarities and nine kinds of cards.
        Assert.Equal(4 + 4 + 9 + 9, names.Length);
        // One byte other than zero is enough; a wholly blank picture fails.
        Assert.All(names, name => Assert.Contains(Pixels(name), static part => part != 0));
        // A picture must be available again after the unused ones were let go.
        database.UnloadUnusedSprites();
        Assert.NotNull(database.GetSpriteByNameAndType(names[^1], OrvoDatabase.SpriteType.Cards));

        byte[] Pixels(string name) => database.GetSpriteByNameAndType(name, OrvoDatabase.SpriteType.Cards)!.Texture.Pixels!;
    }

    [Fact]
    public void Every_map_and_garage_has_colours_and_none_are_kept_for_a_scene_that_does_not_exist()
    {
        var known = OrvoSettings.Instance.colorsOfScenes;
        // Except leaves the scenes without colours; the next line checks the other direction,
        // colours without a scene.
        Assert.Empty(MapWorkshop.Maps.Append(OrvoSettings.Instance.GarageSceneNameIgnoreRoulette).Append(OrvoSettings.Instance.rouletteSceneName).Except(known.Keys));
        Assert.All(known.Keys, scene => Assert.True(Scenes.Exists(scene), scene));
    }

    [Fact]
    public void Every_scene_that_the_settings_name_can_be_loaded()
    {
        var settings = OrvoSettings.Instance;
        Assert.All([settings.startMenuSceneName, settings.loadingSceneName, settings.rouletteSceneName, settings.GarageSceneNameIgnoreRoulette],
            name => Assert.True(Scenes.Exists(name), name));
    }
}

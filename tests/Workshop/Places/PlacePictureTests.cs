/*
 * Loads pictures by the paths that the game itself builds for places, collection items and modes,
 * and fails where the loader gives null. The paths come from the game's own lists, so a place
 * added there is checked without a change here. The last test points the static MadeThings.Folder
 * at an empty directory and has to put the old one back for whatever runs next.
 */
using Orvo.Engine.Graphics;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.World.Collections;
using Orvo.Workshop;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Places;

public sealed class PlacePictureTests : WholeGame
{
    [Fact]
    public void Every_place_is_loaded_under_a_picture_of_its_own()
    {
        string[] places = [.. MapWorkshop.Maps, OrvoSettings.Instance.GarageSceneNameIgnoreRoulette, OrvoSettings.Instance.rouletteSceneName];
        var pictures = places.Select(static place => Assets.Load<Sprite>("PlacePictures/" + place)).ToHashSet();
        Assert.DoesNotContain(null, pictures);
        // Equal sprites fall together in the set: if two of five places had the same picture, it
        // would hold four and the test would fail.
        Assert.Equal(places.Length, pictures.Count);
    }

    [Fact]
    public void Every_activity_of_a_collection_has_its_picture() =>
        Assert.DoesNotContain(CollectionsManager.Collections.Where(static collection => !collection.groupByMap).SelectMany(static collection => collection.CollectionItems),
            static item => Assets.Load<Sprite>(CollectionConfig.PictureOf(item)) is null);

    /// <summary>A new player who opens a room sees where it leads, though no map has been made yet.</summary>
    [Fact]
    public void Every_choice_for_a_new_room_has_its_picture_before_any_map_is_made()
    {
        var made = MadeThings.Folder;
        MadeThings.Folder = Directory.CreateTempSubdirectory("Nothing made").FullName;
        try
        {
            foreach (var mode in ModePlaces.Offered)
            {
                var card = GameManager.Modes[mode];
                string[] choices =
                [
                    "ModePictures/" + mode,
                    .. ModePlaces.MapsOf(mode).SelectMany(map => card.RoutesOf(map).Select(route => card.PictureOf(map, route))
                        .Append(ModePlaces.PictureOf(map))),
                ];
                var pictures = choices.Select(static choice => (choice, Assets.Load<Sprite>(choice))).ToArray();
                Assert.DoesNotContain(pictures, static picture => picture.Item2 is null);
            }
            Assert.Empty(Directory.EnumerateFileSystemEntries(MadeThings.Folder));
        }
        finally
        {
            // Has to come before the old folder is put back: the property still names the
            // temporary folder here, and afterwards the real one would be deleted.
            Directory.Delete(MadeThings.Folder, recursive: true);
            MadeThings.Folder = made;
        }
    }
}

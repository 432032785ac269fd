/*
 * Checks that the collections agree with the economy settings, the texts and the maps, and that
 * completing one brings its prize. The data test only reads, while the other two sign in, record
 * finds or medals, and give the server time through PlaySeconds or PlayUntil. They look at
 * progress from two sides: CompletedItems for what has been recorded, and IsCompleteFromServer and
 * the wardrobe for what has come back.
 */
using System.Text.Json;
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Tasks;
using Orvo.Game.Tasks.Records;
using Orvo.Game.World.Collections;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.World.Collections;

/// <summary>What belongs together, what completes it, and its prize from the real server.</summary>
public sealed class CollectionTests : SignInWorld
{
    /// <summary>
    /// Gears is completed by finding things on the maps, Drifts by medals in tasks.
    /// </summary>
    private static readonly CollectionConfig Gears = CollectionsManager.GetConfigFromId("Gears")!, Drifts = CollectionsManager.GetConfigFromId("DriftChallenges")!;

    [Fact]
    public void Every_collection_has_a_prize_and_words_and_all_that_it_hides_lies_on_its_map()
    {
        // The economy settings and the game must name the same collections, as an id known to one
        // of them alone fails here.
        Assert.Equal(OrvoSettings.Economy.Collections.Keys.Order(), CollectionsManager.Collections.Select(static collection => collection.Id).Order());
        // Two texts are needed for a collection, such as collectionGears and collectionGears_info.
        Assert.All(CollectionsManager.Collections, static collection =>
            Assert.All(new[] { "", "_info" }, text => Assert.True(LocalizationService.Instance.HasKey($"collection{collection.Id}{text}"))));
        var placed = Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "world"), "gears.json", SearchOption.AllDirectories)
            .SelectMany(static file => ((JsonElement[])DataFile.Read(file, typeof(JsonElement[]))!)
                .Select(thing => (Map: Path.GetFileName(Path.GetDirectoryName(file))!, Name: thing.GetProperty("name").GetString()!))).ToList();
        Assert.All(placed, static thing => Assert.StartsWith(thing.Map + "_", thing.Name));
        // An item that lies on no map could not be found and would keep the collection open for
        // good; a gear outside the collection would count for nothing.
        Assert.Equal(placed.Select(static thing => thing.Name).Order(), Gears.CollectionItems.Select(static item => item.Id).Order());
    }

    [Fact]
    public void The_last_gear_brings_a_prize_that_is_there_at_once_and_after_a_restart()
    {
        SignIn();
        // Touching Instance makes sure that the manager exists before the first gear is collected.
        _ = CollectionsManager.Instance;
        var ids = Gears.CollectionItems.Select(static item => item.Id).ToList();
        // Leaves out the first gear and collects the second twice. Were the repeat counted, the
        // collection would look complete with one gear missing.
        foreach (var id in ids[1..].Append(ids[1])) CollectableItemsHandler.Collect(id);
        // Gives a prize that comes too early the time to show itself.
        PlaySeconds(1);
        Assert.Equal((ids.Count - 1, false, false), (Gears.CompletedItems, Gears.IsCompleteFromServer, IsOwned()));

        CollectableItemsHandler.Collect(ids[0]);
        PlayUntil(IsOwned);
        Assert.True(Gears.IsCompleteFromServer);
        // After the restart the prize has to come from what was stored.
        Restart();
        Assert.True(IsOwned() && Gears.IsCompleteFromServer);

        // The prize is an animation, and its group and id joined by an underscore make the
        // reward's value.
        static bool IsOwned() => Wardrobe.Now.Owned!.AnimationDatas.Exists(static move => $"{move.group}_{move.id}" == Gears.Reward.Value);
    }

    [Fact]
    public void A_prize_that_nobody_sells_is_locked_until_every_item_has_the_medal_or_a_better_one()
    {
        SignIn();
        _ = CollectionsManager.Instance;
        // The cap is a prize too, and is sold.
        Assert.Equal((LockedBy.Collection, null), (Locks.Of("Male_Helmet_1")?.By, Locks.Of("Male_Cap_5")));
        Earn(Medal.Bronze);
        // Bronze is below the medal that is asked for, so the records count for no item.
        Assert.Equal((0, LockedBy.Collection), (Drifts.CompletedItems, Locks.Of("Male_Helmet_1")?.By));
        PlaySeconds(1);
        Assert.False(Drifts.IsCompleteFromServer);
        Earn(Medal.Gold);
        // The count and the lock change as soon as the records are written, before the helmet
        // itself arrives.
        Assert.Equal((Drifts.ItemsCount, null), (Drifts.CompletedItems, Locks.Of("Male_Helmet_1")));
        PlayUntil(static () => Helmets() == 1);
        // A second helmet would be paid out in gold.
        var gold = Purse.Now.Gold;
        // Completes the finished collection once more, which must bring neither a helmet nor gold.
        Earn(Medal.Gold);
        PlaySeconds(1);
        Assert.Equal((1, gold), (Helmets(), Purse.Now.Gold));

        static int Helmets() => Wardrobe.Now.Owned!.maleParts.Count(static part => part is { group: SkinPartGroup.Helmet, id: 1 });

        static void Earn(Medal medal)
        {
            // Writes the same result of 1 for the drift tasks, so that only the medal makes a
            // difference.
            foreach (var drift in StreetTasks.Instance.challenges.Values.Where(static task => task.Name.Contains("_Drift_", StringComparison.Ordinal)))
                RecordsManager.WritePlayerRecordToPrefs(new RecordData(1, "Ann"), drift.TaskRecordsKey, moreIsBetter: true, medal);
        }
    }
}

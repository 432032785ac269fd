/*
 * Compares the table of rim textures with the shop's tuning data, so that no entry names a rim or
 * pattern that cannot be bought there. It also asks for the textures of each rim and expects them
 * in the table's order.
 */
using Orvo.Contract;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;

namespace Orvo.Tests.Game.Car;

public sealed class RimTextureTests : FreshGame
{
    [Fact]
    public void The_table_names_rims_and_patterns_of_the_shop_and_answers_in_its_order()
    {
        var shop = OrvoDatabase.Instance.generalTuning;
        var rims = Names(TunningType.discs);
        // The table writes a pattern as group and item joined by an underscore, so the shop's
        // pairs are joined likewise before comparing.
        var patterns = Names(TunningType.tex).Select(static item => $"{item.Group}_{item.Item}").ToHashSet();
        foreach (var disk in DisksTextureManager.Instance.diskTextures)
        {
            Assert.Contains((disk.groupName, disk.itemName), rims);
            Assert.Subset(patterns, disk.textures.ToHashSet());
            Assert.Equal(disk.textures.Select(texture => new DiskTextureData(disk.groupName, disk.itemName, texture)),
                DisksTextureManager.Instance.GetAvailableTexturesOfDisks(disk.groupName, disk.itemName));
        }
        // A rim that the table does not know gives an empty answer, not an exception.
        Assert.Empty(DisksTextureManager.Instance.GetAvailableTexturesOfDisks("street", "99"));

        HashSet<(string Group, string Item)> Names(TunningType kind) =>
            [.. shop.First(tuning => tuning.tunningType == kind).groups.SelectMany(static group => group.items.Select(item => (group.groupName, item.itemName)))];
    }
}

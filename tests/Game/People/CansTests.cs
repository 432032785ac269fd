/*
 * Collects cans by their ids and asks whether the costume and mask that they open are still
 * locked. Progress is static, so the constructor sets the map's three ids and an empty wardrobe
 * before each test. A part stops being hidden when the cans are complete or when the player owns
 * it.
 */
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People.Fitting;

namespace Orvo.Tests.Game.People;

/// <summary>Cans that are hidden on a map, and the look that they open.</summary>
public sealed class CansTests : FreshGame
{
    private const SkinPartGroup Suit = SkinPartGroup.Costume;

    // The cans' look consists of costume 3 and mask 1, both for men.
    private static bool IsHidden => VororuvCansProgress.IsSkinPartLocked(SkinType.Male, Suit, 3);

    public CansTests()
    {
        Wardrobe.Now.Owned = new CharacterData(new CustomizationPlayerData());
        VororuvCansProgress.SceneCanIds = ["Here_0", "Here_1", "Here_2"];
    }

    [Fact]
    public void The_look_of_the_cans_is_hidden_until_the_last_one_is_found_each_counting_once()
    {
        // Five calls, but just two of the map's three cans: the repeated id, the id from elsewhere
        // and the empty one must not count.
        foreach (var id in new[] { "Here_0", "Here_0", "Elsewhere_1", "Here_1", "" }) VororuvCansProgress.Collect(id);
        Assert.True(VororuvCansProgress.IsCollected("Here_1") && !VororuvCansProgress.IsCollected("Here_2"));
        Assert.True(IsHidden && !VororuvCansProgress.IsSetUnlocked);
        Assert.False(VororuvCansProgress.IsSkinPartLocked(SkinType.Female, Suit, 3) || VororuvCansProgress.IsSkinPartLocked(SkinType.Male, Suit, 2));

        VororuvCansProgress.Collect("Here_2");
        Assert.True(VororuvCansProgress.IsSetUnlocked && !IsHidden);
    }

    [Fact]
    public void A_part_of_the_look_that_the_player_owns_is_not_hidden_and_owning_them_all_unlocks_the_set()
    {
        // Owning the costume frees the costume alone; the mask stays locked until it is owned too.
        Wardrobe.Now.Add("Male_Costume_3");
        Assert.True(!IsHidden && VororuvCansProgress.IsSkinPartLocked(SkinType.Male, SkinPartGroup.Mask, 1));
        Wardrobe.Now.Add("Male_Mask_1");
        Assert.True(VororuvCansProgress.IsSetUnlocked);
    }
}

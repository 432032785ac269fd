/*
 * Checks the texts that clan screens build and the points for overtaking rivals, against the real
 * tables in OrvoSettings. The expected texts are English, so the constructor sets the shared
 * language and Dispose puts the default back after each test. Chat lines that are empty, malformed
 * or lack a usable part must come back from ClanMessage.Read as null, not as an exception.
 */
using Orvo.Contract.Hub;
using Orvo.Contract.Social;
using Orvo.Game.Base;
using Orvo.Game.Clans;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online;

namespace Orvo.Tests.Game.Clans;

/// <summary>What clans are called, and what they earn.</summary>
public sealed class ClanTextTests : IDisposable
{
    public ClanTextTests() => LocalizationService.Instance.Localization = "English";

    public void Dispose() => LocalizationService.Instance.Localization = LocalizationService.DefaultLocalizationName;

    [Theory]
    [InlineData(RankRarity.Empty, 0, "Unranked")]
    [InlineData(RankRarity.Bronze, 0, "Bronze 1")]
    [InlineData(RankRarity.Platinum, 2, "Platinum 3")]
    [InlineData(RankRarity.Top, 0, "Top 5")]
    [InlineData(RankRarity.Top, 2, "Top 1")]
    public void A_rank_tells_its_step_and_the_highest_how_few_stand_there(RankRarity rarity, int index, string title)
    {
        // The index counts from zero and the title from one, so Platinum with index 2 is "Platinum
        // 3". Top runs the other way: its number is the Target in the table plus one, so index 2
        // with Target 0 gives "Top 1".
        Assert.Equal(title, ClanViewConfig.GetRankTitleFormatted(new(rarity, index)));
        // The table of ranks means the same clans.
        if (rarity == RankRarity.Top) Assert.EndsWith($" {OrvoSettings.Economy.Clans.Calendar.Ranks.Single(rank => rank.Rarity == rarity && rank.Index == index).Target + 1}", title);
    }

    [Fact]
    public void A_leader_has_his_mark_and_a_name_opens_no_tag()
    {
        var roles = OrvoSettings.Economy.Clans.RoleConfig;
        SocialServices.Now.Take(OrvoSettings.Economy.Clans.At(OnlineServices.Now));
        Assert.Equal("Mara <sprite=35/>", ClanViewConfig.GetNameWithRole("Mara", roles.LeaderRole));
        // The first "<" becomes a look-alike character, so the name cannot open a tag of its own,
        // while the mark added behind it stays a real one.
        Assert.Equal("\u2039b>Mara <sprite=42/>", ClanViewConfig.GetNameWithRole("<b>Mara", roles.CustomRoles.Single(static role => role.Id == "moderator")));
        Assert.Equal("Mara", ClanViewConfig.GetNameWithRole("Mara", roles.MemberRole));
        Assert.Equal("Season 10", ClanViewConfig.GetSeasonName("season_010"));
    }

    /// <summary>A member with a modified game can write anything into the chat. The others skip it and read on.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    [InlineData("null")]
    [InlineData("[7]")]
    [InlineData("hello")]
    [InlineData("""{"Meta":{"Target":"User"}}""")]
    [InlineData("""{"Meta":null,"Content":"hello"}""")]
    [InlineData("""{"Meta":{"Target":"Smile"},"Content":"hello"}""")]
    [InlineData("""{"Meta":{"Target":"System"},"Content":"{\\"Type\\":0,\\"Payload\\":[\\"bob\\"]}"}""")]
    public void A_chat_text_that_cannot_be_read_is_no_message(string text) =>
        Assert.Null(ClanMessage.Read(new ChannelMessage("1", "clan.foxes", "bob", text, DateTimeOffset.UnixEpoch)));

    /// <summary>
    /// With the table 10, 20, 30 and game mode on, one beaten rival gives 10 x 3 = 30. None gives
    /// 0, and nine are held at the last entry, 30 x 3 = 90. With game mode off the factor is 1, so
    /// one rival gives 10.
    /// </summary>
    [Fact]
    public void Beating_more_rivals_than_the_table_lists_earns_as_much_as_its_last_entry()
    {
        var farm = new ClanActivitiesConfig(3, 1, [10, 20, 30]);
        Assert.Equal([0, 30, 60, 90, 90], new[] { 0, 1, 2, 3, 9 }.Select(beaten => farm.GetScoreByOverTookOtherClans(beaten, isGameMode: true)));
        Assert.Equal(10, farm.GetScoreByOverTookOtherClans(1, isGameMode: false));
    }
}

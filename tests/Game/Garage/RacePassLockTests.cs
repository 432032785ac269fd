using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Widgets;

namespace Orvo.Tests.Game.Garage;

/// <summary>What the race pass gives is not sold; the garage tells how to come by it.</summary>
public sealed class RacePassLockTests : World
{
    private const int Target = 300;

    public RacePassLockTests()
    {
        LocalizationService.Instance.Localization = "English";
        AnimationManager.Create();
        Passes.Now.RacePass = new BattlePassStatus { id = "now" };
        Passes.Now.RacePassSeasons = [Season("now", 0, "Any_vnl_0_1", "Any_vnl_0_2"), Season("next", 1, "Any_vnl_0_3", "Any_vnl_0_4")];
        var screens = UiController.Create();
        Play(1);
        screens.SwitchScreen(ScreenId.Tuning);
    }

    [Theory]
    [InlineData("Any_vnl_0_1", false, Target, true, null)]
    [InlineData("Any_vnl_0_1", false, Target - 1, false, "You need more race-pass points")]
    [InlineData("Any_vnl_0_2", false, 0, true, null)]
    [InlineData("Any_vnl_0_2", true, 0, false, "You need more race-pass points")]
    [InlineData("Any_vnl_0_2", true, Target, true, null)]
    [InlineData("Any_vnl_0_3", true, Target, false, "A prize of another season")]
    public void A_prize_leads_to_the_pass_or_tells_what_is_missing(string item, bool hasPremium, int points, bool opens, string? told)
    {
        Passes.Now.RacePass!.premium = hasPremium;
        Purse.Now[Currency.EP] = points;
        UiController.instance!.Explain(Locks.Of(item)!);
        Play(1);
        Assert.Equal(opens ? ScreenId.RacePass : ScreenId.Tuning, UiController.instance!.currentScreenID);
        if (told is not null) Assert.True(Eyes.See(told));
    }

    [Fact]
    public void What_no_season_gives_is_free_and_leads_nowhere()
    {
        Assert.Null(Locks.Of("Any_vnl_0_9"));
        UiController.instance!.ShowBattlePassDonateOffer("Any_vnl_0_9");
        Assert.Equal(ScreenId.Tuning, UiController.instance!.currentScreenID);
    }

    private static BattlePassSeason Season(string id, int number, string free, string premium) => new()
    {
        id = id,
        freeAwards = [new() { type = BattlePassAwardType.SL, value = "100" }, new() { type = BattlePassAwardType.Item, value = free }],
        premiumAwards = [new() { type = BattlePassAwardType.SL, value = "100" }, new() { type = BattlePassAwardType.Item, value = premium }],
        targetEP = [100, Target],
        startDate = IsoDate.Write(DateTime.UtcNow.AddDays(30 * number - 1)),
        endDate = IsoDate.Write(DateTime.UtcNow.AddDays(30 * number + 29)),
    };
}

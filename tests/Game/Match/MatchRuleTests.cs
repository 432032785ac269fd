/*
 * Calls the rules of a match as plain functions, with small settings made on the spot, and
 * compares exact results. Awards come from a table entry by place, multiplied by factors for
 * players, route and VIP, and which factors count differs by currency. Times are written in two
 * ways: a running clock cuts off what lies below its last digit, while a result is rounded up, so
 * 39.04 s reads 0:39.1 and not like the 39 s of gold. Touches, bot lines and boosters are decided
 * from the values passed in, and the dealing of lines gets a seeded Random.
 */
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.SkillsTests;

namespace Orvo.Tests.Game.Match;

/// <summary>What a match pays, how times are written, and what a touch between two cars does.</summary>
public class MatchRuleTests
{
    /// <summary>
    /// A limit belongs to the better medal: 90 s is still bronze, and 90.01 s is nothing.
    /// </summary>
    [Theory]
    [InlineData(60, Medal.Gold)]
    [InlineData(75, Medal.Silver)]
    [InlineData(90, Medal.Bronze)]
    [InlineData(90.01f, Medal.None)]
    public void Medals_go_by_time(float time, Medal medal) =>
        Assert.Equal(medal, Medals.For(time, new PathConfigData { goldMedalTime = 60, silverMedalTime = 75, bronzeMedalTime = 90 }));

    /// <summary>
    /// A player alone gets the share of 0.5, and each further one in these rows adds a tenth of the
    /// full 1000: four get 0.5 + 3 × 0.1 = 0.8, six the whole, eight 1.2. The length multiplies
    /// that, so six players on a route of 1.5 bring 1500.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 500)]
    [InlineData(4, 1, 800)]
    [InlineData(6, 1, 1000)]
    [InlineData(8, 1, 1200)]
    [InlineData(6, 1.5f, 1500)]
    public void The_winner_gets_silver_by_the_number_of_players_and_the_length_of_the_route(int people, float length, int silver) => Assert.Equal(silver,
        MatchAward.For(GameManager.Modes[GameType.Race], 0, people, length, vip: 1, new OrvoSettings { awardsForRace = [1000], shareOfAwardAlone = 0.5f }).Silver);

    /// <summary>
    /// VIP raises case points only: 10 × 1.5 = 15, while 8 and 6 stay. A length of 0.25 would leave
    /// a quarter of a point from 1, and the result is lifted to 1.
    /// </summary>
    [Theory]
    [InlineData(Medal.Gold, 1, 1, "10 8 6")]
    [InlineData(Medal.Gold, 1, 1.5f, "15 8 6")]
    [InlineData(Medal.Bronze, 0.25f, 1, "1 1 1")]
    public void A_medal_is_worth_more_on_a_long_route_and_never_nothing(Medal medal, float length, float vip, string worth)
    {
        var settings = new OrvoSettings { goldMedalAward = 10, goldMedalEPReward = 8, goldMedalSPReward = 6, bronzeMedalAward = 1, bronzeMedalEPReward = 1, bronzeMedalSPReward = 1 };
        var award = MatchAward.ForMedal(GameManager.Modes[GameType.Race], medal, length, vip, settings);
        Assert.Equal(worth, $"{award.CasePoints} {award.PassPoints} {award.SpecialPoints}");
    }

    // A place beyond the tables is worth as much as the last in them.
    [Theory]
    [InlineData(GameType.SkillsTest, 0, 10, 1.5f, 1, 1500, 15, 15, 15)]
    [InlineData(GameType.Race, 0, 6, 1, 1.5f, 1500, 15, 10, 10)]
    [InlineData(GameType.Race, 9, 6, 1, 1, 500, 5, 5, 5)]
    [InlineData(GameType.Event, 0, 6, 1, 1, 2000, 0, 0, 0)]
    public void A_place_brings_all_four_currencies(GameType mode, int place, int players, float route, float vip, int silver, int casePoints, int pass,
        int special)
    {
        // One array serves all three kinds of points, so where they differ in a row, the factors
        // made the difference and not the tables. With a VIP factor of 1.5 the first place in a
        // race gets 15 case points but 10 of the others. The event reads its silver from a table
        // of its own and pays no points, although these are filled.
        int[] points = [10, 5];
        var settings = new OrvoSettings
        {
            awardsForRace = [1000, 500],
            awardsCPForRace = points,
            awardsEPForRace = points,
            awardsSPForRace = points,
            awardsForRaceEventMode = [2000],
        };
        Assert.Equal(new MatchAward(silver, casePoints, pass, special), MatchAward.For(GameManager.Modes[mode], place, players, route, vip, settings));
    }

    /// <summary>
    /// The amounts stand in the order SL, SP, EP and no currency. The factor reaches SL and the
    /// reward without a currency, and leaves SP and EP at 100.
    /// </summary>
    [Fact]
    public void Vip_players_get_more_of_a_tasks_reward_but_no_more_points() => Assert.Equal([150, 100, 100, 150],
        new Currency?[] { Currency.SL, Currency.SP, Currency.EP, null }.Select(static kind => new TaskReward(kind, 100).AmountFor(1.5f)));

    /// <summary>
    /// Tenths are cut off, not rounded: 75.36 gives 15.3. From 3540 s, here 59 minutes, the text
    /// already has hours and drops the tenths even when they are asked for. The sign of a negative
    /// time stands before the minutes.
    /// </summary>
    [Theory]
    [InlineData(75.36f, true, "1:15.3")]
    [InlineData(75.36f, false, "1:15")]
    [InlineData(-5, false, "-0:05")]
    [InlineData(3540, true, "0:59:00")]
    [InlineData(3600, false, "1:00:00")]
    public void Times_read_like_a_clock(float time, bool decimals, string text) => Assert.Equal(text, UIObject.NiceTime(time, decimals));

    /// <summary>Gold is for 39 s.</summary>
    [Theory]
    [InlineData(39, "0:39.0")]
    [InlineData(39.04f, "0:39.1")]
    [InlineData(99.1f, "1:39.1")]
    [InlineData(59.99f, "1:00.0")]
    public void A_result_that_has_missed_a_medal_does_not_read_like_its_time(float time, string text) => Assert.Equal(text, UIObject.ResultTime(time));

    /// <summary>
    /// A best of 0 means that there is no earlier run, so the plain time is shown. Otherwise the
    /// text is time minus best: 22.4 − 21 is a red +1.4, 22.4 − 30 a green −7.6. A difference of
    /// −0.02 rounds to 0.0 and loses its sign but stays green. The minus here is the typographic
    /// one, not a hyphen.
    /// </summary>
    [Theory]
    [InlineData(22.44f, 0, "0:22.4")]
    [InlineData(22.4f, 21, "<color=#FF4B5C>+1.4</color>")]
    [InlineData(22.4f, 30, "<color=#35C989>−7.6</color>")]
    [InlineData(22.4f, 22.42f, "<color=#35C989>0.0</color>")]
    public void A_zone_tells_how_far_the_player_is_ahead_of_his_best_run(float time, float best, string text) => Assert.Equal(text, SkillsTest.Split(time, best));

    /// <summary>
    /// The holder is seen from the local player: "me", "other" for the car touched, or "third" for
    /// somebody else. A fist gives the bomb to the other car when a third player holds it, and
    /// gears come loose only with both a fist and gears in the other car.
    /// </summary>
    [Theory]
    [InlineData(GameType.Crown, "other", "", Passed.Crown)]
    [InlineData(GameType.Crown, "other", "waits", Passed.Nothing)]
    [InlineData(GameType.Crown, "other", "safe", Passed.Nothing)]
    [InlineData(GameType.Crown, "me", "fist", Passed.Nothing)]
    [InlineData(GameType.Bomb, "me", "", Passed.Bomb)]
    [InlineData(GameType.Bomb, "me", "safe", Passed.Nothing)]
    [InlineData(GameType.Bomb, "other", "fist", Passed.Nothing)]
    [InlineData(GameType.Bomb, "third", "", Passed.Nothing)]
    [InlineData(GameType.Bomb, "third", "fist", Passed.Bomb)]
    [InlineData(GameType.Hunt, "me", "", Passed.Hunt)]
    [InlineData(GameType.Hunt, "me", "mate fist gears", Passed.Nothing)]
    [InlineData(GameType.Hunt, "third", "gears", Passed.Nothing)]
    [InlineData(GameType.Hunt, "third", "fist", Passed.Nothing)]
    [InlineData(GameType.Hunt, "third", "fist gears", Passed.Gears)]
    [InlineData(GameType.Hunt, "other", "fist gears", Passed.Nothing)]
    public void A_touch_passes_on_what_the_mode_plays_with(GameType mode, string holder, string state, object passed)
    {
        // A "third" holder leaves both flags false. The state is searched for parts of text, so no
        // word in it may contain another.
        var touch = new Touching(holder == "me", holder == "other")
        {
            IsOtherSafe = state.Contains("safe"),
            HasFist = state.Contains("fist"),
            WaitsForCrown = state.Contains("waits"),
            IsTeammate = state.Contains("mate"),
            OtherHasGears = state.Contains("gears"),
        };
        Assert.Equal(passed, mode switch { GameType.Crown => Crown.By(touch), GameType.Bomb => Bomb.By(touch), _ => Hunt.By(touch) });
    }

    [Fact]
    public void Every_bot_gets_a_line_and_the_first_is_the_players()
    {
        List<AIPath> paths = [new() { pathTypeId = 0, botsCount = 1 }, new() { pathTypeId = 1, botsCount = 2 }];
        var dealt = GameMode.DealPaths(paths, 4, new Random(1));
        Assert.Equal(0, dealt[0]);
        Assert.Equal(2, dealt.Count(static path => path == 1));
        Assert.Equal([0], GameMode.DealPaths(paths, 1, new Random(1)));
    }

    [Fact]
    public void A_spot_whose_chances_end_below_one_may_stay_empty()
    {
        // The weights add up as they are passed: Nitro covers rolls up to 0.3, Fist up to 0.6, and
        // 0.61 lies beyond both and gives null.
        BoosterChance.Chance[] chances = [new() { weight = 0.3f, booster = Booster.BoosterType.Nitro },
            new() { weight = 0.3f, booster = Booster.BoosterType.Fist }];
        Assert.Equal(Booster.BoosterType.Nitro, GameMode.Pick(chances, 0.29f)!.booster);
        Assert.Equal(Booster.BoosterType.Fist, GameMode.Pick(chances, 0.59f)!.booster);
        Assert.Null(GameMode.Pick(chances, 0.61f));
    }
}

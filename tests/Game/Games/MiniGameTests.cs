/*
 * Tries the rules of the mini games as plain calculations: players, dice and moments are handed in
 * as numbers and the answer is compared. The football and sand models answer a change with a new
 * state, so those tests carry the latest state from step to step and depend on the order of their
 * calls. Sand, medals and cocktails take their limits from EventActivitiesConfig.Instance, so a
 * change of those settings can alter the results here.
 */
using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games;
using Orvo.Game.Games.Balls;
using Orvo.Game.Games.Castles;
using Orvo.Game.Games.Dishes;
using Orvo.Game.Games.Football;
using Orvo.Game.Games.Ghosts;
using Orvo.Game.Games.Laps;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Games.Zombies;
using Orvo.Game.Match;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Tests.Game.Games;

/// <summary>The rules of the mini games, tried without a match.</summary>
public sealed class MiniGameTests
{
    [Theory]
    [InlineData(2, "0 1")]
    [InlineData(3, "0 2 1")]
    [InlineData(4, "0 2 1 3")]
    [InlineData(6, "0 3 1 4 2 5")]
    public void Players_join_both_sides_in_turn(int seats, string places)
    {
        var dealt = GameManager.Modes[GameType.Event].DealPlaces(seats).ToArray();
        Assert.Equal(places, string.Join(' ', dealt));
        // With six seats the pairs are 0 and 3, 1 and 4, 2 and 5, and the two of a pair must be
        // opponents, so the sides stay level while the room fills. With an odd number the last
        // place has no partner and is left out.
        Assert.All(dealt.Chunk(2).Where(static pair => pair.Length == 2), pair =>
            Assert.NotEqual(BaseMiniGame.GetTeamByStartPlace(pair[0], seats), BaseMiniGame.GetTeamByStartPlace(pair[1], seats)));
        // Each stands alone, on his own side of the pitch.
        const int Starts = 6;
        var stands = dealt.Select(place => BaseMiniGame.StartOf(place, seats, Starts)).ToArray();
        Assert.Equal(seats, stands.Distinct().Count());
        // Start points 0 to 2 belong to side 0 and 3 to 5 to side 1, so the index divided by 3
        // gives the side.
        Assert.All(dealt.Zip(stands), stand => Assert.Equal(BaseMiniGame.GetTeamByStartPlace(stand.First, seats), stand.Second / (Starts / 2)));
    }

    /// <summary>
    /// The chances lie end to end on a line from 0 to 1, SelfFreezing first though the dictionary
    /// names it last. With 20 and 10, freezing ends at 0.10 and speed at 0.30, so 0.31 brings
    /// nothing. With 150 and 50 the sum of 200 becomes the whole line, and freezing ends at 0.25.
    /// </summary>
    [Theory]
    [InlineData(20, 10, 0.05f, BoosterType.SelfFreezing)]
    [InlineData(20, 10, 0.25f, BoosterType.SpeedUp)]
    [InlineData(20, 10, 0.31f, BoosterType.None)]
    // Chances that add up to more than a hundred are scaled down.
    [InlineData(150, 50, 0.2f, BoosterType.SelfFreezing)]
    [InlineData(150, 50, 0.99f, BoosterType.SpeedUp)]
    public void A_ball_brings_each_pickup_as_often_as_its_chance_says(float faster, float frozen, float dice, BoosterType brought) =>
        Assert.Equal(brought, BrownBallMiniGame.Roll(new Dictionary<BoosterType, float> { [BoosterType.SpeedUp] = faster, [BoosterType.SelfFreezing] = frozen }, dice));

    [Fact]
    public void Of_a_match_of_football_only_a_draw_goes_on_until_the_next_goal()
    {
        var match = new FootballGameModel(0, 0, FootballPeriod.Regular, Since: 100, Left: 60);
        Assert.Equal((60, 5), (match.LeftAt(95), match.PauseAt(95)));
        // While all go back to their places the clock stands.
        match = match.Goal(1, now: 120, pause: 7);
        // The goal at 120 has used 20 of the 60 seconds. The clock stands until 127, so at 137
        // there are 40 - 10 = 30 left.
        Assert.Equal((0, 1, 40, 40, 30), (match.Red, match.Blue, match.LeftAt(120), match.LeftAt(127), match.LeftAt(137)));
        Assert.Equal((FootballPeriod.Over, 1), (match.TimeUp(167, 45).Period, match.TimeUp(167, 45).Winner));
        // This goal makes it 1:1, so the end of regular time opens a period of 45 seconds, counted
        // from the 170 handed in.
        var draw = match.Goal(0, 130, 7).TimeUp(170, 45);
        Assert.Equal((FootballPeriod.Extra, 45, null), (draw.Period, draw.LeftAt(170), draw.Winner));
        // After the goal that ends the extra time nobody goes back to his place.
        Assert.Equal((FootballPeriod.Over, 0, 0), (draw.Goal(0, 180, 7).Period, draw.Goal(0, 180, 7).Winner, draw.Goal(0, 180, 7).PauseAt(180)));
        Assert.Equal((FootballPeriod.Over, null), (draw.TimeUp(215, 45).Period, draw.TimeUp(215, 45).Winner));
    }

    /// <summary>
    /// Only the speed along the ground is limited; the height is kept. A free ball at 1 is pushed
    /// up to 2, but one that hardly moves, at 0.05, may come to rest.
    /// </summary>
    [Theory]
    [InlineData(40, 0, true, 30)]
    [InlineData(1, 0, true, 2)]
    [InlineData(1, 0, false, 1)]
    [InlineData(0.05f, 0, true, 0.05f)]
    // A ball does not leap by itself.
    [InlineData(0, 1, true, 0)]
    public void A_ball_that_rolls_is_neither_too_fast_nor_ever_stuck(float rolls, float rises, bool isFree, float then)
    {
        var ball = new Vector3(0, rises, -rolls);
        Assert.Equal(new Vector3(0, rises, -then), BeachFootballMiniGame.Pace(ball, new BeachFootballBallConfig(MinSpeed: 2, MaxSpeed: 30), isFree));
    }

    [Fact]
    public void Equals_share_a_place_and_all_losers_at_the_sand_castles_are_fourth()
    {
        // Places count from 0. Equal results ahead count once, so 9, 8, 9 leaves place 2 and not
        // 3.
        Assert.Equal([0, 1, 2], new int[][] { [], [9], [9, 8, 9] }.Select(new BrownBallMiniGame().PlaceBehind));
        Assert.Equal([0, 3, 3], new int[][] { [], [9], [9, 9, 9] }.Select(new SandyCastleMiniGame().PlaceBehind));
    }

    [Fact]
    public void A_load_of_sand_is_never_there_twice()
    {
        var rules = EventActivitiesConfig.Instance.sandyCastleMiniGameConfig;
        // The heap of sand has five places on the map.
        var game = SandGame.New.Take(1, rules, places: 5)!;
        Assert.Null(game.Take(1, rules, places: 5));
        // Side 0 has built nothing yet, so there is nothing to steal.
        Assert.Null(game.Rob(2, side: 0, now: 10, rules));
        game = game.Build(1, side: 0)!;
        Assert.Null(game.Build(1, side: 0));
        game = game.Rob(2, 0, 10, rules)!;
        Assert.Equal((0, true), (game.LevelOf(0), game.HasSand(2)));
        game = game.Ram(1, 2)!;
        Assert.Equal((true, false), (game.HasSand(1), game.HasSand(2)));
        // The sandbox is filled again, so that the refusal below comes from the shield and not
        // from an empty box.
        game = game.Build(1, 0)!;
        // After a theft the sandbox is safe for a while, whoever has left.
        Assert.Null(game.Rob(2, 0, 10 + rules.SandboxShieldDurationAfterSteal - 1, rules));
        Assert.NotNull(game.Rob(2, 0, 10 + rules.SandboxShieldDurationAfterSteal, rules));
        // Player 3 has to lay down his load before he can take another. When Taken reaches the
        // limit, the heap has left place 0.
        for (var load = game.Taken; load < rules.MoveHeapAfterPiecesTaken; load++) game = game.Take(3, rules, 5)!.Build(3, 1)!;
        Assert.NotEqual(0, game.Heap);
    }

    /// <summary>
    /// With one victim a zombie gets bronze for 5 bites and nothing for 4, while three victims with
    /// only 3 bites are worth gold. For the living, no lost life is gold, one silver and two
    /// bronze.
    /// </summary>
    [Theory]
    [InlineData(true, 3, 3, 3, Medal.Gold)]
    [InlineData(true, 2, 9, 3, Medal.Silver)]
    [InlineData(true, 1, 5, 3, Medal.Bronze)]
    [InlineData(true, 1, 4, 3, Medal.None)]
    [InlineData(false, 0, 0, 0, Medal.Gold)]
    [InlineData(false, 0, 0, 1, Medal.Silver)]
    [InlineData(false, 0, 0, 2, Medal.Bronze)]
    public void Zombies_earn_medals_with_bites_and_the_living_with_their_lives(bool isZombie, int infected, int bites, int lost, Medal medal) =>
        Assert.Equal(medal, ZombieModeMiniGame.MedalFor(isZombie, infected, bites, lost, EventActivitiesConfig.Instance.zombieModeConfig.Medal));

    [Fact]
    public void A_player_left_alone_does_not_turn_into_a_zombie() =>
        Assert.Equal([0, 1, 1, 2, 2], new[] { 1, 2, 3, 4, 8 }.Select(ZombieModeMiniGame.MinZombiesCount));

    /// <summary>
    /// Three players call for one hunter and four for two. Whoever left may have been on either
    /// side, so with one leaver both 1 and 2 hunters among three can be the rest of a fair four.
    /// </summary>
    [Theory]
    [InlineData(1, 3, 0, true)]
    [InlineData(2, 4, 0, true)]
    [InlineData(0, 3, 0, false)]
    [InlineData(3, 3, 0, false)]
    [InlineData(1, 4, 0, false)]
    // One of four has left since, or both ghosts.
    [InlineData(1, 3, 1, true)]
    [InlineData(2, 3, 1, true)]
    [InlineData(2, 2, 2, true)]
    [InlineData(3, 3, 1, false)]
    public void Sides_are_fair_when_as_many_hunt_as_should(int hunters, int players, int leavers, bool isFair) =>
        Assert.Equal(isFair, PlayerTeams.IsFair(hunters, players, leavers, GhostHuntersMiniGame.HuntersCount));

    [Fact]
    public void A_caught_ghost_goes_on_where_no_hunter_is()
    {
        TRS[] starts = [.. new[] { 0, 50, 100, 150, 200 }.Select(static x => new TRS { position = new Vector3(x, 0, 0) })];
        // Starts are ranked by their distance to the nearest hunter, the farthest first: 100 is
        // about 100 away, 150 is 60 and 50 is about 50. Those at 0 and 200 have a hunter 5 and 10
        // away and are left out.
        Assert.Equal([100, 150, 50], GhostHuntersMiniGame.FarFrom([new(0, 0, 5), new(210, 0, 0)], starts).Select(static start => start.position.x));
    }

    /// <summary>
    /// Tasks 0 and 1 stay. Of the free points 2 and 3 the one just done is passed over, so 3 fills
    /// the list.
    /// </summary>
    [Fact]
    public void After_a_ghosts_task_comes_another_one() => Assert.Equal([0, 1, 3], GhostHuntersMiniGame.Fill([0, 1], points: 4, wanted: 3, done: 2));

    /// <summary>
    /// Bit n of done stands for step n. Steps 3 and 4 open together after 0b00111, and 4 may be
    /// done first, which leaves only 3.
    /// </summary>
    [Theory]
    [InlineData(0b00000, "0")]
    [InlineData(0b00001, "1")]
    [InlineData(0b00011, "2")]
    [InlineData(0b00111, "3 4")]
    [InlineData(0b10111, "3")]
    [InlineData(0b11111, "")]
    public void A_hot_dog_is_made_in_order_except_for_its_sauces(int done, string next) =>
        Assert.Equal(next, string.Join(' ', Enumerable.Range(0, 5).Where(step => AssembleHotDogMiniGame.IsNext(step, done))));

    [Fact]
    public void Each_gate_of_a_lap_has_what_its_cocktail_wants_in_one_hole()
    {
        var cocktails = EventActivitiesConfig.Instance.assembleCocktail2Config.Cocktails;
        var laps = CocktailLaps.Draw(cocktails, 3, 5, new Random(1));
        var wanted = Enumerable.Range(0, 3).Select(lap => Enumerable.Range(0, 5).Select(gate => laps.TargetAt(lap, gate)).ToArray()).ToArray();
        Assert.All(wanted, lap => Assert.Contains(cocktails, lap.SequenceEqual));
        Assert.Equal(3, wanted.Select(static lap => string.Join(' ', lap)).Distinct().Count());
        for (var lap = 0; lap < 3; lap++)
            for (var gate = 0; gate < 5; gate++)
            {
                Assert.Single(laps.HolesAt(lap, gate), laps.TargetAt(lap, gate));
                // No two holes of a gate hold the same thing, so just one of them is right.
                Assert.Equal(Gate.HolesCount, laps.HolesAt(lap, gate).Distinct().Count());
            }
    }

    [Fact]
    public void Of_drivers_who_finish_at_once_the_faster_one_ranks_first_and_a_place_once_given_is_kept()
    {
        // Player 3 keeps the first place though his 70 is the slowest time; the others are added
        // by time, 61 before 62.
        Assert.Equal([3, 1, 2], AssembleCocktail2MiniGame.Extend([3], [(2, 62), (1, 61), (3, 70)]));
        // Players who have finished rank above all others, the faster ones first.
        Assert.True(AssembleCocktail2MiniGame.RankOf(90, 1) > AssembleCocktail2MiniGame.RankOf(91, 1) && AssembleCocktail2MiniGame.RankOf(300, 1) > AssembleCocktail2MiniGame.RankOf(0, 0.9f));
    }
}

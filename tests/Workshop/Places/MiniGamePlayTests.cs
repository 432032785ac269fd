/*
 * Starts mini games in a room through the inherited Begin, lets simulated time run with Play, and
 * checks scores, places, messages and the clock. The tests act on a game in one of three ways:
 * they write room or player properties, put the player's car in a pose, or call the game's own
 * objects. The result is then read from the game, the scene, the player's properties or the screen
 * text that Eyes finds. State passes through RoomClient.Current and the scene, so Begin must run
 * before a test touches the car, the zones or the stalls.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Ui;
using Orvo.Game.Games;
using Orvo.Game.Games.Football;
using Orvo.Game.Games.Laps;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Mini games on their own maps, as the room's master leads them.</summary>
public sealed class MiniGamePlayTests : RoomGame
{
    [Fact]
    public void The_end_names_those_who_have_won()
    {
        // The end comes straight after the start, and half a second lets the message appear before
        // Eyes looks for it.
        Begin<EventMode>(Maps.Tokyo, GameType.Event, "zombie").EndGame();
        Play(0.5);
        Assert.True(Eyes.See("The survivors win!"));
    }

    /// <summary>
    /// The red score is tried against a fixed 3: equal scores expect place 0, and 4 against 3
    /// expects place 1, so places count from zero.
    /// </summary>
    [Theory]
    [InlineData(3, 0), InlineData(4, 1)]
    public void At_football_a_player_who_has_scored_less_than_another_is_second_unless_it_is_a_draw(int red, int place)
    {
        var match = Begin<EventMode>(Maps.Stadium, GameType.Event, "beachFootball");
        // The player counts as just returned, so he has not seen the goals.
        match.Judges.Return();
        var game = match.Game;
        // The finished match is written into the room as it stands, so no goal has to be played.
        // The short Play gives the game time to take it up.
        new FootballGameModel(red, 3, FootballPeriod.Over, RoomClient.Current.ServerTime, 0).Write(RoomClient.Current.Room!);
        Play(0.2);
        Assert.Equal(place, game.PlaceBehind([3]));
    }

    [Fact]
    public void Once_the_first_has_driven_all_laps_the_clock_tells_what_the_others_have_left()
    {
        var match = Begin<EventMode>(Maps.ArenaStadium, GameType.Event, "assembleCocktail2");
        var game = match.Game;
        match.Judges.Return();
        Assert.InRange(game.SecondsLeft, 60, game.PlayTime);
        // No Play lies between this write and the next check, so SecondsLeft has to follow the
        // property as soon as it is read.
        RoomClient.Current.Room!.SetProperty("firstCameIn", RoomClient.Current.ServerTime);
        Assert.InRange(game.SecondsLeft, 30, 40);
    }

    [Fact]
    public void A_player_who_drives_past_a_gate_has_missed_it_but_stays_ahead_of_those_who_came_less_far()
    {
        var game = Begin<EventMode>(Maps.ArenaStadium, GameType.Event, "assembleCocktail2").Game;
        var (road, player) = (((LapDesign)game.Design).Path, RoomClient.Current.LocalPlayer);
        Play(0.5);
        // This stretch ends at 36 metres, already inside the swerve that begins after 32, and
        // nothing counts as missed yet. The next stretch must bring the message while the score
        // still grows.
        Drive(0, 36);
        var before = game.GetScore(player);
        Assert.True(before > 0);
        Assert.False(Eyes.See("Missed!"));
        Drive(36, 80);
        Assert.True(game.GetScore(player) > before);
        Assert.True(Eyes.See("Missed!"));

        // There is no way across the infield, so he is sent back.
        Put(new Vector3(0, 1, -70), Vector3.UnitX);
        Play(2.5);
        Assert.True(Eyes.See("You have left the route!"));

        // Around the gate the car swerves off the road.
        void Drive(float from, float to)
        {
            // The average distance between curve points turns metres into an index: a road of 400
            // metres with 200 points has a step of 2, so metre 36 is point 18. The loop also reads
            // the point after that, so "to" must end at least one step before the road does.
            var step = (float)road.length / road.curvePoints.Count;
            for (var metres = from; metres < to; metres += step)
            {
                var (here, next) = (road.curvePoints[(int)(metres / step)], road.curvePoints[(int)(metres / step) + 1]);
                var ahead = Vector3.Normalize(next - here);
                // The cross product of up and ahead points sideways, so the car runs 3 metres
                // beside the curve, or 13 in the swerve, and 1 above it. Neighbouring points must
                // differ, or there is no direction to normalize.
                Put(here + (metres is > 32 and < 56 ? 13 : 3) * Vector3.Cross(Vector3.UnitY, ahead) + Vector3.UnitY, ahead);
                Play(0.12);
            }
        }

        static void Put(Vector3 place, Vector3 direction) => MatchCarSpawner.Instance!.PlayerCarController!.Transform.SetPose(place, Maths.LookRotation(direction));
    }

    [Fact]
    public void All_grills_are_marked_for_a_player_who_has_a_sausage_also_while_his_car_stands_half_in_one()
    {
        Begin<EventMode>(Maps.Beach, GameType.Event, "assembleHotDog");
        var (player, grills) = (RoomClient.Current.LocalPlayer, Scenes.All<EnterCarZone>().ToArray());
        Assert.True(grills.Length > 1);
        foreach (var grill in grills)
        {
            // The round before left a sausage with the player, so each grill starts again from
            // none.
            player.SetProperty("hotDog", 0);
            // Half the zone's width from its middle is its edge: with a width of 6 the car stands
            // 3 metres off, half in and half out.
            MatchCarSpawner.Instance!.PlayerCarController!.Transform.SetPose(grill.Transform.Position + new Vector3(grill.Size.X / 2, 1, 0), Maths.LookRotation(Vector3.UnitX));
            Play(0.3);
            Assert.Equal((ZoneState.PartiallyInZone, 0), (grill.State, Marked()));
            player.SetProperty("hotDog", 1);
            Play(0.3);
            Assert.Equal((ZoneState.PartiallyInZone, grills.Length), (grill.State, Marked()));
        }

        int Marked() => grills.Count(static grill => grill.Object.Get<PointArea>()!.Enabled);
    }

    [Fact]
    public void The_ingredients_that_a_cocktail_lacks_come_even_when_every_place_is_taken()
    {
        var player = RoomClient.Current.LocalPlayer;
        // A cocktail from another room doesn't count in this one.
        int[] old = [.. Enumerable.Repeat((int)BoosterType.RegularStraw, 5)];
        // These are set before the game begins, so that it finds leftovers. The wait below accepts
        // only five ingredients that differ from them.
        player.SetProperties(new PropertyTable { ["cocktail"] = old, ["glass"] = old[..1] });
        Begin<EventMode>(Maps.Beach, GameType.Event, "assembleCocktail");
        Until(() => player.Properties.Get<int[]>("cocktail") is { Length: 5 } first && !first.SequenceEqual(old));
        Assert.Empty(player.Properties.Get<int[]>("glass")!);

        var (wanted, stalls) = (player.Properties.Get<int[]>("cocktail")!.Select(static kind => (BoosterType)kind).ToArray(), Scenes.First<EventBoosterSpawner>()!);
        // Buns on all points leave no free place, so an ingredient can come only by replacing one.
        stalls.SpawnForAll(Enumerable.Range(0, stalls.Points.Count).Select(static point => (point, BoosterType.Bun)));
        // Four change at a time, every ten seconds.
        Play(21);
        // Changes after 10 and 20 seconds fit into the 21 played, which makes up to eight places
        // for five ingredients. One stall is enough for a kind that is wanted twice.
        Assert.All(wanted, kind => Assert.Contains(stalls.Spawned.Values, lying => lying.boosterType == kind));
    }
}

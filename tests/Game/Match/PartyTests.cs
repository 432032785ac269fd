/*
 * Checks the medals of the party modes, the order of falling bombs, the flight of thrown gears and
 * the agreement of GearBooks. The largest test simulates a network: each player has a book of his
 * own, changes it at once through Tell, and the others get the same change later by way of the
 * service. So the books see changes in different orders and must still end up equal. The last test
 * covers the other way to agree, in which a returning player learns each gear from written text.
 */
using System.Globalization;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;

namespace Orvo.Tests.Game.Match;

/// <summary>What crown, bomb and hunt are worth, and that no gear is ever lost.</summary>
public sealed class PartyTests : FreshGame
{
    /// <summary>
    /// Both time and losses must be good enough: at 60 s the fifth loss still leaves gold and the
    /// sixth does not. Below 20 s even a player without losses gets nothing.
    /// </summary>
    [Theory]
    [InlineData(60, 5, Medal.Gold)]
    [InlineData(60, 6, Medal.Silver)]
    [InlineData(39.9f, 7, Medal.Bronze)]
    [InlineData(20, 10, Medal.Bronze)]
    [InlineData(20, 11, Medal.None)]
    [InlineData(19.9f, 0, Medal.None)]
    public void The_crown_pays_a_player_who_keeps_it_and_seldom_loses_it(float time, int loses, Medal medal) => Assert.Equal(medal, Medals.ForCrown(time, loses));

    /// <summary>
    /// Less time with the bomb is better, but it must have been received at least twice: 19.9 s
    /// pays gold with two and nothing with one.
    /// </summary>
    [Theory]
    [InlineData(19.9f, 2, Medal.Gold)]
    [InlineData(19.9f, 1, Medal.None)]
    [InlineData(29, 2, Medal.Silver)]
    [InlineData(30, 3, Medal.Bronze)]
    [InlineData(60, 3, Medal.None)]
    public void The_bomb_pays_a_player_who_has_had_it_and_was_soon_rid_of_it(float time, int gets, Medal medal) => Assert.Equal(medal, Medals.ForBomb(time, gets));

    [Fact]
    public void Bombs_rain_on_every_place_of_a_map_before_one_is_hit_again()
    {
        // A step reaches every place only if it shares no divisor with their number. With 6 places
        // a step of 5 visits 0, 5, 4, 3, 2, 1, while a step of 2 would return to 0 after three.
        for (var places = 1; places < 50; places++)
            Assert.All(BombRain.StepsAround(places), step => Assert.Equal(places, Enumerable.Range(0, places).Select(i => i * step % places).Distinct().Count()));
    }

    /// <summary>
    /// The second argument is the measure: with 10, twice as many gears are gold, and 9 fall short
    /// of any medal.
    /// </summary>
    [Theory]
    [InlineData(20, Medal.Gold)]
    [InlineData(19, Medal.Silver)]
    [InlineData(14, Medal.Bronze)]
    [InlineData(9, Medal.None)]
    public void The_hunt_pays_for_gears_knocked_out(int knocked, Medal medal) => Assert.Equal(medal, Medals.ForHunt(knocked, 10));

    [Fact]
    public void What_is_thrown_lands_where_it_should()
    {
        // The speed is √(2 × 18 × 5) = 13.42 m/s. The way up takes 13.42 / 18 = 0.745 s and the 4
        // m down √(2 × 4 / 18) = 0.667 s, together 1.412 s.
        var launch = MoveToTarget.CalculateLaunchData(new Vector3(0, 1, 0), 5);
        // Up to 5 m and down to 1 m, under a gravity of 18 m/s².
        Assert.Equal((13.42f, 1.412f), (MathF.Round(launch.InitialVelocity.Y, 2), MathF.Round(launch.TimeToTarget, 3)));

        var gear = new SceneObject("Gear").Add<MoveToTarget>();
        // The goals lie below the start, above it, and above the asked height of 5, where the arc
        // must rise to the goal's 8 instead.
        foreach (var goal in (Vector3[])[new(9, -1, 4), new(-6, 3, 0), new(0, 8, 1)])
        {
            gear.Throw(Vector3.Zero, goal, 5);
            var highest = 0f;
            for (; gear.Flies; highest = Math.Max(highest, gear.Transform.Position.Y))
            {
                var before = gear.Transform.Position;
                Play();
                Assert.True(Vector3.Distance(before, gear.Transform.Position) < 0.5f, "It jumps.");
            }
            // Exact equality: the last step has to put the gear on the goal and not just near it.
            Assert.Equal(goal, gear.Transform.Position);
            // The height is read once per step, so the true peak can fall between two readings;
            // hence the 0.2 m below.
            Assert.InRange(highest, Math.Max(5, goal.Y) - 0.2f, Math.Max(5, goal.Y) + 0.01f);
        }
    }

    /// <summary>
    /// Five minutes of hunt over lines of different speed: everybody takes, drops and throws by what he knows at that moment. Two leave at once, and the
    /// master's line breaks with all that he has just said.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Eight_players_agree_where_every_gear_is(int seed)
    {
        const int Players = 8, MostGears = 80;
        const double Minutes = 5, Step = 0.02, LongestDelay = 0.25, TwoLeave = 120, MasterBreaks = 210;
        var dice = new Random(seed);
        var books = Enumerable.Range(0, Players).Select(static _ => new GearBook()).ToArray();
        // The service passes everything on in one order, and each line delivers in that order.
        var lines = Enumerable.Range(0, Players).Select(static _ => new Queue<(double Due, Action<GearBook> News)>()).ToArray();
        var delays = Enumerable.Range(0, Players).Select(_ => dice.NextDouble() * LongestDelay).ToArray();
        // News on the way to the service, ordered by the time it arrives there.
        var sent = new PriorityQueue<(int From, Action<GearBook> News), double>();
        var (taken, contested) = (0, 0);
        var here = Enumerable.Range(0, Players).ToList();

        // Nobody acts in the last 2 s, so all news can arrive: it needs at most 0.25 s to the
        // service and 0.25 s from it, plus a step or two.
        for (var now = 0.0; now < 60 * Minutes + 2; now += Step)
        {
            // The count is still full only once, so the two leave together. When player 0 goes
            // later, here[0] becomes player 1, who is then the master.
            if (now >= TwoLeave && here.Count == Players) here.RemoveAll(static player => player is 3 or 6);
            if (now >= MasterBreaks) here.Remove(0);
            while (sent.TryPeek(out var call, out var at) && at <= now)
            {
                sent.Dequeue();
                // What the master said just before the break stands in his own book but reaches
                // nobody else.
                if (call.From == 0 && at >= MasterBreaks) continue;
                // The sender is left out because Tell has already changed his book.
                for (var to = 0; to < Players; to++)
                    if (to != call.From) lines[to].Enqueue((now + delays[to], call.News));
            }
            for (var player = 0; player < Players; player++)
                while (lines[player].TryPeek(out var next) && next.Due <= now) lines[player].Dequeue().News(books[player]);
            if (now < 60 * Minutes)
                foreach (var player in here) Act(player, now);
        }

        var last = books[here[0]];
        Assert.All(here, player => Assert.Equal(last.All.OrderBy(static gear => gear.Key), books[player].All.OrderBy(static gear => gear.Key)));
        // The counts by place must add up to all gears, so none is lost or counted twice.
        Assert.Equal(last.Count, Enum.GetValues<GearPlace>().Sum(last.CountIn));
        // Cars are numbered from 1 and players from 0, hence the −1.
        Assert.DoesNotContain(last.All.Values, gear => gear.Where == GearPlace.InCar && !here.Contains(gear.Car - 1));
        // Books that hardly changed would agree too, so the run must have had enough gears,
        // takings and disputes.
        Assert.True(last.Count > 40 && taken > 500 && contested > 10, $"Too little happened: {last.Count} gears, {taken} taken, {contested} contested.");

        void Act(int player, double now)
        {
            var book = books[player];
            // The first one is the master: he throws new gears, takes back old ones, and empties the cars of those who have left.
            var isMaster = player == here[0];
            // At 50 steps a second this is about one new gear in 5 s, some 60 in five minutes.
            if (isMaster && dice.NextDouble() < Step / 5 && book.Count < MostGears)
            {
                // The number is read before the news is made. Inside the lambda each book would
                // give its own free number, and the books would speak of different gears.
                var id = book.FreeId;
                Tell(player, now, known => known.Throw(id, default, now));
            }
            if (isMaster)
                foreach (var (id, gear) in book.All.ToArray())
                    if (gear.Where == GearPlace.Waiting || gear.Where == GearPlace.InCar && !here.Contains(gear.Car - 1)) Tell(player, now, known => known.Throw(id, default, now));
                    else if (gear.Where == GearPlace.OnGround && now - gear.Thrown > 30) Tell(player, now, known => known.PutBack(id, now));
            // Gears lie for a second before anybody can take them.
            var free = book.All.Where(gear => gear.Value.Where == GearPlace.OnGround && now - gear.Value.Thrown > 1).Select(static gear => gear.Key).ToArray();
            // In the last moment everybody grabs all that lies there.
            if (now + Step >= 60 * Minutes)
                foreach (var id in free) Tell(player, now, known => known.Take(id, player + 1, now));
            else if (free.Length > 0 && dice.NextDouble() < Step)
            {
                // All run for the same one.
                var id = free.Min();
                taken++;
                // Contested means that some book already has the gear in a car while this player
                // still sees it on the ground.
                if (books.Any(other => other.All.TryGetValue(id, out var seen) && seen.Where == GearPlace.InCar)) contested++;
                Tell(player, now, known => known.Take(id, player + 1, now));
            }
            if (dice.NextDouble() > Step / 6 || now + Step >= 60 * Minutes) return;
            var victim = 1 + dice.Next(Players);
            // The list is fixed by what the sender sees now, so every book throws the same gears
            // whatever it knows of the victim.
            int[] dropped = [.. book.All.Keys.Where(id => book.IsIn(id, victim))];
            Tell(player, now, known =>
            {
                foreach (var id in dropped) known.Throw(id, default, now);
            });
        }

        void Tell(int from, double now, Action<GearBook> news)
        {
            news(books[from]);
            sent.Enqueue((from, news), now + delays[from]);
        }
    }

    [Fact]
    public void A_player_who_was_away_learns_where_the_gears_are_whatever_he_knows_already()
    {
        var (book, returning) = (new GearBook(), new GearBook());
        for (var id = 1; id < 5; id++)
        {
            // The returning player knows gears 1 and 2 only from an older throw, at 5 instead of
            // 10.
            book.Throw(id, new Vector3(id, 0.5f, -id), 10);
            returning.Throw(id, default, id < 3 ? 5 : 10);
        }
        book.Take(2, 7, 12);
        book.PutBack(3, 41);
        // A taking at 13 that the other book has not heard of. It is newer than the throw at 10,
        // so learning must not undo it.
        returning.Take(4, 1, 13);
        var culture = CultureInfo.CurrentCulture;
        // Russian writes 0.5 with a comma, so text that followed the culture would show itself
        // here.
        CultureInfo.CurrentCulture = new CultureInfo("ru-RU");
        foreach (var (id, gear) in book.All)
        {
            Assert.True(Gear.TryRead(gear.Write(), out var read));
            Assert.Equal(gear, read);
            returning.Learn(id, read);
        }
        CultureInfo.CurrentCulture = culture;
        Assert.Equal(book.All[1], returning.All[1]);
        Assert.True(returning.IsIn(2, 7) && returning.IsIn(4, 1) && returning.All[3].Where == GearPlace.Waiting);
        // The right number of fields is not enough: a letter or NaN in one of seven is refused as
        // well.
        Assert.All(["", "1:2:3", "a:0:0:0:0:1:1", "1:0:0:9:0:1:1", "1:0:NaN:0:0:1:1"], static text => Assert.False(Gear.TryRead(text, out _)));
    }
}

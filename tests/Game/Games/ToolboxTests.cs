/*
 * Tries lives, countdowns, pickups and teams between two clients, Ann and Bob, who sit in one
 * room. Each test builds the same tool once for each client, or for the teams on Bob's side alone,
 * acts on one side and then lets the room run until the other side has heard of it. What a client
 * does reaches the other only while time is played, so the waits between the steps are part of the
 * tests. Where something must not happen, a short stretch is played first, so that a wrong message
 * would have had time to arrive.
 */
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Tests.Game.Games;

/// <summary>What mini games share, among players of a real room.</summary>
public sealed class ToolboxTests : RoomOfMany
{
    public ToolboxTests() => MatchTemplates.Register();

    [Fact]
    public void Everybody_loses_his_own_lives_one_at_a_time_and_only_to_those_who_may_take_them()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        var (seenByAnn, seenByBob) = (Health(ann), Health(bob));
        var told = new List<(int Victim, int By)>();
        // Both copies write into one list, so a single hit that counts gives two entries, one from
        // Ann's view and one from Bob's.
        foreach (var health in (PlayersHealth[])[seenByAnn, seenByBob]) health.HasHit.Add(hit => told.Add((hit.First.Number, hit.Second.Number)));
        // The rule is set on Bob's copy only, and yet Ann's hit fails: the victim's side decides
        // whether a hit counts.
        seenByBob.MayHit = static _ => false;
        seenByAnn.Hit(BobAsAnnSeesHim());
        PlaySeconds(0.2);
        Assert.Empty(told);

        seenByBob.MayHit = static _ => true;
        // After a hit Bob is safe for a moment.
        for (var bites = 0; bites < 3; bites++) seenByAnn.Hit(BobAsAnnSeesHim());
        Until(() => told.Count == 2);
        // 0.6 seconds outlast the SafeTime of 0.5, so Bob can be hit again afterwards. Of the
        // three bites only the first has counted, which leaves him 1 of his 2 lives.
        PlaySeconds(0.6);
        Assert.Equal([(2, 1), (2, 1)], told);
        Assert.Equal((1, false), (seenByAnn.GetValue(BobAsAnnSeesHim()), seenByAnn.IsDefended(BobAsAnnSeesHim())));
        seenByAnn.Hit(BobAsAnnSeesHim());
        Until(() => seenByAnn.IsDead(BobAsAnnSeesHim()) && told.Count == 4);
        // Bob cannot give away lives that he no longer has, so that a friend gets points.
        bob.Run(() => seenByBob.View.Call(To.Others, "TellHit", bob.Room!.Players[0], bob.ServerTime));
        PlaySeconds(0.6);
        Assert.Equal(4, told.Count);

        RoomPlayer BobAsAnnSeesHim() => ann.Room!.Find(bob.LocalPlayer.Number)!;
        // Both clients give their view the number 31, which is how the two copies belong together.
        PlayersHealth Health(RoomClient client) => As(client, static () => Owner("Lives").Object.Add<NetworkView>(static view => view.Id = 31)
            .Object.Add<PlayersHealth>(static health => (health.Lives, health.SafeTime) = (2, 0.5f)));
    }

    [Fact]
    public void A_countdown_is_the_same_for_all_and_a_late_stop_does_not_end_the_next_one()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        var (first, second) = (Timer(ann), Timer(bob));
        first.StartTimer(0.8f);
        // Bob must have the first countdown before he starts his own, or his 60 seconds would not
        // meet a running one.
        Until(() => bob.Room!.Properties.ContainsKey("Hide"));
        // The countdown that was started first counts for all.
        second.StartTimer(60);
        Until(() => !first.IsTiming);
        Assert.InRange(second.Remain, 0, 0.2f);
        first.StartTimer(60);
        // Bob's timer still belongs to the countdown that has ended, so this stop must leave Ann's
        // new one alone. The check is the late timer: it asks for 1 second but joins the 60 that
        // are running.
        second.Stop();
        PlaySeconds(0.3);
        var late = Timer(bob);
        late.StartTimer(1);
        Assert.InRange(late.Remain, 50, 60);

        // A countdown of no seconds is over at once.
        var empty = Timer(ann, key: "");
        var isOver = false;
        empty.Completed.Add(() => isOver = true);
        empty.StartTimer(0);
        Until(() => isOver);
        Assert.Equal(0, empty.Progress);

        NegativeTimer Timer(RoomClient client, string key = "Hide") => As(client, () => Owner("Timer").Object.Add<NegativeTimer>(timer => timer.RoomKey = key));
    }

    [Fact]
    public void Of_two_players_who_reach_a_pickup_at_once_only_one_gets_it()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        var (annTakes, bobTakes) = (Spawner(ann), Spawner(bob));
        var collected = new List<string>();
        annTakes.Collected.Add(() => collected.Add("ann"));
        bobTakes.Collected.Add(() => collected.Add("bob"));
        annTakes.SpawnForAll([(0, BoosterType.Bun), (1, BoosterType.Sausage)]);
        Until(() => bobTakes.KindAt(1) == BoosterType.Sausage);
        Assert.Equal([2], bobTakes.FreePoints);
        // Neither client has heard of the other's attempt when it takes the pickup, so both see it
        // as free.
        annTakes.Take(0);
        bobTakes.Take(0);
        Until(() => collected.Count > 0 && annTakes.KindAt(0) is null && bobTakes.KindAt(0) is null);
        PlaySeconds(0.2);
        Assert.Single(collected);
        // A new pickup at the same point can be taken again, this time by Bob alone, so the
        // earlier contest leaves no trace on the point.
        annTakes.SpawnAtPointForAll(BoosterType.Bun, 0);
        Until(() => bobTakes.Spawned.ContainsKey(0));
        bobTakes.Take(0);
        Until(() => collected.Count == 2);
        Assert.Equal("bob", collected[1]);

        EventBoosterSpawner Spawner(RoomClient client) => As(client, static () => Owner("Pickups").Object.Add<NetworkView>(static view => view.Id = 30)
            .Object.Add<EventBoosterSpawner>(static pickups => pickups.Points = [default, default, default]));
    }

    [Fact]
    public void Everybody_is_on_one_side_and_hears_who_joins_which()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        var teams = As(bob, static () => new PlayerTeams(Owner("bob")));
        var (zombies, living) = (teams.Create(RoomTeam.red), teams.Create(RoomTeam.blue));
        var bitten = new List<int>();
        zombies.ParticipantAdded.Add(player => bitten.Add(player.Number));
        As(ann, () =>
        {
            // One zombie is asked for, and the other player ends up among the living though their
            // number is 0. Ann deals the sides, and Bob's teams hear of it.
            PlayerTeams.FillAllPlayers((zombies, 1), (living, 0));
            return 0;
        });
        Until(() => bitten.Count == 1 && bob.Room!.Players.Count(living.IsParticipant) == 1);
    }

    /// <summary>
    /// Gives a tool a scene object of its own to be added to; the component itself does nothing.
    /// </summary>
    private static Component Owner(string name) => new SceneObject(name).Add<Standing>();

    private sealed class Standing : Component;
}

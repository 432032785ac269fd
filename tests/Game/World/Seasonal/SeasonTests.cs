using Orvo.Engine.Physics;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Game.World.Seasonal;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.World.Seasonal;

/// <summary>Trees and snowmen, among players of a real room.</summary>
public sealed class SeasonTests : RoomOfMany
{
    [Fact]
    public void All_see_the_same_trees_until_somebody_takes_one_or_their_time_is_over()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        var (here, there) = (Trees(ann), Trees(bob));
        // Trees come up only at the points near this place.
        bob.Run(() => there.SpawnGifts(new Vector3(50, 0, 0)));
        Assert.Equal([3, 4, 5, 6, 7], there.Spawned.Keys.Order());
        Until(() => here.Spawned.Count == 5);

        var late = Trees(Enter("cid"));
        Until(() => late.Spawned.Count == 5);
        var before = Earnings.Now.EventPoints.Next;
        late.Spawned[4].CollectBy(null!);
        Until(() => !here.Spawned.ContainsKey(4) && !there.Spawned.ContainsKey(4));
        Assert.Equal((4, before + here.Core.RewardForTree), (late.Spawned.Count, Earnings.Now.EventPoints.Next));

        Until(() => here.Spawned.Count + there.Spawned.Count + late.Spawned.Count == 0);
        Assert.Equal(before + here.Core.RewardForTree, Earnings.Now.EventPoints.Next);
    }

    [Fact]
    public void Latecomers_see_the_same_snowmen_too_even_after_the_master_has_gone()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        new SceneObject("Ground").Add<BoxCollider>(static ground => (ground.Size, ground.Center) = (new Vector3(800, 1, 800), new Vector3(0, -0.5f, 0)));
        var (here, there) = (Snowmen(ann), Snowmen(bob));
        Until(() => there.Spawned.Count == 3);
        Agree(here, there);

        // A snowman that is hit is gone for all, though late messages may still mention it.
        var hit = there.Spawned[0].Id;
        there.Spawned[0].Collectable.CollectBy(null!);
        Assert.DoesNotContain(there.Spawned, man => man.Id == hit);
        Until(() => here.Spawned.All(man => man.Id != hit));
        Until(() => there.Spawned.Count == 3);
        Assert.DoesNotContain(there.Spawned, man => man.Id == hit);

        here.Object.Destroy();
        Leave(ann);
        var late = Snowmen(Enter("cid"));
        Until(() => late.Spawned.Count == 3);
        Agree(there, late);
        var places = late.Spawned.ToDictionary(static man => man.Id, static man => man.Hop);
        Until(() => late.Spawned.Any(man => places.GetValueOrDefault(man.Id) != man.Hop));
    }

    /// <summary>
    /// A game may also hear of the hit and not believe it, because it saw the other player elsewhere. In both cases the master's next list of snowmen tells it.
    /// </summary>
    [Fact]
    public void The_last_snowman_is_gone_also_for_a_player_whose_game_has_not_heard_that_it_broke()
    {
        var (ann, bob) = (Enter("ann"), Enter("bob"));
        var (here, there) = (Snowmen(ann), Snowmen(bob));
        here.Core = new SnowMenEventActivityConfig { SpawnInterval = 0.2f, MaxSnowmenOnMap = 1 };
        Until(() => there.Spawned.Count == 1);
        here.Core = new SnowMenEventActivityConfig { MaxSnowmenOnMap = 0 };
        // Without its usual id, Bob's copy hears nothing of the others.
        bob.Run(() => there.View.Id = 0);
        here.Spawned[0].Collectable.CollectBy(null!);
        PlaySeconds(1);
        Assert.Single(there.Spawned);
        bob.Run(() => there.View.Id = here.View.Id);
        Until(() => there.Spawned.Count == 0);
    }

    private static void Agree(SnowMenEventActivity one, SnowMenEventActivity other) =>
        Assert.All(one.Spawned, man => Assert.InRange(Vector3.Distance(man.Transform.Position, other.Spawned.Single(same => same.Id == man.Id).Transform.Position), 0, 0.3f));

    private static ChristmasTreeEventActivity Trees(RoomClient client) => Stand<ChristmasTreeEventActivity>(client, 31, static trees =>
    {
        trees.Core = new ChristmasTreesActivityConfig { FlashStartAfter = 8, FlashDuration = 1 };
        trees.Points = [.. Enumerable.Range(0, 40).Select(static i => new Vector3(i * 10, 0, 0))];
    });

    private static SnowMenEventActivity Snowmen(RoomClient client) => Stand<SnowMenEventActivity>(client, 32, static men =>
    {
        men.Core = new SnowMenEventActivityConfig { SpawnInterval = 0.2f, StayStateDuration = 0.5f };
        men.SpawnPoints = [.. Enumerable.Range(0, 5).Select(static i => new Vector3(i * 30, 0, 60))];
    });

    private static T Stand<T>(RoomClient client, int view, Action<T> prepare) where T : BaseEventActivity, new() =>
        As(client, () => new SceneObject("Season").Add<NetworkView>(own => own.Id = view).Object.Add(prepare));
}

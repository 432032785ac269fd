/*
 * Puts the player's car against snowmen, presents and a ghost on loaded maps, then checks the
 * score, the scene and the room's properties. Tests with one player start through Begin; the two
 * about shared state enter a Rival and the player as separate clients and load the map for both.
 * Until waits for a state to arrive, while Play lets a fixed time pass. DriveTo does the moving
 * for the one-player tests.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Modes;
using Orvo.Game.World.NPC;
using Orvo.Game.World.Seasonal;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Snowmen and ghosts: a player who drives into one is paid, once, and only in its season.</summary>
public sealed class SeasonalThingsTests : RoomGame
{
    private static int Reward => OrvoSettings.Instance.snowmanGiftReward;

    public override void Dispose()
    {
        // The passes hang on the shared Passes.Now, so the season set by the ghost test would
        // otherwise last into later tests.
        Passes.Now.EventPasses = null;
        base.Dispose();
    }

    [Fact]
    public void A_snowman_falls_apart_and_drops_one_present()
    {
        var roam = Begin<FreeRoam>(Maps.Detroit_Winter, GameType.FreeRoam);
        var snowman = Scenes.All<Snowman>().First();
        DriveTo(snowman.Transform.Position);
        Until(() => snowman.IsBroken);
        // Breaking the snowman pays nothing by itself; the reward comes only with the present.
        Assert.Equal(0, roam.totalSP);
        var manager = Scenes.All<SnowmanManager>().Single();
        // The snowman is already broken, so this repeated call must not drop a second present,
        // which Assert.Single would notice.
        manager.View.Call(To.All, "DestroySnowman", snowman.Index);
        var present = Assert.Single(Scenes.All<SnowmanSPBooster>());
        Play(2);
        DriveTo(present.Transform.Position);
        Until(() => present.Alive() is null);
        // The snowman's object is switched off only after it has fallen apart and faded, so the
        // check of Active has to wait that long.
        Play(DestroyAndDissolve);
        Assert.Equal((Reward, false), (roam.totalSP, snowman.Object.Active));
    }

    [Fact]
    public void A_latecomer_does_not_find_the_snowmen_that_have_fallen_and_tells_the_next_one()
    {
        using var first = new Rival(Enter("first", new RoomClient()));
        var player = Enter("player", RoomClient.Current);
        Load(GameType.FreeRoam, Maps.Detroit_Winter, first);
        var manager = Scenes.All<SnowmanManager>().Single();
        // The first array holds the broken snowmen, the second those whose present still lies
        // there: 2 and 3 are gone, and only 3 leaves a present.
        first.SayOf(manager, To.Others, "TakeAway", new int[] { 2, 3 }, new int[] { 3 });
        Until(static () => Scenes.All<Snowman>(hidden: true).Count(static snowman => snowman is { Index: 2 or 3, Object.Active: false }) == 2);
        // One of them has left a present that nobody has taken.
        Assert.Single(Scenes.All<SnowmanSPBooster>());

        // AskForBroken goes to the master, so the player must hold that role to be the one who
        // answers.
        first.Client.SetMaster(first.Player(player.LocalPlayer));
        Until(() => player.LocalPlayer.IsMaster);
        // The first player's game now asks as a newcomer's does.
        Newcomer next = null!;
        // The newcomer takes the same view id as the player's manager, so that calls between the
        // two find each other.
        first.Client.Run(() => next = new SceneObject("Snowmen").Add<NetworkView>(view => view.Id = manager.View.Id).Object.Add<Newcomer>());
        first.Client.Run(() => next.View.Call(To.Master, "AskForBroken"));
        Until(() => next is { Broken: [2, 3], Presents: [3] });
    }

    [Fact]
    public void A_present_that_somebody_claims_from_afar_falls_anew_for_all()
    {
        const int Point = 3;
        const string Present = "snowfallGift3";
        using var first = new Rival(Enter("first", new RoomClient()));
        var player = Enter("player", RoomClient.Current);
        Load(GameType.FreeRoam, Maps.Detroit_Winter, first);
        first.Client.SetMaster(first.Player(player.LocalPlayer));
        Until(() => player.LocalPlayer.IsMaster);
        var (snow, since) = (Scenes.All<SnowFallEventActivity>().Single(), player.ServerTime);
        // The present's property holds the time at which it fell, and that time is what a claim
        // has to name.
        player.Room!.SetProperties(new PropertyTable { ["snowfall"] = SnowFallEventActivity.Snowfall.Presents, ["snowfallTurn"] = since + 60, [Present] = since });
        Until(() => snow.Gifts.ContainsKey(Point) && first.Client.Room!.Properties.Get<double>(Present) == since);

        // The claim names the right time, but the test has moved no car to the point. The property
        // must then get a later time and the point must still hold a gift.
        first.SayOf(snow, To.AllInOrder, "DespawnGiftAt", Point, since);
        Until(() => first.Client.Room!.Properties.Get<double>(Present) > since);
        Assert.Contains(Point, snow.Gifts);
    }

    [Fact]
    public void A_ghost_pays_once_and_is_back_a_while_later()
    {
        // The season runs from yesterday to tomorrow, so it is open whenever the test runs.
        Passes.Now.EventPasses = new()
        {
            EventPass = [new EventDetail { Event = SpecialEvent.Halloween2025, StartDate = DateTime.UtcNow.AddDays(-1), EndDate = DateTime.UtcNow.AddDays(1) }],
        };
        var roam = Begin<FreeRoam>(Maps.Detroit, GameType.FreeRoam);
        Assert.Empty(Scenes.All<Snowman>());
        var ghost = Scenes.All<NPCGhost>().First();
        DriveTo(ghost.Transform.Position);
        Until(() => !ghost.Object.Active);
        Assert.Equal(Reward, roam.totalSP);
        // The car waits 30 units away, so the second payment needs a new touch after the ghost has
        // returned.
        DriveTo(ghost.Transform.Position + Vector3.UnitZ * 30);
        Until(() => ghost.Object.Active);
        DriveTo(ghost.Transform.Position);
        Until(() => !ghost.Object.Active);
        Assert.Equal(Reward * 2, roam.totalSP);
    }

    /// <summary>
    /// Takes the place of the snowman manager in the first player's game and only records the
    /// answer. TakeAway is called by its name and with two arrays, so both must match what the
    /// manager sends.
    /// </summary>
    private sealed class Newcomer : NetworkComponent
    {
        public int[]? Broken { get; private set; }
        public int[]? Presents { get; private set; }

        [Remote]
        private void TakeAway(int[] broken, int[] presents) => (Broken, Presents) = (broken, presents);
    }

    /// <summary>Seconds in which a snowman falls apart and fades away.</summary>
    private const double DestroyAndDissolve = 5.5;

    private static void DriveTo(Vector3 place)
    {
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        // The car is set down half a unit above the place instead of driving there, and loses its
        // old speed so that it does not slide on.
        car.RigidBody.Place(place + Vector3.UnitY * 0.5f, Quaternion.Identity);
        car.SetVelocityToZero();
        Play(0.1);
    }
}

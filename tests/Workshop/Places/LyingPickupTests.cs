/*
 * Checks that a player who loads slowly, or comes back after a cut line, sees the same pickups as
 * the others. Two rival clients, leader and mate, act for the others, while RoomClient.Current is
 * the player whose own match is read through Match and Lying. The tests bring the three into a
 * match, send pickup messages by name through the rivals, let time run with Play or Until, and
 * compare Lying with the places and kinds that should be left.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Match;
using Orvo.Online.Rooms;
using static Orvo.Game.Data.Booster;

namespace Orvo.Tests.Workshop.Places;

/// <summary>The same pickups lie on the road for all, whenever somebody has come and however bad his line is. Nobody takes one twice.</summary>
public sealed class LyingPickupTests : RoomGame
{
    private readonly RoomClient player;
    private readonly Rival leader, mate;

    public LyingPickupTests()
    {
        (leader, mate) = (new Rival(Enter("leader", new RoomClient())), new Rival(Enter("mate", new RoomClient())));
        player = RoomClient.Current;
        // Gives the player a line that a test can cut. Dispose takes it away again, because
        // RoomClient.Current is not made here.
        player.Line = new LineQuality();
        Enter("player", player);
    }

    private static GameMode Match => GameManager.Instance!.currentGameMode;
    /// <summary>
    /// Sorted by place and then by kind, so that the comparisons do not depend on the order in
    /// which pickups came.
    /// </summary>
    private static IEnumerable<(int, BoosterType)> Lying => Match.GetSpawnedBoosters().Select(static pickup => (pickup.positionIndex, pickup.boosterType)).Order();

    public override void Dispose()
    {
        player.Line = null;
        leader.Dispose();
        mate.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_player_who_loads_the_map_for_long_finds_what_the_others_see_and_for_no_longer_than_they_do()
    {
        Gather(GameType.FreeRoam, Maps.Detroit, leader, mate);
        player.Paused = true;
        Lay(21, BoosterType.Nitro);
        Lay(22, BoosterType.Nitro);
        // At loading, the first two are 50 seconds old and the third is 20. Another 26 seconds
        // make the third at least 46, which is too old, while the Special at 22 still lies there.
        Play(30);
        Lay(23, BoosterType.Nitro);
        Play(20);
        // The first two have gone by themselves, and one of their places is taken again.
        Lay(22, BoosterType.Special);
        Load(Maps.Detroit);
        Assert.Equal([(22, BoosterType.Special), (23, BoosterType.Nitro)], Lying);
        Play(26);
        Assert.Equal([(22, BoosterType.Special)], Lying);
    }

    [Fact]
    public void What_was_taken_while_a_slow_computer_still_loaded_does_not_lie_there()
    {
        Gather(GameType.Crown, Maps.ArenaStadium, leader, mate);
        player.Paused = true;
        leader.Say(To.AllKept, "PlayersConnected");
        Play(12);
        Load(Maps.ArenaStadium);
        mate.BringCar(new Vector3(300, 0.6f, 0));
        Lay(3, BoosterType.Untouchable);
        // Without this wait the last check could pass merely because the pickup had not arrived
        // yet.
        Until(static () => Lying.Any());
        mate.SayOfOwnCar(To.Others, "PickUpBooster", 3, BoosterType.Untouchable, 0);
        Play(1);
        Assert.Equal((GameState.Connection, 0), (Match.gameState, Match.Judges.Doubts));
        Assert.Empty(Lying);
    }

    [Fact]
    public void A_player_who_was_away_learns_what_lies_there_now_but_does_not_get_twice_what_he_took_there()
    {
        Load(GameType.FreeRoam, Maps.Detroit, leader, mate);
        // Taken before the laying, so that the later word about 21 bears the old time and means
        // the pickup he already took.
        var laidAt = leader.Client.ServerTime;
        for (var place = 21; place <= 23; place++) Lay(place, BoosterType.Special);
        Until(static () => Lying.Count() == 3);
        player.Line!.Cut = true;
        Match.localPlayerCar!.OnLocalPlayerPickUpBooster(21, BoosterType.Special, 0);
        Until(() => !player.InRoom);
        player.Line.Cut = false;
        // The condition itself tries to reconnect, anew at each check until he is heard.
        Until(() =>
        {
            player.ReconnectAndRejoin();
            return player.IsHeard;
        });

        leader.Say(To.Others, "TellPickup", 21, BoosterType.Special, false, laidAt);
        leader.Say(To.Others, "TellPickup", 22, BoosterType.Nitro, false, leader.Client.ServerTime);
        // Place 23 is not in this list, so it must vanish for him, and 22 comes back as another
        // kind.
        leader.Say(To.Others, "KeepPickups", new int[] { 21, 22 });
        Play(1);
        Assert.Equal([(22, BoosterType.Nitro)], Lying);
    }

    private static void Load(Maps map)
    {
        Scenes.Load(map.ToString());
        Until(static () => MatchCarSpawner.Instance?.PlayerCarLerpCar is { IsInitialized: true });
    }

    /// <summary>Lays a pickup down. The places from 20 on are those where nobody starts in Detroit.</summary>
    private void Lay(int place, BoosterType kind) => leader.Say(To.Others, "SpawnBooster", place, kind, false);
}

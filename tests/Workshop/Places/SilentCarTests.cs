using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Games;
using Orvo.Game.Games.Castles;
using Orvo.Game.Games.Ghosts;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>A cheat who tells nothing of his car for a while, and then claims that it was wherever it suits him.</summary>
public sealed class SilentCarTests : RoomGame
{
    private readonly Rival cheat, other;

    public SilentCarTests()
    {
        (cheat, other) = (new Rival(Enter("cheat", new RoomClient())), new Rival(Enter("other", new RoomClient())));
        Enter("player", RoomClient.Current);
    }

    private static GameMode Match => GameManager.Instance!.currentGameMode;
    private static LerpCar Own => Match.localPlayerCar!;

    public override void Dispose()
    {
        cheat.Dispose();
        other.Dispose();
        base.Dispose();
    }

    /// <param name="silence">Seconds in which the cheat tells nothing of his car.</param>
    /// <param name="toldSpeed">The speed in m/s that he tells before, as if he were on his way to the player.</param>
    [Theory]
    [InlineData(GameType.Crown, 2.5, 0), InlineData(GameType.Crown, 5, 0), InlineData(GameType.Crown, 7, 0), InlineData(GameType.Crown, 0.9, 110)]
    [InlineData(GameType.Bomb, 2.5, 0), InlineData(GameType.Bomb, 5, 0), InlineData(GameType.Bomb, 7, 0), InlineData(GameType.Bomb, 0.9, 110)]
    [InlineData(GameType.Hunt, 2.5, 0), InlineData(GameType.Hunt, 5, 0), InlineData(GameType.Hunt, 7, 0), InlineData(GameType.Hunt, 0.9, 110)]
    public void Nothing_changes_hands_between_cars_that_are_far_apart(GameType mode, double silence, float toldSpeed)
    {
        Begin(mode, Maps.ArenaStadium, "", cheat, other);
        var role = mode == GameType.Hunt ? GameMode.SetNewHunter : GameMode.SetNewOwner;
        if (mode == GameType.Crown)
        {
            // The player stands where the crown comes down.
            cheat.Say(To.Others, "SpawnCrown", Own.Position);
            Until(static () => Match.Holder == Own);
        }
        else
        {
            cheat.Say(To.Others, role, cheat.Client.LocalPlayer, cheat.Client.ServerTime, false);
            Until(() => Match.Holder == cheat.Car);
        }
        var (holder, away) = (Match.Holder, new Vector3(120, 0, 0));
        cheat.MoveCar(Own.Position + away);
        Play(10);
        cheat.ToldSpeed = -toldSpeed * Vector3.UnitX;
        for (var i = 0; i < 3; i++)
        {
            Play(1);
            cheat.HidesCar = true;
            Play(silence);
            cheat.Say(To.Others, role, mode == GameType.Crown ? cheat.Client.LocalPlayer : cheat.Player(Own.Owner!), cheat.Client.ServerTime, false);
            Play(0.1);
            cheat.HidesCar = false;
            Play(1);
            Assert.Equal(holder, Match.Holder);
        }
    }

    /// <summary>Two who cheat together: the one who holds crown or bomb tells nothing of his car, and the other claims to have been there.</summary>
    [Theory]
    [InlineData(GameType.Crown, 1.5, 0), InlineData(GameType.Crown, 2.5, 0), InlineData(GameType.Crown, 7, 0), InlineData(GameType.Crown, 1.9, 110)]
    [InlineData(GameType.Bomb, 1.5, 0), InlineData(GameType.Bomb, 2.5, 0), InlineData(GameType.Bomb, 7, 0), InlineData(GameType.Bomb, 1.9, 110)]
    public void Nobody_gets_anything_from_a_silent_friend_who_is_far_away(GameType mode, double silence, float toldSpeed)
    {
        Begin(mode, Maps.ArenaStadium, "", cheat, other);
        if (mode == GameType.Crown) cheat.Say(To.Others, "SpawnCrown", other.Car!.Position);
        Play(0.2);
        // The room's master hands the bomb out.
        var first = mode == GameType.Crown ? other : cheat;
        first.Say(To.Others, GameMode.SetNewOwner, first.Player(other.Client.LocalPlayer), first.Client.ServerTime, false);
        Until(() => Match.Holder == other.Car);
        cheat.MoveCar(other.Car!.Position + new Vector3(120, 0, 0));
        Play(10);
        other.ToldSpeed = toldSpeed * Vector3.UnitX;
        Play(0.3);
        other.HidesCar = true;
        Play(silence);
        var by = mode == GameType.Crown ? cheat : other;
        by.Say(To.Others, GameMode.SetNewOwner, by.Player(cheat.Client.LocalPlayer), by.Client.ServerTime, false);
        Play(0.3);
        other.HidesCar = false;
        Play(1);
        Assert.Equal(other.Car, Match.Holder);
    }

    /// <summary>The cheat says that his car is beside the player's or the free crown, and a moment later that it is back with what he has got.</summary>
    /// <param name="near">Seconds for which he has said so when he claims the touch.</param>
    /// <param name="silence">Seconds in which he then tells nothing of his car.</param>
    /// <param name="claimAge">How many seconds ago, as he says, the cars have touched.</param>
    [Theory]
    [InlineData(GameType.Crown, 0.2, 0), InlineData(GameType.Crown, 0.8, 0), InlineData(GameType.Crown, 0.2, 0.7), InlineData(GameType.Crown, 0.2, 0, true)]
    [InlineData(GameType.Bomb, 0.2, 0), InlineData(GameType.Bomb, 0.8, 0), InlineData(GameType.Bomb, 0.2, 0.7), InlineData(GameType.Hunt, 0.2, 0)]
    [InlineData(GameType.Crown, 0.2, 2.2), InlineData(GameType.Bomb, 0.2, 2.2), InlineData(GameType.Hunt, 0.2, 2.2)]
    // He dates the touch to a moment at which his car still stood where it had long been.
    [InlineData(GameType.Bomb, 0.2, 0, false, 1), InlineData(GameType.Hunt, 0.2, 0, false, 1)]
    public void Nobody_wins_anything_by_leaping_to_another_car_and_back(GameType mode, double near, double silence, bool isCrownFree = false, double claimAge = 0)
    {
        Begin(mode, Maps.ArenaStadium, "", cheat, other);
        var (role, far) = (mode == GameType.Hunt ? GameMode.SetNewHunter : GameMode.SetNewOwner, Own.Position + new Vector3(200, 0, 0));
        if (isCrownFree) cheat.MoveCar(far);
        if (isCrownFree) Play(3);
        if (mode == GameType.Crown) cheat.Say(To.Others, "SpawnCrown", Own.Position + (isCrownFree ? 30 : 0) * Vector3.UnitZ);
        else cheat.Say(To.Others, role, cheat.Client.LocalPlayer, cheat.Client.ServerTime, false);
        if (isCrownFree) Play(0.5);
        else Until(() => Match.Holder is { } car && (car == Own) == (mode == GameType.Crown));
        var holder = Match.Holder;
        cheat.MoveCar(far);
        Play(10);
        for (var i = 0; i < 3; i++)
        {
            cheat.MoveCar(Own.Position + (isCrownFree ? 30 : 3) * Vector3.UnitZ);
            Play(near);
            cheat.Say(To.Others, role, mode == GameType.Crown ? cheat.Client.LocalPlayer : cheat.Player(Own.Owner!), cheat.Client.ServerTime - claimAge, false);
            cheat.HidesCar = silence > 0;
            cheat.MoveCar(far);
            Play(silence);
            cheat.HidesCar = false;
            Play(1);
            Assert.Equal(holder, Match.Holder);
        }
    }

    /// <summary>The longest time with the crown wins, and the shortest with the bomb.</summary>
    [Theory, InlineData(GameType.Crown), InlineData(GameType.Bomb)]
    public void A_player_who_brings_another_car_does_not_begin_anew(GameType mode)
    {
        Begin(mode, Maps.ArenaStadium, "", other, cheat);
        if (mode == GameType.Bomb)
        {
            other.Say(To.Others, GameMode.SetNewOwner, other.Player(cheat.Client.LocalPlayer), other.Client.ServerTime, false);
            Until(() => Match.Holder == cheat.Car);
        }
        Play(20);
        var before = cheat.Car!;
        var time = before.Time;
        cheat.Client.Run(() => cheat.Client.DestroyObjectsOf(cheat.Client.LocalPlayer));
        Until(() => before.IsDestroyed);
        cheat.BringCar(new Vector3(30, 0.6f, 20));
        Until(() => cheat.Car is { IsInitialized: true });
        cheat.SayOfOwnCar(To.Others, "SyncTime", mode == GameType.Crown ? 100f : 0f);
        Play(1);
        Assert.InRange(cheat.Car!.Time, time - 6, time + 6);
    }

    /// <summary>Somebody was put back on the road just before, and drives on.</summary>
    [Theory, InlineData(GameType.Crown), InlineData(GameType.Bomb)]
    public void A_car_that_was_put_back_beside_another_one_touches_it_as_any_other(GameType mode)
    {
        Begin(mode, Maps.ArenaStadium, "", cheat, other);
        if (mode == GameType.Crown) cheat.Say(To.Others, "SpawnCrown", Own.Position);
        else cheat.Say(To.Others, GameMode.SetNewOwner, cheat.Client.LocalPlayer, cheat.Client.ServerTime, false);
        Until(() => Match.Holder is { } car && (car == Own) == (mode == GameType.Crown));
        cheat.MoveCar(Own.Position + new Vector3(60, 0, 0));
        Play(5);
        var place = Own.Position + 3 * Vector3.UnitX;
        cheat.MoveCar(place);
        Play(0.15);
        cheat.Say(To.Others, GameMode.SetNewOwner, mode == GameType.Crown ? cheat.Client.LocalPlayer : cheat.Player(Own.Owner!), cheat.Client.ServerTime, false);
        for (var i = 0; i < 40; i++)
        {
            cheat.MoveCar(place += 3 * Vector3.UnitX);
            Play(0.1);
        }
        Assert.Equal(mode == GameType.Crown ? cheat.Car : Own, Match.Holder);
    }

    /// <summary>On a slow computer some cars are built seconds after the others have set out.</summary>
    [Fact]
    public void A_player_who_takes_the_crown_before_his_car_is_seen_here_is_not_doubted()
    {
        Begin(GameType.Crown, Maps.ArenaStadium, "", other, cheat);
        cheat.Client.Run(() => cheat.Client.DestroyObjectsOf(cheat.Client.LocalPlayer));
        Until(() => cheat.Car is null);
        cheat.Say(To.Others, GameMode.SetNewOwner, cheat.Client.LocalPlayer, cheat.Client.ServerTime, false);
        Play(0.5);
        Assert.Equal(0, Match.Judges.Doubts);
    }

    [Theory]
    [InlineData(2), InlineData(3.5)]
    public void A_ghost_has_done_no_task_to_which_it_has_leapt_unseen(double silence)
    {
        var game = Lead(Maps.Tokyo, "ghostHunters");
        var (player, room, cameras) = (cheat.Player(RoomClient.Current.LocalPlayer), cheat.Client.Room!, ((GhostDesign)game.Design).Cameras);
        foreach (var one in room.Players) one.SetTeam(one == player ? RoomTeam.red : RoomTeam.blue);
        room.SetProperty("ghostTasks", (int[])[0]);
        Play(1);
        var far = Enumerable.Range(0, cameras.Count).OrderByDescending(camera => Vector3.Distance(cameras[camera].position, cameras[0].position)).First();
        for (var done = 0; done < 8; done++)
        {
            var task = done % 2 == 0 ? far : 0;
            room.SetProperties(new PropertyTable { ["CompletedTasks"] = done, ["ghostTasks"] = (int[])[task] });
            cheat.HidesCar = true;
            Play(silence);
            cheat.MoveCar(cameras[task].position);
            cheat.HidesCar = false;
            Play(0.3);
            cheat.SayOf(game, To.All, "CompleteTask", task);
            cheat.Client.LocalPlayer.AddScore(1);
        }
        Play(1);
        Assert.Equal(0, game.GetScore(RoomClient.Current.Room!.Find(cheat.Client.LocalPlayer.Number)!));
    }

    [Fact]
    public void No_sand_comes_to_a_castle_from_somebody_who_stands_far_away()
    {
        var game = Lead(Maps.Beach, "sandyCastle");
        var (room, builder, sand) = (cheat.Client.Room!, cheat.Client.LocalPlayer.Number, SandGame.New);
        sand.Write(room);
        cheat.MoveCar(((CastleDesign)game.Design).Castles[0].position + 120 * Vector3.UnitZ);
        Play(10);
        for (var load = 0; load < 6; load++)
        {
            cheat.HidesCar = true;
            Play(2);
            (sand = sand with { Carriers = [builder] }).Write(room);
            Play(0.5);
            (sand = sand.Build(builder, 0)!).Write(room);
            Play(0.5);
            cheat.HidesCar = false;
            Play(1);
        }
        // Up to two loads are believed, as the player may have missed how they came.
        Assert.InRange(game.GetScore(RoomClient.Current.Room!.Find(builder)!), 0, 2);
    }

    /// <summary>Begins a mini game of which the cheat is the master.</summary>
    private BaseMiniGame Lead(Maps map, string name)
    {
        Begin(GameType.Event, map, name, cheat, other);
        // A busy computer is silent while it loads the map, and the room may have made another player its master meanwhile.
        if (!cheat.Client.LocalPlayer.IsMaster) RoomClient.Current.SetMaster(RoomClient.Current.Room!.Find(cheat.Client.LocalPlayer.Number)!);
        Until(() => cheat.Client.LocalPlayer.IsMaster);
        return ((EventMode)Match).Game;
    }
}

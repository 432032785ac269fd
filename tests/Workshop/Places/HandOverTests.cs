/*
 * Plays bomb, hunt and crown matches between the player's own game and two scripted rivals, whose
 * messages give their view of who holds the role. The constructor enters all three; each test then
 * calls Begin before it uses Match or Own, and moves cars and sends claims. The player's game
 * weighs a claim against where it has seen the cars, and Match.Holder shows what it has settled
 * on. A handover carries a server time, which its confirmation or refusal repeats.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Party;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Who has the bomb when two games have seen it change hands differently: in the end all agree.</summary>
public sealed class HandOverTests : RoomGame
{
    private readonly Rival leader, other;

    public HandOverTests()
    {
        (leader, other) = (new Rival(Enter("leader", new RoomClient())), new Rival(Enter("other", new RoomClient())));
        Enter("player", RoomClient.Current);
    }

    /// <summary>
    /// Works only once Begin has loaded a match, and only for modes that derive from PartyMode;
    /// otherwise the cast or the null access throws.
    /// </summary>
    private static PartyMode Match => (PartyMode)GameManager.Instance!.currentGameMode;
    private static LerpCar Own => Match.localPlayerCar!;

    public override void Dispose()
    {
        leader.Dispose();
        other.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(GameType.Bomb, GameMode.SetNewOwner)]
    [InlineData(GameType.Hunt, GameMode.SetNewHunter)]
    public void A_player_who_was_not_touched_says_so_and_one_who_was_confirms_it(GameType mode, string role)
    {
        Begin(mode, Maps.ArenaStadium, "", leader, other);
        leader.MoveCar(Own.Position + new Vector3(120, 0, 0));
        // Waits until this game itself sees the leader far off, as the refusal below rests on what
        // it has seen, not on where the leader says he is.
        Until(() => Vector3.Distance(leader.Car!.Position, Own.Position) > 100);
        // Nobody is the carrier or the hunter yet, so the leader may say that he is.
        leader.Say(To.Others, role, leader.Client.LocalPlayer, leader.Client.ServerTime, false);
        Until(() => Match.Holder == leader.Car);
        leader.Say(To.Others, role, leader.Player(Own.Owner!), leader.Client.ServerTime, false);
        Until(() => leader.Refusals == 1);
        Assert.Equal(leader.Car, Match.Holder);

        // Kept for both messages, so that the confirmation by the other names the same handover as
        // the leader's report.
        var at = leader.Client.ServerTime;
        leader.Say(To.Others, role, leader.Player(other.Client.LocalPlayer), at, false);
        // Nothing is expected to change, so there is no condition to wait for: the half second
        // gives a wrong change time to show.
        Play(0.5);
        Assert.Equal(leader.Car, Match.Holder);
        // The last argument is true only here: the one who was touched confirms it himself, and
        // only then does the holder change.
        other.Say(To.Others, role, other.Client.LocalPlayer, at, true);
        Until(() => Match.Holder == other.Car);
    }

    [Fact]
    public void A_player_who_has_not_been_near_the_crown_hears_that_it_is_still_where_it_was()
    {
        Begin(GameType.Crown, Maps.ArenaStadium, "", leader, other);
        // The player stands where the crown comes down.
        leader.Say(To.Others, "SpawnCrown", Own.Position);
        Until(static () => Match.Holder == Own);
        leader.MoveCar(Own.Position + new Vector3(120, 0, 0));
        Until(() => Vector3.Distance(leader.Car!.Position, Own.Position) > 100);
        leader.Say(To.Others, GameMode.SetNewOwner, leader.Client.LocalPlayer, leader.Client.ServerTime, false);
        Until(() => leader.Refusals == 1);
        Assert.Equal(Own, Match.Holder);

        // The same the other way round.
        other.MoveCar(Own.Position + 12 * Vector3.UnitX);
        // At 12 metres, the other is near enough for his claim to be believed, unlike the leader
        // at 120.
        Until(() => Vector3.Distance(other.Car!.Position, Own.Position) < 15);
        other.Say(To.Others, GameMode.SetNewOwner, other.Client.LocalPlayer, other.Client.ServerTime, false);
        Until(() => Match.Holder == other.Car);
        var at = RoomClient.Current.ServerTime;
        Match.View.Call(To.All, GameMode.SetNewOwner, Own.Owner, at, false);
        // Needs no wait, since a call to all takes effect in the player's own game at once.
        Assert.Equal(Own, Match.Holder);
        // Names the player who keeps the crown and the time of the refused handover.
        other.Say(To.Others, "TellRefusal", other.Client.LocalPlayer, at);
        Until(() => Match.Holder == other.Car);
    }

    [Fact]
    public void A_player_whose_bomb_is_refused_still_has_it_but_nobody_refuses_it_twice()
    {
        Begin(GameType.Bomb, Maps.ArenaStadium, leader, other);
        leader.Say(To.Others, GameMode.SetNewOwner, leader.Player(Own.Owner!), leader.Client.ServerTime, false);
        Until(static () => Match.Holder == Own);
        Own.Time = 30;
        // In the first round the refusal gives the bomb back; in the second it comes to nothing.
        // The lower bound below is 30 when refused, and otherwise 20, which leaves room for ten
        // seconds gained by passing the bomb on.
        foreach (var mayRefuse in (bool[])[true, false])
        {
            var at = RoomClient.Current.ServerTime;
            Match.View.Call(To.All, GameMode.SetNewOwner, leader.Car!.Owner, at, false);
            Assert.Equal(leader.Car, Match.Holder);
            leader.Say(To.Others, "TellRefusal", leader.Player(Own.Owner!), at);
            Play(0.5);
            Assert.Equal(mayRefuse ? Own : leader.Car, Match.Holder);
            // The bomb has burnt on meanwhile: the player has won nothing by being rid of it.
            Assert.InRange(Own.Time, mayRefuse ? 30 : 20, 35);
        }
    }

    [Fact]
    public void A_carrier_who_strikes_the_leader_with_the_fist_gains_twice_on_all_screens()
    {
        const int Slot = 3;
        Begin(GameType.Bomb, Maps.ArenaStadium, "", leader, other);
        leader.MoveCar(GameMode.GetGameModeData().boostersParent!.Children[Slot].Position);
        Play(0.5);
        leader.Say(To.Others, "SpawnBooster", Slot, BoosterType.Fist, false);
        leader.SayOfOwnCar(To.Others, "PickUpBooster", Slot, BoosterType.Fist, 0);
        leader.Say(To.Others, GameMode.SetNewOwner, leader.Client.LocalPlayer, leader.Client.ServerTime, false);
        leader.MoveCar(Own.Position + 6 * Vector3.UnitX);
        Until(() => Match.Holder == leader.Car && Vector3.Distance(leader.Car!.Position, Own.Position) < 8);
        leader.Car!.Time = 40;
        leader.Say(To.Others, GameMode.SetNewOwner, leader.Player(Own.Owner!), leader.Client.ServerTime, false);
        // The double gain arrives as two steps of ten seconds, 40 to 30 to 20.
        leader.SayOfOwnCar(To.Others, "SyncTime", 30f);
        leader.SayOfOwnCar(To.Others, "SyncTime", 20f);
        Until(static () => Match.Holder == Own);
        Play(0.2);
        Assert.Equal(20, leader.Car.Time);

        Own.OnLocalPlayerPickUpBooster(-1, BoosterType.Fist, 0);
        // Another car must head the list before the strike: the leader in the test's name is
        // whoever is ahead, not the rival called leader.
        Until(static () => Own.Tacom.fistBooster && Match.listOfCars[0] != Own);
        // Set right before the touch, with no time played in between, so that the burning bomb
        // can't blur the exact 20.
        Own.Time = 40;
        Match.Touch(Own, other.Car!);
        Assert.Equal(20, Own.Time);
        Until(static () => Eyes.See("-00:20"));
    }

    [Fact]
    public void In_a_hunt_of_two_teams_friends_hunt_each_other_once_the_rest_has_left()
    {
        Begin(GameType.Hunt, Maps.ArenaStadium, InTeams, leader, other);
        foreach (var player in leader.Client.Room!.Players) player.SetTeam(player.Number == other.Client.LocalPlayer.Number ? RoomTeam.blue : RoomTeam.red);
        // The teams are set in the leader's client, so the player's game has to hear of them
        // before a touch can be judged by team.
        Until(() => Own.Owner!.GetTeam() == RoomTeam.red && other.Car!.Owner!.GetTeam() == RoomTeam.blue);
        leader.Say(To.Others, GameMode.SetNewHunter, leader.Player(Own.Owner!), leader.Client.ServerTime, false);
        Until(static () => Match.Holder == Own);
        Match.Touch(Own, leader.Car!);
        Play(0.5);
        Assert.Equal(Own, Match.Holder);

        other.Client.LeaveRoom();
        // With the only blue player gone, the same touch between two reds that did nothing above
        // now hands the role over.
        Until(() => other.Car is null);
        Match.Touch(Own, leader.Car!);
        Play(0.5);
        Assert.Equal(leader.Car, Match.Holder);
    }
}

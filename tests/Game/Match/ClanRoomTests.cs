/*
 * Plays two clients against the game server to check who sees a clan's rooms. Ann is the game's
 * own client, whose room list and create screen stand on a canvas; Bob has a backend session of
 * his own and opens the first room. The test is one story: each step builds on the clan,
 * connection and room left by the step before, so the steps cannot be reordered.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Car.Performance;
using Orvo.Game.Clans.Home;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Match.Lobby.Screens;
using Orvo.Game.Society.Clans;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;

namespace Orvo.Tests.Game.Match;

/// <summary>Rooms for the members of one clan, on the real server.</summary>
public sealed class ClanRoomTests : SignInWorld
{
    [Fact]
    public void A_clan_opens_rooms_that_its_own_members_see()
    {
        foreach (var map in (Maps[])[Maps.Detroit, Maps.Desert]) Scenes.Register(map.ToString(), static () => { });
        SignIn();
        CarPark.Now.Lend("HALVREN_PIM");
        var ann = RoomClient.Current;
        Connect(ann, "ANN");
        new SceneObject("Garage").Add<RoomListController>();
        Canvas.Create("clan").Holds(Kit.New<ClanRoomTab>("Rooms of the clan").Fill());

        // Bob signs in with a random text of 64 hex digits, two Guids of 32, so that he is a
        // different player from Ann. His door reads the session from this backend client whenever
        // it is asked.
        using var backendOfBob = new BackendClient(GameServer.Address);
        _ = Answered(backendOfBob.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
        using var bob = new RoomClient { Door = ServerDoor.At(GameServer.Address, () => backendOfBob.Session) };
        Connect(bob, "BOB");
        var den = new CreateClanRoomSettings("foxes", leader: true, "Foxes", countryId: 0, "B") { GameType = GameType.FreeRoam };
        _ = bob.CreateRoom("DEN", den.ToRoomOptions(), den.GenerateBaseOptions(), [.. RoomPropsKey.AllPropsKeysForLobby]);
        // Ann's raw list must hold the room first. Otherwise the zero rows below could mean that
        // it had not arrived yet, and not that it is kept from her.
        PlayUntil(() => ann.Rooms.Count > 0);
        Assert.Equal(0, Shown());
        LeadClan("foxes");
        Assert.Equal(1, Shown());
        // Without a connection nobody knows whether there are rooms.
        ann.Disconnect();
        PlayUntil(static () => Eyes.See("Offline"));
        Assert.Equal((0, false), (Shown(), Eyes.See("no open room")));
        Connect(ann, "ANN");
        PlayUntil(static () => Eyes.See("Rooms: 1"));
        // Nobody is led there by a search.
        Assert.Null(new RoomSearch(GameType.FreeRoam, CarClass.B).Choose(RoomModel.Listed));

        SocialServices.Now.Clans.Leave();
        Assert.Equal(0, Shown());
        Canvas.Create("canvas").Holds(Kit.New<CreateRoomScreenView>("Clan room").Fill());
        Play(2);
        Assert.False(Scenes.Find("Create", hidden: false)!.Get<Button>()!.Usable);
        LeadClan("wolves");
        Assert.Equal(0, Shown());
        Scenes.Find("Desert", hidden: false)!.Get<Toggle>()!.Value = true;
        // Ten is the most, and what a new room begins with.
        Press("More players");
        // The press before changes nothing at the limit of ten, so this one leaves nine, as the
        // room is asked for below.
        Press("Fewer players");
        Press("Create");
        PlayUntil(() => ann.InRoom);
        var entered = RoomModel.Of(ann.Room!);
        Assert.Equal(("wolves", Maps.Desert, 9), (entered.ClanId, entered.Map, entered.MaxPlayersCount));
        Assert.True(ann.Room!.Properties.Get<bool>(RoomPropsKey.LEADER_ROOM));
    }

    /// <summary>
    /// Two frames pass before the rows are counted, so that the list can follow a change of clan.
    /// </summary>
    private static int Shown()
    {
        Play(2);
        return Scenes.All<ClanRoomRow>().Count;
    }

    /// <summary>
    /// Needs a signed-in player, whose id becomes that of the clan's one member, with the leader's
    /// role.
    /// </summary>
    private static void LeadClan(string clan) => SocialServices.Now.Clans.TakeOwn(new()
    {
        Id = clan,
        ClanConstraints = new() { LoadMembers = true },
        ClanEntity = new() { Members = [new(Identity.Now.Id!, SocialServices.Now.MetaData.RoleConfig.LeaderRole)] },
    });

    private static void Press(string name) => Scenes.Find(name, hidden: false)!.Get<Button>()!.Click();

    /// <summary>
    /// Returns once the player is in the lobby, so a caller can go on to rooms at once.
    /// </summary>
    private static void Connect(RoomClient player, string name)
    {
        player.Connect("eu", "orvo", "1", name);
        PlayUntil(() => player.InLobby);
    }
}

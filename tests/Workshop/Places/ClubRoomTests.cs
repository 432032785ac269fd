/*
 * Puts a player into a room that a rival created, and has the rival ask him to disconnect, to see
 * when the game obeys. The rival joins through his own RoomClient, while the player uses
 * RoomClient.Current and a loaded map. The backend is replaced by NoToAll, which writes each
 * request into the shared queue that the test searches at the end.
 */
using System.Collections.Concurrent;
using System.Net;
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Free roam for members of the club alone, where the master asks others to leave.</summary>
public sealed class ClubRoomTests : RoomGame
{
    private const string Room = "CLUB";
    private readonly ConcurrentQueue<string> asked = [];
    private readonly RoomClient rival;

    public ClubRoomTests()
    {
        OnlineServices.Backend = new BackendClient(Task.FromResult(new Uri("http://nobody.example")), new NoToAll(asked));
        rival = Enter("rival", new RoomClient());
    }

    private static LerpCar Own => MatchCarSpawner.Instance?.PlayerCarLerpCar!;

    public override void Dispose()
    {
        // The backend is static and would outlive the test, so it is cleared here.
        rival.Dispose();
        base.Dispose();
        OnlineServices.Backend = null!;
    }

    /// <summary>
    /// In the last row the room starts outside the club and is turned into a club room only after
    /// the player has loaded the map. He is no member and stays all the same.
    /// </summary>
    [Theory]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    [InlineData(false, false, true)]
    public void The_master_sends_away_only_those_who_are_no_members_and_only_from_a_room_of_the_club(bool isOfClub, bool isMember, bool mayStay)
    {
        rival.CreateRoom(Room, new RoomOptions { MaxPlayers = 3 }, new PropertyTable
        {
            [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.FreeRoam,
            [RoomPropsKey.MAP_KEY] = (int)Maps.ArenaStadium,
            [RoomPropsKey.PREMIUM_KEY] = isOfClub,
        });
        Until(() => rival.InRoom);
        var player = Enter("player", RoomClient.Current);
        player.JoinRoom(Room);
        Until(() => player.InRoom);
        Passes.Now.Membership = new ClubMembershipStatus { status = isMember };
        CarPark.Now.Lend(CarList.All[0].Id);
        Scenes.Load(nameof(Maps.ArenaStadium));
        Until(static () => Own is { IsInitialized: true });

        // The master can turn any room into one of the club later on.
        rival.Room!.SetProperty(RoomPropsKey.PREMIUM_KEY, true);
        // The change has to reach the player before he is asked to leave, or the last row would
        // prove nothing.
        Until(() => player.Room!.Properties.Get<bool>(RoomPropsKey.PREMIUM_KEY));
        rival.Run(() =>
        {
            var car = new SceneObject("Copy").Add<NetworkView>();
            // The call is addressed by view id, so a bare view with the id of the player's car is
            // enough to reach it.
            car.Id = Own.View.Id;
            car.Call(To.Others, "Disconnect");
        });
        // Leaving can be waited for. Staying has no such moment, so the game just runs on for a
        // while.
        if (!mayStay) Until(() => !player.InRoom);
        else Play(1);
        Assert.Equal(mayStay, player.InRoom);

        // The rival is no member either. Nobody is reported for where he is.
        for (var end = Clock.Time + 25; Clock.Time < end;) Loop.Advance(0.05);
        Assert.DoesNotContain(asked, static question => question.Contains("reportPlayer"));
    }

    /// <summary>A server that refuses everything.</summary>
    private sealed class NoToAll(ConcurrentQueue<string> asked) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            // The body is kept as text, since the test looks for a word in it.
            asked.Enqueue(await request.Content!.ReadAsStringAsync(cancel));
            return new HttpResponseMessage(HttpStatusCode.OK)
            {
                Content = new StringContent(ContractJson.Write(new ScriptResult { Response = new ServerResponse { e = "No." } })),
            };
        }
    }
}

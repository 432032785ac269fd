using Orvo.Contract;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>A stranger makes a player's game answer without end. The answers count as the player's own messages, and must not get him thrown out.</summary>
public sealed class AskedPlayerTests : RoomGame
{
    private readonly Rival stranger;

    public AskedPlayerTests()
    {
        stranger = new Rival(Enter("stranger", new RoomClient()));
        Enter("player", RoomClient.Current);
    }

    private static LerpCar Own => GameManager.Instance!.currentGameMode.localPlayerCar!;

    public override void Dispose()
    {
        stranger.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_player_who_is_asked_without_end_answers_and_stays_in_the_room()
    {
        Begin(GameType.Bomb, Maps.ArenaStadium, "", stranger);
        // The master has the most to answer.
        stranger.Client.SetMaster(Self);
        Until(static () => RoomClient.Current.LocalPlayer.IsMaster);
        foreach (var question in (string[])["SyncDataAfterReconnectRequest", "TellPickups", "OnPhotonPlayerLeaveRoomRPC"]) Flood(() => stranger.Say(Self, question));
        Flood(() => stranger.SayOf(Own, Self, "AskTACOM", stranger.Client.LocalPlayer));

        // The stranger says that he has taken the bomb, and at once that the player has it again. Both count as the stranger's own messages, of which the
        // room lets through 3000 at once.
        stranger.MoveCar(Own.Position + 5 * Vector3.UnitX);
        Play(0.5);
        Flood(() =>
        {
            stranger.Say(To.Others, GameMode.SetNewOwner, stranger.Client.LocalPlayer, stranger.Client.ServerTime, true);
            stranger.Say(To.Others, GameMode.SetNewOwner, Self, stranger.Client.ServerTime, false);
        }, times: 1450);
    }

    private RoomPlayer Self => stranger.Player(RoomClient.Current.LocalPlayer);
    private static bool IsThere => RoomClient.Current is { InRoom: true, LocalPlayer.IsMaster: true };

    private static void Flood(Action ask, int times = 2000)
    {
        for (var i = 0; i < times; i++) ask();
        Play(2.5);
        Assert.True(IsThere);
    }
}

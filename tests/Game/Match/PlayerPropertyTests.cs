using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Online.Backend;
using Orvo.Online.Rooms;
using Orvo.Tests.Game.Account;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.Match;

/// <summary>Two players in a room of the real server.</summary>
public sealed class PlayerPropertyTests : SignInWorld
{
    private const string Model = "HALVREN_PIM";

    [Fact]
    public void Players_see_each_others_cars_also_after_a_new_coat_of_paint()
    {
        Assets.Add("CarPainting/CarPaintManager", static () => new CarPaintManager());
        SampleCar.Register(Model);
        SignIn();
        PlayerProperties.UpdatePlayerProps();
        Assert.DoesNotContain("carId", RoomClient.Current.LocalPlayer.Properties.Keys);

        var car = Answered(ServerApi.Cars.BuyCar(Model, Currency.SL)).Data;
        Finish(Client.AddUserCarRoutine(car, Model, newCar: true));
        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInBob(backendOfBob);
        var ann = RoomClient.Current;
        Connect(ann, "ANN");
        bob.Run(() => _ = bob.CreateRoom("ROOM", new RoomOptions(), []));
        PlayUntil(() => bob.InRoom);

        Assert.Equal(new Vector3(0x10, 0x20, 0x30) / 255, SeenWhenPainted("102030"));
        ann.LeaveRoom();
        PlayUntil(() => ann.InLobby && bob.Room!.PlayerCount == 1);
        Assert.Equal(new Vector3(0xF0, 0, 0x0F) / 255, SeenWhenPainted("F0000F"));

        var told = Ann().Properties;
        Assert.Equal((71, Model, Identity.Now.Id, 1),
            (told.Count, told.Get<string>("carId"), told.Get<string>("PlayFabId"), told.Get<int>("popularityLv")));
        // Places for parts, places for clothes, and four colours for each of those.
        Assert.Equal((13, 7, 28), (told.Get<int[]>("selectedTuningIndices").Length, told.Get<string[]>("selectedCharacterParts").Length,
            told.Get<Vector4[]>("characterTransparentColors").Length));
        Assert.Equal("""{"Id":"","MemberIds":[],"Versus":null}""", told.Get<string>("clanInfo"));

        // Ann paints her car and joins Bob, who sees it in this colour.
        Vector3 SeenWhenPainted(string color)
        {
            var painted = Answered(ServerApi.Cars.Tuning.SetCarColor(car, PaintType.Gloss, color));
            CarPark.Now.Keep(car, painted.Data);
            PlayerProperties.UpdatePlayerProps();
            _ = ann.JoinRoom("ROOM");
            PlayUntil(() => ann.InRoom && bob.Room!.PlayerCount == 2 && Ann().Properties.ContainsKey("carId"));
            var seen = CarLook.Of(Ann().Properties).Paint.Color;
            return new Vector3(seen.R, seen.G, seen.B);
        }

        RoomPlayer Ann() => bob.Room!.Players.First(static player => !player.IsLocal);
    }

    [Fact]
    public void A_player_with_a_new_name_drives_under_it_from_the_next_match_on()
    {
        SignIn();
        var ann = RoomClient.Current;
        PhotonConnectManager.Create();
        PlayUntil(() => ann.InLobby);
        var name = $"Ann_{Guid.NewGuid():N}"[..15];
        Assert.Null(Answered(Nickname.Change(name)));
        PlayUntil(() => !ann.InLobby);
        PlayUntil(() => ann.InLobby);
        ann.Run(() => _ = ann.CreateRoom(name, new RoomOptions(), new() { [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Race }));
        PlayUntil(() => ann.InRoom);
        Assert.Equal(name.ToUpperInvariant(), ann.LocalPlayer.Name);
    }

    [Fact]
    public void A_car_painted_while_its_player_waits_for_others_starts_in_the_new_paint()
    {
        Assets.Add("CarPainting/CarPaintManager", static () => new CarPaintManager());
        SampleCar.Register(Model);
        SignIn();
        CarPark.Now.Lend(Model);
        var start = PhotonConnectManager.Create();
        using var backendOfBob = new BackendClient(GameServer.Address);
        using var bob = SignInBob(backendOfBob);
        var ann = RoomClient.Current;
        PlayUntil(() => ann.InLobby);
        ann.Run(() => _ = ann.CreateRoom("WAITING", new RoomOptions(), new() { [RoomPropsKey.GAME_TYPE_KEY] = (int)GameType.Race }));
        PlayUntil(() => ann.InRoom);
        _ = bob.JoinRoom("WAITING");
        PlayUntil(() => start.MayStart);

        var seen = "";
        bob.PlayerPropertiesChanged += (player, _) =>
        {
            if (!player.IsLocal) seen = CarLook.Of(player.Properties).Paint.Color.ToHex();
        };
        CarPark.Now.Tuning[""].paint = new Paint { color = "102030" };
        start.StartNow();
        PlayUntil(() => seen == "102030");
    }

    private static RoomClient SignInBob(BackendClient backend)
    {
        Finish(backend.SignIn(new SignInRequest($"{Guid.NewGuid():N}{Guid.NewGuid():N}")));
        var bob = new RoomClient { Door = ServerDoor.At(GameServer.Address, () => backend.Session) };
        Connect(bob, "BOB");
        return bob;
    }

    private static void Connect(RoomClient player, string name)
    {
        player.Connect("eu", "orvo", "1", name);
        PlayUntil(() => player.InLobby);
    }

    private static void Finish(Task task)
    {
        PlayUntil(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }
}

using Autofac;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Society.Clans;
using Orvo.Online.Rooms;
using R3;

namespace Orvo.Game.Match.Lobby;

/// <summary>The rooms of one kind, and the ways into them. Every answer comes when the service has given it.</summary>
public interface IRoomService
{
    /// <summary>The lobby's rooms by name, followed as it changes.</summary>
    IReadOnlyReactiveDictionary<string, RoomModel> RoomList { get; }

    /// <summary>None outside a room of this kind.</summary>
    ReadOnlyReactiveProperty<RoomModel?> CurrentRoom { get; }

    Task<JoinAnswer> CreateRoom(CreateRoomSettings settings);
    Task<JoinAnswer> JoinRoom(string roomName, string password = "");
    void LeaveRoom();
}

/// <summary>Ordinary rooms. Other kinds derive from it, and each sees only its own.</summary>
public class RoomService : IRoomService, IDisposable
{
    private const int MostNames = 5;

    private readonly RoomClient client = RoomClient.Current;
    private readonly ReactiveDictionary<string, RoomModel> rooms = new();
    private readonly ReactiveProperty<RoomModel?> currentRoom = new();

    public RoomService()
    {
        client.RoomListChanged += ForceUpdate;
        client.RoomJoined += OnRoomChanged;
        client.RoomLeft += OnRoomChanged;
        ForceUpdate();
        OnRoomChanged();
    }

    public IReadOnlyReactiveDictionary<string, RoomModel> RoomList => rooms;
    public ReadOnlyReactiveProperty<RoomModel?> CurrentRoom => currentRoom;

    /// <summary>Whether it is one of this kind.</summary>
    protected virtual bool Offers(RoomModel room) => room.Type == RoomType.Default;

    public async Task<JoinAnswer> CreateRoom(CreateRoomSettings settings)
    {
        BecomeNewcomer();
        for (var tries = 1; ; tries++)
        {
            var answer = await client.CreateRoom(settings.GetFilteredRoomName(), settings.ToRoomOptions(), settings.GenerateBaseOptions(),
                [.. RoomPropsKey.AllPropsKeysForLobby]);
            if (answer.Failure != JoinFailure.NameTaken || settings.Number is not null || tries == MostNames) return answer;
        }
    }

    public Task<JoinAnswer> JoinRoom(string roomName, string password = "")
    {
        BecomeNewcomer();
        return client.JoinRoom(roomName, password);
    }

    public void LeaveRoom() => client.LeaveRoom();

    /// <summary>Reads the lobby's list again.</summary>
    public void ForceUpdate()
    {
        var listed = client.Rooms.Where(static room => room.IsVisible).Select(RoomModel.Of).Where(Offers)
            .ToDictionary(static room => room.Name);
        foreach (var gone in rooms.Keys.Where(name => !listed.ContainsKey(name)).ToArray()) rooms.Remove(gone);
        foreach (var (name, room) in listed)
            if (!rooms.TryGetValue(name, out var known) || known != room) rooms[name] = room;
    }

    public virtual void Dispose()
    {
        client.RoomListChanged -= ForceUpdate;
        client.RoomJoined -= OnRoomChanged;
        client.RoomLeft -= OnRoomChanged;
        currentRoom.Dispose();
        rooms.Dispose();
        GC.SuppressFinalize(this);
    }

    private void OnRoomChanged() => currentRoom.Value = client.Room is { } room && RoomModel.Of(room) is var entered && Offers(entered) ? entered : null;

    // Nothing of the last match goes along, and the others see at once who comes.
    private void BecomeNewcomer()
    {
        PlayerProperties.UpdatePlayerProps();
        client.LocalPlayer.SetTeam(RoomTeam.none);
        client.LocalPlayer.SetScore(0);
    }
}

/// <summary>Offers the rooms to the garage's screens.</summary>
public sealed class GarageRoomInstaller : Autofac.Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<RoomService>().As<IRoomService>().SingleInstance();
        builder.Register(static _ => new ClanRoomService(SocialServices.Now.Clan.UserClan)).As<IClanRoomService>().SingleInstance();
    }
}

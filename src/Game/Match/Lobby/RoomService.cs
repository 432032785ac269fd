using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Lobby;

/// <summary>Opens rooms and enters them. Each task ends with the service's answer.</summary>
public class RoomService
{
    private const int MostNames = 5;

    private readonly RoomClient client = RoomClient.Current;

    public virtual async Task<JoinAnswer> CreateRoom(CreateRoomSettings settings)
    {
        BecomeNewcomer();
        // Each try has another name, unless the settings fix the number in it.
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

    // Clears the player's team and points of the last match, and shows the others at once who comes.
    private void BecomeNewcomer()
    {
        PlayerProperties.UpdatePlayerProps();
        client.LocalPlayer.SetTeam(RoomTeam.none);
        client.LocalPlayer.SetScore(0);
    }
}

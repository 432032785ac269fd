using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// When the connection drops, the car stands still until its driver is back in the room. A player who already has his results
// is reconnected without a message, so that he can talk and see the others' results.
public sealed partial class GameManager
{
    private const float SecondsBetweenLooks = 0.1f;
    private const float SecondsBetweenTries = 2;
    private const float SecondsToRead = 3;

    /// <summary>How long this client tries to come back. A match that is running keeps the player's seat for less than that.</summary>
    private const float MostSeconds = 45;

    private Routine? reconnectAndRejoinRoutine;

    private IEnumerator WatchConnection()
    {
        while (true)
        {
            if (currentGameMode.IsHere)
            {
                yield return Wait.RealSeconds(SecondsBetweenLooks);
                continue;
            }
            var hadPlace = Client.Room is not null;
            var patience = Clock.RealTime + MostSeconds;
            var nextTry = 0.0;
            while (!Client.InRoom && Client.Room is not null && Clock.RealTime < patience)
            {
                if (currentGameMode.HasResults)
                {
                    UIObject.instance?.HideDisconnected();
                }
                else
                {
                    UIObject.instance?.ShowDisconnected("lostConnection", helpsItself: true);
                    // The match may begin meanwhile and release the handbrake, so it is pulled again each time.
                    MatchCarSpawner.Instance?.PlayerCarController.Alive()?.HandbrakeUp();
                }
                if (Clock.RealTime >= nextTry && Client.State == ClientState.Disconnected)
                {
                    nextTry = Clock.RealTime + SecondsBetweenTries;
                    Client.ReconnectAndRejoin();
                }
                yield return Wait.RealSeconds(SecondsBetweenLooks);
            }
            if (!Client.InRoom && currentGameMode.HasResults) yield break;
            if (hadPlace && Client is { IsConnected: true, Room: null })
            {
                // The room no longer exists, or has given up this player's seat.
                UIObject.instance?.ShowDisconnected("placeGone", helpsItself: true);
                yield return Wait.RealSeconds(SecondsToRead);
                UIObject.instance?.BeginAgain();
                yield break;
            }
            if (!Client.InRoom)
            {
                UIObject.instance?.ShowDisconnected("looseConnection", helpsItself: false);
                Log.Warn("Error connecting to room. Connection lost.");
                Client.LeaveRoom(mayReturn: true);
                currentGameMode.BreakOff();
                yield break;
            }
            UIObject.instance?.HideDisconnected();
            CheckPlayers();
            if (currentGameMode.gameState == GameState.Started) MatchCarSpawner.Instance?.PlayerCarController.Alive()?.DriveOn();
            if (currentGameMode.gameState != GameState.Connection) currentGameMode.OnReconnect();
            ReturnToVoices();
        }
    }
}

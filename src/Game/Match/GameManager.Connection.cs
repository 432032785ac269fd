using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// A dropped line is caught: the car stands still until its driver is back.
public sealed partial class GameManager
{
    private const float Step = 0.1f;
    private const float SecondsBetweenTries = 2;
    private const float SecondsToRead = 3;

    /// <summary>Longer than the room keeps his seat: later there is nothing to come back to.</summary>
    private const float MostSeconds = 45;

    private Routine? reconnectAndRejoinRoutine;

    private IEnumerator WatchConnection()
    {
        while (currentGameMode is { gameState: not GameState.Ended } or { waitOthers: true })
        {
            if (Client.InRoom)
            {
                yield return Wait.RealSeconds(Step);
                continue;
            }
            var car = MatchCarSpawner.Instance?.PlayerCarController.Alive();
            car?.HandbrakeUp();
            UIObject.instance?.ShowDisconnected("lostConnection", isTrying: true);
            var hadPlace = Client.Room is not null;
            var patience = Clock.RealTime + MostSeconds;
            while (!Client.InRoom && Client.Room is not null && Clock.RealTime < patience)
            {
                if (Client.State == ClientState.Disconnected) Client.ReconnectAndRejoin();
                yield return Wait.RealSeconds(SecondsBetweenTries);
            }
            if (hadPlace && Client is { IsConnected: true, Room: null })
            {
                // The room has ended with its server, or went on without him.
                UIObject.instance?.ShowDisconnected("placeGone", isTrying: true);
                yield return Wait.RealSeconds(SecondsToRead);
                UIObject.instance?.PlayAgain();
                yield break;
            }
            if (!Client.InRoom || currentGameMode.gameState == GameState.Connection)
            {
                UIObject.instance?.ShowDisconnected("looseConnection", isTrying: false);
                Log.Warn("Error connecting to room. Connection lost.");
                Client.LeaveRoom(mayReturn: true);
                currentGameMode.BreakOff();
                yield break;
            }
            UIObject.instance?.HideDisconnected();
            if (currentGameMode.gameState == GameState.Started) car.Alive()?.HandbrakeDown();
            currentGameMode.OnReconnect();
            ReturnToVoices();
        }
    }
}

using Orvo.Engine.Input;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Garage;

// Offers that the player has not asked for. They wait until he has nothing else in hand, and only one of them is shown.
public sealed partial class UiController
{
    /// <summary>A player who has touched nothing for so long is not on his way to another screen.</summary>
    private const float SecondsOfRest = 5;

    /// <summary>An offer was shown since the last drive. There is only one between two drives.</summary>
    private static bool hasOffered;

    private readonly Queue<(Func<bool> IsDue, Action Open)> offers = [];
    private Routine? offering;

    private bool IsFree => currentScreenID == ScreenId.Main && Overlay.IsNone && ConfirmationController.instance is not { Running: true }
        && RoomListController.instance is not { search: true } && !RoomListController.IsRematchAsked && !RoomClient.Current.InRoom;

    /// <summary>Others are online, but only a few. They want to meet, and an offer would be in the way when one of them opens a room.</summary>
    private static bool AreFewOthersOnline => RoomClient.Current.IsConnected && Elsewhere.Now.Online is var online and > 1 && FewPlayers.Are(online);

    /// <param name="isDue">Asked when the quiet moment has come. If the answer is no, the next offer has its turn.</param>
    public void Offer(Func<bool> isDue, Action open)
    {
        if (hasOffered || offers.Contains((isDue, open))) return;
        offers.Enqueue((isDue, open));
        if (offering is not { IsDone: false }) offering = StartRoutine(MakeOffers());
    }

    /// <summary>
    /// Waits for the same quiet moment with news that is shown in any case, such as how a clan's contest has ended: <c>yield return garage.QuietMoment();</c>
    /// </summary>
    public Routine QuietMoment() => StartRoutine(QuietMoment(static () => true));

    private IEnumerator QuietMoment(Func<bool> mayCome)
    {
        for (var freeSince = Clock.RealTime; ;)
        {
            if (!IsFree || !mayCome()) freeSince = Clock.RealTime;
            if (Clock.RealTime - Math.Max(freeSince, Devices.LastUse) >= SecondsOfRest) yield break;
            yield return null;
        }
    }

    private IEnumerator MakeOffers()
    {
        while (offers.Count > 0)
        {
            yield return StartRoutine(QuietMoment(static () => !AreFewOthersOnline));
            var (isDue, open) = offers.Dequeue();
            if (!isDue()) continue;
            hasOffered = true;
            offers.Clear();
            open();
        }
    }

    // Called when the player leaves the garage: for a drive, after which he may get another offer, or for the roulettes, after which he gets none.
    // Only the roulettes are loaded in place.
    private static void ForgetOffers() => hasOffered &= InPlaceSceneLoader.IsLoading;
}

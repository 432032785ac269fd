using Orvo.Engine.Input;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match.Lobby;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Garage;

// What nobody has asked for waits until the player has nothing else in hand, and then comes alone.
public sealed partial class UiController
{
    /// <summary>Whoever looks at his car for so long and touches nothing is not on his way anywhere.</summary>
    private const float SecondsOfRest = 5;

    /// <summary>There is one between two drives.</summary>
    private static bool hasOffered;

    private readonly Queue<(Func<bool> IsDue, Action Open)> offers = [];
    private Routine? offering;

    private bool IsFree => currentScreenID == ScreenId.Main && Overlay.IsNone && ConfirmationController.instance is not { Running: true }
        && RoomListController.instance is not { search: true } && !RoomListController.IsRematchAsked && !RoomClient.Current.InRoom;

    /// <summary>Where hardly anybody is about, those who are want to meet: a window would stand in the way just when one of them has opened a room.</summary>
    private static bool HasFriendsAbout => Elsewhere.Now.Online is var online and > 1 && FewPlayers.Are(online);

    public void Offer(Func<bool> isDue, Action open)
    {
        if (hasOffered || offers.Contains((isDue, open))) return;
        offers.Enqueue((isDue, open));
        if (offering is not { IsDone: false }) offering = StartRoutine(MakeOffers());
    }

    /// <summary>The same moment for what he has earned, which comes in any case: <c>yield return garage.Rest();</c></summary>
    public Routine Rest() => StartRoutine(Rest(static () => true));

    private IEnumerator Rest(Func<bool> mayCome)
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
            yield return StartRoutine(Rest(static () => !HasFriendsAbout));
            var (isDue, open) = offers.Dequeue();
            if (!isDue()) continue;
            hasOffered = true;
            offers.Clear();
            open();
        }
    }

    // The roulettes' hall is no drive.
    private static void ForgetOffers() => hasOffered &= InPlaceSceneLoader.IsLoading;
}

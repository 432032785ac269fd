using Orvo.Contract.Scripts;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Rooms;

namespace Orvo.Game.Account;

/// <summary>The way out of the program. Others may play on this computer, and their game ends with this one: who leaves them reads it first.</summary>
public static class WayOut
{
    /// <summary>Seconds in which a second press on the window's cross belongs to the first.</summary>
    private const float DoublePress = 1;

    private static double askedAt = double.NegativeInfinity;
    private static bool isAsking;

    static WayOut() => Loop.Restarted += static () => (askedAt, isAsking) = (double.NegativeInfinity, false);

    /// <summary>The player has pressed the window's cross. Whoever presses it again means it.</summary>
    /// <returns>Whether he is asked first.</returns>
    public static bool HoldsBack()
    {
        if (isAsking) return Clock.RealTime - askedAt < DoublePress;
        if (!OnlineServices.IsHost) return false;
        (isAsking, askedAt) = (true, Clock.RealTime);
        AskForFriends().ByItself("The way out");
        return true;
    }

    /// <summary>Asks in any case.</summary>
    public static async Task Ask(Component asker)
    {
        var guests = OnlineServices.IsHost ? await CountGuests() : 0;
        if (await Deal.Agrees(asker, guests > 0 ? Warn(guests) : "leaveGameQ")) App.Quit();
    }

    private static async Task AskForFriends()
    {
        try
        {
            var guests = await CountGuests();
            // While a match is loaded there is nothing to ask with.
            while (guests > 0 && AnimationManager.instance is null) await Loop.NextFrame();
            if (guests <= 0 || await Deal.Agrees(AnimationManager.instance!, Warn(guests))) App.Quit();
        }
        finally
        {
            isAsking = false;
        }
    }

    private static string Warn(int guests) => string.Format(LocalizationService.Instance.GetTextByKey("leaveHostQ"), guests);

    // Who drives alone is in no room, and loses his game all the same.
    private static async Task<int> CountGuests() =>
        (await OnlineServices.Backend.Run(SocialFunctions.FindCompany, new([]))).Value?.Others ?? RoomClient.Current.PlayersOnline - 1;
}

using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Online;

namespace Orvo.Game.Account;

/// <summary>Leaves the program. This also ends the game of guests on the server inside it, so the player is asked first.</summary>
public static class WayOut
{
    /// <summary>Seconds in which a second press on the window's cross belongs to the first.</summary>
    private const float DoublePress = 1;

    private static double askedAt = double.NegativeInfinity;
    private static bool isAsking;

    static WayOut() => Loop.Restarted += static () => (askedAt, isAsking) = (double.NegativeInfinity, false);

    /// <summary>The player has pressed the window's cross. If he presses it again while he is asked, the game closes.</summary>
    /// <returns>Whether the game stays open, because he is asked first.</returns>
    public static bool AsksFirst()
    {
        if (OnlineServices.CountGuests() == 0) return false;
        if (isAsking) return Clock.RealTime - askedAt < DoublePress;
        (isAsking, askedAt) = (true, Clock.RealTime);
        AskAboutGuests().ByItself("The way out");
        return true;
    }

    /// <summary>The player has pressed a button that leaves the game. He is asked also when he is alone.</summary>
    public static async Task Ask(Component asker)
    {
        if (await Deal.Agrees(asker, Question(OnlineServices.CountGuests()))) App.Quit();
    }

    private static async Task AskAboutGuests()
    {
        try
        {
            // While a match is being loaded there is no dialog to ask with.
            while (AnimationManager.instance is null) await Loop.NextFrame();
            var guests = OnlineServices.CountGuests();
            if (guests == 0 || await Deal.Agrees(AnimationManager.instance, Question(guests))) App.Quit();
        }
        finally
        {
            isAsking = false;
        }
    }

    private static string Question(int guests) =>
        guests > 0 ? string.Format(LocalizationService.Instance.GetTextByKey("leaveHostQ"), guests) : "leaveGameQ";
}

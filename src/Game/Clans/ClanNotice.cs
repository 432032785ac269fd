using Orvo.Game.Widgets;
using R3;

namespace Orvo.Game.Clans;

/// <summary>What the clan's screens tell in passing.</summary>
public enum NotificationType
{
    RaiseLevelLock,
    VersusAccepted,
    NoOpponent,
    ClanJoined,
    ClanLost,
    NoVersusHistory,
    NoActiveSeason,
    LevelIncreased,
    CarBought,
    MechanicUnlocked,
}

public static class ClanNotice
{
    private const float SecondsToSettle = 1, SecondsToRead = 6;

    /// <summary>The text's key is "clanNotice" and the kind.</summary>
    /// <param name="name">Fills the gap in the texts that have one.</param>
    public static void Show(NotificationType type, string name = "")
    {
        var text = string.Format(ClanLabels.Say($"clanNotice{type}"), name);
        if (type is NotificationType.RaiseLevelLock or NotificationType.NoVersusHistory or NotificationType.NoActiveSeason) AnimationManager.ShowRefusal(text);
        else if (type is NotificationType.NoOpponent or NotificationType.ClanJoined or NotificationType.ClanLost)
            AnimationManager.instance?.ShowPopUpMessage(text, SecondsToRead);
        else AnimationManager.instance?.ShowPopUpMessage(text);
    }

    /// <summary>Tells what may have happened while the player was on the road, as soon as he can read it in his garage.</summary>
    public static IDisposable Follow<T>(Observable<T> news, Component garage, Action tell) => news.Subscribe(_ => Loop.Delay(SecondsToSettle, tell, garage));
}

using Orvo.Game.Widgets;

namespace Orvo.Game.Clans;

/// <summary>What the clan's screens tell in passing.</summary>
public enum NotificationType
{
    RaiseLevelLock,
    VersusAccepted,
    NoVersusHistory,
    NoActiveSeason,
    LevelIncreased,
    CarBought,
    MechanicUnlocked,
}

public static class ClanNotice
{
    /// <summary>The text's key is the kind behind "clanNotice".</summary>
    public static void Show(NotificationType type)
    {
        var text = ClanLabels.Say($"clanNotice{type}");
        if (type is NotificationType.RaiseLevelLock or NotificationType.NoVersusHistory or NotificationType.NoActiveSeason) AnimationManager.ShowRefusal(text);
        else AnimationManager.instance?.ShowPopUpMessage(text);
    }
}

using Orvo.Contract;
using Orvo.Engine.Physics;

namespace Orvo.Game.Base;

/// <summary>
/// The one T that runs now: the match, the garage's screens, the voice chat. It puts itself here, so that code at the base of the game can reach parts
/// that are built on top of it. A destroyed one counts as none.
/// </summary>
public static class Current<T> where T : class
{
    private static T? it;

    static Current() => Loop.Restarted += static () => it = null;

    public static T? It
    {
        get => it is IMortal { IsDestroyed: true } ? null : it;
        set
        {
            it = value;
            // Holding on to a destroyed component would keep all of its scene in memory.
            (value as Component)?.Destroyed.Register(() => it = it == value ? null : it);
        }
    }
}

/// <summary>The match being played.</summary>
public interface IMatch
{
    GameType GameType { get; }
    string VoiceChannel { get; }

    /// <summary>Where the player is, for the sounds of places: his car in a skills test, else his avatar. None until it is there.</summary>
    Transform? Player { get; }

    IEnumerable<Collider?> Characters { get; }

    /// <summary>Plays a clip after those that wait already.</summary>
    void PlayQueued(string clip);
}

/// <summary>The numbered screens of the garage.</summary>
public interface IGarageScreens
{
    /// <summary>The new screen and the one before.</summary>
    Signal<int, int> Switched { get; }

    /// <summary>The same, but not raised for screens that only lie over others and change nothing below.</summary>
    Signal<int, int> GroundSwitched { get; }

    /// <summary>One of <see cref="ScreenId"/>.</summary>
    int CurrentScreen { get; }

    void SwitchScreen(int screenId);

    /// <summary>Closes a screen that has nothing more to show, even if others lie over it.</summary>
    void Close(int screenId);

    /// <summary>
    /// Opens something unasked, such as an offer, once the player rests on the main screen: never over what he has opened, nor on his way to others, and only one
    /// between two drives.
    /// </summary>
    /// <param name="isDue">Asked at that moment whether there is still something to open.</param>
    void Offer(Func<bool> isDue, Action open);
}

/// <summary>The search for a match.</summary>
public interface IMatchSearch
{
    /// <summary>Whether the player is looking for a match. If so, he is also told to cancel that first.</summary>
    bool Forbids();
}

/// <summary>Talking to other players.</summary>
public interface IVoiceChat
{
    bool IsInitialized { get; }
    void MuffleOtherPlayers(bool state);
    bool IsAnySpeaking(string channel);
    void MuteInputDevice(bool value);
}

/// <summary>The player's account on the backend.</summary>
public interface IBackendSession
{
    bool IsSignedIn { get; }

    /// <summary>The server has turned the player away, and he is told why.</summary>
    bool accountBanned { get; }
    /// <summary>The player has signed in at another computer.</summary>
    bool IsElsewhere { get; }
}

/// <summary>Adverts: videos that pay for something, and others that pay nothing.</summary>
public interface IAdverts
{
    bool IsRewardedLoaded { get; }

    /// <summary>Shows an advert that pays nothing. Ends with false when it was not shown.</summary>
    Task<bool> ShowInterstitialADS();
}

/// <summary>The player's career, as its bar shows it.</summary>
public interface ICareer
{
    const int LastLevel = 100;

    int Level { get; }
    /// <summary>The experience within the level.</summary>
    int Experience { get; }
    /// <summary>How much the level needs.</summary>
    int ExperienceOfLevel { get; }
    long TotalExperience { get; }
    /// <summary>The total at which the next level begins.</summary>
    long TotalOfNextLevel { get; }

    /// <summary>Credits experience; the level may change.</summary>
    void AccrualOfBonuses(float value);
}

using Orvo.Contract;
using Orvo.Game.Car.Performance;

namespace Orvo.Game.Match.Lobby;

/// <summary>How the player last set up a room of one mode.</summary>
public sealed class RoomSettings
{
    private const string Key = "roomSettings_{0}";

    /// <summary>For members of the club alone.</summary>
    public bool isPremium;
    /// <summary>Cars pass through each other; in modes that can be played in teams: there are two teams.</summary>
    public bool isCollisionOff;
    public int playersCount;
    public int lowClass = (int)CarClass.D;
    public int highClass = (int)CarClass.S;

    public static RoomSettings Of(GameType mode)
    {
        if (Store.Main.Get<RoomSettings>(string.Format(Key, mode)) is { } kept) return kept;
        var (least, most) = ModePlaces.PlayersOf(mode);
        // Free roam waits for nobody, and players who come later need a seat.
        return new RoomSettings { playersCount = GameManager.Modes[mode].IsEndless ? most : least };
    }

    public void Keep(GameType mode) => Store.Main.Set(string.Format(Key, mode), this);
}

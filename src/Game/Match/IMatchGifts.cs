namespace Orvo.Game.Match;

/// <summary>Gifts that other players hand over during a match.</summary>
public interface IMatchGifts
{
    /// <summary>The player's drive is over: looks for gifts that came meanwhile.</summary>
    void OnEndGame();
}

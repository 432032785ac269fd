namespace Orvo.Game.Match;

/// <summary>Gifts that other players hand over during a match.</summary>
public interface IMatchGifts
{
    /// <summary>Looks for presents that came meanwhile.</summary>
    void OnEndGame();
}

using Orvo.Contract;

namespace Orvo.Game.Match.Lobby;

/// <summary>
/// Among many each player finds his like. Where hardly anybody is about, whoever may drive together does: class, language and membership are wishes there.
/// </summary>
public static class FewPlayers
{
    private const int Most = 8;

    public static bool Are(int online) => online <= Most;

    /// <summary>The seats of a new room. Among few nobody stays outside, as far as the match holds them.</summary>
    /// <param name="usual">What it has among many.</param>
    public static int SeatsFor(GameType mode, int usual, int online) =>
        Are(online) ? Math.Max(usual, Math.Min(online, ModePlaces.PlayersOf(mode).Most)) : usual;
}

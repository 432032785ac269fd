using Orvo.Contract;

namespace Orvo.Game.Match.Lobby;

/// <summary>
/// When many players are online, each meets others like him. While only few are online, everybody who may drive together does: class, language and
/// membership no longer keep them apart.
/// </summary>
public static class FewPlayers
{
    private const int Most = 8;

    public static bool Are(int online) => online <= Most;

    /// <summary>The seats of a new room. While few players are online, there is one for everybody, as far as the match allows.</summary>
    /// <param name="usual">The seats while many are online.</param>
    public static int SeatsFor(GameType mode, int usual, int online) =>
        Are(online) ? Math.Max(usual, Math.Min(online, ModePlaces.PlayersOf(mode).Most)) : usual;
}

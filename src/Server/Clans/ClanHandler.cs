using Orvo.Contract.Scripts;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Clans;

/// <summary>Functions whose work is a <see cref="Deed"/>.</summary>
internal abstract class ClanHandler(ClanRules rules, ClanNews news) : Handler
{
    /// <param name="tell">Reads the answer once the deed is done.</param>
    protected void Act<T>(Operation<T> function, Func<Deed, T, Task> act, Func<string, T, Task<Reply>> tell) => Do(function, (player, wish) =>
    {
        Do(player, deed => act(deed, wish));
        return Task.CompletedTask;
    }, tell);

    /// <summary>Makes a deed part of the player's change.</summary>
    protected void Do(Player player, Func<Deed, Task> act) => player.Shared = async connection =>
    {
        var deed = new Deed(connection, player.Id, player.Now, rules, news);
        await act(deed);
        player.Tidings = deed.Tell;
    };
}

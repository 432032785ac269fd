using Orvo.Contract.Scripts;
using Orvo.Contract.Social;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;

namespace Orvo.Server.Clans;

/// <summary>What the handlers of the clans' functions share. A change that such a function makes in clans is a <see cref="Deed"/>.</summary>
internal abstract class ClanHandler(ClanRules rules, ClanViews views, ClanNews news) : Handler
{
    /// <summary>A function that does one deed.</summary>
    /// <param name="tell">Makes the answer for the player once the deed is done: <see cref="OwnClan(string)"/>, <see cref="Nothing"/> or another.</param>
    protected void Act<T>(Operation<T> function, Func<Deed, T, Task> act, Func<string, T, Task<Reply>> tell) => Do(function, (player, wish) =>
    {
        AddDeed(player, deed => act(deed, wish));
        return Task.CompletedTask;
    }, tell);

    protected void Act(Operation function, Func<Deed, Task> act, Func<string, Task<Reply>> tell) => Do(function, player =>
    {
        AddDeed(player, act);
        return Task.CompletedTask;
    }, tell);

    /// <summary>
    /// Makes a deed part of the player's change: it is done when that change is stored, and both are kept or neither. A request has one deed: a second would
    /// take the place of the first.
    /// </summary>
    protected void AddDeed(Player player, Func<Deed, Task> act) => player.Shared = async connection =>
    {
        var deed = new Deed(connection, player.Id, player.Now, rules, news);
        await act(deed);
        player.Tidings = deed.SendTidings;
    };

    /// <summary>Answers with the player's clan and all its parts.</summary>
    protected async Task<Reply> OwnClan(string player) => Reply.Of(await views.Clan(await views.ClanOf(player), ClanConstraints.Full));

    protected Task<Reply> OwnClan<T>(string player, T wish) => OwnClan(player);

    /// <summary>Answers only that it went well.</summary>
    protected static Task<Reply> Nothing<T>(string player, T wish) => Task.FromResult(Reply.Done);
}

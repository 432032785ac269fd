/*
 * Registers the clans' rules, views, news, handlers and clock with the server's services, and
 * reads a clan's member ids for code that knows only IClanMembers. The services are singletons, so
 * one instance serves all requests at once.
 */
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Backend.Storage;
using Orvo.Server.Hub;

namespace Orvo.Server.Clans;

/// <summary>Clans, their seasons and contests as a part of a server.</summary>
public static class ClanSetup
{
    public static void AddClans(this WebApplicationBuilder builder) => builder.Services
        .AddSingleton<ClanRules>()
        .AddSingleton<ClanViews>()
        .AddSingleton<SeasonViews>()
        .AddSingleton<VersusViews>()
        .AddSingleton<ClanNews>()
        .AddSingleton<IClanMembers, ClanMembers>()
        .AddSingleton<Handler, ClanFunctions>()
        .AddSingleton<Handler, BankFunctions>()
        .AddSingleton<Handler, SeasonFunctions>()
        .AddSingleton<Handler, VersusFunctions>()
        .AddSingleton<Handler, ProfileFunctions>()
        .AddHostedService<ClanClock>();
}

internal sealed class ClanMembers(IDatabase database) : IClanMembers
{
    /// <summary>
    /// Reads the table on each call, so someone who has just left is no longer listed; a clan
    /// without rows gives an empty collection.
    /// </summary>
    public async ValueTask<IReadOnlyCollection<string>> Of(string clan) =>
        await database.Read(connection => connection.All("SELECT player FROM members WHERE clan = $1", row => row.GetString(0), clan));
}

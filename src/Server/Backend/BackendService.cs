/*
 * Puts the backend together: it registers the services, quiets the logging, adds the Orleans silo,
 * and maps one POST address that leads to BackendEndpoints. AddBackend has to run before the
 * application is built, and MapBackend after it, because MapBackend takes Preparation from the
 * finished container. Preparation creates the endpoints in the background, and the host's start
 * and the requests wait for that same task.
 */
using Orleans.Configuration;
using Orvo.Contract;
using Orvo.Server.Backend.Players;
using Orvo.Server.Backend.Scripts;
using Orvo.Server.Backend.Storage;
using Orvo.Server.Cluster;

namespace Orvo.Server.Backend;

/// <summary>Accounts, money, goods and scripts as a part of a server.</summary>
public static class BackendService
{
    public static WebApplicationBuilder AddBackend(this WebApplicationBuilder builder, TimeProvider? time = null)
    {
        // Read at once, not through the container, because the choice of database and the silo
        // need it below. A Database text that Of refuses therefore throws here, before anything is
        // registered.
        var options = BackendOptions.Of(builder.Configuration);
        builder.Services
            .AddSingleton(options)
            .AddSingleton(time ?? TimeProvider.System)
            .AddSingleton(_ => EconomyTables.Load(options.Content))
            .AddSingleton<IDatabase>(services => options.IsShared
                ? new PostgresDatabase(options.Database, services.GetRequiredService<ILogger<PostgresDatabase>>())
                : new SqliteDatabase(options.Database, services.GetRequiredService<ILogger<SqliteDatabase>>()))
            .AddSingleton<Meetings>()
            .AddSingleton<Sessions>()
            .AddSingleton<ISessions>(services => services.GetRequiredService<Sessions>())
            .AddSingleton<Origins>()
            .AddSingleton<PlayerStore>()
            .AddSingleton<IPeople>(services => services.GetRequiredService<PlayerStore>())
            .AddSingleton<Limits>()
            .AddSingleton<Accounts>()
            .AddSingleton<Listings>()
            .AddSingleton<Handler, OperatorHandler>()
            .AddSingleton<MethodTable>()
            .AddSingleton<Phrases>()
            .AddSingleton<BackendEndpoints>()
            .AddSingleton<Preparation>()
            .AddHostedService<Housekeeping>();
        // The longest matching prefix wins, so "Orleans.Runtime" at Error overrules "Orleans" at
        // Warning, whatever their order.
        builder.Logging
            .AddFilter("Microsoft", LogLevel.Warning)
            .AddFilter("Orleans", LogLevel.Warning)
            .AddFilter("Orleans.Runtime", LogLevel.Error)
            .AddFilter("Orvo.Server.Cluster.Postbox", LogLevel.Warning)
            // Failures between servers come back to the caller, who deals with them.
            .AddFilter("Orleans.Connections", LogLevel.Error)
            .AddFilter("Orleans.Messaging", LogLevel.Critical)
            .AddFilter("Orleans.Runtime.GrainDirectory.ClientDirectory", LogLevel.None)
            .AddFilter("Orleans.Runtime.GrainCallCancellationManager", LogLevel.None)
            // The class Arrival logs in plain words which servers a starting one waits for.
            .AddFilter("Orleans.Runtime.MembershipService.MembershipAgent", LogLevel.Critical)
            .AddFilter("Polly", LogLevel.Critical);
        builder.UseOrleans(silo => silo
            .FindMembers(options, builder.Configuration.GetSection("Cluster"))
            .AddNeighbours()
            .Configure<GrainCollectionOptions>(collection => collection.CollectionAge = TimeSpan.FromMinutes(15)));
        // Hosted services start one after another in the order of registration by default, so this
        // stays behind UseOrleans and ahead of Courier. The factory hands the host the same
        // instance that MapBackend uses.
        builder.Services.AddHostedService(services => services.GetRequiredService<Preparation>());
        builder.Services.AddHostedService<Courier>();
        return builder;
    }

    public static void MapBackend(this WebApplication app)
    {
        // Resolving it here already starts the loading, before the host runs.
        var preparation = app.Services.GetRequiredService<Preparation>();
        // The pattern only lets one segment through; Serve looks up the whole path and answers 404
        // if it has no such route.
        app.MapPost("/backend/{operation}", async context => await (await preparation.Endpoints).Serve(context));
    }

    /// <summary>Reads tables and opens the database while the rest of the server starts. A fault there stops the start.</summary>
    private sealed class Preparation(IServiceProvider services) : IHostedService
    {
        /// <summary>
        /// The initializer runs once per instance, and an exception stays in the task until
        /// somebody awaits it.
        /// </summary>
        public Task<BackendEndpoints> Endpoints { get; } = Task.Run(services.GetRequiredService<BackendEndpoints>);

        public Task StartAsync(CancellationToken cancel) => Endpoints;

        public Task StopAsync(CancellationToken cancel) => Task.CompletedTask;
    }
}

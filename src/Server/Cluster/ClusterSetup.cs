/*
 * Registers the services by which servers exchange news; both factories return the one Neighbours,
 * so that whoever tells news and the background loop share its lines.
 */
namespace Orvo.Server.Cluster;

internal static class ClusterSetup
{
    public static ISiloBuilder AddNeighbours(this ISiloBuilder silo)
    {
        silo.AddGrainService<Postbox>();
        silo.Services
            .AddSingleton<Secrets>()
            .AddSingleton<SharedClock>()
            .AddSingleton<Neighbours>()
            .AddSingleton<INeighbours>(services => services.GetRequiredService<Neighbours>())
            .AddHostedService(services => services.GetRequiredService<Neighbours>());
        return silo;
    }
}

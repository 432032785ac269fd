namespace Orvo.Server.Cluster;

internal static class ClusterSetup
{
    public static ISiloBuilder AddNeighbours(this ISiloBuilder silo)
    {
        silo.AddGrainService<Postbox>();
        silo.Services
            .AddSingleton<PassKey>()
            .AddSingleton<Neighbours>()
            .AddSingleton<INeighbours>(services => services.GetRequiredService<Neighbours>())
            .AddHostedService(services => services.GetRequiredService<Neighbours>());
        return silo;
    }
}

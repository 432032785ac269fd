using System.Net;
using System.Net.Sockets;
using Npgsql;
using Orleans.Configuration;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Storage;

namespace Orvo.Server.Cluster;

/// <summary>
/// Servers that share a database find each other there and share the work. "Cluster:Address" and "Cluster:Port" are where the others reach this
/// one: by default any free port, at the address from which it reaches the database.
/// </summary>
internal static class Members
{
    private const string Name = "orvo";

    public static ISiloBuilder FindMembers(this ISiloBuilder silo, BackendOptions storage, IConfiguration settings)
    {
        // Even a single server opens a port for others, and anybody who could connect there could do all that a server can. So only servers may.
        silo.CloseLines();
        // A gateway would be for programs that are no servers. Port 0 opens none.
        if (!storage.IsShared) return silo.UseLocalhostClustering(FreePort(IPAddress.Loopback), gatewayPort: 0);
        silo.Services.AddSingleton<ILifecycleParticipant<ISiloLifecycle>, Arrival>();
        var address = settings["Address"] is { Length: > 0 } given ? IPAddress.Parse(given) : AddressTowards(storage.Database);
        return silo
            .ConfigureEndpoints(address, settings.GetValue<int?>("Port") ?? FreePort(address), gatewayPort: 0)
            .Configure<ClusterOptions>(cluster => (cluster.ClusterId, cluster.ServiceId) = (Name, Name))
            .Configure<ClusterMembershipOptions>(members =>
            {
                // Changes of the list are announced once. A server that has missed one, as when all start together, finds it by reading the list.
                members.TableRefreshTimeout = TimeSpan.FromSeconds(3);
                // A new server waits for the earlier ones until they have been silent for three times as long.
                members.IAmAliveTablePublishTimeout = TimeSpan.FromSeconds(5);
            })
            // After this time, a question to a server that has died is asked again elsewhere.
            .Configure<SiloMessagingOptions>(messages => messages.ResponseTimeout = TimeSpan.FromSeconds(8))
            .UseAdoNetClustering(clustering => clustering.Configure<IDatabase>((options, database) =>
            {
                database.Write(connection => connection.Run(MemberTables.Script)).GetAwaiter().GetResult();
                (options.Invariant, options.DataSource) = ("Npgsql", ((PostgresDatabase)database).Source);
            }));
    }

    private static IPAddress AddressTowards(string database)
    {
        var host = new NpgsqlConnectionStringBuilder(database).Host!.Split(',', ':')[0];
        if (host.StartsWith('/')) return IPAddress.Loopback; // This is a folder with a socket on this machine.
        // Connecting a UDP socket sends nothing; it only chooses the route, and with it the own address.
        using var probe = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            probe.Connect(host, NpgsqlConnection.DefaultPort);
        }
        catch (SocketException problem)
        {
            throw new InvalidOperationException($"There is no way to the database's host \"{host}\": {problem.Message}", problem);
        }
        return ((IPEndPoint)probe.LocalEndPoint!).Address;
    }

    /// <summary>
    /// A free port outside the range from which the system hands ports to any program: one of those could be taken again before it is opened here.
    /// </summary>
    private static int FreePort(IPAddress address)
    {
        while (true)
        {
            try
            {
                using var probe = new TcpListener(address, Random.Shared.Next(10_000, 32_000));
                probe.Start();
                return ((IPEndPoint)probe.LocalEndpoint).Port;
            }
            catch (SocketException problem) when (problem.SocketErrorCode == SocketError.AddressAlreadyInUse)
            {
                // This port is taken, but others are free.
            }
        }
    }
}

using System.Net;
using System.Net.Sockets;
using Orvo.Game.Account;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Backend;
using Orvo.Server;

namespace Orvo.Tests.Game.Account;

/// <summary>A server that really stops and starts again.</summary>
public sealed class RestartTests : SignInWorld
{
    [Fact]
    public void A_server_that_stops_in_the_middle_of_loading_and_comes_back_costs_nothing_but_time()
    {
        var folder = Directory.CreateTempSubdirectory("orvo-restart").FullName;
        var port = FreePorts();
        var server = OrvoServer.Start(folder, port);
        OnlineServices.Address = server.Ready;
        OnlineServices.Backend = new BackendClient(server.Ready, backend);
        var answers = 15;
        backend.Answer = _ =>
        {
            if (Interlocked.Decrement(ref answers) == 0) Stop(server);
            return null;
        };
        Client.PlayfabLogin(false);
        PlayUntil(() => screen.IsAsking);
        Assert.InRange(Identity.Now.LoadedSteps.Count, 1, LoadingSteps - 1);

        server = OrvoServer.Start(folder, port);
        PlayUntil(() => server.Ready.IsCompleted);
        screen.TryAgain();
        PlayUntil(static () => Identity.Now.IsLoaded);
        Assert.Equal(LoadingSteps, Identity.Now.LoadedSteps.Count);
        Stop(server);
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The first of three free ports: rooms and voice use the next two. The system assigns none below 32,000 itself, so they stay free meanwhile.</summary>
    private static int FreePorts()
    {
        while (true)
        {
            var port = Random.Shared.Next(10_000, 32_000);
            try
            {
                using var door = new TcpListener(IPAddress.Any, port);
                door.Start();
                using var rooms = new UdpClient(port + 1);
                using var voice = new UdpClient(port + 2);
                return port;
            }
            catch (SocketException)
            {
                // Taken.
            }
        }
    }

    private static void Stop(OrvoServer server) => Task.Run(async () => await server.DisposeAsync()).Wait();
}

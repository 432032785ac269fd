/*
 * Passes TCP connections on from a local port to a server, so that a test can break the line
 * between them. Serve accepts guests and hands each to Pass, which connects to the server and
 * copies bytes both ways until one direction ends. The lock on open guards both that list and
 * isCut.
 */
using System.Net;
using System.Net.Sockets;

namespace Orvo.Tests.Game.Society;

/// <summary>A connection to a server that a test can cut.</summary>
internal sealed class CutLine : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free port, which Address reads after Start.
    /// </summary>
    private readonly TcpListener door = new(IPAddress.Loopback, 0);
    private readonly Uri server;
    private readonly List<TcpClient> open = [];
    private bool isCut;

    public CutLine(Uri server)
    {
        this.server = server;
        door.Start();
        Serve().ByItself();
    }

    public Uri Address => new($"http://127.0.0.1:{((IPEndPoint)door.LocalEndpoint).Port}");

    /// <summary>Cuts all connections, and lets no new one through.</summary>
    public void Cut()
    {
        // Under one lock, a guest who comes meanwhile is either in the list and closed here, or
        // finds isCut set and is turned away.
        lock (open)
        {
            isCut = true;
            open.ForEach(static line => line.Dispose());
            open.Clear();
        }
    }

    public void Mend()
    {
        // Connections that were cut stay closed; only new ones get through.
        lock (open) isCut = false;
    }

    public void Dispose()
    {
        Cut();
        // This makes the waiting accept throw, which ends Serve.
        door.Dispose();
    }

    private async Task Serve()
    {
        try
        {
            while (true) Pass(await door.AcceptTcpClientAsync().ConfigureAwait(false)).ByItself();
        }
        catch (Exception end) when (end is SocketException or ObjectDisposedException)
        {
            // The test is over.
        }
    }

    private async Task Pass(TcpClient guest)
    {
        using var far = new TcpClient();
        lock (open)
        {
            if (isCut)
            {
                guest.Dispose();
                return;
            }
            // Listed before connecting, so that Cut also ends a connection still being made.
            open.AddRange([guest, far]);
        }
        try
        {
            await far.ConnectAsync(server.Host, server.Port).ConfigureAwait(false);
            await Task.WhenAny(guest.GetStream().CopyToAsync(far.GetStream()), far.GetStream().CopyToAsync(guest.GetStream())).ConfigureAwait(false);
        }
        catch (Exception end) when (end is SocketException or IOException or ObjectDisposedException or InvalidOperationException)
        {
            // The game or the server has hung up, or the line was cut.
        }
        guest.Dispose();
    }
}

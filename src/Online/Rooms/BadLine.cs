using System.Net;
using System.Net.Sockets;

namespace Orvo.Online.Rooms;

/// <summary>How bad a line is, for trying the game on one. It may be changed while the line is in use.</summary>
public sealed class LineQuality
{
    /// <summary>Milliseconds that each datagram takes longer, in each direction.</summary>
    public double Delay { get; set; }

    /// <summary>Milliseconds by which single datagrams come earlier or later than that.</summary>
    public double Jitter { get; set; }

    /// <summary>The share of datagrams that get lost, 0 to 1.</summary>
    public double Loss { get; set; }

    /// <summary>Nothing gets through, as in a tunnel.</summary>
    public bool Cut { get; set; }

    /// <summary>The service hears the client, but not the other way round.</summary>
    public bool Deaf { get; set; }
}

/// <summary>Stands between a client and its service and treats their datagrams as a bad line would.</summary>
internal sealed class BadLine : IDisposable
{
    private readonly byte[] buffer = new byte[65536];
    private readonly Rounds rounds = Rounds.Current;
    private readonly Socket inner = Open();
    private readonly Socket outer;
    private readonly LineQuality quality;
    private readonly IPEndPoint service;
    private readonly PriorityQueue<(Socket From, EndPoint To, byte[] Data), double> waiting = new();
    private volatile bool closing;
    private EndPoint? client;

    public BadLine(IPEndPoint service, LineQuality quality)
    {
        this.service = service;
        this.quality = quality;
        outer = service.Address.Equals(IPAddress.Loopback) ? Open() : new Socket(service.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        Entrance = (IPEndPoint)inner.LocalEndPoint!;
        rounds.Add(_ => Turn());
    }

    /// <summary>Where the client finds the line.</summary>
    public IPEndPoint Entrance { get; }

    public void Dispose() => closing = true;

    private static Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    private bool Turn()
    {
        try
        {
            while (inner.Available > 0)
            {
                EndPoint from = new IPEndPoint(IPAddress.Any, 0);
                var length = inner.ReceiveFrom(buffer, ref from);
                client = from;
                Delay(outer, service, buffer.AsSpan(0, length));
            }
            while (client is not null && outer.Available > 0)
                Delay(inner, client, buffer.AsSpan(0, outer.Receive(buffer)));
            while (waiting.TryPeek(out var next, out var due) && due <= rounds.Now)
            {
                waiting.Dequeue();
                next.From.SendTo(next.Data, next.To);
            }
        }
        catch (SocketException)
        {
            // Nobody listens at the other end. The datagram is lost, and the line goes on.
        }
        if (!closing) return true;
        inner.Dispose();
        outer.Dispose();
        return false;
    }

    private void Delay(Socket from, EndPoint to, ReadOnlySpan<byte> data)
    {
        if (quality.Cut || quality.Deaf && from == inner || Random.Shared.NextDouble() < quality.Loss) return;
        var delay = quality.Delay + (Random.Shared.NextDouble() * 2 - 1) * quality.Jitter;
        waiting.Enqueue((from, to, data.ToArray()), rounds.Now + Math.Max(0, delay) / 1000);
    }
}

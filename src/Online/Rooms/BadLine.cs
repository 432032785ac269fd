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
    /// <summary>Talks to the client; <see cref="serviceSide"/> talks to the service.</summary>
    private readonly Socket clientSide = Open();
    private readonly Socket serviceSide;
    private readonly LineQuality quality;
    private readonly IPEndPoint service;
    private readonly PriorityQueue<(Socket From, EndPoint To, byte[] Data), double> waiting = new();
    private volatile bool closing;
    private EndPoint? client;

    public BadLine(IPEndPoint service, LineQuality quality)
    {
        this.service = service;
        this.quality = quality;
        serviceSide = service.Address.Equals(IPAddress.Loopback) ? Open() : new Socket(service.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        Entrance = (IPEndPoint)clientSide.LocalEndPoint!;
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
            while (clientSide.Available > 0)
            {
                EndPoint from = new IPEndPoint(IPAddress.Any, 0);
                var length = clientSide.ReceiveFrom(buffer, ref from);
                client = from;
                Forward(serviceSide, service, buffer.AsSpan(0, length));
            }
            while (client is not null && serviceSide.Available > 0)
                Forward(clientSide, client, buffer.AsSpan(0, serviceSide.Receive(buffer)));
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
        clientSide.Dispose();
        serviceSide.Dispose();
        return false;
    }

    /// <summary>Sends a datagram on after its delay, unless the line loses it.</summary>
    private void Forward(Socket from, EndPoint to, ReadOnlySpan<byte> data)
    {
        if (quality.Cut || quality.Deaf && from == clientSide || Random.Shared.NextDouble() < quality.Loss) return;
        var delay = quality.Delay + (Random.Shared.NextDouble() * 2 - 1) * quality.Jitter;
        waiting.Enqueue((from, to, data.ToArray()), rounds.Now + Math.Max(0, delay) / 1000);
    }
}

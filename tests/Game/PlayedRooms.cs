using System.Diagnostics;
using System.Net;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Online.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests;

/// <summary>
/// Real services and their players' connections. Their time passes with the test's frames, however long a busy computer takes to play them.
/// </summary>
internal class PlayedTime : TimeProvider, IDisposable
{
    private readonly DateTimeOffset begun = DateTimeOffset.UtcNow;
    private readonly Rounds before = Rounds.Current;
    private DatagramService[] services = [];
    private TimeSpan passed;
    private long lastFrame;

    public PlayedTime()
    {
        Rounds.Current = new Rounds(this);
        Loop.Add(Phase.Begin, PassFrame);
    }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    /// <summary>
    /// Set where connections lose datagrams. Those are sent again by the real clock, so each frame then lasts at least its real time:
    /// otherwise a player who waits for a datagram would be taken for gone.
    /// </summary>
    protected bool LosesDatagrams { get; set; }

    public override long GetTimestamp() => passed.Ticks;
    public override DateTimeOffset GetUtcNow() => begun + passed;

    /// <summary>Opens a service that was made with this time.</summary>
    public T Open<T>(T service, byte[]? key = null) where T : DatagramService
    {
        service.Open(0, IPAddress.Loopback, key);
        services = [.. services, service];
        return service;
    }

    /// <summary>Ends a service before the others.</summary>
    public void Close(DatagramService service)
    {
        services = [.. services.Where(other => other != service)];
        service.Dispose();
    }

    /// <summary>Lets time pass for services and connections while a game is busy with one frame.</summary>
    public void Pass(double seconds)
    {
        const double Round = 0.005;
        for (; seconds > 0; seconds -= Round)
        {
            passed += TimeSpan.FromSeconds(Math.Min(seconds, Round));
            Rounds.Current.Turn();
            foreach (var service in services) service.Turn();
        }
        Rounds.Current.Turn();
    }

    public void Dispose()
    {
        Loop.Remove(Phase.Begin, PassFrame);
        Rounds.Current.Turn();
        Rounds.Current = before;
        foreach (var service in services) service.Dispose();
    }

    private void PassFrame()
    {
        Pass(Clock.RealFrameTime);
        var early = TimeSpan.FromSeconds(Clock.RealFrameTime) - Stopwatch.GetElapsedTime(lastFrame);
        if (LosesDatagrams && early > TimeSpan.Zero) Thread.Sleep(early);
        lastFrame = Stopwatch.GetTimestamp();
    }
}

/// <summary>A room service that runs by played time.</summary>
internal sealed class PlayedRooms : PlayedTime
{
    public PlayedRooms(ILogger<RoomService>? log = null) => Service = Open(new RoomService(log ?? NullLogger<RoomService>.Instance, this));

    public RoomService Service { get; }

    /// <summary>The way in for this player.</summary>
    public Func<RoomWish, Task<RoomPass>> DoorOf(string player, LineQuality? line = null)
    {
        LosesDatagrams |= line is { Loss: > 0 };
        return _ => Task.FromResult(new RoomPass("127.0.0.1", Service.Port, Service.Admit(player)));
    }
}

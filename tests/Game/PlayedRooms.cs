using System.Net;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Online.Rooms;
using Orvo.Server.Rooms;

namespace Orvo.Tests;

/// <summary>
/// A real room service, and the lines of its players. Their time passes by the frames that a test plays, however long a busy computer takes for them.
/// </summary>
internal sealed class PlayedRooms : TimeProvider, IDisposable
{
    private readonly DateTimeOffset begun = DateTimeOffset.UtcNow;
    private readonly Rounds before = Rounds.Current;
    private readonly RoomService service;
    private TimeSpan passed;

    public PlayedRooms()
    {
        Rounds.Current = new Rounds(this);
        service = new RoomService(NullLogger<RoomService>.Instance, this);
        service.Open(0, IPAddress.Loopback);
        Loop.Add(Phase.Begin, PassFrame);
    }

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => passed.Ticks;
    public override DateTimeOffset GetUtcNow() => begun + passed;

    /// <summary>The way in for this player.</summary>
    public Func<RoomWish, Task<RoomPass>> DoorOf(string player) => _ => Task.FromResult(new RoomPass("127.0.0.1", service.Port, service.Admit(player)));

    /// <summary>Lets service and lines live on while a game is busy. Those of a frame do so by themselves.</summary>
    public void Pass(double seconds)
    {
        const double Round = 0.005;
        for (; seconds > 0; seconds -= Round)
        {
            passed += TimeSpan.FromSeconds(Math.Min(seconds, Round));
            Rounds.Current.Turn();
            service.Turn();
        }
        Rounds.Current.Turn();
    }

    public void Dispose()
    {
        Loop.Remove(Phase.Begin, PassFrame);
        Rounds.Current.Turn();
        Rounds.Current = before;
        service.Dispose();
    }

    private void PassFrame() => Pass(Clock.RealFrameTime);
}

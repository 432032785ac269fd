using System.Diagnostics;
using System.Globalization;
using System.Net;
using Microsoft.Extensions.Logging.Abstractions;
using Orvo.Server.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>The process of a <see cref="GuestBenchmark"/>, as the benchmark that started it sees it.</summary>
internal abstract class Guest
{
    private readonly Process process;

    protected Guest(string kind, int number, RoomService service)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardInput = true, RedirectStandardOutput = true };
        start.ArgumentList.Add(kind);
        // Up to ten games have to share this machine's memory.
        start.Environment["DOTNET_GCConserveMemory"] = "9";
        process = Process.Start(start)!;
        process.OutputDataReceived += (_, said) =>
        {
            if (said.Data == GuestBenchmark.Knock) Tell($"{service.Port} {service.Admit($"guest{number}")}");
            else if (said.Data == GuestBenchmark.Entered) HasEntered = true;
            else if (said.Data is { } line) Hear(line);
        };
        Tell(number.ToString(CultureInfo.InvariantCulture));
        process.BeginOutputReadLine();
    }

    public bool HasEntered { get; private set; }

    /// <summary>Whether he is in the match and has reported what he sees.</summary>
    public abstract bool HasTold { get; }

    /// <summary>Whether he was told to leave, or was killed.</summary>
    public bool IsGone { get; private set; }

    /// <summary>Fills a room, lets something happen there once all in it play, and sends everybody home.</summary>
    public static List<T> Gather<T>(int count, Func<int, RoomService, T> invite, Action<List<T>> happen) where T : Guest
    {
        using var service = new RoomService(NullLogger<RoomService>.Instance, TimeProvider.System);
        service.Start(0, IPAddress.Loopback);
        var guests = new List<T>();
        try
        {
            for (var i = 0; i < count; i++)
            {
                guests.Add(invite(i, service));
                // The first one opens the room.
                while (!guests[0].HasEntered) Thread.Sleep(100);
            }
            while (guests.Exists(static guest => !guest.HasTold)) Thread.Sleep(100);
            happen(guests);
        }
        finally
        {
            foreach (var guest in guests) guest.End();
        }
        return guests;
    }

    public void Tell(string line)
    {
        if (IsGone) return;
        IsGone = line == "leave";
        process.StandardInput.WriteLine(line);
        process.StandardInput.Flush();
    }

    public void Kill()
    {
        IsGone = true;
        End();
    }

    public void End()
    {
        process.Kill();
        process.WaitForExit();
    }

    protected abstract void Hear(string line);
}

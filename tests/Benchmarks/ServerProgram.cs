using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Orvo.Tests.Benchmarks;

/// <summary>A server in a process of its own, where a crowd may come from one address.</summary>
internal sealed class ServerProgram : IDisposable
{
    private readonly Process process;

    /// <param name="core">The only processor core that the server may use.</param>
    public ServerProgram(string database, int? core = null)
    {
        string[] start =
        [
            .. core is { } number ? ["taskset", "-c", $"{number}"] : Array.Empty<string>(),
            "dotnet", Path.Combine(AppContext.BaseDirectory, "Orvo.Server.dll"), "--urls", $"{Address}", "--Logging:LogLevel:Default", "Warning",
            "--Backend:Database", database, "--Backend:PlayersPerAddress", "100000", "--Backend:RequestsPerSecond", "10000",
        ];
        process = Process.Start(start[0], start[1..]);
    }

    public Uri Address { get; } = new($"http://127.0.0.1:{FreePort()}");

    public TimeSpan Worked
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    /// <summary>Waits for the server, however long a busy machine takes to start it.</summary>
    public async Task Answers()
    {
        using var http = new HttpClient();
        while (true)
        {
            try
            {
                using var answer = await http.GetAsync(Address);
                return;
            }
            catch (HttpRequestException) when (!process.HasExited)
            {
                await Task.Delay(50);
            }
        }
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
    }

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}

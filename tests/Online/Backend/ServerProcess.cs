using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Orvo.Contract;
using Orvo.Server.Backend;

namespace Orvo.Tests.Online.Backend;

/// <summary>A server in a process of its own, which can be killed.</summary>
internal static class ServerProcess
{
    /// <summary>
    /// The exit code of a server that the other servers took for dead, as may happen on a busy machine. It has to be started again.
    /// </summary>
    private const int TakenForDead = 134;

    /// <summary>Tests in other processes begin elsewhere.</summary>
    private static int lastPort = Random.Shared.Next(10_000, 30_000);

    public static async Task<(Uri Address, Process Server)> Start(string database, params string[] settings)
    {
        var address = new Uri($"http://127.0.0.1:{FreePort()}");
        var server = Start(address, database, settings);
        var answers = Answers(address);
        while (await Task.WhenAny(answers, server.WaitForExitAsync()) != answers && server.ExitCode == TakenForDead)
        {
            server.Dispose();
            server = Start(address, database, settings);
        }
        await answers;
        return (address, server);
    }

    public static Process Start(Uri address, string database, params string[] settings)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Orvo.Server.dll");
        var server = Process.Start(new ProcessStartInfo("dotnet",
            [program, "--urls", address.ToString(), "--Backend:Database", database, "--Logging:LogLevel:Default", "Warning",
                "--Backend:TestPurchases", "true", .. settings]))!;
        // A test that fails may leave the server behind.
        var same = Process.GetProcessById(server.Id);
        AppDomain.CurrentDomain.ProcessExit += (_, _) => same.Kill();
        return server;
    }

    /// <summary>Waits as long as a busy machine takes to start it.</summary>
    public static async Task Answers(Uri address)
    {
        using var http = new HttpClient();
        await RealTime.Until(async () =>
        {
            try
            {
                using var answer = await http.PostAsync(
                    new Uri(address, BackendRoutes.Inventory), new StringContent("null"), TestContext.Current.CancellationToken);
                return true;
            }
            catch (HttpRequestException)
            {
                return false;
            }
        });
    }

    /// <summary>The economy's tables in a folder of their own, a little changed.</summary>
    public static void CopyTables(string folder, params (string Text, string Instead)[] changes)
    {
        var content = new BackendOptions().Content;
        string[] others =
        [
            Path.Combine(content, "cars", "list.json"), Path.Combine(content, "words", "banned.txt"), Path.Combine(content, "settings", "OrvoDatabase", "avatar.json"),
        ];
        foreach (var file in Directory.EnumerateFiles(Path.Combine(content, "economy")).Concat(others))
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.WriteAllText(copy, changes.Aggregate(File.ReadAllText(file), (text, change) => text.Replace(change.Text, change.Instead)));
        }
    }

    /// <summary>
    /// A port outside the range that the system gives to any program that asks, so that nobody takes it while the server is away. Each is given once:
    /// the game would take another server at the same port for a stranger.
    /// </summary>
    public static int FreePort()
    {
        while (true)
        {
            // Rooms and voice may take the next two.
            var port = Interlocked.Add(ref lastPort, 3);
            try
            {
                using var probe = new TcpListener(IPAddress.Loopback, port);
                probe.Start();
                return port;
            }
            catch (SocketException)
            {
                // Taken.
            }
        }
    }
}

/*
 * Runs the server as a program of its own and turns its outcome into an exit code: 0 after a stop,
 * 1 with a reason on the error stream after a failure that is caught here. The options are checked
 * before OrvoServer.Build puts the services together, and RunAsync then holds until the server
 * ends. Callbacks on its lifetime announce the open server and watch the database during the stop.
 */
using System.Data.Common;
using System.Net.Sockets;
using System.Security.Cryptography;
using Orvo.Server;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Storage;

// Declared outside the try so that the catch filter can read it. Until Build has returned it is
// None, which never counts as cancelled.
var end = CancellationToken.None;
try
{
    Settings.CheckOptions(args);
    await using var server = OrvoServer.Build(args);
    end = server.Lifetime.ApplicationStopping;
    // Waits for the start, because a port given as 0 is known only once the server listens.
    server.Lifetime.ApplicationStarted.Register(() => Announce(server));
    server.Lifetime.ApplicationStopping.Register(() => LeaveWithoutDatabase(server).Ignore());
    await server.RunAsync();
    return 0;
}
catch (OperationCanceledException) when (end.IsCancellationRequested)
{
    // Stopped before it was open.
    return 0;
}
catch (CryptographicException problem)
{
    return Refuse($"The certificate can't be opened. {problem.Message} Its password is --Kestrel:Certificates:Default:Password.");
}
catch (NotSupportedException problem)
{
    return Refuse($"The certificate can't be used. {problem.Message} A key in a file of its own is --Kestrel:Certificates:Default:KeyPath.");
}
catch (SocketException problem)
{
    return Refuse($"It can't listen at an address that was given with --urls or --Cluster:Address. {problem.Message}.");
}
catch (Exception problem) when (problem is InvalidOperationException or IOException or InvalidDataException or UnauthorizedAccessException
    or DbException or OrleansException or ArgumentException or FormatException or Refusal)
{
    return Refuse(problem.Message);
}

static void Announce(WebApplication server)
{
    var (options, database) = (server.Services.GetRequiredService<BackendOptions>(), server.Services.GetRequiredService<IDatabase>());
    server.Logger.LogInformation("Open at {Addresses}. What players own is kept in {Place}.", string.Join(" and ", server.Urls), database.Place);
    if (FormerHome.Advice(options) is { } advice) server.Logger.LogWarning("{Advice}", advice);
}

// A server signs off in the database that it shares. When that is away, it would wait there for ever; the others soon notice its end anyway.
static async Task LeaveWithoutDatabase(WebApplication server)
{
    var (database, patience) = (server.Services.GetRequiredService<IDatabase>(), TimeSpan.FromSeconds(5));
    try
    {
        // Only an exception ends this loop. If the database falls silent just after an answer, the
        // pause and the wait add up to about ten seconds.
        for (; ; await Task.Delay(patience)) await database.Now().WaitAsync(patience);
    }
    catch (Exception problem) when (problem is Refusal or TimeoutException)
    {
        server.Logger.LogWarning("The database is away, so the server ends without it.");
        // Ends the process even if RunAsync is still waiting, with the same code as an ordinary
        // stop.
        Environment.Exit(0);
    }
}

// Tells in plain words what the server's owner can mend.
static int Refuse(string reason)
{
    Console.Error.WriteLine($"The server can't run: {reason}");
    return 1;
}

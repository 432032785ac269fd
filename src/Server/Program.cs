using System.Data.Common;
using System.Net.Sockets;
using System.Security.Cryptography;
using Orvo.Server;
using Orvo.Server.Backend;
using Orvo.Server.Backend.Storage;

try
{
    Settings.CheckOptions(args);
    await using var server = OrvoServer.Build(args);
    server.Lifetime.ApplicationStarted.Register(() => Announce(server));
    await server.RunAsync();
    return 0;
}
catch (CryptographicException problem)
{
    return Refuse($"The certificate can't be opened. {problem.Message} Its password is --Kestrel:Certificates:Default:Password.");
}
catch (SocketException problem)
{
    return Refuse($"It can't listen at an address that was given with --urls or --Cluster:Address. {problem.Message}.");
}
catch (Exception problem) when (problem is InvalidOperationException or IOException or InvalidDataException or UnauthorizedAccessException
    or DbException or ArgumentException or FormatException)
{
    return Refuse(problem.Message);
}

static void Announce(WebApplication server)
{
    var (options, database) = (server.Services.GetRequiredService<BackendOptions>(), server.Services.GetRequiredService<IDatabase>());
    server.Logger.LogInformation("Open at {Addresses}. What players own is kept in {Place}.", string.Join(" and ", server.Urls), database.Place);
    if (FormerHome.Advice(options) is { } advice) server.Logger.LogWarning("{Advice}", advice);
}

// What the one who runs it can mend, in words.
static int Refuse(string reason)
{
    Console.Error.WriteLine($"The server can't run: {reason}");
    return 1;
}

using System.Net;
using System.Net.Security;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Http.Connections.Client;

namespace Orvo.Online;

/// <summary>
/// Whom the game believes to be its server. One with a certificate of the public kind proves itself; one at somebody's home has made its
/// own, which the game remembers at the first visit. Whoever shows another one later is not let in between. That holds on this machine, too: several people
/// may run servers there.
/// </summary>
public static class ServerTrust
{
    private const string Public = "public";

    private static volatile Answer? stranger;

    /// <summary>A server that shows another certificate than before, and does so until now: its owner has set it up anew, or somebody answers in its place.</summary>
    public static string? Stranger => stranger?.Host;

    public static SocketsHttpHandler NewHandler() => new()
    {
        PooledConnectionLifetime = TimeSpan.FromMinutes(10),
        ConnectTimeout = TimeSpan.FromSeconds(5),
        // A machine without power says no goodbye.
        KeepAlivePingDelay = TimeSpan.FromSeconds(3),
        KeepAlivePingTimeout = TimeSpan.FromSeconds(5),
        SslOptions = { RemoteCertificateValidationCallback = IsKnown },
        // Nothing has been said yet, and only now is it known at which port this is.
        PlaintextStreamFilter = static (line, _) => line.PlaintextStream is SslStream { RemoteCertificate: { } certificate }
            && line.InitialRequestMessage.RequestUri is { IsLoopback: true } server && !IsKnown(server, certificate)
                ? throw new AuthenticationException($"{server.Authority} is not the server that it was.")
                : new(line.PlaintextStream),
    };

    /// <summary>The same for the connections of a hub.</summary>
    public static void Apply(HttpConnectionOptions connection)
    {
        connection.HttpMessageHandlerFactory = _ => NewHandler();
        connection.WebSocketConfiguration = socket => socket.RemoteCertificateValidationCallback = (line, certificate, chain, errors) =>
            IsKnown(line, certificate, chain, errors) && (connection.Url is not { IsLoopback: true } server || IsKnown(server, certificate!));
    }

    /// <summary>The player says that the <see cref="Stranger"/> is his server.</summary>
    public static void Trust()
    {
        if (stranger is { } known) Remember(known);
    }

    /// <summary>The server inside this game shows that certificate, or would: wherever it turns up, it is the player's own.</summary>
    public static void NoteOwn(string mark)
    {
        Store.Device.Set(Own(mark), true);
        Store.Device.Save();
    }

    /// <summary>Whether it is the <see cref="Stranger"/>.</summary>
    internal static bool IsStranger(Uri server) => Stranger == NameOf(server);

    /// <summary>Whether this installation has been to a server.</summary>
    internal static bool Knows(Uri server) => Store.Device.Has(Place(NameOf(server)));

    /// <summary>The certificate that a visited server has made for itself: it is the same server wherever it shows this one. None for a public certificate.</summary>
    internal static string? MarkOf(Uri server) => Store.Device.GetText(Place(NameOf(server)), Public) is var shown and not Public ? shown : null;

    /// <summary>Whether a server shows the certificate of the one inside this game.</summary>
    internal static bool IsHere(Uri server) => MarkOf(server) is { } mark && Store.Device.Has(Own(mark));

    /// <summary>Of the servers that are called "localhost" each has a port of its own.</summary>
    private static string NameOf(Uri server) => server.IsLoopback ? server.Authority : server.IdnHost;

    private static string Own(string mark) => $"own {mark}";

    /// <param name="host">As a secure line names it: an address of the newer kind has no brackets there.</param>
    private static string Place(string host) => $"server {host}";

    private static bool IsKnown(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors errors)
    {
        if (certificate == null) return false;
        var host = (sender as SslStream)?.TargetHostName ?? "";
        // It depends on the port, which the line does not know.
        if (host == "localhost" || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address)) return true;
        return IsKnown(new Answer(host, errors == SslPolicyErrors.None ? Public : Mark(certificate)));
    }

    private static bool IsKnown(Uri server, X509Certificate certificate)
    {
        var mark = Mark(certificate);
        var answer = new Answer(NameOf(server), mark);
        if (!Store.Device.Has(Own(mark))) return IsKnown(answer);
        Remember(answer);
        return true;
    }

    private static string Mark(X509Certificate certificate) => certificate.GetCertHashString(HashAlgorithmName.SHA256);

    private static bool IsKnown(Answer answer)
    {
        if (answer.Mark != Public && Store.Device.GetText(Place(answer.Host), answer.Mark) != answer.Mark)
        {
            if (stranger != answer) Log.Warn($"{answer.Host} is not the server that it was.");
            stranger = answer;
            return false;
        }
        Remember(answer);
        return true;
    }

    private static void Remember(Answer answer)
    {
        if (stranger?.Host == answer.Host) stranger = null;
        Store.Device.Set(Place(answer.Host), answer.Mark);
        Store.Device.Save();
    }

    private sealed record Answer(string Host, string Mark);
}

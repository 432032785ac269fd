using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Runtime.CompilerServices;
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

    /// <summary>Open lines, and who has answered there.</summary>
    private static readonly ConditionalWeakTable<Stream, Answer> lines = [];

    /// <summary>The time since a server was last taken for another one than before.</summary>
    private static readonly ConcurrentDictionary<string, Turn> turns = [];

    private static volatile Answer? stranger;

    /// <summary>A server that shows another certificate than before, and does so until now: its owner has set it up anew, or somebody answers in its place.</summary>
    public static string? Stranger => stranger?.Host;

    /// <param name="connect">Another way to its machine, for tests.</param>
    public static HttpMessageHandler NewHandler(Func<SocketsHttpConnectionContext, CancellationToken, ValueTask<Stream>>? connect = null) => new Courier(new()
    {
        ConnectCallback = connect,
        PooledConnectionLifetime = TimeSpan.FromMinutes(10),
        ConnectTimeout = TimeSpan.FromSeconds(5),
        // A machine without power says no goodbye.
        KeepAlivePingDelay = TimeSpan.FromSeconds(3),
        KeepAlivePingTimeout = TimeSpan.FromSeconds(5),
        SslOptions = { RemoteCertificateValidationCallback = IsKnown },
        // Nothing has been said yet, and only now is it known at which port this is.
        PlaintextStreamFilter = static (line, _) => new(Check(line.PlaintextStream, line.InitialRequestMessage.RequestUri!)),
    });

    /// <summary>The same for the connections of a hub.</summary>
    public static void Apply(HttpConnectionOptions connection)
    {
        connection.HttpMessageHandlerFactory = _ => NewHandler();
        connection.WebSocketConfiguration = socket =>
        {
            var turn = TurnOf(connection.Url!);
            socket.RemoteCertificateValidationCallback = (line, certificate, chain, errors) => IsKnown(line, certificate, chain, errors)
                && (connection.Url is not { IsLoopback: true } server || IsKnown(server, certificate!)) && turn == TurnOf(connection.Url!);
        };
    }

    /// <summary>The player says that the <see cref="Stranger"/> is his server. What the other one knows it is told only when it has proved that.</summary>
    public static void Trust()
    {
        if (stranger is not { } claimed) return;
        if (!Store.Device.Has(Claim(claimed.Host))) Store.Device.Set(Claim(claimed.Host), Store.Device.GetText(Place(claimed.Host)));
        Remember(claimed);
    }

    /// <summary>The server inside this game shows that certificate, or would: wherever it turns up, it is the player's own.</summary>
    public static void NoteOwn(string mark)
    {
        Store.Device.Set(Own(mark), true);
        Store.Device.Save();
    }

    /// <summary>Another number as soon as another server has taken its place.</summary>
    internal static int TurnOf(Uri server) => TurnAt(NameOf(server)).Number;

    /// <summary>Whether only the player says that this is still the same server.</summary>
    internal static bool IsClaimed(Uri server) => Store.Device.Has(Claim(NameOf(server)));

    /// <summary>The server has proved who it is, or counts as a new one: the player's word is needed no longer.</summary>
    internal static void Settle(Uri server)
    {
        Store.Device.Delete(Claim(NameOf(server)));
        Store.Device.Save();
    }

    /// <summary>The server is not the one that the player took it for. From now on only the one before is let in again.</summary>
    internal static void Refuse(Uri server)
    {
        Remember(new Answer(NameOf(server), Store.Device.GetText(Claim(NameOf(server)))));
        Settle(server);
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

    private static Turn TurnAt(string host) => turns.GetOrAdd(host, static _ => new Turn(0, new()));

    private static string Claim(string host) => $"claimed {host}";

    private static string Own(string mark) => $"own {mark}";

    /// <param name="host">As a secure line names it: an address of the newer kind has no brackets there.</param>
    private static string Place(string host) => $"server {host}";

    private static Stream Check(Stream line, Uri server)
    {
        if (line is not SslStream { RemoteCertificate: { } certificate }) return line;
        lines.AddOrUpdate(line, new Answer(NameOf(server), Mark(certificate)));
        if (!server.IsLoopback || IsKnown(server, certificate)) return line;
        throw new AuthenticationException($"{server.Authority} is not the server that it was.");
    }

    private static bool IsKnown(object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors errors)
    {
        if (certificate == null) return false;
        var host = (sender as SslStream)?.TargetHostName ?? "";
        // On this machine each port may be another server, and the port is not known here: see Check.
        if (host == "localhost" || IPAddress.TryParse(host, out var address) && IPAddress.IsLoopback(address)) return true;
        return IsKnown(new Answer(host, errors == SslPolicyErrors.None ? Public : Mark(certificate)));
    }

    private static bool IsKnown(Uri server, X509Certificate certificate)
    {
        var mark = Mark(certificate);
        var answer = new Answer(NameOf(server), mark);
        // The player's own server is trusted, but it may stand where another one was: then this request, which was written for that one, is refused. The next
        // one is meant for the player's own.
        return Store.Device.Has(Own(mark)) ? !Remember(answer) : IsKnown(answer);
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

    /// <returns>Whether another server was known there.</returns>
    private static bool Remember(Answer answer)
    {
        if (stranger?.Host == answer.Host) stranger = null;
        var isOther = Store.Device.GetText(Place(answer.Host), answer.Mark) != answer.Mark;
        if (isOther) EndTurn(answer.Host);
        Store.Device.Set(Place(answer.Host), answer.Mark);
        Store.Device.Save();
        if (!isOther) return false;
        // Whoever has answered there before could still hear what is meant for the next one.
        foreach (var (line, other) in lines)
            if (other.Host == answer.Host && other.Mark != answer.Mark) line.Dispose();
        return true;
    }

    /// <summary>What still waits for a line is not told to the next one.</summary>
    private static void EndTurn(string host)
    {
        Turn last;
        do last = TurnAt(host);
        while (!turns.TryUpdate(host, new Turn(last.Number + 1, new()), last));
        last.End.Cancel();
    }

    private sealed record Answer(string Host, string Mark);

    private sealed record Turn(int Number, CancellationTokenSource End);

    /// <summary>Brings a request to the server for which it was written, or to nobody.</summary>
    private sealed class Courier(SocketsHttpHandler lines) : DelegatingHandler(lines)
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
        {
            using var either = CancellationTokenSource.CreateLinkedTokenSource(end, TurnAt(NameOf(request.RequestUri!)).End.Token);
            return await base.SendAsync(request, either.Token).ConfigureAwait(false);
        }
    }
}

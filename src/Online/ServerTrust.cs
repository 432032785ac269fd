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
/// Decides whether the server that answers is the right one. A public certificate proves it. A server at somebody's home makes its own, which the
/// game remembers at the first visit: whoever shows another one later is refused. On this machine, too, several people may run servers.
/// </summary>
public static class ServerTrust
{
    /// <summary>Noted in place of a public certificate, which is renewed now and then.</summary>
    private const string Public = "public";

    /// <summary>Open connections, and which server has answered on each.</summary>
    private static readonly ConditionalWeakTable<Stream, Answer> lines = [];

    /// <summary>For each host, how often another server has taken its place there, and what is cancelled when that happens again.</summary>
    private static readonly ConcurrentDictionary<string, Generation> generations = [];

    private static volatile Answer? stranger;

    /// <summary>A host that now shows another certificate than before: its owner has set it up anew, or somebody answers in its place.</summary>
    public static string? Stranger => stranger?.Host;

    /// <param name="connect">Another way to connect to the server's machine, for tests.</param>
    public static HttpMessageHandler NewHandler(Func<SocketsHttpConnectionContext, CancellationToken, ValueTask<Stream>>? connect = null) => new Courier(new()
    {
        ConnectCallback = connect,
        PooledConnectionLifetime = TimeSpan.FromMinutes(10),
        ConnectTimeout = TimeSpan.FromSeconds(5),
        // A machine without power says no goodbye.
        KeepAlivePingDelay = TimeSpan.FromSeconds(3),
        KeepAlivePingTimeout = TimeSpan.FromSeconds(5),
        SslOptions = { RemoteCertificateValidationCallback = IsKnown },
        // The certificate is checked here again, because only now the port is known. Nothing has been sent yet.
        PlaintextStreamFilter = static (line, _) => new(Check(line.PlaintextStream, line.InitialRequestMessage.RequestUri!)),
    });

    /// <summary>Makes a hub's connections check the server in the same way.</summary>
    public static void Apply(HttpConnectionOptions connection)
    {
        connection.HttpMessageHandlerFactory = _ => NewHandler();
        connection.WebSocketConfiguration = socket =>
        {
            var generation = GenerationOf(connection.Url!);
            socket.RemoteCertificateValidationCallback = (line, certificate, chain, errors) => IsKnown(line, certificate, chain, errors)
                && (connection.Url is not { IsLoopback: true } server || IsKnown(server, certificate!)) && generation == GenerationOf(connection.Url!);
        };
    }

    /// <summary>
    /// The player says that the <see cref="Stranger"/> is his server. It is told the secrets of the server before it only when it has proved to be
    /// the same.
    /// </summary>
    public static void Trust()
    {
        if (stranger is not { } claimed) return;
        if (!Store.Device.Has(ClaimKey(claimed.Host))) Store.Device.Set(ClaimKey(claimed.Host), Store.Device.GetText(ServerKey(claimed.Host)));
        Remember(claimed);
    }

    /// <summary>Notes the certificate of the server inside this game: wherever a server shows it, that server is the player's own.</summary>
    public static void NoteOwn(string mark)
    {
        Store.Device.Set(OwnKey(mark), true);
        Store.Device.Save();
    }

    /// <summary>A number that changes as soon as another server has taken this one's place.</summary>
    internal static int GenerationOf(Uri server) => GenerationAt(NameOf(server)).Number;

    /// <summary>Whether only the player says that this is still the same server.</summary>
    internal static bool IsClaimed(Uri server) => Store.Device.Has(ClaimKey(NameOf(server)));

    /// <summary>The server has proved who it is, or counts as a new one: the player's word is needed no longer.</summary>
    internal static void Settle(Uri server)
    {
        Store.Device.Delete(ClaimKey(NameOf(server)));
        Store.Device.Save();
    }

    /// <summary>The server is not the one that the player took it for. From now on only the server that was there before is let in again.</summary>
    internal static void Refuse(Uri server)
    {
        Remember(new Answer(NameOf(server), Store.Device.GetText(ClaimKey(NameOf(server)))));
        Settle(server);
    }

    /// <summary>Whether it is the <see cref="Stranger"/>.</summary>
    internal static bool IsStranger(Uri server) => Stranger == NameOf(server);

    /// <summary>Whether this installation has been to a server.</summary>
    internal static bool Knows(Uri server) => Store.Device.Has(ServerKey(NameOf(server)));

    /// <summary>The certificate that a visited server has made for itself: it is the same server wherever it shows this one. None for a public certificate.</summary>
    internal static string? MarkOf(Uri server) => Store.Device.GetText(ServerKey(NameOf(server)), Public) is var shown and not Public ? shown : null;

    /// <summary>Whether a server is the player's own: it shows the certificate of the one inside this game.</summary>
    internal static bool IsOwn(Uri server) => MarkOf(server) is { } mark && Store.Device.Has(OwnKey(mark));

    /// <summary>On this machine each port may be another server, so the port is a part of the name.</summary>
    private static string NameOf(Uri server) => server.IsLoopback ? server.Authority : server.IdnHost;

    private static Generation GenerationAt(string host) => generations.GetOrAdd(host, static _ => new Generation(0, new()));

    private static string ClaimKey(string host) => $"claimed {host}";

    private static string OwnKey(string mark) => $"own {mark}";

    /// <param name="host">The host as a secure connection names it: an IPv6 address has no brackets there.</param>
    private static string ServerKey(string host) => $"server {host}";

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
        // The player's own server is trusted. But if another one was here before, this request was written for that one and is refused; the next one
        // will be written for the player's own.
        return Store.Device.Has(OwnKey(mark)) ? !Remember(answer) : IsKnown(answer);
    }

    private static string Mark(X509Certificate certificate) => certificate.GetCertHashString(HashAlgorithmName.SHA256);

    /// <summary>
    /// Whether a server may be talked to: its certificate is a public one, or the one that its host showed before, or the host is new. Then it is
    /// remembered; otherwise it is the <see cref="Stranger"/>.
    /// </summary>
    private static bool IsKnown(Answer answer)
    {
        if (answer.Mark != Public && Store.Device.GetText(ServerKey(answer.Host), answer.Mark) != answer.Mark)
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
        var isOther = Store.Device.GetText(ServerKey(answer.Host), answer.Mark) != answer.Mark;
        if (isOther) EndGeneration(answer.Host);
        Store.Device.Set(ServerKey(answer.Host), answer.Mark);
        Store.Device.Save();
        if (!isOther) return false;
        // Connections to the server that was there before must not carry what is meant for the new one.
        foreach (var (line, other) in lines)
            if (other.Host == answer.Host && other.Mark != answer.Mark) line.Dispose();
        return true;
    }

    /// <summary>Cancels what still waits for a connection: it was written for the server before, and the new one must not read it.</summary>
    private static void EndGeneration(string host)
    {
        Generation last;
        do last = GenerationAt(host);
        while (!generations.TryUpdate(host, new Generation(last.Number + 1, new()), last));
        last.End.Cancel();
    }

    private sealed record Answer(string Host, string Mark);

    private sealed record Generation(int Number, CancellationTokenSource End);

    /// <summary>Brings a request to the server for which it was written, or to nobody.</summary>
    private sealed class Courier(SocketsHttpHandler lines) : DelegatingHandler(lines)
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken end)
        {
            using var either = CancellationTokenSource.CreateLinkedTokenSource(end, GenerationAt(NameOf(request.RequestUri!)).End.Token);
            return await base.SendAsync(request, either.Token).ConfigureAwait(false);
        }
    }
}

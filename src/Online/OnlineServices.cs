using System.Net;
using System.Net.Sockets;
using Orvo.Contract;
using Orvo.Online.Backend;

namespace Orvo.Online;

/// <summary>The server that this game plays on: the one inside it, or another one that the command line names.</summary>
public static class OnlineServices
{
    /// <summary>The port at which players usually open the server inside their game to others.</summary>
    public const int UsualPort = 5000;

    /// <summary>
    /// The server's address: known at once if the command line names it, and as soon as it runs if it is the one inside the game. Until one is started,
    /// every request fails as if it could not be reached.
    /// </summary>
    public static ServerAddress Address { get; set; } =
        Task.FromException<Uri>(new BackendException(new BackendError { Error = BackendErrorCode.ServiceUnavailable, ErrorMessage = "No server was started." }));

    /// <summary>The way to the server's backend, and the session of the player who is signed in there.</summary>
    public static BackendClient Backend
    {
        get => field ??= new BackendClient(Address);
        set;
    }

    /// <summary>The time by which the server keeps its dates, whatever this computer's clock says.</summary>
    public static DateTime Now => Backend.Now;

    /// <summary>Whether other computers can reach this server, too. The one inside the game is mostly there for its own player alone.</summary>
    public static bool IsShared { get; set; }

    /// <summary>Counts the other players on the server inside this game: when this game ends, they lose their server.</summary>
    public static Func<int> CountGuests { get; set; } = static () => 0;

    /// <summary>Whether the server runs on this computer, inside the game or beside it. That is assumed until its address is known.</summary>
    public static bool IsHere => Address.All() is not { IsCompletedSuccessfully: true, Result: var servers } || servers.All(static server => server.IsLoopback);

    /// <summary>The address that a player at another computer has to type. A server that is not shared yet would be at the usual port.</summary>
    public static string AddressForOthers()
    {
        var here = Address.All() is { IsCompletedSuccessfully: true, Result: [var known, ..] } ? known : new Uri("https://127.0.0.1");
        if (!here.IsLoopback) return here.GetLeftPart(UriPartial.Authority);
        return $"https://{OwnAddress()}:{(IsShared ? here.Port : UsualPort)}";
    }

    // Connecting such a socket sends nothing: the system only tells from which address it would send.
    private static string OwnAddress()
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            socket.Connect("192.0.2.1", 9);
            return ((IPEndPoint)socket.LocalEndPoint!).Address.ToString();
        }
        catch (SocketException)
        {
            return Dns.GetHostName();
        }
    }
}

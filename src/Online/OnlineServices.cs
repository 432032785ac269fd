using Orvo.Contract;
using Orvo.Online.Backend;

namespace Orvo.Online;

/// <summary>The server that this game plays on: the one inside it, or another one that the command line names.</summary>
public static class OnlineServices
{
    /// <summary>Known as soon as the server answers there. Until one is started, every request fails as if it could not be reached.</summary>
    public static ServerAddress Address { get; set; } =
        Task.FromException<Uri>(new BackendException(new BackendError { Error = BackendErrorCode.ServiceUnavailable, ErrorMessage = "No server was started." }));

    /// <summary>The way to that server's backend, and the session of the player who is signed in there.</summary>
    public static BackendClient Backend
    {
        get => field ??= new BackendClient(Address);
        set;
    }

    /// <summary>The time by which the server keeps its dates, whatever this computer's clock says.</summary>
    public static DateTime Now => Backend.Now;
}

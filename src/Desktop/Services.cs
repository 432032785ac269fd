using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Server;

namespace Orvo.Desktop;

/// <summary>The online services that this game uses: a server elsewhere, or one inside the program that starts and ends with it.</summary>
internal sealed class Services : IDisposable
{
    /// <summary>How long the program waits at its end for the server inside to store what it has.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);
    private readonly OrvoServer? inside;

    public Services(Uri[]? elsewhere, int? networkPort, string dataFolder, TimeProvider? time)
    {
        inside = elsewhere is null ? OrvoServer.Start(Path.Combine(dataFolder, "server"), networkPort, secure: true, time) : null;
        OnlineServices.IsShared = inside is null || networkPort is not null;
        if (inside is not null) OnlineServices.CountGuests = () => inside.CountPlayersBut(Identity.Now.Id);
        OnlineServices.Address = inside is null ? new ServerAddress(elsewhere!) : ServerAddress.Inside(Open(inside));
    }

    // The game notes the mark of its own server's certificate, so that it still trusts that server when the player one day runs it by itself, for his
    // friends.
    private static async Task<Uri> Open(OrvoServer inside)
    {
        var address = await inside.Ready.ConfigureAwait(false);
        try
        {
            ServerTrust.NoteOwn(inside.Mark);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or InvalidOperationException)
        {
            Log.Warn($"The server inside the game has no certificate: {fault.Message}");
        }
        return address;
    }

    // The main loop has ended, so what the server still has to do must not wait for it.
    public void Dispose()
    {
        // A server that is still starting has nothing to store yet.
        if (inside is { Ready.IsCompleted: true }) Task.Run(async () => await inside.DisposeAsync()).Wait(Patience);
    }
}

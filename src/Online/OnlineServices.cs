namespace Orvo.Online;

/// <summary>The server that this game plays on: the one inside it, or another one that the command line names.</summary>
public static class OnlineServices
{
    /// <summary>Known as soon as the server answers there.</summary>
    public static Task<Uri> Address { get; set; } = Task.FromException<Uri>(new InvalidOperationException("No server was started."));
}

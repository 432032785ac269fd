using System.Diagnostics;

namespace Orvo.Server.Cluster;

/// <summary>
/// Each player is looked after by one server, and so is each clan. When that server dies, another takes over within seconds: questions that fail
/// meanwhile are repeated.
/// </summary>
internal static class Moving
{
    // Long enough for a machine that has vanished: the other servers notice that later than the end of a process.
    private static readonly TimeSpan longest = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(200);

    /// <summary>Asks until somebody answers, or the longest wait is over.</summary>
    /// <param name="mayRepeat">Whether asking twice does no harm: the first question may have been carried out, and only its answer lost.</param>
    public static async Task<T> Insist<T>(Func<Task<T>> ask, bool mayRepeat = true)
    {
        for (var since = Stopwatch.StartNew(); ; await Task.Delay(pause))
        {
            try
            {
                return await ask();
            }
            catch (Exception problem) when (mayRepeat && problem is OrleansException or TimeoutException or OperationCanceledException && since.Elapsed < longest)
            {
                // No other server has taken over yet.
            }
        }
    }
}

using System.Runtime.CompilerServices;

namespace Orvo.Engine;

/// <summary>For tasks that nobody waits for.</summary>
public static class LoneTasks
{
    /// <summary>
    /// Lets it run by itself: <c>Earnings.Now.Send().ByItself()</c>. Its fault reaches the log under that name. Whoever ends before his task cancels it,
    /// which is no fault.
    /// </summary>
    public static async void ByItself(this Task task, [CallerArgumentExpression(nameof(task))] string what = "")
    {
        try
        {
            await task.ConfigureAwait(false);
        }
        catch (OperationCanceledException)
        {
        }
        catch (Exception fault)
        {
            Log.Fault(fault, what);
        }
    }
}

using System.Runtime.CompilerServices;

namespace Orvo.Engine;

/// <summary>For tasks that nobody waits for.</summary>
public static class LoneTasks
{
    /// <summary>
    /// Lets a task run without anybody waiting for it: <c>Earnings.Now.Send().ByItself()</c>. If it fails, the log says so. A task that was cancelled,
    /// as when its owner has ended, is no fault.
    /// </summary>
    /// <param name="what">What the log calls it: the words before <c>.ByItself()</c> unless another name is given.</param>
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

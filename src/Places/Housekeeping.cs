using System.Runtime;
using Orvo.Engine.Audio;

namespace Orvo.Places;

/// <summary>
/// Gives back the memory of the place that was left, while nobody drives. Left to itself the runtime keeps several places' worth of it.
/// </summary>
internal sealed class Housekeeping : Component
{
    /// <summary>Bytes in use. With less it is not worth halting the game.</summary>
    private const long Plenty = 500L << 20;

    /// <summary>Seconds of sound that are prepared in advance, because everything else halts while memory is given back.</summary>
    private const float LongestHalt = 1;
    /// <summary>Seconds for which this waits for them at most.</summary>
    private const float LongestWait = 1;

    protected override void OnStart() => StartRoutine(Tidy());

    private static IEnumerator Tidy()
    {
        // First the loading screen is drawn.
        yield return null;
        yield return null;
        if (GC.GetTotalMemory(forceFullCollection: false) < Plenty) yield break;
        try
        {
            Sound.Output.Ahead = LongestHalt;
            for (var end = Clock.RealTime + LongestWait; !Sound.Output.IsAhead && Clock.RealTime < end;) yield return null;
            GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        }
        finally
        {
            Sound.Output.Ahead = 0;
        }
    }
}

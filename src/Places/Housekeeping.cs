using System.Runtime;
using Orvo.Engine.Audio;

namespace Orvo.Places;

/// <summary>
/// Gives back the memory of the place that was left, while nobody drives. Left to itself the runtime keeps several places' worth of it.
/// </summary>
internal sealed class Housekeeping : Component
{
    /// <summary>Bytes; with less the short halt is not worth it.</summary>
    private const long Plenty = 500L << 20;

    /// <summary>Seconds for which the music goes on while nothing else does, and those in which it has to be made.</summary>
    private const float LongestHalt = 1, LongestWait = 1;

    protected override void OnStart() => StartRoutine(Tidy());

    private static IEnumerator Tidy()
    {
        // The player sees where he is going first.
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

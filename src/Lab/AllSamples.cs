using Orvo.Places;

namespace Orvo.Lab;

/// <summary>Makes the lab's scenes known: they are there to look at and to measure, and nobody needs them to play.</summary>
public static class AllSamples
{
    public static void Register() => AllScenes.Register(typeof(AllSamples).Assembly);
}

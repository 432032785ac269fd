using Orvo.Places;

namespace Orvo.Lab;

/// <summary>Scenes to look at and to measure, which nobody needs to play.</summary>
public static class AllSamples
{
    public static void Register() => AllScenes.Register(typeof(AllSamples).Assembly);
}

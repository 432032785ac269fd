using Orvo.Game.Match;
using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Places.Roads;

/// <summary>People in the stands jump up now and then, each half of them in its own rhythm, and the boards of light run around them.</summary>
internal sealed class Cheering : Component
{
    // Both by half: when its next change comes, and whether it cheers now.
    private readonly float[] next = new float[2];
    private readonly bool[] cheers = new bool[2];

    protected override void OnFrame()
    {
        Ribbons.Run(MapClock.Share(seconds: 44));
        for (var half = 0; half < next.Length; half++)
        {
            if (Clock.Time < next[half]) continue;
            next[half] = (float)Clock.Time + 0.25f + Random.Shared.NextSingle() * 0.4f;
            Crowd.Cheer(half, cheers[half] = !cheers[half]);
        }
    }
}

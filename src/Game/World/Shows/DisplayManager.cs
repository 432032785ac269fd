namespace Orvo.Game.World.Shows;

/// <summary>Plays a film on a screen: its pictures drift over others, which drift the other way.</summary>
public sealed class DisplayManager : Component
{
    private static readonly int BackHOffset = Material.Id("_BackHOffset"), ScrollHOffset = Material.Id("_ScrollHOffset"),
        BackTex = Material.Id("_BackTex"), ScrollTex = Material.Id("_ScrollTex");

    private Material screen = null!;

    public IReadOnlyList<Texture> BackgroundFrames { get; set; } = [];
    public IReadOnlyList<Texture> AnimationFrames { get; set; } = [];

    /// <summary>Seconds until the pictures drift sideways by one of their pixels.</summary>
    public float OffsetSpeed { get; set; } = 0.04f;
    /// <summary>Seconds until the next pictures come.</summary>
    public float AnimationSpeed { get; set; } = 0.16f;

    /// <summary>The numbers of the two pictures that are shown after so many seconds, and how far they have drifted, as a share of the screen.</summary>
    public (int Background, int Animation, float Offset) At(double seconds)
    {
        var (frame, column) = ((long)(seconds / AnimationSpeed), (long)(seconds / OffsetSpeed));
        var width = AnimationFrames[0].Width;
        return ((int)(frame % BackgroundFrames.Count), (int)(frame % AnimationFrames.Count), (float)(column % width) / width);
    }

    protected override void OnWake() => screen = Object.Get<MeshRenderer>()!.Material!;

    protected override void OnFrame()
    {
        if (AnimationFrames.Count == 0 || BackgroundFrames.Count == 0) return;
        var (back, front, offset) = At(Clock.Time);
        screen.Set(BackTex, BackgroundFrames[back]).Set(ScrollTex, AnimationFrames[front]).Set(BackHOffset, offset).Set(ScrollHOffset, -offset);
    }
}

namespace Orvo.Game.Clans;

/// <summary>The server tells only a clan's members what happens in it. While others look at the clan, or at somebody in it, this asks again and again.</summary>
internal sealed class OutsideWatch : Component
{
    private const float SecondsBetweenLooks = 5;

    private double lookedAt;

    public Func<Task> Look { private get; set; } = null!;

    protected override void OnEnabled() => lookedAt = Clock.RealTime;

    protected override void OnFrame()
    {
        if (Clock.RealTime - lookedAt < SecondsBetweenLooks) return;
        lookedAt = Clock.RealTime;
        Look().ByItself("A look at a clan");
    }
}

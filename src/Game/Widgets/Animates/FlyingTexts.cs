using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets.Animates;

/// <summary>One text several times: the copies fly a moment behind each other and draw a trail.</summary>
internal sealed class FlyingTexts
{
    private const int Count = 6;
    private const float SecondsBehind = 1 / 60f;

    private readonly Component owner;
    private readonly Label[] texts;

    public FlyingTexts(Component owner, float size)
    {
        this.owner = owner;
        texts = [.. Enumerable.Range(0, Count)
            .Select(i => Kit.Title("", size, Color.White.WithAlpha(i == 0 ? 1 : 0.5f / i), Align.Middle, $"text{i}").Pin(Place.Middle))];
        // The first one is drawn over its trail.
        foreach (var text in texts.Reverse()) owner.Holds(text);
    }

    public void Say(string message, Color color)
    {
        foreach (var text in texts)
        {
            text.Text = message;
            text.Color = color.WithAlpha(text.Color.A);
        }
    }

    public void Gather(Vector3 place)
    {
        foreach (var text in texts) text.Transform.Position = place;
    }

    /// <summary>Sends the texts along x, one after the other.</summary>
    public Tween FlyTo(float x, Curve way)
    {
        for (var i = 1; i < texts.Length; i++) Fly(texts[i], x, way).After(i * SecondsBehind);
        return Fly(texts[0], x, way);
    }

    private Tween Fly(Label text, float x, Curve way)
    {
        var from = text.Transform.Position.X;
        return Tween.Run(way.Length, t => text.Transform.Position = text.Transform.Position with { X = Maths.LerpFree(from, x, t) }, owner).With(way);
    }
}

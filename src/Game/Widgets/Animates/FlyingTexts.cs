using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Widgets.Animates;

/// <summary>One text several times: the copies fly a frame behind each other and draw a trail.</summary>
internal sealed class FlyingTexts
{
    private const int Count = 6;
    private const float CloseUpSeconds = 0.5f;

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

    /// <summary>Sends the first text along x, and with each step that it takes the next one after it.</summary>
    public Tween FlyTo(float x, Curve way)
    {
        var sent = 1;
        return Fly(texts[0], x, way, () =>
        {
            if (sent < texts.Length) Fly(texts[sent++], x, way, null);
        });
    }

    /// <summary>The trail catches up with the first text.</summary>
    public void CloseUp()
    {
        var x = texts[0].Transform.Position.X;
        foreach (var text in texts.Skip(1)) Fly(text, x, Curve.Linear(0, 0, CloseUpSeconds, 1), null);
    }

    private Tween Fly(Label text, float x, Curve way, Action? step)
    {
        var from = text.Transform.Position.X;
        return Tween.Run(way.Length, t =>
        {
            text.Transform.Position = text.Transform.Position with { X = Maths.LerpFree(from, x, t) };
            step?.Invoke();
        }, owner).With(way);
    }
}

using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

// What a careful look at a screen finds: texts that are cut off, stick out, are too small or lie on each other, and buttons that something lies on.
public static partial class Eyes
{
    /// <summary>Units by which letters may reach too far before anybody sees it.</summary>
    private const float Slack = 3;

    /// <summary>A text as it stands on its canvas, in the canvas's own units.</summary>
    private readonly record struct Lettering(Label Label, Vector2 Min, Vector2 Max)
    {
        public override string ToString() => $"\"{(Label.Read.Length > 40 ? Label.Read[..40] + "…" : Label.Read).ReplaceLineEndings(" ")}\"";
    }

    /// <summary>Everything that can be read now, from what lies below to what lies on top.</summary>
    public static IEnumerable<string> Read() => [.. Canvas.All.SelectMany(static canvas => Letterings(canvas)).Select(static one => one.Label.Read)];

    /// <summary>Icons, pictures and switches as they look now: besides texts, these can tell a player that something has happened.</summary>
    public static IEnumerable<string> Shapes()
    {
        var found = new List<string>();
        foreach (var canvas in Canvas.All)
            foreach (ref readonly var item in canvas.Items)
                if (!Shows(canvas, item)) continue;
                else if (item.Graphic is SwitchLook look) found.Add($"{look.Amount}");
                else if (item.Graphic is Label icon && icon.Font == Font.Icons) found.Add($"{icon.Transform.Parent?.Object.Name} {icon.Text} {icon.Color}");
                else if (item.Graphic is Image image) found.Add($"{image.Object.Name} {image.Sprite?.GetHashCode()} {image.Color} {image.Object.Get<Toggle>()?.Value}");
        return found;
    }

    /// <summary>What is wrong with the visible texts and buttons, a sentence each.</summary>
    public static IEnumerable<string> Flaws()
    {
        foreach (var canvas in Canvas.All)
        {
            if (canvas.InWorld) continue;
            var texts = Letterings(canvas);
            for (var i = 0; i < texts.Count; i++)
            {
                var text = texts[i];
                if (text.Label.EndsInDots) yield return $"{text} is cut off";
                // What players write may be one endless word.
                if (text.Label is { BreaksWord: true, Plain: false }) yield return $"{text} breaks within a word";
                if (text.Label.Fit < 0.7f) yield return $"{text} is shrunk to {text.Label.Size * text.Label.Fit:0} units";
                if (PanelOf(text.Label) is { } panel && SticksOut(canvas, text, panel)) yield return $"{text} sticks out of {panel.Object.Name}";
                for (var other = 0; other < i; other++)
                    if (Overlap(text, texts[other])) yield return $"{text} lies on {texts[other]}";
            }
            foreach (var flaw in HalfCovered(canvas)) yield return flaw;
        }
    }

    /// <summary>Buttons that something lies on in part. What covers a button wholly, as a window does, is meant to.</summary>
    private static List<string> HalfCovered(Canvas canvas)
    {
        const float Inset = 0.2f;
        ReadOnlySpan<Vector2> looks = [new(0.5f, 0.5f), new(0.5f, Inset), new(0.5f, 1 - Inset), new(Inset, 0.5f), new(1 - Inset, 0.5f)];
        var found = new List<string>();
        foreach (ref readonly var item in canvas.Items)
        {
            if (item.Graphic.Object.Get<Button>() is not { Usable: true } button || !Shows(canvas, item)) continue;
            ref readonly var clip = ref canvas.Clips[item.Clip];
            var (min, max) = (Vector2.Max(item.Min, clip.Min), Vector2.Min(item.Max, clip.Max));
            var covered = 0;
            SceneObject? by = null;
            foreach (var look in looks)
            {
                var place = canvas.ToScreen(min + (max - min) * look);
                if (!IsCovered(button.Transform, place)) continue;
                covered++;
                by = Pointers.Hit(place);
            }
            if (covered > 0 && covered < looks.Length) found.Add($"{button.Object.Name} lies partly under {by!.Name}");
        }
        return found;
    }

    private static List<Lettering> Letterings(Canvas canvas)
    {
        var found = new List<Lettering>();
        foreach (ref readonly var item in canvas.Items)
        {
            if (item.Graphic is not Label label || label.Font == Font.Icons || !Shows(canvas, item) || string.IsNullOrWhiteSpace(label.Read)) continue;
            if (IsHidden(label.Transform, Middle(canvas, item))) continue;
            var (from, to) = label.Ink;
            var scale = item.Place.M11 / canvas.Scale;
            var corner = new Vector2(item.Place.M41, item.Place.M42) / canvas.Scale;
            // Only what is in sight counts: a text that is scrolled away lies on nothing.
            ref readonly var clip = ref canvas.Clips[item.Clip];
            found.Add(new Lettering(label, Vector2.Max(corner + from * scale, clip.Min / canvas.Scale), Vector2.Min(corner + to * scale, clip.Max / canvas.Scale)));
        }
        return found;
    }

    /// <summary>Whether something is drawn over the thing. A ground that catches its touches lies below it and does not count.</summary>
    private static bool IsHidden(Transform wanted, Vector2 place)
    {
        if (!IsCovered(wanted, place)) return false;
        var top = Pointers.Hit(place)!.Transform;
        for (var at = wanted; at.Parent is { } parent; at = parent)
        {
            if (!top.IsBelow(parent)) continue;
            while (top.Parent != parent) top = top.Parent!;
            return top.SiblingIndex > at.SiblingIndex;
        }
        return Layer(top) > Layer(wanted);

        static int Layer(Transform thing) => Canvas.All.Index().First(canvas => thing.IsBelow(canvas.Item.Transform)).Index;
    }

    /// <summary>The nearest panel, card or button on which a text stands.</summary>
    private static Rect? PanelOf(Label label)
    {
        for (var at = label.Transform.Parent; at is not null; at = at.Parent)
            if (at.Object.Get<Image>() is { Running: true, Color.A: > 0.05f } image) return image.Rect;
        return null;
    }

    private static bool SticksOut(Canvas canvas, in Lettering text, Rect panel)
    {
        var (left, low, width, height) = panel.Local;
        var place = panel.Transform.World;
        var corner = new Vector2(place.M41, place.M42) / canvas.Scale;
        var scale = place.M11 / canvas.Scale;
        var min = corner + new Vector2(left, low) * scale;
        var max = min + new Vector2(width, height) * scale;
        return text.Min.X < min.X - Slack || text.Max.X > max.X + Slack || text.Min.Y < min.Y - Slack * 2 || text.Max.Y > max.Y + Slack * 2;
    }

    private static bool Overlap(in Lettering a, in Lettering b)
    {
        var both = Vector2.Min(a.Max, b.Max) - Vector2.Max(a.Min, b.Min);
        return both.X > Slack * 2 && both.Y > Slack * 2;
    }
}

using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>The interface as a player sees it: its texts, and where to press. Scripts play through it.</summary>
public static partial class Eyes
{
    /// <summary>The opacity below which nothing counts as seen.</summary>
    private const float Faintest = 0.1f;

    /// <summary>Whether a visible text contains this one, in any letter case.</summary>
    public static bool See(string text)
    {
        foreach (var canvas in Canvas.All)
            foreach (ref readonly var item in canvas.Items)
                if (item.Graphic is Label label && Shows(canvas, item) && label.Read.Contains(text, StringComparison.OrdinalIgnoreCase)) return true;
        return false;
    }

    /// <summary>
    /// The middle of the visible widget with this text or object name, in pixels from the bottom left. The best match wins: a control's name, a whole
    /// text, another object's name, a part of a text. Among equals, the topmost wins.
    /// </summary>
    public static Vector2? Find(string textOrName)
    {
        var best = 0;
        Vector2? place = null;
        for (var c = Canvas.All.Count - 1; c >= 0; c--)
        {
            var canvas = Canvas.All[c];
            for (var i = canvas.Items.Length - 1; i >= 0; i--)
            {
                ref readonly var item = ref canvas.Items[i];
                if (!Shows(canvas, item)) continue;
                var rank = Rank(item.Graphic, textOrName);
                if (rank <= best) continue;
                var middle = Middle(canvas, item);
                if (IsCovered(item.Graphic.Transform, middle)) continue;
                (best, place) = (rank, middle);
            }
        }
        return place;
    }

    private static int Rank(Graphic graphic, string wanted)
    {
        var isNamed = graphic.Object.Name == wanted;
        if (isNamed && graphic.Object.Get<IPressable>() is not null) return 4;
        var text = graphic is Label label ? label.Read.Trim() : "";
        if (text.Equals(wanted, StringComparison.OrdinalIgnoreCase)) return 3;
        if (isNamed) return 2;
        return text.Contains(wanted, StringComparison.OrdinalIgnoreCase) ? 1 : 0;
    }

    private static bool Shows(Canvas canvas, in Canvas.Item item)
    {
        if (!item.Graphic.Running || item.Shade.Alpha < Faintest) return false;
        ref readonly var clip = ref canvas.Clips[item.Clip];
        var seen = Vector2.Min(item.Max, clip.Max) - Vector2.Max(item.Min, clip.Min);
        return seen is { X: > 1, Y: > 1 };
    }

    // The middle of the item's visible part.
    private static Vector2 Middle(Canvas canvas, in Canvas.Item item)
    {
        ref readonly var clip = ref canvas.Clips[item.Clip];
        return canvas.ToScreen((Vector2.Max(item.Min, clip.Min) + Vector2.Min(item.Max, clip.Max)) / 2);
    }

    /// <summary>Whether a press at this place would reach something else.</summary>
    private static bool IsCovered(Transform wanted, Vector2 place)
    {
        if (Pointers.Hit(place)?.Transform is not { } top) return false;
        return !top.IsBelow(wanted) && !wanted.IsBelow(top);
    }
}

using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

public static partial class Eyes
{
    /// <summary>
    /// What can be read or pressed in a part of the window, and how much it matters that a tooltip leaves it free. The thing that the tooltip is
    /// about matters most, then whatever has the same parent or stands beside a button that goes back. All places are pixels from the bottom left.
    /// </summary>
    internal static List<(Vector2 Min, Vector2 Max, float Worth)> Around(Rect about, Vector2 low, Vector2 high)
    {
        const float Itself = 1000, Beside = 100, Words = 10, Surface = 1;
        // Square units up to which a button counts as much as words.
        const float Small = 80 * 80;
        var found = new List<(Vector2, Vector2, float)>();
        foreach (var canvas in Canvas.All)
        {
            if (canvas.InWorld) continue;
            foreach (ref readonly var item in canvas.Items)
            {
                var (graphic, label) = (item.Graphic, item.Graphic as Label);
                if (!Shows(canvas, item) || (label is null ? graphic.Object.Get<Control>() is null : string.IsNullOrWhiteSpace(label.Read))) continue;
                var (min, max) = (item.Min, item.Max);
                if (label is not null)
                {
                    var corner = new Vector2(item.Place.M41, item.Place.M42);
                    (min, max) = (corner + label.Ink.Min * item.Place.M11, corner + label.Ink.Max * item.Place.M11);
                }
                ref readonly var clip = ref canvas.Clips[item.Clip];
                (min, max) = (Vector2.Max(min, clip.Min), Vector2.Min(max, clip.Max));
                if (min.X > high.X || min.Y > high.Y || max.X < low.X || max.Y < low.Y || IsHidden(graphic.Transform, (min + max) / 2)) continue;
                found.Add((min, max, WorthOf(graphic.Transform, label is not null, (max - min) / canvas.Scale)));
            }
        }
        return found;

        float WorthOf(Transform thing, bool isText, Vector2 size)
        {
            if (thing.IsBelow(about.Transform)) return Itself;
            if (thing.IsBelow(about.Transform.Parent!) || IsByWayBack(thing)) return Beside;
            // A large card that is partly covered can still be pressed, a small button hardly.
            return isText || size.X * size.Y < Small ? Words : Surface;
        }
    }

    private static bool IsByWayBack(Transform thing) => thing.Object.GetInParents<Button>() is { GoesBack: true }
        || thing.Parent?.Children.Any(static other => other.Object.Get<Button>() is { GoesBack: true, Running: true }) == true;
}

using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Car.Panels;

/// <summary>The round gauge that the panels beside a car share: a ring that runs full or empty round a dark disc.</summary>
internal static class Dial
{
    public static Rect Ring(float size, Color color, out Image fill)
    {
        const float Width = 0.09f;
        fill = Shape(color, size / 2, "fill").Fill();
        (fill.Way, fill.Amount) = (FillWay.Radial, 1);
        var inset = size * Width;
        return Area(size, size, "dial").Fill().Holds(
            Shape(Theme.Ink.WithAlpha(0.55f), size / 2, "track").Fill(),
            fill,
            Shape(Color.Hex("#12161D").WithAlpha(0.96f), size / 2 - inset, "disc").Fill(inset, inset, inset, inset));
    }
}

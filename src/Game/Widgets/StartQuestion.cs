using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Widgets;

/// <summary>What the start menu asks, under the game's name; the car beside it stays in sight.</summary>
public static class StartQuestion
{
    /// <summary>The distance from the left edge, for the questions and for the game's name above them.</summary>
    public const float Margin = 96;

    private const float Top = 272;

    public static Component Make(string name, string sign, string title, params ReadOnlySpan<Component?> content) =>
        Area(name: name).On(Color.Clear, catches: true).Fill().Holds(
            Column(20, (48, 40)).OnPanel().Width(820).Pin(Place.TopLeft, Margin, -Top).Appears().Holds(
                Row(20).Holds(Sign(sign, 64, Theme.Accent), Title().Says(title).Grow())).Holds(content)).Hidden();
}

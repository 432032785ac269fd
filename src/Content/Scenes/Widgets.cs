/*
 * Builds a canvas with one panel that shows a wrapped text with sprites, colour and two alphabets,
 * above a row of usable, disabled, icon and main buttons.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Content;

/// <summary>Every widget of the interface kit in each of its states.</summary>
[Scene("Widgets")]
public static partial class Widgets
{
    public static void Build()
    {
        var canvas = Canvas.Create("Widgets");
        // Declared ahead of the layout because the click handlers capture it; it gets its label
        // while the layout is built, before a click can come.
        Label count = null!;
        var clicks = 0;
        canvas.Holds(
            Column(24, 48).OnPanel().Width(900).Pin(Place.TopLeft, 40, -40).Holds(
                Title("Sell the car?"),
                count = Text("You get <sprite=4> 12 500 and <sprite=6> 30 for <b>it</b>. Это <color=#FF7A1A>русский</color> текст, який переноситься.").Wrapped(),
                Line(),
                Row().Holds(
                    Button("Keep it", () => count.Text = $"Clicked {++clicks} times"),
                    Button("Disabled").With(b => b.Usable = false),
                    IconButton(Icon.Settings),
                    Space(),
                    MainButton("Sell", () => count.Text = "Sold"))));
    }
}

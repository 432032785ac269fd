/*
 * Lays out four fields that differ in length, allowed characters and secrecy, and opens the
 * keyboard on the first.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

public static partial class WidgetPages
{
    /// <summary>The keyboard on the screen, for players with a gamepad, over fields of all kinds.</summary>
    [Sample("Widgets.Keyboard")]
    private static Component Keyboard()
    {
        TextInput name = null!;
        // Plate allows only ASCII letters and digits, so no space or dash.
        return Column(20, 40).OnPanel().Width(860).Pin(Place.Top, 0, -40).Holds(
            Field("Name", name = TextInput("What others see", maxLength: 16, name: "Player")),
            Field("Plate", TextInput("", "AB", maxLength: 8, name: "Plate").With(static field => field.Allows = char.IsAsciiLetterOrDigit)),
            Field("Password", TextInput("", "secret", name: "Password").With(static field => field.IsSecret = true)),
            Field("Message", TextBox("What do you think?", height: 120, name: "Message"))).And<Flow, Once>(once => once.Does = _ =>
            {
                // This sits in a callback because the column is on no canvas until the caller has
                // received it from this method.
                name.StartTyping();
                ScreenKeyboard.Open(name);
            });
    }
}

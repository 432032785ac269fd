/*
 * Builds a room form whose button checks only that there is a name and writes a summary into the
 * form's own label, without creating a room.
 */
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

public static partial class WidgetPages
{
    /// <summary>A window with a form, as small as one can be written.</summary>
    [Sample("Widgets.Form")]
    private static Component Form()
    {
        // These can start as null because the handlers capture the variables, not their values,
        // and each is assigned while the window is put together, before anybody can press.
        TextInput name = null!;
        DropDown map = null!;
        Slider players = null!;
        ToggleGroup mode = null!;
        Toggle isPrivate = null!;
        Label said = null!;
        Component window = null!;
        return window = Window("New room", () => window.FadeOut(), 860,
            Field("Name", name = TextInput("What others see", maxLength: 24, name: "Room name")),
            Field("Map", map = DropDown(["Harbour", "Old town", "Mountain pass"], name: "Map")),
            Field("Players", players = Slider(2, 12, 8, whole: true, name: "Players")),
            Field("Mode", mode = Choices(0, changed: null, "Free ride", "Race", "Drift")),
            isPrivate = Toggle("Only with a password"),
            Line(),
            Row().Holds(
                said = Text("Friends can join at once.", Theme.Small, Theme.Muted).Grow(),
                MainButton("Create", Create)));

        // The values of the map and the mode count from 0: Ann with Old town, 8 players and Race
        // gives "Ann: Old town, 8 players, mode 2, open".
        void Create() => said.Text = name.Text.Length == 0
            ? "<#FF4B5C>The room needs a name.</color>"
            : $"{name.Text}: {map.Options[map.Value]}, {players.Value} players, mode {mode.Value + 1}, {(isPrivate.Value ? "private" : "open")}";
    }

    private static Component Field(string caption, Component control) =>
        Row().Holds(Text(caption, color: Theme.Muted).Width(180), control.Grow());
}

/*
 * Lays out the test drive screen: the car's name and details, arrows that step through the cars,
 * and a row with paints, places and the drive button. Layout also assigns the labels and toggle
 * groups, so it has to run before the rest of the class fills, sets or reads them.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Foundation;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Content.Screens;

public sealed partial class TestDrive
{
    /// <summary>
    /// The chosen index is what gets stored, here and for Places, so moving an entry changes what a
    /// saved choice means.
    /// </summary>
    private static readonly Color[] Paints = [.. new[] { "#B3121D", "#F2B632", "#FF7A1A", "#1F6A45", "#2C6FD1", "#E6E8EA", "#14161C" }.Select(Color.Hex)];
    private static readonly (string Scene, string Text)[] Places = [("Desert", "mapDesert"), ("Detroit", "mapDetroit"), ("Drive", "mapProvingGround")];

    private ToggleGroup paints = null!, places = null!;
    private Label name = null!, about = null!;

    private Component Layout() => Column(24, (56, 40)).Fill().Holds(
        name = Title(size: Theme.Big).Shadowed(),
        about = Text(size: Theme.Caption).Shadowed(),
        Row().Grow().Holds(
            IconButton(Icon.Left, () => Next(-1), "Previous car"),
            Space(),
            IconButton(Icon.Right, () => Next(1), "Next car")),
        Row(24, across: Align.End).Holds(
            paints = Row(12).Object.Add<ToggleGroup>().Holds([.. Paints.Select(Swatch)]),
            Space(),
            places = Row(12).Object.Add<ToggleGroup>().Holds([.. Places.Select(static place => ChoiceCard(name: place.Scene).Holds(Text(align: Align.Middle).Says(place.Text)))]),
            MainButton(" ", Drive, "Drive").Says("drive").Width(320)));

    /// <summary>
    /// The 56 of the shape and a padding of 8 above and below make up the 72 of the card.
    /// </summary>
    private static Component Swatch(Color paint) => ChoiceCard(padding: 8, name: "Paint").Size(72, 72).Holds(Shape(paint, 4).Height(56));
}

using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Tuning;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.People.Fitting;

public sealed partial class CharacterShopPanel
{
    private const float SheetWidth = 540;

    /// <summary>The choice of body and look stands beside the screen's title, so that the avatar has all the height below.</summary>
    private static readonly Vector2 PlaceOfWho = new(360, 84);

    /// <summary>Whole looks, the places of the body in their order, and gestures.</summary>
    private static readonly string[] Sections =
        ["wearLooks", "wearHair", "wearFace", "wearGlasses", "wearBody", "wearHands", "wearLegs", "wearShoes", "wearMoves"];

    private ToggleGroup bodies = null!, looks = null!, sections = null!, groups = null!;
    private Flow items = null!;
    private Scroll shelf = null!;
    private SceneObject groupsAndItems = null!;
    private ColorCustomization colors = null!;
    private Label what = null!, price = null!;
    private Button apply = null!;

    private Component Layout() => Area(name: "Wardrobe").Fill().Holds(
        sections = Column(6, across: Align.Start, name: "Sections").Pin(Place.TopLeft).OneOf(ShowSection).Holds(
            [.. Sections.Select(static section => Choice(" ", name: section).Says(section).Holds(NewMark.Make()))]),
        // The row catches touches everywhere, so that the camera keeps the avatar's head clear of all of it, not only of the buttons.
        Row(24, name: "Who").On(Color.Clear, catches: true).Pin(Place.TopLeft, PlaceOfWho.X, PlaceOfWho.Y).Holds(
            bodies = Row(8, name: "Bodies").OneOf(static body => Shop?.UpdateSkinType((SkinType)body).ByItself()).Holds(
                Choice(" ", name: "Male").Says("bodyMale"), Choice(" ", name: "Female").Says("bodyFemale")),
            looks = Row(8, name: "Looks").OneOf(WearLook).With(static looks => looks.PressedAgain.Bind(WearLook)).Holds(
                [.. Enumerable.Range(1, OrvoDatabase.Instance.maxSamplesCount).Select(static number => Choice(number.ToString(), name: $"Look {number}"))])),
        Column(16, (28, 24), name: "Decision").OnPanel().Width(SheetWidth).Pin(Place.TopRight).Holds(
            what = Title(size: Theme.Caption, name: "What"),
            colors = ColorCustomization.Make(),
            price = Title(size: Theme.Caption, name: "wearPrice"),
            apply = MainButton(" ", ApplyCustomization, "wearApply")),
        Column(14, name: "Shelf").Pin(Place.BottomLeft).With(column => (groupsAndItems, column.RectOf().AnchorMax) = (column.Object, Place.BottomRight)).Holds(
            groups = Row(8, name: "Groups").OneOf(ListItems),
            shelf = Scroll(items = Row(12, name: "Items"), horizontal: true, name: "Items").Height(ShelfTile.Height + 24)));
}

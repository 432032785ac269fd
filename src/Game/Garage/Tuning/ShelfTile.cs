using Orvo.Engine.Ui;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>
/// A tile for something on a shelf: its picture, or its number where there is none, its name, and below it whether the player wears, owns or can buy
/// it.
/// </summary>
public sealed class ShelfTile : Component
{
    public const float Width = 208, Height = 168;

    private Toggle tile = null!;
    private Image picture = null!, ground = null!;
    private Label number = null!, state = null!, mark = null!;
    private Component badge = null!, room = null!;

    /// <summary>The player pressed it.</summary>
    public Signal<bool> Pressed => tile.Changed;

    public static ShelfTile Make(string id, string name, string number)
    {
        var card = ChoiceCard(name: id, padding: 0).Size(Width, Height);
        card.Object.Get<Flow>()!.Enabled = false;
        var made = card.Object.Add<ShelfTile>();
        made.tile = card;
        card.Holds(
            made.ground = Shape(Theme.Disabled, 5, "Ground").Fill(10, 10, 10, 62).Hidden(),
            made.picture = Picture(null, name: "Picture").Fill(10, 10, 10, 62).Hidden(),
            made.number = Title(number, 56, Theme.Muted, Align.Middle).Fill(10, 14, 10, 66),
            made.room = Area(name: "Room").Fill(10, 10, 10, 62),
            made.badge = Row(0, along: Align.Middle, name: "Badge").On(Theme.Ink.WithAlpha(0.85f), 20).Size(40, 40).Pin(Place.TopRight, -6, -6)
                .Holds(made.mark = Sign("", Theme.Small)),
            Column(0, (12, 0), name: "Foot").Fill(top: Height - 60, bottom: 6).Holds(
                Text(name, Theme.Small).With(static text => text.Overflow = Overflow.Shrink),
                made.state = Text(size: Theme.Small).With(static text => text.Overflow = Overflow.Dots)));
        return made;
    }

    public void Show(bool isChosen, (string Text, Color Color) state, (string Sign, Color Color) mark)
    {
        tile.SetSilently(isChosen);
        (this.state.Text, this.state.Color) = state;
        (this.mark.Text, this.mark.Color) = mark;
        badge.Object.Active = mark.Sign.Length > 0;
    }

    /// <summary>Shows the picture as soon as it is ready. Without one, the number tells the tile from others.</summary>
    /// <param name="isDecal">The picture is put on a ground on which both black and white can be seen.</param>
    public async Task Await(Task<Sprite?> taking, bool isDecal = false)
    {
        number.Object.Active = false;
        var waits = LoadingStripes.ForPicture();
        room.Holds(waits);
        var taken = await taking;
        if (IsDestroyed) return;
        waits.Object.Destroy();
        number.Object.Active = taken is null;
        if (taken is null) return;
        picture.Sprite = taken;
        picture.Object.Active = true;
        ground.Object.Active = isDecal;
        if (!isDecal) picture.FadeIn();
    }
}

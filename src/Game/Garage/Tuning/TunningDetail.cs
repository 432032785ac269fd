using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Showroom;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>The tile of a part in a list: what it looks like, and whether it is worn, owned, locked or for sale.</summary>
public sealed class TunningDetail : Component
{
    public const float Width = 208, Height = 168;

    private Toggle tile = null!;
    private Image picture = null!;
    private Label number = null!, name = null!, state = null!, mark = null!;

    public ShopPart Part { get; private set; } = null!;

    public static TunningDetail Make(ShopPart part)
    {
        var card = ChoiceCard(name: part.Id, padding: 0).Size(Width, Height);
        card.Object.Get<Flow>()!.Enabled = false;
        var made = card.Object.Add<TunningDetail>();
        (made.tile, made.Part) = (card, part);
        card.Holds(
            made.picture = Picture(null, name: "Picture").Fill(10, 10, 10, 62).Hidden(),
            made.number = Title(size: 56, color: Theme.Muted, align: Align.Middle).Fill(10, 14, 10, 66),
            made.mark = Sign("", Theme.Small).Pin(Place.TopRight, -12, -10),
            Column(0, (12, 0), name: "Foot").Fill(top: Height - 60, bottom: 6).Holds(
                made.name = Text(size: Theme.Small).With(static text => text.Overflow = Overflow.Dots),
                made.state = Text(size: Theme.Small).With(static text => text.Overflow = Overflow.Dots)));
        made.name.Text = part.Name;
        made.number.Text = part.IsStock ? "—" : part.Number.ToString();
        made.ShowPicture();
        return made;
    }

    public void Show(bool isChosen, bool isWorn)
    {
        tile.SetSilently(isChosen);
        var locked = !Part.IsOwned && Locks.IsLocked(Part.Id);
        var texts = LocalizationService.Instance;
        (state.Text, state.Color) = isWorn ? (texts.GetTextByKey("installed"), Theme.Good)
            : Part.IsOwned ? (texts.GetTextByKey("buyed"), Theme.Muted)
            : locked ? (texts.GetTextByKey("locked"), Theme.Muted)
            : (Part.Price.amount == 0 ? texts.GetTextByKey("free") : Part.Price.ToString(), Theme.Text);
        (mark.Text, mark.Color) = isWorn ? (Icon.Check, Theme.Good)
            : locked ? (Icon.Lock, Theme.Muted)
            : Part.IsNew ? (Icon.New, Theme.Accent)
            : Part.Item.exclusiveItem ? (Icon.Star, Theme.Gold)
            : Part.Item.obsolete ? (Icon.Clock, Theme.Muted) : ("", Theme.Muted);
    }

    private async void ShowPicture()
    {
        var path = Part.PictureOn(CarManager.instance?.currentCarId);
        var drawn = Part.IsDecal ? await Task.Run(() => Assets.Load<Texture>(path) is { } texture ? FullestSide(texture) : null)
            : await CarPictures.Get(path, this);
        if (IsDestroyed || drawn is null) return;
        picture.Sprite = drawn;
        picture.Object.Active = true;
        number.Object.Active = false;
        if (!Part.IsDecal) picture.FadeIn();
    }

    // A body's picture has three bands: its right side, its left, and how it looks from above. A stripe along the roof is seen from there only.
    private static Sprite FullestSide(Texture body)
    {
        const int Step = 4;
        var band = body.Height / 3;
        return new Sprite(body, 0, Ink(0) >= Ink(2) ? 0 : 2 * band, body.Width, band);

        int Ink(int side)
        {
            var ink = 0;
            for (var y = side * band; y < (side + 1) * band; y += Step)
                for (var x = 0; x < body.Width; x += Step)
                    if (body.Pixels?[(y * body.Width + x) * 4 + 3] > 0) ink++;
            return ink;
        }
    }
}

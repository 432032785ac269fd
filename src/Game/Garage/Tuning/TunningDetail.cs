using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Showroom;

namespace Orvo.Game.Garage.Tuning;

/// <summary>The tile of a part in a list: what it looks like, and whether it is worn, owned, locked or for sale.</summary>
public sealed class TunningDetail : Component
{
    private ShelfTile tile = null!;

    public ShopPart Part { get; private set; } = null!;

    public static TunningDetail Make(ShopPart part)
    {
        var tile = ShelfTile.Make(part.Id, part.Name, part.IsStock ? "—" : part.Number.ToString());
        var made = tile.Object.Add<TunningDetail>();
        (made.tile, made.Part) = (tile, part);
        var path = part.PictureOn(CarManager.instance?.currentCarId);
        if (part.IsDecal) tile.Await(Task.Run(() => Assets.Load<Texture>(path) is { } texture ? FullestSide(texture) : null), isDecal: true);
        else tile.Await(CarPictures.Get(path, made));
        return made;
    }

    public void Show(bool isChosen, bool isWorn)
    {
        var giver = !Part.IsOwned && Locks.Of(Part.Id) is { } locked ? PrizeMark.Of(locked.By) : null;
        var texts = LocalizationService.Instance;
        tile.Show(isChosen,
            isWorn ? (texts.GetTextByKey("installed"), Theme.Good)
                : Part.IsOwned ? (texts.GetTextByKey("buyed"), Theme.Muted)
                : giver is not null ? (texts.GetTextByKey(giver.Text), giver.Color)
                : (Part.Price.amount == 0 ? texts.GetTextByKey("free") : Part.Price.ToString(), Theme.Text),
            isWorn ? (Icon.Check, Theme.Good)
                : giver is not null ? (giver.Sign, giver.Color)
                : Part.IsNew ? (Icon.New, Theme.Accent)
                : Part.Item.exclusiveItem ? (Icon.Star, Theme.Gold)
                : Part.Item.obsolete ? (Icon.Clock, Theme.Muted) : ("", Theme.Muted));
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

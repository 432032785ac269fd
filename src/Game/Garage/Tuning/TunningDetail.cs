/*
 * Ties a ShopPart to a ShelfTile on the same object. Make fixes the part and starts its picture;
 * Show can be called again at any time and works out the texts and signs from the part's present
 * state.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;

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
        // Not awaited, so the list appears at once and each picture follows when it is ready.
        tile.Await(PartPictures.Get(part, CarManager.instance?.currentCarId, made), part.IsDecal).ByItself();
        return made;
    }

    public void Show(bool isChosen, bool isWorn)
    {
        var giver = Part.Lock is { } locked ? PrizeMark.Of(locked.By) : null;
        var texts = LocalizationService.Instance;
        // Line and sign are chosen separately, the first match winning in each. An owned part not
        // yet looked at can read "buyed" and still carry the new sign. A lock without a PrizeMark
        // falls through to the price.
        tile.Show(isChosen,
            isWorn ? (texts.GetTextByKey("installed"), Theme.Good)
                : Part.IsOwned ? (texts.GetTextByKey("buyed"), Theme.Muted)
                : giver is not null ? (texts.GetTextByKey(giver.Text), giver.Color)
                : (Part.Price.amount == 0 ? texts.GetTextByKey("free") : Part.Price.ToString(), Theme.Text),
            isWorn ? (Icon.Check, Theme.Good)
                : giver is not null ? (giver.Sign, giver.Color)
                : Part.IsNew ? (Icon.New, Theme.Accent)
                : Part.Item.obsolete ? (Icon.Clock, Theme.Muted)
                : Part.Item.exclusiveItem ? (Icon.Star, Theme.Gold) : ("", Theme.Muted));
    }
}

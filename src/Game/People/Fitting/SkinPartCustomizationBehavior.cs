using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.People.Movement;
using static Orvo.Game.Data.OrvoDatabase;
using CustomizationItem = Orvo.Game.Data.OrvoDatabase.CustomizationItem;

namespace Orvo.Game.People.Fitting;

/// <summary>What is worn in one place, such as hats and hair, with its colours.</summary>
internal sealed class SkinPartCustomizationBehavior(CharacterShopController shop, SkinPartType place) : CustomizationBehaviorBase(shop)
{
    public SkinPartType Place => place;

    public override IReadOnlyList<string> Groups => [.. GroupsHere.Select(static group => Texts.GetTextByKey("wear_" + group.group))];

    public SkinPartGroup KindOf(int group) => GroupsHere[group].group;

    public override int FirstGroup => Math.Max(0, GroupsHere.FindIndex(group => group.group == Part.Group));

    /// <summary>The name of what the avatar wears in this place, even if its group is not the one that is open.</summary>
    public override string? NameOf(WearOffer? tried) => NameOf(Part.Group, Part.PartId);

    /// <summary>The tool that the garage lacks to paint what is tried. Newcomers paint without it.</summary>
    public GarageExtension? MissingTool => Identity.Now.TutorialStep == PlayfabController.Settled && Part.Group != SkinPartGroup.Default
        && Database.GetCharacterCustomizationGroup(Shop.CurrentSkinType, place, Part.Group) is { needExtension: true, paintExtension: var tool }
        && !CarPark.Now.Extensions.Contains(tool) ? tool : null;

    /// <summary>What can be changed on the tried item: the colours of skin, cloth and glass, and its picture.</summary>
    public IReadOnlyList<PaintTypeSettings> Channels
    {
        get
        {
            var item = Database.GetCharacterCustomizationItem(Shop.CurrentSkinType, place, Part.Group, Part.PartId);
            return [.. item.skinPaintTypeSettings, .. item.opaquePaintTypeSettings, .. item.transparentPaintTypeSettings, .. item.texturePaintTypeSettings];
        }
    }

    /// <summary>The picture on the tried item, by its place in the atlas.</summary>
    public int Texture => Part.TextureIndex;

    private SkinPart Part => Shop.Look.SkinParts[(int)place];
    private List<CharacterCustomizationGroup> GroupsHere => Database.GetCharacterCustomizationGroups(Shop.CurrentSkinType, place);

    public override IReadOnlyList<WearOffer> ItemsOf(int group)
    {
        var offers = new List<WearOffer>();
        // In some places the stock item is one of a group, and is offered there.
        if (Database.HasOtherDefaultItem(Shop.CurrentSkinType, place)) offers.Add(Offer(SkinPartGroup.Default, 0, null));
        if (GroupsHere.ElementAtOrDefault(group) is not { } kind) return offers;
        for (var id = 0; id < kind.items.Count; id++)
            if (IsOffered(kind.items[id], kind.group, id)) offers.Add(Offer(kind.group, id, kind.items[id]));
        return offers;
    }

    // The stock items of all places have the same id, but each has a picture of its own.
    public override string PictureOf(WearOffer offer) =>
        offer.Id == Shop.IdOf(SkinPartGroup.Default, 0) ? $"WearPictures/{Shop.CurrentSkinType}_{place}_{SkinPartGroup.Default}" : base.PictureOf(offer);

    public override bool IsTried(WearOffer offer) => offer.Id == Shop.IdOf(Part.Group, Part.PartId);

    public override bool IsInstalled(WearOffer offer) => Shop.SelectedConfig.skinType == Shop.CurrentSkinType
        && Shop.SelectedConfig.SkinParts[(int)place] is var saved && offer.Id == Shop.IdOf(saved.Group, saved.PartId);

    public override IReadOnlyList<Price> GetCurrentPrices() => PricesOf(Missing());

    public override async Task<bool> ApplyCustomization()
    {
        // An item is always tried with the saved look, all of which the player owns. So it is the only one that he can lack.
        if (Missing() is not [var part, ..])
        {
            Shop.SaveSkin();
            Shop.PlayTriggeredAnimation(Part.Group == SkinPartGroup.Default ? TriggeredAnimationType.TakeOffItem : TriggeredAnimationType.PutOnItem);
            return true;
        }
        var isForEventPoints = GetCurrentPrices().Any(static price => price.currency == Currency.SP);
        return await Buy(GetCurrentPrices(), () => ServerApi.Character.BuyCustomizationItem(Shop.CurrentSkinType, $"{part.group}_{part.id}"), bought =>
        {
            Shop.CurrentSkinPartDatas.Add(new SkinPartData(bought));
            Shop.SaveSkin();
            TellBought(part);
            if (isForEventPoints) PlayfabController.ReportAppMetricaEvent("AprilEvent2025", "BuyCharacterItem", Shop.IdOf(part.group, part.id));
            Journal.Count(Feat.Garment);
            Shop.PlayTriggeredAnimation(TriggeredAnimationType.BuyItem);
        });
    }

    /// <summary>The colour of a channel of skin, cloth or glass. Their numbers begin with 1.</summary>
    public Color ColorOf(PaintTypeSettings channel) => (channel.materialType switch
    {
        MaterialType.Skin => Part.SkinColors,
        MaterialType.Opaque => Part.OpaqueColors,
        _ => Part.TransparentColors,
    })[(int)channel.paintType - 1];

    public void Paint(PaintTypeSettings channel, Color color) => Shop.ChangePartColor(place, channel.paintType, color, channel.materialType);

    public void Print(int picture) => Shop.ChangeTextureIndex(place, picture);

    private string NameOf(SkinPartGroup group, int id) => group != SkinPartGroup.Default ? WearNames.OfWear(group.ToString(), id)
        : Texts.GetTextByKey(place is SkinPartType.FaceAccessories or SkinPartType.Hand ? "wearNothing" : "wearStock");

    private WearOffer Offer(SkinPartGroup group, int id, CustomizationItem? item) => new(
        Shop.IdOf(group, id),
        NameOf(group, id),
        item is null ? "—" : (id + 1).ToString(),
        item is null || Shop.Owns(group, id) ? [] : [new Price(item.price.currency, item.price.amount)],
        item is null || Shop.Owns(group, id) ? null : LockOf(Shop.IdOf(group, id), item.receivingType),
        item is { newItem: true } ? "skinPart_" + Shop.IdOf(group, id) : null,
        () => Shop.SetPartSkin(place, group, id).ByItself());
}

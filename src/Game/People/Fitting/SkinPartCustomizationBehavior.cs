using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using Orvo.Game.People.Movement;
using static Orvo.Game.Data.OrvoDatabase;
using CustomizationItem = Orvo.Game.Data.OrvoDatabase.CustomizationItem;
using PaintType = Orvo.Game.Data.OrvoDatabase.PaintType;

namespace Orvo.Game.People.Fitting;

/// <summary>What is worn in one place, such as hats and hair, with its colours.</summary>
internal sealed class SkinPartCustomizationBehavior(CharacterShopController shop, SkinPartType place) : CustomizationBehaviorBase(shop)
{
    /// <summary>Out of 255: a channel that is hardly there is no colour to choose.</summary>
    private const float LeastShare = 2 / 255f;

    public SkinPartType Place => place;

    public override IReadOnlyList<string> Groups => [.. GroupsHere.Select(static group => Texts.GetTextByKey("wear_" + group.group))];

    public override int FirstGroup => Math.Max(0, GroupsHere.FindIndex(group => group.group == Part.Group));

    public override GarageExtension? MissingTool => Part.Group != SkinPartGroup.Default && IsRecolored
        && Database.GetCharacterCustomizationGroup(Shop.CurrentSkinType, place, Part.Group) is { needExtension: true, paintExtension: var tool }
        && !CarPark.Now.Extensions.Contains(tool) ? tool : null;

    private SkinPart Part => Shop.Look.SkinParts[(int)place];
    private List<CharacterCustomizationGroup> GroupsHere => Database.GetCharacterCustomizationGroups(Shop.CurrentSkinType, place);

    private bool IsRecolored => Shop.Look.Choose(place, new BufferedCharacterPart(Part.Group, Part.PartId)) is var usual
        && !(usual.OpaqueColors.SequenceEqual(Part.OpaqueColors) && usual.TransparentColors.SequenceEqual(Part.TransparentColors));

    public override IReadOnlyList<WearOffer> ItemsOf(int group)
    {
        var offers = new List<WearOffer>();
        if (Database.HasOtherDefaultItem(Shop.CurrentSkinType, place)) offers.Add(Offer(SkinPartGroup.Default, 0, null));
        if (GroupsHere.ElementAtOrDefault(group) is not { } kind) return offers;
        for (var id = 0; id < kind.items.Count; id++)
            if (IsOffered(kind.items[id], kind.group, id)) offers.Add(Offer(kind.group, id, kind.items[id]));
        return offers;
    }

    public override bool IsTried(WearOffer offer) => offer.Id == Shop.IdOf(Part.Group, Part.PartId);

    public override bool IsInstalled(WearOffer offer) => Shop.SelectedConfig.skinType == Shop.CurrentSkinType
        && Shop.SelectedConfig.SkinParts[(int)place] is var saved && offer.Id == Shop.IdOf(saved.Group, saved.PartId);

    public override IReadOnlyList<Price> GetCurrentPrices() => PricesOf(Missing());

    public override async Task<bool> ApplyCustomization()
    {
        if (Missing() is not [var part, ..])
        {
            Shop.SaveSkin();
            Shop.PlayTriggeredAnimation(Part.Group == SkinPartGroup.Default ? TriggeredAnimationType.TakeOffItem : TriggeredAnimationType.PutOnItem);
            return true;
        }
        return await Buy(GetCurrentPrices(), () => ServerApi.Character.BuyCustomizationItem(Shop.CurrentSkinType, $"{part.group}_{part.id}"), bought =>
        {
            Shop.CurrentSkinPartDatas.Add(new SkinPartData(bought));
            Shop.SaveSkin();
            TellBought(part);
            PlayfabController.instance?.SetTaskProgress(1, false, "task_90");
            Shop.PlayTriggeredAnimation(TriggeredAnimationType.BuyItem);
        });
    }

    /// <summary>The colours that can be chosen. Skin is that of the whole body and goes with the face.</summary>
    public IReadOnlyList<(MaterialType Material, PaintType Channel)> Channels()
    {
        if (Shop.Avatar.CurrentCustomizationParts[(int)place] is not { Mesh: { Colors: { } marks } mesh } item) return [];
        var found = new List<(MaterialType, PaintType)>();
        for (var list = 0; list < Math.Min(mesh.Triangles.Length, item.MaterialDatas.Count); list++)
        {
            var material = item.MaterialDatas[list].Type;
            if (material == MaterialType.Texture || material == MaterialType.Skin != (place == SkinPartType.Face) || mesh.Triangles[list].Length == 0) continue;
            var (red, green, blue) = (0f, 0f, 0f);
            foreach (var corner in mesh.Triangles[list])
            {
                var mark = marks[corner];
                (red, green, blue) = (red + mark.R, green + mark.G, blue + mark.B);
            }
            var least = LeastShare * mesh.Triangles[list].Length;
            foreach (var (amount, channel) in new[] { (red, PaintType.RedChannel), (green, PaintType.GreenChannel), (blue, PaintType.BlueChannel) })
                if (amount > least && !found.Contains((material, channel))) found.Add((material, channel));
        }
        return found;
    }

    public Color ColorOf(MaterialType material, PaintType channel) => (material switch
    {
        MaterialType.Skin => Part.SkinColors,
        MaterialType.Opaque => Part.OpaqueColors,
        _ => Part.TransparentColors,
    })[(int)channel - 1];

    private WearOffer Offer(SkinPartGroup group, int id, CustomizationItem? item) => new(
        Shop.IdOf(group, id),
        item is null ? Texts.GetTextByKey("wearStock") : $"{Texts.GetTextByKey("wear_" + group)} {id + 1}",
        item is null ? "—" : (id + 1).ToString(),
        item is null || Shop.Owns(group, id) ? [] : [new Price(item.price.currency, item.price.amount)],
        item is { newItem: true } ? "skinPart_" + Shop.IdOf(group, id) : null,
        () => Shop.SetPartSkin(place, group, id));
}

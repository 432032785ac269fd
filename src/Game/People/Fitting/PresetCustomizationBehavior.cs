using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Data;
using static Orvo.Game.Data.OrvoDatabase;

namespace Orvo.Game.People.Fitting;

/// <summary>Whole looks of the catalogue. What the player lacks of one is bought together.</summary>
internal sealed class PresetCustomizationBehavior(CharacterShopController shop) : CustomizationBehaviorBase(shop)
{
    private List<SkinPreset> Presets => Database.GetSkinPresetsForType(Shop.CurrentSkinType);

    public override IReadOnlyList<WearOffer> ItemsOf(int group) => [.. Presets.Where(preset => preset.CharacterParts.Index().All(IsOffered))
        .Select(preset => new WearOffer(IdOf(preset), Texts.GetTextByKey(IdOf(preset)), (preset.Id + 1).ToString(),
        PricesOf(preset.CharacterParts.Where(part => !Shop.Owns(part.group, part.id)).Select(static part => new SkinPartData(part.group, part.id))),
        preset.newItem ? $"preset_{Shop.CurrentSkinType}_{preset.Id}" : null,
        () => Shop.SetCustomizationPresets(preset)))];

    public override bool IsTried(WearOffer offer) => Find(offer) is { } preset && CharacterShopController.Wears(Shop.Look, preset);

    public override bool IsInstalled(WearOffer offer) => Shop.SelectedConfig.skinType == Shop.CurrentSkinType
        && Find(offer) is { } preset && CharacterShopController.Wears(Shop.SelectedConfig, preset);

    public override IReadOnlyList<Price> GetCurrentPrices() => PricesOf(Missing());

    public override async Task<bool> ApplyCustomization()
    {
        var missing = Missing();
        if (missing.Count == 0)
        {
            Shop.SaveSkin();
            return true;
        }
        string[] ids = [.. missing.Select(static part => $"{part.group}_{part.id}")];
        return await Buy(GetCurrentPrices(), () => ServerApi.Character.BuyCustomizationItems(Shop.CurrentSkinType, ids), bought =>
        {
            Shop.CurrentSkinPartDatas.AddRange(bought.Select(static id => new SkinPartData(id)));
            Shop.SaveSkin();
            PlayfabController.instance?.SetTaskProgress(1, false, "task_90");
            foreach (var part in missing) TellBought(part);
        });
    }

    private SkinPreset? Find(WearOffer offer) => Presets.Find(preset => IdOf(preset) == offer.Id);

    private string IdOf(SkinPreset preset) => $"{Shop.CurrentSkinType}_Preset_{preset.Id}";

    private bool IsOffered((int Place, BufferedCharacterPart Part) worn)
    {
        var (group, id) = (worn.Part.group, worn.Part.id);
        return IsOffered(Database.GetCharacterCustomizationItem(Shop.CurrentSkinType, (SkinPartType)worn.Place, group, id), group, id);
    }
}

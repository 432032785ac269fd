/*
 * Offers the catalogue's whole looks for the current skin type as one shelf. Which look is tried
 * is not stored but found by comparing the shop's look with each preset. Pressing an offer changes
 * the shop's look, and price, lock and purchase then follow from the parts of it that the player
 * lacks.
 */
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

    /// <summary>The whole look that is tried now.</summary>
    private SkinPreset? Worn => Presets.Find(preset => CharacterShopController.Wears(Shop.Look, preset));

    /// <summary>
    /// A look that matches no preset falls back to the locks of its missing parts.
    /// </summary>
    public override ItemLock? Lock => Worn is { } worn ? LockOf(worn, Missing()) : base.Lock;

    /// <summary>
    /// One part that is not offered hides the whole look. Index supplies each part's position,
    /// which IsOffered reads as its place on the body.
    /// </summary>
    public override IReadOnlyList<WearOffer> ItemsOf(int group) => [.. Presets.Where(preset => preset.CharacterParts.Index().All(IsOffered)).Select(Offer)];

    public override bool IsTried(WearOffer offer) => Find(offer) is { } preset && CharacterShopController.Wears(Shop.Look, preset);

    /// <summary>
    /// Presets covers only the current skin type, so a saved look of another type is ruled out
    /// first.
    /// </summary>
    public override bool IsInstalled(WearOffer offer) => Shop.SelectedConfig.skinType == Shop.CurrentSkinType
        && Find(offer) is { } preset && CharacterShopController.Wears(Shop.SelectedConfig, preset);

    // The player's own look does not lie on this shelf, where he could choose it instead.
    public override bool TakesOff(WearOffer offer) => HasChanges && IsTried(offer);

    public override IReadOnlyList<Price> GetCurrentPrices() => PricesOf(Missing());

    public override async Task<bool> ApplyCustomization()
    {
        // This one list serves both the request and the reports after it, one for each part.
        var missing = Missing();
        if (missing.Count == 0)
        {
            Shop.SaveSkin();
            return true;
        }
        string[] ids = [.. missing.Select(static part => $"{part.group}_{part.id}")];
        // The callback runs only once the server has agreed; otherwise nothing is added or saved.
        return await Buy(GetCurrentPrices(), () => ServerApi.Character.BuyCustomizationItems(Shop.CurrentSkinType, ids), bought =>
        {
            // The parts added are those the server names in its answer, not the ids that were
            // sent.
            Shop.CurrentSkinPartDatas.AddRange(bought.Select(static id => new SkinPartData(id)));
            Shop.SaveSkin();
            Journal.Count(Feat.Garment);
            foreach (var part in missing) TellBought(part);
            if (Worn is { } worn) PlayfabController.ReportAppMetricaEvent("BuyCharacterPreset", Shop.CurrentSkinType.ToString(), worn.Id);
        });
    }

    private WearOffer Offer(SkinPreset preset)
    {
        // Missing() looks at the tried look, so the parts lacking from this preset are worked out
        // here.
        SkinPartData[] missing =
            [.. preset.CharacterParts.Where(part => !Shop.Owns(part.group, part.id)).Select(static part => new SkinPartData(part.group, part.id))];
        // The tile counts from 1 while ids count from 0: preset 0 shows "1" but keeps an id ending
        // in "_Preset_0".
        return new WearOffer(IdOf(preset), Texts.GetTextByKey(IdOf(preset)), (preset.Id + 1).ToString(), PricesOf(missing), LockOf(preset, missing),
            preset.newItem ? $"preset_{Shop.CurrentSkinType}_{preset.Id}" : null, () => Shop.SetCustomizationPresets(preset).ByItself());
    }

    // A whole look can be a prize itself, and has a lock of its own then.
    private ItemLock? LockOf(SkinPreset preset, IReadOnlyList<SkinPartData> missing) =>
        missing.Count == 0 ? null : Locks.Of(IdOf(preset)) ?? LockOf(missing);

    private SkinPreset? Find(WearOffer offer) => Presets.Find(preset => IdOf(preset) == offer.Id);

    /// <summary>
    /// Serves as offer id, text key and lock key alike, so changing its form affects all three.
    /// </summary>
    private string IdOf(SkinPreset preset) => $"{Shop.CurrentSkinType}_Preset_{preset.Id}";

    private bool IsOffered((int Place, BufferedCharacterPart Part) worn)
    {
        var (group, id) = (worn.Part.group, worn.Part.id);
        return IsOffered(Database.GetCharacterCustomizationItem(Shop.CurrentSkinType, (SkinPartType)worn.Place, group, id), group, id);
    }
}

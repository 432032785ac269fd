using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using static Orvo.Game.Data.OrvoDatabase;

namespace Orvo.Game.People.Looks;

// Colours of skin, cloth and glass, pictures from an atlas, and pictures that lie on other garments. Of the game's own items none lies on another one,
// paints cloth and glass together, or gives the whole skin another colour.
public sealed partial class CharacterSkin
{
    // PaintType counts them from 1.
    private static readonly string[] Channels = ["_Color1", "_Color2", "_Color3", "_Color4"];

    private SkinBrightness brightness;

    private SkinBrightness BrightnessOfFace => selectedParts[(int)SkinPartType.Face] is var face
        ? Database.GetCharacterCustomizationItem(CurrentSkinType, SkinPartType.Face, face.Group, face.PartId).skinBrightness
        : default;

    /// <summary>Paints all materials of one kind on an item. Colours of cloth and glass are remembered with it.</summary>
    public void SetPartColors(SkinPartType place, IReadOnlyList<Color> colors, MaterialType material, CharacterCustomizationPart item)
    {
        if (colors.Count < Channels.Length)
        {
            Log.Error($"{place} needs {Channels.Length} colours and gets {colors.Count}.");
            return;
        }
        Paint((int)place, item, material, material == MaterialType.Skin ? SkinNow(colors) : colors);
        var part = selectedParts[(int)place];
        if (material == MaterialType.Transparent) part.TransparentColors = [.. colors.Take(Channels.Length)];
        if (material == MaterialType.Opaque) part.OpaqueColors = [.. colors.Take(Channels.Length)];
    }

    /// <summary>Paints one channel: of one material, or of cloth and glass together if the item wants that.</summary>
    public void UpdatePartColor(SkinPartType place, PaintType channel, Color color, MaterialType material, CharacterCustomizationPart item)
    {
        if (material == MaterialType.Skin && TryGetOverrideBodyColor(out var own)) color = own;
        if (!item.CombinePainting)
        {
            Paint((int)place, item, material, channel, color);
            return;
        }
        if (!item.GetMaterialIds(MaterialType.Opaque, out _) || !item.GetMaterialIds(MaterialType.Transparent, out _)) return;
        Paint((int)place, item, MaterialType.Opaque, channel, color);
        Paint((int)place, item, MaterialType.Transparent, channel, color);
    }

    /// <summary>Shows another picture of the item's atlas.</summary>
    public void UpdatePartTexture(SkinPartType place, int index, CharacterCustomizationPart item)
    {
        if (Body is null || !item.GetMaterialIds(MaterialType.Texture, out var ids)) return;
        var atlas = item.MaterialDatas[ids[0]];
        var (row, column) = atlas.textureColumnCount > 0 ? Math.DivRem(index, atlas.textureColumnCount) : (0, index);
        foreach (var id in ids) RendererOf((int)place).Materials[id].SetOffset("_MainTex", new Vector2(column, -row) * atlas.textureOffset);
    }

    public void SetSkinColors(IReadOnlyList<Color> colors)
    {
        if (colors.Count != Channels.Length) Log.Error($"A body has {Channels.Length} colours, not {colors.Count}.");
        for (var i = 0; i < Math.Min(colors.Count, Channels.Length); i++) UpdateSkinColors((PaintType)(i + 1), colors[i]);
    }

    /// <summary>Paints one channel of the skin, wherever it shows.</summary>
    public void UpdateSkinColors(PaintType channel, Color color)
    {
        bodyColor[(int)channel - 1] = color;
        ReUpdateSkinColors();
    }

    public void ReUpdateSkinColors()
    {
        for (var place = 0; place < Places; place++)
            if (items[place] is { } item) Paint(place, item, MaterialType.Skin, SkinNow());
    }

    /// <summary>An item can give the whole skin another colour while it is worn.</summary>
    private bool TryGetOverrideBodyColor(out Color color)
    {
        var item = Array.Find(items, static item => item is { NeedOverrideBodyColor: true });
        color = item?.OverrideBodyColor ?? default;
        return item is not null;
    }

    /// <summary>The skin's colours as they are seen now: these, or else the body's own, with what a worn item changes.</summary>
    private IReadOnlyList<Color> SkinNow(IReadOnlyList<Color>? colors = null)
    {
        colors ??= bodyColor;
        return TryGetOverrideBodyColor(out var own) ? [own, .. colors.Skip(1)] : colors;
    }

    /// <summary>Copies of an item's materials for this avatar. The face has its own skin; the rest of the body has one as bright as that.</summary>
    private Material[] GetSortedPartMaterials(SkinPartType place, CharacterCustomizationPart item) =>
        [.. item.MaterialDatas.Select(data =>
            (data.Type == MaterialType.Skin && place != SkinPartType.Face ? body!.GetSkinMaterial(brightness) : data.Material).Copy())];

    private void UpdateSkinMaterial()
    {
        if (brightness == BrightnessOfFace) return;
        brightness = BrightnessOfFace;
        for (var place = 0; place < Places; place++)
            if (place != (int)SkinPartType.Face) Dress(place);
    }

    private void Paint(int place, CharacterCustomizationPart item, MaterialType material, IReadOnlyList<Color> colors)
    {
        for (var i = 0; i < Channels.Length; i++) Paint(place, item, material, (PaintType)(i + 1), colors[i]);
    }

    private void Paint(int place, CharacterCustomizationPart item, MaterialType material, PaintType channel, Color color)
    {
        if (Body is null) return;
        var materials = RendererOf(place).Materials;
        for (var i = 0; i < Math.Min(materials.Length, item.MaterialDatas.Count); i++)
            if (item.MaterialDatas[i].Type == material) materials[i].Set(Channels[(int)channel - 1], color);
    }

    /// <summary>Puts tattoos and prints on what is worn below them. Needed after every change of a garment, as its new materials have none.</summary>
    private void SetDecals()
    {
        if (Body is null) return;
        for (var place = 0; place < Places; place++)
        {
            var ground = items[place]?.MaterialDatas.FindIndex(static data => data.Type != MaterialType.Transparent) ?? -1;
            if (ground < 0) continue;
            var decal = Array.Find(items, item => item is { IsDecal: true } && (int)item.TargetDecalType == place);
            RendererOf(place).Materials[ground].Set("_DecalTex", decal?.DecalMap).Set("_DecalMetallGlossTex", decal?.DecalMetallicMap);
        }
    }
}

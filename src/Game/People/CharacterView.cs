using System.Globalization;
using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Movement;
using static Orvo.Game.Data.OrvoDatabase;

namespace Orvo.Game.People;

/// <summary>Shows an avatar that nobody controls: one that wears a prize, a guest, or the player's own after a match.</summary>
public sealed class CharacterView : Component
{
    private const string PresetPrefix = "preset-";

    private bool _visible = true;
    /// <summary>How many changes of the look are under way. The avatar is hidden until the last one is done.</summary>
    private int changes;

    /// <summary>The whole look that was put on last, without the single items that were put on after it.</summary>
    public CharacterConfig? Config { get; private set; }
    public CharacterSkin? Skin { get; private set; }
    public SkinType CurrentSkinType => Config?.skinType ?? SkinType.Male;

    private static OrvoDatabase Database => OrvoDatabase.Instance;

    public async Task<SceneObject> Spawn(CharacterConfig config)
    {
        Skin.Alive()?.Object.Destroy();
        Config = config;
        Skin = CharacterFactory.CreateFigure(Transform);
        Skin.Transform.SetParent(Transform);
        await Apply();
        return Skin.Object;
    }

    public Task ApplyBaseConfig(CharacterConfig config)
    {
        if (Skin.Alive() is null) return Task.CompletedTask;
        Config = new CharacterConfig(config);
        return Apply();
    }

    /// <summary>Another body, in the stock wear.</summary>
    public Task SetSkinType(SkinType type) => ApplyBaseConfig(CharacterConfig.Stock(0, type));

    /// <summary>Puts on an item by its name, "Male_Shirt_13", on the body that it is made for.</summary>
    public async Task SetPartById(string itemId)
    {
        if (itemId.Split('_') is not [var body, var name, var number] || !Enum.TryParse(body, out SkinType type)
            || !Enum.TryParse(name, out SkinPartGroup group) || group == SkinPartGroup.Default
            || !int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var id))
        {
            Log.Error($"\"{itemId}\" is no item's name; one is Male_Shirt_13.");
            return;
        }
        var place = Database.PlaceOf(group);
        if (place < 0 || !Database.HasCharacterCustomizationItem(type, place, group, id)) Log.Error($"The catalogue has no item \"{itemId}\".");
        else if (await Become(type, [(place, group, id)])) SetPart(place, group, id);
    }

    /// <summary>Puts on a whole look of the catalogue by its name, "preset-Male_10".</summary>
    public async Task SetPresetById(string presetId)
    {
        if (!presetId.StartsWith(PresetPrefix, StringComparison.Ordinal) || presetId[PresetPrefix.Length..].Split('_') is not [var body, var number]
            || !Enum.TryParse(body, out SkinType type) || !int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var index))
        {
            Log.Error($"\"{presetId}\" is no look's name; one is preset-Male_10.");
            return;
        }
        if (Database.GetSkinPresetsForType(type).ElementAtOrDefault(index)?.CharacterParts is not { } parts)
            Log.Error($"The catalogue has no look \"{presetId}\".");
        else if (await Become(type, parts.Select(static (part, place) => ((SkinPartType)place, part.group, part.id))))
            for (var place = 0; place < parts.Length; place++) SetPart((SkinPartType)place, parts[place].group, parts[place].id);
    }

    public void SetPart(SkinPartType place, SkinPartGroup group, int id)
    {
        if (Skin.Alive() is not { } skin) return;
        var path = CharacterSkin.PathOf(CurrentSkinType, place, group, id);
        var shape = Assets.Load<CharacterCustomizationPart>(path);
        if (shape is null && group != SkinPartGroup.Default)
        {
            Log.Error($"Nothing has the shape {path}.");
            return;
        }
        skin.UpdateSkinPart(place, group, id, shape);
        // The item may cover others, as a dress covers jeans.
        skin.UpdateBlockedParts();
        if (shape is null) return;
        var item = Database.GetCharacterCustomizationItem(CurrentSkinType, place, group, id);
        skin.SetPartColors(place, item.defaultOpaqueColors, MaterialType.Opaque, shape);
        skin.SetPartColors(place, item.defaultTransparentColors, MaterialType.Transparent, shape);
        // A face brings the colours of the skin, also for the rest of the body.
        if (place == SkinPartType.Face && group != SkinPartGroup.Default) skin.SetSkinColors(item.skinColors);
    }

    public void SetVisible(bool visible)
    {
        _visible = visible;
        if (changes == 0 && Skin.Alive() is { } skin) skin.SkinParent.Active = visible;
    }

    public void PlayAnimation(CharacterAnimationGroup group, int id) => Skin.Alive()?.Object.Get<CharacterAnimationController>()!.PlayAnimation(group, id);

    // Items that were never worn on this computer take seconds to make: they are loaded in the background before they are put on.
    private async Task<bool> Become(SkinType type, IEnumerable<(SkinPartType Place, SkinPartGroup Group, int Id)> wear)
    {
        if (type != CurrentSkinType) await SetSkinType(type);
        await Task.WhenAll(wear.Select(part => Assets.LoadAsync<CharacterCustomizationPart>(CharacterSkin.PathOf(type, part.Place, part.Group, part.Id))));
        return Skin.Alive() is not null;
    }

    // The avatar is hidden while it changes.
    private async Task Apply()
    {
        var skin = Skin!;
        changes++;
        skin.SkinParent.Active = false;
        try
        {
            skin.InitForced(Config!);
            await skin.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        }
        finally
        {
            changes--;
        }
        if (skin.Alive() is not null) SetVisible(_visible);
    }
}

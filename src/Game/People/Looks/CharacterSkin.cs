using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;
using Orvo.Online.Rooms;

namespace Orvo.Game.People.Looks;

/// <summary>
/// Makes an avatar's body and dresses it: in the look that the player has chosen in his garage, the one that another player has sent, or any other.
/// </summary>
public sealed partial class CharacterSkin : Component
{
    private const int Places = (int)SkinPartType.Shoes + 1;

    private readonly SkinPart[] selectedParts = [.. Enumerable.Range(0, Places).Select(static _ => new SkinPart())];
    private Color[] bodyColor = [.. new SkinPart().SkinColors];
    private CharacterBodyConfig? body;
    private Skin? skin;
    /// <summary>The number of the latest order to dress; older ones end without effect.</summary>
    private int lastBuild;
    private Task building = Task.CompletedTask;

    /// <summary>The body is made below this object.</summary>
    public SceneObject SkinParent { get; set; } = null!;

    public SkinType CurrentSkinType { get; private set; } = SkinType.Male;

    /// <summary>The look is known; the body may still be on its way.</summary>
    public bool IsInitialize { get; private set; }
    public IReadOnlyList<CharacterCustomizationPart?> CurrentCustomizationParts => items;

    /// <summary>The body itself, once it is there.</summary>
    public Skin? Body => skin.Alive();

    private static OrvoDatabase Database => OrvoDatabase.Instance;

    /// <summary>Takes the look that the avatar's player has sent to the room.</summary>
    public void Init()
    {
        if (Object.Get<NetworkView>()?.Owner is { } player) InitForced(PublishedLook.Read(player));
        IsInitialize = true;
    }

    /// <summary>Only notes a look: <see cref="SetSkin"/>, called with isNetwork, puts it on.</summary>
    public void InitForced(CharacterConfig config)
    {
        CurrentSkinType = config.skinType;
        for (var place = 0; place < Places; place++) selectedParts[place] = new SkinPart(config.SkinParts[place]);
        bodyColor = [.. config.BodyColor];
        IsInitialize = true;
    }

    /// <summary>Makes the body, unless it is there already, and dresses it. If called again before it is done, the last call counts.</summary>
    /// <param name="isNetwork">Wears the look that was given before; otherwise the one that the player has chosen in his garage.</param>
    /// <param name="forcedSpawnArmature">Makes a new body even if there is one of this kind.</param>
    public Task SetSkin(bool isNetwork, bool forcedSpawnArmature)
    {
        if (!isNetwork) InitForced(PlayfabController.SelectedCharacterConfig);
        return building = Build(++lastBuild, forcedSpawnArmature);
    }

    /// <summary>Loads a look before it is worn: items that were never worn on this computer take seconds to make.</summary>
    public static Task Fetch(BufferedCharacterConfig look) => Task.WhenAll(
        [Load(look.SkinType), .. look.SkinParts.Select((part, place) => LoadItem(look.SkinType, (SkinPartType)place, part.group, part.id))]);

    private async Task Build(int order, bool forced)
    {
        var wear = Task.WhenAll(selectedParts.Select((part, place) => LoadItem(CurrentSkinType, (SkinPartType)place, part.Group, part.PartId)).ToArray());
        var config = await Load(CurrentSkinType);
        var chosen = await wear;
        if (IsDestroyed) return;
        if (order != lastBuild)
        {
            await building;
            return;
        }
        if (forced || Body is null || body != config) Become(config);
        chosen.CopyTo(items, 0);
        SetUpAllParts();
        UpdateBlockedParts();
    }

    private void Become(CharacterBodyConfig config)
    {
        skin.Alive()?.Object.Destroy();
        Array.Clear(carried);
        (body, CurrentSkinType) = (config, config.skinType);
        skin = Template.Create<Skin>(config.ArmaturePrefab, SkinParent) ?? throw new InvalidOperationException($"There is no body {config.ArmaturePrefab}.");
        Object.Get<CharacterComponentHelper>()?.InitComponents(config, skin);
    }

    private static async Task<CharacterBodyConfig> Load(SkinType type) => await Assets.LoadAsync<CharacterBodyConfig>($"BodyConfigs/{type}")
        ?? throw new InvalidOperationException($"There is no body of the kind {type}.");

    // Returns null for the stock of a place where nothing is worn by default.
    private static async Task<CharacterCustomizationPart?> LoadItem(SkinType type, SkinPartType place, SkinPartGroup group, int id)
    {
        var (path, stock) = (PathOf(type, place, group, id), PathOf(type, place, SkinPartGroup.Default, 0));
        var item = await Assets.LoadAsync<CharacterCustomizationPart>(path);
        if (item is { NeedReplaceToDefault: false } || path == stock) return item;
        if (item is null) Log.Error($"Failed to load part: {path}");
        // Hair that is too tall for a roof: the stock hair is loaded as well, to be there at once in a car.
        var other = await Assets.LoadAsync<CharacterCustomizationPart>(stock);
        return item ?? other;
    }

    private string PathOfStock(SkinPartType place) => PathOf(CurrentSkinType, place, SkinPartGroup.Default, 0);

    /// <summary>The path of an item's shape. In some places the stock item is one of a group; an "other" one, elsewhere, belongs to none.</summary>
    public static string PathOf(SkinType type, SkinPartType place, SkinPartGroup group, int id)
    {
        if (group == SkinPartGroup.Default && !Database.HasOtherDefaultItem(type, place))
            (group, id) = (Database.GetCharacterDefaultItemPath(type, place).group, Database.GetCharacterDefaultItemPath(type, place).id);
        return group == SkinPartGroup.Default ? GetDefaultPartTypeIdPath(type, place) : $"{GetPartTypeIdPath(type, place, group)}/{id}";
    }

    public static string GetPartTypeIdPath(SkinType type, SkinPartType place, SkinPartGroup group) => $"Visuals/{type}/{place}/{group}";
    public static string GetDefaultPartTypeIdPath(SkinType type, SkinPartType place) => $"Visuals/{type}/{place}/Default";
}

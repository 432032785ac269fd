using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Garage.Views;
using Orvo.Game.People.Looks;
using Orvo.Game.People.Movement;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Game.Data.OrvoDatabase;
using PaintType = Orvo.Game.Data.OrvoDatabase.PaintType;

namespace Orvo.Game.People.Fitting;

/// <summary>The player's avatar in the garage, and the look that he tries on. The rest of the game sees only what he saves.</summary>
public sealed class CharacterShopController : Component
{
    private const float BodyHalfWidth = 0.35f, BodyHeight = 1.8f;

    /// <summary>Screens on which the avatar is seen; on the first two a tap on him opens the wardrobe.</summary>
    private static readonly int[] ShownOn = [ScreenId.Main, ScreenId.CarChoice, ScreenId.AvatarShop];

    private CharacterAnimationController moves = null!;
    private readonly Tap tap = new();

    /// <summary>Something else is tried on, worn or owned.</summary>
    public event Action? Changed;

    /// <summary>A single thing was put on.</summary>
    public event Action<SkinPartType, SkinPartGroup, int>? OnCustomizationItemChanged;

    public static CharacterShopController? Instance => Current<CharacterShopController>.It;

    /// <summary>What the avatar wears here now.</summary>
    public CharacterConfig Look { get; private set; } = null!;

    /// <summary>The number of the saved look that is edited. The player may still have to buy the room for it.</summary>
    public int SelectedConfigId { get; private set; }

    public CharacterSkin Avatar { get; private set; } = null!;

    /// <summary>The gesture that is tried, until it is bought or left.</summary>
    public AnimationData? SelectedAnimation { get; private set; }

    /// <summary>
    /// The player is in the wardrobe, or on a screen to which it led him, such as the one that sells a tool for painting. What he tries on is kept meanwhile.
    /// </summary>
    public bool IsFitting { get; private set; }

    public SkinType CurrentSkinType => Look.skinType;
    public CharacterConfig SelectedConfig => PlayfabController.CharacterConfigs[SelectedConfigId];
    public List<SkinPartData> CurrentSkinPartDatas => CurrentSkinType == SkinType.Male ? Owned.maleParts : Owned.femaleParts;
    /// <summary>The player has not bought the room for the look that he edits, so it can't be saved yet.</summary>
    public bool NeedBuySample => !Owned.samples.Contains(SelectedConfigId);

    private static CharacterData Owned => Wardrobe.Now.Owned!;
    private static OrvoDatabase Database => OrvoDatabase.Instance;

    /// <param name="stage">Where the player's car stands.</param>
    public static void Create(Transform stage) => new SceneObject("Fitting room", stage.Object).Add<CharacterShopController>();

    public bool Owns(SkinPartGroup group, int id) =>
        group == SkinPartGroup.Default || CurrentSkinPartDatas.Exists(part => part.group == group && part.id == id);

    /// <summary>Edits another saved look. Unless the player still has to buy the room for it, his avatar wears it from now on.</summary>
    public Task UpdateSkinConfig(int id)
    {
        SelectedConfigId = id;
        if (!NeedBuySample)
        {
            PlayfabController.SelectedCharacterConfigId = id;
            Wardrobe.Now.Save();
        }
        return UpdateSkinType(SelectedConfig.skinType);
    }

    /// <summary>Changes the body: it wears the saved look if that was made for it, else stock wear.</summary>
    public Task UpdateSkinType(SkinType type)
    {
        Look = Untried(type);
        return Wear();
    }

    /// <summary>Takes off everything that was only tried. The body stays.</summary>
    public Task ResetCurrentSkin() => UpdateSkinType(CurrentSkinType);

    /// <summary>The player leaves the wardrobe: his avatar is again as others see it.</summary>
    public Task ResetSkin()
    {
        StopCurrentAnimation();
        SelectedConfigId = PlayfabController.SelectedCharacterConfigId;
        return UpdateSkinType(SelectedConfig.skinType);
    }

    /// <summary>Tries one item with the saved look. Worn items that do not go together with it are replaced by the stock ones.</summary>
    public async Task SetPartSkin(SkinPartType place, SkinPartGroup group, int id)
    {
        Look = Untried(CurrentSkinType);
        foreach (var other in GivingWayTo(place, group, id)) PutOn(other, new BufferedCharacterPart());
        PutOn(place, new BufferedCharacterPart(group, id));
        await Wear();
        OnCustomizationItemChanged?.Invoke(place, group, id);
    }

    /// <summary>Tries a whole look of the catalogue, in its own colours.</summary>
    public Task SetCustomizationPresets(SkinPreset preset)
    {
        for (var place = (SkinPartType)0; (int)place < preset.CharacterParts.Length; place++)
        {
            var part = preset.CharacterParts[(int)place];
            // A look that names no face gets the first one of the catalogue.
            if (place == SkinPartType.Face && part.group == SkinPartGroup.Default) part = new BufferedCharacterPart(SkinPartGroup.European, part.id);
            var item = Database.GetCharacterCustomizationItem(CurrentSkinType, place, part.group, part.id);
            Look.SkinParts[(int)place] = new SkinPart(part.group, part.id, item.defaultOpaqueColors, item.defaultTransparentColors, item.skinColors);
        }
        Look.FollowFace();
        return Wear();
    }

    /// <summary>Whether somebody wears this look of the catalogue; the face may be any.</summary>
    public static bool Wears(CharacterConfig look, SkinPreset preset)
    {
        for (var place = (SkinPartType)0; (int)place < preset.CharacterParts.Length; place++)
        {
            if (place == SkinPartType.Face) continue;
            var (worn, part) = (look.SkinParts[(int)place], preset.CharacterParts[(int)place]);
            if (worn.Group != part.group || worn.PartId != part.id) return false;
            var item = Database.GetCharacterCustomizationItem(look.skinType, place, part.group, part.id);
            if (!worn.OpaqueColors.SequenceEqual(item.defaultOpaqueColors)) return false;
            if (!worn.TransparentColors.SequenceEqual(item.defaultTransparentColors)) return false;
        }
        return true;
    }

    /// <summary>Changes one colour of what is worn in a place. A colour of the skin changes on the whole body.</summary>
    public void ChangePartColor(SkinPartType place, PaintType channel, Color color, MaterialType material)
    {
        var part = Look.SkinParts[(int)place];
        if (material == MaterialType.Skin)
        {
            part.SkinColors[(int)channel - 1] = Look.BodyColor[(int)channel - 1] = color;
            Avatar.UpdateSkinColors(channel, color);
        }
        else
        {
            var (isSolid, item) = (material == MaterialType.Opaque, Avatar.CurrentCustomizationParts[(int)place]);
            if (isSolid || item is { CombinePainting: true }) part.OpaqueColors[(int)channel - 1] = color;
            if (!isSolid || item is { CombinePainting: true }) part.TransparentColors[(int)channel - 1] = color;
            if (item is not null) Avatar.UpdatePartColor(place, channel, color, material, item);
        }
        // An item that is still being loaded will have these colours, too.
        Avatar.InitForced(Look);
        Changed?.Invoke();
    }

    /// <summary>Shows another picture on what is worn.</summary>
    public void ChangeTextureIndex(SkinPartType place, int picture)
    {
        Look.SkinParts[(int)place].TextureIndex = picture;
        if (Avatar.CurrentCustomizationParts[(int)place] is { } item) Avatar.UpdatePartTexture(place, picture, item);
        Avatar.InitForced(Look);
        Changed?.Invoke();
    }

    /// <summary>Saves what the avatar has on: he wears it from now on, wherever he is seen.</summary>
    public void SaveSkin()
    {
        foreach (var (part, before) in Look.SkinParts.Zip(SelectedConfig.SkinParts))
            if ((part.Group, part.PartId) != (before.Group, before.PartId)
                && Database.GetCharacterCustomizationItem(CurrentSkinType, part.Group, part.PartId) is { IsOnlyForEvent: true })
                PlayfabController.ReportAppMetricaEvent("Event", "SetEventItem", IdOf(part.Group, part.PartId));
        PlayfabController.SelectedCharacterConfigId = SelectedConfigId;
        PlayfabController.CharacterConfigs[SelectedConfigId] = new CharacterConfig(Look);
        foreach (var (place, part) in Look.SkinParts.Index()) Look.SaveItemInPrefs((SkinPartType)place, part);
        Wardrobe.Now.Save();
        Changed?.Invoke();
    }

    /// <summary>An item as locks and prizes name it: "Male_Cap_3".</summary>
    public string IdOf(SkinPartGroup group, int id) => $"{CurrentSkinType}_{group}_{id}";

    public void SelectAnimation(CharacterAnimationGroup group, int id)
    {
        SelectedAnimation = new AnimationData(group, id);
        moves.PlayAnimation(group, id);
        Changed?.Invoke();
    }

    public void StopCurrentAnimation()
    {
        if (SelectedAnimation is null) return;
        SelectedAnimation = null;
        moves.StopAnimation();
        Changed?.Invoke();
    }

    public void PlayTriggeredAnimation(TriggeredAnimationType type) => moves.PlayTriggeredAnimation(type);
    public void EnableCharacterRandomAnimation(bool value) => moves.EnableIdleRandom(value);

    protected override void OnWake()
    {
        Current<CharacterShopController>.It = this;
        Probes.Add("wardrobe.worn", static () => Instance?.Avatar.Body?.SkinMeshRenderers.Count(static place => place.Mesh is not null) ?? 0);
        Transform.LocalPosition = CamGarage.AvatarPlace;
        Identity.Loaded.Add(this, Enter);
        UiController.GroundSwitched.Add(this, FollowScreen);
    }

    protected override void OnStart()
    {
        if (Identity.Now.IsLoaded) Enter();
    }

    protected override void OnFrame()
    {
        if (Devices.Touches is not [var touch] || Avatar is null) return;
        if (UiController.instance is not { currentScreenID: ScreenId.Main or ScreenId.CarChoice } screens) return;
        if (!tap.IsDone(touch) || !IsOnAvatar(touch.Position)) return;
        SoundManager.instance?.Button_click();
        screens.SwitchScreen(ScreenId.AvatarShop);
    }

    // The data may be loaded again; the avatar stays.
    private void Enter()
    {
        if (Wardrobe.Now.Looks is null || Avatar is not null) return;
        Avatar = CharacterFactory.CreateFigure(Transform);
        Avatar.Transform.SetParent(Transform);
        moves = Avatar.Object.Get<CharacterAnimationController>()!;
        Avatar.Object.Add<Footing>();
        Avatar.Object.Add<BesideCar>(beside => beside.Moves = moves);
        CarManager.instance?.IsCovered = IsOnAvatar;
        FollowScreen(UiController.instance?.currentScreenID ?? ScreenId.Main);
        Greet().ByItself();
    }

    private async Task Greet()
    {
        await ResetSkin();
        if (!IsDestroyed) moves.PlayTriggeredAnimation(TriggeredAnimationType.GarageStartGame);
    }

    /// <summary>Shows the avatar on the screens that have him. One of these other than the wardrobe ends the fitting.</summary>
    private void FollowScreen(int screen, int from = 0)
    {
        if (Avatar is null) return;
        Avatar.Object.Active = ShownOn.Contains(screen);
        if (screen == ScreenId.AvatarShop)
        {
            IsFitting = true;
        }
        else if (IsFitting && Avatar.Object.Active)
        {
            IsFitting = false;
            Avatar.Object.Get<BesideCar>()?.Appear();
            ResetSkin().ByItself();
        }
    }

    private async Task Wear()
    {
        Avatar.InitForced(Look);
        Changed?.Invoke();
        await Avatar.SetSkin(isNetwork: true, forcedSpawnArmature: false);
        CamGarage.Instance?.Measure(CurrentSkinType);
    }

    /// <summary>The saved look if it was made for this body, else stock wear.</summary>
    private CharacterConfig Untried(SkinType type) =>
        type == SelectedConfig.skinType ? new CharacterConfig(SelectedConfig) : CharacterConfig.Stock(SelectedConfigId, type);

    private void PutOn(SkinPartType place, BufferedCharacterPart part)
    {
        Look.SkinParts[(int)place] = Look.Choose(place, part);
        if (place == SkinPartType.Face) Look.FollowFace();
    }

    /// <summary>The places whose items do not go together with this one.</summary>
    private HashSet<SkinPartType> GivingWayTo(SkinPartType place, SkinPartGroup group, int id)
    {
        var item = Database.GetCharacterCustomizationItem(CurrentSkinType, place, group, id);
        var found = item.blockedType.Where(static rule => rule.replaceToDefault).Select(static rule => rule.blockedType).ToHashSet();
        foreach (var (other, worn) in Look.SkinParts.Index())
            if (item.blockedGroup.Exists(rule => rule.replaceToDefault && rule.blockedGroup == worn.Group)
                || item.blockedItem.Exists(rule => rule.replaceToDefault && rule.group == worn.Group && rule.id == worn.PartId)) found.Add((SkinPartType)other);
        found.UnionWith(Database.GetTypeBlockedItem(CurrentSkinType, place, group, id, [.. Look.SkinParts]));
        found.Remove(place);
        return found;
    }

    private bool IsOnAvatar(Vector2 pixel)
    {
        if (Camera.Main is not { } camera || !Avatar.Object.Active) return false;
        var (from, direction) = camera.ToRay(pixel);
        var place = Avatar.Transform;
        var start = place.PointToLocal(from);
        var body = new Bounds(new Vector3(-BodyHalfWidth, 0, -BodyHalfWidth), new Vector3(BodyHalfWidth, BodyHeight, BodyHalfWidth));
        return body.IsHit(start, place.PointToLocal(from + direction) - start);
    }
}

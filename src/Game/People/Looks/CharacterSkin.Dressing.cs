using Orvo.Contract;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;
using static Orvo.Game.Data.OrvoDatabase;

namespace Orvo.Game.People.Looks;

// One item after the other: its shape, its materials, and what it hides.
public sealed partial class CharacterSkin
{
    private readonly CharacterCustomizationPart?[] items = new CharacterCustomizationPart?[Places];
    // Items that are objects of their own, and not a part of the body's mesh.
    private readonly (CharacterCustomizationPart Item, SkinnedRenderer Renderer)?[] carried = new (CharacterCustomizationPart, SkinnedRenderer)?[Places];
    /// <summary>By place: whether what is worn elsewhere hides the item.</summary>
    private readonly bool[] isBlocked = new bool[Places];

    /// <summary>Wears another item, or nothing. Its colours are up to the caller.</summary>
    public void UpdateSkinPart(SkinPartType place, SkinPartGroup group, int partId, CharacterCustomizationPart? item)
    {
        (selectedParts[(int)place].Group, selectedParts[(int)place].PartId) = (group, partId);
        items[(int)place] = item;
        Dress((int)place);
        // Some items change their shape with what is worn in another place, so they may need a new one now.
        for (var other = 0; other < Places; other++)
            if (other != (int)place && items[other] is { ChangingMesh: true } changing && changing.CheckedType == place) Shape(other, changing);
        if (place == SkinPartType.Face) UpdateSkinMaterial();
        SetDecals();
    }

    /// <summary>Hides the places that a worn item leaves no room for.</summary>
    public void UpdateBlockedParts()
    {
        var rules = selectedParts.Select((part, place) =>
            Database.GetCharacterCustomizationItem(CurrentSkinType, (SkinPartType)place, part.Group, part.PartId)).ToArray();
        for (var place = 0; place < Places; place++)
        {
            var part = selectedParts[place];
            // Rules that replace an item by the stock one were followed when the look was put together.
            isBlocked[place] = rules.Any(rule =>
                rule.blockedType.Exists(blocked => !blocked.replaceToDefault && (int)blocked.blockedType == place)
                || rule.blockedGroup.Exists(blocked => !blocked.replaceToDefault && blocked.blockedGroup == part.Group)
                || rule.blockedItem.Exists(blocked => !blocked.replaceToDefault && blocked.group == part.Group && blocked.id == part.PartId));
            EnablePartOfSkin(place, IsShown(place));
        }
    }

    public void EnablePartOfSkin(int place, bool value)
    {
        if (Body is not { } shown) return;
        shown.SkinMeshRenderers[place].Object.Active = value;
        if (carried[place] is { } thing) thing.Renderer.Object.Active = value;
    }

    private void SetUpAllParts()
    {
        brightness = BrightnessOfFace;
        for (var place = 0; place < Places; place++) Dress(place);
        SetDecals();
    }

    /// <summary>Puts on what the look has in this place, or bares it.</summary>
    private void Dress(int place)
    {
        if (place == (int)SkinPartType.Body)
            Object.Get<CharacterComponentHelper>()?.Animator.SetFloat(CharacterAnimationController.Thickness, items[place]?.Thickness ?? 0);
        if (items[place] is { } item)
        {
            Wear(place, item, selectedParts[place].OpaqueColors, selectedParts[place].TransparentColors);
        }
        else if (Body is { } bare)
        {
            Drop(place);
            (bare.SkinMeshRenderers[place].Mesh, bare.SkinMeshRenderers[place].Levels) = (null, []);
        }
    }

    /// <summary>Puts on any item, such as one that replaces the look's own in a car.</summary>
    private void Wear(int place, CharacterCustomizationPart item, IReadOnlyList<Color> opaque, IReadOnlyList<Color> transparent)
    {
        if (Body is null) return;
        if (carried[place]?.Item != item) Drop(place);
        if (item.usePrefab && carried[place] is null) Carry(place, item);
        Shape(place, item);
        RendererOf(place).Materials = GetSortedPartMaterials((SkinPartType)place, item);
        Paint(place, item, MaterialType.Skin, SkinNow());
        Paint(place, item, MaterialType.Opaque, opaque);
        Paint(place, item, MaterialType.Transparent, transparent);
        UpdatePartTexture((SkinPartType)place, selectedParts[place].TextureIndex, item);
    }

    private void Shape(int place, CharacterCustomizationPart item)
    {
        if (Body is not { } shown) return;
        var renderer = shown.SkinMeshRenderers[place];
        var checkedPart = item.ChangingMesh ? selectedParts[(int)item.CheckedType] : null;
        renderer.Mesh = checkedPart is null ? item.GetMesh() : item.GetMesh(checkedPart.Group, checkedPart.PartId);
        renderer.Levels = renderer.Mesh == item.Mesh ? item.Levels : item.LevelsOf.GetValueOrDefault(renderer.Mesh!) ?? [];
    }

    private void Carry(int place, CharacterCustomizationPart item)
    {
        if (Array.Find(skin!.PartPivots, pivot => pivot.Part == item.referencePart) is not { } hook
            || Template.Create<SkinnedRenderer>(item.referenceSkinPart, hook.Pivot.Object) is not { } thing) return;
        thing.Transform.SetLocalPose(item.referenceSkinPartLocalPoint, Quaternion.Identity);
        thing.Object.Active = IsShown(place);
        carried[place] = (item, thing);
    }

    private void Drop(int place)
    {
        carried[place]?.Renderer.Object.Destroy();
        carried[place] = null;
    }

    private SkinnedRenderer RendererOf(int place) => carried[place]?.Renderer ?? skin!.SkinMeshRenderers[place];
}

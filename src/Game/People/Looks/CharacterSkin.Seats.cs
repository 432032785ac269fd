using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Game.People.Bodies;
using Orvo.Game.People.Movement;
using Orvo.Online.Rooms;
using StatesType = Orvo.Game.People.Movement.CharacterComponentHelper.StatesType;

namespace Orvo.Game.People.Looks;

// Clothes that change when their owner gets into a car, and his head, which is hidden while the camera looks out of it.
public sealed partial class CharacterSkin
{
    private static readonly SkinPartType[] Head = [SkinPartType.FaceAccessories, SkinPartType.Face, SkinPartType.Hair];

    private bool isLookedFrom;

    /// <summary>Changes clothes that have a shape of their own for sitting.</summary>
    public void UpdateStateType(StatesType state)
    {
        for (var place = 0; place < Places; place++)
            if (items[place] is { NeedReplaceWhenDriverToCustom: true, Custom: { } custom } item)
                Wear(place, state == StatesType.Walker ? item : custom, selectedParts[place].OpaqueColors, selectedParts[place].TransparentColors);
        SetDecals();
    }

    /// <summary>Under a roof stock hair replaces tall hair, and the avatar throws no shadow.</summary>
    /// <param name="state">Walker also for somebody in an open car.</param>
    public void SetHairForState(StatesType state)
    {
        // The simple figure for afar throws the shadow of all clothes.
        if (skin?.FromAfar is { } figure) figure.Shadows = state == StatesType.Walker ? Shadows.On : Shadows.Off;
        const int Hair = (int)SkinPartType.Hair;
        if (items[Hair] is not { NeedReplaceToDefault: true } own) return;
        if (state == StatesType.Walker)
        {
            Wear(Hair, own, selectedParts[Hair].OpaqueColors, selectedParts[Hair].TransparentColors);
        }
        else if (Assets.Load<CharacterCustomizationPart>(PathOfStock(SkinPartType.Hair)) is { } stock)
        {
            var item = Database.GetCharacterDefaultItem(CurrentSkinType, SkinPartType.Hair);
            Wear(Hair, stock, item.defaultOpaqueColors, item.defaultTransparentColors);
        }
        SetDecals();
    }

    protected override void OnViewFrame()
    {
        if (Body is not { } shown) return;
        var before = isLookedFrom;
        isLookedFrom = Tarvo_Camera.Inside is { } car && Object.GetInParents<Tarvo_CarControllerV3>() == car && HasEye;
        shown.FullBodyBipedIK.Head.IsFixed = isLookedFrom;
        if (isLookedFrom == before) return;
        foreach (var place in Head) EnablePartOfSkin((int)place, IsShown((int)place));
    }

    /// <summary>The camera in the car looks out of this head: the player's own if he rides along, else the driver's, also in a rival's car.</summary>
    private bool HasEye => Tarvo_Camera.Instance!.PassengerEye is null ? Object.Get<WheelLooker>() is { Enabled: true } : Object.Get<NetworkView>() is { IsMine: true };

    /// <summary>Hidden are places below other garments, and the head while the camera looks out of it.</summary>
    private bool IsShown(int place) => !isBlocked[place] && !(isLookedFrom && Head.Contains((SkinPartType)place));
}

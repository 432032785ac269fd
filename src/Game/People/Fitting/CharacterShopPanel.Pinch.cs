using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Game.People.Movement;

namespace Orvo.Game.People.Fitting;

// Two fingers on the avatar move the camera: pinching shows all of him, spreading goes back to what is tried on.
public sealed partial class CharacterShopPanel
{
    /// <summary>How often in a hundred times a woman in nothing but stock wear minds that the camera comes so close.</summary>
    private const int ShyChance = 5;
    /// <summary>Milliseconds of her gesture until the camera draws back.</summary>
    private const int _nakedWomanAnimationdelay = 2800;

    private bool hasSpread;

    protected override void OnFrame()
    {
        if (current is not SkinPartCustomizationBehavior || Devices.Touches is not [var one, var other])
        {
            hasSpread = false;
            return;
        }
        if (!IsInMiddle(one.Position) || !IsInMiddle(other.Position)) return;
        var (before, now) = (Vector2.Distance(one.Position - one.Move, other.Position - other.Move), Vector2.Distance(one.Position, other.Position));
        if (before == now) return;
        CamGarage.Instance?.SwitchCharacterCam(before > now);
        if (before > now || hasSpread) return;
        hasSpread = true;
        if (Shop is not { CurrentSkinType: SkinType.Female } shop || !IsStock(SkinPartType.Body) || !IsStock(SkinPartType.Pants)) return;
        if (Random.Shared.Next(100) >= ShyChance) return;
        shop.PlayTriggeredAnimation(TriggeredAnimationType.NakedWoman);
        CamGarage.Instance?.SwitchCharacterCam(toCharacterCam: true, _nakedWomanAnimationdelay);

        bool IsStock(SkinPartType place) => shop.Look.SkinParts[(int)place].Group == SkinPartGroup.Default;
    }

    private static bool IsInMiddle(Vector2 pixel) =>
        pixel.X > Screen.Width / 5 && pixel.X < 4 * Screen.Width / 5 && pixel.Y > Screen.Height / 4 && pixel.Y < 3 * Screen.Height / 4;
}

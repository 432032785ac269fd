using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Games.Toolbox;

/// <summary>Tells at a glance on whose side a car is: a ring of light on the road around it, and its driver's name in the same colour.</summary>
public sealed class CarMark : Component
{
    private const float Over = 0.05f, Usual = 2.9f;

    private Color? shown;
    private SceneObject? halo;

    /// <summary>Without a colour it is like all others.</summary>
    /// <param name="reach">Metres that the ring shows; without it it is just wider than the car.</param>
    public static void Show(LerpCar car, Color? color, float? reach = null) => car.Object.GetOrAdd<CarMark>().Show(color, (reach ?? Usual) / Usual);

    // It lies on the road, however the car leans.
    protected override void OnLateFrame() => halo?.Transform.SetPose(Transform.Position + Over * Vector3.UnitY, Quaternion.Identity);

    private void Show(Color? color, float size)
    {
        if (shown == color || Object.Get<LerpCar>() is not { IsInitialized: true } car) return;
        shown = color;
        halo?.Destroy();
        halo = null;
        if (color is not { } chosen)
        {
            if (!car.IsMine) car.CarUI.PlayerNamePanel.ResetTextColor();
            return;
        }
        halo = new SceneObject("Side", Object);
        halo.Add<RayVFX>().SetSettings(chosen, RayVFX.Halo);
        halo.Transform.LocalScale = new Vector3(size, 1, size);
        if (!car.IsMine) car.CarUI.PlayerNamePanel.SetTextColor(Color.Lerp(chosen, Color.White, 0.25f));
    }
}

using Orvo.Game.Car.Driving;
using Orvo.Game.Car.VFXControllers;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;

namespace Orvo.Game.Games.Toolbox;

/// <summary>
/// Tells at a glance which side or role a car has in a game: by a ring of light on the road around it, and its driver's name in the same colour. If the
/// car is prey, its shape is also seen through walls, and keeps its colour where the picture has none.
/// </summary>
public sealed class CarMark : Component
{
    private const float RingHeight = 0.05f, UsualRadius = 2.9f, PreyAlpha = 0.6f;

    private (Color? Color, bool IsPrey) shown;
    private SceneObject? halo;

    /// <summary>Marks a car. Without a colour the mark is taken away.</summary>
    /// <param name="reach">The radius of the ring in metres; without it the ring is just wider than the car.</param>
    public static void Show(LerpCar car, Color? color, float? reach = null, bool isPrey = false) => car.Object.GetOrAdd<CarMark>().Show(color, (reach ?? UsualRadius) / UsualRadius, isPrey);

    // The ring lies flat, however the car leans.
    protected override void OnLateFrame() => halo?.Transform.SetPose(Transform.Position + RingHeight * Vector3.UnitY, Quaternion.Identity);

    private void Show(Color? color, float size, bool isPrey)
    {
        if (shown == (color, isPrey) || Object.Get<LerpCar>() is not { IsInitialized: true } car) return;
        if (shown.IsPrey != isPrey) ShowShape(car, isPrey);
        if (halo is { } old)
        {
            old.Destroy();
            if (shown.IsPrey) Tarvo_Camera.Instance?.ReturnActiveByPostEffects(old);
        }
        (shown, halo) = ((color, isPrey), null);
        if (color is not { } chosen)
        {
            if (!car.IsMine) car.CarUI.PlayerNamePanel.ResetTextColor();
            return;
        }
        halo = new SceneObject("Side", Object);
        halo.Add<RayVFX>().SetSettings(chosen, RayVFX.Halo);
        halo.Transform.LocalScale = new Vector3(size, 1, size);
        if (isPrey)
        {
            Tarvo_Camera.Instance?.SetIgnoredByPostEffects(halo);
            car.CarVFX?.GetVFX<OutlineFill>()?.SetColor(chosen.WithAlpha(PreyAlpha));
        }
        if (!car.IsMine) car.CarUI.PlayerNamePanel.SetTextColor(Color.Lerp(chosen, Color.White, 0.25f));
    }

    private static void ShowShape(LerpCar car, bool isShown)
    {
        if (car.CarVFX?.GetVFX<OutlineFill>() is not { } shape) return;
        // The car's other effects would switch this one off when they begin.
        shape.CanBeDisableByOthers = false;
        shape.SetActive(isShown);
        shape.SetOverlayActive(isShown);
        // The name over the car keeps its colour, too.
        foreach (var thing in (ReadOnlySpan<SceneObject>)[shape.Hull!.Object, car.CarUI.TopCanvas.Object])
        {
            if (isShown) Tarvo_Camera.Instance?.SetIgnoredByPostEffects(thing);
            else Tarvo_Camera.Instance?.ReturnActiveByPostEffects(thing);
        }
    }
}

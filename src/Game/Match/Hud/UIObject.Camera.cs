using Orvo.Engine.Ui;
using Orvo.Game.Car.Driving;

namespace Orvo.Game.Match.Hud;

// A button chooses whether the free view turns along with the car, or keeps the direction that the player gave it.
public sealed partial class UIObject
{
    private Button cameraSetForCar = null!;

    public void CameraSet()
    {
        if (StartCam.Instance?.orbitCam is not { } orbit) return;
        orbit.Binding = orbit.Binding == Binding.World ? Binding.Target : Binding.World;
        ShowBinding(orbit.Binding);
    }

    private void OnCameraChanged(Tarvo_Camera.CameraMode mode)
    {
        cameraSetForCar.Object.Active = mode == Tarvo_Camera.CameraMode.ORBIT_CAM;
        if (StartCam.Instance?.orbitCam is { } orbit) ShowBinding(orbit.Binding);
    }

    private void ShowBinding(Binding binding) =>
        (cameraSetForCar.Text, cameraSetForCar.Label!.Color) = binding == Binding.Target ? (Icon.Lock, Theme.Accent) : (Icon.Unlock, Theme.Text);
}

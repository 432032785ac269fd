using Orvo.Game.Widgets;

namespace Orvo.Game.Garage.Views;

// The showroom's cameras: for a car alone and for a bundle, each in two shapes of window.
public sealed partial class CamGarage
{
    private bool _isBundleTarget;

    public ResolutionCameraChanger OrbitCamShowRoom { get; private set; } = null!;
    public ResolutionCameraChanger OrbitCamShowRoomBundle { get; private set; } = null!;

    public OrbitCamera CurrentShowRoomCam => (_isBundleTarget ? OrbitCamShowRoomBundle : OrbitCamShowRoom).CurrentCamera!.Get<OrbitCamera>()!;

    /// <summary>Chooses the camera for a bundle, or for a car that is sold alone.</summary>
    public void SetShowRoomCameraType(bool isBundle)
    {
        if (_isBundleTarget == isBundle) return;
        var isOpen = whole == CurrentShowRoomCam;
        _isBundleTarget = isBundle;
        if (isOpen) Show(CurrentShowRoomCam);
    }

    // The window has another shape, for which another camera is the right one. If the showroom is on show, it changes to that one.
    private void FollowWindow(SceneObject camera)
    {
        if (whole.Object.GetInParents<ResolutionCameraChanger>() is not null) Show(CurrentShowRoomCam);
    }
}

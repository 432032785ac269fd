using Orvo.Contract;

namespace Orvo.Game.Garage.Views;

// The avatar: as a whole, and close by where its clothes are chosen.
public sealed partial class CamGarage
{
    private const int NoCamera = -1;

    /// <summary>Width by height of a picture of the avatar: he needs height, and some air beside him.</summary>
    private const float Upright = 1.1f;

    /// <summary>How tall women are compared with men. The heights of all views are those for men.</summary>
    private const float Woman = 0.945f;

    /// <summary>The height on which a picture of the avatar's head and shoulders is centred.</summary>
    private const float AvatarBust = 1.55f;

    private Transform avatarPlace = null!;
    private bool _isCharacterTarget;
    private int _lastActiveCharacterCam = NoCamera;
    private SkinPartGroup _currentTargetGroup;

    /// <summary>Cameras by the place that they show: hair, face and so on.</summary>
    public IReadOnlyList<CharacterCameraChooser> CharacterCamers { get; private set; } = null!;

    public OrbitCamera OrbitCamCharacter { get; private set; } = null!;

    /// <summary>The place of the avatar that is looked at, or -1.</summary>
    public int CharacterCamActiv { get; private set; } = NoCamera;

    /// <summary>The shape of picture that suits what is looked at.</summary>
    internal float ShotAspect => _isCharacterTarget ? Upright : PictureFrame.Wide;

    /// <summary>Turns to the avatar, or back to the car.</summary>
    public void SetTarget(bool isCharacterTarget)
    {
        _isCharacterTarget = isCharacterTarget;
        if (isCharacterTarget) SetDefaultCharacterCamValues();
        Show(isCharacterTarget ? OrbitCamCharacter : OrbitCam);
    }

    /// <summary>Fits the heights of the views to a body, so that they show the same parts of it.</summary>
    public void Measure(SkinType body) => avatarPlace.LocalScale = new Vector3(1, body == SkinType.Female ? Woman : 1, 1);

    /// <summary>The nearer the player zooms, the higher the camera aims, up to the avatar's face.</summary>
    /// <param name="distance">How far the player has zoomed, as a multiple of the usual distance.</param>
    /// <returns>The multiple for the avatar: less than for a car, because a face is smaller.</returns>
    internal float Approach(float distance)
    {
        var nearness = Math.Clamp((1 - distance) / (1 - GarageZoomSettings.Instance.MinimumDistanceScale), 0, 1);
        CharacterTarget.LocalPosition = new Vector3(0, Maths.Lerp(AvatarMiddle, AvatarBust, nearness), 0);
        return distance * Math.Min(1, distance);
    }

    public void SetDefaultCharacterCamValues() => (OrbitCamCharacter.X.Value, OrbitCamCharacter.Y.Value) = (180, 0.5f);

    public void ActivateCharacterCam(int indexCam, SkinPartGroup targetGroup)
    {
        if (indexCam == CharacterCamActiv && targetGroup != SkinPartGroup.Makeup && !CharacterCamers[indexCam].NeedSwitchCamera(targetGroup)) return;
        // Make-up is looked at in the view of glasses.
        if (targetGroup == SkinPartGroup.Makeup) targetGroup = SkinPartGroup.Glasses;
        Log.Info($"Activate character cam: {indexCam}, {targetGroup}");
        Close();
        _currentTargetGroup = targetGroup;
        CharacterCamers[indexCam].SetActive(true, targetGroup);
        CharacterCamActiv = _lastActiveCharacterCam = indexCam;
    }

    public void ExitCharacterCam()
    {
        // The next choice may be a dance, for which the whole avatar has to be seen.
        hand.ResetGarageZoom();
        if (CharacterCamActiv != NoCamera) SetDefaultCharacterCamValues();
        Close();
    }

    /// <summary>True steps back to show all of the avatar; false goes to the close-up that was open last.</summary>
    public void SwitchCharacterCam(bool toCharacterCam)
    {
        if (toCharacterCam) ExitCharacterCam();
        else if (CharacterCamActiv == NoCamera && _lastActiveCharacterCam != NoCamera) ActivateCharacterCam(_lastActiveCharacterCam, _currentTargetGroup);
    }

    public void SwitchCharacterCam(bool toCharacterCam, int msDelay) => After(msDelay / 1000f, () => SwitchCharacterCam(toCharacterCam));

    private void Close()
    {
        if (CharacterCamActiv != NoCamera) CharacterCamers[CharacterCamActiv].SetActive(false, SkinPartGroup.Default);
        CharacterCamActiv = NoCamera;
    }
}

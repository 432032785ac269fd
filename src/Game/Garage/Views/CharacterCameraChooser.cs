using Orvo.Contract;

namespace Orvo.Game.Garage.Views;

/// <summary>A camera that looks closer at some garments of the place that its chooser shows.</summary>
public sealed class CharacterGroupCamera : Component
{
    public OrbitCamera Camera { get; set; } = null!;
    public IReadOnlyList<SkinPartGroup> TargetGroups { get; set; } = [];
    /// <summary>From where it looks at first: degrees round the avatar, and the height, from 0 for the lowest orbit to 1 for the highest.</summary>
    public float DefaultX { get; set; }
    public float DefaultY { get; set; }

    public void SetActive(bool value)
    {
        if (value) (Camera.X.Value, Camera.Y.Value) = (DefaultX, DefaultY);
        Object.Active = value;
    }
}

/// <summary>The cameras for one place of an avatar, such as the face: one for most garments there, and others for those that need their own.</summary>
public sealed class CharacterCameraChooser : Component
{
    private CharacterGroupCamera? targetGroupCamera;

    public OrbitCamera DefaultCamera { get; set; } = null!;
    /// <summary>From where that camera looks at first, as in <see cref="CharacterGroupCamera"/>.</summary>
    public float DefaultX { get; set; }
    public float DefaultY { get; set; }
    public List<CharacterGroupCamera> GroupCameras { get; set; } = [];

    public void SetActive(bool value, SkinPartGroup targetGroup)
    {
        targetGroupCamera = value ? GroupCameras.Find(camera => camera.TargetGroups.Contains(targetGroup)) : null;
        if (value)
        {
            foreach (var camera in GroupCameras) camera.SetActive(camera == targetGroupCamera);
            SetDefaultValues();
            DefaultCamera.Object.Active = targetGroupCamera is null;
        }
        Object.Active = value;
    }

    public void SetDefaultValues() => (DefaultCamera.X.Value, DefaultCamera.Y.Value) = (DefaultX, DefaultY);

    /// <summary>Whether another camera is the right one for these garments.</summary>
    public bool NeedSwitchCamera(SkinPartGroup targetGroup) => targetGroupCamera is { } current
        ? !current.TargetGroups.Contains(targetGroup)
        : GroupCameras.Exists(camera => camera.TargetGroups.Contains(targetGroup));
}

namespace Orvo.Game.Widgets;

/// <summary>A camera for screens of some shapes, told by width divided by height.</summary>
public class ResolutionCamera
{
    public SceneObject Camera { get; set; } = null!;
    public float MinAspect { get; set; }
    public float MaxAspect { get; set; }
}

/// <summary>Chooses among the showroom's cameras by the shape of the window, again whenever that changes. The garage shows its choice.</summary>
public class ResolutionCameraChanger : Component
{
    private ResolutionCamera? _currentResolutionCamera;

    /// <summary>Another camera is the right one now.</summary>
    public event Action<SceneObject>? CameraChanged;

    public List<ResolutionCamera> Cameras { get; set; } = [];

    public SceneObject? CurrentCamera => (_currentResolutionCamera ??= Choose(Cameras, Screen.Aspect))?.Camera;

    /// <summary>The first that fits, else the one whose shapes come nearest.</summary>
    public static ResolutionCamera? Choose(IEnumerable<ResolutionCamera> cameras, float aspect) =>
        cameras.MinBy(camera => MathF.Max(0, MathF.Max(camera.MinAspect - aspect, aspect - camera.MaxAspect)));

    protected override void OnWake()
    {
        foreach (var camera in Cameras) camera.Camera.Active = false;
        Screen.Resized += ChooseAgain;
    }

    protected override void OnDestroyed() => Screen.Resized -= ChooseAgain;

    private void ChooseAgain()
    {
        var chosen = Choose(Cameras, Screen.Aspect);
        if (chosen is null || chosen == _currentResolutionCamera) return;
        _currentResolutionCamera = chosen;
        CameraChanged?.Invoke(chosen.Camera);
    }
}

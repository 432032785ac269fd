using Orvo.Game.Base;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// The virtual cameras of a scene with cars. The driving camera switches those between which the player chooses; the match switches the shots of
/// its start and finish.
/// </summary>
public sealed partial class StartCam : Component
{
    /// <summary>Chase, front and most other views: it stands where the driving camera puts it.</summary>
    public VirtualCamera virtCam = null!;
    /// <summary>From the player's seat in the car.</summary>
    public VirtualCamera fpsVirtCam = null!;
    /// <summary>Circles the car as the player turns it.</summary>
    public OrbitCamera orbitCam = null!;
    /// <summary>Follows the car without turning with it.</summary>
    public OrbitCamera mainCamera = null!;
    /// <summary>Photo mode: flies where the player steers it.</summary>
    public VirtualCamera droneCam = null!;
    /// <summary>Keeps the ball of a football match in the picture.</summary>
    public VirtualCamera lookerAtObject = null!;
    public CameraBrain Brain = null!;

    public static StartCam? Instance => Current<StartCam>.It ??= Scenes.First<StartCam>();

    /// <summary>Turns the free views to another car; the player goes on looking from the same side.</summary>
    public void Watch(Transform car)
    {
        orbitCam.Follow = orbitCam.LookAt = mainCamera.Follow = mainCamera.LookAt = car;
        orbitCam.Binding = Binding.World;
    }

    /// <summary>Makes the driving camera of a scene with all its views.</summary>
    public static Tarvo_Camera Create()
    {
        var driving = new SceneObject("Driving camera");
        var eye = new SceneObject("Camera", driving);
        eye.Add<Camera>(camera => (camera.FieldOfView, camera.Far) = (60, 1500));
        var views = driving.Add<StartCam>();
        views.Brain = eye.Add<CameraBrain>(brain => brain.BlendTime = 0.45f);
        views.virtCam = driving.Add<VirtualCamera>(view => (view.Near, view.Far) = (NearPlane.Usual, 1500));
        // The driver's eyes are nearer to the steering wheel than the usual near plane.
        views.fpsVirtCam = View<VirtualCamera>("Seat view", 1);
        // A cut instead of a flight: on its way through the back of the car, the camera would show no windows and a headless driver.
        views.fpsVirtCam.BlendTime = 0;
        views.orbitCam = View<OrbitCamera>("Orbit view", 2);
        views.mainCamera = View<OrbitCamera>("Fixed view", 2);
        views.orbitCam.Near = views.mainCamera.Near = NearPlane.Usual;
        views.mainCamera.Binding = Binding.World;
        (views.mainCamera.Orbits[0], views.mainCamera.Orbits[1], views.mainCamera.Orbits[2]) = (new(8, 6), new(4, 11), new(1, 9));
        // Above the walker's camera, so that photo mode also works on foot.
        views.droneCam = View<VirtualCamera>("Drone view", 5);
        views.lookerAtObject = View<VirtualCamera>("Ball view", 3);
        return driving.Add<Tarvo_Camera>();

        T View<T>(string name, int priority) where T : VirtualCamera, new()
        {
            var view = new SceneObject(name, driving) { Active = false };
            return view.Add<T>(camera => (camera.Priority, camera.Far, camera.FieldOfView) = (priority, 1500, 60));
        }
    }
}

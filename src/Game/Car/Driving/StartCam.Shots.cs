using Orvo.Game.Base;

namespace Orvo.Game.Car.Driving;

// The shots around a match: the map while the players come, one for each number of the countdown, and the finish.
public sealed partial class StartCam
{
    /// <summary>Follows the walking avatar.</summary>
    public OrbitCamera characterCam = null!;
    public SceneObject StartCam0 = null!;
    public SceneObject StCam1_2 = null!;
    public SceneObject StCam2_2 = null!;
    public SceneObject StCam3_2 = null!;
    public SceneObject FinishCam = null!;
    public SceneObject FinishcTraningRace = null!;
    // One for each of the first four shots, and switched with it. They are empty: the shot's own camera knows its way.
    public SceneObject dollyTrack_cam0 = null!;
    public SceneObject dollyTrack_cam1_2 = null!;
    public SceneObject dollyTrack_cam2_2 = null!;
    public SceneObject dollyTrack_cam3_2 = null!;

    /// <summary>Whether something that stops no car, such as bicycles, boards or leaves, stands between two points. Maps with such things set it.</summary>
    public Func<Vector3, Vector3, bool> IsVeiled { get; set; } = static (_, _) => false;

    /// <summary>The player's driver, once he has got out and stands beside the car: the finish shots show him, too.</summary>
    public SceneObject? Driver { get; set; }

    /// <summary>The names of the shots that nobody has set up.</summary>
    public IEnumerable<string> Missing => new (string Name, object? Shot)[]
    {
        (nameof(characterCam), characterCam), (nameof(StartCam0), StartCam0), (nameof(StCam1_2), StCam1_2), (nameof(StCam2_2), StCam2_2),
        (nameof(StCam3_2), StCam3_2),
        (nameof(FinishCam), FinishCam), (nameof(FinishcTraningRace), FinishcTraningRace), (nameof(orbitCam), orbitCam), (nameof(mainCamera), mainCamera),
    }.Where(entry => entry.Shot is null).Select(entry => entry.Name);

    /// <summary>Shows the player his avatar on foot; the driving camera rests.</summary>
    /// <param name="head">What the view keeps in its middle.</param>
    /// <param name="heading">Where it looks at first, in degrees.</param>
    public void EnableCharacterCamera(Transform character, Transform head, float heading)
    {
        (characterCam.Follow, characterCam.LookAt, characterCam.Binding) = (character, head, Binding.World);
        (characterCam.X.Value, characterCam.Y.Value) = (heading, 0.45f);
        characterCam.Obstacles = Layers.All & ~(1 << GameLayers.Character);
        SwitchCharacterCamera(true);
    }

    public void DisableCharacterCamera() => SwitchCharacterCamera(false);

    private void SwitchCharacterCamera(bool on)
    {
        characterCam.Object.Active = on;
        if (Tarvo_Camera.Instance is { } driving) driving.CharacterCamActive = on;
    }

    /// <summary>
    /// Sets up all shots, hidden. The opening shot looks at the map, from <paramref name="eye"/> to <paramref name="sight"/>; the others move around
    /// the player's car wherever it stands.
    /// </summary>
    public void AddShots(Vector3 eye, Vector3 sight)
    {
        var views = Object;
        StartCam0 = Fixed("Opening shot", eye, sight);
        (StCam3_2, dollyTrack_cam3_2) = Ride("Shot 3", [new(-5, 1.1f, 7), new(-2, 0.9f, 6), new(2, 1, 5.5f)]);
        (StCam2_2, dollyTrack_cam2_2) = Ride("Shot 2", [new(4.5f, 0.7f, 2), new(4, 0.9f, -1), new(3.6f, 1.3f, -4)]);
        (StCam1_2, dollyTrack_cam1_2) = Ride("Shot 1", [new(2, 3, -9), new(1, 2.4f, -7.5f), new(0, 2, -6.2f)]);
        dollyTrack_cam0 = new SceneObject("Opening track", views) { Active = false };
        // Both look past the car, so that it stands clear of the texts: below the results of a match, to the right of those of the training.
        FinishCam = Circle("Finish shot", new(-8, 0, 0), away: 1);
        FinishcTraningRace = Circle("Training's finish shot", new(-2, -20, 0), away: 1.3f);
        // The training's results appear at once, and would hide the car while the camera still moves into place.
        FinishcTraningRace.Get<OrbitCamera>()!.BlendTime = 0;
        var walking = new SceneObject("Walking view", views) { Active = false };
        characterCam = walking.Add<OrbitCamera>(camera => (camera.Priority, camera.Far, camera.FieldOfView) = (4, 1500, 55));
        (characterCam.Orbits[0], characterCam.Orbits[1], characterCam.Orbits[2]) = (new(3.2f, 2.2f), new(1.7f, 3.6f), new(0.5f, 2.4f));

        SceneObject Fixed(string name, Vector3 from, Vector3 to)
        {
            // The driving camera travels with the car, this one stays.
            var shot = new SceneObject(name) { Active = false };
            shot.Transform.SetPose(from, Maths.LookRotation(to - from));
            shot.Add<VirtualCamera>(camera => (camera.Priority, camera.Far, camera.FieldOfView) = (10, 1500, 52));
            return shot;
        }

        SceneObject Circle(string name, Vector3 glance, float away)
        {
            var shot = new SceneObject(name, views) { Active = false };
            shot.Add<OrbitCamera>(camera => (camera.Priority, camera.Far, camera.FieldOfView, camera.Glance) = (10, 1500, 45, Maths.FromAngles(glance)));
            shot.Add<CircleAroundPlayer>(circle => circle.Away = away);
            return shot;
        }

        (SceneObject Shot, SceneObject Track) Ride(string name, Vector3[] around)
        {
            var track = new SceneObject(name + "'s track", views) { Active = false };
            var shot = new SceneObject(name, views) { Active = false };
            shot.Add<TrackCamera>(camera => (camera.Priority, camera.Far, camera.FieldOfView) = (10, 1500, 45));
            shot.Add<RideAroundPlayer>(ride => ride.Around = around);
            return (shot, track);
        }
    }
}

/// <summary>Lays a camera's track around the player's car whenever the shot begins.</summary>
public sealed class RideAroundPlayer : Component
{
    private const float Seconds = 2.4f;

    /// <summary>Points of the track, in the car's own space.</summary>
    public Vector3[] Around { get; set; } = [];

    protected override void OnEnabled()
    {
        if (Object.Get<TrackCamera>() is not { } camera || Tarvo_SceneManager.Instance?.activePlayerVehicle is not { } car) return;
        camera.Track = [.. Around.Select(car.Transform.PointToWorld)];
        (camera.Position, camera.Speed, camera.LookAt) = (0, camera.Length / Seconds, car.TPCameraAnchor);
    }
}

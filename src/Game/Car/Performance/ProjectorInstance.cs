using Orvo.Game.Base;

namespace Orvo.Game.Car.Performance;

/// <summary>Throws a car's neon light onto the ground. It could throw a soft shadow, too, but cars get theirs from CarShade.</summary>
public class ProjectorInstance : Component
{
    private const float NeonExtraAspect = 0.2f;

    public Projector Projector = null!;

    /// <summary>1 neon of one colour, 2 neon that runs through its colours; 0, a shadow, is never asked for.</summary>
    public int ProjectorType { get; set; }

    public bool IsEnable => Projector.Enabled;

    public void Init(int projectorType, Color color, TRS bounds)
    {
        ProjectorType = projectorType;
        var isNeon = projectorType != 0;
        Projector.Material = new Material(isNeon ? "Projector/Additive" : "Projector/Multiply")
            .Set("_ShadowTex", Assets.Load<Texture>(isNeon ? "Neon/neonTexture" : "Neon/shadowTexture"))
            .Set("_Color", projectorType == 2 ? Color.White : color);
        if (projectorType == 2) Projector.Material.Set("_GradientTex", Assets.Load<Texture>("Neon/NeonGradient")).Set("_AnimationSpeed", 2);
        Transform.LocalPosition = bounds.position;
        Vector3 size = bounds.scale;
        Projector.HalfHeight = size.Z * 0.5f;
        Projector.Aspect = (isNeon ? NeonExtraAspect : 0) + size.X * 1.2f / size.Z;
        ProjectorsManager.AddProjectorInstance(this);
    }

    public void SetColor(Color color) => Projector.Material?.Set("_Color", color);

    public void SetEnabled(bool state) => Projector.Enabled = state;

    protected override void OnDestroyed() => ProjectorsManager.RemoveProjectorInstance(this);
}

/// <summary>Switches off the projectors that nobody can see: those far from the driving camera, and those behind it.</summary>
public class ProjectorsManager : Component
{
    private const float MaxDistance = 100;
    private const float NextToCamera = 1e-5f;

    private static readonly List<ProjectorInstance> ProjectorInstances = [];
    private static Camera? driving;

    static ProjectorsManager() => Loop.Restarted += static () =>
    {
        ProjectorInstances.Clear();
        driving = null;
    };

    public static void Init(Camera camera)
    {
        ArgumentNullException.ThrowIfNull(camera);
        driving = camera;
        camera.Destroyed.Register(() => driving = driving == camera ? null : driving);
    }

    public static void AddProjectorInstance(ProjectorInstance? projectorInstance)
    {
        if (projectorInstance is not null && !ProjectorInstances.Contains(projectorInstance)) ProjectorInstances.Add(projectorInstance);
    }

    public static void RemoveProjectorInstance(ProjectorInstance projectorInstance) => ProjectorInstances.Remove(projectorInstance);

    public static bool IsPointInRange(Vector3 point) => Vector3.DistanceSquared(point, driving!.Transform.Position) < MaxDistance * MaxDistance;

    /// <summary>Whether a point lies before the camera.</summary>
    public static bool IsPointVisible(Vector3 point)
    {
        var way = point - driving!.Transform.Position;
        return way.Length() < NextToCamera || Vector3.Dot(way, driving.Transform.Forward) > 0;
    }

    protected override void OnFrame()
    {
        if (driving.Alive() is null) return;
        // While another camera makes the picture, all projectors stay on.
        var isShowing = Camera.Main == driving;
        foreach (var projector in ProjectorInstances)
        {
            var place = projector.Transform.Position;
            var isSeen = !isShowing || IsPointInRange(place) && IsPointVisible(place);
            if (projector.IsEnable != isSeen) projector.SetEnabled(isSeen);
        }
    }
}

namespace Orvo.Engine.Animation;

/// <summary>Bends the fingers of a hand as those of a model hand are bent, joint by joint in the order of their trees.</summary>
public sealed class HandPoser : Component
{
    private readonly List<Transform> fingers = [];
    private readonly List<Transform> models = [];
    private Transform? poseRoot;

    public float Weight { get; set; }

    /// <summary>The model hand.</summary>
    public Transform? PoseRoot
    {
        get => poseRoot;
        set
        {
            poseRoot = value;
            models.Clear();
            if (value is not null) Collect(value, models);
        }
    }

    protected override void OnWake() => Collect(Transform, fingers);

    protected override void OnLateFrame()
    {
        if (Weight <= 0) return;
        for (var i = 0; i < Math.Min(fingers.Count, models.Count); i++)
            fingers[i].LocalRotation = Quaternion.Slerp(fingers[i].LocalRotation, models[i].LocalRotation, Weight);
    }

    private static void Collect(Transform above, List<Transform> into)
    {
        foreach (var child in above.Children)
        {
            into.Add(child);
            Collect(child, into);
        }
    }
}

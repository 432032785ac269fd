namespace Orvo.Engine.Graphics;

/// <summary>
/// Throws its material's picture along its forward direction onto everything in its box: shadows and neon under cars,
/// marks on the ground. Materials have the shader "Projector/Additive" or "Projector/Multiply".
/// </summary>
public sealed class Projector : Component
{
    internal static readonly List<Projector> Shown = [];

    public Material? Material { get; set; }

    /// <summary>Half the height of the box, in metres; the width follows from the aspect.</summary>
    public float HalfHeight { get; set; } = 1;
    public float Aspect { get; set; } = 1;
    public float Near { get; set; } = 0.01f;
    public float Far { get; set; } = 2;

    /// <summary>The layers that it falls on.</summary>
    public int Mask { get; set; } = Layers.All;

    /// <summary>What carries the projector, such as a car: nothing falls on that.</summary>
    public SceneObject? Bearer { get; set; }

    /// <summary>From the world into the box, each part -1 to 1.</summary>
    internal Matrix4x4 ToBox
    {
        get
        {
            Matrix4x4.Invert(Maths.Pose(Transform.Position, Transform.Rotation, Vector3.One), out var view);
            var depth = (Far - Near) / 2;
            return view * Matrix4x4.CreateTranslation(0, 0, -(Near + Far) / 2) * Matrix4x4.CreateScale(1 / (HalfHeight * Aspect), 1 / HalfHeight, 1 / depth);
        }
    }

    protected override void OnEnabled() => Shown.Add(this);

    protected override void OnDisabled() => Shown.Remove(this);
}

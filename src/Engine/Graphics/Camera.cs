namespace Orvo.Engine.Graphics;

/// <summary>An eye in the scene. Cameras draw in the order of <see cref="Order"/>.</summary>
public sealed partial class Camera : Component
{
    /// <summary>The first shown camera that draws to the window.</summary>
    public static Camera? Main => Scenes.First<Camera>();

    /// <summary>Height of the view in degrees.</summary>
    public float FieldOfView { get; set; } = 60;
    public float Near { get; set; } = 0.1f;
    public float Far { get; set; } = 1000;
    public int Order { get; set; }

    /// <summary>The layers that it sees.</summary>
    public int Mask { get; set; } = Layers.All & ~(1 << Layers.Interface);
    public bool Orthographic { get; set; }

    /// <summary>Half the height seen by an orthographic camera, in metres.</summary>
    public float HalfHeight { get; set; } = 5;
}

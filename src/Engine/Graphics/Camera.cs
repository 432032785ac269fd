namespace Orvo.Engine.Graphics;

/// <summary>What a camera does with the picture before it draws.</summary>
public enum ClearMode { Sky, Color, Depth, Nothing }

/// <summary>An eye in the scene. Cameras draw in the order of <see cref="Order"/>.</summary>
public sealed partial class Camera : Component
{
    internal static readonly List<Camera> Shown = [];
    private float? aspect;

    /// <summary>Of the cameras that draw into the window, the one that has been shown the longest.</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in Shown)
                if (camera.Target is null) return camera;
            return null;
        }
    }

    /// <summary>Height of the view in degrees.</summary>
    public float FieldOfView { get; set; } = 60;
    public float Near { get; set; } = 0.1f;
    public float Far { get; set; } = 1000;
    public int Order { get; set; }

    /// <summary>The layers that it sees.</summary>
    public int Mask { get; set; } = Layers.Seen;
    public bool Orthographic { get; set; }

    /// <summary>Half the height seen by an orthographic camera, in metres.</summary>
    public float HalfHeight { get; set; } = 5;

    /// <summary>Draws into this picture in place of the window.</summary>
    public RenderTexture? Target { get; set; }

    public ClearMode Clear { get; set; } = ClearMode.Sky;
    public Color BackColor { get; set; } = Color.Hex("#0D1015");

    /// <summary>Whether the effects after the picture apply. A camera without them draws over the finished picture.</summary>
    public bool HasEffects { get; set; } = true;

    /// <summary>Whether the sun's shadows are drawn for it; a camera that sees no ground does without.</summary>
    public bool HasShadows { get; set; } = true;

    /// <summary>How far things of each layer are seen, in metres; 0 for as far as the camera looks.</summary>
    public float[] LayerDistances { get; } = new float[32];

    /// <summary>Where things that give way fade before this camera; no more than <see cref="Gap.Most"/>.</summary>
    public List<Gap> Gaps { get; } = [];

    public int PixelWidth => Target?.Width ?? Screen.Width;
    public int PixelHeight => Target?.Height ?? Screen.Height;

    /// <summary>Width by height of the view; that of the picture unless it is set.</summary>
    public float Aspect
    {
        get => aspect ?? (float)PixelWidth / Math.Max(1, PixelHeight);
        set => aspect = value;
    }

    /// <summary>From the world into the camera's space, z forward.</summary>
    public Matrix4x4 View => Matrix4x4.Invert(Maths.Pose(Transform.Position, Transform.Rotation, Vector3.One), out var view) ? view : Matrix4x4.Identity;

    /// <summary>From the camera's space to the picture: depth -1 at the near plane and 1 at the far one.</summary>
    public Matrix4x4 Projection => ProjectionOf(Near, Far);

    internal Matrix4x4 ProjectionOf(float near, float far)
    {
        var range = far - near;
        if (Orthographic)
            return new Matrix4x4(
                1 / (HalfHeight * Aspect), 0, 0, 0,
                0, 1 / HalfHeight, 0, 0,
                0, 0, 2 / range, 0,
                0, 0, -(far + near) / range, 1);
        var scale = 1 / MathF.Tan(FieldOfView * Maths.ToRadians / 2);
        return new Matrix4x4(
            scale / Aspect, 0, 0, 0,
            0, scale, 0, 0,
            0, 0, (far + near) / range, 1,
            0, 0, -2 * far * near / range, 0);
    }

    public Matrix4x4 ViewProjection => View * Projection;

    /// <summary>A point of the world in pixels from the bottom left; z is its distance ahead, negative behind the camera.</summary>
    public Vector3 ToScreen(Vector3 point)
    {
        var clip = Vector4.Transform(new Vector4(point, 1), ViewProjection);
        var w = Math.Abs(clip.W) < 1e-6f ? 1e-6f : clip.W;
        var depth = Vector3.Transform(point, View).Z;
        return new Vector3((clip.X / w + 1) / 2 * PixelWidth, (clip.Y / w + 1) / 2 * PixelHeight, depth);
    }

    /// <summary>The line of sight through a pixel, measured from the bottom left.</summary>
    public (Vector3 Origin, Vector3 Direction) ToRay(Vector2 pixel)
    {
        var x = pixel.X / PixelWidth * 2 - 1;
        var y = pixel.Y / PixelHeight * 2 - 1;
        if (Orthographic)
            return (Transform.Position + Transform.Right * (x * HalfHeight * Aspect) + Transform.Up * (y * HalfHeight), Transform.Forward);
        var height = MathF.Tan(FieldOfView * Maths.ToRadians / 2);
        return (Transform.Position, Vector3.Normalize(Transform.DirectionToWorld(new Vector3(x * height * Aspect, y * height, 1))));
    }

    /// <summary>Draws into the target now, whether or not the camera is shown.</summary>
    public void Render()
    {
        if (Target is null) throw new InvalidOperationException($"{Object}: only a camera with a target can be drawn by hand.");
        Renderer.DrawNow(this);
    }

    protected override void OnEnabled() => Shown.Add(this);

    protected override void OnDisabled() => Shown.Remove(this);
}

using Orvo.Engine.Physics;

namespace Orvo.Engine.Graphics;

/// <summary>
/// The glare of a light in the eye of the beholder. It keeps its size on the screen up to some 50 metres, and shrinks to a quarter of it farther away. It is
/// drawn over everything, and fades behind walls only if <see cref="HiddenBy"/> names them.
/// </summary>
public sealed class LensFlare : MeshRenderer
{
    private static readonly Material Glow = new("Flare");
    private readonly QuadMesh quads = new("Flare");
    private float seen = 1;
    /// <summary>Frames until it looks again whether something hides it.</summary>
    private int countdown;
    private bool isHidden;

    public LensFlare()
    {
        Mesh = quads.Mesh;
        Material = Glow;
        Shadows = Shadows.Off;
        ReceivesShadows = false;
        LocalBounds = new Bounds(new Vector3(-0.05f), new Vector3(0.05f));
    }

    public Color Color { get; set; } = Color.White;
    public float Brightness { get; set; } = 1;

    /// <summary>Height as a share of the picture's, seen from near by. A strong light is larger, and a weak one smaller.</summary>
    public float Size { get; set; } = 0.12f;

    /// <summary>How quickly it comes and goes: at 5 it takes a fifth of a second.</summary>
    public float FadeSpeed { get; set; } = 5;

    /// <summary>
    /// The layers that hide it; 0 for a flare that shines through everything. No flare of the game sets this: the lamps and exhausts of cars look
    /// themselves whether they are seen.
    /// </summary>
    public int HiddenBy { get; set; }

    protected override void OnFrame()
    {
        // A look every few frames is enough, since the flare fades anyway.
        if (HiddenBy == 0) isHidden = false;
        else if (--countdown <= 0 && Camera.Main is { } camera)
        {
            var way = camera.Transform.Position - Transform.Position;
            isHidden = PhysicsWorld.Ray(Transform.Position, way, way.Length(), out _, HiddenBy);
            countdown = 5;
        }
        seen = Maths.MoveTowards(seen, isHidden ? 0 : 1, FadeSpeed * Clock.FrameTime);
    }

    internal override Matrix4x4 Matrix => Matrix4x4.CreateTranslation(Transform.Position);

    internal override void Face(in View view)
    {
        var strength = Brightness * seen;
        quads.Begin(1);
        if (strength > 0.003f)
        {
            var camera = view.Camera;
            var distance = Vector3.Distance(view.Eye, Transform.Position);
            var height = camera.Orthographic ? camera.HalfHeight : distance * MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2);
            // Far lights are small points; near ones do not fill the screen.
            var size = height * Size * Math.Clamp(1.4f - distance / 120, 0.25f, 1) * MathF.Sqrt(Math.Min(strength, 4));
            var (right, up) = (camera.Transform.Right * size, camera.Transform.Up * size);
            var color = new Color(Color.R, Color.G, Color.B, Math.Min(1, strength));
            quads.Add(-right - up, -right + up, right + up, right - up, new Vector4(0, 0, 1, 1), color, color);
        }
        quads.End();
    }
}

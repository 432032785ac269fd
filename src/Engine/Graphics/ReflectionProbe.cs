using Silk.NET.OpenGL;

namespace Orvo.Engine.Graphics;

/// <summary>Takes pictures of everything around it. Smooth things near the camera reflect those in place of the bare sky.</summary>
public sealed class ReflectionProbe : Component
{
    /// <summary>From this size on reflections show the edges of shadows, so they get shadows as fine as the camera's.</summary>
    private const int FineSize = 256;

    private static readonly (Vector3 Forward, Vector3 Up)[] Sides =
    [
        (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY), (Vector3.UnitY, -Vector3.UnitZ),
        (-Vector3.UnitY, Vector3.UnitZ), (Vector3.UnitZ, Vector3.UnitY), (-Vector3.UnitZ, Vector3.UnitY),
    ];
    private static readonly List<ReflectionProbe> Shown = [];
    private static ReflectionProbe? atWork;
    private readonly DrawnTexture cube = new(TextureTarget.TextureCubeMap);
    private readonly GpuName frame = new(GpuKind.Framebuffer);
    private readonly GpuName depth = new(GpuKind.Renderbuffer);
    private bool wanted = true;
    /// <summary>The size of the pictures that it has; 0 for none yet.</summary>
    private int made;
    /// <summary>The side of the cube that is taken next.</summary>
    private int next;

    /// <summary>How near a camera must be, in metres.</summary>
    public float Range { get; set; } = 60;

    /// <summary>Pixels along a side of the cube.</summary>
    public int Size { get; set; } = 256;

    /// <summary>The layers that it sees; leave out what moves.</summary>
    public int Mask { get; set; } = Layers.Seen;
    public float Far { get; set; } = 300;

    /// <summary>Takes one of its six pictures anew in every frame: for a probe that travels.</summary>
    public bool IsLive { get; set; }

    /// <summary>Takes its first pictures one by one, too, so that no frame has to wait for all six.</summary>
    public bool IsPatient { get; set; }

    /// <summary>
    /// A sky that is mirrored in place of the surroundings wherever this probe reaches, even when others are nearer. It needs no pictures.
    /// </summary>
    public SkyLook? Instead { get; set; }

    internal uint Cube => cube.Read;

    /// <summary>Takes the pictures anew before the next frame is drawn. It does so by itself when it is first shown.</summary>
    public void Capture() => wanted = true;

    /// <summary>The nearest probe that has its pictures, or one that shows something else in their place; null for the sky.</summary>
    internal static ReflectionProbe? Near(Vector3 eye)
    {
        ReflectionProbe? nearest = null;
        var best = float.MaxValue;
        foreach (var probe in Shown)
        {
            var far = Vector3.Distance(probe.Transform.Position, eye);
            if (far > probe.Range) continue;
            if (probe.Instead is not null) return probe;
            if (probe.made == 0 || (probe.wanted && probe.IsPatient) || probe == atWork || far >= best) continue;
            (nearest, best) = (probe, far);
        }
        return nearest;
    }

    internal static void CaptureWanted()
    {
        for (var i = 0; i < Shown.Count; i++)
        {
            var probe = Shown[i];
            if (probe.Instead is not null) continue;
            if (probe.wanted && !probe.IsPatient)
            {
                probe.Take(0, Sides.Length);
                probe.wanted = false;
            }
            else if (probe.wanted || probe.IsLive) probe.TakeNext();
        }
    }

    protected override void OnEnabled() => Shown.Add(this);

    protected override void OnDisabled() => Shown.Remove(this);

    private void TakeNext()
    {
        Take(next, 1);
        next = (next + 1) % Sides.Length;
        // After the sixth one all are new.
        wanted &= next > 0;
    }

    private void Take(int first, int count)
    {
        // What it sees cannot reflect the pictures that are just being taken.
        atWork = this;
        var gl = Renderer.Gl;
        Prepare();
        var eye = Object.Get<Camera>() ?? Object.Add<Camera>(camera => camera.Enabled = false);
        (eye.FieldOfView, eye.Aspect, eye.Mask, eye.Far) = (90, 1, Mask, Far);
        // What is too far to be seen is not mirrored either.
        Camera.Main?.LayerDistances.CopyTo(eye.LayerDistances, 0);
        var turn = Transform.Rotation;
        for (var side = first; side < first + count; side++)
        {
            gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.TextureCubeMapPositiveX + side,
                cube.Drawn, 0);
            Transform.Rotation = Maths.LookRotation(Sides[side].Forward, Sides[side].Up);
            Renderer.DrawInto(new View(eye, flipped: true) { Target = frame.Id, Width = Size, Height = Size, IsHdr = true, IsAround = IsLive && Size < FineSize });
        }
        Transform.Rotation = turn;
        gl.ActiveTexture(Renderer.UploadUnit);
        gl.BindTexture(TextureTarget.TextureCubeMap, cube.Read);
        DrawnSizes.Make(TextureTarget.TextureCubeMap, cube.Drawn, Size, Size);
        atWork = null;
    }

    private void Prepare()
    {
        if (made == Size) return;
        made = Size;
        var gl = Renderer.Gl;
        cube.Resize(InternalFormat.Rgba16f, Size, Size, DrawnSizes.Count(Size, Size));
        SkyCube.MakeSeamless();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Id);
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth.Id);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)Size, (uint)Size);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, RenderbufferTarget.Renderbuffer, depth.Id);
    }
}

using Orvo.Engine.Graphics;

namespace Orvo.Engine.Ui;

/// <summary>
/// Draws the particles of its object as a part of the interface: between other widgets and within their masks. A metre is one unit long. They never catch
/// touches.
/// </summary>
public sealed class ParticleGraphic : Graphic
{
    private Particles particles = null!;
    private bool isDrawn;

    public Texture? ParticleImage { get; set; }

    /// <summary>New particles are drawn below the older ones instead of above them. Nothing in the game uses this, or the next one.</summary>
    public bool OldestInFront { get; set; }

    /// <summary>Particles come from the whole rectangle, whatever its size.</summary>
    public bool ScaleShapeByRect { get; set; }

    // Particles may fly over the whole screen.
    protected internal override float Overhang => 3000;

    protected override void OnWake()
    {
        particles = Object.Get<Particles>()!;
        // Without a mesh, no camera of the world draws the particles.
        (particles.Mesh, particles.InWorld) = (null, false);
    }

    protected override void OnFrame()
    {
        if (ScaleShapeByRect) particles.ShapeSize = new Vector3(Rect.Width, Rect.Height, 0);
        if (particles.Count == 0 && !isDrawn) return;
        isDrawn = particles.Count > 0;
        Redraw();
    }

    protected internal override void Draw(Brush brush)
    {
        if (ParticleImage is not { } picture) return;
        var live = particles.Live;
        var middle = Rect.Middle;
        for (var i = 0; i < live.Length; i++)
        {
            ref readonly var particle = ref live[OldestInFront ? live.Length - 1 - i : i];
            var share = Math.Clamp(particle.Age / particle.Life, 0, 1);
            var color = particle.Color * Color * (particles.ColorOverLife?.Evaluate(share) ?? Color.White);
            var size = new Vector2(particle.Size * (particles.SizeOverLife?.Evaluate(share) ?? 1));
            var (sin, cos) = MathF.SinCos(particle.Angle * Maths.ToRadians);
            var along = new Vector2(cos, sin);
            var speed = new Vector2(particle.Velocity.X, particle.Velocity.Y);
            if (particles.Stretch > 0 && speed != Vector2.Zero) (along, size.X) = (Vector2.Normalize(speed), size.X + speed.Length() * particles.Stretch);
            brush.Turned(picture, particles.TileOf(particle), middle + new Vector2(particle.Position.X, particle.Position.Y), size, along, color);
        }
    }
}

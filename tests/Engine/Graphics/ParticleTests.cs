/*
 * Checks how particles are born, moved, limited and turned into a mesh. Make adds a quiet emitter
 * that sends out nothing by itself, and each test then sets only what it examines. Tests advance
 * the game by frames or seconds and read Count and Live, while the last one calls Face directly
 * and measures the quads.
 */
using Orvo.Engine.Graphics;

namespace Orvo.Tests.Engine.Graphics;

public sealed class ParticleTests : FreshGame
{
    private readonly SceneObject emitter;

    public ParticleTests()
    {
        emitter = new SceneObject("Emitter");
        Quality.Particles = 1;
    }

    /// <summary>
    /// The defaults come first so that the given action can replace them.
    /// </summary>
    private Particles Make(Action<Particles> set) => emitter.Add<Particles>(particles =>
    {
        (particles.Rate, particles.Speed, particles.Life, particles.Shape) = (0, 0, 10, EmitterShape.Point);
        set(particles);
    });

    [Fact]
    public void ParticlesComeByTimeAndByDistanceAndGoWithAge()
    {
        var smoke = Make(p => (p.Rate, p.Life) = (10, 1));
        PlaySeconds(0.5);
        Assert.InRange(smoke.Count, 4, 5);
        PlaySeconds(3);
        // Ten a second with a life of one second settle at about ten.
        Assert.InRange(smoke.Count, 9, 11);
        smoke.Stop();
        PlaySeconds(1.1);
        Assert.Equal(0, smoke.Count);
        Assert.False(smoke.IsPlaying);

        (smoke.Rate, smoke.RateByDistance, smoke.Life) = (0, 5, 10);
        smoke.Play();
        // One frame at the old place comes before the leap, so the distance counts from there: 20
        // m at 5 for each metre makes 100.
        Play();
        emitter.Transform.Position = new Vector3(20, 0, 0);
        Play();
        // A leap in one frame still leaves an even row.
        Assert.Equal(100, smoke.Count);
        var places = smoke.Live.ToArray().Select(particle => particle.Position.X).Order().ToArray();
        for (var i = 1; i < places.Length; i++) Assert.InRange(places[i] - places[i - 1], 0, 0.41f);
    }

    [Fact]
    public void ForcesAndTheEmittersOwnSpeedMoveParticles()
    {
        var dust = Make(p => (p.Rate, p.Inherit, p.EmitterVelocity, p.Force, p.ForceInWorld) = (50, 0.5f, new Vector3(4, 0, 0), new Vector3(0, 2, 0), true));
        Play(2);
        // With no births and a long life, the first entry stays the same particle while it is
        // measured.
        dust.Emits = false;
        var first = dust.Live[0].Position;
        PlaySeconds(1);
        var moved = dust.Live[0].Position - first;
        // Half of the emitter's 4 m/s gives 2 m in a second. The force adds 0.5 * 2 * 1 * 1 = 1 m
        // upward, with more tolerance because the particle already has some speed by then.
        Assert.Equal(2, moved.X, 0.05f);
        Assert.Equal(1, moved.Y, 0.1f);
    }

    [Fact]
    public void ScriptsEmitReadAndChangeParticles()
    {
        var splash = Make(p => p.Most = 3);
        splash.Emit(new Vector3(1, 2, 3), Vector3.UnitY, size: 0.7f, life: 0.5f, color: Color.Black);
        Assert.Equal((0.7f, Color.Black), (splash.Live[0].Size, splash.Live[0].Color));
        // Live hands out the particles themselves and not copies, so this write moves the real
        // one. It then rises at 1 m/s for 0.1 seconds.
        splash.Live[0].Position = Vector3.Zero;
        PlaySeconds(0.1);
        Assert.Equal(0.1f, splash.Live[0].Position.Y, 0.001f);
        splash.Emit(10);
        // One particle is still alive, so of the ten asked for only two fit under the limit of
        // three.
        Assert.Equal(3, splash.Count);
        splash.Clear();
        Assert.Equal(0, splash.Count);
    }

    [Fact]
    public void FaintSmokeIsDrawnOnlyWhereItIsSeen()
    {
        var smoke = Make(p => (p.Material, p.Size) = (new Material("Particles/Smoke"), 2));
        foreach (var density in new[] { 0.002f, 0.9f, 0.02f }) smoke.Emit(Vector3.Zero, Vector3.Zero, color: Color.White.WithAlpha(density));
        smoke.Face(new View(new SceneObject("Camera").Add<Camera>(), flipped: false));
        var mesh = smoke.Mesh!;
        // Corners 0 and 3 of each group of four span the width of its quad. Space left over by the
        // skipped puff has to collapse to zero width.
        var widths = Enumerable.Range(0, 3).Select(quad => Vector3.Distance(mesh.Positions[quad * 4], mesh.Positions[quad * 4 + 3])).ToArray();
        // The thinnest puff is left out, so that the mesh begins with the other two.
        Assert.InRange(widths[0], 1.8f, 2);
        Assert.InRange(widths[1], 1.2f, 1.5f);
        Assert.Equal(0, widths[2]);
        // Its picture is cut, not squeezed.
        for (var quad = 0; quad < 2; quad++) Assert.Equal(widths[quad] / 2, mesh.Uv[quad * 4 + 3].X - mesh.Uv[quad * 4].X, 0.001f);
    }
}

namespace Orvo.Game.Match.Party;

/// <summary>A bomb that burns down: it sputters, and swells red like a heart, the faster the less of it is left.</summary>
public sealed class Fuse : Component
{
    private const float BeatsPerSecond = 1.6f, LastBeatsPerSecond = 6, Swell = 0.14f;
    // The shell is nearly black, so the colour of its glow has to be many times as strong.
    private static readonly Color Glow = new(9, 0.9f, 0.8f);

    private MeshRenderer shell = null!;
    private Vector3 size;
    private float beats;

    protected override void OnWake()
    {
        shell = Object.Get<MeshRenderer>()!;
        size = Transform.LocalScale;
        var tip = new SceneObject("Tip", Object);
        tip.Transform.LocalPosition = new Vector3(0.26f, 0.86f, 0);
        tip.Add<Particles>(static sparks =>
        {
            (sparks.Material, sparks.Color, sparks.Rate, sparks.Gravity, sparks.Stretch) =
                (new Material("Particles/Additive"), Color.Hex("#FFC46B"), 70, 0.7f, 0.02f);
            (sparks.Life, sparks.Speed, sparks.Size) = (new Spread(0.15f, 0.5f), new Spread(1, 3.2f), new Spread(0.03f, 0.08f));
            (sparks.Shape, sparks.ShapeSize, sparks.Inherit) = (EmitterShape.Sphere, new Vector3(0.02f), 0.8f);
        });
    }

    protected override void OnLateFrame()
    {
        var burnt = (GameManager.Instance?.currentGameMode as Bomb)?.Burnt ?? 0;
        beats = (beats + Maths.Lerp(BeatsPerSecond, LastBeatsPerSecond, burnt * burnt * burnt) * Clock.FrameTime) % 1;
        var beat = MathF.Pow(MathF.Sin(beats * MathF.PI), 6);
        Transform.LocalScale = size * (1 + Swell * beat);
        shell.Tint = Color.Lerp(Color.White, Glow, beat);
    }
}

using Orvo.Engine.Ui;

namespace Orvo.Game.World.Shows;

/// <summary>A sign that wanders over a screen, and takes another colour at each edge. Sooner or later it hits a corner.</summary>
public sealed class BouncingLogo : Component
{
    private static readonly int LogoPosition = Material.Id("_LogoPosition"), LogoColor = Material.Id("_Color");
    private static readonly Color[] Colors = [Theme.Accent, Theme.Info, Theme.Gold, Theme.Good, Theme.Premium, Color.White];

    private Material screen = null!;
    private Vector2 velocity = Vector2.Normalize(new Vector2(1, 1.2f));
    private int color;

    /// <summary>The screen's size. All lengths here are in halves of its width.</summary>
    public Vector2 BoundsSize { get; set; } = new(2, 1);
    public Vector2 Size { get; set; } = new(0.62f, 0.26f);

    /// <summary>How far the sign moves in a second.</summary>
    public float Speed { get; set; } = 0.3f;

    public Vector2 Position { get; private set; } = new(0.5f);

    /// <summary>Moves the sign on by some seconds.</summary>
    public void Move(float seconds)
    {
        Position += velocity * (Speed * seconds);
        var (low, high) = (Size / 2, BoundsSize - Size / 2);
        if (Position.X > high.X && velocity.X > 0 || Position.X < low.X && velocity.X < 0) Turn(ref velocity.X);
        else if (Position.Y > high.Y && velocity.Y > 0 || Position.Y < low.Y && velocity.Y < 0) Turn(ref velocity.Y);
        Position = Vector2.Clamp(Position, low, high);
    }

    protected override void OnWake()
    {
        screen = Object.Get<MeshRenderer>()!.Material!;
        screen.Set("_ScrollTex", Assets.Load<Texture>("Screens/Logo")).Set("_LogoScale", new Vector4(Size, BoundsSize.X, BoundsSize.Y)).Set(LogoColor, Colors[0]);
    }

    protected override void OnFrame()
    {
        Move(Clock.FrameTime);
        screen.Set(LogoPosition, new Vector4(Position, 0, 0));
    }

    private void Turn(ref float speed)
    {
        speed = -speed;
        color = (color + 1) % Colors.Length;
        screen?.Set(LogoColor, Colors[color]);
    }
}

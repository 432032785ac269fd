using Orvo.Engine.Audio;
using Orvo.Engine.Physics;

namespace Orvo.Game.Match.Props;

/// <summary>When the thing is hit, plays the sound and shows the splinters of its material, in place of the car's usual crash.</summary>
public sealed class Splinters : Component
{
    /// <summary>The force of a soft and of a hard hit for their sound: a soft one is not heard far, and breaks nothing off.</summary>
    private const float Soft = 4, Hard = 20;
    private static readonly SoundParameter Force = SoundParameter.Named("Force");

    private static readonly Dictionary<string, Chips> Kinds = new()
    {
        ["Wood"] = new("Wood", 24, new Spread(0.12f, 0.34f), "Particles/Leaf", "#B98A55", "#8A6238", "#D9B27C"),
        ["Metal"] = new("Metal", 6, new Spread(0.05f, 0.12f), "Particles/Leaf", "#C9D2D8", "#6E767C"),
        ["Rubber"] = new("Plastic", 9, new Spread(0.05f, 0.12f), "Particles/Dirt", "#FF6A1F", "#F3F1EA"),
        ["Plant"] = new("Plant", 30, new Spread(0.1f, 0.32f), "Particles/Dirt", "#5C6E3E", "#7E9450", "#C3D488"),
        ["Snow"] = new("Snow", 34, new Spread(0.08f, 0.3f), "Particles/Dirt", "#FFFFFF", "#E4EEF8"),
        // Jars of glass clink, but stay whole.
        ["Glass"] = new("Glass", 0, new Spread(0.05f, 0.14f), "Particles/Leaf", "#DDF2FF", "#FFFFFF"),
    };

    private Chips kind = null!;
    private Particles? flying;

    /// <summary>The surface of the thing.</summary>
    public string Material { get; set; } = "Metal";

    protected override void OnWake()
    {
        kind = Kinds[Material];
        // Keeps the car from playing its own crash, which sounds like sheet metal against a wall.
        Object.Tag = "Destructible";
        var hit = Object.Get<CollisionHandler>()!;
        hit.OnHighVelocity += Break;
        hit.OnLowVelocity += () => Sound(Soft);
    }

    private void Break()
    {
        Sound(Hard);
        if (kind.Count == 0) return;
        flying ??= new SceneObject("Splinters", Object).Add<Particles>(made =>
        {
            (made.Material, made.ReceivesShadows) = (new Material(kind.Picture), true);
            (made.Emits, made.Most, made.Gravity, made.Drag) = (false, 2 * kind.Count, 1, 0.3f);
            (made.Life, made.Size, made.Angle, made.Spin) = (new Spread(0.7f, 1.5f), kind.Size, new Spread(0, 360), new Spread(-700, 700));
            made.ColorOverLife = new Gradient(new(0, Color.White), new(0.8f, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        var (middle, speed) = (Object.Get<Collider>()!.Bounds.Center, Object.Get<Body>()!.Velocity);
        for (var left = (int)(kind.Count * Math.Clamp(Quality.Particles, 0.5f, 1)); left > 0; left--)
        {
            var aside = new Vector3(Draw.Float(-1, 1), Draw.Float(-0.2f, 1.2f), Draw.Float(-1, 1));
            flying.Emit(middle + 0.3f * aside, speed * Draw.Float(0.3f, 0.9f) + aside * 3.5f, color: Color.Hex(kind.Colors[Draw.Int(0, kind.Colors.Length)]));
        }
    }

    private void Sound(float force)
    {
        var heard = Engine.Audio.Sound.Create("event:/World/Break" + kind.Sound);
        heard.Attach(Object);
        heard.Set(Force, force);
        heard.Start();
        heard.Release();
    }

    private sealed record Chips(string Sound, int Count, Spread Size, string Picture, params string[] Colors);
}

using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car.VFXControllers;

/// <summary>How the effects of cars look.</summary>
internal static class EffectLooks
{
    private static readonly Color Ice = Color.Hex("#A9DCFF"), Violet = Color.Hex("#8E4BFF"), Fire = Color.Hex("#FF7A22");

    private static readonly Dictionary<Type, Action<VFXController>> Looks = new()
    {
        [typeof(GetCoin)] = static effect => Jump(effect, "Coin", Theme.Silver),
        [typeof(GetCrown)] = static effect => Jump(effect, "Crown", Theme.Gold, 80),
        // The match says what the car has become: the carrier of the bomb, or a hunter.
        [typeof(GetBomb)] = static effect => Jump(effect, Current<ITrophyMatch>.It?.Emblem ?? "Bomb", Theme.Bad, 70),
        [typeof(GetGear)] = static effect => Jump(effect, "Gear", Theme.Good),
        [typeof(GetGum)] = static effect => Jump(effect, "Gum", Color.Hex("#FF7AC8")),
        [typeof(FistHit)] = static effect => Jump(effect, "Fist", Fire, 110),
        [typeof(SilverEnd)] = static effect => Jump(effect, "Coin", Theme.Muted, 20, falls: true),
        [typeof(SilverSteal)] = static effect => Jump(effect, "Coin", Theme.Bad, 60, falls: true),
        [typeof(SpEnd)] = static effect => Jump(effect, "Star", Theme.Muted, 20, falls: true),
        [typeof(SpSteal)] = static effect => Jump(effect, "Star", Theme.Bad, 60, falls: true),
        [typeof(Nitro)] = static effect => Rush(effect, Theme.Info, 240),
        [typeof(Nitro50)] = static effect => Rush(effect, Color.Hex("#5FE0FF"), 120),
        [typeof(NitroCooldown)] = static effect => Snow(effect, 130),
        [typeof(SilverDuration)] = static effect => RiseSigns(effect, "Coin"),
        [typeof(SpDuration)] = static effect => RiseSigns(effect, "Star"),
        [typeof(Slowdown)] = Tar,
        [typeof(BombDamage)] = Burn,
        [typeof(Shield)] = Bubble,
        [typeof(Freeze)] = static effect =>
        {
            Cover(effect, new Material("Effects/Ice").Set("_Color", Ice).Set("_Cutout", 0), 1.018f);
            Snow(effect, 70);
        },
        [typeof(Fist)] = static effect => Punch((Fist)effect),
        [typeof(Scan)] = static effect => Cover(effect, new Material("Effects/Scan").Set("_Color", Theme.Good), 1.03f),
        [typeof(ScanCompleted)] = static effect => Cover(effect, new Material("Effects/Glow").Set("_Color", Theme.Good), 1.02f),
        [typeof(OutlineFill)] = static effect => Cover(effect, ((OutlineFill)effect)._outlineFill.Set("_Color", new Color(1, 0, 0)), 1),
    };

    /// <summary>Hangs all effects below a car. Each is an object of its own, hidden until the effect begins.</summary>
    public static void Template(SceneObject effects) => effects.Add<CarVFX>().controllers = [.. Looks.Keys.Select(kind =>
    {
        var effect = new SceneObject(kind.Name, effects) { Active = false };
        return (VFXController)effect.Add(kind);
    })];

    public static void Build(VFXController effect) => Looks[effect.GetType()](effect);

    private static Bounds BoundsOf(VFXController effect) => effect.Shape?.Bounds ?? new Bounds(new Vector3(-0.85f, 0, -2), new Vector3(0.85f, 1.4f, 2));

    private static void Jump(VFXController effect, string sign, Color color, int sparkCount = 46, bool falls = false)
    {
        var bounds = BoundsOf(effect);
        effect.Object.Add<Burst>(burst =>
        {
            burst.Sparks = Make(effect, "Sparks", sparks =>
            {
                (sparks.Emits, sparks.Color, sparks.Most) = (false, color, 120);
                (sparks.Gravity, sparks.Stretch) = (falls ? 0.9f : 0.5f, 0.035f);
                (sparks.Life, sparks.Size) = (new Spread(0.5f, 1.2f), new Spread(0.03f, 0.08f));
                sparks.Speed = falls ? new Spread(0.4f, 1.6f) : new Spread(1.5f, 4);
                (sparks.Shape, sparks.ShapePosition, sparks.ShapeSize) = (EmitterShape.Sphere, new Vector3(0, bounds.Max.Y + 0.2f, 0), new Vector3(0.35f));
            });
            burst.Sign = new SceneObject("Sign", effect.Object).Add<SpriteRenderer>(shown =>
                (shown.Sprite, shown.FacesCamera, shown.PixelsPerMetre) = (Assets.Load<Sprite>("Markers/" + sign), true, 190));
            (burst.Height, burst.Number, burst.Falls) = (bounds.Max.Y + 0.35f, sparkCount, falls);
        });
    }

    // Streaks that rise along the whole car.
    private static void Rush(VFXController effect, Color color, float rate)
    {
        var bounds = BoundsOf(effect);
        Make(effect, "Streaks", streaks =>
        {
            (streaks.Color, streaks.Rate, streaks.InWorld, streaks.Stretch) = (color, rate, false, 0.11f);
            (streaks.Life, streaks.Speed, streaks.Size) = (new Spread(0.35f, 0.7f), new Spread(2.2f, 4.2f), new Spread(0.035f, 0.07f));
            Around(streaks, bounds, 0.1f, upwards: true);
        });
        Cover(effect, new Material("Effects/Glow").Set("_Color", color).Set("_Progress", 0.35f), 1.02f);
    }

    private static void Snow(VFXController effect, float rate)
    {
        var bounds = BoundsOf(effect);
        Make(effect, "Snow", flakes =>
        {
            (flakes.Color, flakes.Rate, flakes.InWorld, flakes.Drag) = (Color.White, rate, false, 0.5f);
            (flakes.Life, flakes.Speed, flakes.Size, flakes.Gravity) = (new Spread(0.8f, 1.5f), new Spread(0.1f, 0.5f), new Spread(0.025f, 0.06f), 0.12f);
            Around(flakes, bounds, bounds.Max.Y + 0.3f, upwards: false);
        });
    }

    // Coins or stars that drift up while the car carries a bonus.
    private static void RiseSigns(VFXController effect, string sign)
    {
        var bounds = BoundsOf(effect);
        Make(effect, sign, coins =>
        {
            coins.Material = new Material("Particles").Set("_MainTex", Assets.Load<Sprite>("Markers/" + sign)?.Texture);
            (coins.Rate, coins.InWorld, coins.Spin) = (12, false, new Spread(-60, 60));
            (coins.Life, coins.Speed, coins.Size) = (new Spread(1.2f, 1.9f), new Spread(0.5f, 1), new Spread(0.14f, 0.24f));
            Around(coins, bounds, bounds.Max.Y * 0.6f, upwards: true);
        });
    }

    // Something sticky holds the wheels.
    private static void Tar(VFXController effect)
    {
        var bounds = BoundsOf(effect);
        Make(effect, "Bubbles", bubbles =>
        {
            (bubbles.Material, bubbles.Color, bubbles.Rate) = (new Material("Particles"), Color.Hex("#5A1F9C"), 120);
            (bubbles.Life, bubbles.Speed, bubbles.Size) = (new Spread(0.5f, 1.1f), new Spread(0.2f, 0.8f), new Spread(0.12f, 0.34f));
            Around(bubbles, bounds, 0.08f, upwards: true);
        });
        Cover(effect, new Material("Effects/Glow").Set("_Color", Violet).Set("_Progress", 0.8f), 1.02f);
    }

    private static void Burn(VFXController effect)
    {
        var bounds = BoundsOf(effect);
        Make(effect, "Flames", flames =>
        {
            (flames.Color, flames.Rate, flames.InWorld) = (Fire, 260, false);
            (flames.Life, flames.Speed, flames.Size) = (new Spread(0.3f, 0.65f), new Spread(1, 2.6f), new Spread(0.16f, 0.36f));
            flames.ColorOverLife = new Gradient(new(0, Color.Hex("#FFE08A")), new(0.4f, Color.White), new(1, Color.Hex("#FF3010").WithAlpha(0)));
            Around(flames, bounds, bounds.Max.Y * 0.62f, upwards: true);
        });
        Make(effect, "Smoke", smoke =>
        {
            (smoke.Material, smoke.Color, smoke.Rate) = (new Material("Particles/Smoke"), Color.Hex("#2A2624").WithAlpha(0.6f), 22);
            (smoke.Life, smoke.Speed, smoke.Size, smoke.SizeOverLife) = (new Spread(1, 1.8f), new Spread(1, 2), new Spread(0.6f, 1.1f),
                Curve.Linear(0, 0.5f, 1, 1.7f));
            Around(smoke, bounds, bounds.Max.Y, upwards: true);
        });
    }

    private static void Bubble(VFXController effect)
    {
        // From the road up, as the shape leaves out the wheels.
        var shape = BoundsOf(effect);
        var bounds = new Bounds(shape.Min with { Y = 0 }, shape.Max);
        var bubble = new SceneObject("Bubble", effect.Object);
        bubble.Transform.LocalPosition = bounds.Center;
        // Just large enough for the lower corners of every car.
        bubble.Transform.LocalScale = bounds.Extents * new Vector3(1.66f, 1.79f, 1.44f);
        effect.Hull = bubble.Add<MeshRenderer>(ball =>
            (ball.Mesh, ball.Material, ball.Shadows) = (Shapes.Sphere(1, 40), new Material("Effects/Shield").Set("_Color", Theme.Info), Shadows.Off));
    }

    // The fist turns over the roof at first, and then flies ahead of the car.
    private static void Punch(Fist fist)
    {
        var bounds = BoundsOf(fist);
        var mesh = Assets.Load<Mesh>("Effects/Fist") ?? Shapes.Sphere(0.4f);
        (fist.pickupPhase, fist.motionPhase) = (Phase("Pickup", new Vector3(0, bounds.Max.Y + 0.55f, 0)),
            Phase("Motion", new Vector3(0, 0.62f, bounds.Max.Z + 0.75f)));
        fist.motionPhaseRenderer = fist.motionPhase.Get<MeshRenderer>()!;
        fist.pickupPhase.Add<Turntable>();
        fist.motionPhaseParticleSystem = new SceneObject("Wind", fist.motionPhase).Add<Particles>(static wind =>
        {
            (wind.Material, wind.Color, wind.InWorld, wind.Stretch) = (new Material("Particles/Additive"), Fire, false, 0.05f);
            (wind.Life, wind.Speed, wind.Size) = (new Spread(0.2f, 0.45f), new Spread(4, 8), new Spread(0.05f, 0.12f));
            (wind.Shape, wind.ShapeSize, wind.ShapeAngles, wind.ShapeAngle) = (EmitterShape.Cone, new Vector3(0.5f), new Vector3(0, 180, 0), 8);
        });
        fist.audioSource = fist.Object.Add<SoundSource>(static sound => (sound.Group, sound.Loop, sound.Spatial, sound.Volume) = ("Master/Sfx", true, 1, 0));

        SceneObject Phase(string name, Vector3 place)
        {
            var phase = new SceneObject(name, fist.Object) { Active = false };
            phase.Transform.LocalPosition = place;
            phase.Add<MeshRenderer>(shown =>
                (shown.Mesh, shown.Material, shown.Shadows) = (mesh, new Material("Effects/Energy").Set("_Color", Fire), Shadows.Off));
            return phase;
        }
    }

    // The car's own shape, a little larger.
    private static void Cover(VFXController effect, Material material, float size)
    {
        var cover = new SceneObject("Cover", effect.Object);
        cover.Transform.LocalScale = new Vector3(size);
        cover.Transform.LocalPosition = BoundsOf(effect).Center * (1 - size);
        effect.Hull = cover.Add<MeshRenderer>(shown =>
            (shown.Mesh, shown.Material, shown.Shadows, shown.ReceivesShadows) = (effect.Shape, material, Shadows.Off, false));
    }

    private static void Around(Particles particles, Bounds bounds, float height, bool upwards)
    {
        (particles.Shape, particles.ShapePosition) = (EmitterShape.Box, new Vector3(0, height, bounds.Center.Z));
        // Boxes throw along their own forward direction.
        particles.ShapeAngles = new Vector3(upwards ? -90 : 90, 0, 0);
        particles.ShapeSize = new Vector3(bounds.Extents.X * 2.1f, bounds.Extents.Z * 2, 0.1f);
    }

    private static Particles Make(VFXController effect, string name, Action<Particles> prepare) => new SceneObject(name, effect.Object).Add<Particles>(made =>
    {
        made.Material = new Material("Particles/Additive");
        made.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.15f, Color.White), new(0.6f, Color.White), new(1, Color.White.WithAlpha(0)));
        prepare(made);
    });
}

/// <summary>Turns for as long as it is shown.</summary>
public sealed class Turntable : Component
{
    private const float DegreesPerSecond = 140;

    protected override void OnFrame() => Transform.LocalRotation *= Maths.AxisAngle(Vector3.UnitY, DegreesPerSecond * Clock.FrameTime);
}

using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match.Props;

namespace Orvo.Places.Roads;

/// <summary>
/// What the wind carries through the picture and a fast car whirls up behind it: leaves and paper, flakes of dry earth in the desert, snow high up
/// in the mountains. Only the car that the player drives or watches whirls it up. Some of it lies around whatever can be hit.
/// </summary>
internal sealed class Litter : Component
{
    private const float BlownPerSecond = 12, SnowPerSecond = 34;
    private const float WhirledPerMetre = 0.9f;
    private const int Most = 120;

    /// <summary>How much lies around one thing.</summary>
    private const int Strewn = 26;
    /// <summary>How far from it, in metres.</summary>
    private const float Around = 2.2f;

    /// <summary>Kilometres an hour below which it stays on the ground.</summary>
    private const float Whirling = 45;

    public static readonly Color[] Leaves = [.. new[] { "#E58A3A", "#F2C052", "#B9C25A", "#D9603A", "#F3EFE4" }.Select(Color.Hex)];
    public static readonly Color[] Earth = [.. new[] { "#E8BC8A", "#B9683F", "#D89A66", "#A89A5E" }.Select(Color.Hex)];
    public static readonly Color[] Petals = [.. new[] { "#F9BBD3", "#F6DCE6", "#E58FB4" }.Select(Color.Hex)];

    public static readonly Color[] Confetti = [.. new[] { "#FF8A30", "#3BA0FF", "#F6F2E8", "#F2C230" }.Select(Color.Hex)];

    private static readonly Color[] Snow = [Color.White, Color.Hex("#E4EEF8")];

    private Particles flakes = null!, strewn = null!;
    private ParticleVelocityModifier blow = null!;
    private float blown;
    private float whirled;

    public Color[] Colors { get; set; } = Leaves;

    /// <summary>Rain holds it down until something is hit.</summary>
    public bool IsWet { get; set; }

    /// <summary>The height from which on it snows.</summary>
    public float SnowFrom { get; set; } = float.MaxValue;

    /// <summary>Whether the land lies above a place: nothing blows through a tunnel.</summary>
    public Func<Vector3, bool> IsCovered { get; set; } = static _ => false;

    /// <summary>What lies around a thing flies up when that is hit.</summary>
    public void LieAround(CollisionHandler thing)
    {
        thing.VelocityModifier = blow;
        thing.OnHighVelocity += Strew;
        thing.OnLowVelocity += Strew;

        // It appears only now: until it moves, nobody can tell it from the ground.
        void Strew()
        {
            for (var left = (int)(Strewn * Quality.Particles); left > 0; left--)
            {
                var (sin, cos) = MathF.SinCos(Draw.Float(0, MathF.Tau));
                var place = thing.Transform.Position + new Vector3(cos, 0, sin) * Draw.Float(0.2f, Around);
                strewn.Emit(place with { Y = place.Y + 0.08f }, Vector3.Zero, color: Pick(place));
            }
        }
    }

    protected override void OnWake()
    {
        flakes = Make("Litter", Most, new Spread(2, 4.5f), new Spread(0.035f, 0.08f));
        (flakes.Drag, flakes.Gravity, flakes.Force, flakes.ForceInWorld) = (0.6f, 0.05f, new Vector3(1.5f, 0.3f, 0.7f), true);
        strewn = Make("Strewn", 4 * Strewn, new Spread(1.8f, 3.6f), new Spread(0.1f, 0.22f));
        (strewn.Drag, strewn.Gravity) = (0.92f, 0.22f);
        blow = strewn.Object.Add<ParticleVelocityModifier>(blow =>
            (blow.ParticleSystem, blow.EffectStrength, blow.Lift) = (strewn, new Curve(new CurveKey(0, 0.7f), new CurveKey(5, 0)), 0.45f));

        Particles Make(string name, int most, Spread life, Spread size) => new SceneObject(name, Object).Add<Particles>(made =>
        {
            // Leaves are told by their shape; earth and snow are lumps.
            (made.Material, made.ReceivesShadows) = (new Material(Colors == Earth || SnowFrom == float.MinValue ? "Particles/Dirt" : "Particles/Leaf"), true);
            (made.Emits, made.Most, made.Life) = (false, most, life);
            (made.Size, made.Angle, made.Spin) = (size, new Spread(0, 360), new Spread(-260, 260));
            made.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.015f, Color.White), new(0.85f, Color.White), new(1, Color.White.WithAlpha(0)));
        });
    }

    protected override void OnFrame()
    {
        if (IsWet || Camera.Main is not { } camera || IsCovered(camera.Transform.Position)) return;
        var perSecond = camera.Transform.Position.Y > SnowFrom ? SnowPerSecond : BlownPerSecond;
        for (var left = Due(ref blown, perSecond); left > 0; left--) Blow(camera.Transform);
        if (Tarvo_SceneManager.Instance?.activePlayerVehicle.Alive() is not { } car || car.Speed < Whirling || !car.IsAnyWheelGrounded) return;
        for (var left = Due(ref whirled, car.Speed / 3.6f * WhirledPerMetre); left > 0; left--) Whirl(car);
    }

    /// <summary>How many fly up in this frame. However fast a car is thrown, there is only so much litter.</summary>
    private static int Due(ref float sum, float perSecond)
    {
        sum = float.MinNumber(sum + Clock.FrameTime * perSecond * Quality.Particles, Most);
        var whole = (int)sum;
        sum -= whole;
        return whole;
    }

    private void Blow(Transform eye)
    {
        var place = eye.Position + eye.Forward * Draw.Float(4, 24) + eye.Right * Draw.Float(-12, 12);
        Put(place with { Y = eye.Position.Y + Draw.Float(-1.2f, 3) }, new Vector3(Draw.Float(0.5f, 2.5f), Draw.Float(-0.3f, 0.4f), Draw.Float(-0.4f, 1.4f)));
    }

    private void Whirl(Tarvo_CarControllerV3 car)
    {
        var (body, side) = (car.Transform, Draw.Float(-1, 1));
        Put(body.Position - body.Forward * 2.2f + body.Right * side + Vector3.UnitY * 0.15f,
            car.RigidBody.Velocity * Draw.Float(0.5f, 0.85f) + body.Right * (side * 2) + Vector3.UnitY * Draw.Float(1, 3.5f));
    }

    private void Put(Vector3 place, Vector3 velocity) => flakes.Emit(place, velocity, color: Pick(place));

    private Color Pick(Vector3 place)
    {
        var colors = place.Y > SnowFrom ? Snow : Colors;
        return colors[Draw.Int(0, colors.Length)];
    }
}

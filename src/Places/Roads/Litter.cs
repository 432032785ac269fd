using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>
/// What the wind carries through the picture and a fast car whirls up behind it: leaves and paper, flakes of dry earth in the desert, snow high up
/// in the mountains.
/// </summary>
internal sealed class Litter : Component
{
    private const float BlownPerSecond = 12, SnowPerSecond = 34;
    private const float WhirledPerMetre = 0.9f;
    private const int Most = 120;

    /// <summary>Kilometres an hour below which it stays on the ground.</summary>
    private const float Whirling = 45;

    private static readonly Color[] Leaves = [.. new[] { "#E58A3A", "#F2C052", "#B9C25A", "#D9603A", "#F3EFE4" }.Select(Color.Hex)];
    private static readonly Color[] Earth = [.. new[] { "#E8BC8A", "#B9683F", "#D89A66", "#A89A5E" }.Select(Color.Hex)];

    private static readonly Color[] Snow = [Color.White, Color.Hex("#E4EEF8")];

    private Particles flakes = null!;
    private float blown;
    private float whirled;

    public bool IsDesert { get; set; }

    /// <summary>The height from which on it snows.</summary>
    public float SnowFrom { get; set; } = float.MaxValue;

    /// <summary>Whether the land lies above a place: nothing blows through a tunnel.</summary>
    public Func<Vector3, bool> IsCovered { get; set; } = static _ => false;

    protected override void OnWake() => flakes = new SceneObject("Litter", Object).Add<Particles>(static flakes =>
    {
        (flakes.Material, flakes.ReceivesShadows) = (new Material("Particles/Dirt"), true);
        (flakes.Emits, flakes.Most, flakes.Life, flakes.Size) = (false, Most, new Spread(2, 4.5f), new Spread(0.035f, 0.08f));
        (flakes.Angle, flakes.Spin, flakes.Drag, flakes.Gravity) = (new Spread(0, 360), new Spread(-260, 260), 0.6f, 0.05f);
        (flakes.Force, flakes.ForceInWorld) = (new Vector3(1.5f, 0.3f, 0.7f), true);
        flakes.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.015f, Color.White), new(0.85f, Color.White),
            new(1, Color.White.WithAlpha(0)));
    });

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera || IsCovered(camera.Transform.Position)) return;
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

    private void Put(Vector3 place, Vector3 velocity)
    {
        var colors = place.Y > SnowFrom ? Snow : IsDesert ? Earth : Leaves;
        flakes.Emit(place, velocity, color: colors[Draw.Int(0, colors.Length)]);
    }
}

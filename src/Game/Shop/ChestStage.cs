using Orvo.Contract;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;

namespace Orvo.Game.Shop;

/// <summary>A chest in its own light, far below the garage, with the camera that shows it.</summary>
internal sealed class ChestStage : Component
{
    // Degrees of the open lid, and metres.
    private const float Open = 108, FallHeight = 2.6f;

    private Chest chest = null!;
    private Light inside = null!;
    // How hard the chest shakes, and how far it has made room for a question: both 0 to 1.
    private float unrest, aside = 1;

    public Camera Camera { get; private set; } = null!;

    /// <summary>The chest makes room for a question at the right.</summary>
    public bool IsAside { get; set; } = true;

    public static ChestStage Create(ChestRarity rarity)
    {
        var made = new SceneObject("Chest stage").Add<ChestStage>();
        made.Transform.Position = new Vector3(0, -900, 0);
        made.chest = Chest.Create(rarity, made.Object);
        made.inside = made.Lamp(LightKind.Point, new Vector3(0, 1.1f, 0), Theme.Rarity((int)rarity), 0, 4);
        made.Lamp(LightKind.Spot, new Vector3(-2.4f, 3.6f, 3), Color.Hex("#FFF1DC"), 46, 9);
        made.Lamp(LightKind.Spot, new Vector3(2.6f, 2.2f, -2.4f), Color.Hex("#7FB4FF"), 60, 9);
        made.Camera = new SceneObject("Camera", made.Object).Add<Camera>(static camera =>
            (camera.Enabled, camera.Clear, camera.BackColor, camera.Near, camera.FieldOfView) = (false, ClearMode.Color, Color.Clear, 0.1f, 32));
        return made;
    }

    /// <summary>Lets the chest fall heavily to the ground.</summary>
    public void Fall() => Tween.Run(0.62f, t =>
    {
        chest.Transform.LocalPosition = new Vector3(0, FallHeight * (1 - Ease.OutBounce(t)), 0);
        // The lid jumps whenever the chest hits the ground.
        chest.Opening = 8 * MathF.Max(0, MathF.Sin(t * 3 * MathF.PI)) * (1 - t);
    }, this).InRealTime();

    /// <summary>Shakes the chest as if something wanted out: 0 is at rest, 1 the hardest.</summary>
    public void Stir(float strength)
    {
        unrest = strength;
        Shine(strength * 0.35f);
    }

    /// <param name="light">The colour of the best that is in it.</param>
    public Tween Unlock(Color light)
    {
        unrest = 0;
        inside.Color = light;
        return Tween.Run(0.55f, t =>
        {
            chest.Opening = Open * Ease.OutBack(t);
            Shine(0.35f + 0.65f * t);
        }, this).InRealTime();
    }

    protected override void OnFrame()
    {
        aside = Maths.MoveTowards(aside, IsAside ? 1 : 0, Clock.RealFrameTime / Theme.Calm);
        var shift = -Vector3.UnitX * (0.9f * Ease.InOutSine(aside));
        Camera.Transform.LocalPosition = new Vector3(0, 1.75f, 5.4f) + shift;
        Camera.Transform.LookAt(Transform.PointToWorld(new Vector3(0, 0.72f, 0) + shift));
        var time = (float)Clock.RealTime;
        var shake = unrest * 2.6f * MathF.Sin(time * 47);
        chest.Transform.LocalAngles = new Vector3(0, 24 + 9 * MathF.Sin(time * 0.7f) + shake, shake * 0.8f);
        if (unrest > 0) chest.Transform.LocalPosition = new Vector3(0, unrest * 0.05f * MathF.Abs(MathF.Sin(time * 19)), 0);
    }

    private Light Lamp(LightKind kind, Vector3 place, Color color, float strength, float range)
    {
        var lamp = new SceneObject("Lamp", Object).Add<Light>(light =>
            (light.Kind, light.Color, light.Strength, light.Range, light.Angle) = (kind, color, strength, range, 60));
        lamp.Transform.LocalPosition = place;
        if (kind == LightKind.Spot) lamp.Transform.LookAt(Transform.PointToWorld(new Vector3(0, 0.5f, 0)));
        return lamp;
    }

    private void Shine(float amount)
    {
        inside.Strength = amount * 26;
        chest.Shines = amount > 0;
    }
}

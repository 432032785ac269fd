/*
 * Builds a light and a burst of glare above its object when it wakes, and sets both off at each
 * call of Fire.
 */
using Orvo.Engine.Animation;

namespace Orvo.Game.World.Activities;

/// <summary>The flash of a camera on its mast: for a moment it lights the road.</summary>
public sealed class CameraFlash : Component
{
    private const float Seconds = 0.5f, Strength = 150, Range = 40;

    private Light lamp = null!;
    private Particles glare = null!;

    /// <summary>
    /// The strength falls from 150 to 0 within the first quarter of the tween, stays dark for the
    /// next, then repeats: at t = 0.125 it is 75, at 0.25 it is 0, at 0.5 it is 150 again.
    /// </summary>
    public void Fire()
    {
        lamp.Object.Active = true;
        glare.Emit(3);
        // Two flashes, one after the other.
        Tween.Run(Seconds, t => lamp.Strength = Strength * MathF.Max(0, 1 - 2 * (t * 2 % 1)), this).Then(() => lamp.Object.Active = false);
    }

    protected override void OnWake()
    {
        var head = new SceneObject("Flash", Object);
        head.Transform.LocalPosition = new Vector3(0, 3.6f, 0);
        glare = head.Add<Particles>(static light =>
        {
            (light.Emits, light.Material, light.Color) = (false, new Material("Particles/Additive"), Color.White);
            (light.Life, light.Speed, light.Size) = (new Spread(0.25f, 0.5f), new Spread(0, 0), new Spread(4, 9));
            light.ColorOverLife = new Gradient(new(0, Color.White), new(1, Color.White.WithAlpha(0)));
        });
        // The lamp has its own object, so that switching it off leaves the glare on the parent to
        // fade out.
        var shine = new SceneObject("Shine", head) { Active = false };
        lamp = shine.Add<Light>(static light => (light.Kind, light.Color, light.Range) = (LightKind.Point, Color.White, Range));
    }
}

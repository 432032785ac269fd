using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;

namespace Orvo.Places.Roads;

/// <summary>Fine rain before the lens and in the ears: the last of what has made the streets wet.</summary>
internal sealed class Drizzle : Component
{
    private const float DropsPerSecond = 170;
    private const float Fall = 9;

    /// <summary>No drop falls below a roof or a bridge that hangs less than so many metres over the lens.</summary>
    private const float Roof = 45;
    /// <summary>Seconds between two looks up.</summary>
    private const float BetweenLooks = 0.15f;
    private static readonly SoundParameter Covered = SoundParameter.Named("Covered");
    private Particles drops = null!;
    private SoundEmitter patter = null!;
    private float cover;
    private float due;
    private float nextLook;
    private bool isCovered;

    protected override void OnWake()
    {
        var rain = new SceneObject("Drizzle", Object);
        patter = rain.Add<SoundEmitter>(static patter => (patter.Event, patter.PlaysWhenShown) = ("event:/Ambience/Rain", true));
        drops = rain.Add<Particles>(static drops =>
        {
            drops.Material = new Material("Particles/Additive");
            (drops.Emits, drops.Most, drops.Life) = (false, 160, new Spread(0.5f, 0.9f));
            (drops.Size, drops.Stretch) = (new Spread(0.014f, 0.024f), 0.05f);
            drops.ColorOverLife = new Gradient(new(0, Color.White.WithAlpha(0)), new(0.2f, Color.White.WithAlpha(0.3f)), new(0.9f, Color.White.WithAlpha(0.2f)),
                new(1, Color.White.WithAlpha(0)));
        });
    }

    protected override void OnEnabled() => Tarvo_GroundMaterials.Instance.AreStreetsWet = true;

    protected override void OnDisabled() => Tarvo_GroundMaterials.Instance.AreStreetsWet = false;

    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera) return;
        var eye = camera.Transform;
        if ((nextLook -= Clock.FrameTime) < 0)
            (nextLook, isCovered) = (BetweenLooks, PhysicsWorld.Ray(eye.Position + Vector3.UnitY * Roof, -Vector3.UnitY, Roof - 0.5f, out _));
        cover = Maths.MoveTowards(cover, isCovered ? 1 : 0, 3 * Clock.FrameTime);
        patter.Set(Covered, cover);
        if (isCovered) return;
        for (due += Clock.FrameTime * DropsPerSecond * Quality.Particles; due >= 1; due--)
        {
            var place = eye.Position + eye.Forward * Draw.Float(2, 15) + eye.Right * Draw.Float(-8, 8) + Vector3.UnitY * Draw.Float(0, 5);
            drops.Emit(place, new Vector3(0.8f, -Fall, 0.3f), color: Color.Hex("#B8C8F0"));
        }
    }
}

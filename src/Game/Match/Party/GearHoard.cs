using Orvo.Engine.Animation;
using Orvo.Engine.Audio;
using Orvo.Game.Data;

namespace Orvo.Game.Match.Party;

/// <summary>The gears that a car has, in a ring that turns over its roof: everybody sees whom it pays to hunt.</summary>
public sealed class GearHoard : Component
{
    /// <summary>Metres by which names over the car are raised to make room for the ring.</summary>
    public const float Room = 0.45f;

    private const int Most = 10;
    private const float Radius = 0.8f, Size = 0.4f, Height = 0.35f, OwnSize = 0.55f;

    private static readonly Mesh?[] Rings = new Mesh?[Most + 1];

    private MeshRenderer ring = null!;
    private SoundSource sound = null!;
    private int count;
    private bool isOwn;

    private float RingSize => isOwn ? OwnSize : 1;

    /// <summary>Shows how many gears a car has; more than ten look like ten.</summary>
    /// <param name="roof">The car's height.</param>
    /// <param name="isOwn">
    /// The ring over the player's own car is small, so as not to hide the road. It makes no sound for a new gear, as he hears himself take it.
    /// </param>
    public static void Show(SceneObject car, float roof, int count, bool isOwn = false)
    {
        var hoard = car.Get<GearHoard>();
        if (hoard is null && count == 0) return;
        hoard ??= Build(car, roof, isOwn);
        if (hoard.count == count) return;
        if (count > hoard.count) hoard.Grow();
        // Gears that fall out of a car sound like those that the well throws out.
        else hoard.Play(OrvoSettings.Instance.wellHasFinishedOpening);
        hoard.count = count;
        hoard.ring.Object.Active = count > 0;
        if (count > 0) hoard.ring.Mesh = Rings[Math.Min(count, Most)] ??= MakeRing(Math.Min(count, Most));
    }

    /// <summary>Hides the ring, which would stand over the results.</summary>
    public static void Hide(SceneObject car) => car.Get<GearHoard>()?.ring.Object.Active = false;

    private static GearHoard Build(SceneObject car, float roof, bool isOwn)
    {
        var hoard = car.Add<GearHoard>();
        hoard.isOwn = isOwn;
        hoard.ring = PartyLooks.Show(car, "Gear", roof + Height, hoard.RingSize);
        hoard.sound = new SceneObject("Hoard's sound", car).Add<SoundSource>(static sound =>
            (sound.Group, sound.Spatial, sound.MinDistance, sound.MaxDistance) = ("Master/Sfx", 1, 8, 90));
        return hoard;
    }

    private void Grow()
    {
        Tween.StopAll(this);
        Tween.Run(0.4f, t => ring.Transform.LocalScale = new Vector3(RingSize + 0.25f * MathF.Sin(t * MathF.PI)), this);
        if (!isOwn) Play(Draw.Chance(0.5f) ? OrvoSettings.Instance.raisedGear1 : OrvoSettings.Instance.raisedGear2);
    }

    private void Play(string clip) => sound.Play(Sound.Clip(clip));

    private static Mesh? MakeRing(int count)
    {
        if (Assets.Load<Mesh>("Party/Gear") is not { } gear) return null;
        // The gears stand along the ring, a single one in its middle.
        return Mesh.Merge([.. Enumerable.Range(0, count).Select(i => (gear, Matrix4x4.CreateScale(Size)
            * Matrix4x4.CreateTranslation(0, 0, count == 1 ? 0 : Radius) * Matrix4x4.CreateRotationY(i * MathF.Tau / count)))]);
    }
}

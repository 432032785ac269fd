using Orvo.Engine.Animation;
using Orvo.Engine.Physics;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Seasonal;

/// <summary>A tree that grows out of the road and waits for a car. If none comes, it flashes and vanishes.</summary>
public sealed class ChristmasTree : SeasonalPickup
{
    private const int Looks = 3;
    private const float Reach = 1.4f, SecondsToGrow = 0.45f, SecondsOfCollect = 0.7f, InActiveFade = 0.5f;

    private MeshRenderer view = null!;
    private Particles sparks = null!;

    /// <summary>When the tree came up, by the room's clock.</summary>
    public double Since { get; set; }

    public static void Build(SceneObject thing)
    {
        thing.Add<SphereCollider>(static near => (near.Radius, near.IsTrigger, near.Center) = (Reach, true, Vector3.UnitY));
        thing.Add<ChristmasTree>();
    }

    /// <summary>Lets the tree whirl up in sparks when the player has taken it.</summary>
    public void PlayCollect()
    {
        Object.Get<SphereCollider>()!.Destroy();
        sparks.Emit(40);
        Tween.StopAll(view);
        SetViewActive(isFaded: false);
        Tween.Run(SecondsOfCollect, t =>
        {
            view.Transform.LocalScale = new Vector3((1 - t) * (1 + t));
            view.Transform.LocalPosition = new Vector3(0, 3 * t * t, 0);
            view.Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitY, 540 * t);
        }, view).Then(() => view.Object.Active = false);
    }

    /// <param name="isFaded">Whether the tree is half gone, as in one phase of its flashing.</param>
    public void SetViewActive(bool isFaded) => view.Presence = isFaded ? InActiveFade : 1;

    /// <summary>Flashes after some seconds, and then reports that the tree's time is over.</summary>
    public void Flash(float after, float duration, Action ended) => StartRoutine(End(after, duration, ended));

    protected override void OnWake()
    {
        base.OnWake();
        var shape = new SceneObject("Tree", Object);
        shape.Transform.LocalRotation = Maths.AxisAngle(Vector3.UnitY, Draw.Float(0, 360));
        view = SeasonLooks.Put(shape, $"ChristmasTree{Draw.Int(0, Looks)}");
        sparks = PartyLooks.Sparks(Object, Color.Hex("#FFD77A"));
        Tween.Run(SecondsToGrow, t => shape.Transform.LocalScale = new Vector3(t), view).With(Ease.OutBack);
    }

    private IEnumerator End(float after, float duration, Action ended)
    {
        yield return Wait.Seconds(after);
        yield return StartRoutine(Flasher.Flash(duration, SetViewActive));
        ended();
    }
}

using Orvo.Game.People.Looks;

namespace Orvo.Game.People.Bodies;

/// <summary>Turns the head of a standing avatar to what it looks at, whatever its body does meanwhile.</summary>
public sealed class Onlooker : Component
{
    /// <summary>How much of the way the head turns towards what it looks at, and the seconds that a full turn would take.</summary>
    private const float Share = 0.8f, Seconds = 0.5f;
    private const float SecondsBetweenLooks = 0.4f;

    private float sinceLook = SecondsBetweenLooks;
    private Transform? seen;

    public CharacterSkin Owner { get; set; } = null!;

    /// <summary>Chooses what the avatar looks at; null for nothing.</summary>
    public Func<Transform?> Find { get; set; } = static () => null;

    protected override void OnFrame()
    {
        if (Owner.Body is not { } body) return;
        if ((sinceLook += Clock.FrameTime) > SecondsBetweenLooks) (sinceLook, seen) = (0, Find());
        var (ik, head) = (body.FullBodyBipedIK, body.FullBodyBipedIK.Head);
        var looks = seen?.Object.Alive() is not null;
        // While the IK was off nothing turned the head, so it sets out from where the animation holds it.
        if (ik.Weight == 0) head.Weight = 0;
        // The head turns back before it goes on to something else.
        var turns = looks && (head.Target == seen || head.Weight == 0);
        if (turns) head.Target = seen;
        head.Weight = Maths.MoveTowards(head.Weight, turns ? Share : 0, Clock.FrameTime / Seconds);
        if (head.Target?.Object.Alive() is null) (head.Target, head.Weight) = (null, 0);
        ik.Weight = 1;
    }
}

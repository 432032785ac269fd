namespace Orvo.Engine.Animation;

/// <summary>The states of an animator and the ways between them; many animators share one plan.</summary>
public sealed class AnimatorPlan
{
    private readonly Dictionary<string, AnimatorState> states = [];

    /// <summary>The state in which an animator begins: the first one that was added.</summary>
    public AnimatorState? Start { get; private set; }

    public AnimatorPlan Add(AnimatorState state)
    {
        states[state.Name] = state;
        Start ??= state;
        return this;
    }

    public AnimatorState? Find(string name) => states.GetValueOrDefault(name);
}

/// <summary>What an animated thing does for a while.</summary>
public sealed class AnimatorState(string name, Motion motion)
{
    public string Name { get; } = name;
    public Motion Motion { get; } = motion;

    /// <summary>Groups states that mean the same to the game: "Dance".</summary>
    public string Tag { get; init; } = "";
    public float Speed { get; init; } = 1;

    /// <summary>How much faster or slower it is played, by the numbers that the game sets: a step fits the ground that passes below.</summary>
    public Func<Animator, float>? Pace { get; init; }

    /// <summary>A template that the figure holds in its hand while the state lasts.</summary>
    public string? Holds { get; init; }

    /// <summary>How often it is played before it ends by itself.</summary>
    public int Rounds { get; init; } = 1;

    /// <summary>The hands leave whatever they hold, and move as they are animated: see <see cref="BodyIk"/>.</summary>
    public bool FreesHands { get; init; }

    /// <summary>Ways out; the first that is open is taken.</summary>
    public StateExit[] Exits { get; init; } = [];

    /// <summary>Makes the behaviours that each animator attaches to this state.</summary>
    public Func<StateBehaviour>[] Behaviours { get; init; } = [];
}

/// <summary>A way to another state.</summary>
/// <param name="When">Opens the way; without it the end of the state does.</param>
/// <param name="Fade">Seconds in which one movement melts into the other.</param>
/// <param name="InStep">The next state goes on where this one is: a walk that becomes a run.</param>
public sealed record StateExit(string To, Func<Animator, bool>? When = null, float Fade = 0.2f, bool InStep = false);

/// <summary>
/// Behaviour that belongs to a state: told when the state begins, each frame, and when it ends. <see cref="OnWake"/> comes once before all of these.
/// </summary>
public abstract class StateBehaviour
{
    public virtual void OnWake(Animator animator) { }
    public virtual void OnEnter(Animator animator) { }
    public virtual void OnUpdate(Animator animator) { }
    public virtual void OnExit(Animator animator) { }
}

/// <summary>A clip, or a blend of movements by numbers that the game sets.</summary>
public abstract class Motion
{
    public static implicit operator Motion(Clip clip) => new Single(() => clip);

    /// <summary>A clip that is made when it is first played.</summary>
    public static Motion Made(Func<Clip> make) => new Single(make);

    /// <summary>Blends from one movement to the next by one number: each is alone where the number is at its own place.</summary>
    public static Motion Blend(string parameter, params (float At, Motion Motion)[] choices) => new Mixed(parameter, choices);

    /// <summary>Lists each clip that has a part in the movement, and how large that part is.</summary>
    internal abstract void Collect(Animator animator, float weight, List<(Clip Clip, float Weight)> into);

    private sealed class Single(Func<Clip> make) : Motion
    {
        private readonly Lazy<Clip> clip = new(make);

        internal override void Collect(Animator animator, float weight, List<(Clip Clip, float Weight)> into) => into.Add((clip.Value, weight));
    }

    private sealed class Mixed(string parameter, (float At, Motion Motion)[] choices) : Motion
    {
        private const float Least = 0.001f;
        private readonly int id = Animator.Id(parameter);

        internal override void Collect(Animator animator, float weight, List<(Clip Clip, float Weight)> into)
        {
            var at = animator.GetFloat(id);
            Span<float> shares = stackalloc float[choices.Length];
            var sum = 0f;
            for (var i = 0; i < shares.Length; i++) sum += shares[i] = Share(i, at);
            for (var i = 0; i < shares.Length; i++)
                if (shares[i] > Least * sum) choices[i].Motion.Collect(animator, weight * shares[i] / sum, into);
        }

        // A choice counts fully at its own place and no longer at any other's.
        private float Share(int i, float at)
        {
            var share = 1f;
            for (var j = 0; j < choices.Length; j++)
            {
                var gap = choices[j].At - choices[i].At;
                if (gap != 0) share = Math.Min(share, 1 - (at - choices[i].At) / gap);
            }
            return Math.Max(share, 0);
        }
    }
}

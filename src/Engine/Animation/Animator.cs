using Orvo.Engine.Graphics;

namespace Orvo.Engine.Animation;

/// <summary>
/// Moves the objects below its own through the states of a plan. The game sets numbers and switches; the plan decides what they do.
/// </summary>
public sealed class Animator : Component
{
    private const float QuickFade = 0.12f;
    private static readonly Dictionary<string, int> Ids = [];

    private readonly Dictionary<int, Parameter> parameters = [];
    private readonly Dictionary<AnimatorState, StateBehaviour[]> behaviours = [];
    private readonly List<(Clip Clip, float Weight)> parts = [];
    private PoseMixer? mixer;
    private AnimatorPlan? plan;
    private AnimatorState? state;
    /// <summary>How much of the pose is the present state's; the rest is left of what was before.</summary>
    private float fade = 1;
    private float fadeTime;
    /// <summary>The frame in which the objects were posed last.</summary>
    private long posedIn = -1;

    /// <summary>A state begins.</summary>
    public event Action<AnimatorState>? Entered;
    /// <summary>A state ends. This is told before the next one begins.</summary>
    public event Action<AnimatorState>? Exited;

    /// <summary>A clip passes one of its events: the event's name, and the share that the clip has in the movement.</summary>
    public event Action<string, float>? ClipEvent;

    public AnimatorPlan? Plan
    {
        get => plan;
        set
        {
            if (plan == value) return;
            plan = value;
            behaviours.Clear();
            Rebind();
            Enter(value?.Start, 0);
        }
    }

    public AnimatorState? State => state;

    /// <summary>How far the state is, in its own lengths: 2.5 is the middle of the third round.</summary>
    public float NormalizedTime { get; private set; }

    /// <summary>Seconds that one round of the state's movement takes at normal speed.</summary>
    public float StateLength { get; private set; }
    public float Speed { get; set; } = 1;

    /// <summary>Whether the objects were posed in this frame. If not, what others have added to the last pose is still in it, and must not be added again.</summary>
    public bool IsPosed => posedIn == Clock.Frame;

    /// <summary>While none of these is seen, time goes on and nothing is moved. An empty list stands for something that is always seen.</summary>
    public IReadOnlyList<MeshRenderer> Shows { get; set; } = [];

    /// <summary>A number that stands for a name and is quicker to use again and again.</summary>
    public static int Id(string name)
    {
        lock (Ids)
        {
            if (!Ids.TryGetValue(name, out var id)) Ids[name] = id = Ids.Count;
            return id;
        }
    }

    public float GetFloat(int id) => parameters.TryGetValue(id, out var found) ? found.Value : 0;
    public float GetFloat(string name) => GetFloat(Id(name));
    public bool GetBool(int id) => GetFloat(id) != 0;
    public bool GetBool(string name) => GetFloat(Id(name)) != 0;

    public void SetFloat(int id, float value) => parameters[id] = new Parameter(value, 0);
    public void SetFloat(string name, float value) => SetFloat(Id(name), value);
    public void SetBool(int id, bool value) => SetFloat(id, value ? 1 : 0);
    public void SetBool(string name, bool value) => SetBool(Id(name), value);

    /// <summary>Moves a number smoothly towards a value, in about the given seconds. Call it every frame.</summary>
    public void SetFloat(int id, float value, float seconds)
    {
        var now = parameters.GetValueOrDefault(id);
        var speed = now.Speed;
        parameters[id] = new Parameter(Maths.SmoothDamp(now.Value, value, ref speed, seconds), speed);
    }

    /// <summary>Goes to a state, and to its beginning if it runs already. False when the plan has none of this name.</summary>
    /// <param name="atOnce">Nothing of the movement before is left.</param>
    public bool Play(string name, bool atOnce = false)
    {
        if (plan?.Find(name) is not { } next)
        {
            Log.Warn($"{Object}: the animator has no state \"{name}\".");
            return false;
        }
        Enter(next, atOnce ? 0 : QuickFade);
        return true;
    }

    /// <summary>Looks for the objects anew, after others have taken their place.</summary>
    public void Rebind() => mixer = null;

    /// <summary>Lays one moment of a state on the objects, for pictures of things that do not move.</summary>
    public void Show(string name, float normalizedTime)
    {
        if (plan?.Find(name) is not { } shown) throw new ArgumentException($"The plan has no state \"{name}\".", nameof(name));
        Enter(shown, 0, normalizedTime);
        Pose();
    }

    protected override void OnEnabled()
    {
        // The object may be shown when its turn in this frame has passed, and would then be drawn without a pose.
        if (state is null || mixer is not null) return;
        Collect();
        Pose();
    }

    protected override void OnFrame()
    {
        if (state is null) return;
        Collect();
        var before = NormalizedTime;
        NormalizedTime += StateLength > 0 ? Clock.FrameTime * Speed * state.Speed * (state.Pace?.Invoke(this) ?? 1) / StateLength : 0;
        TellEvents(before, NormalizedTime);
        var current = state;
        foreach (var behaviour in BehavioursOf(current)) behaviour.OnUpdate(this);
        if (state == current) TakeExit(current);
        if (fade < 1) fade = Math.Min(1, fade + Clock.FrameTime / fadeTime);
        // While nobody sees the object its pose can wait. The first pose cannot, since the first picture needs it.
        if (mixer is not null && !IsWatched()) return;
        if (state != current) Collect();
        Pose();
    }

    private bool IsWatched()
    {
        if (Shows.Count == 0) return true;
        foreach (var renderer in Shows)
            if (renderer.IsSeen) return true;
        return false;
    }

    private void Collect()
    {
        parts.Clear();
        state!.Motion.Collect(this, 1, parts);
        StateLength = 0;
        foreach (var (clip, weight) in parts) StateLength += clip.Length * weight;
    }

    private void Pose()
    {
        mixer ??= new PoseMixer(Transform);
        mixer.Clear();
        foreach (var (clip, weight) in parts) mixer.Add(clip, Phase(clip, NormalizedTime) * clip.Length, weight);
        mixer.Apply(Maths.Smooth(fade));
        posedIn = Clock.Frame;
    }

    private static float Phase(Clip clip, float time) => clip.Loops ? time - MathF.Floor(time) : Math.Min(time, 1);

    private void TellEvents(float from, float to)
    {
        if (ClipEvent is null) return;
        foreach (var (clip, weight) in parts)
        {
            foreach (var (time, name) in clip.Events)
            {
                var at = time / clip.Length;
                if (clip.Loops) at += MathF.Ceiling(from - at);
                if (at >= from && at < to) ClipEvent?.Invoke(name, weight);
            }
        }
    }

    private void TakeExit(AnimatorState from)
    {
        foreach (var exit in from.Exits)
        {
            // A way without a condition opens early enough for its fade to be over when the state ends.
            if (exit.When is { } isOpen ? !isOpen(this) : NormalizedTime < from.Rounds - exit.Fade / Math.Max(StateLength, exit.Fade)) continue;
            var time = exit.InStep ? NormalizedTime : 0;
            if (plan!.Find(exit.To) is { } next) Enter(next, exit.Fade, time);
            else Log.Warn($"{Object}: the way from \"{from.Name}\" leads to \"{exit.To}\", which does not exist.");
            return;
        }
    }

    private void Enter(AnimatorState? next, float seconds, float time = 0)
    {
        if (state is { } last)
        {
            foreach (var behaviour in BehavioursOf(last)) behaviour.OnExit(this);
            Exited?.Invoke(last);
        }
        if (seconds > 0 && mixer is not null)
        {
            mixer.Remember();
            (fade, fadeTime) = (0, seconds);
        }
        else
        {
            fade = 1;
        }
        state = next;
        NormalizedTime = time;
        if (next is null) return;
        Collect();
        Entered?.Invoke(next);
        foreach (var behaviour in BehavioursOf(next)) behaviour.OnEnter(this);
    }

    private StateBehaviour[] BehavioursOf(AnimatorState of)
    {
        if (behaviours.TryGetValue(of, out var known)) return known;
        behaviours[of] = known = [.. of.Behaviours.Select(static make => make())];
        foreach (var behaviour in known) behaviour.OnWake(this);
        return known;
    }

    private readonly record struct Parameter(float Value, float Speed);
}

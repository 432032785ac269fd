using Orvo.Engine.Physics;

namespace Orvo.Engine;

/// <summary>
/// A piece of behaviour on a scene object. Override what is needed; only overridden methods are ever called.
/// </summary>
public abstract class Component : IMortal
{
    private bool enabled = true;
    private bool running;
    /// <summary>Whether OnWake was called.</summary>
    private bool woken;
    /// <summary>Whether OnWake is at work just now.</summary>
    private bool waking;
    private RoutineList? routines;
    private CancellationTokenSource? destroyed;
    private List<Action>? whenShown;

    protected Component() => Overrides = ComponentKind.Of(GetType());

    public SceneObject Object { get; private set; } = null!;
    public Transform Transform => Object.Transform;
    public bool IsDestroyed { get; private set; }

    /// <summary>The component's own switch; it works only while its object is shown as well.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (Object is not null) ActiveChanged();
        }
    }

    /// <summary>Whether the component gets its frames: switched on, on a shown object, not destroyed.</summary>
    public bool Running => running;

    /// <summary>Cancelled when the component ends.</summary>
    public CancellationToken Destroyed
    {
        get
        {
            if (IsDestroyed) return new CancellationToken(canceled: true);
            return (destroyed ??= new CancellationTokenSource()).Token;
        }
    }

    internal ComponentKind Overrides { get; }
    internal bool Started { get; set; }

    protected virtual void OnWake() { }
    protected virtual void OnEnabled() { }
    protected virtual void OnStart() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }

    /// <summary>
    /// Called when the cameras stand where this frame's picture is taken from, for signs that follow a thing on the screen. A new component gets it
    /// even before <see cref="OnStart"/>.
    /// </summary>
    protected virtual void OnViewFrame() { }
    protected virtual void OnPhysicsStep() { }
    protected virtual void OnDisabled() { }
    protected virtual void OnDestroyed() { }

    /// <summary>The object's body, or its collider without a body, began to touch another collider. Told once for each pair, after the step.</summary>
    protected virtual void OnContact(in Contact contact) { }

    /// <summary>The two colliders no longer touch, or one of them is gone.</summary>
    protected virtual void OnContactEnd(Collider own, Collider other) { }

    /// <summary>A collider got into a trigger. Both sides are told, each on the collider's object and on that of its body.</summary>
    protected virtual void OnTriggerEnter(Collider other) { }
    protected virtual void OnTriggerStay(Collider other) { }

    /// <summary>The collider has left the trigger. Nobody is told when the trigger was hidden or is gone.</summary>
    protected virtual void OnTriggerExit(Collider other) { }

    /// <summary>
    /// Runs an iterator piece by piece. The first piece runs now; the routine ends with this component, or when its object is hidden.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        if (IsDestroyed || !Object.ActiveInTree)
            throw new InvalidOperationException($"{GetType().Name} on {Object} is hidden or destroyed and cannot start a routine.");
        return (routines ??= new RoutineList(this)).Start(steps);
    }

    public void StopRoutines() => routines?.StopAll();

    /// <summary>Calls something later, in game time, unless the component has ended by then; unlike a routine also while its object is hidden.</summary>
    public IDisposable After(float seconds, Action action) => Loop.Delay(seconds, action, this);

    /// <summary>Takes the component off its object, which stays.</summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        Enabled = false;
        Detach();
        Object.Forget(this);
    }

    /// <summary>Calls this each time the component begins to work, and now if it already does. A method that is given twice is still called once.</summary>
    internal void CallWhenShown(Action call)
    {
        whenShown ??= [];
        if (whenShown.Contains(call)) return;
        whenShown.Add(call);
        if (running && !waking) Guard(call);
    }

    internal void Attach(SceneObject owner)
    {
        Object = owner;
        ActiveChanged();
    }

    internal void ActiveChanged()
    {
        // What the component switches while it wakes takes effect when it is awake.
        if (waking) return;
        var now = enabled && Object.ActiveInTree && !IsDestroyed;
        // A component added switched off still wakes with its object.
        if (!woken && Object.ActiveInTree && !IsDestroyed)
        {
            woken = true;
            // While it wakes, Running says already whether it will work afterwards.
            running = now;
            waking = true;
            Guard(OnWake);
            waking = false;
            now = enabled && Object.ActiveInTree && !IsDestroyed;
            running = false;
            if (!Object.ActiveInTree) routines?.StopAll();
        }
        if (now == running) return;
        running = now;
        if (now)
        {
            Loop.Enlist(this);
            Guard(OnEnabled);
            for (var i = 0; running && i < whenShown?.Count; i++) Guard(whenShown[i]);
        }
        else
        {
            Loop.Dismiss(this);
            Guard(OnDisabled);
            if (!Object.ActiveInTree || IsDestroyed) routines?.StopAll();
        }
    }

    internal void Detach()
    {
        if (IsDestroyed) return;
        enabled = false;
        ActiveChanged();
        IsDestroyed = true;
        routines?.StopAll();
        if (destroyed is not null) Guard(destroyed.Cancel);
        if (woken) Guard(OnDestroyed);
    }

    internal void CallStart() => OnStart();
    internal void CallFrame() => OnFrame();
    internal void CallLateFrame() => OnLateFrame();
    internal void CallViewFrame() => OnViewFrame();
    internal void CallPhysicsStep() => OnPhysicsStep();
    internal void CallContact(in Contact contact) => OnContact(contact);
    internal void CallContactEnd(Collider own, Collider other) => OnContactEnd(own, other);
    internal void CallTriggerEnter(Collider other) => OnTriggerEnter(other);
    internal void CallTriggerStay(Collider other) => OnTriggerStay(other);
    internal void CallTriggerExit(Collider other) => OnTriggerExit(other);

    // A fault in one component is logged and does not keep the others from their turn.
    private void Guard(Action call)
    {
        try
        {
            call();
        }
        catch (Exception fault)
        {
            Log.Fault(fault, this);
        }
    }
}

[Flags]
internal enum Duties
{
    None = 0,
    Start = 1,
    Frame = 2,
    LateFrame = 4,
    PhysicsStep = 8,
    Contact = 16,
    TriggerEnter = 32,
    TriggerStay = 64,
    TriggerExit = 128,
    ContactEnd = 256,
    ViewFrame = 512,
}

/// <summary>Which of its methods a component class overrides, found once for each class.</summary>
internal sealed class ComponentKind
{
    private static readonly System.Collections.Concurrent.ConcurrentDictionary<Type, ComponentKind> Known = new();

    private static readonly (string Method, Duties Duty)[] Methods =
    [
        ("OnStart", Duties.Start), ("OnFrame", Duties.Frame), ("OnLateFrame", Duties.LateFrame), ("OnViewFrame", Duties.ViewFrame),
        ("OnPhysicsStep", Duties.PhysicsStep), ("OnContact", Duties.Contact), ("OnContactEnd", Duties.ContactEnd),
        ("OnTriggerEnter", Duties.TriggerEnter), ("OnTriggerStay", Duties.TriggerStay), ("OnTriggerExit", Duties.TriggerExit),
    ];

    private ComponentKind(Type type)
    {
        const System.Reflection.BindingFlags Own =
            System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Public;
        var names = type.GetMethods(Own)
            .Where(static m => m.DeclaringType != typeof(Component) && m.GetBaseDefinition().DeclaringType == typeof(Component))
            .Select(static m => m.Name)
            .ToHashSet();
        foreach (var (name, duty) in Methods)
            if (names.Contains(name)) Duties |= duty;
    }

    public Duties Duties { get; }

    public bool Has(Duties duty) => (Duties & duty) != 0;

    public static ComponentKind Of(Type type) => Known.GetOrAdd(type, static t => new ComponentKind(t));
}

namespace Orvo.Engine.Input;

/// <summary>One way to work an action: a key, a button, an axis, or several of them that make an axis or a direction.</summary>
public abstract record Binding
{
    public static implicit operator Binding(Key key) => new KeyBinding(key);
    public static implicit operator Binding(PadButton button) => new PadBinding(button);
    public static implicit operator Binding(PadAxis axis) => new AxisBinding(axis);

    /// <summary>Two keys that pull an axis to -1 and 1.</summary>
    public static Binding Pair(Binding negative, Binding positive) => new PairBinding(negative, positive);

    public static Binding Stick(PadAxis x, PadAxis y) => new VectorBinding(x, y);
    public static Binding Directions(Binding left, Binding right, Binding down, Binding up) => new VectorBinding(Pair(left, right), Pair(down, up));

    public abstract DeviceKind Device { get; }

    /// <summary>What the player touches to work it: values of Key, PadButton and PadAxis.</summary>
    public abstract IEnumerable<Enum> Controls { get; }
    public virtual float Value => IsHeld ? 1 : 0;
    public virtual Vector2 Direction => new(Value, 0);
    public virtual bool IsHeld => MathF.Abs(Value) >= 0.5f;

    /// <summary>How often it went down since the last frame. Null for what only has a value, such as an axis.</summary>
    public virtual int? Presses => null;

    private sealed record KeyBinding(Key Key) : Binding
    {
        public override DeviceKind Device => DeviceKind.Keyboard;
        public override IEnumerable<Enum> Controls => [Key];
        public override bool IsHeld => Devices.Steers(Key);
        public override int? Presses => IsHeld ? Devices.Presses(Key) : 0;
    }

    private sealed record PadBinding(PadButton Button) : Binding
    {
        public override DeviceKind Device => DeviceKind.Gamepad;
        public override IEnumerable<Enum> Controls => [Button];
        public override bool IsHeld => Devices.Steers(Button);
        public override int? Presses => IsHeld ? Devices.Presses(Button) : 0;
    }

    private sealed record AxisBinding(PadAxis Axis) : Binding
    {
        private const float DeadZone = 0.12f;

        public override DeviceKind Device => DeviceKind.Gamepad;
        public override IEnumerable<Enum> Controls => [Axis];

        public override float Value
        {
            get
            {
                var value = Devices.Axis(Axis);
                var size = MathF.Abs(value);
                return size <= DeadZone ? 0 : MathF.CopySign((size - DeadZone) / (1 - DeadZone), value);
            }
        }
    }

    private sealed record PairBinding(Binding Negative, Binding Positive) : Binding
    {
        public override DeviceKind Device => Negative.Device;
        public override IEnumerable<Enum> Controls => [.. Negative.Controls, .. Positive.Controls];
        public override float Value => Positive.Value - Negative.Value;
    }

    private sealed record VectorBinding(Binding X, Binding Y) : Binding
    {
        public override DeviceKind Device => X.Device;
        public override IEnumerable<Enum> Controls => [.. X.Controls, .. Y.Controls];
        public override float Value => Direction.Length();
        public override Vector2 Direction
        {
            get
            {
                var way = new Vector2(X.Value, Y.Value);
                return way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
            }
        }
    }
}

/// <summary>Something the player can do, whatever device it comes from.</summary>
public sealed class InputAction
{
    private readonly ActionMap map;
    private bool held;
    private bool heldBefore;
    private int presses;
    private long frame = -1;

    internal InputAction(ActionMap map, string name, Binding[] bindings)
    {
        this.map = map;
        Name = name;
        Bindings = [.. bindings];
    }

    public string Name { get; }
    public List<Binding> Bindings { get; }

    /// <summary>While set, the keys and buttons that it shares with other actions of its map work this one alone.</summary>
    public bool GoesFirst { get; set; }

    /// <summary>The device that works the action now, or worked it last.</summary>
    public DeviceKind Device { get; private set; }

    public bool IsHeld => Look() && held;
    public bool WasPressed => Presses > 0;

    /// <summary>How often it was pressed since the last frame; more than once where frames are slow.</summary>
    public int Presses => Look() ? presses : 0;
    public bool WasReleased => Look() && !held && heldBefore;

    /// <summary>The strongest of its bindings: -1 to 1, or 0 to 1 for buttons.</summary>
    public float Value
    {
        get
        {
            Look();
            return map.IsOn && Strongest() is { } binding ? binding.Value : 0;
        }
    }

    public Vector2 Direction
    {
        get
        {
            Look();
            return map.IsOn && Strongest() is { } binding ? binding.Direction : Vector2.Zero;
        }
    }

    // Read once a frame, so that "pressed now" is the same for everyone who asks. Always true: properties can look and answer in one expression.
    internal bool Look()
    {
        if (frame == Clock.Frame) return true;
        heldBefore = held;
        frame = Clock.Frame;
        held = false;
        presses = 0;
        var began = false;
        if (!map.IsOn) return true;
        foreach (var binding in Bindings)
        {
            if (!binding.IsHeld || map.IsTaken(binding, this)) continue;
            held = true;
            presses += binding.Presses ?? 0;
            began |= binding.Presses is null;
            Device = binding.Device;
        }
        // An axis is pressed when it begins to be held. Keys count their presses themselves: one that was down before the map came on has none.
        if (began && !heldBefore) presses = Math.Max(1, presses);
        return true;
    }

    internal void Forget()
    {
        held = heldBefore = false;
        presses = 0;
        frame = -1;
    }

    private Binding? Strongest()
    {
        Binding? found = null;
        var best = 0.001f;
        foreach (var binding in Bindings)
        {
            var size = MathF.Abs(binding.Value);
            if (size <= best) continue;
            best = size;
            found = binding;
        }
        if (found is not null) Device = found.Device;
        return found;
    }
}

/// <summary>Actions that are useful together and are switched on and off together.</summary>
public sealed class ActionMap
{
    private readonly Dictionary<string, InputAction> actions = [];

    public ActionMap(string name)
    {
        Name = name;
        // Makes the devices join the loop before this map, so that it reads them as they are in the same frame.
        _ = Devices.Last;
        Loop.Add(Phase.Begin, Look);
        Loop.Restarted += Forget;
    }

    public string Name { get; }
    public bool IsOn { get; set; } = true;

    public InputAction Add(string name, params Binding[] bindings) => actions[name] = new InputAction(this, name, bindings);

    internal bool IsTaken(Binding binding, InputAction asking)
    {
        foreach (var action in actions.Values)
            if (action.GoesFirst && action != asking && action.Bindings.Contains(binding)) return true;
        return false;
    }

    private void Look()
    {
        foreach (var action in actions.Values) action.Look();
    }

    private void Forget()
    {
        foreach (var action in actions.Values) action.Forget();
    }
}

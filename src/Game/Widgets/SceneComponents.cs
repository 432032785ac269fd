using Orvo.Engine.Input;

namespace Orvo.Game.Widgets;

/// <summary>Keeps its object when the scene changes.</summary>
public class DontDestroyObject : Component
{
    protected override void OnWake() => Object.Survive();
}

/// <summary>Keeps an object from turning about some axes of the world.</summary>
public class WorldLockRotation : Component
{
    private Vector3 _originalRotation;

    [Flags]
    public enum Axis
    {
        X = 1,
        Y = 2,
        Z = 4,
    }

    public Axis Locked { get; set; }

    protected override void OnStart() => _originalRotation = Transform.Angles;

    protected override void OnFrame()
    {
        var now = Transform.Angles;
        Transform.Angles = new Vector3(
            Locked.HasFlag(Axis.X) ? _originalRotation.X : now.X,
            Locked.HasFlag(Axis.Y) ? _originalRotation.Y : now.Y,
            Locked.HasFlag(Axis.Z) ? _originalRotation.Z : now.Z);
    }
}

/// <summary>A light that is on while either of two things wants it.</summary>
public class CombinedLight : Component
{
    private bool _firstParameter;
    private bool _secondParameter;

    public void SetActive(bool value, int index)
    {
        if (index == 0) _firstParameter = value;
        else _secondParameter = value;
        Object.Active = _firstParameter || _secondParameter;
    }
}

/// <summary>Hides its object some time after it was shown.</summary>
public class DurationDeactivate : Component
{
    private IDisposable? end;

    /// <summary>Seconds.</summary>
    public float Duration { get; set; }

    public void Hide() => Object.Active = false;

    protected override void OnEnabled() => end = After(Duration, Hide);
    protected override void OnDisabled() => end?.Dispose();
}

/// <summary>How far a scene is seen, in place of the usual distances.</summary>
public class CustomRenderDistances : Component
{
    public float MinClipDistance { get; set; } = 300;
    public float MaxClipDistance { get; set; } = 1000;
}

/// <summary>Now and then another picture greets the player.</summary>
public class FunScreenSaver : Component
{
    private const string ChanceKey = "FunScreenSaverChance";

    public SceneObject Fun { get; set; } = null!;
    public SceneObject Main { get; set; } = null!;
    public Component? Music { get; set; }

    protected override void OnStart()
    {
        if (!Draw.Chance(Store.Main.GetFloat(ChanceKey))) return;
        Fun.Active = true;
        Main.Active = false;
        if (Music is not null) Music.Enabled = false;
    }
}

/// <summary>Something that moves a little when the player does.</summary>
public class ParallaxLayer
{
    public Transform? Target { get; set; }

    /// <summary>How far it may go from its place.</summary>
    public Vector2 Limit { get; set; } = new(30, 30);
    public Vector2 Force { get; set; } = new(0.1f, 0.1f);
    public Vector2 Direction { get; set; } = new(0.45f, 0.15f);

    /// <summary>How far it is from its place now.</summary>
    internal Vector2 Moved { get; set; }
}

/// <summary>Gives a flat menu depth: its layers follow the mouse by different lengths.</summary>
public class NewParallaxis : Component
{
    public List<ParallaxLayer> Layers { get; set; } = [];
    public float MouseSensitivity { get; set; } = 1;

    protected override void OnFrame()
    {
        var move = -Devices.PointerMove * MouseSensitivity;
        if (move == Vector2.Zero) return;
        foreach (var layer in Layers)
        {
            if (layer.Target is not { } target) continue;
            var moved = Vector2.Clamp(layer.Moved + layer.Direction * Vector2.Dot(move, layer.Force * layer.Limit), -layer.Limit, layer.Limit);
            target.Position += new Vector3(moved - layer.Moved, 0);
            layer.Moved = moved;
        }
    }
}

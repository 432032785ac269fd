using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;

namespace Orvo.Game.Car.Driving;

/// <summary>Knows whether the player has his eyes on the road. Widgets that he need not read grow faint meanwhile.</summary>
public sealed class EyesOnRoad : Component
{
    private const float SecondsOfChange = 0.35f;

    private static EyesOnRoad? instance;

    private readonly Gaze gaze = new();
    private float share;

    public static bool Are => instance is { gaze.IsOnRoad: true };

    /// <summary>How faint those widgets are: 0 as usual, 1 while the player watches the road.</summary>
    public static float Share => instance?.share ?? 0;

    /// <summary>The player turns to the buttons, by mouse, keys or gamepad.</summary>
    public static void LookAway() => instance?.gaze.LookAway();

    protected override void OnWake() => instance = this;

    protected override void OnFrame()
    {
        // A passenger has time to read.
        var car = Tarvo_SceneManager.Instance.activePlayerVehicle.Alive();
        gaze.Follow(car is not null && Current<IDrivingMatch>.It?.IsDriver(car) != false ? car.Speed : 0, Clock.FrameTime);
        share = Maths.MoveTowards(share, gaze.IsOnRoad ? 1 : 0, Clock.RealFrameTime / SecondsOfChange);
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }
}

/// <summary>Tells by the car's speed whether its driver watches the road. A jolt or a slow roll does not make the answer flicker.</summary>
internal sealed class Gaze
{
    /// <summary>Kilometres an hour from which the driver watches the road.</summary>
    private const float Drives = 25;
    /// <summary>Kilometres an hour below which he no longer does. In between nothing changes.</summary>
    private const float Stands = 10;

    private const float SecondsToSettle = 1.2f, SecondsToStop = 0.4f, SecondsOfLook = 2.5f;

    // Seconds since the speed began to ask for the other answer, and seconds that the player still looks at the buttons.
    private float changing, looking;

    public bool IsOnRoad { get; private set; }

    public void LookAway() => (IsOnRoad, changing, looking) = (false, 0, SecondsOfLook);

    public void Follow(float speed, float seconds)
    {
        looking -= seconds;
        var changes = IsOnRoad ? speed < Stands : speed > Drives && looking <= 0;
        changing = changes ? changing + seconds : 0;
        if (changing >= (IsOnRoad ? SecondsToStop : SecondsToSettle)) (IsOnRoad, changing) = (!IsOnRoad, 0);
    }
}

/// <summary>Makes a widget faint and smaller while the player has his eyes on the road; the mouse over it brings it back.</summary>
public sealed class Quiet : Component, IHoverable
{
    private Group group = null!;
    private float shown;
    private bool isUnderMouse;

    public float Alpha { get; set; }
    public float Scale { get; set; }

    protected override void OnWake()
    {
        // Others fade the object by its first group, so this one is a second.
        Object.GetOrAdd<Group>();
        group = Object.Add<Group>();
    }

    protected override void OnLateFrame()
    {
        if (isUnderMouse && Devices.PointerMove != Vector2.Zero) EyesOnRoad.LookAway();
        if (shown == EyesOnRoad.Share) return;
        shown = EyesOnRoad.Share;
        group.Alpha = Maths.Lerp(1, Alpha, shown);
        Transform.LocalScale = new Vector3(new Vector2(Maths.Lerp(1, Scale, shown)), 1);
    }

    protected override void OnDisabled() => isUnderMouse = false;

    void IHoverable.Enter(Pointer pointer) => isUnderMouse = true;
    void IHoverable.Leave(Pointer pointer) => isUnderMouse = false;
}

public static class Quieting
{
    /// <summary>Makes a widget faint and smaller while the player watches the road. At alpha 0 it disappears for that time.</summary>
    public static T QuietOnRoad<T>(this T widget, float alpha = 0, float scale = 1) where T : Component =>
        widget.And<T, Quiet>(quiet => (quiet.Alpha, quiet.Scale) = (alpha, scale));
}

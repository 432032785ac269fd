using Orvo.Game.Base;
using Orvo.Game.Match;

namespace Orvo.Game.World.Machines;

/// <summary>Slides between where it was put and a second place: a lift, a gate, a ramp that folds up.</summary>
public sealed class Lerper : ActivatableMovable
{
    /// <summary>How much faster it moves to catch up, after it was switched on again or the player was away.</summary>
    private const float Haste = 3;

    private TRS start = new(), end = new();
    // How much of the time for one way has passed, and how much is wanted: 0 at the first place, 1 at the second.
    private float progress, goal;
    private bool isPlaced;

    public enum OperationMode
    {
        /// <summary>To and fro by the room's clock while it is on.</summary>
        Loop,
        /// <summary>There and back once, each time it is switched on.</summary>
        OneLoop,
        /// <summary>Moves to the second place when it is switched on, and back when it is switched off.</summary>
        SwitchTRS,
    }

    public OperationMode operationMode { get; set; }

    /// <summary>The second place as seen from the first.</summary>
    public TRS offsetTRS { get; set; } = new();

    /// <summary>How much of the way is done after each share of the time. It waits where the curve is flat.</summary>
    public Curve moveCurve { get; set; } = Curve.Through((0, 0), (1, 1));

    /// <summary>0 in the first place, 1 in the second.</summary>
    public float Way => moveCurve.Evaluate(progress);

    protected override void OnStart()
    {
        start = new TRS(Transform, localSpace: false);
        end = new TRS(Transform.PointToWorld(offsetTRS.position), Transform.Rotation * (Quaternion)offsetTRS.rotation);
        OnStateChanged += Switch;
        Switch(IsActive);
        base.OnStart();
    }

    protected override void OnPhysicsStep()
    {
        var step = Clock.PhysicsStep * Math.Abs(speed);
        var before = progress;
        if (operationMode != OperationMode.Loop) progress = Maths.MoveTowards(progress, goal, step);
        else if (IsActive) progress = Maths.MoveTowards(progress, LoopAt(MapClock.Share(2 / Math.Abs(speed))), isPlaced ? Haste * step : 1);
        if (operationMode == OperationMode.OneLoop && progress == 1) goal = 0;
        if (progress == before && isPlaced) return;
        var place = Vector3.Lerp(start.position, end.position, Way);
        var turn = Quaternion.Slerp(start.rotation, end.rotation, Way);
        if (isPlaced) Body.MoveTo(place, turn);
        else Body.Place(place, turn);
        isPlaced = true;
    }

    /// <summary>How much of the time for one way has passed at each share of a round, which leads from the second place to the first and back.</summary>
    public static float LoopAt(float share) => MathF.Abs(2 * share - 1);

    private void Switch(bool isOn)
    {
        if (isOn || operationMode == OperationMode.SwitchTRS) goal = isOn ? 1 : 0;
    }
}

using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

// How the car travels: its owner writes its state, the others let it glide there.
public sealed partial class LerpCar : IObserved
{
    private const float SMOOTHING_DURATION = 0.2f;
    private const float steeringLerpDelta = 0.05f;
    /// <summary>Nearer than this, in metres, the player's own car may stand in the way.</summary>
    private const float Near = 3;
    /// <summary>A way that no car drives between two messages, in metres: it was put there.</summary>
    private const float Leap = 25;
    private const int SyncCounter = 5;

    private static readonly List<Collider> InTheWay = [];

    private readonly PacketWriter message = new();
    private WorldRanges? world;
    private CarState? target;
    private double _timestamp;
    private Vector3 _smoothingPosition, _smoothingVelocity, _smoothingAngularVelocity;
    private float _smoothingRotation;
    private int _writeCounter;
    private bool _sendAndRecieveData = true;
    private bool _syncPathProgress;

    /// <summary>How far the car is along its route.</summary>
    public float CurrentPathValue;

    /// <summary>The car glides after what others tell of it.</summary>
    public bool UseLerp { get; set; } = true;

    /// <summary>Where its owner has it.</summary>
    public Vector3 Position => target?.Position ?? Transform.Position;

    /// <summary>Sends every state, or only one of six.</summary>
    public void SetCarSynchronization(bool value) => _sendAndRecieveData = value;

    ReadOnlySpan<byte> IObserved.WriteState()
    {
        if (!IsInitialized || world is not { } ranges) return [];
        if (!_sendAndRecieveData && _writeCounter++ < SyncCounter) return [];
        _writeCounter = 0;
        var body = Rigidbody;
        var state = new CarState
        {
            Controls = CarControls.GetCarStates(Controller),
            Steer = Controller.steerInput,
            Position = Transform.Position,
            Rotation = Transform.Rotation,
            Velocity = body.Velocity,
            Spin = body.AngularVelocity,
            PathValue = _syncPathProgress ? CurrentPathValue : null,
        };
        state.Write(message.Clear(), ranges);
        return message.Written;
    }

    void IObserved.ReadState(ReadOnlySpan<byte> bytes, double sentAt)
    {
        if (world is not { } ranges) return;
        CarState state;
        try
        {
            state = CarState.Read(bytes, ranges, _syncPathProgress);
        }
        catch (BadPacketException)
        {
            // The next one is an eighth of a second away.
            return;
        }
        var isFirst = target is null;
        var waited = (float)Math.Clamp(sentAt - _timestamp, 0, 1);
        _timestamp = sentAt;
        target = state;
        CurrentPathValue = state.PathValue ?? CurrentPathValue;
        CarControls.SetCarStates(Controller, state.Controls);
        if (isFirst || Vector3.Distance(Transform.Position, state.Position) > Leap + state.Velocity.Length() * waited) JumpTo(state);
    }

    protected override void OnPhysicsStep()
    {
        if (!UseLerp || !IsInitialized || target is not { } state || IsMine) return;
        // What was sent is older than now: the car has driven on since.
        var age = (float)Math.Clamp(RoomClient.Current.ServerTime - _timestamp, 0, 0.5);
        var goal = state.Position + state.Velocity * age;
        if (IsBlocked(goal, state.Rotation)) return;
        var body = Rigidbody;
        var place = Maths.SmoothDamp(Transform.Position, goal, ref _smoothingPosition, SMOOTHING_DURATION);
        var turned = Extentions.SmoothDampQuaternion(Transform.Rotation, state.Rotation, ref _smoothingRotation, SMOOTHING_DURATION);
        body.Place(place, turned);
        body.Velocity = Maths.SmoothDamp(body.Velocity, state.Velocity, ref _smoothingVelocity, SMOOTHING_DURATION);
        body.AngularVelocity = Maths.SmoothDamp(body.AngularVelocity, state.Spin, ref _smoothingAngularVelocity, SMOOTHING_DURATION);
        Controller.steerInput = Maths.MoveTowards(Controller.steerInput, state.Steer, steeringLerpDelta);
    }

    private void SetMapBorders()
    {
        var mode = GameManager.Instance!.currentGameType;
        _syncPathProgress = mode is GameType.Race or GameType.Drift or GameType.Event && PathManager.instance is not null;
        if (SettingMapBorders.Instance is { } borders) world = new WorldRanges(borders.bounds);
        else Log.Error("The map has no borders, so its cars cannot be told to others.");
    }

    private void JumpTo(in CarState state)
    {
        Rigidbody.Place(state.Position, state.Rotation);
        (Rigidbody.Velocity, Rigidbody.AngularVelocity) = (state.Velocity, state.Spin);
        (_smoothingPosition, _smoothingVelocity, _smoothingAngularVelocity, _smoothingRotation) = (default, default, default, 0);
    }

    // It would be pressed into the player's own car, which stands elsewhere for its owner.
    private bool IsBlocked(Vector3 place, Quaternion turned)
    {
        if (MatchCarSpawner.Instance?.PlayerCarTransform is not { } own || Vector3.DistanceSquared(own.Position, place) > Near * Near) return false;
        InTheWay.Clear();
        PhysicsWorld.InBox(place, TriggerSize, turned, InTheWay, 1 << GameLayers.CarCollider);
        return InTheWay.Count > 0;
    }
}

using Orvo.Contract.Rooms;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

// How the car's movement reaches others: its owner sends its state, and their copies glide after it.
public sealed partial class LerpCar : IObserved
{
    /// <summary>Nearer than this, in metres, the player's own car may lean against it.</summary>
    private const float Near = 7;
    /// <summary>Metres of room between two solid cars below which they count as touching.</summary>
    private const float Gap = 0.2f;
    /// <summary>
    /// Metres of room between cars that are passing through each other: with less they would lean against each other once they are solid.
    /// </summary>
    private const float Berth = 0.6f;
    /// <summary>How many states are left out after each one that is sent, while the player doesn't drive the car.</summary>
    private const int SyncCounter = 5;
    /// <summary>How fast the driver's hands turn the wheel, in a physics step.</summary>
    private const float steeringLerpDelta = 0.05f;

    private static readonly List<Collider> Touched = [];

    private readonly PacketWriter message = new();
    private WorldRanges? world;
    private CarFollower? follower;
    private Vector3? sentPosition;
    /// <summary>How far the owner has turned his wheel, by his last message.</summary>
    private float steering;
    private int _writeCounter;
    /// <summary>Every state is sent, and none left out.</summary>
    private bool _sendAndRecieveData = true;
    private bool _syncPathProgress;

    /// <summary>How far the car is along its route, from 0 to 1 over all laps.</summary>
    public float CurrentPathValue;

    /// <summary>Where the car was lately. What players claim to have done with it is judged by this.</summary>
    public CarTrail Trail { get; } = new();

    /// <summary>The car follows its owner's messages.</summary>
    public bool UseLerp { get; set; } = true;

    /// <summary>Its owner has sent its position.</summary>
    public bool IsTold => sentPosition is not null;

    /// <summary>Where the car is for its owner.</summary>
    public Vector3 Position => sentPosition ?? Transform.Position;

    /// <summary>Sends every state while the player drives the car, and only one of six while he walks or rides with somebody else.</summary>
    public void SetCarSynchronization(bool value) => _sendAndRecieveData = value;

    /// <summary>The player's own car was put somewhere. If that is near this car, the two pass through each other until they are apart.</summary>
    public void MakeWay(Vector3 own)
    {
        if (Vector3.DistanceSquared(own, Transform.Position) < Near * Near) follower?.MakeWay(View.Client.ServerTime);
    }

    ReadOnlySpan<byte> IObserved.WriteState()
    {
        if (!IsInitialized || world is not { } ranges) return [];
        Trail.Add(View.Client.ServerTime, Transform.Position, Rigidbody.Velocity);
        GameManager.Instance?.currentGameMode.Judges.Meetings.Follow(this);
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
            // The next state comes in an eighth of a second.
            return;
        }
        (sentPosition, steering) = (state.Position, state.Steer);
        Trail.Add(sentAt, state.Position, state.Velocity);
        if (Owner is { } owner && GameManager.Instance?.currentGameMode.Judges is { } judges)
        {
            judges.Meetings.Follow(this);
            judges.See(owner, sentAt);
        }
        CurrentPathValue = state.PathValue ?? CurrentPathValue;
        if (!IsInitialized) return;
        if (follower is null)
        {
            follower = new CarFollower(Controller);
            // Until now it hung somewhere below the map.
            Rigidbody.UsesGravity = IsHighQuality;
        }
        follower.Hear(state, sentAt);
        CarControls.SetCarStates(Controller, state.Controls);
    }

    protected override void OnPhysicsStep()
    {
        if (!UseLerp || !IsInitialized || follower is null || IsMine) return;
        var touches = TouchesPlayer();
        follower.Step(View.Client.ServerTime, touches);
        // In rooms where cars always pass through each other, they needn't be led apart.
        if (touches && PhysicsWorld.Collide(GameLayers.CarOtherCollider, GameLayers.CarCollider) && MatchCarSpawner.Instance?.PlayerCarLerpCar is { } own)
            follower.Part(own.Rigidbody, yields: own.View.Id > View.Id);
        Controller.steerInput = Maths.MoveTowards(Controller.steerInput, steering, steeringLerpDelta);
    }

    private void SetMapBorders()
    {
        _syncPathProgress = GameManager.Instance!.Card.TellsWay && PathManager.instance is not null;
        if (SettingMapBorders.Instance is { } borders) world = new WorldRanges(borders.bounds);
        else Log.Error("The map has no borders, so its cars cannot be told to others.");
    }

    private bool TouchesPlayer()
    {
        if (MatchCarSpawner.Instance?.PlayerCarTransform is not { } own) return false;
        if (Vector3.DistanceSquared(own.Position, Transform.Position) > Near * Near) return false;
        var middle = Transform.Position + Transform.Up * (TriggerSize.Y / 2);
        PhysicsWorld.InBox(middle, TriggerSize + new Vector3(follower!.LetsPass ? Berth : Gap), Transform.Rotation, Touched, 1 << GameLayers.CarCollider);
        return Touched.Count > 0;
    }
}

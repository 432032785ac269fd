using Orvo.Contract.Rooms;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.People;

// Tells others where a walking avatar is: at most 16 bytes, eight times a second. An avatar in a car moves with it and sends nothing.
public sealed partial class LerpCharacter : IObserved, IMatchAvatar
{
    private const float SMOOTHING_DURATION = 0.1f;

    /// <summary>Metres between two messages that are too far to walk: the avatar was put there, and does not glide.</summary>
    private const float Leap = 4;

    /// <summary>Seconds for which an avatar is shown walking on while no message comes.</summary>
    private const float Foresight = 0.3f;

    private readonly PacketWriter message = new();
    private WorldRanges world;
    // Where the avatar was by its player's last message, how it stood there, and how fast it walked.
    private Vector3 position, pace;
    private Quaternion rotation = Quaternion.Identity;
    // How fast the copy glides and turns towards that now.
    private Vector3 smoothing;
    private float turning;
    private double toldAt;

    Vector3 IMatchAvatar.Velocity => IsLocal ? Object.Get<Walker>()!.Velocity : pace;

    ReadOnlySpan<byte> IObserved.WriteState()
    {
        if (!IsWalking) return [];
        world.Write(message.Clear(), Transform.Position);
        PackedRotation.Write(message, Transform.Rotation);
        return message.Written;
    }

    void IObserved.ReadState(ReadOnlySpan<byte> state, double sentAt)
    {
        if (!IsWalking) return;
        try
        {
            var packet = new PacketReader(state);
            var (place, turn) = (world.Read(ref packet), PackedRotation.Read(ref packet));
            var isStep = toldAt > 0 && Vector3.Distance(place, position) < Leap;
            pace = isStep ? (place - position) / (float)Math.Max(sentAt - toldAt, 0.05) : Vector3.Zero;
            if (!isStep && Vector3.Distance(place, Transform.Position) > Leap) Transform.SetPose(place, turn);
            (position, rotation, toldAt) = (place, turn, sentAt);
        }
        catch (BadPacketException)
        {
            // A damaged message can be left out: the next one comes in an eighth of a second.
        }
    }

    /// <summary>Keeps the avatar where he got out until the first message about his walk comes.</summary>
    private void StandStill() => (position, rotation, pace, smoothing, toldAt) = (Transform.Position, Transform.Rotation, Vector3.Zero, Vector3.Zero, 0);

    /// <summary>Moves another player's walking avatar on to where he should be by now.</summary>
    private void GlideOn()
    {
        if (!IsWalking || IsLocal || IsActor) return;
        var since = toldAt > 0 ? Math.Clamp((float)(View.Client.ServerTime - toldAt), 0, Foresight) : 0;
        var place = Maths.SmoothDamp(Transform.Position, position + pace * since, ref smoothing, SMOOTHING_DURATION);
        Transform.SetPose(place, Extensions.SmoothDampQuaternion(Transform.Rotation, rotation, ref turning, SMOOTHING_DURATION));
    }

    private void SetMapBorders()
    {
        if (SettingMapBorders.Instance is { } borders) world = new WorldRanges(borders.bounds);
        else world = new WorldRanges(Scenes.Active.Roots.SelectMany(static root => root.GetInChildren<MeshRenderer>())
            .Aggregate(new Bounds(OwnerCar.Transform.Position, OwnerCar.Transform.Position), static (all, thing) => all.With(thing.WorldBounds)));
    }
}

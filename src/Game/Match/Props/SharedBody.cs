using Orvo.Contract.Rooms;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Props;

/// <summary>
/// Makes a ball or any other loose thing the same for everybody in the room. One player's game moves it and tells the others, and whoever pushes it with his
/// car or on foot is given it at once. It sits beside the thing's body and a network view that has the same number everywhere.
/// </summary>
public sealed class SharedBody : NetworkComponent, IObserved
{
    /// <summary>Metres from the thing at which nobody can be pushing it, however old the news of his place is.</summary>
    private const float Reach = 15;
    /// <summary>Seconds for which the player sees his push work before the owner has answered.</summary>
    private const float Trust = 1;
    /// <summary>
    /// Seconds for which the thing may move here, pushed by the copy of another player's car. If its owner reports no push by then, it goes back.
    /// </summary>
    private const float Doubt = 0.6f;
    /// <summary>How often the thing tries to roll back, ten times a second. After that something must be in its way, and it jumps back.</summary>
    private const int MostTries = 10;
    /// <summary>Metres a second that nothing reaches.</summary>
    private const float Wildest = 120;
    /// <summary>Radians a second that the thing turns at most. They are many, for balls that roll along the road.</summary>
    private const float Fastest = 80;
    /// <summary>A thing that is fewer metres away from its place, and as slow as <see cref="Slow"/>, is led there gently.</summary>
    private const float Near = 0.15f;
    /// <summary>Metres a second.</summary>
    private const float Slow = 0.3f;
    /// <summary>The part of the way by which it is led in each step.</summary>
    private const float Gentle = 0.1f;
    /// <summary>Metres too few to be seen.</summary>
    private const float Exact = 0.003f;
    /// <summary>A thing that is more metres away from its place did not roll: its owner has put it there.</summary>
    private const float Leap = 2;
    /// <summary>Seconds after which a message about its movement is too old to use.</summary>
    private const double Stale = 1.5;
    /// <summary>Seconds by which another player's clock may be ahead.</summary>
    private const double Ahead = 0.1;
    /// <summary>Metres by which its place may differ between two games.</summary>
    private const float Apart = 6;
    /// <summary>Seconds of movement that one message may contain.</summary>
    private const float AtOnce = 0.5f;
    /// <summary>Seconds between two messages by which a player who pushes the body asks for it.</summary>
    private const double Pace = 1.0 / RoomLimits.Ticks;
    /// <summary>Seconds for which the master keeps a thing that he had to take back: a player who lied about it would get it again at once.</summary>
    private const double Custody = 1;

    private readonly PacketWriter message = new();
    private readonly List<Collider> pushers = [];
    private Body body = null!;
    private BodyFollower follower = null!;
    private WorldRanges? world;
    private Bounds borders;
    private StepClock clock;
    // Where it lies by its owner's word; null while it moves.
    private BodyMotion? rest;
    // When the player last pushed it.
    private double pushedAt = double.NegativeInfinity;
    // When he last asked for it.
    private double saidAt;
    // The time of the newest message that counts.
    private double toldAt;
    // The seconds for which it has moved against its owner's word.
    private double doubtful;
    // When this client last refused to hand it over.
    private double refusedAt;
    private bool wasMine;
    // As its owner, this client has told the others where it rests.
    private bool isTold;
    // The player's last push doesn't count: the owner keeps the thing, or has put it elsewhere.
    private bool isRefused;
    private int tries;

    // What the master checks claims by: the thing's last known place and its time, and how many metres it may have moved since.
    private Vector3 known;
    private double knownAt;
    private float metresLeft;
    // When this client, as the master, last took it back from a player whom it did not believe.
    private double takenBackAt = double.NegativeInfinity;

    /// <summary>The player's own car or avatar leans against it.</summary>
    private bool IsPushed => pushers.Count > 0;

    /// <summary>The player has asked for the thing, and on his screen it moves already as he pushes it.</summary>
    private bool IsExpected => !isRefused && clock.Now - pushedAt < Trust;

    /// <summary>Metres a second that the thing reaches at most. The master judges by it how far the thing can have rolled.</summary>
    public float TopSpeed { get; set; } = Wildest;

    /// <summary>Who has pushed it last, as far as this client knows.</summary>
    public RoomPlayer? LastPusher { get; private set; }

    /// <summary>Puts it somewhere, at rest. Its owner may do so, and the master at any time.</summary>
    public void Put(Vector3 position, Quaternion rotation)
    {
        if (!IsMine)
        {
            if (!View.Client.LocalPlayer.IsMaster) return;
            View.HandOver(View.Client.LocalPlayer);
        }
        // Where a car stands, the thing is put above it, and falls onto it.
        const int Highest = 5;
        for (var i = 0; i < Highest && !follower.Put(new BodyMotion(position, rotation, Vector3.Zero, Vector3.Zero), clock.Now); i++) position += Vector3.UnitY;
        TellRest(To.Others);
    }

    protected override void OnWake()
    {
        body = Object.Get<Body>()!;
        body.MaxAngularSpeed = Fastest;
        follower = new BodyFollower(body);
        View.Client.RoomJoined += Ask;
    }

    protected override void OnStart()
    {
        known = body.Position;
        if (SettingMapBorders.Instance is { } map) (borders, world) = (map.bounds, new WorldRanges(map.bounds));
        else Log.Error($"The map has no borders, so {Object} cannot be told to others.");
        if (View.Id == 0) Log.Error($"{Object} has no network id, so everybody has one of his own.");
        Ask();
    }

    protected override void OnDestroyed() => View.Client.RoomJoined -= Ask;
    protected override void OnDisabled() => pushers.Clear();

    protected override void OnPhysicsStep()
    {
        var now = clock.Step(View.Client.ServerTime);
        // The room keeps the seat of a player who has lost his connection, but the ball must not wait for him.
        if (Owner is { IsInactive: true } && View.Client.LocalPlayer.IsMaster) View.HandOver(View.Client.LocalPlayer);
        if (IsMine != wasMine)
        {
            (wasMine, rest, isTold) = (!wasMine, null, false);
            follower.Forget();
        }
        if (!body.IsAsleep) follower.Step(now);
        if (wasMine)
        {
            (known, knownAt, metresLeft) = (body.Position, now, Apart + TopSpeed * AtOnce);
            if (!body.IsAsleep) isTold = false;
            else if (!isTold) TellRest(To.Others);
            return;
        }
        if (IsPushed) pushedAt = now;
        // The player who kept it may have gone.
        if (isRefused && now - saidAt > Trust) isRefused = false;
        if (IsExpected && now - saidAt > Pace) Claim();
        if (body.IsAsleep) (doubtful, tries) = (0, 0);
        else if (!IsExpected && rest is { } place) Return(place, now);
    }

    protected override void OnContact(in Contact contact)
    {
        if (CarTag.IsLocalPlayerCar(contact.Other)) Push(contact.Other);
    }

    protected override void OnContactEnd(Collider own, Collider other) => pushers.Remove(other);

    // An avatar has no solid body; he shoves what he walks into.
    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Get<IMatchAvatar>() is { IsLocal: true, IsWalking: true }) Push(other);
    }

    protected override void OnTriggerExit(Collider other) => pushers.Remove(other);

    ReadOnlySpan<byte> IObserved.WriteState()
    {
        if (world is not { } ranges || body.IsAsleep) return [];
        // The message also says how long ago the last physics step was, since the motion is that of the step.
        message.Clear().Int((int)Math.Round((View.Client.ServerTime - clock.Now) * 1000));
        new BodyMotion(body.Position, body.Rotation, body.Velocity, body.AngularVelocity).Write(message, ranges);
        return message.Written;
    }

    void IObserved.ReadState(ReadOnlySpan<byte> state, double sentAt)
    {
        if (world is not { } ranges || sentAt <= toldAt || IsExpected) return;
        try
        {
            var packet = new PacketReader(state);
            var age = Math.Clamp(packet.Int(), -100, 100) / 1000.0;
            var motion = BodyMotion.Read(ref packet, ranges);
            if (!IsFresh(sentAt - age) || !CanHaveRolled(motion.Position, sentAt, Owner)) return;
            (rest, doubtful) = (null, 0);
            follower.Hear(motion, sentAt - age, clock.Now);
        }
        catch (BadPacketException)
        {
            // The next one is an eighth of a second away.
        }
    }

    private void Push(Collider pusher)
    {
        if (!IsPushed) isRefused = false;
        pushers.Add(pusher);
        LastPusher = View.Client.LocalPlayer;
        if (IsMine) return;
        if (!IsExpected) follower.Forget();
        // Its new speed is known with the next step.
        (pushedAt, saidAt) = (clock.Now, clock.Now - Pace + Clock.PhysicsStep);
    }

    private void Claim()
    {
        saidAt = clock.Now;
        View.Call(To.Others, Give, body.Position, body.Rotation, body.Velocity, body.AngularVelocity, clock.Now);
    }

    /// <summary>
    /// A player pushes the thing. Clients that find this possible believe him at once, and the owner hands it over to him. A player who pushes it himself
    /// does neither.
    /// </summary>
    [Remote]
    private void Give(Vector3 position, Quaternion rotation, Vector3 velocity, Vector3 spin, double time, CallInfo info)
    {
        // A player who pushes it himself keeps it, and feels the other's car in it.
        if (IsPushed || clock.Now - takenBackAt < Custody || !IsFresh(time) || !IsNear(info.Sender) || !IsPlace(position, rotation)
            || !(velocity.Length() + spin.Length() / Fastest < Wildest) || !CanHaveRolled(position, info.SentAt, info.Sender))
        {
            // A player who goes on pushing asks again, and is answered then.
            if (!IsMine || clock.Now - refusedAt < Pace / 2) return;
            refusedAt = clock.Now;
            View.Call(info.Sender, Refuse);
            return;
        }
        if (IsMine) View.HandOver(info.Sender);
        LastPusher = info.Sender;
        // What the former owner has said meanwhile is of no use.
        (rest, doubtful, toldAt) = (null, 0, time + Pace);
        follower.Hear(new BodyMotion(position, Quaternion.Normalize(rotation), velocity, spin), time, clock.Now);
    }

    [Remote(From = Caller.Owner)]
    private void Refuse() => isRefused = true;

    private bool IsNear(RoomPlayer player) =>
        (Current<IMatchPeople>.It?.GetFollowed(player) ?? GameManager.Instance?.GetPlayerCar(player)?.Transform) is { } place
        && Vector3.Distance(place.Position, body.Position) < Reach;

    /// <summary>Asks where the thing lies, when this client comes or comes back. While the thing moves, that is sent anyway.</summary>
    private void Ask()
    {
        if (View.Client.InRoom && !IsMine) View.Call(To.Others, TellMe);
    }

    [Remote(IsQuestion = true)]
    private void TellMe(CallInfo info)
    {
        if (IsMine && body.IsAsleep) TellRest(info.Sender);
    }

    private void TellRest(Receivers to)
    {
        isTold = true;
        View.Call(to, Lie, body.Position, body.Rotation);
    }

    [Remote(From = Caller.Owner)]
    private void Lie(Vector3 position, Quaternion rotation, CallInfo info)
    {
        if (!IsPlace(position, rotation) || !CanHaveRolled(position, info.SentAt, info.Sender)) return;
        var place = new BodyMotion(position, Quaternion.Normalize(rotation), Vector3.Zero, Vector3.Zero);
        // Messages from before the call may still arrive, and must not count. The clock of the steps is up to a frame late, and would let them in.
        (rest, toldAt, doubtful) = (place, Math.Min(info.SentAt, View.Client.ServerTime + Ahead), Doubt);
        var away = Vector3.Distance(body.Position, position);
        if (away > Exact) body.Wake();
        if (away < Leap) return;
        isRefused = true;
        follower.Put(place, clock.Now);
    }

    /// <summary>
    /// Whether the thing can have rolled to a place. The master judges it, and all others take it as true. Only he may put the thing farther away. If
    /// somebody else does, the master takes it back, and tells all others where it is.
    /// </summary>
    private bool CanHaveRolled(Vector3 place, double at, RoomPlayer? by)
    {
        var most = Apart + TopSpeed * AtOnce;
        if (!View.Client.LocalPlayer.IsMaster || by is null)
        {
            (known, knownAt, metresLeft) = (place, at, most);
            return true;
        }
        // A player whose connection or game has hung reports a long way at once.
        most += TopSpeed * (float)Judges.Silence(by, at);
        metresLeft = Math.Min(metresLeft + TopSpeed * (float)Math.Max(at - knownAt, 0), most) - Vector3.Distance(place, known);
        if (metresLeft >= 0)
        {
            (known, knownAt) = (place, Math.Max(at, knownAt));
            return true;
        }
        Log.Warn($"{by} is not believed that {Object} has rolled so far.");
        takenBackAt = clock.Now;
        if (!IsMine) View.HandOver(View.Client.LocalPlayer);
        return false;
    }

    private bool IsFresh(double time) => Math.Abs(clock.Now - time) < Stale;

    private bool IsPlace(Vector3 position, Quaternion rotation) => borders.Contains(position) && rotation.Length() is > 0.9f and < 1.1f;

    /// <summary>Leads the thing back to where its owner says that it lies: he knows of no push.</summary>
    private void Return(in BodyMotion place, double now)
    {
        var offset = place.Position - body.Position;
        if (offset.Length() < Near && body.Velocity.Length() < Slow)
        {
            var isThere = offset.Length() < Exact;
            var turn = Quaternion.Slerp(body.Rotation, place.Rotation, Gentle);
            follower.Put(isThere ? place : place with { Position = body.Position + offset * Gentle, Rotation = turn }, now);
            if (isThere) body.Sleep();
            return;
        }
        doubtful += Clock.PhysicsStep;
        if (doubtful < Doubt) return;
        doubtful = Doubt - 0.1;
        if (++tries <= MostTries)
        {
            follower.Hear(place, now, now);
            return;
        }
        tries = 0;
        follower.Put(place, now);
    }
}

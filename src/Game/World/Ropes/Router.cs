using Orvo.Contract;
using Orvo.Engine.Audio;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Car.Performance;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;

namespace Orvo.Game.World.Ropes;

/// <summary>A router that seems to connect everybody here, and the socket into which its cable is plugged.</summary>
[OnMaps("router", GameType.FreeRoam)]
public sealed class RouterDesign : MapThing
{
    private const float Weight = 60;

    public TRS Socket = new();

    protected override void Build(SceneObject thing)
    {
        var socket = new SceneObject("Socket", thing);
        socket.Transform.SetPose(Socket.position, Socket.rotation);
        PartyLooks.Put(socket, "RouterSocket").Levels = [new DetailLevel(160, null)];
        socket.Add<BoxCollider>(static box => (box.Size, box.Center) = (new Vector3(0.7f, 1.5f, 0.5f), new Vector3(0, 0.75f, 0)));

        var box = new SceneObject("Router box", thing);
        PartyLooks.Put(box, "Router").Levels = [new DetailLevel(160, null)];
        box.Add<BoxCollider>(static hull => (hull.Size, hull.Center) = (new Vector3(1.7f, 0.55f, 1.2f), new Vector3(0, 0.3f, 0)));
        box.Add<Body>(static body => (body.Mass, body.LinearDamping, body.AngularDamping) = (Weight, 0.3f, 0.6f));
        box.Add<CollisionSounds>(static hit => hit.EventReference = "event:/World/BreakPlastic");
        thing.Add<Router>(router => (router.Box, router.Socket) = (box.Get<Body>()!, socket.Transform));
    }
}

/// <summary>
/// When the router is pushed so far that its cable comes out, a player near it is told, as a joke, that his connection is gone. A moment later all is
/// as before. Each player's game has a router of its own.
/// </summary>
public sealed class Router : Component
{
    /// <summary>Metres from its place at which the router's cable comes out.</summary>
    private const float Farthest = 30;
    /// <summary>Seconds until all is as before.</summary>
    private const float SecondsToMend = 10;
    /// <summary>How near the camera must be, in metres, for the player to get the joke, and for the cable to move.</summary>
    private const float FarthestToTell = 100, FarthestToMove = 160;
    /// <summary>Where the cable's ends are: on the router, and on the socket.</summary>
    private static readonly Vector3 Plug = new(0, 0.3f, -0.62f), Outlet = new(0, 0.55f, 0.28f);

    private RopeMesh cable = null!;
    private Vector3 place;
    private Quaternion turn;
    private bool isPlugged = true;

    public Body Box { get; set; } = null!;
    public Transform Socket { get; set; } = null!;

    protected override void OnStart()
    {
        (place, turn) = (Box.Position, Box.Rotation);
        cable = Object.Add<RopeMesh>(made => (made.Rope, made.Color) = (new Rope(Start, End, 20, 0.045f), Color.Hex("#2E6BE0")));
        Probes.Add("router.way", () => Vector3.Distance(Box.Position, place));
    }

    // The cable begins at the socket. When it is out of the router, its other end lies on the ground two metres from there.
    private Vector3 Start => Socket.PointToWorld(Outlet);
    private Vector3 End => isPlugged ? Box.Transform.PointToWorld(Plug) : Start with { Y = place.Y } + Vector3.Normalize((place - Start) with { Y = 0 }) * 2;

    protected override void OnPhysicsStep()
    {
        if (isPlugged && Vector3.Distance(Box.Position, place) > Farthest) StartRoutine(Unplug());
        if (IsNear(FarthestToMove)) cable.Rope.Step(Start, End, place.Y, Clock.PhysicsStep);
    }

    protected override void OnFrame()
    {
        if (cable.Rope.IsMoving && IsNear(FarthestToMove)) cable.Follow();
    }

    protected override void OnDisabled() => Mend();

    private IEnumerator Unplug()
    {
        isPlugged = false;
        if (IsNear(FarthestToTell))
        {
            UIObject.instance?.EnableDisconnectPanel();
            Sound.Play("event:/World/Unplug", Box.Position);
        }
        yield return Wait.Seconds(SecondsToMend);
        Mend();
    }

    private bool IsNear(float metres) => Camera.Main is { } camera && Vector3.Distance(camera.Transform.Position, place) < metres;

    private void Mend()
    {
        if (isPlugged) return;
        isPlugged = true;
        UIObject.instance?.DisableDisconnectPanel();
        Box.Stop();
        Box.Place(place, turn);
    }
}

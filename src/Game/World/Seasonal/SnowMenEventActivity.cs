using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Seasonal;

/// <summary>Where snowmen are built that hop about. Those that stand still are an <see cref="NPC.SnowmenDesign"/>.</summary>
[OnMaps("snowmen", GameType.FreeRoam)]
public sealed class SnowMenDesign : EventActivityDesign<SnowMenEventActivity>
{
    public List<Vector3> Points = [];

    protected override void SetUp(SnowMenEventActivity activity) => activity.SpawnPoints = Points;
}

/// <summary>
/// Snowmen hop about the map until somebody drives into them. The master builds them and decides where they go; he tells each hop before it begins, so that
/// all players see the same, latecomers too.
/// </summary>
public sealed class SnowMenEventActivity : BaseEventActivity, IObserved
{
    /// <summary>Seconds between two messages about the snowmen. A hop is told well before it begins.</summary>
    private const double Pace = 0.2;

    /// <summary>Metres from a car within which no snowman is built.</summary>
    private const float Clear = 8;

    private readonly List<HoppingSnowman> spawned = [];
    private readonly Dictionary<HoppingSnowman, Wanderer> wanderers = [];
    /// <summary>Snowmen that are broken, by id: a late message must not bring them back.</summary>
    private readonly HashSet<int> destroyed = [];
    private readonly PacketWriter message = new();
    private double toldAt, builtAt;
    private int lastId;

    public override EventActivityType Type => EventActivityType.Snowmen;
    public override bool ActivateOnStart => Core.ActivateOnStart;

    public IReadOnlyList<Vector3> SpawnPoints { get; set; } = [];

    public IReadOnlyList<HoppingSnowman> Spawned => spawned;

    public SnowMenEventActivityConfig Core { get; set; } = EventActivitiesConfig.Instance.snowMenConfigs.GetValueOrDefault(Map) ?? new();

    /// <summary>The player has driven into a snowman: it breaks for everybody, and he gets the points.</summary>
    public void OnLocalCrashedIntoSnowMan(HoppingSnowman man, CarTag? car)
    {
        if (!spawned.Contains(man)) return;
        View.Call(To.Others, DestroySnowMan, man.Id);
        Destroy(man, car?.LerpCar);
        EventActivitiesManager.Here.AddSeasonPoints(Core.CrashReward, SeasonPointsSource.SnowMan);
    }

    ReadOnlySpan<byte> IObserved.WriteState()
    {
        if (Clock.RealTime - toldAt < Pace) return [];
        toldAt = Clock.RealTime;
        message.Clear();
        // An empty message would not be sent. A byte alone tells that no snowman is left, also to a game that has not believed who broke the last one.
        if (spawned.Count == 0) message.Byte(0);
        foreach (var man in spawned)
        {
            message.Int(man.Id).Byte(man.Point).Byte(man.Look).Double(man.Hop.At);
            foreach (var place in (ReadOnlySpan<Vector3>)[man.Hop.From, man.Hop.To]) message.Float(place.X).Float(place.Y).Float(place.Z);
        }
        return message.Written;
    }

    void IObserved.ReadState(ReadOnlySpan<byte> state, double sentAt)
    {
        try
        {
            var packet = new PacketReader(state);
            var listed = new HashSet<int>();
            while (packet.Left > 1)
            {
                var (id, point, look, at) = (packet.Int(), packet.Byte(), packet.Byte(), packet.Double());
                var hop = new Hop(new(packet.Float(), packet.Float(), packet.Float()), new(packet.Float(), packet.Float(), packet.Float()), at);
                listed.Add(id);
                if (destroyed.Contains(id) || !double.IsFinite(at) || !Judges.IsPlace(hop.From) || !Judges.IsPlace(hop.To)) continue;
                if (spawned.Find(man => man.Id == id) is { } known) known.Hop = hop;
                else Build(id, point, look, hop);
            }
            foreach (var man in spawned.Where(man => !listed.Contains(man.Id)).ToArray()) Forget(man);
        }
        catch (BadPacketException)
        {
            // A damaged message is left out: the next one comes soon.
        }
    }

    protected override void OnWake()
    {
        builtAt = Clock.Time;
        Probes.Add("snowmen", () => string.Join(' ', spawned.Select(static man => $"{man.Id}:{man.Transform.Position.X:0},{man.Transform.Position.Z:0}")));
        Probes.Add("snowmen.count", () => spawned.Count);
    }

    protected override void OnPhysicsStep()
    {
        if (!IsMine) return;
        foreach (var man in spawned)
        {
            if (!wanderers.TryGetValue(man, out var wanderer)) wanderers[man] = wanderer = new Wanderer(man, Core);
            wanderer.Think(MapClock.Now);
        }
        if (Clock.Time - builtAt < Core.SpawnInterval) return;
        builtAt = Clock.Time;
        int[] free = [.. Enumerable.Range(0, SpawnPoints.Count).Where(IsFree)];
        if (spawned.Count < Core.MaxSnowmenOnMap && free.Length > 0) BuildAt(Draw.Of(free));
    }

    // His first hop, on the spot, is over already: he stands.
    private void BuildAt(int point) =>
        Build(++lastId, (byte)point, (byte)Draw.Int(0, HoppingSnowman.Looks), new Hop(SpawnPoints[point], SpawnPoints[point], MapClock.Now - Hop.Flight));

    private bool IsFree(int point) => !spawned.Exists(man => man.Point == point) && !IsCarWithin(Clear, SpawnPoints[point]);

    private void Build(int id, byte point, byte look, Hop hop)
    {
        lastId = Math.Max(lastId, id);
        var man = new SceneObject($"Snowman {id}", Object).Add<HoppingSnowman>(made => (made.Id, made.Point, made.Look, made.Hop) = (id, point, Math.Min(look, (byte)(HoppingSnowman.Looks - 1)), hop));
        man.Collectable.Collected += car => OnLocalCrashedIntoSnowMan(man, car);
        spawned.Add(man);
    }

    /// <summary>Breaks a snowman into which another player has driven.</summary>
    [Remote]
    private void DestroySnowMan(int id, CallInfo info)
    {
        if (spawned.Find(man => man.Id == id) is { } man && WasThere(man.Transform.Position, info)) Destroy(man, GameManager.Instance?.GetPlayerCar(info.Sender));
    }

    private void Destroy(HoppingSnowman man, LerpCar? by)
    {
        destroyed.Add(man.Id);
        SnowBurst.Play(man, by?.Rigidbody.Velocity ?? Vector3.Zero);
        Sound.Play(EventActivitiesConfig.Instance.snowMenCommonConfig.Destroy, man.Transform.Position);
        Forget(man);
    }

    private void Forget(HoppingSnowman man)
    {
        spawned.Remove(man);
        wanderers.Remove(man);
        man.Object.Destroy();
    }
}

using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.World.Seasonal;

/// <summary>Where presents fall.</summary>
[OnMaps("snowfall", GameType.FreeRoam)]
public sealed class SnowFallDesign : EventActivityDesign<SnowFallEventActivity>
{
    public List<Vector3> Points = [];

    protected override void SetUp(SnowFallEventActivity activity) => activity.Points = Points;
}

/// <summary>
/// Now and then it snows, and presents come down all over the map; or Santa comes instead. The room's properties tell what runs, until when, and where presents
/// lie, so it goes on when the master leaves.
/// </summary>
public sealed class SnowFallEventActivity : BaseEventActivity
{
    private const string KindKey = "snowfall", NextChangeKey = "snowfallTurn", GiftKey = "snowfallGift";

    /// <summary>For each place the last present that was taken there, by the time at which it began to fall.</summary>
    private readonly Dictionary<int, double> lastTaken = [];
    private CollectablesSpawner spawner = null!;
    private SnowFallPanelView? panel;
    private Particles burst = null!;
    /// <summary>What this game shows. <see cref="Kind"/> is what the room has called, and a moment ahead of it.</summary>
    private Snowfall running;
    /// <summary>The seconds on the clock; -1 before it shows any.</summary>
    private int remain = -1;
    /// <summary>How often presents have come down in this snowfall.</summary>
    private int drops;

    public enum Snowfall { None, Presents, Santa }

    public override EventActivityType Type => EventActivityType.SnowFall;
    public override bool ActivateOnStart => Config.ActivateOnStart;

    public SnowFallEventActivityConfig Config { get => field ??= EventActivitiesConfig.Instance.snowFallConfigs[Map]; set; }
    public SnowFallBaseConfig Common { get => field ??= EventActivitiesConfig.Instance.snowFallCommonConfig; set; }
    public IReadOnlyList<Vector3> Points { get; set; } = [];

    public Snowfall Kind => Properties.Get(KindKey, Snowfall.None);

    /// <summary>The presents that lie or fall here, by their places.</summary>
    public IReadOnlyDictionary<int, SeasonalPickup> Gifts => spawner.Spawned;

    private RoomClient Client => View.Client;
    private PropertyTable Properties => Client.Room?.Properties ?? [];
    private double? NextChange => Properties.TryGet<double>(NextChangeKey, out var nextChange) ? nextChange : null;

    protected override void OnWake()
    {
        spawner = new CollectablesSpawner(Object, Points, present => present.Add<SnowFallGift>(gift => (gift.Common, gift.Now) = (Common, () => Client.ServerTime)));
        burst = Confetti(new SceneObject("Confetti", Object));
        Probes.Add("snowfall.gifts", () => Gifts.Count);
        Probes.Add("snowfall.remain", () => remain);
        Probes.Add("snowfall.kind", () => Kind.ToString());
        // The script's command lets the next event come at once.
        PlayCommands.Add("snow", async command =>
        {
            var kind = command.One<Snowfall>(0);
            if (await command.Need(() => Client.Room, "room") is not null) StartCustomActivity(kind);
        });
    }

    protected override void OnStart()
    {
        if (UIObject.instance is { } hud) panel = SnowFallPanelView.Make(hud);
        Client.RoomPropertiesChanged += Hear;
        // For a player who comes while it snows.
        running = Kind;
        if (running != Snowfall.None) panel?.OnActivityStarted(running == Snowfall.Santa);
        for (var point = 0; point < Points.Count; point++) Show(point);
    }

    protected override void OnDestroyed()
    {
        Client.RoomPropertiesChanged -= Hear;
        panel.Alive()?.Object.Destroy();
    }

    protected override void OnFrame()
    {
        if (Client.Room is null) return;
        if (NextChange is not { } nextChange)
        {
            // A new room: nothing runs yet, but this also sets the time of the first snowfall.
            if (Client.LocalPlayer.IsMaster) StopCurrentActivity();
            return;
        }
        var left = nextChange - Client.ServerTime;
        var seconds = Math.Max((int)Math.Ceiling(left), 0);
        if (seconds != remain) OnTimerValueChanged(seconds);
        // How often presents should have come down by now.
        var due = (int)((Config.Duration - left) / Config.GiftSpawnInterval);
        if (Kind == Snowfall.Presents && due > drops)
        {
            drops = due;
            if (Client.LocalPlayer.IsMaster && left > 0) SpawnGifts();
        }
        if (left > 0 || !Client.LocalPlayer.IsMaster) return;
        if (Kind == Snowfall.None) StartCustomActivity(Draw.Chance(Config.SantaChance) ? Snowfall.Santa : Snowfall.Presents);
        else StopCurrentActivity();
    }

    private void OnTimerValueChanged(int seconds)
    {
        remain = seconds;
        if (seconds > 0 && seconds <= Common.CountDownStartPlay) Sound.Play(Common.CountDown);
        if (seconds == 1 && Kind != Snowfall.None) Sound.Play(Common.Stop);
        panel?.UpdateRemain(seconds, Kind != Snowfall.None);
    }

    private void StartCustomActivity(Snowfall kind)
    {
        if (kind == Snowfall.Santa) EventActivitiesManager.Here.Activate(EventActivityType.SantaArrival);
        Client.Room!.SetProperties(new PropertyTable { [KindKey] = kind, [NextChangeKey] = Client.ServerTime + Config.Duration });
    }

    private void StopCurrentActivity()
    {
        var changes = new PropertyTable { [KindKey] = Snowfall.None, [NextChangeKey] = Client.ServerTime + Config.GetRandomActivityInterval() };
        for (var point = 0; point < Points.Count; point++)
            if (Properties.ContainsKey(KeyOf(point))) changes[KeyOf(point)] = null;
        Client.Room!.SetProperties(changes);
    }

    /// <summary>Lets presents fall on some places at which none is waiting.</summary>
    private void SpawnGifts() =>
        Client.Room!.SetProperties(new PropertyTable(spawner.GetRandomPoints(Config.GiftSpawnCount).Where(point => !Properties.ContainsKey(KeyOf(point)))
            .Select(point => KeyValuePair.Create(KeyOf(point), (object?)Client.ServerTime))));

    private static string KeyOf(int point) => $"{GiftKey}{point}";

    private void Hear(PropertyTable changes)
    {
        if (Kind != running)
        {
            if (Kind == Snowfall.None) End();
            else Begin();
            running = Kind;
        }
        for (var point = 0; point < Points.Count; point++)
            if (changes.ContainsKey(KeyOf(point))) Show(point);
    }

    private void Begin()
    {
        drops = 0;
        Sound.Play(Common.Start);
        panel?.OnActivityStarted(Kind == Snowfall.Santa);
    }

    private void End()
    {
        foreach (var (point, gift) in Gifts) ((SnowFallGift)gift).Rise(() => spawner.DeSpawnAt(point));
        panel?.OnActivityEnded(running == Snowfall.Santa);
    }

    private void Show(int point)
    {
        var isThere = Properties.TryGet<double>(KeyOf(point), out var since) && lastTaken.GetValueOrDefault(point) != since;
        // After the snowfall the presents fly away by themselves.
        if (!isThere && running == Snowfall.None) return;
        spawner.DeSpawnAt(point);
        if (!isThere || spawner.TrySpawnAt(point) is not SnowFallGift gift) return;
        gift.Fall(since, point);
        gift.Collected += _ => Collect(point, since);
    }

    /// <summary>Takes a present for the player, unless somebody else was first.</summary>
    internal void Collect(int point, double since)
    {
        if (spawner.GetAtPoint(point) is not { Object.Active: true } gift) return;
        gift.Object.Active = false;
        View.Call(To.AllInOrder, DespawnGiftAt, point, since);
    }

    [Remote]
    private void DespawnGiftAt(int point, double since, CallInfo info)
    {
        if (point < 0 || point >= Points.Count || lastTaken.GetValueOrDefault(point) == since || Properties.Get<double>(KeyOf(point)) != since) return;
        // Only the master judges. Whoever has just come has not seen the others drive.
        if (Client.LocalPlayer.IsMaster && GameManager.Instance is { } match
            && !match.currentGameMode.Judges.WasAt(match.GetPlayerCar(info.Sender), Points[point], info))
        {
            // The others have removed the present already. So that all see the same again, a new one falls there.
            Client.Answer(info.Sender, KeyOf(point), () =>
            {
                if (Properties.Get<double>(KeyOf(point)) == since) Client.Room!.SetProperty(KeyOf(point), Client.ServerTime);
            });
            return;
        }
        lastTaken[point] = since;
        if (Client.LocalPlayer.IsMaster) Client.Room!.SetProperty(KeyOf(point), null);
        else Show(point);
        if (!info.Sender.IsLocal) return;
        burst.Transform.Position = Points[point] + Vector3.UnitY;
        burst.Emit(60);
        Sound.Play(Common.Collect, Points[point]);
        EventActivitiesManager.Here.AddSeasonPoints(Config.GiftCollectReward, SeasonPointsSource.Gift);
    }

    private static Particles Confetti(SceneObject on) => on.Add<Particles>(static paper =>
    {
        (paper.Material, paper.Emits, paper.Gravity, paper.Drag) = (new Material("Particles/Additive"), false, 0.5f, 0.75f);
        (paper.Life, paper.Speed, paper.Size, paper.Color) = (new Spread(0.7f, 1.6f), new Spread(4, 11), new Spread(0.08f, 0.22f), Color.Hex("#FFD36B"));
        (paper.ShapeSize, paper.ShapeAngle, paper.ShapeAngles) = (new Vector3(0.5f), 70, new Vector3(-90, 0, 0));
        paper.ColorOverLife = new Gradient(new(0, Color.White), new(0.6f, Color.White), new(1, Color.White.WithAlpha(0)));
    });
}

using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Pickups;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Dishes;

/// <summary>Each player makes a hot dog: a sausage, grilled, in a bun, with mustard and ketchup. The first whole one wins.</summary>
public sealed class AssembleHotDogMiniGame : BaseMiniGame
{
    private const string StepsKey = "hotDog", CompletedKey = "completedSteps";
    private const float SecondsToRefill = 2, MetresFromCars = 4;

    /// <summary>The steps in order. Only the sauces may come in any order. The flame stands for the grill, and is no pickup in this game.</summary>
    private static readonly BoosterType[] Steps = [BoosterType.Sausage, BoosterType.NitroCooldown, BoosterType.Bun, BoosterType.Mustard, BoosterType.Ketchup];
    private const int Grill = 1, FirstSauce = 3;

    private readonly List<(EnterCarZone Zone, PointArea Marker)> grills = [];

    // Markers that lead to the nearest pickup of each kind that the player needs.
    private readonly Dictionary<BoosterType, PointArea> ways = [];
    private EventBoosterSpawner spawner = null!;
    private Stall stall = null!;
    /// <summary>For each point of the spawner, what lies there.</summary>
    private BoosterType[] kinds = [];
    private RecipePanel? recipe;
    /// <summary>Seconds for which the car has stood at the grill.</summary>
    private float grilled;
    /// <summary>The seconds at the grill that are counted down on the screen; -1 for none.</summary>
    private int shownGrill = -1;

    public override float PlayTime => Config.PlayTime;

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "hotDogSteps",
        Write = static steps => $"{steps:0}/{Steps.Length}",
        Reached = static row => $"{EndTexts.Count(row, CompletedKey)}/{Steps.Length}",
    };

    /// <summary>The text stands on the screen as long as the step lasts.</summary>
    public override string NextStep => $"assembleHotDogInfo_{GetScore(LocalPlayer)}";

    public override Vector3? Goal
    {
        get
        {
            if (OwnCar is not { } car) return null;
            if (!IsNext(Grill, Done(LocalPlayer))) return Nearest(car, Wants);
            var zone = grills.MinBy(grill => Vector3.DistanceSquared(grill.Zone.Transform.Position, car.Position)).Zone;
            // At the grill he stands still.
            return zone.State == ZoneState.FullyInZone ? null : zone.Transform.Position;
        }
    }

    private static AssembleHotDogMiniGameConfig Config => EventActivitiesConfig.Instance.assembleHotDogMiniGameConfig;
    private HotDogDesign Kitchen => (HotDogDesign)Design;

    public override void Initialize()
    {
        (List<Vector3> Points, BoosterType Kind)[] stalls =
            [(Kitchen.Sausages, BoosterType.Sausage), (Kitchen.Buns, BoosterType.Bun), (Kitchen.Mustard, BoosterType.Mustard), (Kitchen.Ketchup, BoosterType.Ketchup)];
        kinds = [.. stalls.SelectMany(static stall => stall.Points.Select(_ => stall.Kind))];
        spawner = Object.Add<EventBoosterSpawner>(made => (made.Key, made.Points) = ("hotdog", [.. stalls.SelectMany(static stall => stall.Points)]));
        stall = new Stall(spawner, SecondsToRefill, MetresFromCars, point => kinds[point]);
        spawner.Collected.Add(this, ((int Point, BoosterType Kind) taken) => Complete(Array.IndexOf(Steps, taken.Kind)));
        foreach (var place in Kitchen.Grills)
        {
            var grill = new SceneObject("Grill", Object);
            grill.Transform.SetPose(place.position, place.rotation);
            PartyLooks.Put(grill, "Grill");
            var zone = grill.Add<EnterCarZone>(static zone => zone.Size = new Vector3(10, 4, 10));
            zone.ShowBy(grill.Add<RayVFX>(), RayVFX.Halo, Theme.Accent);
            grills.Add((zone,
                grill.Add<PointArea>(static area => (area.Icon, area.Range, area.Height, area.Enabled) = (PickupLooks.GetBoosterIcon(Steps[Grill]), 16, 3, false))));
        }
        foreach (var kind in kinds.Distinct())
            ways[kind] = new SceneObject("Way", Object).Add<PointArea>(area => (area.Icon, area.Range, area.Height, area.Enabled) = (PickupLooks.GetBoosterIcon(kind), 30, 2, false));
        LocalPlayer.SetProperty(StepsKey, 0);
        if (Hud is { } hud) recipe = RecipePanel.Make(hud, Steps.Length);
    }

    protected override int CountOf(RoomPlayer player) => BitOperations.PopCount((uint)Done(player));

    // Nobody does more than a step in ten seconds.
    protected override float BestPace => 0.1f;

    /// <summary>The pickups that others have seen him take, and one more step for the grill, at which nobody watches him.</summary>
    protected override int MoreOf(RoomPlayer player) => spawner.TakenBy(player) is > 0 and var taken ? taken + 1 : 0;

    public override PropertyTable GetEndData(RoomPlayer player) => new() { [CompletedKey] = GetScore(player) };
    public override int GetRank(PropertyTable endData) => endData.Get<int>(CompletedKey);
    public override Medal GetMedal(PropertyTable endData) => Medals.ForPoints(GetRank(endData), Steps.Length, Steps.Length - 1, Steps.Length - 2);

    /// <summary>The first whole hot dog ends the game.</summary>
    public override int? Judge() => Room.Players.Any(player => GetScore(player) == Steps.Length) ? 1 : base.Judge();

    public override bool TakePickup(LerpCar car, BoosterType kind) => kind is BoosterType.Sausage or BoosterType.Bun or BoosterType.Mustard or BoosterType.Ketchup;

    public override void UpdateUi()
    {
        if (IsMaster) stall.Refill();
        var done = Done(LocalPlayer);
        for (var step = 0; step < Steps.Length; step++) recipe?.Show(step, Steps[step], isRight: (done >> step & 1) != 0 ? true : null, isNext: IsNext(step, done));
        // Pickups that the player does not need now are shown faintly, as others need them.
        foreach (var pickup in spawner.Spawned.Values)
        {
            var wanted = Wants(pickup.boosterType);
            pickup.SetIgnored(LocalPlayer, !wanted);
            pickup.SetAlpha(wanted ? 1 : 0.25f);
            pickup.SetRayActive(wanted);
        }
        foreach (var (kind, marker) in ways)
        {
            var place = Wants(kind) && OwnCar is { } car ? Nearest(car, other => other == kind) : null;
            marker.Enabled = place is not null;
            marker.Transform.Position = place ?? default;
        }
        Cook(IsNext(Grill, done));
    }

    /// <summary>Whether a step may be taken next. Each bit stands for a step that is done.</summary>
    internal static bool IsNext(int step, int done)
    {
        // All steps before it, and for a sauce all before the first sauce.
        var needed = (1 << Math.Min(step, FirstSauce)) - 1;
        return (done >> step & 1) == 0 && (done & needed) == needed;
    }

    private static int Done(RoomPlayer player) => player.Properties.Get<int>(StepsKey);
    private static bool Wants(BoosterType kind) => Array.IndexOf(Steps, kind) is >= 0 and var step && IsNext(step, Done(LocalPlayer));

    private Vector3? Nearest(LerpCar car, Func<BoosterType, bool> isMeant) => spawner.Spawned.Where(lying => isMeant(lying.Value.boosterType))
        .Select(lying => (Vector3?)spawner.Points[lying.Key]).MinBy(place => Vector3.DistanceSquared(place!.Value, car.Position));

    // Grills while the car stands there. Whoever drives off too early begins anew.
    private void Cook(bool isDue)
    {
        var (isThere, isHalfThere) = (false, false);
        foreach (var (zone, marker) in grills)
        {
            marker.Enabled = isDue;
            isThere |= zone.State == ZoneState.FullyInZone;
            isHalfThere |= zone.State == ZoneState.PartiallyInZone;
        }
        // Partly in a zone, the car neither gains nor loses time.
        if (isHalfThere) return;
        grilled = isDue && isThere ? grilled + Passed : 0;
        var left = grilled > 0 ? (int)MathF.Ceiling(Config.StayInGrillZoneTargetTime - grilled) : -1;
        if (left != shownGrill) Hud?.Counter.SetValue(shownGrill = left, isModest: true);
        if (grilled >= Config.StayInGrillZoneTargetTime) Complete(Grill);
    }

    private void Complete(int step)
    {
        var done = Done(LocalPlayer);
        if (Mode.gameState != GameState.Started || step < 0 || !IsNext(step, done)) return;
        LocalPlayer.SetProperty(StepsKey, done | 1 << step);
        Sound.Play(step == Grill ? Config.Sizzle : Config.Collect);
        Hud?.ShowHint(NextStep);
        if (step == Grill) Hud?.Counter.SetValue(shownGrill = -1);
    }
}

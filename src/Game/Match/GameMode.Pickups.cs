using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// Pickups lie on numbered places, the same for everybody. The master draws what lies where.
public abstract partial class GameMode
{
    private const int MostSpecials = 5;

    private readonly Dictionary<int, Pickup> spawnedBoosters = [];
    // What lay first on a place comes back there with each lap.
    private readonly Dictionary<int, PlacedBooster> _cachedBoosters = [];
    private List<Booster.BoosterType> realAvailableBoosters = [];
    private List<Transform> boosterSpawns = [];
    private int specialBoostersCounter;

    // What lay last on each place, also when it is gone already.
    private readonly Dictionary<int, PickupPlace> places = [];

    // Room time of the newest word of each place: who was away, or still loaded the map, hears older ones, too.
    private readonly Dictionary<int, double> known = [];

    private readonly record struct PlacedBooster(Booster.BoosterType Kind, bool OnlyLocal);

    /// <summary>
    /// A car has driven through a pickup. The mode is asked first, on every client: what it takes itself has no other effect. What a pickup brings
    /// belongs to the car's own player, and only his client sees to that.
    /// </summary>
    /// <returns>Whether the mode has taken it.</returns>
    public virtual bool TakePickup(LerpCar car, Booster.BoosterType kind) => false;

    /// <summary>Whether a car can have taken this from there. Two may take it in the same moment, but nobody twice.</summary>
    public bool CanHaveTaken(LerpCar car, int slot, Booster.BoosterType kind, in CallInfo info)
    {
        if (info.Sender.IsLocal || Judges.IsBlind) return true;
        var isGiven = places.GetValueOrDefault(slot)?.Gives(kind, info, Judges.LastHeard(info)) == true;
        return Judges.Believe(isGiven, $"took {kind}", info) && Judges.WasAt(car, boosterSpawns[slot].Position, info);
    }

    public IEnumerable<Pickup> GetSpawnedBoosters() => spawnedBoosters.Values;

    /// <summary>What is drawn from now on; none leaves the bag as it is.</summary>
    protected void SetAvailableBoosters(IReadOnlyList<Booster.BoosterType>? kinds)
    {
        if (kinds is not null) realAvailableBoosters = [.. kinds];
    }

    /// <summary>What a map has beside the mode's own pickups.</summary>
    public void AddToBag(Booster.BoosterType kind, int count) => realAvailableBoosters.AddRange(Enumerable.Repeat(kind, count));

    public void SetBoostersSpawns(IEnumerable<Transform> places) => boosterSpawns = [.. places];

    /// <summary>The master lays something on a free place. What still lies there for this player was gone for all others.</summary>
    [Remote(From = Caller.Master)]
    public void SpawnBooster(int slot, Booster.BoosterType kind, bool onlyLocalDestroy, CallInfo info) => TellPickup(slot, kind, onlyLocalDestroy, info.SentAt);

    /// <param name="since">Room time from which it lies there.</param>
    [Remote(From = Caller.Master)]
    private void TellPickup(int slot, Booster.BoosterType kind, bool onlyLocalDestroy, double since)
    {
        if (slot < 0 || slot >= boosterSpawns.Count || !Enum.IsDefined(kind) || double.IsNaN(since)) return;
        // On a bad line clocks differ.
        since = Math.Min(since, Client.ServerTime);
        // What everybody takes for himself comes back with his own laps.
        if (onlyLocalDestroy ? _cachedBoosters.ContainsKey(slot) : since <= known.GetValueOrDefault(slot)) return;
        known[slot] = since;
        if (spawnedBoosters.Remove(slot, out var old)) old.Object.Destroy();
        Place(slot, new(kind, onlyLocalDestroy), since);
        _cachedBoosters.TryAdd(slot, new(kind, onlyLocalDestroy));
    }

    /// <summary>One draw for each place that has chances.</summary>
    public void SpawnBoostersByChance()
    {
        if (!IsMaster || GetGameModeData().boostersParent is not { } parent) return;
        var slot = 0;
        foreach (var spot in parent.Object.GetInChildren<BoosterChance>())
        {
            if (Pick(spot.variations, Random.Shared.NextSingle()) is { } drawn)
                View.Call(To.All, SpawnBooster, slot, Suiting(drawn.booster), drawn.onlyLocalDestroy);
            slot++;
        }
    }

    /// <summary>What lies there in place of a kind that has no use in this mode.</summary>
    protected virtual Booster.BoosterType Suiting(Booster.BoosterType kind) => kind;

    /// <summary>A pickup out of the bag on a free place.</summary>
    public void SpawnRandomBooster()
    {
        if (!IsMaster || realAvailableBoosters.Count == 0) return;
        int[] free = [.. Enumerable.Range(0, boosterSpawns.Count).Where(slot => !spawnedBoosters.ContainsKey(slot))];
        if (free.Length == 0) return;
        var drawn = Random.Shared.Next(realAvailableBoosters.Count);
        var kind = realAvailableBoosters[drawn];
        realAvailableBoosters.RemoveAt(drawn);
        if (kind == Booster.BoosterType.Special && ++specialBoostersCounter > MostSpecials) return;
        View.Call(To.All, SpawnBooster, free[Random.Shared.Next(free.Length)], kind, false);
    }

    /// <summary>Places one pickup after the other until the match ends. It runs everywhere, so that a new master goes on.</summary>
    protected IEnumerator SpawnBoosterRoutine()
    {
        while (gameState != GameState.Ended)
        {
            yield return Wait.Seconds(OrvoSettings.Instance.boosterSpawnTimeoutBomb);
            SpawnRandomBooster();
        }
    }

    public void SpawnAllBoosters()
    {
        if (realAvailableBoosters.Count == 0) return;
        for (var slot = 0; slot < boosterSpawns.Count; slot++)
            View.Call(To.All, SpawnBooster, slot, realAvailableBoosters[Random.Shared.Next(realAvailableBoosters.Count)], false);
    }

    /// <summary>Whoever comes later finds what lies there already, for as long as the others do.</summary>
    private void ShowPickupsTo(RoomPlayer guest)
    {
        foreach (var (slot, lying) in spawnedBoosters)
            if (known.TryGetValue(slot, out var since)) View.Call(guest, TellPickup, slot, lying.boosterType, lying.onlyLocalDestroy, since);
    }

    /// <param name="player">Who took it; none when its time ran out. One that everybody takes for himself goes only for its own taker.</param>
    /// <param name="at">Room time at which he did. What was laid there since then stays.</param>
    public void DestroyBooster(int slot, RoomPlayer? player = null, double? at = null)
    {
        var booster = spawnedBoosters.GetValueOrDefault(slot);
        if (at is { } taken && slot < boosterSpawns.Count && booster is not { onlyLocalDestroy: true })
        {
            if (taken < known.GetValueOrDefault(slot)) return;
            known[slot] = Math.Min(taken, Client.ServerTime);
        }
        if (booster is null || booster.onlyLocalDestroy && player?.IsLocal != true) return;
        spawnedBoosters.Remove(slot);
        places.GetValueOrDefault(slot)?.Empty(Client.ServerTime);
        booster.Vanish();
        if (IsMaster) realAvailableBoosters.Add(booster.boosterType);
    }

    /// <summary>What everybody takes for himself lies there again, for this player.</summary>
    protected void RespawnLocalBoosters()
    {
        foreach (var (slot, placed) in _cachedBoosters)
        {
            if (!placed.OnlyLocal) continue;
            if (spawnedBoosters.Remove(slot, out var old)) old.Object.Destroy();
            Place(slot, placed, Client.ServerTime);
        }
    }

    protected void RespawnNetworkBoosters()
    {
        // Everybody comes to the end of a lap, but one places for all.
        if (!IsMaster) return;
        foreach (var (slot, placed) in _cachedBoosters)
            if (!placed.OnlyLocal && !spawnedBoosters.ContainsKey(slot)) View.Call(To.All, SpawnBooster, slot, placed.Kind, false);
    }

    /// <summary>What a spot's chances answer to a number below 1.</summary>
    internal static BoosterChance.Chance? Pick(BoosterChance.Chance[] variations, float dice)
    {
        var sum = 0f;
        foreach (var chance in variations)
            if (dice < (sum += chance.weight)) return chance;
        return null;
    }

    private void PreparePickups()
    {
        var data = GetGameModeData();
        realAvailableBoosters = [.. data.availableBoosters];
        if (data.boostersParent is { } parent) boosterSpawns = [.. parent.Children];
        Probes.Add("pickups", () => string.Join(' ',
            spawnedBoosters.OrderBy(static lying => lying.Key).Select(static lying => $"{lying.Key}:{lying.Value.boosterType}")));
    }

    private void Place(int slot, PlacedBooster placed, double since)
    {
        spawnedBoosters[slot] = BoosterSpawner.SpawnBooster(placed.Kind, boosterSpawns[slot].Position, null, slot, placed.OnlyLocal, enableHighLight: true);
        spawnedBoosters[slot].Age((float)(Client.ServerTime - since));
        places[slot] = new PickupPlace(placed.Kind, placed.OnlyLocal);
    }

    /// <summary>Whoever was away does not know what came and went meanwhile. The master tells him.</summary>
    private void AskForPickups()
    {
        if (!IsMaster && gameState == GameState.Started) View.Call(To.Master, TellPickups);
    }

    [Remote(IsQuestion = true)]
    private void TellPickups(CallInfo info)
    {
        ShowPickupsTo(info.Sender);
        View.Call(info.Sender, KeepPickups, spawnedBoosters.Keys.ToArray());
    }

    /// <summary>The master names the places where something still lies; on all others it is gone.</summary>
    [Remote(From = Caller.Master)]
    private void KeepPickups(int[] slots)
    {
        foreach (var (slot, lying) in spawnedBoosters)
        {
            if (lying.onlyLocalDestroy || slots.Contains(slot)) continue;
            spawnedBoosters.Remove(slot);
            lying.Object.Destroy();
        }
    }
}

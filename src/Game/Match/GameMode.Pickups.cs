using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Pickups;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// Pickups lie on numbered places, the same for everybody. The master draws what lies where.
public abstract partial class GameMode
{
    /// <summary>The most pickups of the special event that a match brings.</summary>
    private const int MostSpecials = 5;

    private readonly Dictionary<int, Pickup> spawnedBoosters = [];
    // The first pickup of each place; it comes back there with each lap.
    private readonly Dictionary<int, PlacedBooster> _cachedBoosters = [];
    private List<Booster.BoosterType> realAvailableBoosters = [];
    private List<Transform> boosterSpawns = [];
    private int specialBoostersCounter;

    // The latest pickup of each place, also when it is gone already.
    private readonly Dictionary<int, PickupPlace> places = [];

    // Room time of the latest news of each place. A player who was away, or was still loading, also gets older news, which must not count.
    private readonly Dictionary<int, double> newsAt = [];

    private readonly record struct PlacedBooster(Booster.BoosterType Kind, bool OnlyLocal);

    /// <summary>
    /// A car has driven through a pickup. The mode is asked first, on every client: a pickup that the mode takes has no other effect. Otherwise the
    /// all clients show its effect, and what it brings goes to the car's own player.
    /// </summary>
    /// <returns>Whether the mode has taken the pickup.</returns>
    public virtual bool TakePickup(LerpCar car, Booster.BoosterType kind) => false;

    /// <summary>Whether a car can have taken this pickup there. Two cars may take it in the same moment, but no car twice.</summary>
    public bool CanHaveTaken(LerpCar car, int slot, Booster.BoosterType kind, in CallInfo info)
    {
        if (info.Sender.IsLocal || Judges.IsBlind) return true;
        var isGiven = places.GetValueOrDefault(slot)?.Gives(kind, info, Judges.LastHeard(info)) == true;
        return Judges.Believe(isGiven, $"took {kind}", info) && Judges.WasAt(car, boosterSpawns[slot].Position, info);
    }

    public IEnumerable<Pickup> GetSpawnedBoosters() => spawnedBoosters.Values;

    /// <summary>Replaces the bag from which pickups are drawn; null leaves it as it is.</summary>
    protected void SetAvailableBoosters(IReadOnlyList<Booster.BoosterType>? kinds)
    {
        if (kinds is not null) realAvailableBoosters = [.. kinds];
    }

    /// <summary>Adds pickups that the map has in addition to the mode's own.</summary>
    public void AddToBag(Booster.BoosterType kind, int count) => realAvailableBoosters.AddRange(Enumerable.Repeat(kind, count));

    public void SetBoostersSpawns(IEnumerable<Transform> spawns) => boosterSpawns = [.. spawns];

    /// <summary>The master lays a pickup on a free place. It replaces an old one that is still shown here, but is gone for the others.</summary>
    [Remote(From = Caller.Master)]
    public void SpawnBooster(int slot, Booster.BoosterType kind, bool onlyLocalDestroy, CallInfo info) => TellPickup(slot, kind, onlyLocalDestroy, info.SentAt);

    /// <param name="since">Room time since which the pickup lies there.</param>
    [Remote(From = Caller.Master)]
    private void TellPickup(int slot, Booster.BoosterType kind, bool onlyLocalDestroy, double since)
    {
        if (slot < 0 || slot >= boosterSpawns.Count || !Enum.IsDefined(kind) || double.IsNaN(since)) return;
        // The master's clock may run ahead of this client's when the connection is bad.
        since = Math.Min(since, Client.ServerTime);
        // Pickups that each player takes for himself come back with his own laps, so they are placed only once.
        if (onlyLocalDestroy ? _cachedBoosters.ContainsKey(slot) : since <= newsAt.GetValueOrDefault(slot)) return;
        newsAt[slot] = since;
        if (spawnedBoosters.Remove(slot, out var old)) old.Object.Destroy();
        Place(slot, new(kind, onlyLocalDestroy), since);
        _cachedBoosters.TryAdd(slot, new(kind, onlyLocalDestroy));
    }

    /// <summary>Draws what lies on each place, by the chances of that place.</summary>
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

    /// <summary>Draws a pickup from the bag and lays it on a free place.</summary>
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

    /// <summary>Lays a pickup on every place, also where one lies already. The bag keeps all that it holds.</summary>
    public void SpawnAllBoosters()
    {
        if (realAvailableBoosters.Count == 0) return;
        for (var slot = 0; slot < boosterSpawns.Count; slot++)
            View.Call(To.All, SpawnBooster, slot, realAvailableBoosters[Random.Shared.Next(realAvailableBoosters.Count)], false);
    }

    /// <summary>Tells a late joiner which pickups lie where, and since when, so that they vanish for him when they do for the others.</summary>
    private void ShowPickupsTo(RoomPlayer guest)
    {
        foreach (var (slot, pickup) in spawnedBoosters)
            if (newsAt.TryGetValue(slot, out var since)) View.Call(guest, TellPickup, slot, pickup.boosterType, pickup.onlyLocalDestroy, since);
    }

    /// <param name="player">Who took it; null when its time ran out or a bot took it. What each player takes for himself vanishes only for its taker.</param>
    /// <param name="at">Room time at which it was taken. A pickup that was laid there later stays.</param>
    public void DestroyBooster(int slot, RoomPlayer? player = null, double? at = null)
    {
        var booster = spawnedBoosters.GetValueOrDefault(slot);
        if (at is { } taken && slot < boosterSpawns.Count && booster is not { onlyLocalDestroy: true })
        {
            if (taken < newsAt.GetValueOrDefault(slot)) return;
            newsAt[slot] = Math.Min(taken, Client.ServerTime);
        }
        if (booster is null || booster.onlyLocalDestroy && player?.IsLocal != true) return;
        spawnedBoosters.Remove(slot);
        places.GetValueOrDefault(slot)?.Empty(Client.ServerTime);
        booster.Vanish();
        if (IsMaster) realAvailableBoosters.Add(booster.boosterType);
    }

    /// <summary>Puts back, for this player, the pickups that each player takes for himself.</summary>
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
        // All clients get here at the end of a lap, but only the master places pickups for all.
        if (!IsMaster) return;
        foreach (var (slot, placed) in _cachedBoosters)
            if (!placed.OnlyLocal && !spawnedBoosters.ContainsKey(slot)) View.Call(To.All, SpawnBooster, slot, placed.Kind, false);
    }

    /// <summary>Chooses by a random number below 1 among the chances of a spot.</summary>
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
            spawnedBoosters.OrderBy(static pickup => pickup.Key).Select(static pickup => $"{pickup.Key}:{pickup.Value.boosterType}")));
    }

    private void Place(int slot, PlacedBooster placed, double since)
    {
        spawnedBoosters[slot] = BoosterSpawner.SpawnBooster(placed.Kind, boosterSpawns[slot].Position, null, slot, placed.OnlyLocal, enableHighLight: true);
        spawnedBoosters[slot].Age((float)(Client.ServerTime - since));
        places[slot] = new PickupPlace(placed.Kind, placed.OnlyLocal);
    }

    /// <summary>After a lost connection: asks the master which pickups came and went meanwhile.</summary>
    private void AskForPickups()
    {
        if (!IsMaster && gameState == GameState.Started) View.Call(To.Master, TellPickups);
    }

    /// <summary>Runs at the master, for a client that asks by <see cref="AskForPickups"/>.</summary>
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
        foreach (var (slot, pickup) in spawnedBoosters)
        {
            if (pickup.onlyLocalDestroy || slots.Contains(slot)) continue;
            spawnedBoosters.Remove(slot);
            pickup.Object.Destroy();
        }
    }
}

using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// Things that somebody has put into the world for all. They stay when he goes.
public sealed partial class GameManager
{
    /// <summary>Only templates below this path are made at others' word.</summary>
    public const string CustomTemplates = "World/";

    /// <summary>Things of one player. No activity needs as many.</summary>
    private const int MostOfOne = 100;

    private readonly Dictionary<CustomKey, NetworkView> customSpawned = [];

    /// <summary>Such a thing has come here, or is about to go.</summary>
    public event Action<CustomKey, NetworkView>? OnSpawned, OnDeSpawned;

    public IEnumerable<NetworkView> GetSpawnedCustom => customSpawned.Values.Where(static view => !view.IsDestroyed);

    public void DeSpawnCustomObject(SceneObject thing)
    {
        foreach (var (key, view) in customSpawned)
        {
            if (view.Object != thing) continue;
            View.Call(To.AllKept, DeSpawnCustomOnNetwork, key.Path, key.MultipleId);
            return;
        }
    }

    /// <summary>The master takes over what a leaving player has put up, and tells late joiners of it in his place.</summary>
    internal void TakeOverCustomObjects(RoomPlayer from)
    {
        foreach (var (key, view) in customSpawned)
        {
            if (view.IsDestroyed || view.OwnerNumber != from.Number) continue;
            view.HandOver(Client.LocalPlayer);
            View.Call(To.AllKept, SpawnCustomOnNetwork, key.Path, view.Id, view.Data, key.MultipleId, view.Transform.Position);
        }
    }

    [Remote]
    private void SpawnCustomOnNetwork(string path, int viewId, object?[] data, int multipleId, Vector3 position, CallInfo info)
    {
        var isOwn = ViewIds.PlayerOf(viewId) == info.Sender.Number;
        if (!Judges.IsPlace(position) || !isOwn && !info.FromMaster) return;
        var key = new CustomKey(path, multipleId);
        if (customSpawned.TryGetValue(key, out var known) && !known.IsDestroyed)
        {
            if (info.FromMaster) (known.Id, known.Data) = (viewId, data);
            return;
        }
        if (isOwn && customSpawned.Values.Count(view => !view.IsDestroyed && ViewIds.PlayerOf(view.Id) == info.Sender.Number) >= MostOfOne) return;
        if (Client.FindView(viewId) is not null || Template.Create(CustomTemplates + path) is not { } thing) return;
        thing.Transform.Position = position;
        var view = thing.GetOrAdd<NetworkView>();
        (view.Id, view.Data) = (viewId, data);
        customSpawned[key] = view;
        OnSpawned?.Invoke(key, view);
    }

    [Remote]
    private void DeSpawnCustomOnNetwork(string path, int multipleId, CallInfo info)
    {
        var key = new CustomKey(path, multipleId);
        if (!customSpawned.TryGetValue(key, out var view)) return;
        // Who has put it up takes it down, or the master, or whoever has just driven into it.
        if (!view.IsDestroyed && view.OwnerNumber != info.Sender.Number && !info.FromMaster
            && !currentGameMode.Judges.WasAt(GetPlayerCar(info.Sender), view.Transform.Position, info)) return;
        customSpawned.Remove(key);
        if (view.IsDestroyed) return;
        OnDeSpawned?.Invoke(key, view);
        view.Object.Destroy();
    }
}

/// <summary>What tells one of the shared things from all others, on every client.</summary>
public readonly record struct CustomKey(string Path, int MultipleId);

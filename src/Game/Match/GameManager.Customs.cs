using Orvo.Contract.Rooms;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

// Things that a player has put into the world for everybody. They stay when that player leaves. Nothing in this game puts any up itself.
public sealed partial class GameManager
{
    /// <summary>Other players can make this client create only templates below this path.</summary>
    public const string CustomTemplates = "World/";

    /// <summary>The most things that one player can have in the world. No activity needs as many.</summary>
    private const int MostOfOne = 100;

    private readonly Dictionary<CustomKey, NetworkView> customSpawned = [];

    /// <summary>Such a thing has appeared on this client, or is about to be removed.</summary>
    public event Action<CustomKey, NetworkView>? OnSpawned, OnDeSpawned;

    public IEnumerable<NetworkView> GetSpawnedCustom => customSpawned.Values.Where(static view => !view.IsDestroyed);

    /// <param name="path">Of its template, below <see cref="CustomTemplates"/>.</param>
    /// <param name="id">Of its view; 0 for a new one.</param>
    /// <param name="multipleId">Tells it from others of the same template.</param>
    public void SpawnCustomObject(string path, int id, object?[] data, int multipleId, Vector3 position) =>
        View.Call(To.AllKept, SpawnCustomOnNetwork, path, id == 0 ? Client.ReserveViewId() : id, data, multipleId, position);

    public void DeSpawnCustomObject(SceneObject thing)
    {
        foreach (var (key, view) in customSpawned)
        {
            if (view.Object != thing) continue;
            View.Call(To.AllKept, DeSpawnCustomOnNetwork, key.Path, key.MultipleId);
            return;
        }
    }

    /// <summary>The master becomes the owner of what a leaving player has put up, and from then on it is he who tells late joiners about it.</summary>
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
        // A thing may be taken down by the player who put it up, by the master, and by a player who has just driven into it.
        if (!view.IsDestroyed && view.OwnerNumber != info.Sender.Number && !info.FromMaster
            && !currentGameMode.Judges.WasAt(GetPlayerCar(info.Sender), view.Transform.Position, info)) return;
        customSpawned.Remove(key);
        if (view.IsDestroyed) return;
        OnDeSpawned?.Invoke(key, view);
        view.Object.Destroy();
    }
}

/// <summary>Identifies a shared thing, by the same values on every client.</summary>
/// <param name="MultipleId">Tells things of the same template apart.</param>
public readonly record struct CustomKey(string Path, int MultipleId);

using Orvo.Game.Data;
using Orvo.Online.Rooms;
using R3;

namespace Orvo.Game.Society;

/// <summary>Where a player is. It follows him from the first answer on.</summary>
public sealed class OnlineStatus(string id)
{
    public string Id => id;

    /// <summary>The service has answered once.</summary>
    public bool IsKnown { get; private set; }
    public ReactiveProperty<bool> IsOnline { get; } = new();

    /// <summary>The name of his room, as it is listed; none while he is in his garage or away.</summary>
    public ReactiveProperty<string?> RoomName { get; } = new();

    /// <summary>What is played there, where it is known.</summary>
    public int? Mode { get; private set; }

    public bool IsInRoom => RoomName.CurrentValue is not null;

    internal void Take(FoundPlayer found)
    {
        IsKnown = true;
        IsOnline.Value = found.IsOnline || id == Identity.Now.Id;
        Mode = found.Mode;
        RoomName.Value = found is { IsOnline: true, IsInRoom: true } ? found.RoomName : null;
    }
}

/// <summary>Where players are, over all servers. Everybody who was asked for is looked up once a minute, and when a screen asks.</summary>
public sealed class OnlineStatusService : PlayerState<OnlineStatusService>
{
    private const float UpdateInterval = 60;

    /// <summary>What is older than so many seconds is asked for anew when somebody wants to show it.</summary>
    private const float Fresh = 5;

    private readonly Dictionary<string, OnlineStatus> statuses = new(StringComparer.Ordinal);
    private bool isAsking;
    private double askedAt;

    public OnlineStatus GetOrCreateStatus(string id)
    {
        var isKnown = statuses.TryGetValue(id, out var status);
        if (statuses.Count == 0) Begin();
        if (!isKnown) status = statuses[id] = new OnlineStatus(id);
        // Whoever asks for one mostly asks for a whole list.
        if (!isAsking && (!isKnown || Clock.RealTime - askedAt > Fresh)) AskSoon();
        return status!;
    }

    /// <summary>Dropped while there is no connection; the next minute asks again.</summary>
    public void RequestToUpdate()
    {
        askedAt = Clock.RealTime;
        RoomClient.Current.FindPlayers(statuses.Keys);
    }

    private void AskSoon()
    {
        isAsking = true;
        Loop.Post(() =>
        {
            isAsking = false;
            RequestToUpdate();
        });
    }

    private void Begin()
    {
        RoomClient.Current.PlayersFound += Take;
        Loop.Delay(UpdateInterval, Update);
    }

    private void Update()
    {
        if (Now != this)
        {
            RoomClient.Current.PlayersFound -= Take;
            return;
        }
        RequestToUpdate();
        Loop.Delay(UpdateInterval, Update);
    }

    private void Take(IReadOnlyList<FoundPlayer> found)
    {
        foreach (var player in found)
            if (statuses.TryGetValue(player.UserId, out var status)) status.Take(player);
    }
}

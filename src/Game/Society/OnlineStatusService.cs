using Orvo.Contract.Scripts;
using Orvo.Game.Data;
using Orvo.Online;
using Orvo.Online.Rooms;
using R3;

namespace Orvo.Game.Society;

/// <summary>Where a player is. Once the server has answered, this is kept up to date.</summary>
public sealed class OnlineStatus(string id)
{
    // Whether he is connected to the rooms' server.
    private bool isConnected;
    // Whether he has the game open, maybe alone.
    private bool isPlaying;

    public string Id => id;

    /// <summary>The player's name; null unless he has chosen one and the server has told it.</summary>
    public string? Name { get; internal set; }

    /// <summary>The rooms' server has told where he is, and the line to it still holds.</summary>
    public ReactiveProperty<bool> IsKnown { get; } = new();
    public ReactiveProperty<bool> IsOnline { get; } = new();

    /// <summary>The name of his room, as it is listed; none while he is in his garage or away.</summary>
    public ReactiveProperty<string?> RoomName { get; } = new();

    /// <summary>The kind of match in his room, where it is known.</summary>
    public int? Mode { get; private set; }

    /// <summary>Nothing in the game reads it.</summary>
    public bool IsInRoom => RoomName.CurrentValue is not null;

    /// <summary>He has the game open, and nobody can meet him.</summary>
    public ReactiveProperty<bool> DrivesAlone { get; } = new();

    internal void Take(FoundPlayer found)
    {
        isConnected = found.IsOnline;
        Mode = found.Mode;
        RoomName.Value = found is { IsOnline: true, IsInRoom: true } ? found.RoomName : null;
        IsKnown.Value = true;
        Settle();
    }

    /// <summary>The line to the rooms' server is lost, and what it last told may not be true any more.</summary>
    internal void Lose()
    {
        isConnected = IsKnown.Value = false;
        RoomName.Value = null;
        Settle();
    }

    internal void Hear(bool hasGameOpen)
    {
        isPlaying = hasGameOpen;
        Settle();
    }

    private void Settle()
    {
        DrivesAlone.Value = IsKnown.Value && isPlaying && !isConnected;
        IsOnline.Value = isConnected || isPlaying || id == Identity.Now.Id;
    }
}

/// <summary>Where players are, over all servers. Players for whom a screen has asked are looked up once a minute, and when a screen asks again.</summary>
public sealed class OnlineStatusService : PlayerState<OnlineStatusService>
{
    private const float UpdateInterval = 60;

    /// <summary>When a screen shows players and the last request is older than this many seconds, they are looked up again.</summary>
    private const float Fresh = 5;

    private readonly Dictionary<string, OnlineStatus> statuses = new(StringComparer.Ordinal);
    private OnlineStatus[] company = [];
    private bool isAsking, hasBegun;
    private double askedAt;

    /// <summary>How many others have the game open.</summary>
    public int Others { get; private set; }

    /// <summary>The others who have the game open; empty while they are many.</summary>
    public IReadOnlyList<OnlineStatus> Company
    {
        get
        {
            if (Clock.RealTime - askedAt > Fresh) AskSoon();
            return company;
        }
    }

    public OnlineStatus GetOrCreateStatus(string id)
    {
        var isKnown = statuses.TryGetValue(id, out var status);
        if (!isKnown) status = statuses[id] = new OnlineStatus(id);
        // A list asks for one player after another: a moment later one request is sent for all of them.
        if (!isKnown || Clock.RealTime - askedAt > Fresh) AskSoon();
        return status!;
    }

    /// <summary>Looks up all players now. Without a connection to the rooms only the backend is asked, and the rooms a minute later.</summary>
    public void RequestToUpdate()
    {
        if (!hasBegun) Begin();
        askedAt = Clock.RealTime;
        RoomClient.Current.FindPlayers(statuses.Keys);
        FindCompany().ByItself();
    }

    private void AskSoon()
    {
        if (isAsking) return;
        isAsking = true;
        Loop.Post(() =>
        {
            isAsking = false;
            RequestToUpdate();
        });
    }

    private void Begin()
    {
        hasBegun = true;
        RoomClient.Current.PlayersFound += Take;
        RoomClient.Current.Connected += RequestToUpdate;
        RoomClient.Current.Disconnected += Lose;
        Loop.Delay(UpdateInterval, Update);
    }

    private void Update()
    {
        if (Now != this)
        {
            RoomClient.Current.PlayersFound -= Take;
            RoomClient.Current.Connected -= RequestToUpdate;
            RoomClient.Current.Disconnected -= Lose;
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

    private void Lose(DisconnectCause cause)
    {
        foreach (var status in statuses.Values) status.Lose();
    }

    /// <summary>Asks the backend who has the game open, since the rooms don't know of players who drive alone.</summary>
    private async Task FindCompany()
    {
        if ((await OnlineServices.Backend.Run(SocialFunctions.FindCompany, new([.. statuses.Keys]))).Value is not { } found) return;
        var known = statuses.Count;
        Others = found.Others;
        company = [.. found.Few.Select(Meet)];
        var here = found.Here.Concat(found.Few.Select(static player => player.Id)).ToHashSet();
        foreach (var (id, status) in statuses) status.Hear(here.Contains(id));
        if (statuses.Count > known) RoomClient.Current.FindPlayers(statuses.Keys);
    }

    private OnlineStatus Meet(Acquaintance player)
    {
        if (!statuses.TryGetValue(player.Id, out var status)) statuses[player.Id] = status = new OnlineStatus(player.Id);
        status.Name = player.Name;
        return status;
    }
}

using Orvo.Online.Rooms;

namespace Orvo.Game.Match;

/// <summary>Claims of players whose cars were hidden at that moment, and all that these players have claimed since, in order.</summary>
internal sealed class WaitingClaims
{
    private readonly Dictionary<RoomPlayer, Queue<(CallInfo Info, Action Judge)>> waiting = [];

    public bool Has(RoomPlayer player) => waiting.ContainsKey(player);

    public void Add(in CallInfo info, Action judge)
    {
        if (!waiting.TryGetValue(info.Sender, out var claims)) waiting[info.Sender] = claims = new();
        claims.Enqueue((info, judge));
    }

    public CallInfo? First(RoomPlayer player) => waiting.TryGetValue(player, out var claims) && claims.TryPeek(out var first) ? first.Info : null;

    public void JudgeFirst(RoomPlayer player)
    {
        var claims = waiting[player];
        claims.Dequeue().Judge();
        // Judging a claim may add another one, which then comes last.
        if (claims.Count == 0) waiting.Remove(player);
    }

    public void Forget(RoomPlayer player) => waiting.Remove(player);
}

using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Pickups;

/// <summary>What was put on a place of the road last, and who has had it since.</summary>
/// <param name="isForAll">Each player takes it for himself, once a lap.</param>
internal sealed class PickupPlace(BoosterType kind, bool isForAll)
{
    /// <summary>
    /// Seconds for which a pickup may still be taken after it has gone here: others may hear of that late, over a bad connection or when their game hangs.
    /// </summary>
    private const double Slowness = 15;
    /// <summary>Seconds after which a player may take it once more.</summary>
    private const double ShortestLap = 15;

    /// <summary>When each player last took something here, by his number.</summary>
    private readonly Dictionary<int, double> takers = [];
    private double givesUntil = double.PositiveInfinity;

    public BoosterType Kind => kind;

    /// <summary>The pickup has gone from this client's road.</summary>
    public void Empty(double at) => givesUntil = at + Slowness;

    /// <summary>Whether the sender can have taken a pickup of this kind here. If so, it is noted that he has.</summary>
    /// <param name="lastHeard">When the sender was last in touch with the others. What happened later he could not know.</param>
    public bool Gives(BoosterType wanted, in CallInfo info, double lastHeard)
    {
        if (wanted != kind || lastHeard > givesUntil) return false;
        if (takers.TryGetValue(info.Sender.Number, out var before) && (!isForAll || info.SentAt < before + ShortestLap)) return false;
        takers[info.Sender.Number] = info.SentAt;
        return true;
    }
}

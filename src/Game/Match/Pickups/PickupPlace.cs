using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Match.Pickups;

/// <summary>What was put on a place of the road last, and who has had it since.</summary>
/// <param name="isForAll">Everybody takes it for himself, once a lap.</param>
internal sealed class PickupPlace(BoosterType kind, bool isForAll)
{
    /// <summary>Seconds in which word of somebody who took it too may still be on its way.</summary>
    private const double Leeway = 3;
    /// <summary>Seconds for which it may lie longer in a game that falls behind.</summary>
    private const double Slowness = 15;
    private const double ShortestLap = 15;

    private readonly Dictionary<int, double> takers = [];
    private double end = double.PositiveInfinity;

    public BoosterType Kind => kind;

    public void Empty(double at, bool isTaken) => end = at + (isTaken ? Leeway : Slowness);

    public bool Gives(BoosterType wanted, in CallInfo info)
    {
        if (wanted != kind || info.SentAt > end) return false;
        if (takers.TryGetValue(info.Sender.Number, out var before) && (!isForAll || info.SentAt < before + ShortestLap)) return false;
        takers[info.Sender.Number] = info.SentAt;
        return true;
    }
}
